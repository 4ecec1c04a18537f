/*
 * Tests a string that shares its body between copies and separates it on a real change. Fixed
 * cases cover sharing, comparing, number reading and code pages, and a long random run compares
 * each edit with std::wstring. The last test lets memory run out in the midst of edits and checks
 * that no half-done change remains, neither in the string nor in its copy.
 */
#include "ObjectLibrary/UnicodeString.h"
#include "ObjectLibrary/String.h"
#include "Support/Expect.h"
#include "Support/FailingMemory.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <string>

using Brv::CUnicodeString;

namespace {

constexpr unsigned losslessPage = 0;
constexpr unsigned latinPage = 1252;
constexpr unsigned cyrillicPage = 1251;
constexpr unsigned utf8Page = 65001;

} // namespace

TEST(UnicodeString, SharesItsBodyUntilAChange)
{
    const CUnicodeString text(L"text");
    CUnicodeString copy = text;
    // None of these five calls alters the text: 't' replaces 't', nothing is inserted or deleted,
    // there are no spaces to trim and no capitals to lower. The copy must therefore still point to
    // the same body afterwards.
    copy.SetAt(0, L't');
    copy.Insert(2, CUnicodeString());
    copy.Delete(1, 0);
    copy.Trim();
    copy.MakeLower();
    EXPECT_EQ(copy.Ptr(), text.Ptr());
    // The first real change gives the copy a body of its own, and the original keeps its text.
    copy.SetAt(0, L'n');
    EXPECT_EQ(copy, L"next");
    EXPECT_EQ(text, L"text");
    // A string that loses its last character goes back to the body that empty strings share.
    copy.Delete(0, 4);
    EXPECT_EQ(copy.Ptr(), CUnicodeString().Ptr());
}

TEST(UnicodeString, AgreesWithANaiveModelThroughRandomEdits)
{
    // The fixed seed makes a failure repeat with the same edits.
    std::mt19937 random(7);
    CUnicodeString text;
    std::wstring model;
    CUnicodeString older;
    std::wstring olderModel;
    for (int i = 0; i < 20000; i++) {
        const int length = static_cast<int>(model.size());
        // A position may equal the length, which is the end of the text, and count reaches at most
        // to that end. With a length of 5 and position 3, count is 0 to 2, so the edits stay in
        // range.
        const int position = static_cast<int>(random() % (length + 1));
        const int count = static_cast<int>(random() % (length - position + 1));
        const auto character = static_cast<wchar_t>(L'a' + random() % 26);
        switch (random() % 7) {
        case 0:
        case 1:
            text.Insert(position, character);
            model.insert(position, 1, character);
            break;
        case 2:
            // The source is the string being changed, so its characters must be read correctly
            // even while the body moves or grows. The model avoids the question by copying the
            // piece first.
            text.Insert(position, text, position, std::min(count, 20));
            model.insert(position, model.substr(position, std::min(count, 20)));
            break;
        case 3:
            text.Delete(position, count);
            model.erase(position, count);
            break;
        case 4:
            // These repeated appends make the text grow against the deletions. The piece has at
            // most 10 characters, which keeps the growth slow.
            text += older;
            model += olderModel;
            break;
        case 5:
            // The end of the text is a valid place to insert but holds no character to set.
            if (position < length) {
                text.SetAt(position, character);
                model[position] = character;
            }
            break;
        default:
            // The piece is kept across later edits of text, and the comparison after each step
            // shows whether one of them leaked into it.
            older = text.Mid(position, std::min(count, 10));
            olderModel = model.substr(position, std::min(count, 10));
        }
        ASSERT_EQ(text.Length(), static_cast<int>(model.size()));
        ASSERT_EQ(text, model.c_str());
        ASSERT_EQ(older, olderModel.c_str());
        ASSERT_EQ(Brv::GetUnicodeStringHash(text), Brv::GetUnicodeStringHash(model.c_str()));
    }
}

TEST(UnicodeString, ComparesAndFinds)
{
    const CUnicodeString text(L" a\\b/C\x2003");
    // The characters are numbered from 0: a space, a, backslash, b, slash, C and U+2003. So b is
    // at 3, and a search from 4 on misses it.
    EXPECT_EQ(text.Find(L'b'), 3);
    EXPECT_EQ(text.Find(L'b', 4), -1);
    EXPECT_EQ(text.ReverseFindOneOf(L"\\/"), 4);
    EXPECT_EQ(text.ReverseFindOneOf(L"?"), -1);
    EXPECT_EQ(text.CompareNoCase(L" A\\B/c\x2003"), 0);
    EXPECT_LT(CUnicodeString(L"abc").CompareNoCase(L"ABD"), 0);
    // The pattern need only match at the given position, and more text may follow; a text that
    // ends before the pattern does is no match.
    EXPECT_TRUE(CUnicodeString(L"#LID=1").CompareSubstrNoCase(0, L"#lid", 1));
    EXPECT_FALSE(CUnicodeString(L"#LI").CompareSubstrNoCase(0, L"#lid", 1));
    // By code points, whatever the locale says.
    EXPECT_TRUE(CUnicodeString(L"Z") < L"a");
    // This holds because wchar_t has 32 bits here. In UTF-16 units U+10000 starts with 0xD800 and
    // would come before 0xFFFF.
    EXPECT_TRUE(CUnicodeString(L"\xFFFF") < L"\x10000");
    CUnicodeString trimmed = text;
    trimmed.Trim();
    EXPECT_EQ(trimmed, L"a\\b/C");
    // A no-break space belongs to the text.
    CUnicodeString kept(L"\x00A0");
    kept.Trim();
    EXPECT_EQ(kept.Length(), 1);
}

