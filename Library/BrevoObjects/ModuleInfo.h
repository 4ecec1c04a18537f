// Where the running module is: its own file and its handle, found once and kept.
#pragma once

#include "ObjectLibrary/UnicodeString.h"

namespace Brv {

void* GetCurrentModuleHandle();

namespace FileSystem {

// The absolute path with symbolic links resolved.
CUnicodeString GetCurrentModuleFileName();
// The folder part of it.
CUnicodeString GetCurrentModuleDir();

} // namespace FileSystem

} // namespace Brv
