// The picture that a storage holds for a picture block.
#pragma once

#include "Text/Content/Elements/PageElement.h"
#include "Text/Content/Pictures/Captions.h"
#include "Text/Content/Pictures/ITextPicture.h"

// Joins the common element data with a flags word and an optional caption list. Both yes-or-no
// properties are bits of that word, and the caption methods pass on to the list's holder.
class CTextPicture : public ITextPicture, public CStreamElement {
public:
    // To be loaded.
    explicit CTextPicture(CTextStorage* storage);
    CTextPicture(CTextStorage* storage, const DocumentProcessing::CBlockId& block);

    unsigned GetPageId() const override { return CPageElement::GetPageId(); }
    TPageElementType GetPageElementType() const override { return PET_PICTURE; }
    bool IsInlinePicture() const override { return hasFlag(inlinePicture); }
    void SetInlinePicture(bool isInline) override { setFlag(inlinePicture, isInline); }
    bool IsStubBackgroundPicture() const override { return hasFlag(stubBackground); }
    void SetStubBackgroundPicture(bool isStub) override { setFlag(stubBackground, isStub); }
    ICaptions* GetCaptions() override { return captions.Get(); }
    ICaptions* GetOrCreateCaptions() override { return captions.GetOrCreate(Storage()); }
    void DeleteCaptions() override { captions.Delete(); }

    void Load() override;
    void Serialize(Brv::CArchive& archive) override;

private:
    // These bits go into archives as they are, so their values must stay.
    static constexpr unsigned inlinePicture = 0x1;
    static constexpr unsigned stubBackground = 0x2;

    // Receives this picture while it is still being constructed, which works because the holder
    // just keeps the pointer.
    COptionalCaptions captions{ this };
    // Archives may hold further flags, which are kept.
    unsigned flags = 0;

    bool hasFlag(unsigned flag) const { return (flags & flag) != 0; }
    // Changes one bit and leaves the others: with flags 0x5, setting 0x2 gives 0x7, and then
    // clearing 0x1 gives 0x6.
    void setFlag(unsigned flag, bool isSet) { flags = isSet ? flags | flag : flags & ~flag; }
};
