#include "Mosswick/PrimesServices.h"

#include "ObjectLibrary/Errors.h"
#include "ObjectLibrary/PrimeNumbers.h"

int PrimesServices::FindGreaterOrEqualPrime(int number)
{
    constexpr int lastPrime = 2109155771;
    Brv::Require(number <= lastPrime, L"PrimesServices");
    return number <= 2 ? 2 : Brv::UpperPrimeNumber(number - 1);
}
