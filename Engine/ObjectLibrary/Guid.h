// 128-bit globally unique identifiers.
#pragma once

#include "ObjectLibrary/UnicodeString.h"

#include <cstdint>

struct _GUID {
    std::uint32_t Data1;
    std::uint16_t Data2;
    std::uint16_t Data3;
    std::uint8_t Data4[8];

    bool operator==(const _GUID&) const = default;
};
using GUID = _GUID;

inline constexpr GUID GUID_NULL = {};

// A new random identifier, never GUID_NULL; a negative result is a failure.
int CoCreateGuid(GUID* guid);
// Writes "{XXXXXXXX-XXXX-XXXX-XXXX-XXXXXXXXXXXX}" in upper case. Gives the characters written
// with the terminator, 0 when the buffer is too small.
int StringFromGUID2(const GUID& guid, wchar_t* buffer, int length);

namespace Brv {

// Reads the braced form in either letter case; anything else is false.
bool Value(const CUnicodeString& text, GUID& guid);

} // namespace Brv
