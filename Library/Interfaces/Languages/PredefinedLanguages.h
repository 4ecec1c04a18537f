// The languages that come with the engine. Class name "PredefinedLanguages". They live as long as
// the engine: plain pointers to them stay good after the list is let go.
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/Languages/TextLanguage.h"

class IPredefinedLanguage : public IBinaryAttributes {
public:
    // Whether users see the language before they choose.
    static constexpr unsigned Visible = 0x1;

    virtual const ITextLanguage* TextLanguage() const = 0;
    virtual Brv::CUnicodeString ExternalName() const = 0;

private:
    virtual void unusedOperation() {}

public:
    // The names of the languages that this one joins; none for a simple language.
    virtual void GetGroupedLanguages(Brv::CArray<Brv::CUnicodeString>& names) const = 0;
    // 0 to 4.
    virtual int GetCategory() const = 0;
};

class IPredefinedLanguages : public IArray<const IPredefinedLanguage> {
public:
    // By the name of the text language; null when there is none.
    virtual const IPredefinedLanguage* Find(const Brv::CUnicodeString& name) const = 0;
};
