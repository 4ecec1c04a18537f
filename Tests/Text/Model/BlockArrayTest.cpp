/*
 * Compares the block array with a plain vector under random insertions and deletions, and checks
 * what happens when memory runs out. Insertion is split in two: Reserve may fail, and InsertAt at
 * the same index must then succeed without allocating.
 */
#include "Text/Model/BlockArray.h"

#include "Support/FailingMemory.h"

#include <gtest/gtest.h>

#include <random>
#include <vector>

namespace {

std::vector<int> contents(const CBlockArray<int>& array)
{
    // Reads through ForEach, while the tests read single elements by index, so both ways of access
    // are covered.
    std::vector<int> elements;
    array.ForEach([&](int element) { elements.push_back(element); });
    return elements;
}

} // namespace

// Grows to some thousand elements and goes back to none, several times.
TEST(BlockArray, HoldsWhatAPlainArrayWould)
{
    std::mt19937 random(5);
    CBlockArray<int> array;
    std::vector<int> expected;
    for (int step = 0; step < 40000; step++) {
        // Phases of 5000 steps alternate between nine insertions in ten and one in ten.
        const bool isGrowing = step / 5000 % 2 == 0;
        const int size = array.Size();
        // An empty array can only grow; there would be no index to delete.
        if (size == 0 || random() % 10 < (isGrowing ? 9u : 1u)) {
            const int index = random() % 4 == 0 ? size : static_cast<int>(random() % (size + 1));
            array.InsertAt(step, index);
            expected.insert(expected.begin() + index, step);
        } else {
            const int index = static_cast<int>(random() % size);
            ASSERT_EQ(array[index], expected[index]);
            array.DeleteAt(index);
            expected.erase(expected.begin() + index);
        }
        if (step % 500 == 0) {
            array.Check();
            ASSERT_EQ(contents(array), expected);
        }
    }
    array.DeleteAll();
    array.Check();
    EXPECT_EQ(array.Size(), 0);
}

TEST(BlockArray, InsertionFailsBeforeItOrNotAtAll)
{
    Testing::ExpectSurvivesFailingMemory([](const auto& attempt) {
        CBlockArray<int> array;
        for (int i = 0; i < 300; i++) {
            array.InsertAt(i, i);
        }
        // Index 300 is the end only if the insertion at 100 was refused.
        for (const int index : { 100, 300, 0 }) {
            const std::vector<int> before = contents(array);
            bool isReserved = false;
            attempt([&] {
                array.Reserve(index);
                isReserved = true;
            });
            if (isReserved) {
                // An unchanged balance shows that the insertion used only what Reserve had set
                // aside.
                const long long balance = Brv::GetThreadBlockBalance();
                array.InsertAt(-1, index);
                EXPECT_EQ(Brv::GetThreadBlockBalance(), balance);
                EXPECT_EQ(array[index], -1);
            } else {
                EXPECT_EQ(contents(array), before);
            }
        }
    });
}
