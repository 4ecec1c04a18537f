#pragma once

#include "OldText/IRecognitionVariants.h"
#include "OldText/NameTables.h"
#include "Text/Content/Recognition/WordReading.h"

#include <memory>

class IRecognizerTextWordVariant;

namespace OldText {

class CCharParamsArray;
class CWordRecognitionVariants;

class CTextCharacterVariants : public ITextCharacterVariants {
public:
    int Count() const override { return variants.Size(); }
    CCharacterRecognitionVariant* Item(int index) override { return &variants[index]; }
    using ITextCharacterVariants::Item;
    void Create(const ICharacterRecognitionVariants* source) override;

    // The form with a class name, of texts of the versions 15 and 16: it is only read.
    void Serialize(Brv::CArchive& archive) override;
    // Loading adds to what is there.
    void Serialize(Brv::CArchive& archive, int textVersion);

private:
    Brv::CArray<CCharacterRecognitionVariant> variants;
};

class CWordRecognitionVariant : public IWordRecognitionVariant {
public:
    // The owner holds the variant and the names that its formatting refers to.
    explicit CWordRecognitionVariant(const CWordRecognitionVariants* owner);
    CWordRecognitionVariant(const CWordRecognitionVariants* owner, const IRecognizerTextWordVariant* source);
    CWordRecognitionVariant(const CWordRecognitionVariants* owner, const IRecognizerTextWordVariant* source,
        const ICharParams* params, const IWordRecognitionVariants::CCharacterVariantsMap& characterVariants);
    ~CWordRecognitionVariant() override;

    Brv::CUnicodeString Text() const override { return reading.Text; }
    void GetCharParams(int index, ICharParams* target) const override;
    int GetModelType() const override { return reading.ModelType; }
    int GetPathQuality() const override { return reading.PathQuality; }
    int GetModelQuality() const override { return reading.ModelQuality; }
    int GetAdditionalQuality() const override { return reading.AdditionalQuality; }
    double GetMeanStrokeWidth() const override { return reading.MeanStrokeWidth; }

    void Serialize(Brv::CArchive& archive, int textVersion);
    using IWordRecognitionVariant::Serialize;

private:
    const CWordRecognitionVariants* owner;
    CWordReading reading;
    // One position for each character, or null.
    std::unique_ptr<CCharParamsArray> charParams;
};

class CWordRecognitionVariants : public IWordRecognitionVariants {
public:
    int Count() const override { return variants.Size(); }
    IWordRecognitionVariant* Item(int index) override { return variants[index]; }
    using IWordRecognitionVariants::Item;
    void Create(const IRecognizerTextWord* word) override;
    void Create(const IRecognizerTextWord* word, const ICharParams* params,
        const CCharacterVariantsMap& characterVariants) override;

    // They grow with the formatting of the variants, in objects that are shared as constant.
    CNameTables& Names() const { return names; }

    // The characters of a variant may have word variants of their own. In damaged archives that
    // could go on and on: variants inside others are told so before they are loaded.
    void NestIn(const Brv::CArchive& archive, const CWordRecognitionVariants* outer);
    // Loading adds to the variants that are there.
    void Serialize(Brv::CArchive& archive, int textVersion);
    using IWordRecognitionVariants::Serialize;

private:
    Brv::CObjectArray<CWordRecognitionVariant> variants;
    mutable CNameTables names;
    int depth = 0;
};

} // namespace OldText
