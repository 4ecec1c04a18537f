/*
 * Tests the lines of a paragraph, which are kept as character counts, against a model that finds
 * them by reading the text. Random edits go to both and must agree after each step; smaller tests
 * pin down line lookup, lines without a break at their end, refused positions, damaged archives
 * and failing memory. A paragraph is either closed, with an end that counts as one more position,
 * or open, which the lines call an overflowed tail.
 */
#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Support/FailingMemory.h"
#include "Text/Model/IAbstractText.h"
#include "Text/Model/TextLines.h"

#include <gtest/gtest.h>

#include <random>
#include <string>
#include <vector>

using SpecialSymbols::LineBreak;

namespace {

constexpr const wchar_t* unitName = L"Text/TextLines";

// The characters of each line.
std::vector<int> countsOf(const ITextLines& lines)
{
    std::vector<int> counts;
    for (int i = 0; i < lines.Count(); i++) {
        counts.push_back(lines.Item(i)->GetCharactersCount());
    }
    return counts;
}

// Lines that end without a line break come from archives only.
void load(CTextLines& lines, const std::vector<int>& counts, bool isOpen)
{
    Testing::LoadWith(Testing::StoreWith([&](Brv::CArchive& archive) {
        archive.SerializeVersion(1);
        archive << (isOpen ? 2u : 0u) << static_cast<int>(counts.size());
        for (const int count : counts) {
            archive << count;
        }
    }), [&](Brv::CArchive& archive) { archive >> lines; });
}

// A paragraph that is nothing but its text: its lines are found by reading it.
struct CNaiveParagraph {
    std::wstring Text;
    bool IsClosed = false;

    int Length() const { return static_cast<int>(Text.size()); }
    int FullLength() const { return Length() + (IsClosed ? 1 : 0); }

    std::vector<int> LineCounts() const
    {
        // A line break counts in the line it ends and opens the next, so "ab" and a line break
        // give 3 and 0, and an empty text gives one line of 0.
        std::vector<int> counts(1);
        for (const wchar_t character : Text) {
            counts.back()++;
            if (character == LineBreak) {
                counts.push_back(0);
            }
        }
        return counts;
    }
    void Delete(int position, int count)
    {
        // Worked out before the erase changes the length. A range that reaches past the characters
        // takes the end with it: in a closed text of 3, Delete(2, 2) reaches 4 and leaves it open,
        // and erase stops at the last character by itself.
        IsClosed = IsClosed && position + count <= Length();
        Text.erase(position, count);
    }
    void Insert(int position, const CNaiveParagraph& source, int from, int count, bool endAsCharacter)
    {
        // A valid position behind the length exists in a closed paragraph only. The end turns into
        // a line break there, which makes position equal to the new length.
        if (position > Length()) {
            Text += LineBreak;
            IsClosed = false;
        }
        std::wstring range = source.Text.substr(from, count);
        if (from + count > source.Length()) {
            // The end of the source closes an open paragraph if it lands last; elsewhere it is a
            // line break. Inserting all of a closed "c" at 3 into a closed "ab" thus gives "ab", a
            // line break and "c", closed, with lines of 3 and 1.
            if (!IsClosed && position == Length() && !endAsCharacter) {
                IsClosed = true;
            } else {
                range += LineBreak;
            }
        }
        Text.insert(position, range);
    }
};

void expectSame(const CTextLines& lines, const CNaiveParagraph& expected)
{
    lines.CheckValid(Brv::CUnicodeString(expected.Text.data(), expected.Length()));
    ASSERT_EQ(countsOf(lines), expected.LineCounts());
    ASSERT_EQ(!lines.HasOverflowedTail(), expected.IsClosed);
}

} // namespace

