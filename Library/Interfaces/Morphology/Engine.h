// The engine's morphology module, which owns the form of all dictionary files. Class name
// "MorphologyEngine.5". Its failures, damaged files among them, are exceptions.
#pragma once

#include "ObjectLibrary/ClassRegistry.h"
#include "ObjectLibrary/UnicodeString.h"

namespace Morphology {

struct CWordForm {
    Brv::CUnicodeString Text;
    int Weight = 0;
};

class IEnumWordForms : public virtual Brv::IObject {
public:
    // The first word comes next.
    virtual void Reset() = 0;
    // False, with `word` as it was, when no word is left.
    virtual bool GetNextWordForm(CWordForm& word) = 0;
};

struct CDictionaryLanguage {
    // Not 0 when there is a dictionary.
    int IsFound = 0;
    // 0 when there is none.
    unsigned short Language = 0;
};

// An open dictionary.
class ILanguageProcessor : public virtual Brv::IObject {
public:
    virtual void GetDictionaryLanguage(CDictionaryLanguage& language) const = 0;
    // Each call starts anew.
    virtual Brv::CPtr<IEnumWordForms> EnumUserDictionary() const = 0;
    virtual Brv::CPtr<IEnumWordForms> EnumStandardDictionary() const = 0;
};

class IEngine : public virtual Brv::IObject {
public:
    // The standard dictionary that serves a language may be that of another variant.
    virtual void FindStandardDictionary(unsigned short language, CDictionaryLanguage& found) const = 0;
    // Takes the language that was found.
    virtual Brv::CPtr<ILanguageProcessor> OpenStandardDictionary(unsigned short language) = 0;
    virtual Brv::CPtr<ILanguageProcessor> OpenUserDictionary(
        int, const Brv::CUnicodeString&, const Brv::CUnicodeString&, const Brv::CUnicodeString& path) = 0;

    // How CreateDictionary is called, and what it answers, for a dictionary to which words will
    // be added. A list of words that is complete takes 0 and 0, and any answer but 0 is success.
    static constexpr int Growing = 1;
    static constexpr int GrowingForm = 2;
    // Writes a file, over an existing one too.
    virtual int CreateDictionary(unsigned short language, IEnumWordForms* words, int kind, const Brv::CUnicodeString& path, void*,
        int form) = 0;
};

} // namespace Morphology
