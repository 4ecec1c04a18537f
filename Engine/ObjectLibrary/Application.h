// The running program as the library knows it.
#pragma once

#include "ObjectLibrary/UnicodeString.h"

namespace Brv {

// Starts the library for a program; false when one has started it already. Settings name
// their keys in full, so the program's own places in the registry are not needed.
bool Initialize(const CUnicodeString& userRegistryPath, const CUnicodeString& commonRegistryPath);
void Clean();

// The caption of messages to the user.
void SetAppTitle(const CUnicodeString& title);
CUnicodeString GetAppTitle();

// The number of a language in which the library has its messages, or -1. English, the only
// one, has the code 1033.
int FindLanguageIndex(int code);
// The language must be one that FindLanguageIndex knows.
void SetCurrentLanguageCode(int code);

} // namespace Brv
