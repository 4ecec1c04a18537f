// The readings of a word as the library keeps them.
//
//   languageNames   the names that the characters of all variants refer to
//   variants        text, qualities, and, if wanted, the parameters of each character
//
// The variants share the table of names, and therefore hold it: a variant can outlive the others.
#pragma once

#include "Text/Content/Recognition/IWordRecognitionVariants.h"
#include "Text/Content/Recognition/RecognizedCharParamsArrayForWordVariant.h"
#include "Text/Content/Recognition/WordReading.h"

#include <memory>

class IRecognizerTextWordVariant;

class CWordRecognitionVariant : public IWordRecognitionVariant {
public:
    using CCharacterVariantsMap = IWordRecognitionVariants::CCharacterVariantsMap;

    // To be loaded.
    explicit CWordRecognitionVariant(CSharedLanguageNames* languageNames);
    // Without parameters of characters when there is no map.
    CWordRecognitionVariant(const IRecognizerTextWordVariant* source, const CCharacterVariantsMap* characterVariants,
        CSharedLanguageNames* languageNames);

    Brv::CUnicodeString Text() const override { return reading.Text; }
    void GetCharParams(int index, IRecognizedCharParams* params) const override;
    int GetModelType() const override { return reading.ModelType; }
    int GetPathQuality() const override { return reading.PathQuality; }
    int GetModelQuality() const override { return reading.ModelQuality; }
    int GetAdditionalQuality() const override { return reading.AdditionalQuality; }
    double GetMeanStrokeWidth() const override { return reading.MeanStrokeWidth; }

    void Serialize(Brv::CArchive& archive, int version);

private:
    const Brv::CPtr<CSharedLanguageNames> languageNames;
    CWordReading reading;
    std::unique_ptr<CRecognizedCharParamsArrayForWordVariant> charParams;

    void readCharParams(const IRecognizerTextWordVariant* source, const CCharacterVariantsMap& characterVariants);
    void loadOldCharParams(Brv::CArchive& archive);
};

class CWordRecognitionVariants : public IWordRecognitionVariants {
public:
    int Count() const override { return variants.Size(); }
    CWordRecognitionVariant* Item(int index) override { return variants[index]; }
    void Create(const IRecognizerTextWord* word) override;
    void Create(const IRecognizerTextWord* word, const CCharacterVariantsMap& characterVariants) override;

    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CPtr<CSharedLanguageNames> languageNames{ new CSharedLanguageNames };
    Brv::CObjectArray<CWordRecognitionVariant> variants;

    void create(const IRecognizerTextWord* word, const CCharacterVariantsMap* characterVariants);
};
