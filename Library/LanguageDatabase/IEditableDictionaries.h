// The dictionaries behind the languages, for a user who wants to see and change them.
// IStdSimpleLanguage.h shows how words get into a new one.
#pragma once

#include "Interfaces/IArray.h"
#include "Interfaces/Morphology/Engine.h"
#include "ObjectLibrary/UnicodeString.h"

enum TEditableDictionaryType : int {
    EDT_Predefined = 0,
    EDT_User = 1,
    // Its words are never recognized.
    EDT_Prohibiting = 2
};

class IEditableDictionary : public virtual Brv::IObject {
public:
    virtual Brv::CUnicodeString ExternalName() const = 0;
    virtual TEditableDictionaryType Type() const = 0;
    // Opened anew by each call. A missing file is created.
    virtual Brv::CPtr<Morphology::ILanguageProcessor> GetDictionary() const = 0;
    virtual bool IsEmpty() const = 0;
};

// In the order of their names.
class IEditableDictionaries : public IArray<const IEditableDictionary> {};
