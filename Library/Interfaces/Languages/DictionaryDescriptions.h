// Which dictionaries recognition takes for a language. A description only names a dictionary.
// Class names:
//
//   "Recognizer.StandardDictionaryDescription"   one that comes with the engine
//   "Recognizer.UserDictionaryDescription"       a file
//   "Recognizer.RegExpDictionaryDescription"     all words that a compiled expression matches
#pragma once

#include "Interfaces/IArray.h"
#include "ObjectLibrary/UnicodeString.h"

enum TDictionaryDescriptionKind : int {
    DDK_Standard = 1,
    DDK_User = 2,
    DDK_RegExp = 3
};

class IDictionaryDescription : public virtual Brv::IObject {
public:
    virtual TDictionaryDescriptionKind Kind() const = 0;
};

class IStandardDictionaryDescription : public IDictionaryDescription {
public:
    virtual unsigned short GetLanguage() const = 0;
    virtual void SetLanguage(unsigned short language) = 0;
};

class IUserDictionaryDescription : public IDictionaryDescription {
public:
    virtual void SetPath(const Brv::CUnicodeString& fullPath) = 0;
    // How much the dictionary's words count beside those of the others.
    virtual void SetWeight(int weight) = 0;
    virtual Brv::CUnicodeString GetPath() const = 0;
    virtual int GetWeight() const = 0;
};

class IRegExpDictionaryDescription : public IDictionaryDescription {
public:
    virtual void SetCompiledExpression(const Brv::CUnicodeString& expression) = 0;
    virtual Brv::CUnicodeString GetCompiledExpression() const = 0;
};

class IDictionaryDescriptions : public IArray<IDictionaryDescription> {
public:
    virtual void Add(IDictionaryDescription* description) = 0;

private:
    virtual void unusedOperation() {}

public:
    virtual void DeleteAll() = 0;
};
