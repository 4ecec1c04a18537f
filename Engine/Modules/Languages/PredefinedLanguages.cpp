// A few languages that come with the engine, one of each kind that the language database meets.

#include "Interfaces/Languages/PredefinedLanguages.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Languages/Languages.h"

#include <iterator>

namespace {

// One row of the table below. Both arrays may be full, with no end mark after the second element,
// so loops go over the whole array and skip 0 or null.
struct CLanguageData {
    const wchar_t* Name;
    const wchar_t* ExternalName;
    int Category;
    bool IsVisible;
    // 0 ends the list.
    unsigned short BaseLanguages[2];
    bool HasDictionary;
    // For a group; null ends the list.
    const wchar_t* GroupedLanguages[2];
};

// Each row becomes one predefined language, in this order, which is also the order of Item.
// Elements left out are zero: { 0x0409 } gives the ids 0x0409 and 0, and {} gives two null names.
constexpr CLanguageData languageData[] = {
    { L"English", L"English", 0, true, { 0x0409 }, true, {} },
    { L"German", L"German", 0, true, { 0x0407 }, true, {} },
    { L"Russian", L"Russian", 0, true, { 0x0419 }, true, {} },
    { L"Basque", L"Basque", 1, false, { 0x042D }, false, {} },
    { L"WorldEnglish", L"English (all variants)", 2, true, { 0x0409, 0x0809 }, true, {} },
    { L"EnglishGerman", L"English and German", 3, true, { 0x0409, 0x0407 }, true, { L"English", L"German" } },
    // The languages of a group come one by one with the engine's parts, and Japanese may be missing.
    { L"EnglishJapanese", L"English and Japanese", 3, false, { 0x0409, 0x0411 }, true, { L"English", L"Japanese" } },
};

// Builds a new base language from its id alone: the name and the letter sets come from the
// Languages functions. Each call gives an object of its own, so English in "English" and English
// in "WorldEnglish" can be changed apart.
Brv::CPtr<IBaseLanguage> createBaseLanguage(unsigned short id, bool hasDictionary)
{
    const Brv::CPtr<IBaseLanguage> language = Brv::CreateObject<IBaseLanguage>(L"BaseLanguage");
    language->SetInternalName(Languages::GetDisplayName(id));
    language->SetLanguage(id);
    language->ChangeAttributes(0, IBaseLanguage::NaturalLanguage);
    language->SetLetterSet(BLC_Alphabet, Languages::GetAlphabet(id));
    language->SetLetterSet(BLC_Prefixes, Languages::GetPrefixes(id));
    language->SetLetterSet(BLC_Suffixes, Languages::GetSuffixes(id));
    language->SetLetterSet(BLC_IgnorableSymbols, Languages::GetIgnorableSymbols(id));
    // The description carries only the id. Basque has no dictionary in the table, so its list of
    // dictionaries stays empty.
    if (hasDictionary) {
        const Brv::CPtr<IStandardDictionaryDescription> dictionary =
            Brv::CreateObject<IStandardDictionaryDescription>(L"Recognizer.StandardDictionaryDescription");
        dictionary->SetLanguage(id);
        language->Dictionaries()->Add(dictionary);
    }
    return language;
}

class CPredefinedLanguage : public IPredefinedLanguage {
public:
    explicit CPredefinedLanguage(const CLanguageData& data);

    const ITextLanguage* TextLanguage() const override { return textLanguage; }
    Brv::CUnicodeString ExternalName() const override { return data.ExternalName; }
    void GetGroupedLanguages(Brv::CArray<Brv::CUnicodeString>& names) const override;
    int GetCategory() const override { return data.Category; }

private:
    // A reference, not a copy: the row must outlive the object. The rows of languageData do, as
    // they have static storage; a temporary row would not.
    const CLanguageData& data;
    // Created before the constructor's body runs, which fills it at once.
    Brv::CPtr<ITextLanguage> textLanguage = Brv::CreateObject<ITextLanguage>(L"TextLanguage");
};

CPredefinedLanguage::CPredefinedLanguage(const CLanguageData& data) :
    data(data)
{
    ChangeAttributes(0, data.IsVisible ? Visible : 0);
    textLanguage->SetInternalName(data.Name);
    // The punctuators belong to the text language as a whole, so those of its base languages are
    // united: for EnglishGerman, the set of 0x0409 and then that of 0x0407. A character found in
    // both stands once.
    Brv::CUnicodeSet punctuators;
    for (const unsigned short id : data.BaseLanguages) {
        if (id != 0) {
            textLanguage->BaseLanguages()->Add(createBaseLanguage(id, data.HasDictionary));
            punctuators = punctuators | Languages::GetInterwordPunctuators(id);
        }
    }
    textLanguage->SetLetterSet(TLC_InterwordPunctuators, punctuators);
}

void CPredefinedLanguage::GetGroupedLanguages(Brv::CArray<Brv::CUnicodeString>& names) const
{
    // The caller's array may hold earlier names, so it is emptied first. A language that isn't a
    // group therefore gives an empty array.
    names.DeleteAll();
    for (const wchar_t* const name : data.GroupedLanguages) {
        if (name != nullptr) {
            names.Add(name);
        }
    }
}

class CPredefinedLanguages : public IPredefinedLanguages {
public:
    CPredefinedLanguages();

    int Count() const override { return languages.Size(); }
    const IPredefinedLanguage* Item(int index) override { return languages[index]; }
    const IPredefinedLanguage* Find(const Brv::CUnicodeString& name) const override;

private:
    Brv::CObjectArray<const CPredefinedLanguage> languages;
};

// Builds all the languages at once, so Count, Item and Find work on a list that doesn't change
// afterwards.
CPredefinedLanguages::CPredefinedLanguages()
{
    for (const CLanguageData& data : languageData) {
        languages.Add(Brv::CPtr<const CPredefinedLanguage>(new CPredefinedLanguage(data)));
    }
}

// Compares internal names, not external ones: "WorldEnglish" is found, "English (all variants)" is
// not. Null is an ordinary answer that callers must expect: the group EnglishJapanese names
// "Japanese", which has no row here.
const IPredefinedLanguage* CPredefinedLanguages::Find(const Brv::CUnicodeString& name) const
{
    for (const Brv::CPtr<const CPredefinedLanguage>& language : languages) {
        if (language->TextLanguage()->GetInternalName() == name) {
            return language;
        }
    }
    return nullptr;
}

const Brv::CSingletonClassRegistrar<CPredefinedLanguages> registrar(L"PredefinedLanguages");

} // namespace
