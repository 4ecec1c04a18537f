#include "Languages/Unicode.h"

#include "Support/Expect.h"

#include <gtest/gtest.h>

#include <iterator>

using Brv::CString;
using Brv::CUnicodeString;

TEST(Unicode, NumbersBidirectionalCategories)
{
    // One character of each type, in the order of the types' numbers.
    const wchar_t characters[] = { L'a', 0x202A, 0x202D, 0x5D0, 0x627, 0x202B, 0x202E, 0x202C, L'7', L'+', L'$', 0x661, L':', 0x301,
        0xAD, L'\n', L'\t', L' ', L'!', 0x110000 };
    for (int i = 0; i < static_cast<int>(std::size(characters)); i++) {
        EXPECT_EQ(Unicode::GetBidiCategory(characters[i]), i);
    }
    EXPECT_EQ(Unicode::GetBidiCategory(0x2028), BC_WS);
    EXPECT_EQ(Unicode::GetBidiCategory(0x2067), BC_ON);
}

TEST(Unicode, MirrorsOnlyWhatHasACounterpart)
{
    EXPECT_EQ(Unicode::GetMirroredPair(L'('), L')');
    EXPECT_EQ(Unicode::GetMirroredPair(0x2264), 0x2265);
    EXPECT_EQ(Unicode::GetMirroredPair(L'a'), L'a');
    EXPECT_EQ(Unicode::GetMirroredPair(0x1F600), 0x1F600);
}

TEST(Unicode, FindsSymbolsByName)
{
    EXPECT_EQ(Unicode::GetSymbol(L"blt"), 0x2022);
    EXPECT_EQ(Unicode::CreateStringFromNames(L"blt blt"), L"\x2022\x2022");
    EXPECT_EQ(Unicode::CreateStringFromNames(L""), L"");
}

TEST(Unicode, EncodesOnlyCharacters)
{
    const struct {
        CUnicodeString Text;
        const char* Expected;
    } cases[] = {
        { L"", "" },
        { L"a\xE9", "a\xC3\xA9" },
        { CUnicodeString() + wchar_t(0x1F600), "\xF0\x9F\x98\x80" },
        { CUnicodeString() + wchar_t(0xD83D) + wchar_t(0xDE00), "\xF0\x9F\x98\x80" },
        { CUnicodeString() + wchar_t(0xD83D), nullptr },
        { CUnicodeString() + wchar_t(0xDE00) + L'a', nullptr },
        { CUnicodeString() + wchar_t(0x110000), nullptr },
    };
    for (const auto& [text, expected] : cases) {
        CString result("before");
        EXPECT_EQ(Unicode::Utf16ToUtf8(text, result), expected != nullptr);
        EXPECT_STREQ(result.Ptr(), expected != nullptr ? expected : "before");
    }
}

TEST(Unicode, KnowsLetters)
{
    const Brv::CUnicodeSet letters = Unicode::GetLetters();
    for (const wchar_t letter : { L'a', L'Z', wchar_t(0xAA), wchar_t(0x416), wchar_t(0x4E00), wchar_t(0xFFDC) }) {
        EXPECT_TRUE(letters.Contains(letter));
    }
    for (const wchar_t other : { L'0', L' ', L'_', wchar_t(0x301), wchar_t(0xFFFD) }) {
        EXPECT_FALSE(letters.Contains(other));
    }
}
