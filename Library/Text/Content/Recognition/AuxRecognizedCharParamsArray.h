// The rarely needed data of all characters of one recognized text, kept in the page's text variants
// storage and archived there. Most values are the same along a text, or missing, and take no memory.
#pragma once

#include "BrevoObjects/RleArray.h"
#include "Text/Content/Recognition/AuxRecCharParams.h"

class CAuxRecognizedCharParamsArray {
public:
    int Size() const { return variants.Size(); }
    // Appends characters with default data; it never shrinks.
    void SetSize(int size);

    CAuxCharData Get(int index) const;
    // Parameters without data stand for the defaults.
    void Set(int index, const CAuxRecCharParams& params);
    void Insert(const CAuxRecCharParams& params, int index);
    void Add(const CAuxRecCharParams& params) { Insert(params, Size()); }
    void CopyTo(CAuxRecognizedCharParamsArray& destination) const { destination = *this; }

    void Serialize(Brv::CArchive& archive);
    void Check() const;

    // Regions of single characters, through the image services that the library shares.
    static Brv::CPtr<const Image::IRegion> LoadDataRegion(Brv::CArchive& archive);
    // In records of versions 1 to 6; before version 5 some regions are counted from the character.
    static Brv::CPtr<const Image::IRegion> LoadOldDataRegion(Brv::CArchive& archive, const CSRect& rect, int version);
    static void StoreDataRegion(Brv::CArchive& archive, const Image::IRegion* region);
    // Releases the shared image services; they are created again on their next use.
    static void Deinitialize();

private:
    Brv::CArray<CRecVariantsWithIndex> variants;
    Brv::CRleArray<Brv::CPtr<const IWordRecognitionVariants>> wordVariants;
    Brv::CRleArray<Brv::CPtr<const Image::IRegion>> regions;
    Brv::CRleArray<CItalicParams> italicParams;

    static Brv::CPtr<Image::IImageServices> imageServices;

    void serializeVariants(Brv::CArchive& archive);
    void serializeRegions(Brv::CArchive& archive);
    void serializeItalic(Brv::CArchive& archive);
};
