/*
 * Checks that a heap outlives a plain Destroy while blocks are left, and that a forced one frees
 * them.
 */
#include "ObjectLibrary/HeapManager.h"

#include <gtest/gtest.h>

#include <memory>

TEST(HeapManager, KnowsWhetherBlocksAreLeft)
{
    Brv::CHeapManager heap;
    std::unique_ptr<int> left;
    {
        const Brv::CMemoryManagerSwitcher switcher(&heap);
        left = std::make_unique<int>(7);
        // Freed at the end of the statement, so only the single int keeps the heap alive.
        std::make_unique<int[]>(1000);
    }
    heap.Destroy(false);
    EXPECT_NE(heap.GetHeapHandle(), nullptr);
    // Freed by its address, while another manager is current.
    left.reset();
    heap.Destroy(false);
    EXPECT_EQ(heap.GetHeapHandle(), nullptr);
    EXPECT_EQ(heap.Alloc(1), nullptr);
}

TEST(HeapManager, ForceFreesWhatIsLeft)
{
    Brv::CHeapManager heap;
    for (int i = 1; i <= 100; i++) {
        heap.Alloc(i);
    }
    heap.Destroy(true);
    EXPECT_EQ(heap.GetHeapHandle(), nullptr);
}
