// The language database.
//
//   state       folder   file     content
//   detached    empty    closed   can change, and is never saved
//   read-only   set      closed
//   editing     set      open     can change; the open file keeps other writers out
//
// Whatever takes the place of the whole content, as loading does, makes it aside first: sinks see
// the old content, then the new one, and a failure leaves the old one.
#pragma once

#include "BrevoObjects/HashTable.h"
#include "BrevoObjects/Map.h"
#include "Interfaces/GenericNotifySource.h"
#include "Interfaces/OwnerLink.h"
#include "Interfaces/PropertySetImpl.h"
#include "LanguageDatabase/EditableDictionaries.h"
#include "LanguageDatabase/ILanguageDatabase.h"
#include "LanguageDatabase/LanguagesCache.h"
#include "LanguageDatabase/NewUserDictionaryGenerator.h"
#include "LanguageDatabase/StdLanguages.h"
#include "Mosswick/MessageDigests.h"
#include "ObjectLibrary/File.h"

#include <memory>
#include <optional>

inline constexpr const wchar_t* DATABASE_FILE_NAME = L"textlang.dat";

class CRegExpCompiler;
class CStdSimpleLanguage;

class CLanguageDatabase : public ILanguageDatabase, public CGenericNotifySourceImpl, public CPropertySetImpl {
public:
    // Detached, with the predefined languages.
    CLanguageDatabase();
    ~CLanguageDatabase() override;

    IStdLanguages* Languages() override { return languages; }
    Brv::CPtr<IStdLanguage> CreateGroupEditableLanguage() override;
    Brv::CPtr<ITextLanguage> CreateTextLanguage(
        const Brv::CArray<Brv::CUnicodeString>& names, bool addAdditionalCharacters) const override;
    bool IsAdditionalCharactersAllowed(const Brv::CArray<Brv::CUnicodeString>& names) override;
    void ParseTextLanguageName(const Brv::CUnicodeString& name, Brv::CArray<Brv::CUnicodeString>& names) const override;
    bool IsDictionarySupported(unsigned short language, TStdDictionaryType type) const override;
    IEditableDictionaries* EditableDictionaries() const override { return editableDictionaries; }
    void GetDictionaries(const Brv::CUnicodeString& internalName,
        Brv::CArray<Brv::CPtr<Morphology::ILanguageProcessor>>& dictionaries) const override;
    void GetDatabaseFilesInFolder(const Brv::CUnicodeString& folder, Brv::CArray<Brv::CUnicodeString>& files) const override;
    void LoadDatabase(const Brv::CUnicodeString& newFolder) override;
    Brv::CUnicodeString GetDatabaseFolder() const override { return folder; }
    bool IsReadOnly() const override { return !folder.IsEmpty() && !databaseFile.IsOpen(); }
    bool SetWordCustomDictionary(const Brv::CUnicodeString& wordListFile) const override;
    void SerializeToStream(Brv::CArchive& archive) override;
    void AddAllDatabaseFiles(Brv::CArray<Brv::CUnicodeString>& files) const override;
    void DeleteAll() override;
    Brv::CUnicodeString GetDictionaryPathName(const Brv::CUnicodeString& fileName) const override;
    void BeginEditDatabase() override;
    void EndEditDatabase() override;
    void DetachDatabase() override;

    // The content of textlang.dat; a loading archive replaces all languages.
    void Serialize(Brv::CArchive& archive) override;

    COwnerLink<CLanguageDatabase> Link() const { return anchor.Link(); }
    const CStdLanguages& StdLanguages() const { return *languages; }
    // Not yet in the collection.
    Brv::CPtr<CStdLanguage> NewLanguage(TStdLanguageType type);
    // Stand around every change of the content.
    void BeforeChange();
    void AfterChange();
    void IncrementEditableLanguagesCount() { editableLanguagesCount++; }
    void DecrementEditableLanguagesCount();

    // For the languages that make up text languages.
    Brv::CPtr<ITextLanguage> CreateSimpleTextLanguage(const Brv::CUnicodeString& internalName) const;
    // The category of all that have one, or 0 when they differ.
    static int GetCommonTextCategory(const Brv::CArray<Brv::CPtr<const ITextLanguage>>& textLanguages);
    // Adds a copy, and lets it decide the direction of the text.
    static void AddBaseLanguage(ITextLanguage* textLanguage, const IBaseLanguage* baseLanguage);

