// Writes and reads Roman numerals, as list numbers use them.
//
//   CRomeNumberHelper helper;
//   helper.Case = CRomeNumberHelper::RC_Upper;
//   helper.GetString(1994);                     // MCMXCIV
#pragma once

#include "ObjectLibrary/UnicodeString.h"

class CRomeNumberHelper {
public:
    enum TNotation : int {
        RN_Subtractive = 0, // IV
        RN_Additive = 1 // IIII
    };
    enum TCase : int {
        RC_Upper = 0,
        RC_Lower = 1,
        // Reads either case when all digits share it; writes lower case.
        RC_Uniform = 2,
        // Reads any mixture; writes lower case.
        RC_Any = 3
    };
    enum TDigit : int {
        RD_I,
        RD_V,
        RD_X,
        RD_L,
        RD_C,
        RD_D,
        RD_M
    };

    // For writing; both notations are read.
    TNotation Notation = RN_Subtractive;
    TCase Case = RC_Uniform;
    // Higher digits are neither written nor read.
    TDigit HighestDigit = RD_M;

    // What the last reading met: upper-case digits (unless any mixture was read), and no
    // subtractive pair.
    bool IsUpperCase = true;
    bool HasNoPairs = true;

    // Empty for numbers below 1 and for those that need a higher digit than allowed.
    Brv::CUnicodeString GetString(int number) const;
    // -1 for a text that is no numeral. Some irregular ones are read, such as XIIII and IVI.
    int GetValue(const Brv::CUnicodeString& text);

    // The steps of reading.
    bool checkDigits(const Brv::CUnicodeString& text) const;
    bool checkCapitalization(const Brv::CUnicodeString& text);
    int calcValue(const Brv::CUnicodeString& text);
};
