/*
 * Checks that locks on a global memory block are counted and that its address stays the same while
 * locked.
 */
#include "ObjectLibrary/GlobalMemory.h"

#include "ObjectLibrary/LastError.h"

#include <gtest/gtest.h>

#include <cstring>

TEST(GlobalMemory, IsLockedWhileItsAddressIsKnown)
{
    void* const handle = GlobalAlloc(GMEM_MOVEABLE | GMEM_ZEROINIT, 100);
    auto* const bytes = static_cast<char*>(GlobalLock(handle));
    ASSERT_NE(bytes, nullptr);
    EXPECT_EQ(bytes[99], 0);
    std::memset(bytes, 'x', 100);
    EXPECT_EQ(GlobalLock(handle), bytes);
    EXPECT_TRUE(GlobalUnlock(handle));
    // False has two meanings, told apart by the last error: the second unlock ends the last lock,
    // the third finds none.
    EXPECT_FALSE(GlobalUnlock(handle));
    EXPECT_EQ(GetLastError(), ERROR_SUCCESS);
    EXPECT_FALSE(GlobalUnlock(handle));
    EXPECT_EQ(GetLastError(), ERROR_NOT_LOCKED);
    EXPECT_EQ(GlobalFree(handle), nullptr);
    EXPECT_EQ(GlobalLock(nullptr), nullptr);
}