    // For the dictionaries of languages.
    Brv::CPtr<CUserDictionaryFile> CreateNewUserDictionary(unsigned short language);
    // The source may lie in any folder; of a missing one the copy is empty.
    Brv::CPtr<CUserDictionaryFile> MakeUserDictionaryCopy(const CUserDictionaryFile& source, unsigned short language);
    // The file that a stored language names, whether it is there or not.
    Brv::CPtr<CUserDictionaryFile> FindDictionaryFile(const Brv::CUnicodeString& name) const;
    Brv::CUnicodeString PrecompileRegularExpression(const Brv::CUnicodeString& expression, unsigned short language) const;
    Brv::CPtr<IRegExpCheckingResult> CheckRegularExpression(const Brv::CUnicodeString& expression, unsigned short language,
        const Brv::CArray<Brv::CUnicodeString>& excluded) const;

private:
    // Everything that depends on the folder.
    struct CContent {
        Brv::CUnicodeString Folder;
        CPropertySetImpl Properties;
        // Without them the client's own stay.
        bool HasProperties = true;
        CStdLanguages::TLanguages Languages;
        CEditableDictionaries::TDictionaries EditableDictionaries;
        Brv::CMap<Brv::CUnicodeString, bool> PredefinedVisibility;
        Brv::CHashTable<unsigned short> StandardDictionaries;
    };

    Brv::CUnicodeString folder;
    Brv::CPtr<CStdLanguages> languages;
    const Brv::CPtr<CEditableDictionaries> editableDictionaries{ new CEditableDictionaries };
    // Whether users see a predefined language, by its internal name; languages that the engine has
    // no longer stay in it.
    Brv::CMap<Brv::CUnicodeString, bool> predefinedVisibility;
    // The languages of the standard dictionaries that predefined languages use.
    Brv::CHashTable<unsigned short> standardDictionaries;
    int editableLanguagesCount = 0;
    mutable CLanguagesCache languagesCache;
    // From the first new dictionary to the end of editing.
    std::unique_ptr<CNewUserDictionaryGenerator> newUserDictionaryGenerator;
    // Those made here, by their paths, until nobody else holds them at the end of editing: meanwhile
    // stored languages that name them may be loaded again.
    Brv::CMap<Brv::CUnicodeString, Brv::CPtr<CUserDictionaryFile>> newDictionaries;
    Brv::CFile databaseFile;
    // Of the file as it was when the languages here were the same. None while they have edits that
    // could not be saved.
    std::optional<CMd5Digest> savedFile;
    // The full path of the words that all languages get; empty when there are none.
    mutable Brv::CUnicodeString wordCustomDictionary;
    // Clients may hold languages longer than the database.
    const COwnerAnchor<CLanguageDatabase> anchor{ this };

    void swapContent(CContent& other) noexcept;
    // The content that `load` makes of the predefined languages. This database stays as it is.
    template<class TLoad>
    void makeContent(CContent& content, const Brv::CUnicodeString& contentFolder, TLoad load);
    void showContent(CContent& content);
    void initialize();

    template<class TAction>
    void lockFile(TAction action);
    void openFile(const Brv::CUnicodeString& fileFolder, unsigned flags);
    void abandonFile();
    CMd5Digest digestOfFile();
    void loadFile();
    void takeOverEdits();
    void store(Brv::CArchive& archive);
    void load(Brv::CArchive& archive);
    void storeToStream(Brv::CArchive& archive);
    void loadFromStream(Brv::CArchive& archive);
    void loadCarriedFile(Brv::CArchive& archive);
    void changeDictionaryFileName(const Brv::CUnicodeString& oldName, const Brv::CUnicodeString& newName);
    // Those that languages use, as often as they do.
    Brv::CObjectArray<CUserDictionaryFile> userDictionaries() const;
    void removeUnusedDictionaries();

    Brv::CPtr<ITextLanguage> createTextLanguage(const Brv::CUnicodeString& name) const;
    Brv::CPtr<ITextLanguage> createCompoundTextLanguage(const Brv::CArray<Brv::CUnicodeString>& names) const;
    void sortAndCheck(Brv::CArray<Brv::CUnicodeString>& names) const;

    void initializeStandardDictionaries();
    bool hasStandardDictionary(unsigned short language) const;
    CNewUserDictionaryGenerator& getNewUserDictionaryGenerator();
    template<class TMake>
    Brv::CPtr<CUserDictionaryFile> addNewDictionary(TMake make);
    void initializeDictionaries(CRegExpCompiler& compiler, const Brv::CArray<Brv::CUnicodeString>& excluded) const;
    void linkWithWordCustomDictionary(ITextLanguage* textLanguage) const;
};