TEST(TextLines, FollowEveryEditOfTheText)
{
    std::mt19937 random(20260207);
    const auto upTo = [&](int last) { return static_cast<int>(random() % (last + 1)); };
    constexpr int paragraphCount = 3;
    CTextLines lines[paragraphCount];
    CNaiveParagraph expected[paragraphCount];
    for (int step = 0; step < 30000; step++) {
        const int i = upTo(paragraphCount - 1);
        // Adds 1 or 2 modulo 3, so it is never i: lines refuse to be inserted into themselves.
        const int other = (i + 1 + upTo(paragraphCount - 2)) % paragraphCount;
        const int length = expected[i].Length();
        const int sourceFrom = upTo(expected[other].Length());
        const int sourceCount = upTo(expected[other].FullLength() - sourceFrom);
        // Past 40 characters every step is a deletion, which keeps the texts short; otherwise
        // three of the seven numbers type a character.
        switch (length > 40 ? 0 : upTo(6)) {
        case 0: {
            const int position = upTo(length);
            const int count = upTo(expected[i].FullLength() - position);
            lines[i].Delete(position, count);
            expected[i].Delete(position, count);
            break;
        }
        case 1: {
            const int position = upTo(expected[i].FullLength());
            const bool endAsCharacter = upTo(1) == 1;
            lines[i].InsertLines(position, lines[other], sourceFrom, sourceCount, endAsCharacter);
            expected[i].Insert(position, expected[other], sourceFrom, sourceCount, endAsCharacter);
            break;
        }
        case 2:
            lines[i].MergeWith(&lines[other]);
            expected[i].Insert(expected[i].FullLength(), expected[other], 0, expected[other].FullLength(), false);
            break;
        case 3:
            expected[i].IsClosed = !expected[i].IsClosed;
            lines[i].SetOverflowedTail(!expected[i].IsClosed);
            break;
        default: {
            const int position = upTo(length);
            const bool isLineBreak = upTo(3) == 0;
            lines[i].Insert(position, isLineBreak);
            expected[i].Text.insert(position, 1, isLineBreak ? LineBreak : L'x');
        }
        }
        // An ASSERT in a helper leaves just the helper, so this check is what ends the loop at the
        // first difference.
        ASSERT_NO_FATAL_FAILURE(expectSame(lines[i], expected[i])) << "step " << step;
    }
}

TEST(TextLines, FindTheLineOfAPosition)
{
    CTextLines lines;
    EXPECT_EQ(lines.GetLineByPos(0), 0);
    load(lines, { 3, 0, 2, 4 }, false);
    // The lines start at 0, 3, 3 and 5. Position 3 belongs to the empty line, the end at 9 to the
    // last line, and 10 gives the number of lines.
    const int expected[] = { 0, 0, 0, 1, 2, 3, 3, 3, 3, 3, 4 };
    for (int position = 0; position <= 10; position++) {
        EXPECT_EQ(lines.GetLineByPos(position), expected[position]) << position;
    }
    EXPECT_INTERNAL_ERROR_IN(lines.GetLineByPos(-1), unitName);
}

TEST(TextLines, KeepLinesThatEndWithoutALineBreak)
{
    CTextLines lines;
    load(lines, { 3, 3, 2 }, false);
    lines.Insert(3, false);
    EXPECT_EQ(countsOf(lines), (std::vector{ 3, 4, 2 }));
    CTextLines copy;
    copy.InsertLines(0, lines, 1, 7, false);
    EXPECT_EQ(countsOf(copy), (std::vector{ 2, 4, 1 }));
    // Deleting the last character of a line joins it with the next: 2 and 4 become 6.
    lines.Delete(2, 1);
    EXPECT_EQ(countsOf(lines), (std::vector{ 6, 2 }));

    load(lines, { 3, 0, 2 }, false);
    // The join runs on through the empty line: 2, 0 and 2 become 4.
    lines.Delete(2, 1);
    EXPECT_EQ(countsOf(lines), (std::vector{ 4 }));
}

TEST(TextLines, RefusePositionsOutsideTheText)
{
    CTextLines lines, source;
    load(lines, { 3, 2 }, true);
    load(source, { 1 }, true);
    const Testing::CBytes before = Testing::StoredBytes(lines);
    // The text has 5 characters and is open, so 5 is the last position to insert at and there is
    // no end to delete.
    EXPECT_INTERNAL_ERROR_IN(lines.Insert(6, false), unitName);
    EXPECT_INTERNAL_ERROR_IN(lines.Delete(5, 1), unitName);
    EXPECT_INTERNAL_ERROR_IN(lines.Delete(-1, 1), unitName);
    EXPECT_INTERNAL_ERROR_IN(lines.InsertLines(6, &source), unitName);
    EXPECT_INTERNAL_ERROR_IN(lines.InsertLines(0, source, 0, 2, false), unitName);
    EXPECT_INTERNAL_ERROR_IN(lines.InsertLines(0, &lines), unitName);
    EXPECT_INTERNAL_ERROR_IN(lines.InsertLines(0, nullptr), unitName);
    EXPECT_INTERNAL_ERROR_IN(lines.CopyFrom(nullptr), unitName);
    EXPECT_EQ(Testing::StoredBytes(lines), before);
}

