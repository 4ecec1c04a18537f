// The engine's morphology module: user dictionaries are files, and the standard dictionaries of
// three languages are represented by their commonest words.

#include "Interfaces/Morphology/Engine.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Languages/Languages.h"
#include "Modules/Morphology/DictionaryFile.h"

using namespace Morphology;

namespace {

constexpr const wchar_t* unitName = L"Morphology/MorphologyEngine";
constexpr int ordinaryWeight = 100;

// Words has no end mark, and opening the dictionary goes through all six, so a row with fewer
// words would pass a null pointer on as a word.
struct CStandardDictionary {
    unsigned short Language;
    const wchar_t* Words[6];
};

constexpr CStandardDictionary standardDictionaries[] = {
    { 0x0409, { L"a", L"and", L"in", L"of", L"the", L"to" } },
    { 0x0407, { L"das", L"der", L"die", L"in", L"und", L"zu" } },
    { 0x0419, { L"\u0432", L"\u0438", L"\u043D\u0430", L"\u043D\u0435", L"\u0441", L"\u0447\u0442\u043E" } },
};

// Serves all variants of its language; null when there is none.
const CStandardDictionary* findStandardDictionary(unsigned short language)
{
    // Compares primary languages, so British English, 0x0809, finds the row of 0x0409. The first
    // match wins; a second row for another variant of the same language would never be reached.
    for (const CStandardDictionary& dictionary : standardDictionaries) {
        if (Languages::GetPrimaryLanguage(dictionary.Language) == Languages::GetPrimaryLanguage(language)) {
            return &dictionary;
        }
    }
    return nullptr;
}

// Shares the content with its dictionary and keeps it alive, so it can be used after the
// dictionary is gone. The position is its own, so several enumerations of one dictionary don't
// disturb each other.
class CEnumWordForms : public IEnumWordForms {
public:
    explicit CEnumWordForms(const Brv::CPtr<CDictionaryContent>& content) : content(content) {}

    void Reset() override { position = 0; }
    bool GetNextWordForm(CWordForm& word) override;

private:
    Brv::CPtr<CDictionaryContent> content;
    int position = 0;
};

bool CEnumWordForms::GetNextWordForm(CWordForm& word)
{
    // At the end the caller's word stays as it was and the position doesn't move, so further calls
    // also give false until Reset.
    if (position == content->Words.Size()) {
        return false;
    }
    word = content->Words[position];
    position++;
    return true;
}

// One class serves both kinds of dictionary, which differ in where their content came from. The
// kind decides which of the two Enum methods may be called.
class CDictionary : public ILanguageProcessor {
public:
    enum TKind {
        Standard,
        User
    };

    CDictionary(TKind kind, const Brv::CPtr<CDictionaryContent>& content) : kind(kind), content(content) {}

    void GetDictionaryLanguage(CDictionaryLanguage& language) const override { language = { 1, content->Language }; }
    Brv::CPtr<IEnumWordForms> EnumUserDictionary() const override { return enumWords(User); }
    Brv::CPtr<IEnumWordForms> EnumStandardDictionary() const override { return enumWords(Standard); }

private:
    TKind kind;
    Brv::CPtr<CDictionaryContent> content;

    // Asking for the wrong kind is the caller's error, not an empty enumeration. Each call starts
    // a new one at the first word.
    Brv::CPtr<IEnumWordForms> enumWords(TKind expectedKind) const
    {
        Brv::Require(kind == expectedKind, unitName);
        return new CEnumWordForms(content);
    }
};

class CEngine : public IEngine {
public:
    void FindStandardDictionary(unsigned short language, CDictionaryLanguage& found) const override;
    Brv::CPtr<ILanguageProcessor> OpenStandardDictionary(unsigned short language) override;
    Brv::CPtr<ILanguageProcessor> OpenUserDictionary(
        int, const Brv::CUnicodeString&, const Brv::CUnicodeString&, const Brv::CUnicodeString& path) override;
    int CreateDictionary(unsigned short language, IEnumWordForms* words, int kind, const Brv::CUnicodeString& path, void*,
        int form) override;
};

// Gives the language of the dictionary, not the one asked for: 0x0809 gives 0x0409. Without a
// dictionary, `found` is reset to its default value, so nothing from an earlier call remains.
void CEngine::FindStandardDictionary(unsigned short language, CDictionaryLanguage& found) const
{
    const CStandardDictionary* const dictionary = findStandardDictionary(language);
    found = dictionary != nullptr ? CDictionaryLanguage{ 1, dictionary->Language } : CDictionaryLanguage();
}

Brv::CPtr<ILanguageProcessor> CEngine::OpenStandardDictionary(unsigned short language)
{
    const CStandardDictionary* const dictionary = findStandardDictionary(language);
    // Here a language without a dictionary is an error, while FindStandardDictionary answers the
    // same question without failing; ask it first when in doubt.
    Brv::Require(dictionary != nullptr, unitName);
    const Brv::CPtr<CDictionaryContent> content(new CDictionaryContent);
    content->Language = dictionary->Language;
    for (const wchar_t* const word : dictionary->Words) {
        // The table has no weights, so all standard words get the same one.
        content->Words.Add({ word, ordinaryWeight });
    }
    return new CDictionary(CDictionary::Standard, content);
}

// Only the path counts. The file is read whole at this point, so a missing or damaged one raises
// here and not during enumeration, and later changes to the file aren't seen.
Brv::CPtr<ILanguageProcessor> CEngine::OpenUserDictionary(
    int, const Brv::CUnicodeString&, const Brv::CUnicodeString&, const Brv::CUnicodeString& path)
{
    return new CDictionary(CDictionary::User, ReadDictionaryFile(path));
}

int CEngine::CreateDictionary(
    unsigned short language, IEnumWordForms* words, int kind, const Brv::CUnicodeString& path, void*, int form)
{
    CDictionaryContent content;
    content.Language = language;
    // The enumeration may have been used already; without this, the words before its position
    // would be lost.
    words->Reset();
    CWordForm word;
    // All words are gathered before anything is written. They keep their order, and duplicates
    // stay.
    while (words->GetNextWordForm(word)) {
        content.Words.Add(word);
    }
    WriteDictionaryFile(path, content);
    // The caller's form is given back for a Growing dictionary; for other kinds the result is 1,
    // whatever form was asked for.
    return kind == Growing ? form : 1;
}

const Brv::CClassRegistrar<CEngine> registrar(L"MorphologyEngine.5");

} // namespace
