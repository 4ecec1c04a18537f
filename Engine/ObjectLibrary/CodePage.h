// Conversion between wide text and 8-bit text of a Windows code page.
//
// Page 65001 is UTF-8. Page 0 is UTF-8 too, but a byte that is no valid UTF-8 becomes
// U+DC80..U+DCFF and is written back as that byte, so any bytes survive both ways. Pages 1200
// and 1201 are UTF-16, low byte first and high byte first.
// Decoding never fails: elsewhere a bad byte becomes U+FFFD. Encoding writes '?' for a
// character that the page lacks.
#pragma once

#include <string>

namespace Brv {

std::u32string DecodeCodePage(const char* source, int length, unsigned codePage);
std::string EncodeCodePage(const wchar_t* source, int length, unsigned codePage);

} // namespace Brv
