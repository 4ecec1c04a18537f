// The version and name of the product, as this module gives them (see VerInfo.h).
#pragma once

#include "ObjectLibrary/UnicodeString.h"
#include "ObjectLibrary/Version.h"

// "1.2.3.4"
Brv::CUnicodeString UnicodeStr(const Brv::CVersion& version);

// 0.0.0.0 when the module gives none.
Brv::CVersion GetCurrentProductVersion();
// The module's file name when it gives none.
Brv::CUnicodeString GetCurrentProductName();
// Nothing describes private builds: an internal error.
[[noreturn]] Brv::CUnicodeString GetPrivateBuildDescription();
