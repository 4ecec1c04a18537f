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
    // From an archive, where a choice that the variants don't have is bad data.
    static CRecVariantsWithIndex Loaded(const Brv::CArchive& archive, const ITextCharacterVariants* variants, int index);

private:
    Brv::CPtr<const ITextCharacterVariants> variants;
    int index = -1;
};

template<>
struct Brv::CIsBitwiseMovable<CRecVariantsWithIndex> : std::true_type {};

struct CAuxCharData {
    CRecVariantsWithIndex Variants;
    // The characters of a word share one object.
    Brv::CPtr<const IWordRecognitionVariants> WordVariants;
    Brv::CPtr<const Image::IRegion> Region;
    CItalicParams Italic;

    bool operator==(const CAuxCharData&) const = default;
};

// The data of one character in an exchange object. It is there from its first use on; bound to a
// recognized text, it is fetched then.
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
    // Whether there is data to hand over.
    bool IsLoaded() const { return isLoaded; }
    // That data, without fetching any; the defaults when there is none.
    const CAuxCharData& LoadedData() const { return data; }
    // Without data, and bound to no text.
    void Clean();

    void Serialize(Brv::CArchive& archive);

private:
    mutable CAuxCharData data;
    mutable bool isLoaded = false;
    Brv::CPtr<CAuxRecognizedCharParamsLoader> loader;
    int index = -1;
};
