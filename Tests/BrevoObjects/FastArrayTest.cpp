/*
 * Checks CFastArray, which keeps a fixed number of elements inside itself and takes a memory block
 * beyond that, and the default construction of CVector. The sizes lie on both sides of the inline
 * limit, since a block can change hands in a move while inline elements cannot. The archive test
 * ties the stored form to that of CArray.
 */
#include "BrevoObjects/Array.h"
#include "BrevoObjects/FastArray.h"
#include "BrevoObjects/Vector.h"
#include "Support/Damaged.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

#include <numeric>
#include <vector>

using Brv::CFastArray;

namespace {

using CNumbers = CFastArray<int, 3>;

CNumbers makeNumbers(int size)
{
    CNumbers numbers;
    numbers.SetSize(size);
    // Numbering from 1 makes all elements differ, so a shifted or lost one shows.
    std::iota(numbers.begin(), numbers.end(), 1);
    return numbers;
}

std::vector<int> contents(const CNumbers& numbers)
{
    return std::vector<int>(numbers.begin(), numbers.end());
}

} // namespace

TEST(FastArray, TakesMemoryOnlyBeyondItsInlinePlaces)
{
    const long long balance = Brv::GetThreadBlockBalance();
    CFastArray<int, 9> numbers;
    numbers.SetSize(9);
    numbers[8] = 5;
    EXPECT_EQ(Brv::GetThreadBlockBalance(), balance);
    numbers.SetSize(10);
    // The tenth element leaves the nine inline places and the capacity doubles; shrinking later
    // does not give it back.
    EXPECT_EQ(numbers.Capacity(), 18);
    EXPECT_EQ(numbers[8], 5);
    numbers.SetSize(4);
    EXPECT_EQ(numbers.Capacity(), 18);
}

TEST(FastArray, CopiesAndMoves)
{
    // With three inline places, 0 and 3 fit inside and 5 needs a block; the old sizes do the same
    // for the target.
    for (const int size : { 0, 3, 5 }) {
        const CNumbers source = makeNumbers(size);
        for (const int oldSize : { 0, 2, 8 }) {
            CNumbers copy = makeNumbers(oldSize);
            const int oldCapacity = copy.Capacity();
            copy = source;
            EXPECT_EQ(contents(copy), contents(source));
            EXPECT_EQ(copy.Capacity(), std::max(oldCapacity, size));

            CNumbers moved = makeNumbers(oldSize);
            moved = std::move(copy);
            EXPECT_EQ(contents(moved), contents(source));
            EXPECT_TRUE(copy.IsEmpty());
            // Four elements exceed the inline places, so a block still shared with the moved array
            // would show up here.
            copy.SetSize(4);
            EXPECT_EQ(contents(moved), contents(source));
        }
    }
}

TEST(FastArray, SharesTheArchiveFormOfArrays)
{
    Brv::CArray<int> array;
    array.Add(1);
    array.Add(-2);
    CNumbers numbers;
    const Testing::CBytes bytes = Testing::StoredBytes(array);
    Testing::LoadBytes(bytes, numbers);
    EXPECT_EQ(contents(numbers), (std::vector<int>{ 1, -2 }));
    EXPECT_EQ(Testing::StoredBytes(numbers), bytes);
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("FF FF FF FF"), numbers), Brv::ERR_BAD_ARCHIVE);

    Testing::LoadBytes(Testing::StoredBytes(makeNumbers(7)), numbers);
    EXPECT_EQ(numbers.Capacity(), 7);
    Testing::ExpectSurvivesDamage(Testing::StoredBytes(makeNumbers(7)), [](Brv::CArchive& archive) {
        CNumbers loaded;
        archive >> loaded;
    });
}

TEST(Vector, StartsWithDefaultElements)
{
    Brv::CVector<Brv::CUnicodeString, 3> texts;
    texts[2] = L"last";
    EXPECT_TRUE(texts[0].IsEmpty());
    EXPECT_EQ(texts[2], L"last");
}
