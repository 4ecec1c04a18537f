#include "Interfaces/RomeNumberHelper.h"

#include "ObjectLibrary/Errors.h"

#include <string_view>

using Brv::CUnicodeString;

namespace {

constexpr std::wstring_view upperDigits = L"IVXLCDM";
constexpr std::wstring_view lowerDigits = L"ivxlcdm";
constexpr int digitValues[] = { 1, 5, 10, 50, 100, 500, 1000 };
constexpr int noDigit = -1;

bool isUpperDigit(wchar_t character)
{
    return upperDigits.find(character) != std::wstring_view::npos;
}

int digitOf(wchar_t character)
{
    const std::wstring_view& digits = isUpperDigit(character) ? upperDigits : lowerDigits;
    const std::size_t index = digits.find(character);
    return index == std::wstring_view::npos ? noDigit : static_cast<int>(index);
}

// I, X, C and M; the others stand for half of the next one.
bool isPowerOfTen(int digit)
{
    return digit % 2 == 0;
}

// I before V and X, X before L and C, C before D and M.
bool isPair(int digit, int next)
{
    // Behind the last character next is noDigit, -1, which equals neither sum, as digit is at
    // least 0.
    return isPowerOfTen(digit) && (next == digit + 1 || next == digit + 2);
}

} // namespace

CUnicodeString CRomeNumberHelper::GetString(int number) const
{
    const std::wstring_view& digits = Case == RC_Upper ? upperDigits : lowerDigits;
    CUnicodeString text;
    for (int digit = RD_M; digit >= RD_I; digit--) {
        const int value = digitValues[digit];
        // This leaves number below value, so at most one pair can follow: 1994 gives M and leaves
        // 994, CM leaves 94, XC leaves 4, and IV leaves 0.
        for (; number >= value; number -= value) {
            if (digit > HighestDigit) {
                return CUnicodeString();
            }
            text += digits[digit];
        }
        if (digit == RD_I || Notation == RN_Additive) {
            continue;
        }
        // The digit less the power of ten below it: CM, CD, XC ...
        const int subtracted = isPowerOfTen(digit) ? digit - 2 : digit - 1;
        const int pairValue = value - digitValues[subtracted];
        if (number >= pairValue) {
            // A pair counts by its larger digit: with X as the highest, 39 is XXXIX, but 40 needs
            // the L of XL and gives an empty text.
            if (digit > HighestDigit) {
                return CUnicodeString();
            }
            text += digits[subtracted];
            text += digits[digit];
            number -= pairValue;
        }
    }
    return text;
}

int CRomeNumberHelper::GetValue(const CUnicodeString& text)
{
    if (text.IsEmpty()) {
        return -1;
    }
    HasNoPairs = true;
    if (!checkDigits(text) || !checkCapitalization(text)) {
        return -1;
    }
    return calcValue(text);
}

bool CRomeNumberHelper::checkDigits(const CUnicodeString& text) const
{
    for (int i = 0; i < text.Length(); i++) {
        const int digit = digitOf(text[i]);
        if (digit == noDigit || digit > HighestDigit) {
            return false;
        }
    }
    return true;
}

bool CRomeNumberHelper::checkCapitalization(const CUnicodeString& text)
{
    if (Case == RC_Any) {
        return true;
    }
    // checkDigits has passed by now, so a character that is no upper-case digit is a lower-case
    // one.
    IsUpperCase = isUpperDigit(text[0]);
    if ((Case == RC_Upper && !IsUpperCase) || (Case == RC_Lower && IsUpperCase)) {
        return false;
    }
    for (int i = 1; i < text.Length(); i++) {
        if (isUpperDigit(text[i]) != IsUpperCase) {
            return false;
        }
    }
    return true;
}

int CRomeNumberHelper::calcValue(const CUnicodeString& text)
{
    constexpr int longestRun = 4;
    int previous = 0;
    int run = 0;
    int total = 0;
    int position = 0;
    while (position < text.Length()) {
        const int digit = digitOf(text[position]);
        Brv::Require(digit != noDigit, L"src/RomeNumberHelper", 268);
        // The terminator behind the last character is no digit.
        const int next = digitOf(text[position + 1]);
        const bool startsPair = isPair(digit, next);
        if (startsPair) {
            HasNoPairs = false;
        }
        const int value = startsPair ? digitValues[next] - digitValues[digit] : digitValues[digit];
        if (value == previous) {
            run++;
            // Only a lone I, X, C or M may repeat, up to four in a row: XIIII is 14, while IIIII,
            // VV and IVIV are refused.
            if (run > longestRun || startsPair || !isPowerOfTen(digit)) {
                return -1;
            }
        } else if (previous != 0 && value > previous) {
            // IIX ends here, since the pair IX, 9, follows a 1; HasNoPairs is already false by
            // then.
            return -1;
        } else {
            previous = value;
            run = 1;
        }
        total += value;
        position += startsPair ? 2 : 1;
    }
    return total;
}
