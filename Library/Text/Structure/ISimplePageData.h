// The data of a page that a client holds in memory, without a document. Class name "Text.SimplePageData".
#pragma once

#include "Text/Content/IPageData.h"

class IDocumentAuxData;

class ISimplePageData : public virtual Brv::IObject {
public:
    // Once. Only the storage of variants may be null; the auxiliary data is not used.
    virtual void Init(const Image::IImageDocument* image, DocumentProcessing::ILayout* layout, const IDocumentAuxData* auxData,
        ITextStorage* textStorage, ITextVariantsStorage* variantsStorage, IPropertySet* extendedData) = 0;
    // Null until then.
    virtual IPageData* PageData() = 0;
};
