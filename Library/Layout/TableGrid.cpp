/*
 * Edits a table as two sorted lists of separators and a list of cells, whose places count columns
 * and rows and not coordinates. An edit first checks its arguments and makes the copies of cells
 * that it needs, then changes places and segments, and ends by restoring the order of the cells.
 * Lookups by place go through cellIndices, which findCells fills on demand and sortCells empties.
 * Code that uses cellIndex must therefore call findCells first, and must not reorder the cells
 * while it still looks them up.
 */
#include "Layout/TableGrid.h"

#include "ObjectLibrary/ClassRegistry.h"

#include <algorithm>

using Brv::CArray;
using Brv::CPoint;
using Brv::CPtr;
using Brv::CRect;
using Brv::Require;

namespace {

constexpr Brv::CErrorUnit unitName(L"Layout/DATableBlock", 1);

// A rectangle seen along one direction of separators, so that both are edited by the same code:
// horizontal separators bound a cell at its top and bottom, and cross its columns.
struct CAxis {
    int CRect::*Begin;
    int CRect::*End;
    int CRect::*CrossBegin;
    int CRect::*CrossEnd;
};

// Indexed by TDirection, so the order must be that of the enum: Horizontal first, then Vertical.
constexpr CAxis axes[] = {
    { &CRect::top, &CRect::bottom, &CRect::left, &CRect::right },
    { &CRect::left, &CRect::right, &CRect::top, &CRect::bottom },
};

constexpr CTableGrid::TDirection across(CTableGrid::TDirection direction)
{
    return direction == CTableGrid::Horizontal ? CTableGrid::Vertical : CTableGrid::Horizontal;
}

bool isBefore(const CPtr<CTableCell>& a, const CPtr<CTableCell>& b)
{
    return a->Place.top != b->Place.top ? a->Place.top < b->Place.top : a->Place.left < b->Place.left;
}

void checkNewSeparators(const CArray<int>& positions, int lower, int upper)
{
    // Starting from the lower edge makes one comparison serve for both the edge and the order.
    // Between 0 and 100, the positions 30, 60 pass, while 30, 30 or 0, 50 are refused. An empty
    // list passes with any edges.
    int previous = lower;
    for (const int position : positions) {
        Require(position > previous && position < upper, unitName);
        previous = position;
    }
}

Brv::CObjectArray<CTableSeparator> createSeparators(const CArray<int>& positions, int lower, int upper, int segmentCount)
{
    Brv::CObjectArray<CTableSeparator> separators;
    separators.Add(new CTableSeparator(lower, segmentCount));
    for (const int position : positions) {
        separators.Add(new CTableSeparator(position, segmentCount));
    }
    separators.Add(new CTableSeparator(upper, segmentCount));
    return separators;
}

// A copy of the cell for each place that it covers, except the first.
void addParts(const CTableCell& cell, Brv::CObjectArray<CTableCell>& parts)
{
    const CRect& whole = cell.Place;
    for (int y = whole.top; y < whole.bottom; y++) {
        for (int x = whole.left; x < whole.right; x++) {
            // The first place is left to the original, which the caller shrinks afterwards. A cell
            // at { 0, 0, 2, 2 } gives three parts, at columns and rows (1, 0), (0, 1) and (1, 1).
            if (x != whole.left || y != whole.top) {
                parts.Add(cell.Duplicate({ x, y, x + 1, y + 1 }));
            }
        }
    }
}

} // namespace

void CTableSeparator::SetType(TTableSeparatorType type, int firstSegment, int count)
{
    std::fill_n(types.begin() + firstSegment, count, type);
}

// Each cell makes its own parameter objects and keeps them for life, as the pointers are const;
// Duplicate copies values into them.
CTableCell::CTableCell(const CRect& place) :
    Place(place),
    blockPreprocessingParams(Brv::CreateObject<IBlockPreprocessingParams>(L"BlockPreprocessingParams")),
    recognizerParams(Brv::CreateObject<IRecognizerParams>(L"RecognizerParams")),
    extendedTextInfo(Brv::CreateObject<Brv::IObject>(L"Vandrel.ExtendedTextInfo"))
{
}

void CTableCell::SetExtendedTextInfo(CPtr<Brv::IObject> info)
{
    // Serialization handles this as a required object, so a null is refused here.
    Require(info != nullptr, unitName);
    extendedTextInfo = info;
}

