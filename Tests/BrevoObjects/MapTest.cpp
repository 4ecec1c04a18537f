/*
 * Tests CMap, which may hold several pairs of one key, together with the default hashes it relies
 * on. A position is a slot of the index: a key without collisions sits in a primary slot, and
 * colliding keys go to linked groups of four behind those. Pairs are archived in the order of
 * slots, so many tests compare slot numbers, which follow from the hash, the 31 initial primary
 * slots and the order of edits. Changing a hash or the growth of the index therefore changes
 * stored bytes.
 */
#include "BrevoObjects/Map.h"
#include "Interfaces/GuidBasedIdentifier.h"
#include "Support/Bytes.h"
#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/FailingMemory.h"
#include "Support/Golden.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>
#include <random>

using Brv::CMap;
using Brv::CUnicodeString;
using Brv::NotFound;
using testing::ElementsAre;

namespace {

template<class K, class V>
std::vector<int> positions(const CMap<K, V>& map)
{
    std::vector<int> result;
    for (int position = map.GetFirstPosition(); position != NotFound; position = map.GetNextPosition(position)) {
        result.push_back(position);
    }
    return result;
}

template<class K, class V>
std::vector<std::pair<K, V>> contents(const CMap<K, V>& map)
{
    std::vector<std::pair<K, V>> result;
    for (const int position : positions(map)) {
        result.emplace_back(map.GetKey(position), map.GetValue(position));
    }
    return result;
}

template<class K, class V>
std::vector<V> valuesOf(const CMap<K, V>& map, const K& key)
{
    Brv::CArray<V> values;
    const bool found = map.LookupAllValues(key, values);
    // The returned flag must agree with the values delivered, for absent keys too.
    EXPECT_EQ(found, !values.IsEmpty());
    return std::vector<V>(values.begin(), values.end());
}

class CTestId : public CGuidBasedIdentifier<CTestId> {};

} // namespace

TEST(DefaultHash, NeverChanges)
{
    EXPECT_EQ(Brv::CDefaultHash<int>::HashKey(-1), 0xFFFFFFFFu);
    EXPECT_EQ(Brv::CDefaultHash<unsigned short>::HashKey(0xFFFF), 0xFFFFu);
    const auto address = reinterpret_cast<const char*>(0x123456789ABCDEF0);
    // Only the low 32 bits of an address count.
    EXPECT_EQ(Brv::CDefaultHash<const char*>::HashKey(address), 0x9ABCDEF0u);
    // The left side is shifted by 8 bits and loses its top byte, 0x12345678 becoming 0x34567800;
    // the top side 0x01 fills the low byte. Right and bottom leave no trace.
    EXPECT_EQ(Brv::CDefaultHash<Brv::CRect>::HashKey({ 0x12345678, 0x01, 7, 8 }), 0x34567801u);
    // The published values of 32-bit FNV-1a.
    EXPECT_EQ(Brv::CDefaultHash<CUnicodeString>::HashKey(L""), 0x811C9DC5u);
    EXPECT_EQ(Brv::CDefaultHash<CUnicodeString>::HashKey(L"foobar"), 0xBF9CF968u);
    EXPECT_EQ(Brv::CDefaultHash<Brv::CString>::HashKey("foobar"), 0xBF9CF968u);

    CTestId id;
    EXPECT_EQ(Brv::CDefaultHash<CTestId>::HashKey(id), 0u);
    id.CreateFromString(L"{12345678-0000-0000-0000-000000000000}");
    EXPECT_EQ(Brv::CDefaultHash<CTestId>::HashKey(id), 0x12345678u);
}

TEST(DefaultHash, FollowsTheChangesOfAText)
{
    CUnicodeString text(L"text");
    const auto expectFollows = [&](auto change) {
        // Asked for before the change, so that a hash remembered by the text would be stale
        // afterwards if the change did not drop it.
        text.HashKey();
        change();
        EXPECT_EQ(text.HashKey(), Brv::GetUnicodeStringHash(text.Ptr()));
    };
    expectFollows([&] { text += L"longer than before"; });
    expectFollows([&] { text.SetAt(0, L'T'); });
    expectFollows([&] { text.Insert(1, L'x'); });
    expectFollows([&] { text.Delete(1, 1); });
    expectFollows([&] { text.MakeUpper(); });
    // The buffer is taken outside the checked change: the hash is asked for while it is open, so
    // ReleaseBuffer has to drop what was remembered.
    wchar_t* const buffer = text.GetBuffer(4);
    expectFollows([&] {
        buffer[0] = L'Z';
        text.ReleaseBuffer(4);
    });
    expectFollows([&] { text = CUnicodeString(); });

    // Keys end at a terminator.
    const CUnicodeString longer(L"key\0tail", 8);
    EXPECT_TRUE(Brv::CDefaultHash<CUnicodeString>::IsEqual(longer, L"key"));
    EXPECT_FALSE(Brv::CDefaultHash<CUnicodeString>::IsEqual(longer, L"kez"));
}

