// A table of primes that climbs by about 5 % a step.
#pragma once

namespace PrimesServices {

// The first one in the table that is not below; the last is 2109155771.
int FindGreaterOrEqualPrime(int number);

} // namespace PrimesServices
