// Single characters as text, and texts as bytes that sort like them.
#pragma once

#include "ObjectLibrary/String.h"

// The bytes as they stand in source text: \n, \", \001 ... Those from 127 on stay as they are.
Brv::CString EscapeChar(char byte);
Brv::CString EscapeString(const char* text);

// A code point above U+FFFF becomes two surrogates.
Brv::CUnicodeString CharacterToString(unsigned codePoint);

// Keys are in the order that the texts have in the locale's language; see LCMapStringW.
struct CStringSortKey {
    Brv::CString key;

    CStringSortKey(const wchar_t* text, unsigned locale, unsigned flags);
};
