/*
 * Both throwing forms of operator new must raise the memory exception when memory is refused, and
 * both nothrow forms must return null.
 */
#include "Support/Expect.h"
#include "Support/FailingMemory.h"

#include <gtest/gtest.h>

#include <new>

TEST(Allocation, FailsWithTheMemoryExceptionOrNull)
{
    // The switcher is gone before the result is compared, so the test framework doesn't allocate
    // from the failing memory.
    const auto attempt = [](Testing::CFailingMemory&& memory, auto allocate) {
        const Brv::CMemoryManagerSwitcher switcher(&memory);
        return allocate();
    };
    EXPECT_MEMORY_ERROR(attempt(Testing::CFailingMemory(1), [] { return ::operator new(10); }));
    EXPECT_MEMORY_ERROR(attempt(Testing::CFailingMemory(1), [] { return ::operator new[](10); }));
    EXPECT_EQ(attempt(Testing::CFailingMemory(1), [] { return ::operator new(10, std::nothrow); }), nullptr);
    EXPECT_EQ(attempt(Testing::CFailingMemory(1), [] { return ::operator new[](10, std::nothrow); }), nullptr);
}
