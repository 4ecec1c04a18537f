/*
 * Holds an engine pointer that starts null and is cleared on release.
 */
#include "LanguageDatabase/MorphologyEngine.h"

#include "BrevoObjects/Object.h"

namespace {

constinit Brv::CPtr<Brv::IObject> engine;

} // namespace

void InitMorphologyEngine()
{
}

void FreeMorphologyEngine()
{
    engine = nullptr;
}
