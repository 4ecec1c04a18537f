#include "Platform/StackManager.h"

#include "Support/Expect.h"

#include <gtest/gtest.h>

#include <memory>
#include <vector>

TEST(StackManager, CutsBlocksInStepsOfFourBytes)
{
    Brv::CStackManager manager(100);
    const auto alloc = [&](int size) { return static_cast<char*>(manager.Alloc(size)); };
    char* const first = alloc(5);
    EXPECT_EQ(alloc(0), first + 8);
    EXPECT_EQ(alloc(92), first + 8);
    // Full: the next block is at least as large as what is asked for.
    char* const large = alloc(1001);
    std::fill(large, large + 1001, 'x');
    manager.Free(large);
    char* const next = alloc(4);
    EXPECT_TRUE(next < large || next >= large + 1001);
    EXPECT_EQ(manager.TotalRequested(), 5u + 92 + 1001 + 4);
    Testing::ExpectException<Brv::CInternalException>("Alloc(-1)", [&] { alloc(-1); }, [](const auto&) {});
}

// Whatever the program allocates while it is current, blocks find their way back by address.
TEST(StackManager, ServesAsCurrentManager)
{
    auto outside = std::make_unique<std::vector<int>>(100);
    Brv::CStackManager manager(64);
    const Brv::CMemoryManagerSwitcher switcher(&manager);
    manager.Alloc(4);
    const auto aligned = std::make_unique<long double>(1.5L);
    EXPECT_EQ(reinterpret_cast<std::uintptr_t>(aligned.get()) % 16, 0u);
    EXPECT_NE(std::make_unique<char[]>(0), std::make_unique<char[]>(0));
    std::vector<int> numbers;
    for (int i = 0; i < 1000; i++) {
        numbers.push_back(i);
    }
    EXPECT_EQ(numbers.back(), 999);
    outside.reset();
}
