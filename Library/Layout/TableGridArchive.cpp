// The archive form of a table's grid, with all the forms that it had before:
//
//   counts of horizontal and vertical separators and of cells | separators | cells
#include "Interfaces/RecordHelpers.h"
#include "Interfaces/SetScalarProperty.h"
#include "Layout/TableGrid.h"

using Brv::CArray;
using Brv::CObjectArray;
using Brv::CPtr;

namespace {

constexpr Brv::CErrorUnit unitName(L"Layout/DATableBlock", 2);

CObjectArray<CTableSeparator> loadSeparators(Brv::CArchive& archive, int count, int segmentCount)
{
    CObjectArray<CTableSeparator> separators;
    for (int i = 0; i < count; i++) {
        // The record doesn't hold the segment count, so the separator is made with its full number
        // of types and Serialize reads just as many. The 0 is replaced by the stored position.
        separators.Add(new CTableSeparator(0, segmentCount));
        separators.Last()->Serialize(archive);
    }
    return separators;
}

} // namespace

void CTableSeparator::Serialize(Brv::CArchive& archive)
{
    SerializeAttributes(archive, *this);
    archive.Serialize(position);
    for (TTableSeparatorType& type : types) {
        archive.SerializeSmallValue(type);
    }
}

void CTableCell::serializeExtendedTextInfo(Brv::CArchive& archive, int version)
{
    // Up to version 2 there is no such object, in version 3 it is always there, and from version 4
    // a flag in front tells. When a record of version 4 or later is written, the flag is true.
    bool isStored = version >= 3;
    if (version >= 4) {
        archive.Serialize(isStored);
    }
    if (isStored) {
        SerializeRequiredObject(archive, extendedTextInfo, unitName);
    } else {
        extendedTextInfo = Brv::CreateObject<Brv::IObject>(L"Vandrel.ExtendedTextInfo");
    }
}

void CTableCell::Serialize(Brv::CArchive& archive, int version)
{
    // The name stands at the front of a version 1 record, but is set as a property only at the
    // end, after DeleteAllProperties, which would remove it.
    Brv::CUnicodeString oldColumnName;
    if (version == 1) {
        archive >> oldColumnName;
    }
    SerializeAttributes<IDATableCell>(archive, *this);
    archive.Serialize(Place);
    blockPreprocessingParams->Serialize(archive);
    recognizerParams->Serialize(archive);
    // The cell's text stands in the page's content now.
    if (version <= 4) {
        SkipRecord(archive, L"Text");
    } else if (version == 5) {
        SkipRecord(archive, L"Text::TextIdentifiers");
    }
    SerializeIdentifier(archive, blockId, version, 6, 7);
    if (version == 2) {
        archive.RaiseBadVersion();
    }
    serializeExtendedTextInfo(archive, version);
    // From version 4 the record holds the properties itself; older records start from none.
    if (version >= 4) {
        CPropertySetImpl::Serialize(archive);
        return;
    }
    DeleteAllProperties();
    if (!oldColumnName.IsEmpty()) {
        SetScalarProperty(this, L"FormsIntegration.TableColumnName", oldColumnName, L"Properties.StringProperty");
    }
}

void CTableGrid::Serialize(Brv::CArchive& archive, int version)
{
    if (archive.IsLoading()) {
        load(archive, version);
        return;
    }
    archive.WriteSmallValue(separators[Horizontal].Size());
    archive.WriteSmallValue(separators[Vertical].Size());
    archive.WriteSmallValue(cells.Size());
    // Horizontal separators go first, as in the enum; load reads them in the same order.
    for (const CObjectArray<CTableSeparator>& list : separators) {
        for (const CPtr<CTableSeparator>& separator : list) {
            separator->Serialize(archive);
        }
    }
    for (const CPtr<CTableCell>& cell : cells) {
        cell->Serialize(archive, version);
    }
}

void CTableGrid::load(Brv::CArchive& archive, int version)
{
    // Kept in long long so that the products below don't overflow int. Three separators in each
    // direction make 3 * 2 + 3 * 2 = 12 segments and at most 4 cells.
    const long long hCount = archive.ReadSmallValue();
    const long long vCount = archive.ReadSmallValue();
    const int cellCount = archive.ReadSmallValue();
    // Every segment takes a byte, and the grid has no more places than segments.
    if (hCount < 2 || vCount < 2 || cellCount < 1 || cellCount > (hCount - 1) * (vCount - 1)
        || hCount * (vCount - 1) + vCount * (hCount - 1) > archive.GetUnreadLength()) {
        archive.RaiseBadArchive();
    }
    // Everything is read into a grid aside and moved over only after the checks, so an exception
    // on the way leaves this one unchanged.
    CTableGrid loaded;
    loaded.separators[Horizontal] = loadSeparators(archive, static_cast<int>(hCount), static_cast<int>(vCount) - 1);
    loaded.separators[Vertical] = loadSeparators(archive, static_cast<int>(vCount), static_cast<int>(hCount) - 1);
    // Removes the cell that the constructor makes.
    loaded.cells.DeleteAll();
    for (int i = 0; i < cellCount; i++) {
        loaded.cells.Add(new CTableCell({ 0, 0, 1, 1 }));
        loaded.cells.Last()->Serialize(archive, version);
        // Tested before coverPlaces, where a place outside would fail in Require and not be
        // reported as a bad archive.
        if (!loaded.isInside(loaded.cells.Last()->Place)) {
            archive.RaiseBadArchive();
        }
    }
    CArray<int> places;
    if (!loaded.coverPlaces(places)) {
        archive.RaiseBadArchive();
    }
    // The order in the record isn't relied on.
    loaded.sortCells();
    separators[Horizontal] = std::move(loaded.separators[Horizontal]);
    separators[Vertical] = std::move(loaded.separators[Vertical]);
    cells = std::move(loaded.cells);
    // The cached indices belong to the cells that were just replaced.
    cellIndices.DeleteAll();
}
