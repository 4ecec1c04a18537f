// Hands out what it was given. There is nothing to load, and no page structure.
#pragma once

#include "Text/Structure/IPageStructure.h"
#include "Text/Structure/ISimplePageData.h"

class CSimplePageData : public IPageData, public ISimplePageData {
public:
    bool IsLoaded() const override { return true; }
    bool CanBeLoaded() const override { return true; }
    Brv::CPtr<const Image::IImageDocument> GetImage() const override { return image; }
    int GetImageResolution() const override;
    Brv::CSize GetImageSize() const override;
    bool IsPhotoImage() const override;
    bool IsSourceImageSynthetic() const override;
    bool WasSourceImageStretchedTwice() const override;
    Brv::CPtr<DocumentProcessing::ILayout> GetLayout() const override { return layout; }
    Brv::CPtr<ITextStorage> GetTextStorage() override { return textStorage; }
    Brv::CPtr<ITextVariantsStorage> GetTextVariantsStorage() override { return variantsStorage; }
    Brv::CPtr<IPropertySet> GetExtendedData() override { return extendedData; }
    Brv::CPtr<IPageStructure> GetPageStructureRW() override { return nullptr; }
    Brv::CPtr<const IPageStructure> GetPageStructure() const override { return nullptr; }

    void Init(const Image::IImageDocument* newImage, DocumentProcessing::ILayout* newLayout, const IDocumentAuxData* auxData,
        ITextStorage* newTextStorage, ITextVariantsStorage* newVariantsStorage, IPropertySet* newExtendedData) override;
    IPageData* PageData() override { return layout != nullptr ? this : nullptr; }

private:
    Brv::CPtr<const Image::IImageDocument> image;
    Brv::CPtr<DocumentProcessing::ILayout> layout;
    Brv::CPtr<ITextStorage> textStorage;
    Brv::CPtr<ITextVariantsStorage> variantsStorage;
    Brv::CPtr<IPropertySet> extendedData;
};
