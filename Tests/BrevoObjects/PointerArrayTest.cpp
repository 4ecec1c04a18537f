/*
 * Tests CPointerArray, which owns the objects its pointers refer to and deletes them on removal
 * and on its own destruction. The element types record deletions outside the array, so the result
 * can be read after the array is gone.
 */
#include "BrevoObjects/PointerArray.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

#include <vector>

namespace {

constexpr const wchar_t* unitName = L"BrevoObjects/Inc/PointerArray";

struct CRecorded {
    int Number;
    std::vector<int>& Deleted;

    ~CRecorded() { Deleted.push_back(Number); }
};

struct CFailingToGo {
    int& Deleted;

    // A destructor is noexcept by default, and an exception leaving it would end the program.
    ~CFailingToGo() noexcept(false)
    {
        Deleted++;
        Brv::InternalError(L"CFailingToGo", Deleted);
    }
};

} // namespace

TEST(PointerArray, DeletesWhatLeavesIt)
{
    std::vector<int> deleted;
    {
        Brv::CPointerArray<CRecorded> array;
        for (int i = 0; i < 4; i++) {
            array.Add(new CRecorded{ i, deleted });
        }
        array.Add(nullptr);
        array.DeleteAt(1, 2);
        EXPECT_EQ(deleted, (std::vector<int>{ 1, 2 }));
        EXPECT_EQ(array.Size(), 3);
        EXPECT_EQ(array[1]->Number, 3);
        array.DeleteAt(3, 0);

        EXPECT_INTERNAL_ERROR(array.DeleteAt(-1, 1), unitName, 466);
        // The array has 3 elements: position 3 is accepted with a count of 0, as above, but 4 is
        // not. Refused calls delete nothing.
        EXPECT_INTERNAL_ERROR(array.DeleteAt(4, 0), unitName, 467);
        EXPECT_INTERNAL_ERROR(array.DeleteAt(0, -1), unitName, 468);
        EXPECT_INTERNAL_ERROR(array.DeleteAt(2, 2), unitName, 469);
        EXPECT_EQ(deleted.size(), 2u);
    }
    EXPECT_EQ(deleted, (std::vector<int>{ 1, 2, 0, 3 }));
}

TEST(PointerArray, DeletesTheRestWhenAnObjectFails)
{
    int deleted = 0;
    {
        Brv::CPointerArray<CFailingToGo> array;
        for (int i = 0; i < 3; i++) {
            array.Add(new CFailingToGo{ deleted });
        }
        EXPECT_INTERNAL_ERROR(array.DeleteAt(0, 2), L"CFailingToGo", 1);
        EXPECT_EQ(array.Size(), 3);
        // The slot of the object that failed is already null, or the array would delete it a
        // second time at the end of the block.
        EXPECT_EQ(array[0], nullptr);
    }
    // The two remaining objects raise as well, yet the array goes on and lets no exception out of
    // the block.
    EXPECT_EQ(deleted, 3);
}