TEST(UnicodeString, ReadsNumbers)
{
    // Leading spaces and a single sign are accepted, but anything behind the digits is not.
    // 2147483648 is one more than an int holds and is refused instead of wrapping, and radix 16
    // takes no 0x prefix.
    const struct {
        const wchar_t* Text;
        int Radix;
        bool IsNumber;
        int Value;
    } cases[] = {
        { L"42", 10, true, 42 },
        { L"  +41", 10, true, 41 },
        { L"-2147483648", 10, true, -2147483647 - 1 },
        { L"2147483648", 10, false, 0 },
        { L"fF", 16, true, 255 },
        { L"0x1", 16, false, 0 },
        { L"4.5", 10, false, 0 },
        { L"41 ", 10, false, 0 },
        { L"", 10, false, 0 },
        { L"-", 10, false, 0 },
        { L"+-1", 10, false, 0 },
    };
    for (const auto& test : cases) {
        // The -7 stands in none of the cases, so it shows that a failed reading leaves the
        // variable alone.
        int value = -7;
        EXPECT_EQ(CUnicodeString(test.Text).Value(value, test.Radix), test.IsNumber) << CUnicodeString(test.Text).Length();
        EXPECT_EQ(value, test.IsNumber ? test.Value : -7);
    }
    unsigned positive = 0;
    EXPECT_TRUE(CUnicodeString(L"4294967295").Value(positive, 10));
    EXPECT_EQ(positive, 4294967295u);
    // A minus sign is refused here and does not wrap around to 4294967295.
    EXPECT_FALSE(CUnicodeString(L"-1").Value(positive, 10));
    double real = 0;
    EXPECT_TRUE(CUnicodeString(L" -2.5e1").Value(real));
    EXPECT_EQ(real, -25);
    // The C library's strtod would take nan, inf and hexadecimal, and in some locales the comma;
    // this reader must not.
    for (const wchar_t* const text : { L"", L"2,5", L"nan", L"inf", L"1 ", L"0x10" }) {
        EXPECT_FALSE(CUnicodeString(text).Value(real));
    }
}

TEST(UnicodeString, ConvertsCodePages)
{
    // Any bytes survive the lossless page both ways.
    std::string bytes;
    // Zero is left out because it would end the text that Ptr() returns.
    for (int i = 1; i < 256; i++) {
        bytes += static_cast<char>(i);
    }
    const CUnicodeString decoded(bytes.data(), static_cast<int>(bytes.size()), losslessPage);
    EXPECT_EQ(std::string(Brv::CString(decoded, losslessPage).Ptr()), bytes);

    EXPECT_EQ(CUnicodeString("\xCF\xF0\x80", cyrillicPage), L"\x041F\x0440\x0402");
    // The byte 0xFF cannot occur in UTF-8 and becomes the replacement character.
    EXPECT_EQ(CUnicodeString("a\xFF", utf8Page), L"a\xFFFD");
    // These bytes would encode the surrogate U+D800, which UTF-8 forbids, so they give three
    // characters and not one.
    EXPECT_EQ(CUnicodeString("\xED\xA0\x80", utf8Page).Length(), 3);
    // The euro sign has the code 0x80 in this page; the Cyrillic letter has none and turns into a
    // question mark.
    EXPECT_TRUE(Brv::CString(L"\x20AC\x0416", latinPage) == Brv::CString("\x80?"));
    // A character above U+FFFF, held as one or as a pair of surrogates.
    const wchar_t pair[] = { 0xD83D, 0xDE00, 0 };
    EXPECT_TRUE(Brv::CString(L"\x1F600", utf8Page) == Brv::CString("\xF0\x9F\x98\x80"));
    EXPECT_TRUE(Brv::CString(pair, utf8Page) == Brv::CString("\xF0\x9F\x98\x80"));
}

TEST(UnicodeString, SurvivesFailingMemory)
{
    Testing::ExpectSurvivesFailingMemory([](const Testing::TAttempt& attempt) {
        CUnicodeString text;
        attempt([&] {
            for (int i = 0; i < 50; i++) {
                text += L"abc";
            }
        });
        // An append that runs out of memory must add nothing. A remainder here would mean that
        // part of "abc" got in.
        EXPECT_EQ(text.Length() % 3, 0);
        const CUnicodeString shared = text;
        attempt([&] { text.Delete(0, 1); });
        // Whether the deletion succeeds or fails, it must not touch the body that the copy holds.
        EXPECT_EQ(shared.Length() % 3, 0);
    });
}
