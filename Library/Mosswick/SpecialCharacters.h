// Texts kept free of the characters that a syntax reserves.
//
//   CoverSpecialCharacters(L"a,b", L",;", L'%')     a%002Cb
//
// A special character becomes the escape character and its code in hexadecimal. The escape
// character itself and the control characters are always special.
#pragma once

#include "ObjectLibrary/UnicodeString.h"

// A text without special characters comes back as the same body.
Brv::CUnicodeString CoverSpecialCharacters(
    const Brv::CUnicodeString& text, const wchar_t* specialCharacters, wchar_t escapeCharacter);

// Gives back what was covered, except characters above U+FFFF: an escape has four digits here. An
// escape character that begins no number stays as it is.
Brv::CUnicodeString UncoverSpecialCharacters(const Brv::CUnicodeString& text, wchar_t escapeCharacter);
