/*
 * Checks a table that numbers its values: IndexOf gives the first index of a value and appends a
 * value it lacks, while Add appends without looking.
 */
#include "Text/Model/IndexTable.h"

#include "Support/Bytes.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

// Far enough to search by hash, up to the last index that is not that of no value.
TEST(IndexTable, FindsTheFirstOfEqualValues)
{
    CIndexTable<int> table;
    for (int i = 0; i < 200; i++) {
        EXPECT_EQ(table.IndexOf(i * 1024), i);
        EXPECT_EQ(table.IndexOf(i / 2 * 1024), i / 2);
    }
    table.Check();
    table.Add(7 * 1024);
    EXPECT_EQ(table.IndexOf(7 * 1024), 7);
    table.SetAt(3, 7 * 1024);
    EXPECT_EQ(table.IndexOf(7 * 1024), 3);
    // SetAt(3) overwrote the one entry of this value, so it is appended behind the 200 first
    // entries and the added duplicate, at 201.
    EXPECT_EQ(table.IndexOf(3 * 1024), 201);
    table.Check();

    CIndexTable<int> loaded;
    Testing::LoadBytes(Testing::StoredBytes(table), loaded);
    EXPECT_EQ(loaded.IndexOf(3 * 1024), 201);

    for (int i = table.Size(); i < CIndexTable<int>::NoIndex; i++) {
        table.Add(-i);
    }
    EXPECT_EQ(table.IndexOf(-65534), 65534);
    // A new value would need index 65535, which is NoIndex.
    EXPECT_INTERNAL_ERROR_IN(table.IndexOf(-65535), L"Text/IndexTable");
    EXPECT_INTERNAL_ERROR_IN(table.Add(1), L"Text/IndexTable");
    table.Check();
}
