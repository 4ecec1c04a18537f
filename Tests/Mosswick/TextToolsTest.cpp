/*
 * Checks the helpers that find line breaks and split, indent, wrap and join texts. linesOf and
 * partsOf copy the resulting arrays into vectors, which can be compared as a whole. A line break
 * ends a line and opens none, while a separator always stands between two parts, so the same text
 * can give different counts.
 */
#include "Mosswick/TextTools.h"

#include "Support/Expect.h"

#include <vector>

using Brv::CArray;
using Brv::CUnicodeString;

namespace {

using CTexts = std::vector<CUnicodeString>;

CTexts linesOf(const wchar_t* text)
{
    CArray<CUnicodeString> lines;
    SplitIntoLines(text, lines);
    return { lines.begin(), lines.end() };
}

CTexts partsOf(const wchar_t* text, const wchar_t* separator, unsigned flags = 0)
{
    CArray<CUnicodeString> parts;
    Split(text, separator, parts, flags);
    return { parts.begin(), parts.end() };
}

TEST(TextToolsTest, LineBreaksAreFoundInBothDirections)
{
    // Next and LineStart lie behind a break, LineEnd and Previous before it. In a\r\nx the break
    // takes places 1 and 2, so both directions give 1 and 3. \n\r is two breaks: the forward
    // search ends behind the first at 2, the backward one starts from the second, also at 2.
    const struct {
        const wchar_t* Text;
        int From;
        int Next;
        int LineEnd;
        int Previous;
        int LineStart;
    } cases[] = {
        { L"a\r\nx", 0, 3, 1, 1, 3 },
        { L"a\n\rx", 0, 2, 1, 2, 3 },
        { L"a\r", 0, 2, 1, 1, 2 },
        { L"a\x2028x", 1, 2, 1, 1, 2 },
        { L"abc", 0, -1, 7, -1, 7 },
        { L"", 0, -1, 7, -1, 7 },
    };
    for (const auto& [text, from, next, lineEnd, previous, lineStart] : cases) {
        // No text here has a place 7, so a 7 afterwards shows that the argument is left alone when
        // no break is found.
        int place = 7;
        EXPECT_EQ(FindNextLine(text, from, place), next);
        EXPECT_EQ(place, lineEnd);
        place = 7;
        EXPECT_EQ(FindPrevLine(text, static_cast<int>(std::wcslen(text)), place), previous);
        EXPECT_EQ(place, lineStart);
    }
}

TEST(TextToolsTest, TextIsSplitIntoLines)
{
    EXPECT_EQ(linesOf(L""), CTexts());
    EXPECT_EQ(linesOf(L"\n"), CTexts({ L"" }));
    EXPECT_EQ(linesOf(L"a\r\n\n\vb\fc\x2029"), CTexts({ L"a", L"", L"", L"b", L"c" }));
}

TEST(TextToolsTest, EveryLineIsIndented)
{
    EXPECT_EQ(Indent(L"", L"--"), CUnicodeString());
    EXPECT_EQ(Indent(L"a\n\r\nb", L"--"), CUnicodeString(L"--a\n--\r\n--b"));
    EXPECT_EQ(Indent(L"a\n", L"--"), CUnicodeString(L"--a\n"));
}

TEST(TextToolsTest, TextIsWrappedAtWhiteSpace)
{
    // White space at a wrap is dropped, and a word longer than the width is cut, but only from the
    // start of a new line: a bcdefgh with width 4 gives a, bcde and fgh. Breaks already in the
    // text become the given one. The largest int as width would overflow if it were simply added
    // to a place.
    const struct {
        const wchar_t* Text;
        int Width;
        const wchar_t* Wrapped;
    } cases[] = {
        { L"", 3, L"" },
        { L"aaa bbb ccc ddd", 7, L"aaa bbb|ccc ddd" },
        { L"aaa bbb   ccc", 8, L"aaa bbb|ccc" },
        { L"abcdefgh", 3, L"abc|def|gh" },
        { L"a bcdefgh", 4, L"a|bcde|fgh" },
        { L"     abc", 3, L"|abc" },
        { L" ab\r\n\ncd  \n", 3, L" ab||cd|" },
        { L"ab cd", 2147483647, L"ab cd" },
    };
    for (const auto& [text, width, wrapped] : cases) {
        EXPECT_EQ(Wrap(text, L"|", width), CUnicodeString(wrapped));
    }
}

TEST(TextToolsTest, TextIsSplitAtSeparators)
{
    EXPECT_EQ(partsOf(L"", L","), CTexts({ L"" }));
    EXPECT_EQ(partsOf(L"a,, b,", L","), CTexts({ L"a", L"", L" b", L"" }));
    // Matches do not overlap: the first two letters are the separator and the third is left as a
    // part.
    EXPECT_EQ(partsOf(L"aaa", L"aa"), CTexts({ L"", L"a" }));
    EXPECT_EQ(partsOf(L" a , ,b", L",", SF_TrimParts), CTexts({ L"a", L"", L"b" }));
    EXPECT_EQ(partsOf(L" a , ,,b", L",", SF_SkipEmptyParts), CTexts({ L" a ", L" ", L"b" }));
    // Parts are trimmed before the empty ones are skipped, so the part of one space goes too;
    // without trimming it stays.
    EXPECT_EQ(partsOf(L" a , ,,b", L",", SF_TrimParts | SF_SkipEmptyParts), CTexts({ L"a", L"b" }));
}

TEST(TextToolsTest, TextsAreJoined)
{
    CArray<CUnicodeString> texts;
    EXPECT_EQ(Join(texts, L", "), CUnicodeString());
    texts.Add(L"a");
    texts.Add(L"");
    texts.Add(L"b");
    EXPECT_EQ(Join(texts, L", "), CUnicodeString(L"a, , b"));
}

TEST(TextToolsTest, ArgumentsThatMeanNothingAreRefused)
{
    EXPECT_INTERNAL_ERROR_IN(partsOf(L"a", L""), L"TextTools");
    EXPECT_INTERNAL_ERROR_IN(Wrap(L"a", L"\n", 0), L"TextTools");
    EXPECT_INTERNAL_ERROR_IN(Indent(nullptr, L" "), L"TextTools");
}

} // namespace
