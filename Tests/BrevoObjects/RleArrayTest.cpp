/*
 * Tests CRleArray, which stores a sequence as groups of a run length and a value. Positions count
 * single elements, so an edit has to find the group, split it if needed and join equal neighbours
 * afterwards. makeRuns and text turn strings into runs and back, which lets an edit be written as
 * a text before and after; the random test uses a plain vector in the same role. Damaged archives
 * are followed by a round of edits, because loading alone does not show whether the runs can be
 * walked.
 */
#include "BrevoObjects/ClassRegistrar.h"
#include "BrevoObjects/RleArray.h"
#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/FailingMemory.h"
#include "Support/Golden.h"

#include <gtest/gtest.h>

#include <functional>
#include <random>
#include <string>
#include <vector>

using Brv::CRleArray;
using Brv::CUnicodeString;

namespace {

constexpr const wchar_t* unitName = L"BrevoObjects/Inc/RleArray";

// "aaab" is the array (3, a) (1, b).
CRleArray<char> makeRuns(const std::string& values)
{
    CRleArray<char> runs;
    for (const char value : values) {
        // Runs form here because Add joins a value to an equal last group.
        runs.Add(value, 1);
    }
    return runs;
}

template<class T>
std::vector<T> contents(const CRleArray<T>& runs)
{
    std::vector<T> values;
    for (const auto& group : runs.Groups()) {
        values.insert(values.end(), group.RunLength, group.Value);
    }
    return values;
}

std::string text(const CRleArray<char>& runs)
{
    const std::vector<char> values = contents(runs);
    return std::string(values.begin(), values.end());
}

using TEdit = std::function<void(CRleArray<char>&)>;

struct CEditCase {
    const char* Before;
    TEdit Edit;
    const char* After;
};

} // namespace

TEST(RleArray, EditsKeepNeighboursDifferent)
{
    // In (2, a) (1, b) (2, a), setting b to a joins all three groups into (5, a). In (3, a) (2,
    // b), setting position 2 to b moves one element across the border and gives (2, a) (3, b). A
    // count of 0 changes nothing, even at position 99. In the last case the values come from the
    // edited array itself.
    const CEditCase cases[] = {
        { "aa", [](auto& runs) { runs.Add('a', 3); runs.Add('b', 0); }, "aaaaa" },
        { "", [](auto& runs) { runs.InsertAt('a', 0, 2); }, "aa" },
        { "aaaaa", [](auto& runs) { runs.InsertAt('b', 2, 1); }, "aabaaa" },
        { "aaabb", [](auto& runs) { runs.InsertAt('a', 3, 1); }, "aaaabb" },
        { "aaabb", [](auto& runs) { runs.InsertAt('c', 3, 2); }, "aaaccbb" },
        { "aabaa", [](auto& runs) { runs.SetAt('a', 2); }, "aaaaa" },
        { "aaabb", [](auto& runs) { runs.SetAt('b', 2); }, "aabbb" },
        { "abb", [](auto& runs) { runs.SetAt('b', 0); }, "bbb" },
        { "aaaaa", [](auto& runs) { runs.SetAt('b', 0); runs.SetAt('b', 4); runs.SetAt('c', 2); }, "bacab" },
        { "aabaa", [](auto& runs) { runs.DeleteAt(2, 1); }, "aaaa" },
        { "aabaa", [](auto& runs) { runs.DeleteAt(1, 3); }, "aa" },
        { "aabaa", [](auto& runs) { runs.DeleteAt(99, 0); runs.InsertAt('c', 99, 0); }, "aabaa" },
        { "aabcc", [](auto& runs) { runs.SetAt(runs.GetAt(4), 0); runs.InsertAt(runs.GetAt(4), 2, 9); }, "cacccccccccbcc" },
    };
    for (const CEditCase& edit : cases) {
        CRleArray<char> runs = makeRuns(edit.Before);
        edit.Edit(runs);
        EXPECT_EQ(text(runs), edit.After);
        // The text is the same for (2, a) (2, a) and (4, a), so the grouping itself is left to
        // Check.
        runs.Check();
    }
}

