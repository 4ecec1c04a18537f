// A word as the recognizer hands it over: readings of it, the characters of each, and the
// alternatives to a character.
#pragma once

#include "Interfaces/Recognizer/RecognizedWord.h"

#include <vector>

namespace Testing {

// A collection interface over a vector that the test fills directly. Item gives a pointer into the
// vector without checking the index, so the pointer holds only until Items grows or the collection
// goes.
template<class TInterface, class TItem>
class CCollection : public TInterface {
public:
    std::vector<TItem> Items;

    int Count() const override { return static_cast<int>(Items.size()); }
    const TItem* Item(int index) const override { return &Items[index]; }
};

using CAlternatives = CCollection<ICharacterRecognitionVariants, CCharacterRecognitionVariant>;
using CCharacters = CCollection<IRecognizerTextCharacters, CRecognizerTextCharacter>;

// The public fields are for the test to set. The numbers written into the getters are fixed and
// differ from each other, so code that takes one getter for another gives a visibly different
// result.
class CReading : public IRecognizerTextWordVariant {
public:
    CCharacters Characters;
    unsigned Attributes = 0;
    int Baseline = 0;
    Brv::CUnicodeString LanguageName;

    unsigned GetAttributes() const override { return Attributes; }
    const IRecognizerTextCharacters* GetCharacters() const override { return &Characters; }
    Brv::rational GetMeanStrokeWidth() const override { return { 7, 2 }; }
    int GetPathQuality() const override { return 1; }
    int GetModelQuality() const override { return 2; }
    int GetAdditionalQuality() const override { return 3; }
    int GetModelType() const override { return 4; }
    int GetBaseline() const override { return Baseline; }
    Brv::CUnicodeString GetLanguageName() const override { return LanguageName; }
};

// The word is its own list of variants, which is why GetVariants returns this: the list lives as
// long as the word, and empty Readings give a list of length zero, not null.
class CWord : public IRecognizerTextWord, public IRecognizerTextWordVariants {
public:
    std::vector<CReading> Readings;

    const IRecognizerTextWordVariants* GetVariants() const override { return this; }
    int Count() const override { return static_cast<int>(Readings.size()); }
    const IRecognizerTextWordVariant* Item(int index) const override { return &Readings[index]; }
};

// The other case: no list at all instead of an empty one. The override is private here and is
// reached through the interface.
class CWordWithoutVariants : public IRecognizerTextWord {
    const IRecognizerTextWordVariants* GetVariants() const override { return nullptr; }
};

// "l" and "1".
inline CAlternatives MakeAlternatives()
{
    CAlternatives alternatives;
    alternatives.Items = { { 1, 2, 3, 300, L"l" }, { 4, 5, 6, 7, L"1" } };
    return alternatives;
}

} // namespace Testing
