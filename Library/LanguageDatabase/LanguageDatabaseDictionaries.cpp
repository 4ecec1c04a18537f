// The dictionaries behind the languages of a database.

#include "LanguageDatabase/EnumCustomDictionaryWords.h"
#include "LanguageDatabase/LanguageDatabase.h"
#include "LanguageDatabase/Messages.h"
#include "LanguageDatabase/MorphologyHolder.h"
#include "LanguageDatabase/RegExpCompiler.h"
#include "LanguageDatabase/StdSimpleLanguage.h"
#include "ObjectLibrary/FileSystem.h"
#include "ObjectLibrary/TempFile.h"

#include <algorithm>
#include <memory>

using Brv::CArray;
using Brv::CPtr;
using Brv::CUnicodeString;
using Morphology::ILanguageProcessor;
namespace FileSystem = Brv::FileSystem;

namespace {

constexpr Brv::CErrorUnit unitName(L"LanguageDatabase/LanguageDatabaseImpl", 2);

bool exists(const CUnicodeString& path)
{
    return FileSystem::AccessFile(path, FileSystem::FileExists);
}

// Compiles a word list into a dictionary and gives its path, or an empty text when the engine refuses.
CUnicodeString buildWordDictionary(const CUnicodeString& wordListFile)
{
    const CPtr<CEnumCustomDictionaryWords> words(new CEnumCustomDictionaryWords(wordListFile));
    const CUnicodeString path = Brv::TempFile::New(L"msword.qlx", L"tmp");
    // Stays false when the engine answers 0. Refusal and exception both have to remove the file,
    // as nobody else learns its path.
    bool isBuilt = false;
    try {
        // An engine of its own: it keeps nothing of a list that may be large.
        isBuilt = Brv::CreateObject<Morphology::IEngine>(L"MorphologyEngine.5")
                      ->CreateDictionary(words->Language(), words, 0, path, nullptr, 0)
            != 0;
    } catch (...) {
        FileSystem::RemoveIgnoreErrors(path);
        throw;
    }
    if (!isBuilt) {
        FileSystem::RemoveIgnoreErrors(path);
        return CUnicodeString();
    }
    // The caller owns the file from here; SetWordCustomDictionary removes it when the next list is
    // set.
    return path;
}

// Adds what the type of the language asks for: one user dictionary, or the standard ones. A
// language with no dictionary or with a regular expression adds nothing.
void addDictionaries(const CStdSimpleLanguage& language, CArray<CPtr<ILanguageProcessor>>& dictionaries)
{
    if (language.GetDictionaryType() == SDT_UserDefined) {
        dictionaries.Add(OpenUserDictionaryExt(language.GetUserDictionaryFileFullPath(), language.GetLanguage()));
        return;
    }
    if (language.GetDictionaryType() != SDT_Predefined) {
        return;
    }
    CArray<unsigned short> ids;
    // A predefined language lists its dictionaries itself and may have several. A user language
    // has only its LANGID, which leads to one standard dictionary, or to none when the id is 0.
    if (language.GetLanguageCategory() != SLC_User) {
        language.FillPredefinedDictionaryIds(ids);
    } else if (const unsigned short id = GetStandardDictionaryLangId(language.GetLanguage()); id != 0) {
        ids.Add(id);
    }
    for (const unsigned short id : ids) {
        dictionaries.Add(OpenStandardDictionary(id));
    }
}

} // namespace

// Called by initialize() while the collection holds predefined languages only, so user languages
// have no part in what counts as supported.
void CLanguageDatabase::initializeStandardDictionaries()
{
    for (const CPtr<CStdLanguage>& language : languages->All()) {
        const auto* const simpleLanguage = dynamic_cast<const CStdSimpleLanguage*>(language.Ptr());
        // Groups fail the cast and are passed over; their members are in the collection
        // themselves.
        if (simpleLanguage == nullptr || simpleLanguage->GetDictionaryType() != SDT_Predefined) {
            continue;
        }
        CArray<unsigned short> ids;
        simpleLanguage->FillPredefinedDictionaryIds(ids);
        for (const unsigned short id : ids) {
            // Stored under the mapped id, by which hasStandardDictionary looks it up. Both places
            // must use the same mapping.
            standardDictionaries.Set(GetStandardDictionaryLangId(id));
        }
    }
}

bool CLanguageDatabase::hasStandardDictionary(unsigned short language) const
{
    const unsigned short id = GetStandardDictionaryLangId(language);
    // 0 means that the language has no standard dictionary at all, so the table isn't asked.
    return id != 0 && standardDictionaries.GetPosition(id) != Brv::NotFound;
}