TEST(RleArray, RefusesPositionsOutside)
{
    CRleArray<char> runs;
    EXPECT_INTERNAL_ERROR(runs.GetAt(0), unitName, 504);
    runs = makeRuns("aab");
    EXPECT_INTERNAL_ERROR(runs.GetAt(-1), unitName, 504);
    EXPECT_INTERNAL_ERROR(runs.SetAt('a', 3), unitName, 504);
    // The array has 3 elements: position 3 is its end and open to insertion, but 4 is not.
    EXPECT_INTERNAL_ERROR(runs.InsertAt('a', 4, 1), unitName, 504);
    EXPECT_INTERNAL_ERROR(runs.DeleteAt(2, 2), unitName, 504);
    // 3 + 0x7FFFFFFF exceeds the range of int, and the call is refused like a position outside.
    EXPECT_INTERNAL_ERROR(runs.Add('b', 0x7FFFFFFF), unitName, 504);
    EXPECT_INTERNAL_ERROR(makeRuns("x").Add(runs, 1, 3), unitName, 504);
    // An array cannot be added to itself, not even when nothing is taken from it.
    EXPECT_INTERNAL_ERROR(runs.Add(runs, 0, 0), unitName, 270);
    EXPECT_INTERNAL_ERROR(runs.InsertAt(runs, 0, 0, 0), unitName, 360);
    EXPECT_EQ(text(runs), "aab");
    runs.Check();
}

TEST(RleArray, AgreesWithAPlainVectorThroughRandomEdits)
{
    std::mt19937 random(20261225);
    const auto below = [&](int limit) { return static_cast<int>(random() % limit); };
    const CUnicodeString values[] = { L"", L"one", L"two" };
    CRleArray<CUnicodeString> runs;
    std::vector<CUnicodeString> plain;
    for (int step = 0; step < 20000; step++) {
        const int size = runs.Size();
        // Drawn up to the size itself, which is a valid place to insert; the kinds that need an
        // existing element skip that value below.
        const int pos = below(size + 1);
        const int count = below(6);
        const CUnicodeString& value = values[below(3)];
        // Grow for a while, then shrink for a while.
        const int kind = below(step / 1000 % 2 == 0 ? 5 : 7);
        // Kinds 4 to 6 all delete, so deletions are about 1 in 5 steps in the even thousands and 3
        // in 7 in the odd ones.
        if (kind == 0) {
            runs.Add(value, count);
            plain.insert(plain.end(), count, value);
        } else if (kind == 1) {
            runs.InsertAt(value, pos, count);
            plain.insert(plain.begin() + pos, count, value);
        } else if (kind == 2 && pos < size) {
            runs.SetAt(value, pos);
            plain[pos] = value;
        } else if (kind == 3 && pos < size) {
            // The array refuses to insert from itself, so the part is taken from a copy.
            const CRleArray<CUnicodeString> other = runs;
            const std::vector<CUnicodeString> plainOther = plain;
            const int taken = std::min(count * 2, size - pos);
            const int place = below(size + 1);
            runs.InsertAt(other, place, pos, taken);
            plain.insert(plain.begin() + place, plainOther.begin() + pos, plainOther.begin() + pos + taken);
        } else if (kind >= 4) {
            const int deleted = std::min(count * 4, size - pos);
            runs.DeleteAt(pos, deleted);
            plain.erase(plain.begin() + pos, plain.begin() + pos + deleted);
        }
        runs.Check();
        ASSERT_EQ(contents(runs), plain) << "after step " << step;
        if (!plain.empty()) {
            const int place = below(runs.Size());
            ASSERT_EQ(runs.GetAt(place), plain[place]);
        }
    }
}

TEST(RleArray, RemembersTheGroupFoundLast)
{
    CRleArray<char> runs = makeRuns("aaabb");
    int start = 0;
    // The groups are (3, a) (2, b): position 4 lies in group 1, which starts at 3.
    EXPECT_EQ(runs.FindGroup(4, start), 1);
    EXPECT_EQ(start, 3);
    const CRleArray<char> moved = std::move(runs);
    // Position 0 lies before the group found last, so the search has to go back.
    EXPECT_EQ(moved.GetAt(0), 'a');
    EXPECT_EQ(runs.Size(), 0);
    runs.Check();
}

