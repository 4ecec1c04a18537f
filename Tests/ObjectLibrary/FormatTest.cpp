/*
 * Checks printf-like formatting into wide and 8-bit strings, the writing of integers in a given
 * base, and the appending of texts to a stream.
 */
#include "ObjectLibrary/Format.h"
#include "ObjectLibrary/TextStream.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

#include <climits>
#include <clocale>
#include <string>

using Brv::CUnicodeString;
using Brv::Format;

TEST(Format, FillsInWideTextsAndNumbers)
{
    // The inserted '%' must be taken as text, although "04X" follows it in the result's place.
    EXPECT_EQ(Format(L"%c%04X|%02X|0x%08X", L'%', 0xABCu, 7u, 0xDEADBEEFu), CUnicodeString(L"%0ABC|07|0xDEADBEEF"));
    EXPECT_EQ(Format(L"%d.%02d %d%%", 3, 2, -5), CUnicodeString(L"3.02 -5%"));
    // One %c takes a character above FFFF whole, and %-4s pads on the right.
    EXPECT_EQ(Format(L"<%s> <%-4s> <%c>", L"\x416\x1F600", L"ab", 0x1F600), CUnicodeString(L"<\x416\x1F600> <ab  > <\x1F600>"));
    // Far longer than any buffer of a usual fixed size, so the result has to grow with the text.
    const std::wstring longText(100000, L'\x2028');
    EXPECT_EQ(Format(L"%s.", longText.c_str()), CUnicodeString((longText + L".").c_str()));
}

TEST(Format, FillsIn8BitTexts)
{
    EXPECT_TRUE(Format("\\%c \\%03o %s", 'n', 1, "\xFF") == Brv::CString("\\n \\001 \xFF"));
}

TEST(Format, DoesNotDependOnTheLocale)
{
    // Copied into a string, because the next call of setlocale may overwrite the text it returned.
    const std::string previous = std::setlocale(LC_ALL, nullptr);
    // Where the system has no such locale the test still checks the plain one.
    std::setlocale(LC_ALL, "de_DE.UTF-8");
    // A German locale writes a decimal comma. The value is -0.0009765625, which rounds to -0.001.
    const CUnicodeString wide = Format(L"%.3f", -1 / 1024.0);
    const Brv::CString narrow = Format("%.3f", 1.5);
    std::setlocale(LC_ALL, previous.c_str());
    EXPECT_EQ(wide, CUnicodeString(L"-0.001"));
    EXPECT_TRUE(narrow == Brv::CString("1.500"));
}

TEST(Format, WritesNumbersInAnyBase)
{
    EXPECT_EQ(Brv::UnicodeStr(INT_MIN, 10), CUnicodeString(L"-2147483648"));
    // INT_MIN has no positive counterpart in an int, so its digits cannot come from simply
    // negating it: 2 to the power of 31 is a one and 31 zeros.
    EXPECT_EQ(Brv::UnicodeStr(INT_MIN, 2), CUnicodeString((L"-1" + std::wstring(31, L'0')).c_str()));
    EXPECT_EQ(Brv::UnicodeStr(0, 10), CUnicodeString(L"0"));
    EXPECT_EQ(Brv::UnicodeStr(0xFFFFFFFAu, 16), CUnicodeString(L"FFFFFFFA"));
    EXPECT_EQ(Brv::UnicodeStr(0xAu, 16), CUnicodeString(L"A"));
}

TEST(TextStream, AppendsTexts)
{
    Brv::CTextStream stream;
    stream << CUnicodeString(L"one ") << Brv::UnicodeStr(2, 10);
    EXPECT_EQ(stream.Text(), CUnicodeString(L"one 2"));
}
