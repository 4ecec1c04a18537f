// What the client has of one page. The document model asks for each thing when it needs it; the page
// data must outlive the storage and the recognized texts that were bound to it.
#pragma once

#include "Interfaces/DocumentProcessing/Layout.h"
#include "Interfaces/IPropertySet.h"
#include "Interfaces/Image/ImageDocument.h"
#include "Text/Content/ITextStorage.h"
#include "Text/Content/Recognition/ITextVariantsStorage.h"

class IPageStructure;

class IPageData : public virtual Brv::IObject {
public:
    // Whether everything below is there.
    virtual bool IsLoaded() const = 0;
    virtual bool CanBeLoaded() const = 0;

    virtual Brv::CPtr<const Image::IImageDocument> GetImage() const = 0;
    virtual int GetImageResolution() const = 0;
    virtual Brv::CSize GetImageSize() const = 0;
    virtual bool IsPhotoImage() const = 0;
    virtual bool IsSourceImageSynthetic() const = 0;
    virtual bool WasSourceImageStretchedTwice() const = 0;

    // The engine's own layout of the page.
    virtual Brv::CPtr<DocumentProcessing::ILayout> GetLayout() const = 0;
    // The same one at each call, with the identifier of the page.
    virtual Brv::CPtr<ITextStorage> GetTextStorage() = 0;
    // May be null; then recognized texts of the page can't keep variants and regions of letters.
    virtual Brv::CPtr<ITextVariantsStorage> GetTextVariantsStorage() = 0;
    virtual Brv::CPtr<IPropertySet> GetExtendedData() = 0;
    // Null when the client has no structure of the page.
    virtual Brv::CPtr<IPageStructure> GetPageStructureRW() = 0;
    virtual Brv::CPtr<const IPageStructure> GetPageStructure() const = 0;

    Brv::CPtr<const ITextStorage> GetTextStorage() const { return const_cast<IPageData*>(this)->GetTextStorage(); }
    Brv::CPtr<const IPropertySet> GetExtendedData() const { return const_cast<IPageData*>(this)->GetExtendedData(); }
};
