/*
 * Keeps the lines, cells and separators of a table in step. The cells live in a list ascending by
 * number, while a grid of pointers tells which cell covers a place; the positions of the lines
 * determine the size of the grid and of both separator arrays. Setting a separator and moving,
 * inserting or deleting a line follow one order: check the arguments, record an undo event, notify
 * the sinks, change, notify again. Loading takes the lines first, then the cells, then the
 * separators, as each step needs the one before.
 */
#include "Text/Content/Tables/TextTable.h"

#include "Text/Content/Tables/TextTableUndoEvents.h"
#include "Text/Content/TextStorage.h"

#include <algorithm>

namespace {

constexpr const wchar_t* unitName = L"Text/TextTable";

// The first line is at 0.
Brv::CArray<int> positionsOf(const Brv::CArray<int>& sizes)
{
    Brv::CArray<int> positions;
    // No sizes give no positions rather than a single 0. Otherwise there is one position more than
    // sizes: 30 and 50 become 0, 30 and 80.
    if (sizes.IsEmpty()) {
        return positions;
    }
    positions.SetBufferSize(sizes.Size() + 1);
    positions.Add(0);
    for (const int size : sizes) {
        int position = 0;
        // A sum that doesn't fit an int is refused, since a wrapped position would break the
        // ascending order.
        Brv::Require(!__builtin_add_overflow(positions.Last(), size, &position), unitName);
        positions.Add(position);
    }
    return positions;
}

} // namespace

CTextTable::CTextTable(CTextStorage* storage) :
    CStreamElement(storage)
{
    // Even an empty table needs its arrays sized: one vertical line with no rows and one
    // horizontal line with no columns, as Check expects.
    setLines({}, {});
}

CTextTable::CTextTable(CTextStorage* storage, const CBlockId& block) :
    CStreamElement(storage, block)
{
    setLines({}, {});
}

void CTextTable::InitializeGrid(const Brv::CArray<int>& columnWidths, const Brv::CArray<int>& rowHeights)
{
    Brv::Require(!columnWidths.IsEmpty() && !rowHeights.IsEmpty(), unitName);
    setLines(positionsOf(columnWidths), positionsOf(rowHeights));
}

// Without cells, and all separators are borders.
void CTextTable::setLines(CPositions&& newVPositions, CPositions&& newHPositions)
{
    // Three positions bound two columns. An empty list would give -1, hence the maximum with 0.
    const int columns = std::max(newVPositions.Size() - 1, 0);
    const int rows = std::max(newHPositions.Size() - 1, 0);
    // The new arrays are sized before the table is touched, so a failure to get memory leaves the
    // old content whole.
    CTwoDimensionArray<CTextTableCell*> newGrid;
    CSeparators newVSeparators;
    CSeparators newHSeparators;
    newGrid.SetSize(columns, rows);
    newVSeparators.SetSize(columns + 1, rows);
    newHSeparators.SetSize(columns, rows + 1);

    // The grid holds plain pointers to these cells, so it has to be replaced right after they go.
    cells.DeleteAll();
    grid = std::move(newGrid);
    vPositions = std::move(newVPositions);
    hPositions = std::move(newHPositions);
    vSeparators = std::move(newVSeparators);
    hSeparators = std::move(newHSeparators);
}

ITextTableCell* CTextTable::CreateCell(const Brv::CRect& position)
{
    const Brv::CPtr<CTextTableCell> cell(new CTextTableCell(this, position));
    // This comes first because it checks the rectangle; the separators may be changed only once
    // that has passed. Loading enters cells without the second step, as it reads the separators
    // from the archive.
    enterCell(cell);
    setInsideCell(position);
    return cell;
}

// A new cell, on places that have none.
void CTextTable::enterCell(CTextTableCell* cell)
{
    const Brv::CRect& position = cell->GetPosition();
    requireInside(position);
    // Right and bottom are exclusive: (0, 1, 2, 2) covers the places (0, 1) and (1, 1). The whole
    // rectangle is checked before anything is written, so a refused cell leaves list and grid
    // unchanged.
    for (int x = position.left; x < position.right; x++) {
        for (int y = position.top; y < position.bottom; y++) {
            Brv::Require(grid.At(x, y) == nullptr, unitName);
        }
    }
    // Appending keeps the list ascending only while a new cell has a higher number than those
    // before it. The binary search in indexOfNumber depends on that.
    cells.Add(cell);
    coverPlaces(cell);
}