TEST(RleArray, HasOneArchiveForm)
{
    CRleArray<int> numbers;
    numbers.Add(7, 3);
    numbers.Add(9, 2);
    CRleArray<void*> addresses;
    addresses.Add(&numbers, 4);
    addresses.Add(&addresses, 1);
    CRleArray<CUnicodeString> texts;
    texts.Add(L"", 1);
    texts.Add(L"\x416", 300);
    CRleArray<Brv::CPtr<Brv::IObject>> objects;
    objects.Add(nullptr, 2);
    const Testing::CBytes bytes =
        Testing::StoreWith([&](Brv::CArchive& archive) { archive << numbers << addresses << texts << objects; });
    Testing::ExpectGolden("RleArrays", bytes);

    CRleArray<int> loaded;
    loaded.Add(1, 1);
    loaded.Add(2, 10);
    // This lookup ends in group 1. Loading then replaces the groups, and position 0 must give the
    // new 7, whatever was remembered from here.
    EXPECT_EQ(loaded.GetAt(10), 2);
    CRleArray<CUnicodeString> loadedTexts;
    Testing::LoadWith(bytes, [&](Brv::CArchive& archive) { archive >> loaded >> addresses >> loadedTexts >> objects; });
    EXPECT_EQ(loaded.GetAt(0), 7);
    EXPECT_EQ(contents(loaded), contents(numbers));
    // The position still exists after loading, but the address stored at it comes back as null.
    EXPECT_EQ(addresses.GetAt(4), nullptr);
    EXPECT_EQ(contents(loadedTexts), contents(texts));
}

TEST(RleArray, SurvivesDamagedRuns)
{
    CRleArray<CUnicodeString> runs;
    for (int i = 0; i < 6; i++) {
        // Run lengths 1 to 6 give 21 elements, so position 20 is the last one in undamaged runs.
        runs.Add(i % 2 == 0 ? L"even" : L"odd", i + 1);
    }
    // The runs are taken as stored: every later walk has to end all the same.
    Testing::ExpectSurvivesDamage(Testing::StoredBytes(runs), [](Brv::CArchive& archive) {
        CRleArray<CUnicodeString> loaded;
        // Only internal errors are swallowed, so that one refused edit does not keep the next from
        // running; other exceptions pass through. The exception is thrown by pointer and is given
        // back with Delete.
        const auto attempt = [&](auto action) {
            try {
                action();
            } catch (Brv::CInternalException* exception) {
                exception->Delete();
            }
        };
        archive >> loaded;
        CRleArray<CUnicodeString> copy;
        for (const int pos : { 20, 0, 7, 3 }) {
            attempt([&] { loaded.GetAt(pos); });
            // Damaged lengths can make the size smaller than pos, and then the count handed over
            // is negative.
            attempt([&] { copy.InsertAt(loaded, copy.Size() / 2, pos, loaded.Size() - pos); });
            attempt([&] { loaded.SetAt(L"new", pos); });
            attempt([&] { loaded.InsertAt(L"odd", pos, 5); });
            attempt([&] { loaded.DeleteAt(pos, 6); });
            attempt([&] { loaded.Add(L"odd", 100); });
        }
    });
}

TEST(RleArray, SurvivesFailingMemory)
{
    Testing::ExpectSurvivesFailingMemory([](const Testing::TAttempt& attempt) {
        CRleArray<CUnicodeString> runs;
        runs.Add(L"base", 2);
        CRleArray<CUnicodeString> copy;
        for (int i = 0; i < 12; i++) {
            // An insertion within a run of another value makes three groups out of one, and a
            // failure halfway must still leave an array that passes Check.
            attempt([&] { runs.InsertAt(i % 2 == 0 ? L"even" : L"odd", runs.Size() / 2, 3); });
            runs.Check();
            // The size starts at 2 and does not shrink here, so a third of it is a valid position.
            attempt([&] { runs.SetAt(L"set", runs.Size() / 3); });
            runs.Check();
        }
        attempt([&] { copy = runs; });
        copy.Check();
    });
}
