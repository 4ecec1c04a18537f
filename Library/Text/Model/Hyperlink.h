// The target of a link in a text.
#pragma once

#include "BrevoObjects/Object.h"

class CHyperlink {
public:
    // Releases the compiled address patterns; they are compiled again on their next use.
    static void Deinitialize();

private:
    static Brv::CPtr<Brv::IObject> addressPatterns[10];
};
