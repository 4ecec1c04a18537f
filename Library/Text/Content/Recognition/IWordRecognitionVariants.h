// The readings that the recognizer had for one word. Class name "Text.WordRecognitionVariants".
#pragma once

#include "BrevoObjects/Map.h"
#include "Interfaces/IArray.h"
#include "Interfaces/IBinaryAttributes.h"
#include "Text/Content/Recognition/ITextCharacterVariants.h"

class IRecognizedCharParams;
class IRecognizerTextWord;

class IWordRecognitionVariant : public IBinaryAttributes {
public:
    virtual Brv::CUnicodeString Text() const = 0;
    // Clean parameters when the variant was made without those of its characters.
    virtual void GetCharParams(int index, IRecognizedCharParams* params) const = 0;
    virtual int GetModelType() const = 0;
    virtual int GetPathQuality() const = 0;
    virtual int GetModelQuality() const = 0;
    virtual int GetAdditionalQuality() const = 0;
    virtual double GetMeanStrokeWidth() const = 0;
};

class IWordRecognitionVariants : public IArray<IWordRecognitionVariant> {
public:
    // The library's own variants for those of the recognizer, made once and shared by all words.
    using CCharacterVariantsMap = Brv::CMap<const ICharacterRecognitionVariants*, Brv::CPtr<ITextCharacterVariants>>;

    // Appends the readings of the recognizer, with the parameters of their characters if the map is given.
    virtual void Create(const IRecognizerTextWord* word) = 0;
    virtual void Create(const IRecognizerTextWord* word, const CCharacterVariantsMap& characterVariants) = 0;
};
