/*
 * Keeps a footnote's series in two forms: the identifier, which is archived, and the pointer,
 * which Load finds again by it.
 */
#include "Text/Structure/Sections/FootnoteParams.h"

constexpr const wchar_t* unitName = L"Text/FootnoteParams";

void CFootnoteParams::SetSeries(const IFootnoteSeries* newSeries)
{
    series = newSeries;
    seriesId = newSeries != nullptr ? newSeries->GetId() : CFootnoteSeriesId();
}

void CFootnoteParams::Load(const IFootnoteSeriesArray* allSeries)
{
    Brv::Require(allSeries != nullptr, unitName);
    const IFootnoteSeries* const found = seriesId.IsNull() ? nullptr : allSeries->ItemById(seriesId);
    // A pointer that is already set must agree with the array, so Load can be repeated with the
    // same one, but needs Unload before a different one.
    Brv::Require(series == nullptr || series == found, unitName);
    series = found;
}

void CFootnoteParams::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(3);
    archive.Serialize(number);
    if (version >= 2) {
        seriesId.Serialize(archive);
    } else {
        seriesId = {};
    }
    // The former pointer may not match the identifier just read, and Load would then fail.
    if (archive.IsLoading()) {
        series = nullptr;
    }
    if (version >= 1) {
        archive.Serialize(column);
        archive.Serialize(columnBounds.Left);
        archive.Serialize(columnBounds.Right);
    } else {
        column = -1;
        columnBounds = { -1, -1 };
    }
    if (version >= 3) {
        targets.Serialize(archive);
    } else {
        targets.DeleteAll();
    }
}
