/*
 * Tests two text conversions: decoding UTF-16 bytes into wide characters, and making sort keys
 * whose byte order is the order of a language. Both can be asked for the needed length first, and
 * both fail with an error code when the buffer is too small.
 */
#include "ObjectLibrary/WideText.h"

#include "ObjectLibrary/LastError.h"

#include <gtest/gtest.h>

#include <string>

namespace {

// Measures the key with a null buffer, then fills one of exactly that length. Plain std::string
// comparison of two results then gives the order.
std::string sortKey(const wchar_t* text, unsigned locale = 0x0409, unsigned flags = 0)
{
    const int length = LCMapStringW(locale, flags | LCMAP_SORTKEY, text, -1, nullptr, 0);
    std::string key(length, '\0');
    EXPECT_EQ(LCMapStringW(locale, flags | LCMAP_SORTKEY, text, -1, key.data(), length), length);
    // The terminator is the key's only zero.
    EXPECT_EQ(key.find('\0'), key.size() - 1);
    return key;
}

} // namespace

TEST(WideText, DecodesUtf16Strictly)
{
    // Low byte first, these are U+0041, U+0416 and the pair D83D DE00. The pair becomes the one
    // character U+1F600, so four units give 3.
    const unsigned char bytes[] = { 0x41, 0x00, 0x16, 0x04, 0x3D, 0xD8, 0x00, 0xDE };
    EXPECT_EQ(MultiByteToWideChar(CP_UTF16, MB_ERR_INVALID_CHARS, bytes, 8, nullptr, 0), 3);
    wchar_t text[3] = {};
    EXPECT_EQ(MultiByteToWideChar(CP_UTF16, MB_ERR_INVALID_CHARS, bytes, 8, text, 3), 3);
    EXPECT_EQ(std::wstring(text, 3), L"A\x416\x1F600");
    EXPECT_EQ(MultiByteToWideChar(CP_UTF16, MB_ERR_INVALID_CHARS, bytes, 8, text, 2), 0);
    EXPECT_EQ(GetLastError(), ERROR_INSUFFICIENT_BUFFER);
    // Half a pair, the other half, half a character.
    const struct {
        int First;
        int Size;
    } malformed[] = { { 4, 2 }, { 6, 2 }, { 0, 3 } };
    for (const auto& [first, size] : malformed) {
        // Clearing the error keeps the code of the previous round from passing for a new one.
        SetLastError(ERROR_SUCCESS);
        EXPECT_EQ(MultiByteToWideChar(CP_UTF16, MB_ERR_INVALID_CHARS, bytes + first, size, nullptr, 0), 0);
        EXPECT_EQ(GetLastError(), ERROR_NO_UNICODE_TRANSLATION);
    }
}

TEST(WideText, SortsByLanguage)
{
    EXPECT_LT(sortKey(L"a"), sortKey(L"B"));
    // Swedish puts this letter behind z, German sorts it with o.
    EXPECT_LT(sortKey(L"z"), sortKey(L"\xF6", 0x041D));
    EXPECT_GT(sortKey(L"z"), sortKey(L"\xF6", 0x0407));
    EXPECT_NE(sortKey(L"\xC9"), sortKey(L"\xE9"));
    EXPECT_EQ(sortKey(L"\xC9", 0x0409, NORM_IGNORECASE), sortKey(L"\xE9", 0x0409, NORM_IGNORECASE));
    EXPECT_EQ(sortKey(L"e", 0x0409, NORM_IGNORENONSPACE), sortKey(L"\xE9", 0x0409, NORM_IGNORENONSPACE));
    // Ignoring accents must not ignore case as well.
    EXPECT_NE(sortKey(L"E", 0x0409, NORM_IGNORENONSPACE), sortKey(L"e", 0x0409, NORM_IGNORENONSPACE));
    EXPECT_FALSE(sortKey(L"").empty());
    // A character above U+FFFF, whole and as a surrogate pair.
    const wchar_t pair[] = { 0xD83D, 0xDE00, 0 };
    EXPECT_EQ(sortKey(pair), sortKey(L"\x1F600"));
    char small[1];
    EXPECT_EQ(LCMapStringW(0x0409, LCMAP_SORTKEY, L"text", -1, small, 1), 0);
    EXPECT_EQ(GetLastError(), ERROR_INSUFFICIENT_BUFFER);
}
