/*
 * Checks the levels and the visual order that the helper computes for text mixing left-to-right
 * and right-to-left letters. A table of short lines fixes the results by hand, including the
 * places where the helper has rules of its own. Random lines are then compared with ICU, within
 * the limits where both agree. The last test passes levels in directly and checks the reordering
 * alone.
 */
#include "Text/Model/BidiOrderHelper.h"

#include "ObjectLibrary/ClassRegistry.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>
#include <unicode/ubidi.h>

#include <random>
#include <string>
#include <vector>

namespace {

// Texts are written with capital letters for Hebrew ones.
std::wstring withHebrew(std::wstring text)
{
    // The 26 capitals become U+05D0 to U+05E9, which are all Hebrew letters. Other characters stay
    // as they are.
    for (wchar_t& character : text) {
        if (character >= L'A' && character <= L'Z') {
            character += 0x5D0 - L'A';
        }
    }
    return text;
}

std::wstring levelsText(const Brv::CUnicodeString& text, bool isRtl)
{
    Brv::CArray<unsigned char> levels;
    CBidiOrderHelperImpl().GetBidiLevels(text, isRtl, levels);
    std::wstring result;
    for (const unsigned char level : levels) {
        // One digit for each character, so a result reads in step with its text.
        result += static_cast<wchar_t>(L'0' + level);
    }
    return result;
}

// The text as it is seen from left to right.
std::wstring displayed(Brv::CUnicodeString text, bool isRtl)
{
    Brv::CArray<int> order;
    // The text is a copy because GetVisualOrder also mirrors brackets in it: "A(B" comes back as
    // "A)B" and is displayed as "B)A".
    CBidiOrderHelperImpl().GetVisualOrder(text, isRtl, order);
    EXPECT_EQ(order.Size(), text.Length());
    std::wstring result(text.Length(), L'\0');
    for (int i = 0; i < text.Length(); i++) {
        // The order gives, for each character of the text, its place on screen. For "AB" it is 1,
        // 0, so A goes to place 1 and the result is "BA". A place outside the text makes at()
        // throw.
        result.at(order[i]) = text[i];
    }
    return result;
}

// Text and Displayed use capitals for Hebrew; Levels has one digit per character of Text.
struct COrderCase {
    const wchar_t* Text;
    bool IsRtl;
    const wchar_t* Levels;
    const wchar_t* Displayed;
};

} // namespace

TEST(BidiOrderHelper, OrdersLines)
{
    // Even levels run left to right, odd ones right to left. In "abc DEF" with base level 1 the
    // whole line is reversed and "abc" at level 2 is turned back, giving "FED abc". Spaces at a
    // line's end return to the base level, so those of "AB  " stay on the right. Each line is
    // ordered by itself and its break keeps its place.
    const COrderCase cases[] = {
        { L"", true, L"", L"" },
        { L"ab (c)", false, L"000000", L"ab (c)" },
        { L"abc", true, L"222", L"abc" },
        { L"abc DEF", true, L"2221111", L"FED abc" },
        { L"ABC 123", false, L"1111222", L"123 CBA" },
        { L"AB  ", false, L"1100", L"BA  " },
        { L"A(B", true, L"111", L"B)A" },
        { L"AB\nCD\n", true, L"111111", L"BA\nDC\n" },
        { L"a AB \x2028 CD", false, L"001100111", L"a BA \x2028" L"DC " },
        // The letter before the line's end still decides about the number behind it.
        { L"a\x2028" L"1", true, L"212", L"a\x2028" L"1" },
        // Only the last of the terminators belongs to the number.
        { L"A$$1", false, L"1122", L"$1$A" },
        // An embedding character is neutral and keeps its place.
        { L"A\x202A" L"B", false, L"111", L"B\x202A" L"A" },
    };
    for (const COrderCase& test : cases) {
        const Brv::CUnicodeString text = withHebrew(test.Text).c_str();
        EXPECT_EQ(levelsText(text, test.IsRtl), test.Levels) << testing::PrintToString(std::wstring(test.Text));
        EXPECT_EQ(displayed(text, test.IsRtl), withHebrew(test.Displayed));
    }
}

