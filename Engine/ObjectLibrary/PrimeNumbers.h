// The sizes that hash indexes take and grow through.
#pragma once

namespace Brv {

// The first prime above `number` in a fixed table that climbs by about 5 % a step, so that a
// prime of the table is the answer for the number before it. Any number below 2 gives 2;
// above the table, near 2^31, there is no such size and the memory exception is raised.
int UpperPrimeNumber(int number);

} // namespace Brv
