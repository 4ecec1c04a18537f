// A rational number. Construction and reading keep both numbers as given, 254/100 or a
// denominator of 0 included; arithmetic reduces its result.
#pragma once

#include "ObjectLibrary/Archive.h"

#include <numeric>

namespace Brv {

// The fields obey no rule of their own: the sign may be in either, and equal values may have
// different terms. Compare with ==, not field by field.
struct rational {
    int numerator = 0;
    int denominator = 1;

    constexpr rational() = default;
    constexpr rational(int numerator, int denominator = 1) : numerator(numerator), denominator(denominator) {}

    // Reduces before narrowing, so the products passed in may exceed int as long as the reduced
    // terms fit. The sign ends in the numerator: 6/-4 becomes 3/-2, then -3/2. For 0/0 the gcd is
    // 0 and the division is skipped.
    static constexpr rational Reduced(long long numerator, long long denominator)
    {
        const long long divisor = std::gcd(numerator, denominator);
        if (divisor > 1) {
            numerator /= divisor;
            denominator /= divisor;
        }
        if (denominator < 0) {
            numerator = -numerator;
            denominator = -denominator;
        }
        return { static_cast<int>(numerator), static_cast<int>(denominator) };
    }
};

// By value: 1/2 equals 2/4.
constexpr bool operator==(const rational& a, const rational& b)
{
    return 1LL * a.numerator * b.denominator == 1LL * b.numerator * a.denominator;
}
constexpr rational operator*(const rational& a, const rational& b)
{
    return rational::Reduced(1LL * a.numerator * b.numerator, 1LL * a.denominator * b.denominator);
}
constexpr rational operator/(const rational& a, const rational& b)
{
    // Dividing by a zero value does not trap but gives a denominator of 0: 1/2 by 0/1 is 1/0.
    return rational::Reduced(1LL * a.numerator * b.denominator, 1LL * a.denominator * b.numerator);
}
constexpr rational operator+(const rational& a, const rational& b)
{
    // Takes the product of the denominators as the common one: 1/6 + 1/4 is 10/24, reduced to
    // 5/12.
    return rational::Reduced(
        1LL * a.numerator * b.denominator + 1LL * b.numerator * a.denominator, 1LL * a.denominator * b.denominator);
}
constexpr rational operator-(const rational& a, const rational& b)
{
    return rational::Reduced(
        1LL * a.numerator * b.denominator - 1LL * b.numerator * a.denominator, 1LL * a.denominator * b.denominator);
}

// The numerator goes first; reading must keep the same order.
inline CArchive& operator<<(CArchive& archive, const rational& value) { return archive << value.numerator << value.denominator; }
inline CArchive& operator>>(CArchive& archive, rational& value) { return archive >> value.numerator >> value.denominator; }

} // namespace Brv
