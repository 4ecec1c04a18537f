// How the general tools call system functions, which tell of a failure by an empty result.
#pragma once

#include "ObjectLibrary/Errors.h"
#include "ObjectLibrary/LastError.h"

// Gives the result, false and null excepted: those raise the last error.
template<class T>
T CheckSystemCall(T result)
{
    if (!result) {
        Brv::RaiseSystemError(GetLastError());
    }
    return result;
}