CPtr<CTableCell> CTableCell::Duplicate(const CRect& place) const
{
    CPtr<CTableCell> copy(new CTableCell(place));
    // The mask of all ones covers every attribute, so that the copy ends with just the flags of
    // its source.
    copy->ChangeAttributes(~0u, GetAllAttributes());
    Brv::CopyObject(blockPreprocessingParams, copy->blockPreprocessingParams);
    Brv::CopyObject(recognizerParams, copy->recognizerParams);
    copy->CopyAllPropertiesFrom(this);
    return copy;
}

CTableGrid::CTableGrid()
{
    const CArray<int> noPositions;
    // With both edges at 0 no position lies between them, so AddSeparator refuses everything until
    // Initialize or SetEdges gives the grid an extent.
    separators[Horizontal] = createSeparators(noPositions, 0, 0, 1);
    separators[Vertical] = createSeparators(noPositions, 0, 0, 1);
    cells.Add(new CTableCell({ 0, 0, 1, 1 }));
}

bool CTableGrid::isInside(const CRect& rect) const
{
    // The right and bottom ends are exclusive and may equal the counts. Emptiness is tested apart,
    // since { 0, 0, 0, 0 } would pass all the other comparisons.
    return !rect.IsEmpty() && rect.left >= 0 && rect.top >= 0 && rect.right <= ColumnCount() && rect.bottom <= RowCount();
}

void CTableGrid::findCells() const
{
    if (cellIndices.IsEmpty()) {
        CArray<int> found;
        // The indices are built aside and stored only when no cell overlaps another and no place
        // is left at -1, so a failure leaves the cache empty and the next call tries again.
        Require(coverPlaces(found) && std::find(found.begin(), found.end(), -1) == found.end(), unitName);
        cellIndices = std::move(found);
    }
}

// The index of the cell at each place, or -1. False when a cell lies on another.
bool CTableGrid::coverPlaces(CArray<int>& found) const
{
    // The values are appended, so the array must come in empty. Places run row by row: with 3
    // columns, column 1 of row 2 is at 2 * 3 + 1 = 7.
    found.Add(-1, ColumnCount() * RowCount());
    for (int i = 0; i < cells.Size(); i++) {
        const CRect& place = cells[i]->Place;
        Require(isInside(place), unitName);
        for (int row = place.top; row < place.bottom; row++) {
            for (int column = place.left; column < place.right; column++) {
                int& index = found[row * ColumnCount() + column];
                if (index != -1) {
                    return false;
                }
                index = i;
            }
        }
    }
    return true;
}

int CTableGrid::FindCell(const CPoint& position) const
{
    Require(position.x >= 0 && position.x < ColumnCount() && position.y >= 0 && position.y < RowCount(), unitName);
    findCells();
    // Each place of a merged cell gives the same index: for a cell at { 0, 0, 2, 1 }, both (0, 0)
    // and (1, 0) find it.
    return cellIndex(position.x, position.y);
}

int CTableGrid::FindNotGreaterSeparator(TDirection direction, int position) const
{
    const Brv::CObjectArray<CTableSeparator>& list = separators[direction];
    // The search needs ascending positions, and steps back one from the first separator behind the
    // position. With separators at 0, 10 and 20, position 9 gives 0, 10 gives 1 and -5 gives -1.
    // Position 25 gives 2, which is the outer edge and not a column or row, so callers have to
    // check the upper end too.
    const auto* const next = std::upper_bound(list.begin(), list.end(), position,
        [](int value, const CPtr<CTableSeparator>& separator) { return value < separator->GetPosition(); });
    return static_cast<int>(next - list.begin()) - 1;
}

void CTableGrid::sortCells()
{
    // Sorting moves cells to other indices, so the cached ones would point at wrong cells.
    cellIndices.DeleteAll();
    std::sort(cells.begin(), cells.end(), isBefore);
}

void CTableGrid::deleteEmptyCells()
{
    // An edit marks a cell for removal by emptying its place. The cache isn't touched here, so
    // sortCells has to follow before the next lookup.
    const CPtr<CTableCell>* const end =
        std::remove_if(cells.begin(), cells.end(), [](const CPtr<CTableCell>& cell) { return cell->Place.IsEmpty(); });
    cells.SetSize(static_cast<int>(end - cells.begin()));
}

