/*
 * Checks a rising series of primes, from which the next one strictly above a number is taken.
 */
#include "ObjectLibrary/PrimeNumbers.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

TEST(PrimeNumbers, ClimbInStepsOfFivePercent)
{
    const struct {
        int Number;
        int Prime;
    } cases[] = { { -1, 2 }, { 0, 2 }, { 2, 3 }, { 30, 31 }, { 31, 37 }, { 67, 71 }, { 71, 79 }, { 100, 101 }, { 1000, 1031 },
        { 2109155770, 2109155771 } };
    for (const auto& [number, prime] : cases) {
        EXPECT_EQ(Brv::UpperPrimeNumber(number), prime) << "above " << number;
        // From 71 the series goes to 79 and skips 73, which is less than 5 percent away.
        EXPECT_EQ(Brv::UpperPrimeNumber(prime - 1), prime);
    }
    // Nothing follows the last prime of the series, so the request fails like one for too much
    // memory.
    EXPECT_MEMORY_ERROR(Brv::UpperPrimeNumber(2109155771));
}