// The order of slots is the order in archives.
TEST(Map, KeepsCollidingKeysInLinkedGroups)
{
    CMap<int, int> map;
    EXPECT_EQ(map.GetFirstPosition(5), NotFound);
    map.Add(0, 0);
    EXPECT_THAT(positions(map), ElementsAre(0));
    map.Add(31, 1);
    // The first collision moves both pairs out of slot 0 into the first group, slots 31 to 34.
    EXPECT_THAT(positions(map), ElementsAre(31, 32));
    for (int i = 2; i < 13; i++) {
        map.Add(i * 31, i);
    }
    map.Check();
    // Each full group has passed its last pair on to the next one.
    EXPECT_THAT(positions(map), ElementsAre(31, 32, 33, 35, 36, 37, 39, 40, 41, 43, 44, 45, 46));
    // Three groups give up their fourth slot, 34, 38 and 42, for the link; the last has no
    // successor and holds four pairs, so 3 * 3 + 4 = 13 fit.
    EXPECT_EQ(map.GetKey(46), 12 * 31);

    // The index is full: with 37 primary slots the same keys stand apart.
    map.Add(13 * 31, 13);
    map.Check();
    EXPECT_EQ(map.GetFirstPosition(31), 31);
    // 403 % 37 is 33, while 403 % 31 is 0 as for all the other keys.
    EXPECT_EQ(map.GetFirstPosition(13 * 31), 13 * 31 % 37);
}

TEST(Map, PacksTheIndexOfANearlyEmptyMapInPlace)
{
    CMap<int, int> map;
    for (int i = 0; i < 13; i++) {
        map.Add(i * 31, i);
    }
    // Leaves the first group empty and the last one full.
    for (int i = 0; i < 9; i++) {
        map.Delete(i * 31);
    }
    map.Add(1, 0);
    // Key 1 found its primary slot free; key 32 collides with it and needs a group, but all four
    // are taken.
    map.Add(32, 0);
    map.Check();
    // For only six pairs the index is rebuilt at its old size: keys 9 * 31 to 12 * 31 fill the
    // group at 31, and keys 1 and 32 open the next one at 35.
    EXPECT_THAT(positions(map), ElementsAre(31, 32, 33, 34, 35, 36));
    EXPECT_EQ(map.GetFirstPosition(1), 35);
}

TEST(Map, HoldsSeveralValuesOfOneKey)
{
    CMap<int, CUnicodeString> map;
    map.Add(7, L"a");
    map.AddValue(7) = L"b";
    EXPECT_EQ(map.Size(), 2);
    EXPECT_EQ(map.Get(7), L"a");
    EXPECT_THAT(valuesOf(map, 7), ElementsAre(L"a", L"b"));
    EXPECT_THAT(valuesOf(map, 8), ElementsAre());

    // The value in the second pair of key 7, whose node Set releases last and reuses first.
    const CUnicodeString* const lastReleased = &map.GetValue(map.GetNextPosition(7, map.GetFirstPosition(7)));
    map.Set(7, L"c");
    EXPECT_THAT(valuesOf(map, 7), ElementsAre(L"c"));
    EXPECT_EQ(&map.Get(7), lastReleased);

    CUnicodeString value = L"untouched";
    EXPECT_FALSE(map.Lookup(8, value));
    EXPECT_EQ(value, L"untouched");
    EXPECT_TRUE(map.Lookup(7, value));
    EXPECT_EQ(value, L"c");
    EXPECT_EQ(&map.GetOrCreateValue(7), lastReleased);
    map.GetOrCreateValue(8) = L"new";
    EXPECT_EQ(map.Get(8), L"new");
    map.Delete(7);
    // The key is gone already; a second Delete finds nothing and is no error.
    map.Delete(7);
    EXPECT_EQ(map.Size(), 1);
}

