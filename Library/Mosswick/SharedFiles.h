// Folders of files that programs share. The file SharedFiles.ini in the resources folder names them:
//
//   [Folders]
//   Patterns = ../patterns
#pragma once

#include "ObjectLibrary/UnicodeString.h"

bool HasSharedFilesFolder(const Brv::CUnicodeString& name);
// A relative path begins in the resources folder, and an empty one is that folder itself.
Brv::CUnicodeString GetSharedFilesFolder(const Brv::CUnicodeString& name, const Brv::CUnicodeString& defaultValue);
