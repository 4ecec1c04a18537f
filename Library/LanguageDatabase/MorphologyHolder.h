// The one morphology engine of the process, through which all dictionaries are opened.
#pragma once

#include "Interfaces/Morphology/Engine.h"

// Creates nothing: the engine is made on its first use.
void InitMorphologyEngine();
void FreeMorphologyEngine();
Morphology::IEngine* GetMorphologyEngine();

Brv::CPtr<Morphology::ILanguageProcessor> OpenUserDictionary(const Brv::CUnicodeString& path);
// Over an existing file, too.
void CreateEmptyUserDictionary(unsigned short language, const Brv::CUnicodeString& path);
// Creates a missing dictionary. One of another language is opened as it is, unless the user
// wants it to be created anew.
Brv::CPtr<Morphology::ILanguageProcessor> OpenUserDictionaryExt(const Brv::CUnicodeString& path, unsigned short language);
bool CanCreateUserDictionary(unsigned short language);

Brv::CPtr<Morphology::ILanguageProcessor> OpenStandardDictionary(unsigned short language);
// The language of the standard dictionary that serves this one; 0 when there is none.
unsigned short GetStandardDictionaryLangId(unsigned short language);
