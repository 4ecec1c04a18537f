// Files for the moment, in the system's folder of temporary files.
#pragma once

#include "ObjectLibrary/UnicodeString.h"

namespace Brv::TempFile {

// Creates an empty file that only this user can read, and gives its path. The file's name
// begins with the prefix, ends with the name and is unique in between.
CUnicodeString New(const CUnicodeString& name, const CUnicodeString& prefix);

} // namespace Brv::TempFile
