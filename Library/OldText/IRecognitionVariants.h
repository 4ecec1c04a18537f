// What recognition proposed beside the text that was chosen:
//
//   ITextCharacterVariants         the alternatives to one character
//   IWordRecognitionVariants       the readings of one word
//     IWordRecognitionVariant      one of them, maybe with the formatting of its characters
//
// They are filled once, by the recognizer's results or by loading, and then shared by all
// characters concerned. Class names "TextCharVariants" and "WordVariants".
#pragma once

#include "BrevoObjects/Map.h"
#include "Interfaces/IArray.h"
#include "Interfaces/IBinaryAttributes.h"
#include "Interfaces/Recognizer/CharacterRecognitionVariant.h"

class ICharacterRecognitionVariants;
class IRecognizerTextWord;

namespace OldText {

class ICharParams;

class ITextCharacterVariants : public IArray<CCharacterRecognitionVariant> {
public:
    // Adds copies of the recognizer's alternatives.
    virtual void Create(const ICharacterRecognitionVariants* variants) = 0;
};

class IWordRecognitionVariant : public IBinaryAttributes {
public:
    virtual Brv::CUnicodeString Text() const = 0;
    // Default formatting when the variant has none of its own.
    virtual void GetCharParams(int index, ICharParams* target) const = 0;
    virtual int GetModelType() const = 0;
    virtual int GetPathQuality() const = 0;
    virtual int GetModelQuality() const = 0;
    virtual int GetAdditionalQuality() const = 0;
    virtual double GetMeanStrokeWidth() const = 0;
};

class IWordRecognitionVariants : public IArray<IWordRecognitionVariant> {
public:
    // The alternatives of the recognizer's characters, already in the form of this model.
    using CCharacterVariantsMap = Brv::CMap<const ICharacterRecognitionVariants*, Brv::CPtr<ITextCharacterVariants>>;

    // Adds the readings of a recognized word, without formatting or with one that starts from
    // `params` for each character.
    virtual void Create(const IRecognizerTextWord* word) = 0;
    virtual void Create(const IRecognizerTextWord* word, const ICharParams* params,
        const CCharacterVariantsMap& characterVariants) = 0;
};

} // namespace OldText
