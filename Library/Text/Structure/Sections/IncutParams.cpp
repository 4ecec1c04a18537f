#include "Text/Structure/Sections/IncutParams.h"

#include "Interfaces/RecordHelpers.h"

CIncutParams::CIncutParams(CIncutsGroupParams* groupParams) :
    groupParams(groupParams),
    region(Image::CreateRegion())
{
}

Brv::CPtr<Image::IRegion> CIncutParams::GetRegionFromPage()
{
    const Brv::CRect group = groupParams->GetRegion()->GetBoundingRect();
    Brv::CPtr<Image::IRegion> moved = region->CreateCopy();
    moved->Offset(group.left, group.top);
    return moved;
}

void CIncutParams::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    region->Serialize(archive);
    archive.Serialize(borderFlags);
    archive.Serialize(backgroundColor);
}

void CIncutParams::SerializeOldParams(Brv::CArchive& archive)
{
    Brv::Require(archive.IsLoading(), L"Text/IncutParams");
    const int version = archive.SerializeVersion(7);
    CIncutsGroupParams& group = *groupParams;
    // The incut fills its group.
    group.GetRegion()->Serialize(archive);
    const Brv::CRect groupRect = group.GetRegion()->GetBoundingRect();
    region->CopyFrom(group.GetRegion());
    region->Offset(Brv::ToCoordinate(-1LL * groupRect.left), Brv::ToCoordinate(-1LL * groupRect.top));

    loadOldAnchor(archive, version);
    group.SetStreamline(version >= 2 ? static_cast<TTextStreamline>(archive.ReadSmallValue()) : TS_Undefined);
    borderFlags = 0;
    if (version >= 3) {
        archive >> borderFlags;
    }
    backgroundColor = 0xFEFFFFFF;
    if (version >= 4) {
        archive >> backgroundColor;
    }
    Brv::CRect margins(UndefinedIncutOffset, UndefinedIncutOffset, UndefinedIncutOffset, UndefinedIncutOffset);
    if (version >= 5) {
        archive >> margins;
    }
    group.SetLeftMargin(margins.left);
    group.SetTopMargin(margins.top);
    group.SetRightMargin(margins.right);
    group.SetBottomMargin(margins.bottom);
    if (version >= 7) {
        SkipRecord(archive, L"Image.Region");
    }
}

// The paragraph to which the group is anchored, and how. The oldest records say nothing of it.
void CIncutParams::loadOldAnchor(Brv::CArchive& archive, int version)
{
    if (version < 1) {
        return;
    }
    Brv::CUnicodeString bookmark;
    archive >> bookmark;
    int fromParagraph = 0;
    int fromSectionTop = 0;
    int column = -1;
    int areMarginsMirrored = 0;
    if (version >= 6) {
        archive >> fromParagraph >> fromSectionTop;
        column = archive.ReadSmallValue();
        archive >> areMarginsMirrored;
    } else {
        for (int i = 0; i < 5; i++) {
            archive.ReadSmallValue();
        }
        fromSectionTop = archive.ReadSmallValue();
        fromParagraph = archive.ReadSmallValue();
    }
    groupParams->SetReferenceParagraphBookmark(bookmark);
    groupParams->SetVerticalOffsetFromParagraph(fromParagraph);
    groupParams->SetVerticalOffsetFromSectionTop(fromSectionTop);
    groupParams->SetColumnIndexToBind(column);
    groupParams->SetMarginsMirrored(areMarginsMirrored != 0);
}
