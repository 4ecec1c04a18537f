// One object may serve many characters: it is not changed once a recognized text refers to it.
#pragma once

#include "BrevoObjects/Array.h"
#include "Text/Content/Recognition/ITextCharacterVariants.h"

// The version of the records in which archives keep variants, those of characters and of words. 1 to 6
// were never written and are bad data.
inline constexpr int CurrentRecParamsVersion = 11;
int SerializeRecParamsVersion(Brv::CArchive& archive);

class CTextCharacterVariants : public ITextCharacterVariants {
public:
    int Count() const override { return variants.Size(); }
    CCharacterRecognitionVariant* Item(int index) override { return &variants[index]; }
    void Create(const ICharacterRecognitionVariants* source) override;

    // Appends what it loads.
    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CArray<CCharacterRecognitionVariant> variants;
};
