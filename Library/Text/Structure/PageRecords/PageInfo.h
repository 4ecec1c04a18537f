/*
 * Keeps the values of a page record as plain members, so that reading them needs no page. The
 * three image properties share one word of flags, which only setImageFlags and Serialize change.
 */
#pragma once

#include "Text/Content/Elements/IPageElement.h"
#include "Text/Structure/PageRecords/IPageInfo.h"

class CPageInfo : public IPageInfo {
public:
    // To be loaded.
    CPageInfo() = default;
    // Apart from loading, this is the one way to give the record its id; there is no setter.
    explicit CPageInfo(unsigned pageId) : id(pageId) {}

    unsigned GetId() const override { return id; }
    int GetNumber() const override { return number; }
    TPageNumberType GetNumberType() const override { return numberType; }
    void SetNumber(int newNumber, TPageNumberType type) override;
    int GetImageResolution() const override { return imageResolution; }
    bool IsPhotoImage() const override { return (imageFlags & photoImage) != 0; }
    bool IsImageSynthetic() const override { return (imageFlags & syntheticImage) != 0; }
    bool WasImageStretchedTwice() const override { return (imageFlags & stretchedTwice) != 0; }
    // Refers to the member itself, so it shows later changes and must not outlive the record.
    const Brv::CSize& GetImageSize() const override { return imageSize; }
    const Brv::CRect& GetBlocksRect() const override { return blocksRect; }
    void SetImageInfo(const IPageData* page) override;
    void SetImageInfo(const IPageInfo* other) override;

    void Serialize(Brv::CArchive& archive) override;

private:
    // These bits are written to archives, so their values have to stay.
    static constexpr unsigned photoImage = 0x1;
    static constexpr unsigned syntheticImage = 0x2;
    static constexpr unsigned stretchedTwice = 0x4;

    unsigned id = NoPageId;
    int number = -1;
    TPageNumberType numberType = {};
    int imageResolution = 0;
    // Archives may hold further flags, which are kept.
    unsigned imageFlags = 0;
    Brv::CSize imageSize;
    Brv::CRect blocksRect;

    void setImageFlags(bool isPhoto, bool isSynthetic, bool wasStretchedTwice);
};
