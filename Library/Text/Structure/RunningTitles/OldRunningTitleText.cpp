/*
 * Reads through the record of an old running title, keeping its first rectangle, so that the
 * archive then stands at the data that follows.
 */
#include "Text/Structure/RunningTitles/OldRunningTitleText.h"

#include "BrevoObjects/Map.h"
#include "Interfaces/RecordHelpers.h"

constexpr const wchar_t* unitName = L"Text/OldRunningTitleText";

void CRealTextPosition::Serialize(Brv::CArchive& archive)
{
    ElementId.Serialize(archive);
    archive.SerializeSmallValue(Position.Paragraph);
    archive.Serialize(Position.Position);
}

COldRunningTitleText::COldRunningTitleText(CRunningTitle* title)
{
    Brv::Require(title != nullptr, unitName);
}

void COldRunningTitleText::Serialize(Brv::CArchive& archive)
{
    Brv::Require(archive.IsLoading(), unitName);
    const int version = archive.SerializeVersion(1);
    archive >> titleRect;
    // Version 0 has one rectangle before the map, version 1 has two.
    if (version >= 1) {
        SkipValue<Brv::CRect>(archive);
    }
    SkipValue<Brv::CMap<int, CRealTextPosition>>(archive);
}
