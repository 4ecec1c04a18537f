// What simple and group languages have in common.
//
//   predefined language   an engine's text language; it is only shown
//   user language         a text language of its own, which holds its name, letters and base languages
#pragma once

#include "Interfaces/Languages/PredefinedLanguages.h"
#include "Interfaces/OwnerLink.h"
#include "Interfaces/PropertySetImpl.h"
#include "LanguageDatabase/IStdLanguage.h"
#include "LanguageDatabase/UserDictionaryFile.h"

class CLanguageDatabase;

class CStdLanguage : public IStdLanguage, public CPropertySetImpl {
public:
    // Begins the internal name of a user language.
    static constexpr wchar_t UserNameMark = L'@';

    CStdLanguage(CLanguageDatabase* database, ITextLanguage* textLanguage);
    ~CStdLanguage() override;

    void ChangeAttributes(unsigned mask, unsigned values) override;
    Brv::CUnicodeString InternalName() const override;
    Brv::CUnicodeString ExternalName() const override;
    void SetExternalName(const Brv::CUnicodeString& name) override;
    ILanguageDatabase* LanguageDatabase() const override;
    bool CanMakeEditableCorrectly() const override { return true; }
    Brv::CPtr<IStdLanguage> CreateEditableUserCopy() override;
    bool IsEditableLanguage() const override { return isEditable && textLanguage.Ptr() != nullptr; }
    TStdLanguageCategory GetLanguageCategory() const override;
    TStdTextDirection GetTextDirection() const override;
    void SetTextDirection(TStdTextDirection direction) override;
    unsigned short GetProhibitingGrammarsLanguage() const override { return prohibitingGrammarsLanguage; }
    void SetProhibitingGrammarsLanguage(unsigned short language) override;
    Brv::CPtr<IEditableDictionary> GetProhibitingDictionary() const override;
    void SetUseProhibitingDictionary(bool isUsed) override;
    Brv::CUnicodeString GetProhibitingRegularExpression() const override { return prohibitingRegularExpression; }
    void SetProhibitingRegularExpression(const Brv::CUnicodeString& expression) override;
    Brv::CPtr<IRegExpCheckingResult> CheckProhibitingRegularExpression() const override;
    Brv::CUnicodeString GetRecognitionLetters() const override;
    bool IsProhibitingDictionaryEmpty() const override;
    Brv::CUnicodeString GetProhibitingDictionaryFile() const override { return NameOf(prohibitingDictionary); }

    virtual TStdLanguageType GetType() const = 0;
    // Makes this a predefined language.
    virtual void InitializeFromPredefined(const IPredefinedLanguage* predefined);
    // What recognition takes; a new object, with the prohibited words linked to it.
    virtual Brv::CPtr<ITextLanguage> CreateTextLanguage() const;
    // The record of the derived class contains this one.
    void Serialize(Brv::CArchive& archive) override;
    // Takes copies of the dictionaries of `source`, which it is a copy of, in place of its own. After
    // a failure it has only those that are made.
    virtual void MakeUserDictionariesUniq(const CStdLanguage& source);
    // Appends its dictionary files.
    virtual void AddUserDictionaryFiles(Brv::CObjectArray<CUserDictionaryFile>& files) const;

    // The database; without it an internal error.
    CLanguageDatabase& Database() const { return *database.Get({ L"LanguageDatabase/StdLanguage", 2 }); }
    void MakeNonEditable();
    // Without a word to anybody, as while languages are loaded.
    void SetVisible(bool isVisible) { IBinaryAttributes::ChangeAttributes(Visible, isVisible ? Visible : 0); }
    // A language of `target`, with all its dictionaries.
    Brv::CPtr<CStdLanguage> DuplicateLanguageWithDictionaries(CLanguageDatabase& target) const;
    // The file has got another name.
    void ChangeProhibitingDictionaryFile(const Brv::CUnicodeString& name);

    // The language's own text language, or that of the predefined language.
    const ITextLanguage* TextLanguage() const;
    IBaseLanguages* BaseLanguages() const { return TextLanguage()->BaseLanguages(); }
    Brv::CUnicodeString GetTextLetterSet(TTextLanguageCharacterSet set) const;

    // Names without the characters that have a meaning in names of languages.
    static Brv::CUnicodeString CoverSpecialCharacters(const Brv::CUnicodeString& text);
    static Brv::CUnicodeString UncoverSpecialCharacters(const Brv::CUnicodeString& text);
    // Empty without a file.
    static Brv::CUnicodeString NameOf(const CUserDictionaryFile* file) { return file != nullptr ? file->Name() : L""; }
    // What a user makes of an internal name, whether there is such a language or not.
    static Brv::CUnicodeString GetMostAccurateExternalName(const Brv::CUnicodeString& internalName);

protected:
    // The fields in the layout of this version, without a version of their own.
    void Serialize(Brv::CArchive& archive, int version);
    // The number by which old records know a language.
    static short readOldLanguageNumber(Brv::CArchive& archive, int version);
    // Null for an empty name. Any other must stay in the database's folder.
    Brv::CPtr<CUserDictionaryFile> readDictionaryFile(Brv::CArchive& archive) const;

    void requireEditable() const;
    void setTextLetterSet(TTextLanguageCharacterSet set, const Brv::CUnicodeString& letters);
    // The only base language of the own text language.
    IBaseLanguage* baseLanguage() const;
    void exchangeTextLanguage(Brv::CPtr<ITextLanguage>& other) noexcept { textLanguage.Swap(other); }

private:
    const COwnerLink<CLanguageDatabase> database;
    // One of these two is set as soon as the language is set up.
    const IPredefinedLanguage* predefinedLanguage = nullptr;
    Brv::CPtr<ITextLanguage> textLanguage;
    bool isEditable = true;

    unsigned short prohibitingGrammarsLanguage;
    // Null when there is none.
    Brv::CPtr<CUserDictionaryFile> prohibitingDictionary;
    Brv::CUnicodeString prohibitingRegularExpression;

    void store(Brv::CArchive& archive);
    void loadOldUserLanguage(Brv::CArchive& archive, int version);
    void loadLanguageSource(Brv::CArchive& archive, int version);
    Brv::CPtr<CStdLanguage> copyRecord(CLanguageDatabase& target) const;
    void takeDictionaries(const CStdLanguage& source);
};

// The dictionaries of a language that is being made: unless it is kept, they go with the scope.
class CNewDictionaries {
public:
    explicit CNewDictionaries(const CStdLanguage& language) : language(&language) {}
    CNewDictionaries(const CNewDictionaries&) = delete;
    CNewDictionaries& operator=(const CNewDictionaries&) = delete;
    ~CNewDictionaries();

    void Keep() { language = nullptr; }

private:
    const CStdLanguage* language;
};
