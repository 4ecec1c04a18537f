/*
 * Checks the storage that keeps named string values for the positions of a text. One test sets,
 * shifts and removes a few values by hand and looks at the runs they form. Another makes the same
 * random edits on two storages and on two plain models, comparing the edited pair after each step.
 * The last reads bookmark ids from their older stored form. An empty value and a missing one are
 * expected to be alike throughout.
 */
#include "OldText/NamedPropertiesStorage.h"

#include "Support/Damaged.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

#include <map>
#include <random>
#include <string>
#include <vector>

namespace {

constexpr const wchar_t* unitName = L"OldText/NamedPropertiesStorage";

std::vector<int> positionsOf(const CNamedPropertiesStorage& storage, const wchar_t* name)
{
    Brv::CArray<int> positions;
    storage.GetNamedPropertyPositions(name, positions);
    return { positions.begin(), positions.end() };
}

int countNames(const CNamedPropertiesStorage& storage, int pos)
{
    Brv::CArray<Brv::CUnicodeString> names;
    storage.GetNamedPropertiesForSymbol(pos, names);
    return names.Size();
}

} // namespace

TEST(NamedPropertiesStorage, KeepsValuesInRuns)
{
    CNamedPropertiesStorage storage;
    storage.SetLength(10);
    storage.SetNamedProperty(L"a", 2, 3, L"x");
    storage.SetNamedProperty(L"a", 5, 2, L"x");
    storage.SetNamedProperty(L"b", 0, 1, L"");
    // An empty value is no property: b was set at 0 with an empty string, yet no name is counted
    // there.
    EXPECT_EQ(countNames(storage, 0), 0);
    int start = 0;
    int count = 0;
    // The two settings of x, at 2 to 4 and at 5 to 6, touch and are equal, so they read as one run
    // of 5 from position 2.
    EXPECT_EQ(storage.GetNamedPropertyRange(L"a", 6, start, count), L"x");
    EXPECT_EQ(start, 2);
    EXPECT_EQ(count, 5);
    // A name that was never set forms a single run of the empty value over the whole length.
    EXPECT_EQ(storage.GetNamedPropertyRange(L"c", 6, start, count), L"");
    EXPECT_EQ(start, 0);
    EXPECT_EQ(count, 10);
    // The position behind the last character may be asked for its range and gives an empty one,
    // while 11 lies past it. Setting needs real positions, so 10 with a count of 1 is refused.
    EXPECT_EQ(storage.GetNamedPropertyRange(L"a", 10, start, count), L"");
    EXPECT_EQ(start, 10);
    EXPECT_EQ(count, 0);
    EXPECT_INTERNAL_ERROR_IN(storage.GetNamedProperty(L"a", 11), unitName);
    EXPECT_INTERNAL_ERROR_IN(storage.SetNamedProperty(L"a", 10, 1, L"x"), unitName);

    storage.InsertEmptyString(4);
    // The new position 4 has no properties and splits the run 2 to 6 into 2 to 3 and 5 to 7. The
    // positions listed are the starts of runs.
    EXPECT_EQ(positionsOf(storage, L"a"), (std::vector<int>{ 2, 5 }));
    EXPECT_EQ(countNames(storage, 5), 1);
    // Removal takes the whole run around position 6, that is 5 to 7, and leaves the one at 2.
    storage.RemoveNamedProperty(L"a", 6);
    EXPECT_EQ(positionsOf(storage, L"a"), std::vector<int>{ 2 });
    storage.DeleteAt(2, 2);
    storage.Check();
    EXPECT_EQ(positionsOf(storage, L"a"), std::vector<int>());
}

// Against one map of names for each character.
TEST(NamedPropertiesStorage, FollowsRandomEdits)
{
    using CModel = std::vector<std::map<std::wstring, std::wstring>>;
    const std::wstring names[] = { L"a", L"b", L"c" };
    const std::wstring values[] = { L"", L"x", L"y" };
    // The fixed seed repeats the same edits on each run, so a failing step can be found again.
    std::mt19937 random(7);
    CNamedPropertiesStorage storages[2];
    CModel models[2];
    for (int step = 0; step < 5000; step++) {
        const int which = static_cast<int>(random() % 2);
        CNamedPropertiesStorage& storage = storages[which];
        CModel& model = models[which];
        const int length = static_cast<int>(model.size());
        const int pos = static_cast<int>(random() % (length + 1));
        // pos may equal the length, where nothing is left to edit and count is 0. Otherwise pos +
        // count never passes the length.
        const int count = length > pos ? 1 + static_cast<int>(random() % (length - pos)) : 0;
        switch (random() % 4) {
            case 0:
                storage.InsertEmptyString(pos);
                model.emplace(model.begin() + pos);
                break;
            case 1:
                // Short texts are not cut, or the storages would stay too small to hold many runs.
                if (count > 0 && length > 20) {
                    storage.DeleteAt(pos, count);
                    model.erase(model.begin() + pos, model.begin() + pos + count);
                }
                break;
            case 2:
                if (count > 0) {
                    const std::wstring& name = names[random() % 3];
                    const std::wstring& value = values[random() % 3];
                    storage.SetNamedProperty(name.c_str(), pos, count, value.c_str());
                    for (int i = pos; i < pos + count; i++) {
                        model[i][name] = value;
                    }
                }
                break;
            default:
                // An empty source is passed over, since its size is the divisor of the remainder
                // below.
                if (!models[1 - which].empty()) {
                    const CModel& source = models[1 - which];
                    const int from = static_cast<int>(random() % source.size());
                    const int copied = 1 + static_cast<int>(random() % (source.size() - from));
                    storage.InsertAt(pos, storages[1 - which], from, copied);
                    const CModel part(source.begin() + from, source.begin() + from + copied);
                    model.insert(model.begin() + pos, part.begin(), part.end());
                }
        }
        storage.Check();
        ASSERT_EQ(storage.Length(), static_cast<int>(model.size()));
        for (int i = 0; i < storage.Length(); i++) {
            for (const std::wstring& name : names) {
                // operator[] adds an empty string for a name the model lacks, which is just what
                // the storage must answer.
                ASSERT_EQ(storage.GetNamedProperty(name.c_str(), i), model[i][name].c_str());
            }
        }
        if (model.size() > 60) {
            storage.SetLength(0);
            model.clear();
        }
    }
}

TEST(NamedPropertiesStorage, RestoresOldBookmarks)
{
    const auto restore = [](const Brv::CRleArray<Brv::CUnicodeString>& ids) {
        CNamedPropertiesStorage storage;
        Testing::LoadWith(Testing::StoredBytes(ids), [&](Brv::CArchive& archive) {
            storage.RestoreBookmarkIdsFromOldArchive(archive);
        });
        return storage;
    };
    Brv::CRleArray<Brv::CUnicodeString> ids;
    ids.Add(L"", 2);
    CNamedPropertiesStorage storage = restore(ids);
    EXPECT_EQ(storage.Length(), 2);
    EXPECT_EQ(Testing::StoredBytes(storage).size(), 9u) << "no property";
    // The ids now cover 0 to 1 with nothing and 2 to 4 with mark, so 4 is the last position. They
    // come back as values of the property Bookmark.
    ids.Add(L"mark", 3);
    storage = restore(ids);
    EXPECT_EQ(storage.GetNamedProperty(L"Bookmark", 4), L"mark");
}