void CTextTable::coverPlaces(CTextTableCell* cell)
{
    const Brv::CRect& position = cell->GetPosition();
    for (int x = position.left; x < position.right; x++) {
        for (int y = position.top; y < position.bottom; y++) {
            grid.At(x, y) = cell;
        }
    }
}

void CTextTable::setInsideCell(const Brv::CRect& position)
{
    ForEachSeparatorInside(position, [this](bool isVertical, int line, int across) {
        separatorAt(isVertical, line, across).Type = CTextTableSeparator::InsideCell;
    });
}

void CTextTable::requireInside(const Brv::CRect& position) const
{
    Brv::Require(position.left >= 0 && position.top >= 0 && !position.IsEmpty(), unitName);
    Brv::Require(position.right <= GetColumnCount() && position.bottom <= GetRowCount(), unitName);
}

CTextTableCell* CTextTable::Cell(int index)
{
    Brv::Require(index >= 0 && index < cells.Size(), unitName);
    return cells[index];
}

CTextTableCell* CTextTable::cellAt(const Brv::CPoint& place) const
{
    // A place outside the grid is an error, while a place inside it that no cell covers gives
    // null.
    Brv::Require(place.x >= 0 && place.x < GetColumnCount() && place.y >= 0 && place.y < GetRowCount(), unitName);
    return grid.At(place.x, place.y);
}

int CTextTable::FindCellIndex(const Brv::CPoint& place) const
{
    const CTextTableCell* const cell = cellAt(place);
    Brv::Require(cell != nullptr, unitName);
    return indexOf(cell);
}

int CTextTable::indexOf(const CTextTableCell* cell) const
{
    // The search goes by number alone, so the cell found must still be compared with the one
    // wanted; a cell of another table could have the same number.
    const int index = indexOfNumber(cell->Number());
    Brv::Require(index < cells.Size() && cells[index] == cell, unitName);
    return index;
}

// Of the first cell that has this number or a higher one.
int CTextTable::indexOfNumber(int number) const
{
    // With the numbers 2, 5 and 9, a search for 5 gives index 1, for 6 index 2, and for 10 index
    // 3, which is the size of the list. Callers must allow for that last case.
    const auto* const found = std::lower_bound(cells.begin(), cells.end(), number,
        [](const CTextTableCell* cell, int wanted) { return cell->Number() < wanted; });
    return static_cast<int>(found - cells.begin());
}

const CTextTableSeparator& CTextTable::GetSeparator(bool isVertical, int line, int across) const
{
    // There is one line more than there are columns or rows, so the line may equal the count, but
    // the place across it may not. With 2 columns the vertical lines are 0 to 2.
    const int lastLine = isVertical ? GetColumnCount() : GetRowCount();
    const int acrossCount = isVertical ? GetRowCount() : GetColumnCount();
    Brv::Require(line >= 0 && line <= lastLine && across >= 0 && across < acrossCount, unitName);
    // Both arrays are addressed by x, then y, so the line comes first for vertical separators and
    // second for horizontal ones.
    return isVertical ? vSeparators.At(line, across) : hSeparators.At(across, line);
}

CTextTableSeparator& CTextTable::separatorAt(bool isVertical, int line, int across)
{
    return const_cast<CTextTableSeparator&>(GetSeparator(isVertical, line, across));
}

void CTextTable::SetSeparator(bool isVertical, int line, int across, const CTextTableSeparator& separator)
{
    // The argument may be this table's own.
    const CTextTableSeparator replacement = separator;
    // Fetched first because this checks the indices: a bad one fails before an undo event is
    // recorded or a sink notified.
    CTextTableSeparator& changed = separatorAt(isVertical, line, across);
    // Recorded while the table still has the old separator.
    Storage().Record<CTextTableSetSeparatorUndo>(this, isVertical, line, across);
    notifySinks(&ITextTableNotification::NotifyBeforeTextTableAttributesChange, this);
    changed = replacement;
    notifySinks(&ITextTableNotification::NotifyAfterTextTableAttributesChange, this);
}

int CTextTable::GetLinePosition(bool isVertical, int line) const
{
    Brv::Require(line >= 0 && line < positions(isVertical).Size(), unitName);
    return positions(isVertical)[line];
}

