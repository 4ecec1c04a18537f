// Numbers and texts put together by a format as printf knows it, never by the locale: the
// decimal point is always '.'.
//
//   Format(L"%s has %d lines", name.Ptr(), count)
//
// In the wide form %s and %c take wide text, in the 8-bit form 8-bit text.
#pragma once

#include "ObjectLibrary/String.h"
#include "ObjectLibrary/UnicodeString.h"

#include <cstdarg>

namespace Brv {

CUnicodeString Format(const wchar_t* format, ...);
CUnicodeString Vsprintf(const wchar_t* format, std::va_list arguments);
[[gnu::format(printf, 1, 2)]] CString Format(const char* format, ...);
[[gnu::format(printf, 1, 0)]] CString Vsprintf(const char* format, std::va_list arguments);

// Bases 2 to 36, digits in upper case without leading zeros, '-' before a negative number.
CUnicodeString UnicodeStr(int value, int base);
CUnicodeString UnicodeStr(unsigned value, int base);

CUnicodeString UnicodeFormatAddress(const void* address);

} // namespace Brv
