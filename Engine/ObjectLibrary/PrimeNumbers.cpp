/*
 * Builds a table of growing primes at compile time and answers a request by binary search in it.
 */
#include "ObjectLibrary/PrimeNumbers.h"

#include "ObjectLibrary/Memory.h"

#include <algorithm>
#include <array>

namespace Brv {

namespace {

// One more step would leave the range of int: the search after 2109155771 would start at
// 2214613559.
constexpr int primeCount = 359;

constexpr bool isPrime(long long number)
{
    if (number < 4) {
        return number >= 2;
    }
    if (number % 2 == 0 || number % 3 == 0) {
        return false;
    }
    // Every other prime is next to a multiple of 6.
    for (long long divisor = 5; divisor * divisor <= number; divisor += 6) {
        if (number % divisor == 0 || number % (divisor + 2) == 0) {
            return false;
        }
    }
    return true;
}

constexpr std::array<int, primeCount> makePrimes()
{
    std::array<int, primeCount> primes = { 2 };
    for (int i = 1; i < primeCount; i++) {
        const long long previous = primes[i - 1];
        // Steps by a twentieth but at least by 1, which small primes need: 2 leads to 3, and 101
        // starts at 106 and stops at 107.
        long long candidate = previous + std::max(1LL, previous / 20);
        while (!isPrime(candidate)) {
            candidate++;
        }
        primes[i] = static_cast<int>(candidate);
    }
    return primes;
}

// The order of stored maps follows from these sizes: the table never changes.
constexpr std::array<int, primeCount> primes = makePrimes();
static_assert(primes.back() == 2109155771);

} // namespace

int UpperPrimeNumber(int number)
{
    // Finds a strictly greater prime, so 100 gives 101 and 101 gives 107.
    const auto prime = std::upper_bound(primes.begin(), primes.end(), number);
    if (prime == primes.end()) {
        ThrowMemoryException();
    }
    return *prime;
}

} // namespace Brv
