/*
 * Computes logarithms and powers to the base 2 in whole numbers, and converts fixed numbers from
 * and to text. Log and Exp share one table, built at compile time for the range up to 1: Log
 * halves its number into that range, Exp searches the table backwards and shifts the result up.
 */
#include "Mosswick/FixedNumber.h"

#include "ObjectLibrary/Errors.h"
#include "ObjectLibrary/Format.h"

#include <algorithm>
#include <array>

using Brv::CUnicodeString;

namespace {

constexpr int one = CFixedNumber::One;
constexpr int lowestLogarithm = -10 * one;

// The logarithm of i / 1024 for each i from 1 on; 0 has that of 1.
constexpr std::array<short, one + 1> makeLogarithmTable()
{
    std::array<short, one + 1> table = { lowestLogarithm };
    for (int i = 1; i <= one; i++) {
        // The compiler rounds correctly, so that the table is the same everywhere.
        table[i] = static_cast<short>(__builtin_round(one * __builtin_log2(static_cast<double>(i) / one)));
    }
    return table;
}

constexpr std::array<short, one + 1> logarithmTable = makeLogarithmTable();
// These entries anchor both directions. Exp also needs the table in ascending order for its
// search.
static_assert(logarithmTable[1] == lowestLogarithm && logarithmTable[one / 2] == -one && logarithmTable[one] == 0);

} // namespace

CFixedNumber CFixedNumber::Log() const
{
    Brv::Require(value >= 0, L"FixedNumber");
    int result = 0;
    int rest = value;
    // Each halving adds 1 to the logarithm. For 3.0, 3072 becomes 768 after two halvings, and 2048
    // - 425 = 1623 stands for 1.585.
    for (; rest > one; rest /= 2) {
        result += one;
    }
    return { result + logarithmTable[rest] };
}

CFixedNumber CFixedNumber::Exp() const
{
    // 2 to the 21st times One is 2 to the 31st, one more than an int holds.
    constexpr int infinitePower = 21;
    if (value < lowestLogarithm) {
        return { 0 };
    }
    if (value >= infinitePower * one) {
        return PlusInfinity;
    }
    // value = power - rest, where the table knows the logarithm -rest.
    const int power = std::max(0, (value + one - 1) / one);
    // From -10 to 0 in units of One: 1.5 gives the power 2 and the rest -512.
    const int rest = value - power * one;
    if (rest == lowestLogarithm) {
        return { 1 };
    }
    // The search below would find nothing greater than 0 and point behind the table.
    if (rest == 0) {
        return { one << power };
    }
    // Between the neighbours in the table the curve is taken as straight.
    const auto above = std::upper_bound(logarithmTable.begin(), logarithmTable.end(), rest);
    const long long index = above - logarithmTable.begin();
    const int upper = *above;
    const int lower = *(above - 1);
    // The rest -512 lies at entry 724, before -510 at 725: 724 * 2 = 1448, shifted by 2 and
    // divided by 2, is 2896 or 2.828. Shifting first keeps the fraction and needs 64 bits.
    const long long weighted = (index - 1) * (upper - rest) + index * (rest - lower);
    return { static_cast<int>((weighted << power) / (upper - lower)) };
}

bool Value(const CUnicodeString& text, CFixedNumber& number)
{
    if (text == L"+inf" || text == L"-inf") {
        number = text[0] == L'+' ? PlusInfinity : MinusInfinity;
        return true;
    }
    double value = 0;
    if (!text.Value(value)) {
        return false;
    }
    value *= one;
    // The two ends are taken.
    const bool fits = value > MinusInfinity.value && value < PlusInfinity.value;
    if (fits) {
        // Cuts off towards zero: 0.0015 becomes 1, not 2.
        number.value = static_cast<int>(value);
    }
    return fits;
}

CUnicodeString UnicodeStr(const CFixedNumber& number)
{
    if (number == PlusInfinity) {
        return L"+inf";
    }
    if (number == MinusInfinity) {
        return L"-inf";
    }
    return Brv::Format(L"%.3f", static_cast<double>(number.value) / one);
}

Brv::CTextStream& operator<<(Brv::CTextStream& stream, const CFixedNumber& number)
{
    return stream << UnicodeStr(number);
}