void CTextTable::SetLinePosition(bool isVertical, int line, int position)
{
    CPositions& changed = positions(isVertical);
    // The outer lines are excluded, which also guarantees that both neighbours used below exist.
    Brv::Require(line > 0 && line < changed.Size() - 1, unitName);
    Brv::Require(changed[line - 1] < position && position < changed[line + 1], unitName);
    Storage().Record<CTextTableSetSeparatorPosUndo>(this, isVertical, line);
    notifySinks(&ITextTableNotification::NotifyBeforeTextTableAttributesChange, this);
    changed[line] = position;
    notifySinks(&ITextTableNotification::NotifyAfterTextTableAttributesChange, this);
}

void CTextTable::InsertLine(bool isVertical, int index, int position)
{
    CPositions& changed = positions(isVertical);
    Brv::Require(index >= 0 && index < changed.Size() - 1, unitName);
    Brv::Require(changed[index] < position && position < changed[index + 1], unitName);
    const int columns = GetColumnCount() + (isVertical ? 1 : 0);
    const int rows = GetRowCount() + (isVertical ? 0 : 1);
    // Room is made before the undo event and the first notification, so a lack of memory shows
    // while nothing has been changed or announced.
    changed.SetBufferSize(changed.Size() + 1);
    grid.MakeRoom(columns, rows);
    vSeparators.MakeRoom(columns + 1, rows);
    hSeparators.MakeRoom(columns, rows + 1);

    Storage().Record<CTextTableInsertSeparatorUndo>(this, isVertical, index);
    notifySinks(&ITextTableNotification::NotifyBeforeTextTableStructureChange, this);
    // Both halves of a split place belong to the same cell, so the new line lies inside cells
    // along its whole length.
    constexpr CTextTableSeparator inside{ CTextTableSeparator::InsideCell, 0 };
    changed.InsertAt(position, index + 1);
    if (isVertical) {
        // The two new columns both take over the cells and horizontal separators of the old one;
        // just the vertical line between them is new.
        grid.DuplicateColumn(index);
        hSeparators.DuplicateColumn(index);
        vSeparators.InsertColumn(index + 1, inside);
    } else {
        grid.DuplicateRow(index);
        vSeparators.DuplicateRow(index);
        hSeparators.InsertRow(index + 1, inside);
    }
    // The line numbers have shifted, so the rectangles of the cells must follow, or they would no
    // longer agree with the grid.
    for (const Brv::CPtr<CTextTableCell>& cell : cells) {
        isVertical ? cell->InsertVSeparator(index) : cell->InsertHSeparator(index);
    }
    notifySinks(&ITextTableNotification::NotifyAfterTextTableStructureChange, this);
}

bool CTextTable::DeleteLine(bool isVertical, int line)
{
    CPositions& changed = positions(isVertical);
    Brv::Require(line > 0 && line < changed.Size() - 1, unitName);
    // Tested before recording, so a refused deletion leaves no undo event and no notification.
    if (!runsThroughCells(isVertical, line)) {
        return false;
    }
    Storage().Record<CTextTableDeleteSeparatorUndo>(this, isVertical, line);
    notifySinks(&ITextTableNotification::NotifyBeforeTextTableStructureChange, this);
    changed.DeleteAt(line);
    if (isVertical) {
        // The columns on both sides of the line hold the same cells, so one can go without a cell
        // being lost. The column before the line stays and keeps its own horizontal separators.
        grid.DeleteColumn(line);
        hSeparators.DeleteColumn(line);
        vSeparators.DeleteColumn(line);
    } else {
        grid.DeleteRow(line);
        vSeparators.DeleteRow(line);
        hSeparators.DeleteRow(line);
    }
    for (const Brv::CPtr<CTextTableCell>& cell : cells) {
        isVertical ? cell->DeleteVSeparator(line) : cell->DeleteHSeparator(line);
    }
    notifySinks(&ITextTableNotification::NotifyAfterTextTableStructureChange, this);
    return true;
}

// Whether no cell begins or ends at the line.
bool CTextTable::runsThroughCells(bool isVertical, int line) const
{
    const int acrossCount = isVertical ? GetRowCount() : GetColumnCount();
    for (int across = 0; across < acrossCount; across++) {
        const CTextTableCell* const before = isVertical ? grid.At(line - 1, across) : grid.At(across, line - 1);
        const CTextTableCell* const after = isVertical ? grid.At(line, across) : grid.At(across, line);
        if (before != after) {
            return false;
        }
        // With the same cell on both sides, a separator of another type means inconsistent data,
        // which is an error and not a reason to return false.
        Brv::Require(GetSeparator(isVertical, line, across).Type == CTextTableSeparator::InsideCell, unitName);
    }
    return true;
}

