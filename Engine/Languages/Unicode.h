// What Unicode says about characters.
#pragma once

#include "BrevoObjects/UnicodeSet.h"
#include "ObjectLibrary/String.h"
#include "ObjectLibrary/UnicodeString.h"

// The bidirectional character types of UAX #9.
enum TBidirectionalCategory : int {
    BC_L = 0,
    BC_LRE = 1,
    BC_LRO = 2,
    BC_R = 3,
    BC_AL = 4,
    BC_RLE = 5,
    BC_RLO = 6,
    BC_PDF = 7,
    BC_EN = 8,
    BC_ES = 9,
    BC_ET = 10,
    BC_AN = 11,
    BC_CS = 12,
    BC_NSM = 13,
    BC_BN = 14,
    BC_B = 15,
    BC_S = 16,
    BC_WS = 17,
    BC_ON = 18,
    // No character at all.
    BC_None = 19
};

namespace Unicode {

// The isolates count as neutral, BC_ON.
TBidirectionalCategory GetBidiCategory(wchar_t character);
// The character itself when it has no mirrored counterpart.
wchar_t GetMirroredPair(wchar_t character);

// All letters up to U+FFFF.
Brv::CUnicodeSet GetLetters();

// A character by its short name ("blt": the bullet); an unknown name is an internal error.
wchar_t GetSymbol(const wchar_t* name);
// The text of the characters whose short names stand in the list, separated by spaces.
Brv::CUnicodeString CreateStringFromNames(const wchar_t* names);

// False, with `result` as it was, for a lone surrogate or a character above U+10FFFF.
bool Utf16ToUtf8(const Brv::CUnicodeString& text, Brv::CString& result);

} // namespace Unicode
