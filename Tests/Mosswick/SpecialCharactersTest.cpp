/*
 * Checks the escaping of chosen characters in a text and the way back. An escape is the cover
 * character and the character code in hexadecimal, so with % as cover a comma becomes %002C.
 */
#include "Mosswick/SpecialCharacters.h"

#include "Support/Expect.h"

using Brv::CUnicodeString;

namespace {

// The cover character and control characters are escaped too, although only the comma and the
// semicolon are listed.
CUnicodeString cover(const CUnicodeString& text) { return CoverSpecialCharacters(text, L",;", L'%'); }
CUnicodeString uncover(const CUnicodeString& text) { return UncoverSpecialCharacters(text, L'%'); }

TEST(SpecialCharactersTest, CoveredTextHoldsNoSpecialCharacters)
{
    const struct {
        const wchar_t* Text;
        const wchar_t* Covered;
    } cases[] = {
        { L"", L"" },
        { L"a b", L"a b" },
        { L"a,b;", L"a%002Cb%003B" },
        { L"50%", L"50%0025" },
        { L"\t\x1F", L"%0009%001F" },
        { L"%002C", L"%0025002C" },
    };
    for (const auto& [text, covered] : cases) {
        EXPECT_EQ(cover(text), CUnicodeString(covered));
        EXPECT_EQ(uncover(covered), CUnicodeString(text));
    }
    EXPECT_EQ(CoverSpecialCharacters(L"\U0001F600", L"\U0001F600", L'%'), CUnicodeString(L"%1F600"));
}

TEST(SpecialCharactersTest, WhatIsNoEscapeStaysAsItIs)
{
    const struct {
        const wchar_t* Text;
        const wchar_t* Uncovered;
    } cases[] = {
        { L"x%0041", L"xA" },
        { L"ab%12", L"ab%12" },
        { L"ab%", L"ab%" },
        { L"%0000x", L"%0000x" },
        { L"%zz12", L"%zz12" },
        { L"%%0041", L"%A" },
        { L"%1%0041", L"%1A" },
    };
    // Too few digits, a bad digit or the code 0 leave the text alone, and the search goes on
    // behind the %: in %1%0041 the first % stays and the second still gives A.
    for (const auto& [text, uncovered] : cases) {
        EXPECT_EQ(uncover(text), CUnicodeString(uncovered));
    }
}

TEST(SpecialCharactersTest, TextWithNothingToDoKeepsItsBody)
{
    const CUnicodeString text(L"plain");
    EXPECT_EQ(cover(text).Ptr(), text.Ptr());
    EXPECT_EQ(uncover(text).Ptr(), text.Ptr());
}

} // namespace
