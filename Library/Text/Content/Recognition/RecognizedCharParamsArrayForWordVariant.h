// What is kept of each character in a reading of a word.
//
//   params     runs of equal attributes, language and baseline
//   variants   the alternatives to each character
#pragma once

#include "BrevoObjects/RleArray.h"
#include "Text/Content/Recognition/AuxRecCharParams.h"
#include "Text/Content/Recognition/LanguageNames.h"

class CRecognizedCharParams;

class CSharedLanguageNames : public Brv::IObject, public CLanguageNames {
public:
    void Serialize(Brv::CArchive& archive) override { CLanguageNames::Serialize(archive); }
};

struct CRecCharParamsForWordVariant {
    unsigned Attributes = 0;
    unsigned short Language = 255;
    short LanguageName = CLanguageNames::NoName;
    short BaseLine = 0;

    bool operator==(const CRecCharParamsForWordVariant&) const = default;
    void Serialize(Brv::CArchive& archive);
};

class CRecognizedCharParamsArrayForWordVariant {
public:
    explicit CRecognizedCharParamsArrayForWordVariant(CLanguageNames& languageNames) : languageNames(languageNames) {}

    int Size() const { return params.Size(); }
    void Get(int index, CRecognizedCharParams* character) const;
    void Add(const CRecognizedCharParams* character);
    void Set(int index, const CRecognizedCharParams* character);

    // The names are the owner's to archive.
    void Serialize(Brv::CArchive& archive, int version);

private:
    CLanguageNames& languageNames;
    Brv::CRleArray<CRecCharParamsForWordVariant> params;
    Brv::CArray<CRecVariantsWithIndex> variants;

    CRecCharParamsForWordVariant makeParams(const CRecognizedCharParams& character);
};
