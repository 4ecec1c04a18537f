/*
 * Tests SerializeObjectArray, which archives an array by calling Serialize on each object and
 * stores nothing about their class, so loading creates objects of the array's element type.
 */
#include "BrevoObjects/ObjectArray.h"

#include "Support/Damaged.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

namespace {

class CNumber : public Brv::IObject {
public:
    int Number = 0;

    void Serialize(Brv::CArchive& archive) override { archive.Serialize(Number); }
};

using CNumbers = Brv::CObjectArray<CNumber>;

void load(const char* hex, CNumbers& numbers)
{
    Testing::LoadWith(Testing::Hex(hex), [&](Brv::CArchive& archive) { SerializeObjectArray(numbers, archive); });
}

} // namespace

TEST(ObjectArray, StoresObjectsWithoutTheirClass)
{
    // One leading byte, the count 2 in four bytes, then only the numbers 7 and -1 of the two
    // objects.
    const char* const bytes = "00 02 00 00 00 07 00 00 00 FF FF FF FF";
    CNumbers numbers;
    load(bytes, numbers);
    ASSERT_EQ(numbers.Size(), 2);
    EXPECT_EQ(numbers.Capacity(), 2);
    EXPECT_EQ(numbers[0]->Number, 7);
    EXPECT_EQ(numbers[1]->Number, -1);
    // The archive decides the direction, so the same function stores here and loads in the damage
    // test.
    const auto store = [&](Brv::CArchive& archive) { SerializeObjectArray(numbers, archive); };
    EXPECT_EQ(Testing::StoreWith(store), Testing::Hex(bytes));
    Testing::ExpectSurvivesDamage(Testing::Hex(bytes), store);

    // Comes last, because an array with a null element can no longer be stored.
    numbers.Add(nullptr);
    EXPECT_INTERNAL_ERROR(Testing::StoreWith(store), L"BrevoObjects/Inc/Object", 272);
}

TEST(ObjectArray, ReadsNoObjectsForACountBelowOne)
{
    // The counts are 0 and -1; either way the object held before is dropped.
    for (const char* const bytes : { "00 00 00 00 00", "00 FF FF FF FF" }) {
        CNumbers numbers;
        numbers.Add(new CNumber);
        load(bytes, numbers);
        EXPECT_TRUE(numbers.IsEmpty());
    }
}
