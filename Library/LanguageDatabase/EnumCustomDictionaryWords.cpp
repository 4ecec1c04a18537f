/*
 * Loads a word list in the constructor and then hands the words out one by one, all with the same
 * weight. A first reading as UTF-8 yields the header and shows whether the encoding fits; if not,
 * the file is read again in the code page of the language just found. The header is then dropped,
 * and split takes one word from each line per round.
 */
#include "LanguageDatabase/EnumCustomDictionaryWords.h"

#include "Languages/Languages.h"
#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/File.h"

#include <algorithm>

using Brv::CArray;
using Brv::CUnicodeString;

namespace {

// Control characters, blanks and punctuation, with that of code page 1252. The apostrophe, the
// hyphen and other signs that stand inside words separate nothing.
constexpr wchar_t separators[] =
    L"\x01\x02\x03\x04\x05\x06\x07\x08\x09\x0A\x0B\x0C\x0D\x0E\x0F\x10"
    L"\x11\x12\x13\x14\x15\x16\x17\x18\x19\x1A\x1B\x1C\x1D\x1E\x1F\x20"
    L"!\"()*,./:;<=>?[]{}"
    L"\x201E\x2039\x2018\x2019\x201C\x201D\x2022\x2013\x203A\xA0\xAB\xB5\xBB";

bool isSeparator(wchar_t character)
{
    // wcschr also finds the terminator of the list, so without the first test a zero character
    // would pass for a separator.
    return character != 0 && std::wcschr(separators, character) != nullptr;
}

void readLines(const CUnicodeString& path, unsigned codePage, CArray<CUnicodeString>& lines)
{
    Brv::CFile::ReadText(path, lines, codePage);
    for (CUnicodeString& line : lines) {
        line.Trim();
    }
    const auto isEmpty = [](const CUnicodeString& line) { return line.IsEmpty(); };
    lines.SetSize(static_cast<int>(std::remove_if(lines.begin(), lines.end(), isEmpty) - lines.begin()));
}

// Whether they were read without loss from UTF-8: any other byte is kept as one of these characters.
bool isUtf8(const CArray<CUnicodeString>& lines)
{
    const auto isByte = [](wchar_t character) { return character >= 0xDC80 && character <= 0xDCFF; };
    return std::ranges::none_of(lines, [&](const CUnicodeString& line) {
        return std::any_of(line.Ptr(), line.Ptr() + line.Length(), isByte);
    });
}

// The place in a line from which on its words are still to be taken.
struct CRest {
    const CUnicodeString* Line;
    int Position;
};

// The next word of the line, or an empty text at its end.
CUnicodeString takeWord(CRest& rest)
{
    const CUnicodeString& line = *rest.Line;
    while (rest.Position < line.Length()) {
        int end = rest.Position;
        while (end < line.Length() && !isSeparator(line[end])) {
            end++;
        }
        CUnicodeString word = line.Mid(rest.Position, end - rest.Position);
        // This steps over the separator, or past the end after the last word. In "one, two" the
        // comma moves it to 4, the blank gives an empty word and moves it to 5, and "two" moves it
        // to 9.
        rest.Position = end + 1;
        word.Trim();
        if (!word.IsEmpty()) {
            return word;
        }
    }
    return CUnicodeString();
}

} // namespace

CEnumCustomDictionaryWords::CEnumCustomDictionaryWords(const CUnicodeString& path)
{
    CArray<CUnicodeString> lines;
    readLines(path, Brv::LosslessCodePage, lines);
    const bool hasHeader = initLanguage(lines);
    if (!isUtf8(lines)) {
        readLines(path, Languages::GetCodePage(language, 0), lines);
    }
    // A second reading brings the header back, so it is removed only after that.
    if (hasHeader && !lines.IsEmpty()) {
        lines.DeleteAt(0);
    }
    split(lines);
}

bool CEnumCustomDictionaryWords::GetNextWordForm(Morphology::CWordForm& word)
{
    constexpr int weight = 100;
    if (position == words.Size()) {
        return false;
    }
    word = { words[position], weight };
    position++;
    return true;
}

bool CEnumCustomDictionaryWords::initLanguage(const CArray<CUnicodeString>& lines)
{
    // Set first, so that it stands at either early return. A #lid line without a readable number
    // is no header and stays among the words.
    language = Languages::GetUserDefaultLanguage();
    if (lines.IsEmpty() || !lines[0].CompareSubstrNoCase(0, L"#lid", 1)) {
        return false;
    }
    // In "#lid 1049" the last separator is the blank at 4, and the number is read from 5 on.
    const int separator = lines[0].ReverseFindOneOf(separators);
    unsigned short locale = 0;
    if (separator < 0 || !lines[0].Mid(separator + 1, lines[0].Length()).Value(locale, 10)) {
        return false;
    }
    language = Languages::GetNearestFromLCID(locale);
    return true;
}

void CEnumCustomDictionaryWords::split(const CArray<CUnicodeString>& lines)
{
    CArray<CRest> rests;
    rests.SetBufferSize(lines.Size());
    for (const CUnicodeString& line : lines) {
        // The rests point into lines, which must therefore stay unchanged until the loop below is
        // done.
        rests.Add({ &line, 0 });
    }
    while (!rests.IsEmpty()) {
        int remaining = 0;
        for (CRest& rest : rests) {
            const CUnicodeString word = takeWord(rest);
            if (!word.IsEmpty()) {
                words.Add(word);
                // remaining never exceeds the index being read, so closing the gaps in place
                // overwrites no rest still to come.
                rests[remaining] = rest;
                remaining++;
            }
        }
        rests.SetSize(remaining);
    }
}