bool CLanguageDatabase::IsDictionarySupported(unsigned short language, TStdDictionaryType type) const
{
    switch (type) {
        case SDT_None:
        case SDT_RegularExpression:
            return true;
        case SDT_Predefined:
            return hasStandardDictionary(language);
        case SDT_UserDefined:
            return CanCreateUserDictionary(language);
    }
    // Each enumerator returns above; only a number outside the enumeration comes here.
    Brv::InternalError(unitName);
}

void CLanguageDatabase::GetDictionaries(const CUnicodeString& internalName, CArray<CPtr<ILanguageProcessor>>& dictionaries) const
{
    // First of all, so that a group or an unknown name gives an empty array and not what the
    // caller had in it.
    dictionaries.DeleteAll();
    const CStdSimpleLanguage* const language = languages->FindSimpleLanguage(internalName);
    if (language == nullptr) {
        return;
    }
    addDictionaries(*language, dictionaries);
    // The file is a temporary one and may have gone since it was built; then the language has only
    // its own dictionaries.
    if (!wordCustomDictionary.IsEmpty() && exists(wordCustomDictionary)) {
        const CPtr<ILanguageProcessor> words = OpenUserDictionary(wordCustomDictionary);
        Brv::Require(words.Ptr() != nullptr, unitName);
        dictionaries.Add(words);
    }
}

CUnicodeString CLanguageDatabase::GetDictionaryPathName(const CUnicodeString& fileName) const
{
    // A detached database has no folder and therefore no paths, so FindDictionaryFile asks for the
    // folder before it calls this.
    Brv::Require(!folder.IsEmpty() && FileSystem::IsPlainName(fileName), unitName);
    return FileSystem::MergePath(folder, fileName);
}

CNewUserDictionaryGenerator& CLanguageDatabase::getNewUserDictionaryGenerator()
{
    // A folder is needed to put the dictionaries in, and with a folder only an open file makes the
    // database writable.
    Brv::Require(!IsReadOnly() && !folder.IsEmpty(), unitName);
    if (newUserDictionaryGenerator == nullptr) {
        // Filled as a local object and stored at the end: if collecting the names fails, the
        // member stays null and the next call starts again.
        auto generator = std::make_unique<CNewUserDictionaryGenerator>(folder);
        CArray<CUnicodeString> names;
        FileSystem::GetFilesInDir(folder, USER_DIC_MASK, names);
        // A language may name a file that isn't on the disk. Its name is taken all the same, or a
        // new dictionary would become the words of that language.
        for (const CPtr<CUserDictionaryFile>& file : userDictionaries()) {
            names.Add(file->Name());
        }
        // Dictionaries made here are held even when no language in the collection uses them, as
        // with a copy that is still being edited.
        for (int i = newDictionaries.GetFirstPosition(); i != Brv::NotFound; i = newDictionaries.GetNextPosition(i)) {
            names.Add(newDictionaries.GetValue(i)->Name());
        }
        generator->SetExistingDictionaries(names);
        newUserDictionaryGenerator = std::move(generator);
    }
    return *newUserDictionaryGenerator;
}

// What can't be made leaves nothing on the disk.
template<class TMake>
CPtr<CUserDictionaryFile> CLanguageDatabase::addNewDictionary(TMake make)
{
    const CUnicodeString name = getNewUserDictionaryGenerator().CreateNewDictionaryName();
    // Made before the file is written and marked as new, so that there is an owner for the file if
    // `make` throws halfway.
    CPtr<CUserDictionaryFile> file(new CUserDictionaryFile(name, GetDictionaryPathName(name), CUserDictionaryFile::New));
    make(file->Path());
    // Registered only when the file is complete. FindDictionaryFile finds it under the same path.
    newDictionaries.Set(file->Path(), file);
    return file;
}

CPtr<CUserDictionaryFile> CLanguageDatabase::CreateNewUserDictionary(unsigned short language)
{
    return addNewDictionary([&](const CUnicodeString& path) { CreateEmptyUserDictionary(language, path); });
}

CPtr<CUserDictionaryFile> CLanguageDatabase::MakeUserDictionaryCopy(const CUserDictionaryFile& source, unsigned short language)
{
    // The language counts only here, where there is nothing to copy; otherwise the file is copied
    // as it is.
    if (!exists(source.Path())) {
        return CreateNewUserDictionary(language);
    }
    return addNewDictionary([&](const CUnicodeString& path) { FileSystem::Copy(source.Path(), path); });
}

CPtr<CUserDictionaryFile> CLanguageDatabase::FindDictionaryFile(const CUnicodeString& name) const
{
    // In a detached database the path stays empty. The keys of newDictionaries are full paths, so
    // the lookup then finds nothing and the result has a name but no place.
    const CUnicodeString path = folder.IsEmpty() ? CUnicodeString() : GetDictionaryPathName(name);
    CPtr<CUserDictionaryFile> file;
    // A file made here must keep its one object, which knows whether the file is new; loadFile
    // calls Keep() on it through the languages. A file from elsewhere counts as kept from the
    // start.
    if (!newDictionaries.Lookup(path, file)) {
        file = new CUserDictionaryFile(name, path, CUserDictionaryFile::Kept);
    }
    return file;
}