TEST(TextLines, CheckFindsLinesOfAnotherText)
{
    const std::wstring text = { L'a', LineBreak, L'b', L'c' };
    // A line may end without a break, as in 2, 1, 1, but may not have one inside, as in 4 or 3, 1,
    // and the counts must add up to the 4 characters.
    const struct {
        std::vector<int> Counts;
        bool IsValid;
    } cases[] = { { { 2, 2 }, true }, { { 2, 1, 1 }, true }, { { 4 }, false }, { { 3, 1 }, false }, { { 2, 1 }, false },
        { { 2, 3 }, false } };
    for (const auto& [counts, isValid] : cases) {
        CTextLines lines;
        load(lines, counts, true);
        if (isValid) {
            lines.CheckValid(text.c_str());
        } else {
            EXPECT_INTERNAL_ERROR_IN(lines.CheckValid(text.c_str()), unitName);
        }
    }
    CTextLines lines;
    lines.Insert(0, false);
    // A last line that ends with a line break needs an empty one behind it, so a single line of 1
    // is wrong here.
    EXPECT_INTERNAL_ERROR_IN(lines.CheckValid(std::wstring(1, LineBreak).c_str()), unitName);
}

TEST(TextLines, KeepTheirArchiveForm)
{
    CTextLines lines;
    lines.Insert(0, false);
    lines.Insert(1, true);
    lines.SetOverflowedHead(true);
    const Testing::CBytes bytes = Testing::ExpectArchiveForm("TextLines", lines, [] { return CTextLines(); });
    CTextLines loaded;
    Testing::LoadBytes(bytes, loaded);
    EXPECT_TRUE(loaded.HasOverflowedHead());
    EXPECT_EQ(Testing::StoredBytes(CTextLines(&loaded)), bytes);

    // The first version has a flag for each line.
    Testing::LoadBytes(Testing::Hex("00 02 00 00 00 03 00 00 00 01 04 00 00 00 00"), loaded);
    EXPECT_EQ(countsOf(loaded), (std::vector{ 3, 4 }));
    EXPECT_FALSE(loaded.HasOverflowedHead());
    EXPECT_FALSE(loaded.HasOverflowedTail());

    // The counts of the last case fit an int, but their sum of 2 to the power of 31 does not.
    for (const std::vector<int>& damaged : { std::vector<int>{}, { -1 }, { 0x7FFFFFFF }, { 0x40000000, 0x40000000 } }) {
        EXPECT_CHECK(load(loaded, damaged, true), Brv::ERR_BAD_ARCHIVE);
    }
    // A load that fails leaves the lines of the last good one.
    EXPECT_EQ(countsOf(loaded), (std::vector{ 3, 4 }));
}

TEST(TextLines, StayWholeWhenMemoryRunsOut)
{
    CTextLines source;
    load(source, { 2, 3, 1 }, false);
    Testing::ExpectSurvivesFailingMemory([&](const auto& attempt) {
        CTextLines lines;
        load(lines, { 5 }, false);
        for (const std::function<void()>& change : std::initializer_list<std::function<void()>>{
                 [&] { lines.Insert(2, true); }, [&] { lines.InsertLines(1, &source); }, [&] { lines.MergeWith(&source); } }) {
            const Testing::CBytes before = Testing::StoredBytes(lines);
            bool isDone = false;
            attempt([&] {
                change();
                isDone = true;
            });
            EXPECT_TRUE(isDone || Testing::StoredBytes(lines) == before);
        }
        // An ordinary character takes no memory.
        const long long balance = Brv::GetThreadBlockBalance();
        lines.Insert(3, false);
        EXPECT_EQ(Brv::GetThreadBlockBalance(), balance);
    });
}
