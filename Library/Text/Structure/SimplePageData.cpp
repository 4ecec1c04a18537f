#include "Text/Structure/SimplePageData.h"

#include "BrevoObjects/ClassRegistrar.h"

namespace {

const Brv::CClassRegistrar<CSimplePageData> registrar(L"Text.SimplePageData");

} // namespace

int CSimplePageData::GetImageResolution() const
{
    return image->GetResolution();
}

Brv::CSize CSimplePageData::GetImageSize() const
{
    constexpr int pageForm = 2;
    return image->GetSize(pageForm);
}

bool CSimplePageData::IsPhotoImage() const
{
    return image->IsPhotoImage();
}

bool CSimplePageData::IsSourceImageSynthetic() const
{
    return image->IsSourceSynthetic();
}

bool CSimplePageData::WasSourceImageStretchedTwice() const
{
    return image->WasSourceStretchedTwice();
}

void CSimplePageData::Init(const Image::IImageDocument* newImage, DocumentProcessing::ILayout* newLayout, const IDocumentAuxData*,
    ITextStorage* newTextStorage, ITextVariantsStorage* newVariantsStorage, IPropertySet* newExtendedData)
{
    constexpr const wchar_t* unitName = L"Text/SimplePageData";
    Brv::Require(layout == nullptr, unitName);
    Brv::Require(newImage != nullptr && newLayout != nullptr && newTextStorage != nullptr && newExtendedData != nullptr, unitName);
    image = newImage;
    layout = newLayout;
    textStorage = newTextStorage;
    variantsStorage = newVariantsStorage;
    extendedData = newExtendedData;
}