template<class TAction>
void CTableGrid::forInnerSegments(const CRect& rect, TAction action) const
{
    for (const TDirection direction : { Horizontal, Vertical }) {
        const CAxis& axis = axes[direction];
        // The separators at both ends are the rectangle's edges and are left out. For { 0, 0, 2, 2
        // } the action gets separator 1 of each direction with segments 0 and 1; for a single
        // place it isn't called at all.
        for (int i = rect.*axis.Begin + 1; i < rect.*axis.End; i++) {
            for (int segment = rect.*axis.CrossBegin; segment < rect.*axis.CrossEnd; segment++) {
                action(*separators[direction][i], segment);
            }
        }
    }
}

void CTableGrid::Initialize(const CRect& edges, const CArray<int>& hPositions, const CArray<int>& vPositions)
{
    // Both lists are checked before anything is built or replaced.
    checkNewSeparators(hPositions, edges.top, edges.bottom);
    checkNewSeparators(vPositions, edges.left, edges.right);
    const int columnCount = vPositions.Size() + 1;
    const int rowCount = hPositions.Size() + 1;
    Brv::CObjectArray<CTableCell> newCells;
    // The first cell lives on with its settings, and the others become copies of it; all further
    // cells of the old grid are dropped.
    newCells.Add(cells[0]);
    for (int i = 1; i < columnCount * rowCount; i++) {
        // Counting row by row makes the cells in sorted order, so no sort is needed. With 2
        // columns, i = 3 is column 1 of row 1.
        const int column = i % columnCount;
        const int row = i / columnCount;
        newCells.Add(cells[0]->Duplicate({ column, row, column + 1, row + 1 }));
    }
    separators[Horizontal] = createSeparators(hPositions, edges.top, edges.bottom, columnCount);
    separators[Vertical] = createSeparators(vPositions, edges.left, edges.right, rowCount);
    cells = std::move(newCells);
    // The first cell may have been merged over several places, so it is cut back to one.
    cells[0]->Place = { 0, 0, 1, 1 };
    cellIndices.DeleteAll();
}

void CTableGrid::SetEdges(const CRect& edges)
{
    const auto holdsInner = [](const Brv::CObjectArray<CTableSeparator>& list, int first, int last) {
        const int count = list.Size();
        // Inner separators must lie strictly between the new edges; with only two separators there
        // is nothing to hold. Both directions are tested before either one moves.
        return count == 2 || (first < list[1]->GetPosition() && last > list[count - 2]->GetPosition());
    };
    Require(holdsInner(separators[Vertical], edges.left, edges.right), unitName);
    Require(holdsInner(separators[Horizontal], edges.top, edges.bottom), unitName);
    separators[Vertical][0]->SetPosition(edges.left);
    separators[Vertical].Last()->SetPosition(edges.right);
    separators[Horizontal][0]->SetPosition(edges.top);
    separators[Horizontal].Last()->SetPosition(edges.bottom);
}

void CTableGrid::Move(const CPoint& offset)
{
    for (const CPtr<CTableSeparator>& separator : separators[Horizontal]) {
        // The sum is formed in long long, so that it can't overflow int before ToCoordinate gets
        // it.
        separator->SetPosition(Brv::ToCoordinate(0LL + separator->GetPosition() + offset.y));
    }
    for (const CPtr<CTableSeparator>& separator : separators[Vertical]) {
        separator->SetPosition(Brv::ToCoordinate(0LL + separator->GetPosition() + offset.x));
    }
}

