#include "Text/Structure/Sections/MainTextParams.h"

const CColumnBounds& CMainTextParams::GetColumnBounds(int index) const
{
    Brv::Require(index >= 0 && index < columns.Size(), L"Text/MainTextParams");
    return columns[index];
}

void CMainTextParams::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(2);
    if (version >= 1) {
        archive.Serialize(flags);
    } else {
        bool isRtl = false;
        archive >> isRtl;
        flags = isRtl ? rtl : 0;
    }
    serializeColumns(archive);
    if (version >= 2) {
        archive.Serialize(whiteGapBefore);
    } else {
        whiteGapBefore = 0;
    }
}

void CMainTextParams::serializeColumns(Brv::CArchive& archive)
{
    if (archive.IsLoading()) {
        columns.SetSize(archive.ReadCount(sizeof(CColumnBounds)));
    } else {
        archive << columns.Size();
    }
    for (CColumnBounds& bounds : columns) {
        archive.Serialize(bounds.Left);
        archive.Serialize(bounds.Right);
    }
}
