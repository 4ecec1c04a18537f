// The bulky, rarely needed half of what recognition knows of a character: its alternatives, those of
// its word, its region and its slant.
#pragma once

#include "Text/Content/Recognition/IRecognizedCharParams.h"

class CAuxRecognizedCharParamsLoader;

// Either both or neither.
class CRecVariantsWithIndex {
public:
    CRecVariantsWithIndex() = default;
    CRecVariantsWithIndex(const ITextCharacterVariants* variants, int index);

    const ITextCharacterVariants* Variants() const { return variants; }
    int Index() const { return index; }

    bool operator==(const CRecVariantsWithIndex&) const = default;
    void Serialize(Brv::CArchive& archive);

private:
    Brv::CPtr<const ITextCharacterVariants> variants;
    int index = -1;
};

struct CAuxCharData {
    CRecVariantsWithIndex Variants;
    // The characters of a word share one object.
    Brv::CPtr<const IWordRecognitionVariants> WordVariants;
    Brv::CPtr<const Image::IRegion> Region;
    CItalicParams Italic;

    bool operator==(const CAuxCharData&) const = default;
};

// The data of one character in an exchange object. It is there from the start or from the first
// setter on; bound to a recognized text, it is fetched when it is first needed.
class CAuxRecCharParams {
public:
    CAuxRecCharParams();
    // Of this character.
    CAuxRecCharParams(CAuxRecognizedCharParamsLoader* loader, int index);
    CAuxRecCharParams(const CAuxRecCharParams& other);
    CAuxRecCharParams& operator=(const CAuxRecCharParams& other);
    ~CAuxRecCharParams();

    // Fetches the data.
    const CAuxCharData& Data() const;
    CAuxCharData& DataRW();
    // Whether there is data to hand over. Without it, the character has defaults.
    bool IsLoaded() const { return isLoaded; }
    // Without data, and bound to no text.
    void Clean();

    void Serialize(Brv::CArchive& archive);

private:
    mutable CAuxCharData data;
    mutable bool isLoaded = false;
    Brv::CPtr<CAuxRecognizedCharParamsLoader> loader;
    int index = -1;
};
