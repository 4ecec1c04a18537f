// Failing allocations: a script of operations runs with its first allocation failing, then
// with its second, and so on until it runs through. Each failure must be the memory
// exception, leave a sound object behind and leak nothing.
//
//   Testing::ExpectSurvivesFailingMemory([](const auto& attempt) {
//       CThing thing;
//       attempt([&] { thing.Grow(); });      // may fail
//       EXPECT_TRUE(thing.IsSound());        // runs with ordinary memory, failure or not
//   });
#pragma once

#include "ObjectLibrary/Errors.h"
#include "ObjectLibrary/Memory.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <functional>

namespace Testing {

// Gives null once, at the allocation that its number says; 0 and below never.
class CFailingMemory : public Brv::IMemoryManager {
public:
    explicit CFailingMemory(int failing) : countdown(failing) {}

    void* Alloc(int size) override
    {
        countdown--;
        return countdown == 0 ? nullptr : std::malloc(size);
    }
    void Free(void* block) override { std::free(block); }
    bool HasFailed() const { return countdown <= 0; }

private:
    int countdown;
};

using TAttempt = std::function<void(const std::function<void()>&)>;

inline void ExpectSurvivesFailingMemory(const std::function<void(const TAttempt&)>& script)
{
    constexpr int maximumAllocations = 100000;
    // Tables that are built once and kept are no leak.
    script([](const std::function<void()>& operation) { operation(); });
    for (int failing = 1; failing <= maximumAllocations; failing++) {
        CFailingMemory memory(failing);
        const long long balance = Brv::GetThreadBlockBalance();
        script([&](const std::function<void()>& operation) {
            const bool hadFailed = memory.HasFailed();
            try {
                const Brv::CMemoryManagerSwitcher switcher(&memory);
                operation();
            } catch (Brv::CMemoryException* exception) {
                exception->Delete();
                EXPECT_TRUE(memory.HasFailed() && !hadFailed) << "a memory exception without a failed allocation";
            }
        });
        EXPECT_EQ(Brv::GetThreadBlockBalance(), balance) << "blocks leaked when allocation " << failing << " failed";
        if (!memory.HasFailed() || testing::Test::HasFailure()) {
            return;
        }
    }
    ADD_FAILURE() << "the script never ran through";
}

} // namespace Testing
