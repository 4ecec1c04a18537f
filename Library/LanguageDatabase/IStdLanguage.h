// A language of the language database.
//
// Predefined languages come with the engine. User languages are made by clients: an editable copy
// of any language, changed through its setters, becomes part of the database when the collection
// takes a copy of it (IStdLanguages.h). Languages in the collection can't be edited.
//
// Each language has a name for users and an internal one, by which the database and groups know it.
// The internal name of a user language begins with '@'.
#pragma once

#include "Interfaces/IBinaryAttributes.h"
#include "LanguageDatabase/IEditableDictionaries.h"
#include "LanguageDatabase/IRegExpCheckingResult.h"

class ILanguageDatabase;

enum TStdLanguageType : int {
    SLT_Simple = 0,
    SLT_Group = 1
};

// The others are the categories of predefined languages, one above the engine's own numbers.
enum TStdLanguageCategory : int {
    SLC_User = 0,
    SLC_FirstPredefined = 1,
    SLC_LastPredefined = 5
};

enum TStdTextDirection : int {
    STD_LeftToRight = 0,
    STD_RightToLeft = 1
};

// The one attribute can be changed in the collection too, while the database is edited.
class IStdLanguage : public IBinaryAttributes {
public:
    static constexpr unsigned Visible = 0x1;

    virtual Brv::CUnicodeString InternalName() const = 0;
    virtual Brv::CUnicodeString ExternalName() const = 0;
    virtual void SetExternalName(const Brv::CUnicodeString& name) = 0;
    virtual ILanguageDatabase* LanguageDatabase() const = 0;

    // Whether an editable copy can be changed. Where this is false, the copy refuses every change but its visibility.
    virtual bool CanMakeEditableCorrectly() const = 0;
    // Without a name yet, and with dictionaries of its own, which stay as long as the copy does.
    virtual Brv::CPtr<IStdLanguage> CreateEditableUserCopy() = 0;
    virtual bool IsEditableLanguage() const = 0;
    virtual TStdLanguageCategory GetLanguageCategory() const = 0;
    virtual TStdTextDirection GetTextDirection() const = 0;
    virtual void SetTextDirection(TStdTextDirection direction) = 0;

    // Words that recognition must not give: those of a dictionary, and those that a regular
    // expression matches. Another language takes the dictionary away.
    virtual unsigned short GetProhibitingGrammarsLanguage() const = 0;
    virtual void SetProhibitingGrammarsLanguage(unsigned short language) = 0;
    virtual Brv::CPtr<IEditableDictionary> GetProhibitingDictionary() const = 0;
    virtual void SetUseProhibitingDictionary(bool isUsed) = 0;
    virtual Brv::CUnicodeString GetProhibitingRegularExpression() const = 0;
    virtual void SetProhibitingRegularExpression(const Brv::CUnicodeString& expression) = 0;
    virtual Brv::CPtr<IRegExpCheckingResult> CheckProhibitingRegularExpression() const = 0;

    virtual Brv::CUnicodeString GetRecognitionLetters() const = 0;
    virtual bool IsProhibitingDictionaryEmpty() const = 0;
    // The name of a file in the database's folder; empty without a prohibiting dictionary.
    virtual Brv::CUnicodeString GetProhibitingDictionaryFile() const = 0;
};
