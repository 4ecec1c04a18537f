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
    // Makes room for so many more, so that the next Insert or Set needs no memory.
    void Reserve(int count);

    CAuxCharData Get(int index) const;
    void Set(int index, const CAuxCharData& data);
    void Insert(const CAuxCharData& data, int index);
    void Add(const CAuxCharData& data) { Insert(data, Size()); }

    // A load that fails leaves no characters.
    void Serialize(Brv::CArchive& archive);
    void Check() const;

    // Regions of single characters, through the image services that the library shares.
    static Brv::CPtr<const Image::IRegion> LoadDataRegion(Brv::CArchive& archive);
    // In records of versions 0 to 6; before version 5 some regions are counted from the character.
    static Brv::CPtr<const Image::IRegion> LoadOldDataRegion(Brv::CArchive& archive, const CSRect& rect, int version);
    static void StoreDataRegion(Brv::CArchive& archive, const Image::IRegion* region);
    // Releases the shared image services; they are created again on their next use.
    static void Deinitialize();

private:
    Brv::CArray<CRecVariantsWithIndex> variants;
    Brv::CRleArray<Brv::CPtr<const IWordRecognitionVariants>> wordVariants;
    Brv::CRleArray<Brv::CPtr<const Image::IRegion>> regions;
    Brv::CRleArray<CItalicParams> italicParams;

    void requireIndex(int index, int last) const;
    void store(Brv::CArchive& archive);
    void load(Brv::CArchive& archive);
};

// The variants of words as archives keep them: each word once, then a number for each character.
class CWordVariantsReader {
public:
    // Reads the words.
    explicit CWordVariantsReader(Brv::CArchive& archive);
    // Of the next character; it may have none.
    Brv::CPtr<const IWordRecognitionVariants> ReadReference(Brv::CArchive& archive) const;

private:
    Brv::CObjectArray<IWordRecognitionVariants> words;
};
