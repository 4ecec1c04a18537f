// Scaling of integers, as for page coordinates at a resolution.
#pragma once

#include <climits>

// a * b / c without overflow in between, rounded to nearest, halves away from zero; -1 when
// c is 0 or the result does not fit.
constexpr int MulDiv(int a, int b, int c)
{
    if (c == 0) {
        return -1;
    }
    const long long product = static_cast<long long>(a) * b;
    const long long divisor = c;
    const long long half = (divisor < 0 ? -divisor : divisor) / 2;
    const long long result = (product < 0 ? product - half : product + half) / divisor;
    return result < INT_MIN || result > INT_MAX ? -1 : static_cast<int>(result);
}