// Tells the compiler which names an expression may refer to. Users write external names, while
// `excluded` holds internal ones.
void CLanguageDatabase::initializeDictionaries(CRegExpCompiler& compiler, const CArray<CUnicodeString>& excluded) const
{
    for (const CPtr<CStdLanguage>& language : languages->All()) {
        const auto* const simpleLanguage = dynamic_cast<const CStdSimpleLanguage*>(language.Ptr());
        // Only simple languages with a user dictionary can be referred to; all others are entered
        // as bad references below.
        const bool hasDictionary = simpleLanguage != nullptr && simpleLanguage->GetDictionaryType() == SDT_UserDefined
            && std::find(excluded.begin(), excluded.end(), language->InternalName()) == excluded.end();
        const CUnicodeString name = language->ExternalName();
        // A language may have no name yet, and two in an old file the same: no expression can mean them.
        if (hasDictionary && !name.IsEmpty() && !compiler.HasDictionaryReference(name)) {
            compiler.AddDictionaryReference(name, simpleLanguage->GetUserDictionaryFileFullPath());
        } else {
            // Of two languages with a user dictionary that are both called "Terms", the first is
            // added above, and the second finds the name taken and comes here.
            compiler.AddBadDictionaryReference(name);
        }
    }
}

CUnicodeString CLanguageDatabase::PrecompileRegularExpression(const CUnicodeString& expression, unsigned short language) const
{
    CRegExpCompiler compiler;
    // Nothing is excluded, so each named language with a user dictionary can be used.
    initializeDictionaries(compiler, CArray<CUnicodeString>());
    compiler.Compile(expression, language);
    const CPtr<IRegExpCheckingResult> result = compiler.GetCheckingResult();
    // Has to stand before the compiled expression is fetched. The description of the error may be
    // asked for only when the expression is invalid.
    if (!result->IsExpressionValid()) {
        Brv::GenerateCheck(ERR_EN_CANT_COMPILE_REGULAR_EXPRESSION, result->GetErrorDescription(), L"", L"");
    }
    return compiler.GetCompiledExpression();
}

CPtr<IRegExpCheckingResult> CLanguageDatabase::CheckRegularExpression(
    const CUnicodeString& expression, unsigned short language, const CArray<CUnicodeString>& excluded) const
{
    CRegExpCompiler compiler;
    // Unlike PrecompileRegularExpression this hands an error to the caller as a result. References
    // to the languages in `excluded` count as bad ones.
    initializeDictionaries(compiler, excluded);
    compiler.Compile(expression, language);
    return compiler.GetCheckingResult();
}

bool CLanguageDatabase::SetWordCustomDictionary(const CUnicodeString& wordListFile) const
{
    // Text languages in the cache may still be linked with the old word dictionary.
    languagesCache.Reset();
    if (!wordCustomDictionary.IsEmpty()) {
        FileSystem::RemoveIgnoreErrors(wordCustomDictionary);
        // Cleared before the new one is built: if that throws, no path to the removed file is
        // left.
        wordCustomDictionary = CUnicodeString();
    }
    // An empty or missing list only takes the old words away, and the result is false.
    if (!wordListFile.IsEmpty() && exists(wordListFile)) {
        wordCustomDictionary = buildWordDictionary(wordListFile);
    }
    return !wordCustomDictionary.IsEmpty();
}

// Beside the first standard dictionary of each base language that has one.
void CLanguageDatabase::linkWithWordCustomDictionary(ITextLanguage* textLanguage) const
{
    constexpr int weight = 20;
    IBaseLanguages* const baseLanguages = textLanguage->BaseLanguages();
    for (int i = 0; i < baseLanguages->Count(); i++) {
        IDictionaryDescriptions* const descriptions = baseLanguages->Item(i)->Dictionaries();
        for (int k = 0; k < descriptions->Count(); k++) {
            if (descriptions->Item(k)->Kind() == DDK_Standard) {
                const CPtr<IUserDictionaryDescription> words =
                    Brv::CreateObject<IUserDictionaryDescription>(L"Recognizer.UserDictionaryDescription");
                words->SetPath(wordCustomDictionary);
                words->SetWeight(weight);
                descriptions->Add(words);
                // One link is enough for a base language. With a user dictionary and then two
                // standard ones, k = 0 is passed over, k = 1 adds the words and k = 2 is never
                // looked at. Without the break the second standard one would add the same words
                // again.
                break;
            }
        }
    }
}
