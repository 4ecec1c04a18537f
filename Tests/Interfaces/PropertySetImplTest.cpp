/*
 * Checks that CPropertySetImpl lists its entries in the order in which they came, keeps duplicates
 * from an archive and, after a bad record, still holds those read before it.
 */
#include "Interfaces/PropertySetImpl.h"

#include "Support/Bytes.h"
#include "Support/Expect.h"
#include "Support/Properties.h"

#include <gtest/gtest.h>

using Testing::NamesOf;
using Testing::NewInt;
using Testing::ReadInt;

TEST(PropertySetImpl, KeepsTheOrderInWhichValuesCame)
{
    CPropertySetImpl set;
    set.SetProperty(L"b", NewInt(1));
    set.SetProperty(L"c", NewInt(2));
    set.SetProperty(L"a", NewInt(3));
    // A new value for a known name takes the place of the old one and does not move to the end.
    set.SetProperty(L"b", NewInt(4));
    EXPECT_EQ(NamesOf(set), (std::vector<std::wstring>{ L"b", L"c", L"a" }));
    EXPECT_EQ(ReadInt(set, L"b"), 4);
}

TEST(PropertySetImpl, KeepsLoadedDuplicatesAndFindsTheFirst)
{
    CPropertySetImpl one;
    one.SetProperty(L"a", NewInt(1));
    Testing::CBytes bytes = Testing::StoredBytes(one);
    // Without the closing empty name more records can follow; those of the second set are added
    // without its version byte.
    bytes.pop_back();
    one.SetProperty(L"a", NewInt(2));
    const Testing::CBytes second = Testing::StoredBytes(one);
    bytes.insert(bytes.end(), second.begin() + 1, second.end());

    CPropertySetImpl set;
    Testing::LoadBytes(bytes, set);
    EXPECT_EQ(ReadInt(set, L"a"), 1);
    EXPECT_EQ(Testing::StoredBytes(set), bytes);
}

TEST(PropertySetImpl, KeepsWhatWasReadBeforeABadRecord)
{
    CPropertySetImpl set;
    set.SetProperty(L"a", NewInt(1));
    set.SetProperty(L"b", NewInt(2));
    const Testing::CBytes bytes = Testing::StoredBytes(set);
    // Takes off the closing empty name and the last byte of the value of "b".
    const Testing::CBytes cut(bytes.begin(), bytes.end() - 2);
    EXPECT_FILE_ERROR(Testing::LoadBytes(cut, set), Brv::CFileException::EndOfFile);
    EXPECT_EQ(NamesOf(set), (std::vector<std::wstring>{ L"a" }));
}
