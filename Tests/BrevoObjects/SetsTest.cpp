#include "BrevoObjects/BitSet.h"
#include "BrevoObjects/UnicodeSet.h"
#include "Support/Expect.h"
#include "Support/FailingMemory.h"

#include <gtest/gtest.h>

#include <vector>

using Brv::CUnicodeSet;

TEST(BitSet, WalksItsElementsInOrder)
{
    Brv::CBitSet<256> set;
    EXPECT_EQ(set.FindNextElement(-1), -1);
    const std::vector<int> elements = { 0, 31, 32, 100, 255 };
    for (const int element : elements) {
        set.Add(element);
    }
    std::vector<int> found;
    for (int element = set.FindNextElement(-1); element >= 0; element = set.FindNextElement(element)) {
        EXPECT_TRUE(set.Contains(element));
        found.push_back(element);
    }
    EXPECT_EQ(found, elements);
    EXPECT_EQ(set.FindNextElement(254), 255);
    EXPECT_FALSE(set.Contains(99));
}

TEST(UnicodeSet, CombinesSetsWithoutEmptyPages)
{
    const CUnicodeSet latin(L"BA");
    const CUnicodeSet cyrillic(L"\x410");
    EXPECT_EQ(UnicodeStr(latin | cyrillic), L"AB\x410");
    EXPECT_EQ((latin | cyrillic).PageCount(), 2);
    EXPECT_EQ((latin | CUnicodeSet(L"C")).PageCount(), 1);
    EXPECT_EQ((latin & cyrillic).PageCount(), 0);
    EXPECT_EQ((latin - latin).PageCount(), 0);
    EXPECT_EQ(UnicodeStr(latin - CUnicodeSet(L"B\x410")), L"A");
    EXPECT_EQ(UnicodeStr(latin), L"AB");
    EXPECT_TRUE((latin | CUnicodeSet()) == latin);
    EXPECT_FALSE((latin | cyrillic) == latin);

    CUnicodeSet set = cyrillic;
    set |= L"abc\xFFFF";
    EXPECT_EQ(set.Count(), 5);
    set &= L"cxa\x410";
    EXPECT_EQ(UnicodeStr(set), L"ac\x410");
    EXPECT_EQ(UnicodeStr(CUnicodeSet()), L"");
}

TEST(UnicodeSet, HoldsNoCharactersBeyondItsRange)
{
    CUnicodeSet set(L"\x1F600");
    set.Add(-1);
    EXPECT_TRUE(set.IsEmpty());
    EXPECT_FALSE(set.Contains(0x1F600));
    EXPECT_FALSE(set.Contains(-1));
}

TEST(UnicodeSet, SurvivesFailingMemory)
{
    Testing::ExpectSurvivesFailingMemory([](const Testing::TAttempt& attempt) {
        CUnicodeSet set(L"A\x410");
        attempt([&] { set = set | CUnicodeSet(L"B\x3B1"); });
        EXPECT_TRUE(set.Contains(L'A'));
        EXPECT_EQ(set.Contains(L'B'), set.Contains(0x3B1));
    });
}
