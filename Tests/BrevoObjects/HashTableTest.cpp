/*
 * Tests CHashTable as a set of keys whose positions are slots of an index. Colliding keys go into
 * overflow groups behind the primary slots, so most integer keys here are multiples of 31, the
 * initial number of primary slots, to force such groups. Contents are read by walking the
 * positions, and Check examines the inner structure after edits.
 */
#include "BrevoObjects/HashTable.h"
#include "Support/Bytes.h"
#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/FailingMemory.h"
#include "Support/Golden.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>
#include <set>

using Brv::CHashTable;
using Brv::CUnicodeString;
using Brv::NotFound;
using testing::ElementsAre;

namespace {

template<class K>
std::vector<K> contents(const CHashTable<K>& table)
{
    std::vector<K> result;
    for (int position = table.GetFirstPosition(); position != NotFound; position = table.GetNextPosition(position)) {
        result.push_back(table.GetValue(position));
    }
    return result;
}

} // namespace

TEST(HashTable, HoldsEachKeyOnce)
{
    CHashTable<CUnicodeString> table;
    EXPECT_EQ(table.GetPosition(L"a"), NotFound);
    table.Set(L"a");
    const int position = table.GetPosition(L"a");
    const CUnicodeString equal(L"a");
    table.Set(equal);
    EXPECT_EQ(table.Size(), 1);
    EXPECT_EQ(table.GetPosition(L"a"), position);
    // The stored key is the new one.
    EXPECT_EQ(table.GetValue(position).Ptr(), equal.Ptr());

    // The argument is a reference to the stored key itself, so Delete must be done with it before
    // releasing the node.
    table.Delete(table.GetValue(position));
    // Deleting an absent key is an error here, unlike in CMap.
    EXPECT_INTERNAL_ERROR(table.Delete(L"a"), L"BrevoObjects/Inc/HashTable", 413);
}

TEST(HashTable, ReusesThePlaceOfADeletedKey)
{
    CHashTable<int> table;
    for (const int key : { 0, 31, 62, 93, 124 }) {
        table.Set(key);
    }
    // The five keys share slot 0 and end up in groups of four from slot 31. The fourth key first
    // fits in slot 34; when the fifth arrives, that slot is given up to link the groups, so 93
    // goes to 35 and 124 to 36.
    EXPECT_EQ(table.GetPosition(93), 35);
    EXPECT_EQ(table.GetPosition(124), 36);
    const int* const node = &table.GetValue(35);
    table.Delete(93);
    EXPECT_THAT(contents(table), ElementsAre(0, 31, 62, 124));
    table.Set(155);
    EXPECT_EQ(table.GetPosition(155), 35);
    // The freed node goes to the next key, so even the address of the value is the same.
    EXPECT_EQ(&table.GetValue(35), node);
    table.Check();
}

TEST(HashTable, AgreesWithANaiveModelThroughRandomEdits)
{
    std::mt19937 random(1107);
    CHashTable<unsigned> table;
    std::set<unsigned> model;
    for (int step = 0; step < 5000; step++) {
        const unsigned key = random() % 300 * 31;
        // About half of the draws that hit a present key delete it; the others set it again, so
        // replacing is exercised too.
        if (model.contains(key) && random() % 2 == 0) {
            table.Delete(key);
            model.erase(key);
        } else {
            table.Set(key);
            model.insert(key);
        }
        table.Check();
        const std::vector<unsigned> keys = contents(table);
        ASSERT_EQ(std::set<unsigned>(keys.begin(), keys.end()), model);
    }
    const CHashTable<unsigned> copy(table);
    EXPECT_EQ(contents(copy), contents(table));
    table.FreeBuffer();
    EXPECT_TRUE(table.IsEmpty());
    EXPECT_EQ(table.GetPosition(31), NotFound);
}

TEST(HashTable, SurvivesFailingMemory)
{
    Testing::ExpectSurvivesFailingMemory([](const auto& attempt) {
        CHashTable<int> table;
        attempt([&] {
            for (int i = 0; i < 60; i++) {
                table.Set(i * 62);
            }
        });
        table.Check();
    });
}

TEST(HashTable, HasOneArchiveForm)
{
    CHashTable<CUnicodeString> table;
    for (const wchar_t* key : { L"font", L"style", L"", L"\x4E00" }) {
        table.Set(key);
    }
    const Testing::CBytes bytes = Testing::StoredBytes(table);
    Testing::ExpectGolden("HashTable", bytes);
    Testing::ExpectSurvivesDamage(bytes, [](Brv::CArchive& archive) {
        CHashTable<CUnicodeString> loaded;
        Testing::LoadChecked(archive, loaded);
    });

    // A key that is stored twice comes back once.
    Testing::LoadBytes(Testing::Hex("02 00 00 00 01 61 01 61"), table);
    // The bytes are a count of 2 and twice a text of length 1; the four keys held before are
    // dropped.
    EXPECT_THAT(contents(table), ElementsAre(L"a"));
}