// Within one line, without brackets, embeddings and number terminators, the full algorithm
// gives the same.
TEST(BidiOrderHelper, AgreesWithTheFullAlgorithm)
{
    // The literal is split before "12" because a hex escape would otherwise swallow the digits.
    const std::wstring alphabet = L"ab\x5D0\x5D1\x627\x628" L"12\x661\x662+-,. \t!&\x300\x5B0";
    // A fixed seed gives the same texts in every run.
    std::mt19937 random(20261225);
    UBiDi* const bidi = ubidi_open();
    for (int round = 0; round < 20000; round++) {
        std::wstring text;
        for (int length = random() % 12 + 1; length > 0; length--) {
            text += alphabet[random() % alphabet.size()];
        }
        // ICU gives no levels to a text without right-to-left letters.
        text.insert(random() % text.size(), 1, L'\x5D2');
        const bool isRtl = random() % 2 == 0;
        // Every character of the alphabet fits in one UTF-16 unit, so the indices of both strings
        // agree.
        const std::u16string utf16(text.begin(), text.end());
        UErrorCode error = U_ZERO_ERROR;
        ubidi_setPara(bidi, utf16.c_str(), static_cast<int>(utf16.size()), isRtl ? 1 : 0, nullptr, &error);
        const UBiDiLevel* const levels = ubidi_getLevels(bidi, &error);
        std::vector<int> expectedOrder(text.size());
        ubidi_getLogicalMap(bidi, expectedOrder.data(), &error);
        // ICU functions do nothing once the error code reports a failure, so one check covers the
        // three calls.
        ASSERT_TRUE(U_SUCCESS(error));

        Brv::CArray<unsigned char> actualLevels;
        Brv::CArray<int> order;
        Brv::CUnicodeString mirrored = text.c_str();
        CBidiOrderHelperImpl().GetBidiLevels(mirrored, isRtl, actualLevels);
        CBidiOrderHelperImpl().GetVisualOrder(mirrored, isRtl, order);
        ASSERT_EQ(std::vector<int>(actualLevels.begin(), actualLevels.end()), std::vector<int>(levels, levels + text.size()))
            << testing::PrintToString(text) << isRtl;
        ASSERT_EQ(std::vector<int>(order.begin(), order.end()), expectedOrder) << testing::PrintToString(text) << isRtl;
    }
    ubidi_close(bidi);
}

TEST(BidiOrderHelper, OrdersGivenLevelsAsOneLine)
{
    // The object is created by this exact string, so it has to match the registered name letter
    // for letter.
    const auto helper = Brv::CreateObject<IBidiOrderHelper>(L"Vandrel.BidiOrderHelpper");
    const auto orderOf = [&](std::vector<unsigned char> given) {
        Brv::CArray<unsigned char> levels;
        for (const unsigned char level : given) {
            levels.Add(level);
        }
        Brv::CArray<int> order;
        helper->GetVisualOrderByBidiLevels(levels, order);
        return std::vector<int>(order.begin(), order.end());
    };
    EXPECT_EQ(orderOf({ 0, 1, 1, 0 }), (std::vector<int>{ 0, 2, 1, 3 }));
    EXPECT_EQ(orderOf({ 2, 2 }), (std::vector<int>{ 0, 1 }));
    // Runs are reversed from the highest level down: first the two 3s, then the four from level 2
    // up, then the whole line. The sequence 0 1 2 3 4 5 becomes 0 1 2 4 3 5, then 0 3 4 2 1 5,
    // then 5 1 2 4 3 0.
    EXPECT_EQ(orderOf({ 1, 2, 2, 3, 3, 1 }), (std::vector<int>{ 5, 1, 2, 4, 3, 0 }));
}
