// Conversions of wide text that depend on an encoding or a language.
#pragma once

inline constexpr unsigned CP_UTF16 = 1200;
inline constexpr unsigned MB_ERR_INVALID_CHARS = 8;

// Decodes `size` bytes of little-endian UTF-16, the one encoding known here, always strictly.
// Gives the number of characters, which without a buffer is all that happens; a surrogate
// pair gives one character. 0 is a failure when there were bytes: malformed text sets the last
// error ERROR_NO_UNICODE_TRANSLATION.
int MultiByteToWideChar(unsigned codePage, unsigned flags, const void* bytes, int size, wchar_t* buffer, int length);

inline constexpr unsigned LCMAP_SORTKEY = 0x400;
// Letters of either case, or with any accent, sort as equal.
inline constexpr unsigned NORM_IGNORECASE = 1;
inline constexpr unsigned NORM_IGNORENONSPACE = 2;

// The sort key of a terminated text in the locale's language: bytes with a terminator, whose
// order is that of the texts. Gives the key's length in bytes, without a buffer too; 0 is a
// failure. LCMAP_SORTKEY is the one mapping known here, and -1 the one text length.
int LCMapStringW(unsigned locale, unsigned flags, const wchar_t* text, int textLength, void* buffer, int size);
