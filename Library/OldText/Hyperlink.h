// The target of a link in the earlier text model.
#pragma once

#include "BrevoObjects/Object.h"

namespace OldText {

class CHyperlink {
public:
    // Releases the compiled address patterns; they are compiled again on their next use.
    static void Deinitialize();

private:
    static Brv::CPtr<Brv::IObject> addressPatterns[6];
};

} // namespace OldText
