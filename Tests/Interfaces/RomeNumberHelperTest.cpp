/*
 * Checks the conversion between numbers and Roman numerals in both directions. One helper object
 * carries the settings (notation, case and highest digit) that GetString and GetValue go by. Fixed
 * tables cover the limits and the refused input, and a final loop reads back each number from 1 to
 * 4999 in both notations.
 */
#include "Interfaces/RomeNumberHelper.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

using Brv::CUnicodeString;
using CHelper = CRomeNumberHelper;

TEST(RomeNumberHelper, WritesNumerals)
{
    // What cannot be written gives an empty text. With C as the highest digit the subtractive
    // notation ends at 399, as 400 would be CD and needs a D; the additive one still writes CCCC.
    const struct {
        int Number;
        CHelper::TNotation Notation;
        CHelper::TDigit HighestDigit;
        const wchar_t* Expected;
    } cases[] = {
        { 1994, CHelper::RN_Subtractive, CHelper::RD_M, L"MCMXCIV" },
        { 4448, CHelper::RN_Subtractive, CHelper::RD_M, L"MMMMCDXLVIII" },
        { 1994, CHelper::RN_Additive, CHelper::RD_M, L"MDCCCCLXXXXIIII" },
        { 0, CHelper::RN_Subtractive, CHelper::RD_M, L"" },
        { -5, CHelper::RN_Subtractive, CHelper::RD_M, L"" },
        { 399, CHelper::RN_Subtractive, CHelper::RD_C, L"CCCXCIX" },
        { 400, CHelper::RN_Subtractive, CHelper::RD_C, L"" },
        { 400, CHelper::RN_Additive, CHelper::RD_C, L"CCCC" },
        { 1000, CHelper::RN_Subtractive, CHelper::RD_C, L"" },
    };
    for (const auto& c : cases) {
        CHelper helper;
        helper.Notation = c.Notation;
        helper.HighestDigit = c.HighestDigit;
        helper.Case = CHelper::RC_Upper;
        EXPECT_EQ(helper.GetString(c.Number), CUnicodeString(c.Expected)) << c.Number;
    }
    // A helper left as it was created writes lower case and subtractive pairs.
    EXPECT_EQ(CHelper().GetString(1994), CUnicodeString(L"mcmxciv"));
}

TEST(RomeNumberHelper, ReadsNumerals)
{
    // Unreadable text, the empty one included, gives -1. RC_Uniform takes either case but no
    // mixture. Reading is more lenient than writing: IVI counts as 4 + 1, and XIIII is 14 although
    // the setting is not additive. Five equal digits, or a V given twice, are too many.
    const struct {
        const wchar_t* Text;
        CHelper::TCase Case;
        int Expected;
    } cases[] = {
        { L"MCMXCIV", CHelper::RC_Uniform, 1994 },
        { L"mcmxciv", CHelper::RC_Uniform, 1994 },
        { L"McM", CHelper::RC_Uniform, -1 },
        { L"McM", CHelper::RC_Any, 1900 },
        { L"mcm", CHelper::RC_Upper, -1 },
        { L"MCM", CHelper::RC_Lower, -1 },
        { L"IIIII", CHelper::RC_Uniform, -1 },
        { L"VV", CHelper::RC_Uniform, -1 },
        { L"IM", CHelper::RC_Uniform, -1 },
        { L"XCXC", CHelper::RC_Uniform, -1 },
        { L"MMMMM", CHelper::RC_Uniform, -1 },
        { L"IVI", CHelper::RC_Uniform, 5 },
        { L"XIIII", CHelper::RC_Uniform, 14 },
        { L"", CHelper::RC_Uniform, -1 },
        { L"ABC", CHelper::RC_Uniform, -1 },
    };
    for (const auto& c : cases) {
        CHelper helper;
        helper.Case = c.Case;
        EXPECT_EQ(helper.GetValue(c.Text), c.Expected) << c.Text;
    }
    CHelper upToHundred;
    upToHundred.HighestDigit = CHelper::RD_C;
    EXPECT_EQ(upToHundred.GetValue(L"D"), -1);
    EXPECT_EQ(upToHundred.GetValue(L"CC"), 200);
    // GetValue answers a foreign character with -1, but calcValue called directly treats it as an
    // internal error.
    EXPECT_INTERNAL_ERROR(upToHundred.calcValue(L"X?"), L"src/RomeNumberHelper", 268);
}

TEST(RomeNumberHelper, ReadsAllItWritesUpTo4999)
{
    // Supplies the text without pairs to compare with: 4 is iiii here and iv in the subtractive
    // notation, while 6 is vi in both.
    CHelper additive;
    additive.Notation = CHelper::RN_Additive;
    for (const CHelper::TNotation notation : { CHelper::RN_Subtractive, CHelper::RN_Additive }) {
        for (int number = 1; number <= 4999; number++) {
            CHelper helper;
            helper.Notation = notation;
            const CUnicodeString text = helper.GetString(number);
            ASSERT_EQ(helper.GetValue(text), number);
            ASSERT_FALSE(helper.IsUpperCase);
            // The two notations differ by the pairs alone.
            ASSERT_EQ(helper.HasNoPairs, text == additive.GetString(number));
        }
    }
}
