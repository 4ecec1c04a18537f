/*
 * Starts the morphology engine on loading and cleans up on unloading. The kept data of hyperlinks,
 * lists and character parameters goes first, and the engine, started before any of it was needed,
 * goes last.
 */
#include "Platform/Module.h"

#include "LanguageDatabase/MorphologyHolder.h"
#include "OldText/Hyperlink.h"
#include "Text/Content/Recognition/AuxRecognizedCharParamsArray.h"
#include "Text/Formatting/ListHelper.h"
#include "Text/Model/Hyperlink.h"

void InitializeModule()
{
    InitMorphologyEngine();
}

void DeinitializeModule()
{
    // Two classes bear this name, one in OldText and one global, and each needs its own call.
    OldText::CHyperlink::Deinitialize();
    CHyperlink::Deinitialize();
    CListHelper::Deinitialize();
    CAuxRecognizedCharParamsArray::Deinitialize();
    FreeMorphologyEngine();
}

int BrevoDllMain(void*, unsigned, void*)
{
    // Attaching and detaching need no work here, so any reason is accepted.
    return 1;
}
