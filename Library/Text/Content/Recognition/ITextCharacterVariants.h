// The alternatives that the recognizer had for one character, in its order. Class name
// "Text.TextCharacterVariants".
#pragma once

#include "Interfaces/IArray.h"
#include "Interfaces/Recognizer/CharacterRecognitionVariant.h"

class ICharacterRecognitionVariants;

class ITextCharacterVariants : public IArray<CCharacterRecognitionVariant> {
public:
    // Appends copies of the recognizer's variants.
    virtual void Create(const ICharacterRecognitionVariants* source) = 0;
};