TEST(Map, RaisesForAMissingKeyThatMustBeThere)
{
    CMap<int, int> map;
    EXPECT_INTERNAL_ERROR(map.Get(1), L"BrevoObjects/Inc/Map", 354);
    map.Set(2, 2);
    // as_const selects the const overload of Get, which reports a number of its own.
    EXPECT_INTERNAL_ERROR(std::as_const(map).Get(1), L"BrevoObjects/Inc/Map", 362);
}

TEST(Map, AcceptsItsOwnKeysAndValues)
{
    CMap<CUnicodeString, CUnicodeString> map;
    const auto fill = [&] {
        // Joining the texts at run time gives the map texts that nothing else holds once the
        // temporaries are gone, so releasing a pair really destroys them.
        map.Set(CUnicodeString(L"key") + L'1', CUnicodeString(L"value") + L'1');
        map.Add(L"key1", L"value2");
    };
    fill();
    // Both arguments refer into a pair that Set deletes, so it must secure them first.
    map.Set(map.GetKey(map.GetFirstPosition()), map.Get(L"key1"));
    EXPECT_THAT(valuesOf<CUnicodeString>(map, L"key1"), ElementsAre(L"value1"));
    fill();
    // Two pairs have this key, and the reference given belongs to one of them; the other must
    // still be found when that one is gone.
    map.Delete(map.GetKey(map.GetFirstPosition()));
    EXPECT_TRUE(map.IsEmpty());
}

TEST(Map, KeepsValuesInPlaceWhileItGrows)
{
    CMap<int, int> map;
    int& value = map.AddValue(0);
    for (int i = 1; i <= 1000; i++) {
        map.Add(i * 7919, i);
        // The reference was taken before the index first grew, so the count reaches 1000 only if
        // values stay where they are while the index is rebuilt.
        value++;
    }
    EXPECT_EQ(map.Get(0), 1000);

    CMap<int, int> moved(std::move(map));
    // The move hands over the nodes themselves. The emptied map starts again with 31 primary
    // slots, where key 31 takes slot 0.
    EXPECT_EQ(&moved.Get(0), &value);
    EXPECT_EQ(map.GetFirstPosition(), NotFound);
    map.Set(31, 1);
    EXPECT_THAT(positions(map), ElementsAre(0));
    map.MoveTo(map);
    EXPECT_EQ(map.Size(), 1);
}

TEST(Map, CopiesSlotBySlot)
{
    CMap<int, int> map;
    for (int i = 0; i < 100; i++) {
        map.Add(i * i, i);
    }
    // The deletions leave gaps, which adding the pairs one by one to a new map need not reproduce.
    for (int i = 0; i < 100; i += 3) {
        map.Delete(i * i);
    }
    CMap<int, int> copy;
    copy.Set(5, 5);
    map.CopyTo(copy);
    copy.CopyTo(copy);
    copy.Check();
    EXPECT_EQ(positions(copy), positions(map));
    EXPECT_EQ(contents(copy), contents(map));
}

TEST(Map, AgreesWithANaiveModelThroughRandomEdits)
{
    std::mt19937 random(1106);
    // Few hashes make long chains, many make a large index.
    for (const int keys : { 40, 4000 }) {
        CMap<Brv::CRect, int> map;
        std::multimap<int, int> model;
        for (int step = 0; step < 4000; step++) {
            const int number = static_cast<int>(random() % keys);
            // The hash uses only left and top, so the numbers 5, 1005, 2005 and 3005 share a hash
            // and are told apart by right alone.
            const Brv::CRect key(number % 1000 * 31, 0, number, 1);
            switch (random() % 16) {
                case 0:
                case 1:
                case 2:
                    map.Delete(key);
                    model.erase(number);
                    break;
                case 3:
                    if (!model.empty()) {
                        const int position = map.GetFirstPosition();
                        const int right = map.GetKey(position).right;
                        const auto [begin, end] = model.equal_range(right);
                        // DeleteAt removes one pair and not all pairs of its key, so the model
                        // must lose the same value; values are step numbers and do not repeat.
                        model.erase(std::find(begin, end, std::pair<const int, int>(right, map.GetValue(position))));
                        map.DeleteAt(position);
                    }
                    break;
                case 4:
                    if (random() % 100 == 0) {
                        map.DeleteAll();
                        model.clear();
                    }
                    break;
                case 5:
                case 6:
                    map.Add(key, step);
                    model.emplace(number, step);
                    break;
                default:
                    map.Set(key, step);
                    model.erase(number);
                    model.emplace(number, step);
            }
            map.Check();
            std::multimap<int, int> found;
            for (const auto& [rect, value] : contents(map)) {
                found.emplace(rect.right, value);
            }
            std::vector<int> values = valuesOf(map, key);
            // The expected values come in order of insertion, which is ascending by step; those of
            // the map need not, so they are sorted.
            std::sort(values.begin(), values.end());
            std::vector<int> expected;
            for (auto [pair, end] = model.equal_range(number); pair != end; ++pair) {
                expected.push_back(pair->second);
            }
            ASSERT_EQ(values, expected);
            ASSERT_EQ(map.Size(), static_cast<int>(model.size()));
            ASSERT_TRUE(std::is_permutation(found.begin(), found.end(), model.begin(), model.end()));
        }
    }
}

