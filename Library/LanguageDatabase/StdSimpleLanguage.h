/*
 * Describes a language of the simple kind: its letters, its LANGID and at most one dictionary, on
 * top of the text language kept by the base class. Clients use it through the interface, while the
 * database's own code also uses the public methods that follow the overrides. The private part
 * sets the dictionary fields together and reads records of older layouts.
 */
#pragma once

#include "LanguageDatabase/IStdSimpleLanguage.h"
#include "LanguageDatabase/StdLanguage.h"

class CStdSimpleLanguage : public CStdLanguage, public IStdSimpleLanguage {
public:
    explicit CStdSimpleLanguage(CLanguageDatabase* database) : CStdLanguage(database, nullptr) {}

    // Changes go to a single base language, so a language with several, or with none, cannot be
    // edited.
    bool IsEditableLanguage() const override { return CStdLanguage::IsEditableLanguage() && BaseLanguages()->Count() == 1; }
    bool CanMakeEditableCorrectly() const override { return BaseLanguages()->Count() == 1; }
    TStdLanguageType GetType() const override { return SLT_Simple; }
    void InitializeFromPredefined(const IPredefinedLanguage* predefined) override;
    Brv::CPtr<ITextLanguage> CreateTextLanguage() const override;
    void Serialize(Brv::CArchive& archive) override;
    void MakeUserDictionariesUniq(const CStdLanguage& source) override;
    void AddUserDictionaryFiles(Brv::CObjectArray<CUserDictionaryFile>& files) const override;

    // The same letters as Letters gives, turned into a string.
    Brv::CUnicodeString GetLetterSet(TStdSimpleLanguageLetterSet set) const override { return Brv::UnicodeStr(Letters(set)); }
    void SetLetterSet(TStdSimpleLanguageLetterSet set, const Brv::CUnicodeString& letters) override;
    unsigned short GetLanguage() const override;
    void SetLanguage(unsigned short language) override;
    TStdDictionaryType GetDictionaryType() const override { return dictionaryType; }
    void SetNoDictionary() override;
    void SetPredefinedDictionary() override;
    void SetUserDefinedDictionary() override;
    Brv::CPtr<IEditableDictionary> GetUserDictionary() const override;
    Brv::CUnicodeString GetRegularExpression() const override;
    void SetRegularExpression(const Brv::CUnicodeString& expression) override;
    Brv::CPtr<IRegExpCheckingResult> CheckRegularExpression() const override;
    void SetNaturalLanguage(bool isNatural) override;
    bool IsNaturalLanguage() const override;
    // Valid only for a user-defined dictionary, because GetUserDictionary fails for the other
    // types.
    bool IsUserDictionaryEmpty() const override { return GetUserDictionary()->IsEmpty(); }

    // English, where no language can be told.
    static unsigned short DefaultLanguage();
    // The set as its characters. Those of the prefixes and suffixes stand in two places.
    Brv::CUnicodeSet Letters(TStdSimpleLanguageLetterSet set) const;
    // Empty without a user dictionary.
    Brv::CUnicodeString UserDictionaryFile() const { return NameOf(userDictionary); }
    // Fails without a user dictionary, where UserDictionaryFile gives an empty name.
    Brv::CUnicodeString GetUserDictionaryFileFullPath() const;
    // The file has got another name.
    void ChangeUserDictionaryFile(const Brv::CUnicodeString& name);
    // The LANGIDs of a predefined language's dictionaries, its own first.
    void FillPredefinedDictionaryIds(Brv::CArray<unsigned short>& ids) const;

private:
    // Decides which of the two fields below has a meaning; setDictionary changes the three
    // together.
    TStdDictionaryType dictionaryType = SDT_None;
    // Each is empty or null unless the dictionary is of its type.
    Brv::CUnicodeString regularExpression;
    Brv::CPtr<CUserDictionaryFile> userDictionary;

    void setDictionary(TStdDictionaryType type, const Brv::CUnicodeString& expression, CUserDictionaryFile* file);
    // Must get the old LANGID, since the letters to be taken out are found by it.
    void moveLetters(unsigned short oldLanguage, unsigned short newLanguage);
    // Serves predefined languages, whose base languages may differ in their LANGIDs.
    unsigned short findCommonLanguage() const;
    void linkDictionary(IDictionaryDescriptions* descriptions) const;
    // Reads what follows the base class's part in records up to version 4, and ends with
    // loadOldDictionary.
    void loadOldFields(Brv::CArchive& archive, int version);
    void loadOldDictionary(Brv::CArchive& archive, int version);
    // Raises the archive's error when the type is unknown or a user-defined dictionary has no
    // file.
    void checkDictionary(const Brv::CArchive& archive) const;
};
