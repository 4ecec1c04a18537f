// Windows code pages as sets of characters.
#pragma once

#include "BrevoObjects/UnicodeSet.h"

namespace CodePages {

// The number of the page with this name ("Latin"); an unknown name is an internal error.
unsigned GetId(const wchar_t* name);
// The characters of an 8-bit page.
Brv::CUnicodeSet GetSymbols(unsigned id);

} // namespace CodePages