TEST(Map, SurvivesFailingMemory)
{
    Testing::ExpectSurvivesFailingMemory([](const auto& attempt) {
        CMap<int, Brv::CArray<int>> map;
        CMap<int, Brv::CArray<int>> copy;
        Brv::CArray<int> value;
        attempt([&] { value.Add(1); });
        attempt([&] {
            for (int i = 0; i < 40; i++) {
                map.Add(i * 31, value);
                // The keys added above collide in 31 slots, while these spread out and replace the
                // pairs of 0 and 31, so growing, linking and deleting can each be cut short.
                map.Set(i, value);
            }
        });
        map.Check();
        const int size = map.Size();
        attempt([&] { map.CopyTo(copy); });
        copy.Check();
        attempt([&] { const CMap<int, Brv::CArray<int>> constructed(map); });
        // A failed copy must not have touched its source.
        EXPECT_EQ(map.Size(), size);
    });
}

TEST(Map, HasOneArchiveForm)
{
    CMap<unsigned, int> map;
    map.Set(5, 1);
    EXPECT_EQ(Testing::StoredBytes(map), Testing::Hex("01 00 00 00 05 00 00 00 01 00 00 00"));

    // Both pairs of one key come back.
    Testing::LoadBytes(Testing::Hex("02 00 00 00 05 00 00 00 01 00 00 00 05 00 00 00 02 00 00 00"), map);
    EXPECT_THAT(valuesOf(map, 5u), ElementsAre(1, 2));

    // Emptied by deletions, the index still has groups: loading starts without them.
    map.Delete(5);
    Testing::LoadBytes(Testing::Hex("01 00 00 00 05 00 00 00 03 00 00 00"), map);
    map.Check();
    // With 31 primary slots key 5 would stand in slot 5; slot 1 shows an index sized for the one
    // pair loaded.
    EXPECT_THAT(positions(map), ElementsAre(1));

    // The counts are 0, -1 and the lowest int. Each gives an empty map, and none is refused as
    // CArray refuses -1.
    for (const char* count : { "00 00 00 00", "FF FF FF FF", "00 00 00 80" }) {
        map.Set(1, 1);
        Testing::LoadBytes(Testing::Hex(count), map);
        map.Check();
        EXPECT_EQ(map.Size(), 0);
        map.Set(1, 1);
        // An index loaded for no pairs has to take new ones all the same.
        map.Set(3, 3);
        map.Check();
    }
    EXPECT_FILE_ERROR(Testing::LoadBytes(Testing::Hex("FF FF FF 7F 00"), map), Brv::CFileException::EndOfFile);
}

TEST(Map, StoresInTheOrderOfSlots)
{
    CMap<CUnicodeString, int> map;
    for (int i = 0; i < 60; i++) {
        map.Set(CUnicodeString(L"key ") + static_cast<wchar_t>(L'0' + i), i);
    }
    for (int i = 0; i < 60; i += 5) {
        map.Delete(CUnicodeString(L"key ") + static_cast<wchar_t>(L'0' + i));
    }
    // This key was deleted above and comes back with two values, so 60 - 12 + 2 = 50 pairs are
    // stored.
    map.Add(L"key 0", 100);
    map.Add(L"key 0", 101);
    const Testing::CBytes bytes = Testing::StoredBytes(map);
    Testing::ExpectGolden("Map", bytes);
    Testing::ExpectSurvivesDamage(bytes, [](Brv::CArchive& archive) {
        CMap<CUnicodeString, int> loaded;
        Testing::LoadChecked(archive, loaded);
    });
}