int CTableGrid::AddSeparator(TDirection direction, int position)
{
    Brv::CObjectArray<CTableSeparator>& list = separators[direction];
    const Brv::CObjectArray<CTableSeparator>& crossing = separators[across(direction)];
    const CAxis& axis = axes[direction];
    // The column or row that is divided.
    const int part = FindNotGreaterSeparator(direction, position);
    // Positions before the first separator give -1, and those at or behind the last give the last
    // index; neither has a part to divide.
    Require(part >= 0 && part < list.Size() - 1, unitName);
    // A second separator at the same position would make a part of no size.
    Require(list[part]->GetPosition() != position, unitName);
    const int index = part + 1;
    // The cells that span the new separator keep their first half. Copies come first: nothing has
    // changed when one fails.
    Brv::CObjectArray<CTableCell> secondHalves;
    for (const CPtr<CTableCell>& cell : cells) {
        CRect half = cell->Place;
        if (half.*axis.Begin <= part && part < half.*axis.End) {
            // Written in the numbering after the insertion. Dividing row 0 of a cell over rows 0
            // to 2 (end exclusive) gives a second half from 1 to 3, and the original is later cut
            // to 0 to 1.
            half.*axis.Begin = index;
            half.*axis.End += 1;
            secondHalves.Add(cell->Duplicate(half));
        }
    }
    list.InsertAt(new CTableSeparator(position, crossing.Size() - 1), index);
    for (const CPtr<CTableSeparator>& separator : crossing) {
        // The crossing separators gain a segment for the new column or row.
        separator->DivideSegment(part);
    }
    for (const CPtr<CTableCell>& cell : cells) {
        CRect& place = cell->Place;
        // Cells behind the divided part move by one; those that span it end at the new separator;
        // those before it stay.
        if (place.*axis.Begin > part) {
            place.*axis.Begin += 1;
            place.*axis.End += 1;
        } else if (place.*axis.End > part) {
            place.*axis.End = index;
        }
    }
    cells.InsertAt(secondHalves, cells.Size());
    sortCells();
    return index;
}

void CTableGrid::DeleteSeparator(TDirection direction, int index)
{
    Brv::CObjectArray<CTableSeparator>& list = separators[direction];
    const CAxis& axis = axes[direction];
    // The outer separators are the table's edges and can't be deleted.
    Require(index > 0 && index < list.Size() - 1, unitName);
    findCells();

    // The row behind the separator goes, and the one before it takes its height. A cell that begins
    // at the separator is taken over by its neighbour of the same width; else it loses the row,
    // and with its only row it ends.
    const auto neighbourOf = [&](const CRect& place) {
        CPoint before = { place.left, place.top };
        (direction == Horizontal ? before.y : before.x)--;
        // The cached indices stay right through the loops below, because places change there but
        // cells keep their index until deleteEmptyCells.
        return cells[cellIndex(before.x, before.y)].Ptr();
    };
    const auto isTakenOver = [&](const CRect& place) {
        const CRect& neighbour = neighbourOf(place)->Place;
        return neighbour.*axis.End == index && neighbour.*axis.CrossBegin == place.*axis.CrossBegin
            && neighbour.*axis.CrossEnd == place.*axis.CrossEnd;
    };
    const auto isShortened = [&](const CRect& place) {
        return place.*axis.Begin == index && place.*axis.End > index + 1 && !isTakenOver(place);
    };
    // The next separator, inside a shortened cell until now, becomes its edge.
    CTableSeparator& next = *list[index + 1];
    for (const CPtr<CTableCell>& cell : cells) {
        const CRect& place = cell->Place;
        if (!isShortened(place)) {
            continue;
        }
        for (int i = place.*axis.CrossBegin; i < place.*axis.CrossEnd; i++) {
            // These segments are set to TST_Default below, which would overwrite a type given by a
            // client, so the deletion is refused instead.
            Require(next.GetType(i) == TST_None, unitName);
        }
    }

    for (const CPtr<CTableCell>& cell : cells) {
        CRect& place = cell->Place;
        if (place.*axis.Begin != index) {
            continue;
        }
        if (isTakenOver(place)) {
            // The end is read before the place is emptied. A neighbour is stretched by one cell at
            // most, the one with the same cross extent, so this can't upset the test for later
            // cells.
            neighbourOf(place)->Place.*axis.End = place.*axis.End;
            place = CRect();
        } else if (place.*axis.End == index + 1) {
            place = CRect();
        } else {
            next.SetType(TST_Default, place.*axis.CrossBegin, place.*axis.CrossEnd - place.*axis.CrossBegin);
        }
    }
    deleteEmptyCells();
    for (const CPtr<CTableCell>& cell : cells) {
        CRect& place = cell->Place;
        // Still in the old numbering until here. When separator 1 goes, a stretched neighbour from
        // 0 to 3 becomes 0 to 2, a shortened cell from 1 to 3 becomes 1 to 2, and a cell from 2 to
        // 3 becomes 1 to 2.
        place.*axis.Begin -= place.*axis.Begin > index ? 1 : 0;
        place.*axis.End -= place.*axis.End > index ? 1 : 0;
    }
    list.DeleteAt(index);
    for (const CPtr<CTableSeparator>& separator : separators[across(direction)]) {
        separator->DeleteSegment(index);
    }
    sortCells();
}

