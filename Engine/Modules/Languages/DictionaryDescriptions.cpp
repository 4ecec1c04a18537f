// The engine's descriptions of dictionaries.

#include "Interfaces/Languages/DictionaryDescriptions.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "ObjectLibrary/Archive.h"

namespace {

// Holds no words, just the id of the language whose standard dictionary is meant.
class CStandardDictionaryDescription : public IStandardDictionaryDescription {
public:
    TDictionaryDescriptionKind Kind() const override { return DDK_Standard; }
    unsigned short GetLanguage() const override { return language; }
    void SetLanguage(unsigned short newLanguage) override { language = newLanguage; }

    void Serialize(Brv::CArchive& archive) override
    {
        archive.SerializeVersion(0);
        archive.Serialize(language);
    }

private:
    // Stays 0, no language, until SetLanguage or loading gives it a value.
    unsigned short language = 0;
};

// Names a dictionary file by its path and gives the weight for it. The file isn't opened here, so
// a wrong path goes unnoticed until someone reads the dictionary.
class CUserDictionaryDescription : public IUserDictionaryDescription {
public:
    TDictionaryDescriptionKind Kind() const override { return DDK_User; }
    void SetPath(const Brv::CUnicodeString& fullPath) override { path = fullPath; }
    void SetWeight(int newWeight) override { weight = newWeight; }
    Brv::CUnicodeString GetPath() const override { return path; }
    int GetWeight() const override { return weight; }

    void Serialize(Brv::CArchive& archive) override
    {
        // Path and then weight, in both directions; swapping them would make stored descriptions
        // unreadable.
        archive.SerializeVersion(0);
        archive.Serialize(path);
        archive.Serialize(weight);
    }

private:
    Brv::CUnicodeString path;
    int weight = 0;
};

// Keeps the expression as it is given. It isn't checked here, so the caller should pass what the
// compiler returned.
class CRegExpDictionaryDescription : public IRegExpDictionaryDescription {
public:
    TDictionaryDescriptionKind Kind() const override { return DDK_RegExp; }
    void SetCompiledExpression(const Brv::CUnicodeString& newExpression) override { expression = newExpression; }
    Brv::CUnicodeString GetCompiledExpression() const override { return expression; }

    void Serialize(Brv::CArchive& archive) override
    {
        archive.SerializeVersion(0);
        archive.Serialize(expression);
    }

private:
    Brv::CUnicodeString expression;
};

// Objects are created by these names: the predefined languages ask for the standard description by
// exactly this string. A changed name has to change there as well.
const Brv::CClassRegistrar<CStandardDictionaryDescription> standardRegistrar(L"Recognizer.StandardDictionaryDescription");
const Brv::CClassRegistrar<CUserDictionaryDescription> userRegistrar(L"Recognizer.UserDictionaryDescription");
const Brv::CClassRegistrar<CRegExpDictionaryDescription> regExpRegistrar(L"Recognizer.RegExpDictionaryDescription");

} // namespace
