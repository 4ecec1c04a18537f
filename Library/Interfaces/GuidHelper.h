// New globally unique identifiers, as values and as texts.
#pragma once

#include "ObjectLibrary/Guid.h"

class CGuidHelper {
public:
    static GUID CreateGuid();
    // "{XXXXXXXX-XXXX-XXXX-XXXX-XXXXXXXXXXXX}"
    static Brv::CUnicodeString CreateGuidString();
};
