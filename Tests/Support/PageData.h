// What a client has of a page: loaded, with room for the variants and regions of recognized letters.
//
//   const Brv::CPtr<Testing::CPageData> pageData(new Testing::CPageData);
//   text->Init(pageData);
#pragma once

#include "Text/Content/IPageData.h"
#include "Text/Structure/IPageStructure.h"

namespace Testing {

class CPageData : public IPageData {
public:
    bool HasData = true;
    Brv::CPtr<ITextStorage> TextStorage;
    // Null for a page that can't keep variants.
    Brv::CPtr<ITextVariantsStorage> Variants = Brv::CreateObject<ITextVariantsStorage>(L"Text.TextVariantsStorageClass");
    // How often the document model asked for them.
    int VariantsRequests = 0;

    bool IsLoaded() const override { return HasData; }
    bool CanBeLoaded() const override { return true; }
    Brv::CPtr<const Image::IImageDocument> GetImage() const override { return nullptr; }
    int GetImageResolution() const override { return 300; }
    Brv::CSize GetImageSize() const override { return {}; }
    bool IsPhotoImage() const override { return false; }
    bool IsSourceImageSynthetic() const override { return false; }
    bool WasSourceImageStretchedTwice() const override { return false; }
    Brv::CPtr<DocumentProcessing::ILayout> GetLayout() const override { return nullptr; }
    Brv::CPtr<ITextStorage> GetTextStorage() override { return TextStorage; }
    Brv::CPtr<ITextVariantsStorage> GetTextVariantsStorage() override
    {
        VariantsRequests++;
        return Variants;
    }
    Brv::CPtr<IPropertySet> GetExtendedData() override { return nullptr; }
    Brv::CPtr<IPageStructure> GetPageStructureRW() override { return nullptr; }
    Brv::CPtr<const IPageStructure> GetPageStructure() const override { return nullptr; }
};

} // namespace Testing