void CTableGrid::Merge(const CRect* rects, int count)
{
    findCells();
    // For each cell the rectangle that it goes into.
    CArray<int> targets;
    targets.Add(-1, cells.Size());
    for (int i = 0; i < count; i++) {
        const CRect& rect = rects[i];
        Require(isInside(rect), unitName);
        for (int row = rect.top; row < rect.bottom; row++) {
            for (int column = rect.left; column < rect.right; column++) {
                const int cell = cellIndex(column, row);
                const CRect& place = cells[cell]->Place;
                // A cell claimed by another rectangle means that the two overlap, so even the same
                // rectangle given twice is refused.
                Require(targets[cell] == -1 || targets[cell] == i, unitName);
                // A rectangle must not cut through a cell that is already merged.
                Require(place.left >= rect.left && place.top >= rect.top && place.right <= rect.right
                        && place.bottom <= rect.bottom,
                    unitName);
                targets[cell] = i;
            }
        }
    }
    for (int i = 0; i < cells.Size(); i++) {
        if (targets[i] == -1) {
            continue;
        }
        const CRect& rect = rects[targets[i]];
        CRect& place = cells[i]->Place;
        // The cell in the top left corner takes the whole rectangle and keeps its settings; the
        // others are emptied. On a 2 by 2 grid, { 0, 0, 2, 1 } leaves three cells.
        place = place.left == rect.left && place.top == rect.top ? rect : CRect();
    }
    deleteEmptyCells();
    sortCells();
    for (int i = 0; i < count; i++) {
        // The number of separators hasn't changed, so the rectangles still fit the grid.
        forInnerSegments(rects[i], [](CTableSeparator& separator, int segment) { separator.SetType(TST_None, segment, 1); });
    }
}

void CTableGrid::Split(const CRect& rect)
{
    Require(isInside(rect), unitName);
    findCells();
    const auto drawLine = [](CTableSeparator& separator, int segment) {
        // Only segments without a type get a line; types that a client chose stay.
        if (separator.GetType(segment) == TST_None) {
            separator.SetType(TST_Default, segment, 1);
        }
    };
    CArray<bool> isSplit;
    isSplit.Add(false, cells.Size());
    Brv::CObjectArray<CTableCell> parts;
    for (int row = rect.top; row < rect.bottom; row++) {
        for (int column = rect.left; column < rect.right; column++) {
            const int index = cellIndex(column, row);
            if (!isSplit[index]) {
                // A cell that the rectangle merely touches is split whole, with its places outside
                // too. The flag keeps a cell of several places from being copied more than once.
                addParts(*cells[index], parts);
                isSplit[index] = true;
            }
        }
    }
    for (int i = 0; i < isSplit.Size(); i++) {
        CRect& place = cells[i]->Place;
        if (isSplit[i]) {
            // The lines need the full extent of the cell, so they are drawn before its place
            // shrinks to the first one.
            forInnerSegments(place, drawLine);
            place = { place.left, place.top, place.left + 1, place.top + 1 };
        }
    }
    cells.InsertAt(parts, cells.Size());
    sortCells();
    // This also reaches the borders between cells that were separate before, where a segment may
    // have been set to TST_None.
    forInnerSegments(rect, drawLine);
}

void CTableGrid::Check() const
{
    for (const TDirection direction : { Horizontal, Vertical }) {
        Require(separators[direction].Size() >= 2, unitName);
        for (const CPtr<CTableSeparator>& separator : separators[direction]) {
            Require(separator->SegmentCount() == separators[across(direction)].Size() - 1, unitName);
        }
    }
    Require(std::is_sorted(cells.begin(), cells.end(), isBefore), unitName);
    // Emptied so that findCells really tests the coverage again and doesn't trust an earlier
    // result.
    cellIndices.DeleteAll();
    findCells();
}
