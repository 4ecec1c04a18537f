// What the recognizer found, as it hands it over:
//
//   IRecognizerTextWord
//     IRecognizerTextWordVariant             one reading of the whole word
//       CRecognizerTextCharacter             one for each character
//         ICharacterRecognitionVariants      the alternatives to this character
//
// The objects belong to the recognizer and last only as long as the call that gets them.
#pragma once

#include "ObjectLibrary/Rational.h"
#include "Interfaces/Recognizer/CharacterRecognitionVariant.h"

template<class T>
class IRecognizerCollection : public virtual Brv::IObject {
public:
    virtual int Count() const = 0;
    virtual const T* Item(int index) const = 0;
};

class ICharacterRecognitionVariants : public IRecognizerCollection<CCharacterRecognitionVariant> {};

struct CRecognizerTextCharacter {
    wchar_t Character = 0;
    unsigned short Language = 0;
    unsigned Flags = 0;
    // The index of the chosen one among the variants.
    int ChosenVariant = 0;
    // May be null.
    const ICharacterRecognitionVariants* Variants = nullptr;
};

class IRecognizerTextCharacters : public IRecognizerCollection<CRecognizerTextCharacter> {};

class IRecognizerTextWordVariant : public virtual Brv::IObject {
public:
    virtual unsigned GetAttributes() const = 0;
    virtual const IRecognizerTextCharacters* GetCharacters() const = 0;
    // The denominator may be 0.
    virtual Brv::rational GetMeanStrokeWidth() const = 0;
    virtual int GetPathQuality() const = 0;
    virtual int GetModelQuality() const = 0;
    virtual int GetAdditionalQuality() const = 0;
    virtual int GetModelType() const = 0;
    virtual int GetBaseline() const = 0;
    virtual Brv::CUnicodeString GetLanguageName() const = 0;
};

class IRecognizerTextWordVariants : public IRecognizerCollection<IRecognizerTextWordVariant> {};

class IRecognizerTextWord : public virtual Brv::IObject {
public:
    virtual const IRecognizerTextWordVariants* GetVariants() const = 0;
};
