// Conversion between wide text and 8-bit text of a Windows code page.
//
// Decoding never fails: a bad byte becomes U+FFFD. Encoding writes '?' for a character that the
// page lacks.
#pragma once

#include <string>

namespace Brv {

inline constexpr unsigned Utf8CodePage = 65001;
// UTF-8 in which a byte that is not valid becomes U+DC80..U+DCFF and is written back as that
// byte, so that any bytes survive both ways: for file names and files of unknown origin.
inline constexpr unsigned LosslessCodePage = 0;
// Low byte first, and high byte first.
inline constexpr unsigned Utf16CodePage = 1200;
inline constexpr unsigned BigEndianUtf16CodePage = 1201;

// Gives the number of characters, never more than `length`, for which the buffer has room.
int DecodeCodePage(const char* source, int length, unsigned codePage, wchar_t* buffer);
std::string EncodeCodePage(const wchar_t* source, int length, unsigned codePage);

} // namespace Brv
