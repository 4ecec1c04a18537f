// The process's command line as one text: the program first, the arguments separated by
// spaces, each between double quotes with its own double quotes doubled.
#pragma once

#include "ObjectLibrary/UnicodeString.h"

namespace Brv {

CUnicodeString BuildCommandLine(int argumentCount, const wchar_t* const* arguments);

} // namespace Brv

// The text that was set or, until then, the one that the system knows the process by.
const wchar_t* GetCommandLineW();
void SetCommandLineW(const wchar_t* commandLine);
