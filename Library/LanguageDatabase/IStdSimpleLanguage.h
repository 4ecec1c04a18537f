// A language of its own: letters, a LANGID and one dictionary. Every simple IStdLanguage is one of
// these too; their attribute words are two.
//
// Words come into a language's own dictionary while the database is edited (ILanguageDatabase.h), when
// the collection has the language: it has taken a copy, with a dictionary file of its own.
//
//   simple->SetLanguage(language);          first: another LANGID later means a new, empty dictionary
//   simple->SetUserDefinedDictionary();
//   const int index = database->Languages()->Add(copy);      or Replace
//   names.Add(database->Languages()->Item(index)->InternalName());
//   const Brv::CPtr<ITextLanguage> text = database->CreateTextLanguage(names, false);
//   IDictionaryDescription* description = text->BaseLanguages()->Item(0)->Dictionaries()->Item(0);
//   path = dynamic_cast<IUserDictionaryDescription*>(description)->GetPath();
//   engine->CreateDictionary(language, words, 0, path, nullptr, 0);      all words, old ones too
//   database->EndEditDatabase();
//
// `copy` comes from CreateEditableUserCopy, and `simple` is the same object. `engine` and `words` are
// those of Interfaces/Morphology/Engine.h.
//
// To change the words of a saved language, Replace it by a new copy of it, then write the words as above:
// the old ones stay until the database is saved. Not by the copy that it was once made of: that one never
// got the words, and they would be lost.
#pragma once

#include "LanguageDatabase/IStdLanguage.h"

enum TStdDictionaryType : int {
    SDT_None = 0,
    // The engine's dictionary of the LANGID.
    SDT_Predefined = 1,
    SDT_UserDefined = 2,
    SDT_RegularExpression = 3
};

// The first five follow the LANGID when it changes; what a user added to them stays.
enum TStdSimpleLanguageLetterSet : int {
    SLS_Alphabet = 0,
    SLS_Prefixes = 1,
    SLS_Suffixes = 2,
    SLS_IgnorableSymbols = 3,
    SLS_InterwordPunctuators = 4,
    SLS_BaseSet4 = 5,
    SLS_BaseSet5 = 6,
    // A group keeps of it only what all its members have.
    SLS_Common = 7
};

class IStdSimpleLanguage : public IBinaryAttributes {
public:
    virtual Brv::CUnicodeString GetLetterSet(TStdSimpleLanguageLetterSet set) const = 0;
    virtual void SetLetterSet(TStdSimpleLanguageLetterSet set, const Brv::CUnicodeString& letters) = 0;
    virtual unsigned short GetLanguage() const = 0;
    // A user dictionary is replaced by an empty one of the new language.
    virtual void SetLanguage(unsigned short language) = 0;

    // What asks for a user dictionary or a regular expression below needs a language that has one.
    virtual TStdDictionaryType GetDictionaryType() const = 0;
    virtual void SetNoDictionary() = 0;
    virtual void SetPredefinedDictionary() = 0;
    // Not in a detached database.
    virtual void SetUserDefinedDictionary() = 0;
    virtual Brv::CPtr<IEditableDictionary> GetUserDictionary() const = 0;
    virtual Brv::CUnicodeString GetRegularExpression() const = 0;
    // The expression is checked when the language is used, or by the next operation.
    virtual void SetRegularExpression(const Brv::CUnicodeString& expression) = 0;
    virtual Brv::CPtr<IRegExpCheckingResult> CheckRegularExpression() const = 0;

    virtual void SetNaturalLanguage(bool isNatural) = 0;
    virtual bool IsNaturalLanguage() const = 0;
    virtual bool IsUserDictionaryEmpty() const = 0;
};
