/*
 * Fills, copies and stores the record of a page. The image values come either from a loaded page
 * or from another record, while the number is set on its own. For a loaded page the rectangle
 * around the blocks is found by a walk through the layout tree.
 */
#include "Text/Structure/PageRecords/PageInfo.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Text/Content/IPageData.h"

using namespace Brv;

constexpr const wchar_t* unitName = L"Text/PageInfo";

static const CClassRegistrar<CPageInfo> registrar(L"Vandrel.PageInfo");

// Declared ahead because the two functions call each other.
static CRect rectOf(const DocumentProcessing::IBlocks* blocks);

// A container counts only through its children. A block without a region adds an empty rectangle.
static CRect rectOf(const DocumentProcessing::IBlock* block)
{
    const bool isContainer = block->GetKind() == 0;
    if (isContainer) {
        return rectOf(block->GetChildren());
    }
    const Image::IRegion* const region = block->GetRegion();
    return region != nullptr ? region->GetBoundingRect() : CRect();
}

static CRect rectOf(const DocumentProcessing::IBlocks* blocks)
{
    Require(blocks != nullptr, unitName);
    CRect rect;
    for (int i = 0; i < blocks->Count(); i++) {
        rect = CRect::UnionRect(rect, rectOf(blocks->Item(i)));
    }
    return rect;
}

void CPageInfo::SetNumber(int newNumber, TPageNumberType type)
{
    number = newNumber;
    numberType = type;
}

void CPageInfo::SetImageInfo(const IPageData* page)
{
    Require(page != nullptr && page->IsLoaded(), unitName);
    const CPtr<DocumentProcessing::ILayout> layout = page->GetLayout();
    blocksRect = rectOf(layout->GetRootBlock()->GetChildren());
    imageResolution = page->GetImageResolution();
    setImageFlags(page->IsPhotoImage(), page->IsSourceImageSynthetic(), page->WasSourceImageStretchedTwice());
    imageSize = page->GetImageSize();
}

// The id and the number are not taken over, so this record still stands for its own page.
void CPageInfo::SetImageInfo(const IPageInfo* other)
{
    Require(other != nullptr, unitName);
    imageResolution = other->GetImageResolution();
    setImageFlags(other->IsPhotoImage(), other->IsImageSynthetic(), other->WasImageStretchedTwice());
    imageSize = other->GetImageSize();
    blocksRect = other->GetBlocksRect();
}

// The order of the fields is the archive format. Version 0 has one bool for the photo flag and no
// rectangle, version 1 adds the rectangle, and version 2 has all flags in place of the bool.
void CPageInfo::Serialize(CArchive& archive)
{
    const int version = archive.SerializeVersion(2);
    archive.Serialize(id);
    archive.Serialize(number);
    archive.SerializeSmallValue(numberType);
    archive.Serialize(imageResolution);
    if (version >= 2) {
        archive.Serialize(imageFlags);
    } else {
        bool isPhoto = false;
        archive >> isPhoto;
        // The older format knows only the photo flag, so the other two keep their values.
        setImageFlags(isPhoto, IsImageSynthetic(), WasImageStretchedTwice());
    }
    archive.Serialize(imageSize);
    if (version >= 1) {
        archive.Serialize(blocksRect);
    }
}

void CPageInfo::setImageFlags(bool isPhoto, bool isSynthetic, bool wasStretchedTwice)
{
    // Only the three known bits are cleared. Flags of 0xA with just the photo flag set become 0x8
    // and then 0x9.
    imageFlags &= ~(photoImage | syntheticImage | stretchedTwice);
    imageFlags |= (isPhoto ? photoImage : 0) | (isSynthetic ? syntheticImage : 0) | (wasStretchedTwice ? stretchedTwice : 0);
}
