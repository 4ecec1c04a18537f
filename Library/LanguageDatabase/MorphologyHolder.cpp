/*
 * Gives access to one shared morphology engine and opens or creates dictionaries through it. The
 * engine is made by the first call that needs it and kept until FreeMorphologyEngine; a call after
 * that makes another. User dictionaries are found by path and standard ones by language. A failure
 * to open or create mostly ends in a Require, but OpenUserDictionary hands on what the engine
 * returns.
 */
#include "LanguageDatabase/MorphologyHolder.h"

#include "LanguageDatabase/Messages.h"
#include "Languages/Languages.h"
#include "ObjectLibrary/FileSystem.h"
#include "ObjectLibrary/Memory.h"
#include "ObjectLibrary/MessageBox.h"

using Brv::CPtr;
using Brv::CUnicodeString;
using Morphology::CDictionaryLanguage;
using Morphology::IEngine;
using Morphology::ILanguageProcessor;

namespace {

constexpr const wchar_t* unitName = L"LanguageDatabase/MorphologyHolder";

// constinit makes it null before any code runs, so the first-use test works even during static
// initialization.
constinit CPtr<IEngine> engine;

// CreateDictionary takes its words from an enumeration; this one ends at once, which gives a
// dictionary without words.
class CNoWordForms : public Morphology::IEnumWordForms {
public:
    void Reset() override {}
    bool GetNextWordForm(Morphology::CWordForm&) override { return false; }
};

CDictionaryLanguage findStandardDictionary(unsigned short language)
{
    CDictionaryLanguage found;
    GetMorphologyEngine()->FindStandardDictionary(language, found);
    return found;
}

// For a file that must open by now: null is a failure here, not an answer.
CPtr<ILanguageProcessor> openExistingDictionary(const CUnicodeString& path)
{
    CPtr<ILanguageProcessor> dictionary = OpenUserDictionary(path);
    Brv::Require(dictionary.Ptr() != nullptr, unitName);
    return dictionary;
}

} // namespace

void InitMorphologyEngine()
{
}

void FreeMorphologyEngine()
{
    engine = nullptr;
}

IEngine* GetMorphologyEngine()
{
    if (engine.Ptr() == nullptr) {
        // The engine outlives any scratch manager in force at the moment.
        const Brv::CMemoryManagerSwitcher defaultManager(nullptr);
        engine = Brv::CreateObject<IEngine>(L"MorphologyEngine.5");
    }
    return engine;
}

CPtr<ILanguageProcessor> OpenUserDictionary(const CUnicodeString& path)
{
    return GetMorphologyEngine()->OpenUserDictionary(0, L"", L"", path);
}

void CreateEmptyUserDictionary(unsigned short language, const CUnicodeString& path)
{
    const CPtr<CNoWordForms> noWords(new CNoWordForms);
    const int form =
        GetMorphologyEngine()->CreateDictionary(language, noWords, IEngine::Growing, path, nullptr, IEngine::GrowingForm);
    // The engine reports the form it made; anything but the growing form counts as failure.
    Brv::Require(form == IEngine::GrowingForm, unitName);
}

CPtr<ILanguageProcessor> OpenUserDictionaryExt(const CUnicodeString& path, unsigned short language)
{
    if (!Brv::FileSystem::AccessFile(path, Brv::FileSystem::FileExists)) {
        CreateEmptyUserDictionary(language, path);
    }
    CPtr<ILanguageProcessor> dictionary = openExistingDictionary(path);
    CDictionaryLanguage found;
    dictionary->GetDictionaryLanguage(found);
    constexpr unsigned yesOrNo = 4;
    constexpr int yes = 6;
    // Where no user is asked the answer is no: nobody's words may go without a word.
    if (found.Language == language || Brv::MessageBoxW(MSG_EN_LANG_ID_MISMATCH, yesOrNo) != yes) {
        return dictionary;
    }
    // Lets go of the old dictionary before a new file is created at the same path.
    dictionary = nullptr;
    CreateEmptyUserDictionary(language, path);
    return openExistingDictionary(path);
}

bool CanCreateUserDictionary(unsigned short language)
{
    return Languages::IsValidId(language);
}

CPtr<ILanguageProcessor> OpenStandardDictionary(unsigned short language)
{
    const CDictionaryLanguage found = findStandardDictionary(language);
    Brv::Require(found.IsFound != 0, unitName);
    // Opens the language that was found, which may differ from the one asked for.
    return GetMorphologyEngine()->OpenStandardDictionary(found.Language);
}

unsigned short GetStandardDictionaryLangId(unsigned short language)
{
    return findStandardDictionary(language).Language;
}
