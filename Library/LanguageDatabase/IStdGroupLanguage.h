// Several simple languages under one name. Every group IStdLanguage is one of these too; their
// attribute words are two.
#pragma once

#include "LanguageDatabase/IStdLanguage.h"

// The first two follow the members as long as nobody sets them: to all punctuators that any member
// has, and to the common letters that all members have.
enum TStdGroupLanguageLetterSet : int {
    SGS_InterwordPunctuators = 0,
    SGS_Common = 1,
    SGS_Prefixes = 2,
    SGS_Suffixes = 3
};

class IStdGroupLanguage : public IBinaryAttributes {
public:
    // The members by their internal names.
    virtual int Count() const = 0;
    virtual Brv::CUnicodeString Item(int index) const = 0;
    virtual Brv::CUnicodeString GetLetterSet(TStdGroupLanguageLetterSet set) const = 0;
    virtual void SetLetterSet(TStdGroupLanguageLetterSet set, const Brv::CUnicodeString& letters) = 0;
    virtual void Add(const Brv::CUnicodeString& internalName) = 0;
    virtual void Delete(const Brv::CUnicodeString& internalName) = 0;
    virtual void DeleteAll() = 0;
};
