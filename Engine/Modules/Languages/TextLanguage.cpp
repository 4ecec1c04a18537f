// The engine's text languages and base languages: they keep what they are given.

#include "Interfaces/Languages/TextLanguage.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/RecordHelpers.h"
#include "Modules/Languages/ObjectList.h"

namespace {

// Goes to Brv::Require to tell where a check failed.
constexpr const wchar_t* unitName = L"Languages/TextLanguage";

// The sets of a language, by their numbers.
template<class TSet, int Count>
class CLetterSets {
public:
    const Brv::CUnicodeSet& Get(TSet set) const { return sets[checkedIndex(set)]; }
    void Set(TSet set, const Brv::CUnicodeSet& letters) { sets[checkedIndex(set)] = letters; }

    // Each set as the text of its characters.
    void Serialize(Brv::CArchive& archive)
    {
        for (Brv::CUnicodeSet& set : sets) {
            // This text matters for storing only. When loading, the next call replaces it with the
            // text from the archive.
            Brv::CUnicodeString letters = Brv::UnicodeStr(set);
            archive.Serialize(letters);
            if (archive.IsLoading()) {
                // Emptied first, since Add only puts characters in: without this, those that the
                // set had before loading would mix with the loaded ones.
                set = Brv::CUnicodeSet();
                for (int i = 0; i < letters.Length(); i++) {
                    set.Add(letters[i]);
                }
            }
        }
    }

private:
    Brv::CUnicodeSet sets[Count];

    // Every access by number goes through here, because a number outside the array would touch
    // other memory. The bound is that of the instance: 5 is good for a base language, which has 6
    // sets, and fails for a text language, which has 4.
    static int checkedIndex(TSet set)
    {
        Brv::Require(set >= 0 && set < Count, unitName);
        return set;
    }
};

// Keeps a language's name, letter sets and id side by side without checking that they agree:
// SetLanguage doesn't change the letters.
class CBaseLanguage : public IBaseLanguage {
public:
    Brv::CUnicodeString GetInternalName() const override { return name; }
    void SetInternalName(const Brv::CUnicodeString& newName) override { name = newName; }
    Brv::CUnicodeSet GetLetterSet(TBaseLanguageCharacterSet set) const override { return letters.Get(set); }
    void SetLetterSet(TBaseLanguageCharacterSet set, const Brv::CUnicodeSet& newLetters) override { letters.Set(set, newLetters); }
    unsigned short GetLanguage() const override { return language; }
    void SetLanguage(unsigned short newLanguage) override { language = newLanguage; }
    IDictionaryDescriptions* Dictionaries() const override { return dictionaries; }

    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CUnicodeString name;
    CLetterSets<TBaseLanguageCharacterSet, 6> letters;
    unsigned short language = 0;
    // Made together with the language and not replaced later, so Dictionaries() gives a list to
    // which callers can add straight away. Loading also fills this same list.
    Brv::CPtr<IDictionaryDescriptions> dictionaries{ new CObjectList<IDictionaryDescriptions, IDictionaryDescription> };
};

// The order of the calls is the archived form, for storing and loading alike. The number of letter
// sets isn't written, so changing the 6 above would shift everything after them.
void CBaseLanguage::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    SerializeAttributes(archive, *this);
    archive.Serialize(name);
    letters.Serialize(archive);
    archive.Serialize(language);
    dictionaries->Serialize(archive);
}

// Owns its base languages, each of which owns its dictionaries, so archiving a text language takes
// the whole tree along.
class CTextLanguage : public ITextLanguage {
public:
    Brv::CUnicodeString GetInternalName() const override { return name; }
    void SetInternalName(const Brv::CUnicodeString& newName) override { name = newName; }
    Brv::CUnicodeSet GetLetterSet(TTextLanguageCharacterSet set) const override { return letters.Get(set); }
    void SetLetterSet(TTextLanguageCharacterSet set, const Brv::CUnicodeSet& newLetters) override { letters.Set(set, newLetters); }
    // The list itself is handed out, even from a const language, and changes to it are changes to
    // the language.
    IBaseLanguages* BaseLanguages() const override { return baseLanguages; }
    IDictionaryDescriptions* ProhibitingDictionaries() const override { return prohibitingDictionaries; }
    int GetTextCategory() const override { return textCategory; }
    void SetTextCategory(int category) override { textCategory = category; }

    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CUnicodeString name;
    CLetterSets<TTextLanguageCharacterSet, 4> letters;
    Brv::CPtr<IBaseLanguages> baseLanguages{ new CObjectList<IBaseLanguages, IBaseLanguage> };
    Brv::CPtr<IDictionaryDescriptions> prohibitingDictionaries{ new CObjectList<IDictionaryDescriptions, IDictionaryDescription> };
    int textCategory = 0;
};

void CTextLanguage::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    SerializeAttributes(archive, *this);
    archive.Serialize(name);
    letters.Serialize(archive);
    // Both lists have the same form, a count and then the objects, so only this order tells base
    // languages from prohibiting dictionaries. A null entry in either makes the list raise a bad
    // archive.
    baseLanguages->Serialize(archive);
    prohibitingDictionaries->Serialize(archive);
    archive.Serialize(textCategory);
}

// The predefined languages create their objects by these two names.
const Brv::CClassRegistrar<CBaseLanguage> baseLanguageRegistrar(L"BaseLanguage");
const Brv::CClassRegistrar<CTextLanguage> textLanguageRegistrar(L"TextLanguage");

} // namespace
