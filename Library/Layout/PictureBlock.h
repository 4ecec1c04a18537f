#pragma once

#include "Layout/Block.h"
#include "Layout/IDABlockKinds.h"
#include "Text/Content/PageElementIdentifiers.h"

class CPictureBlock : public CBlock, public IDAPictureBlock {
public:
    CPictureBlock();

    Brv::CUnicodeString GetDescriptionText() const override { return descriptionText; }
    void SetDescriptionText(const Brv::CUnicodeString& text) override { descriptionText = text; }
    IDARasterPicture* DARasterPicture() override { return rasterPicture; }
    IDAVectorPicture* DAVectorPicture() override { return vectorPicture; }
    bool IsBlockCompleteAlways() const override { return false; }

    // The picture in the page's content that belongs to this block.
    virtual CPageElementId GetTextPictureId() const { return textPictureId; }
    virtual void SetTextPictureId(CPageElementId id) { textPictureId = id; }

    // Without the description.
    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CUnicodeString descriptionText;
    const Brv::CPtr<IDARasterPicture> rasterPicture;
    const Brv::CPtr<IDAVectorPicture> vectorPicture;
    CPageElementId textPictureId;
};