void CTextTable::Load()
{
    for (const Brv::CPtr<CTextTableCell>& cell : cells) {
        cell->Load(&Storage());
    }
    captions.Load(Storage());
}

void CTextTable::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(5);
    serializeHead(archive, version, { .Column = 2, .GuidIds = 3, .RegionAndParams = 4, .ExactRegion = 5 });
    if (archive.IsLoading()) {
        // Making the lines also sizes the grid and the separator arrays. Cells are checked against
        // that grid, so they can't be read earlier.
        loadLines(archive, version);
        loadCells(archive);
    } else {
        archive << hPositions << vPositions << cells.Size();
        for (const Brv::CPtr<CTextTableCell>& cell : cells) {
            archive << cell->GetPosition() << *cell;
        }
    }
    // No counts are archived for the separators: their number follows from the lines. The order,
    // horizontal before vertical, is part of the format.
    for (CSeparators* const separators : { &hSeparators, &vSeparators }) {
        for (CTextTableSeparator& separator : *separators) {
            separator.Serialize(archive);
        }
    }
    captions.Serialize(archive, Storage());
    requireIds();
}

void CTextTable::loadLines(Brv::CArchive& archive, int version)
{
    CPositions newHPositions;
    CPositions newVPositions;
    archive >> newHPositions >> newVPositions;
    if (version == 0) {
        // The oldest tables have heights and widths.
        newHPositions = positionsOf(newHPositions);
        newVPositions = positionsOf(newVPositions);
    }
    // Each place has separators, which are yet to come.
    const long long places = static_cast<long long>(newHPositions.Size()) * newVPositions.Size();
    Brv::Require(places <= INT_MAX, unitName);
    archive.CheckCount(static_cast<int>(places), sizeof(CTextTableCell*));
    setLines(std::move(newVPositions), std::move(newHPositions));
}

void CTextTable::loadCells(Brv::CArchive& archive)
{
    int count = 0;
    archive >> count;
    // A cell covers at least one place and no two may overlap, so a grid of 2 by 2 can have 4
    // cells at most.
    Brv::Require(count >= 0 && count <= static_cast<long long>(GetColumnCount()) * GetRowCount(), unitName);
    for (int i = 0; i < count; i++) {
        Brv::CRect position;
        archive >> position;
        const Brv::CPtr<CTextTableCell> cell(new CTextTableCell(this, position));
        archive >> *cell;
        enterCell(cell);
    }
}

void CTextTable::Check() const
{
    const int columns = GetColumnCount();
    const int rows = GetRowCount();
    Brv::Require(columns == std::max(vPositions.Size() - 1, 0) && rows == std::max(hPositions.Size() - 1, 0), unitName);
    Brv::Require(vSeparators.Width() == columns + 1 && vSeparators.Height() == rows, unitName);
    Brv::Require(hSeparators.Width() == columns && hSeparators.Height() == rows + 1, unitName);
    // Adds up the areas of the cells, then takes one off for each covered place of the grid. Cells
    // of 1, 1 and 2 places on a full grid of 2 by 2 give 4 - 4 = 0; an overlap would leave a
    // remainder.
    long long places = 0;
    for (int i = 0; i < cells.Size(); i++) {
        // Strictly ascending numbers are what the binary search behind indexOf needs, so this loop
        // must precede the calls below.
        Brv::Require(i == 0 || cells[i - 1]->Number() < cells[i]->Number(), unitName);
        const Brv::CRect& position = cells[i]->GetPosition();
        requireInside(position);
        places += static_cast<long long>(position.Width()) * position.Height();
    }
    for (int x = 0; x < columns; x++) {
        for (int y = 0; y < rows; y++) {
            const CTextTableCell* const cell = grid.At(x, y);
            if (cell == nullptr) {
                continue;
            }
            // Called for its check that the cell in the grid is also in the list; the index isn't
            // needed.
            indexOf(cell);
            const Brv::CRect& position = cell->GetPosition();
            Brv::Require(position.left <= x && x < position.right && position.top <= y && y < position.bottom, unitName);
            places--;
        }
    }
    // None covers another.
    Brv::Require(places == 0, unitName);
}

void CTextTableSeparator::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    archive.SerializeSmallValue(Type);
    archive.SerializeSmallValue(Value);
}
