// A number with 10 binary places in 32 bits, and two infinities. Logarithm and power are to the base 2
// and come from one table, the same on every machine.
#pragma once

#include "ObjectLibrary/TextStream.h"
#include "ObjectLibrary/UnicodeString.h"

#include <climits>

struct CFixedNumber {
    static constexpr int One = 1024;

    // The number times One.
    int value = 0;

    bool operator==(const CFixedNumber&) const = default;

    // Of a finite number that is not negative; -10 for 0.
    CFixedNumber Log() const;
    // 0 below -10; infinite where the result does not fit, from 21 on.
    CFixedNumber Exp() const;
};

inline constexpr CFixedNumber PlusInfinity = { INT_MAX };
inline constexpr CFixedNumber MinusInfinity = { INT_MIN };

// "+inf", "-inf" or a number, which loses the places that do not fit. False, and `number` as it was,
// when the text is none of them or too large.
bool Value(const Brv::CUnicodeString& text, CFixedNumber& number);
// With three decimal places.
Brv::CUnicodeString UnicodeStr(const CFixedNumber& number);
Brv::CTextStream& operator<<(Brv::CTextStream& stream, const CFixedNumber& number);
