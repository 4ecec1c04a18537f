#pragma once

#include "BrevoObjects/Array.h"
#include "LanguageDatabase/IEditableDictionaries.h"
#include "LanguageDatabase/UserDictionaryFile.h"

class CLanguageDatabase;
class CStdLanguage;

// Describes a dictionary; opens it only when asked to.
class CEditableDictionary : public IEditableDictionary {
public:
    // A standard dictionary.
    CEditableDictionary(const Brv::CUnicodeString& name, unsigned short language);
    // A user or prohibiting dictionary of the language with this name.
    CEditableDictionary(
        TEditableDictionaryType type, const Brv::CUnicodeString& name, CUserDictionaryFile* file, unsigned short language);

    Brv::CUnicodeString ExternalName() const override { return externalName; }
    TEditableDictionaryType Type() const override { return type; }
    Brv::CPtr<Morphology::ILanguageProcessor> GetDictionary() const override;
    bool IsEmpty() const override;

    unsigned short Language() const { return language; }

private:
    TEditableDictionaryType type;
    Brv::CUnicodeString externalName;
    unsigned short language;
    // Null for a standard dictionary.
    Brv::CPtr<CUserDictionaryFile> file;
};

class CEditableDictionaries : public IEditableDictionaries {
public:
    using TDictionaries = Brv::CObjectArray<const IEditableDictionary>;

    using IEditableDictionaries::Item;
    int Count() const override { return dictionaries.Size(); }
    const IEditableDictionary* Item(int index) override { return dictionaries[index]; }

    // Collects the dictionaries of all languages; one that fails leaves the list as it was.
    void Initialize(const CLanguageDatabase& database);
    void Swap(TDictionaries& others) noexcept { std::swap(dictionaries, others); }

private:
    TDictionaries dictionaries;
};
