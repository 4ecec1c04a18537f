/*
 * Checks numbers that are held as an int in units of 1/1024, so that 2560 means 2.5. Logarithm and
 * power have base 2 and are compared with fixed values and with std::exp2, then reading and
 * writing are checked against each other. On x86-64 the tests also switch floating-point
 * exceptions on and off, which changes the state of the running thread and so has to be undone.
 */
#include "Mosswick/FixedNumber.h"

#include "Mosswick/Fpu.h"
#include "Support/Expect.h"

#include <cfenv>
#include <cmath>

using Brv::CUnicodeString;

namespace {

TEST(FixedNumberTest, LogarithmAndPowerComeFromTheTable)
{
    const struct {
        int Number;
        int Logarithm;
    } logarithms[] = { { 1024, 0 }, { 2048, 1024 }, { 512, -1024 }, { 0, -10240 }, { 1, -10240 }, { 3000, 1588 } };
    // The logarithm of 0 is that of the smallest positive number: 1/1024 is 2 to the power of -10,
    // and -10 * 1024 is -10240.
    for (const auto& [number, logarithm] : logarithms) {
        EXPECT_EQ(CFixedNumber{ number }.Log().value, logarithm);
    }
    const struct {
        int Number;
        int Power;
    } powers[] = { { 0, 1024 }, { 1024, 2048 }, { -1024, 512 }, { -10240, 1 }, { -10241, 0 }, { 20 * 1024, 1 << 30 },
        { 21 * 1024, INT_MAX }, { INT_MAX, INT_MAX }, { INT_MIN, 0 } };
    // The power of 20 is 2^20 * 1024 = 2^30. For 21 it would be 2^31, which does not fit in an
    // int, so the result stays at INT_MAX.
    for (const auto& [number, power] : powers) {
        EXPECT_EQ(CFixedNumber{ number }.Exp().value, power);
    }
    EXPECT_INTERNAL_ERROR_IN(CFixedNumber{ -1 }.Log(), L"FixedNumber");
}

TEST(FixedNumberTest, PowerRisesCloseToTheCurve)
{
    int previous = 0;
    for (int number = -10240; number < 21 * 1024; number++) {
        const int power = CFixedNumber{ number }.Exp().value;
        ASSERT_GE(power, previous) << number;
        // One step of the table's smallest numbers, and a thousandth of large ones.
        ASSERT_NEAR(power, std::exp2(number / 1024.0) * 1024, 1 + power * 0.001) << number;
        previous = power;
    }
}

TEST(FixedNumberTest, NumbersAreReadAndWritten)
{
    const struct {
        const wchar_t* Text;
        int Value;
        const wchar_t* Written;
    } cases[] = {
        { L"2.5", 2560, L"2.500" },
        { L"-0.0009", 0, L"0.000" },
        { L"-0.001", -1, L"-0.001" },
        { L"+inf", INT_MAX, L"+inf" },
        { L"-inf", INT_MIN, L"-inf" },
        { L"2097151.999", INT_MAX - 1, L"2097151.998" },
    };
    // Reading cuts off towards zero: -0.0009 * 1024 is about -0.92 and gives 0. INT_MAX and
    // INT_MIN are the infinities, so 2097151.999 gives the largest finite value.
    for (const auto& [text, value, written] : cases) {
        CFixedNumber number;
        EXPECT_TRUE(Value(text, number));
        EXPECT_EQ(number.value, value);
        Brv::CTextStream stream;
        stream << number;
        EXPECT_EQ(stream.Text(), CUnicodeString(written));
    }
    for (const wchar_t* const text : { L"", L"x", L"inf", L"+INF", L"2097152", L"-2097152", L"1e300" }) {
        // The 7 shows that a failed reading leaves the number alone.
        CFixedNumber number = { 7 };
        EXPECT_FALSE(Value(text, number)) << testing::PrintToString(text);
        EXPECT_EQ(number.value, 7);
    }
}

#ifdef __x86_64__

// Volatile keeps the compiler from doing the division in advance or leaving it out.
volatile double zero = 0;
volatile double quotient = 0;

TEST(FpuTest, UnmaskedDivisionByZeroInterruptsTheProgram)
{
    // The statement runs in a child process, so the interruption does not end the tests.
    EXPECT_DEATH(
        {
            Fpu::UnmaskExceptions();
            quotient = 1 / zero;
        },
        "");
}

TEST(FpuTest, SavedModeComesBack)
{
    const int rounding = std::fegetround();
    Fpu::CModeSnapshot mode;
    std::fesetround(FE_UPWARD);
    mode.Save();
    Fpu::UnmaskExceptions();
    Fpu::ResetMode();
    EXPECT_EQ(std::fegetround(), FE_TONEAREST);
    // This division passes only because ResetMode has masked the exceptions again.
    quotient = 1 / zero;
    mode.Restore();
    EXPECT_EQ(std::fegetround(), FE_UPWARD);
    std::fesetround(rounding);
}

#endif

} // namespace
