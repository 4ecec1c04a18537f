// The languages that recognition takes. Class names "TextLanguage" and "BaseLanguage".
//
//   text language   name, sets of characters, text category
//     base languages              each with its name, LANGID, sets of characters and dictionaries
//     prohibiting dictionaries    their words are never recognized
//
// A text in one language has one base language; a text in several has one for each.
#pragma once

#include "BrevoObjects/UnicodeSet.h"
#include "Interfaces/IBinaryAttributes.h"
#include "Interfaces/Languages/DictionaryDescriptions.h"

enum TTextLanguageCharacterSet : int {
    TLC_InterwordPunctuators = 0,
    // A text in several languages keeps of it only what all of them have.
    TLC_Common = 1,
    TLC_Prefixes = 2,
    TLC_Suffixes = 3
};

enum TBaseLanguageCharacterSet : int {
    BLC_Alphabet = 0,
    BLC_Prefixes = 1,
    BLC_Suffixes = 2,
    BLC_IgnorableSymbols = 3,
    BLC_Set4 = 4,
    BLC_Set5 = 5
};

class IBaseLanguage : public IBinaryAttributes {
public:
    static constexpr unsigned NaturalLanguage = 0x1;
    static constexpr unsigned HasRegExpDictionary = 0x2;
    // Becomes ITextLanguage::RightToLeft of the text languages that are made of this one.
    static constexpr unsigned RightToLeft = 0x4;

    virtual Brv::CUnicodeString GetInternalName() const = 0;
    virtual void SetInternalName(const Brv::CUnicodeString& name) = 0;
    virtual Brv::CUnicodeSet GetLetterSet(TBaseLanguageCharacterSet set) const = 0;
    virtual void SetLetterSet(TBaseLanguageCharacterSet set, const Brv::CUnicodeSet& letters) = 0;
    virtual unsigned short GetLanguage() const = 0;
    virtual void SetLanguage(unsigned short language) = 0;
    // The list is part of this object and writable through the pointer.
    virtual IDictionaryDescriptions* Dictionaries() const = 0;
};

class IBaseLanguages : public IArray<IBaseLanguage> {
public:
    virtual void Add(IBaseLanguage* language) = 0;

private:
    virtual void unusedOperation() {}

public:
    virtual void DeleteAll() = 0;
};

class ITextLanguage : public IBinaryAttributes {
public:
    static constexpr unsigned RightToLeft = 0x8;

    virtual Brv::CUnicodeString GetInternalName() const = 0;
    virtual void SetInternalName(const Brv::CUnicodeString& name) = 0;
    virtual Brv::CUnicodeSet GetLetterSet(TTextLanguageCharacterSet set) const = 0;
    virtual void SetLetterSet(TTextLanguageCharacterSet set, const Brv::CUnicodeSet& letters) = 0;
    // Both lists are parts of this object and writable through the pointers.
    virtual IBaseLanguages* BaseLanguages() const = 0;
    virtual IDictionaryDescriptions* ProhibitingDictionaries() const = 0;
    // 0 is none.
    virtual int GetTextCategory() const = 0;
    virtual void SetTextCategory(int category) = 0;
};
