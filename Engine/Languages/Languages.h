// Languages by their Windows identifiers (LANGID): names, characters and code pages.
//
// An identifier is a primary language in its low 10 bits and a variant above them; the
// primary language alone is an identifier too. 255 stands for no language. A language that
// is not known here is accepted everywhere, and has no characters.
#pragma once

#include "BrevoObjects/UnicodeSet.h"
#include "ObjectLibrary/UnicodeString.h"

namespace Languages {

// Only 255 and 0xFFFF are invalid: old archives hold identifiers of every kind.
bool IsValidId(unsigned short id);
// Both are fixed, US English: they land in archives, which must not depend on the machine.
unsigned short GetSystemDefaultLanguage();
unsigned short GetUserDefaultLanguage();

// The main variant of the language with this English name, or 255.
unsigned short GetId(const wchar_t* name);
unsigned short GetPrimaryLanguage(unsigned short id);
// The English name, or the number in base 16 for an unknown language.
Brv::CUnicodeString GetDisplayName(unsigned short id);
// The known language that is nearest to a locale identifier, US English in doubt.
unsigned short GetNearestFromLCID(unsigned locale);
// The Windows code page in which texts of the language are written; 1252 in doubt.
unsigned GetCodePage(unsigned short id, int);

// The letters, large and small.
Brv::CUnicodeSet GetAlphabet(unsigned short id);
// Punctuation that stands before a word, behind one, and between the parts of a compound.
Brv::CUnicodeSet GetPrefixes(unsigned short id);
Brv::CUnicodeSet GetSuffixes(unsigned short id);
Brv::CUnicodeSet GetInterwordPunctuators(unsigned short id);
// Characters inside a word that do not change it.
Brv::CUnicodeSet GetIgnorableSymbols(unsigned short id);

} // namespace Languages
