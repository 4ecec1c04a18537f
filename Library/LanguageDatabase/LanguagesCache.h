// Text languages already built, by the internal names of their languages.
#pragma once

#include "BrevoObjects/Map.h"
#include "Interfaces/Languages/TextLanguage.h"

class CLanguagesCache {
public:
    // Null when there is none.
    Brv::CPtr<ITextLanguage> Find(const Brv::CUnicodeString& name) const
    {
        Brv::CPtr<ITextLanguage> language;
        languages.Lookup(name, language);
        return language;
    }
    void Add(const Brv::CUnicodeString& name, ITextLanguage* language)
    {
        Brv::Require(language != nullptr, L"LanguageDatabase/LanguagesCache");
        languages.Set(name, Brv::CPtr<ITextLanguage>(language));
    }
    void Reset() { languages.DeleteAll(); }

private:
    Brv::CMap<Brv::CUnicodeString, Brv::CPtr<ITextLanguage>> languages;
};
