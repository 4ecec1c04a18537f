/*
 * Implements the table block: a grid cut by vertical and horizontal separators, with a type for
 * each separator segment and cells that may cover several places. Separators come first, because
 * each new one resets the segment types, the merges and the cells. The cells are made on first use
 * by GetCells, GetCell or MergeCells. The cell list owns them, while a second array says for each
 * place of the grid which cell covers it.
 */
#include "Interfaces/DocumentProcessing/TableBlock.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Modules/DocumentProcessing/Block.h"

#include <algorithm>

using namespace DocumentProcessing;
using Brv::CArray;
using Brv::CPtr;
using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"DocumentProcessing/TableBlock";

// The place is half open, as the getters' names say: { 1, 0, 3, 1 } covers columns 1 and 2 of row
// 0.
class CTableCell : public ITableCell {
public:
    // In columns and rows.
    Brv::CRect Place;

    explicit CTableCell(const Brv::CRect& place) : Place(place) {}

    int GetFirstColumn() const override { return Place.left; }
    int GetPastLastColumn() const override { return Place.right; }
    int GetFirstRow() const override { return Place.top; }
    int GetPastLastRow() const override { return Place.bottom; }
    IBlock* GetContent() const override { return content; }
    void SetContent(IBlock* newContent) override { content = newContent; }

private:
    // Each new cell creates a whole text block, which makes cells costly to build and throw away.
    CPtr<IBlock> content = Brv::CreateObject<IBlock>(L"DocumentProcessing.TextBlock");
};

// Lists each cell once, even when it covers many places, so the count falls with a merge.
class CTableCells : public ITableCells {
public:
    Brv::CObjectArray<CTableCell> Cells;

    int Count() const override { return Cells.Size(); }
    ITableCell* Item(int index) override { return Cells[index]; }
};

// The separators between the cells of one direction, and the types of the segments of all.
struct CSeparators {
    // Kept in ascending order. The two edges of the table are not in it, but count as separators 0
    // and GetPartCount() everywhere else.
    CArray<int> Positions;
    CArray<TTableBlockSeparatorType> Types;

    int GetPartCount() const { return Positions.Size() + 1; }
    void Add(int position)
    {
        // With 10 and 30 present, 20 goes to index 1. An equal position goes behind the one
        // already there and yields a part of no width.
        const int index = static_cast<int>(std::upper_bound(Positions.begin(), Positions.end(), position) - Positions.begin());
        Positions.InsertAt(position, index);
    }
    int GetPosition(int separator, int firstEdge, int lastEdge) const
    {
        // With positions 100 and 200 there are three parts: separator 0 is the first edge, 3 the
        // last one, and 2 gives Positions[1], which is 200.
        Require(separator >= 0 && separator <= GetPartCount(), unitName);
        return separator == 0 ? firstEdge : separator == GetPartCount() ? lastEdge : Positions[separator - 1];
    }
};

class CTableBlock : public CBlockImpl<ITableBlock, 3> {
public:
    // Even a table without separators has one cell and four segments around it, so the types need
    // their sizes from the start.
    CTableBlock() { makeGrid(); }

    int GetColumnCount() const override { return vertical.GetPartCount(); }
    int GetRowCount() const override { return horizontal.GetPartCount(); }
    int GetVerticalSeparatorPosition(int separator) const override;
    int GetHorizontalSeparatorPosition(int separator) const override;
    void AddVerticalSeparator(int position) override;
    void AddHorizontalSeparator(int position) override;

    TTableBlockSeparatorType GetVerticalSegmentType(int separator, int row) const override
    {
        return vertical.Types[verticalSegment(separator, row)];
    }
    void SetVerticalSegmentType(int separator, int row, TTableBlockSeparatorType type) override
    {
        vertical.Types[verticalSegment(separator, row)] = type;
    }
    TTableBlockSeparatorType GetHorizontalSegmentType(int separator, int column) const override
    {
        return horizontal.Types[horizontalSegment(separator, column)];
    }
    void SetHorizontalSegmentType(int separator, int column, TTableBlockSeparatorType type) override
    {
        horizontal.Types[horizontalSegment(separator, column)] = type;
    }

    void MergeCells(int firstColumn, int columnCount, int firstRow, int rowCount) override;
    ITableCells* GetCells() const override;
    ITableCell* GetCell(int column, int row) const override { return cellAt(column, row); }

private:
    CSeparators vertical;
    CSeparators horizontal;
    // Made when they are first asked for: a cell for every place would be lost with each new separator.
    mutable CPtr<CTableCells> cells{ new CTableCells };
    // The cell that covers each place, row by row.
    mutable CArray<CTableCell*> places;

    void makeGrid();
    void makeCells() const;
    int verticalSegment(int separator, int row) const;
    int horizontalSegment(int separator, int column) const;
    CTableCell*& cellAt(int column, int row) const;
};

// Must run after each change of the separators, as the sizes and the index formulas depend on the
// counts. Cell pointers handed out before do not outlive it unless the caller holds the cells
// itself.
void CTableBlock::makeGrid()
{
    vertical.Types.DeleteAll();
    // The edges count too: three columns and two rows need 4 * 2 = 8 vertical segments and 3 * 3 =
    // 9 horizontal ones. Emptying the array first keeps types of the old grid from turning up at
    // the wrong segments.
    vertical.Types.SetSize((GetColumnCount() + 1) * GetRowCount());
    horizontal.Types.DeleteAll();
    horizontal.Types.SetSize((GetRowCount() + 1) * GetColumnCount());
    cells->Cells.DeleteAll();
    places.DeleteAll();
}

void CTableBlock::makeCells() const
{
    // A grid has at least one place, so an empty array can only mean that the cells are not made
    // yet.
    if (!places.IsEmpty()) {
        return;
    }
    for (int row = 0; row < GetRowCount(); row++) {
        for (int column = 0; column < GetColumnCount(); column++) {
            cells->Cells.Add(new CTableCell({ column, row, column + 1, row + 1 }));
            // A plain pointer; the list above keeps the cell alive. This order of the loops gives
            // the index that cellAt computes.
            places.Add(cells->Cells.Last());
        }
    }
}

int CTableBlock::GetVerticalSeparatorPosition(int separator) const
{
    // The edges are read from the region at each call, so they follow a new region, while inner
    // separators stay where they were put. The block must have a region here.
    const Brv::CRect bounds = GetRegion()->GetBoundingRect();
    return vertical.GetPosition(separator, bounds.left, bounds.right);
}

int CTableBlock::GetHorizontalSeparatorPosition(int separator) const
{
    const Brv::CRect bounds = GetRegion()->GetBoundingRect();
    return horizontal.GetPosition(separator, bounds.top, bounds.bottom);
}

void CTableBlock::AddVerticalSeparator(int position)
{
    vertical.Add(position);
    makeGrid();
}

void CTableBlock::AddHorizontalSeparator(int position)
{
    horizontal.Add(position);
    makeGrid();
}

int CTableBlock::verticalSegment(int separator, int row) const
{
    Require(separator >= 0 && separator <= GetColumnCount() && row >= 0 && row < GetRowCount(), unitName);
    // With two rows, separator 3 and row 1 give 3 * 2 + 1 = 7, the last of the eight segments of a
    // table with three columns.
    return separator * GetRowCount() + row;
}

int CTableBlock::horizontalSegment(int separator, int column) const
{
    Require(separator >= 0 && separator <= GetRowCount() && column >= 0 && column < GetColumnCount(), unitName);
    return separator * GetColumnCount() + column;
}

// Returns a reference to the entry, so that MergeCells can point a place at another cell.
CTableCell*& CTableBlock::cellAt(int column, int row) const
{
    Require(column >= 0 && column < GetColumnCount() && row >= 0 && row < GetRowCount(), unitName);
    makeCells();
    return places[row * GetColumnCount() + column];
}

ITableCells* CTableBlock::GetCells() const
{
    makeCells();
    return cells;
}

void CTableBlock::MergeCells(int firstColumn, int columnCount, int firstRow, int rowCount)
{
    // Only the counts are checked here; the first column and row are checked by cellAt in the loop
    // below.
    Require(columnCount > 0 && columnCount <= GetColumnCount() && rowCount > 0 && rowCount <= GetRowCount(), unitName);
    const Brv::CRect merged(firstColumn, firstRow, firstColumn + columnCount, firstRow + rowCount);
    const auto isInside = [&](const Brv::CRect& place) {
        return place.left >= merged.left && place.top >= merged.top && place.right <= merged.right
            && place.bottom <= merged.bottom;
    };
    // A pass that only checks, so a refused merge leaves the table as it was. A cell over columns
    // 1 and 2 cannot be merged into columns 0 and 1, since its right side 3 lies beyond 2.
    for (int row = merged.top; row < merged.bottom; row++) {
        for (int column = merged.left; column < merged.right; column++) {
            Require(isInside(cellAt(column, row)->Place), unitName);
        }
    }
    // The top left cell survives with its content; the contents of the others leave the table with
    // them.
    CTableCell* const first = cellAt(merged.left, merged.top);
    // The places are redirected before the list shrinks, so none is left pointing at a removed
    // cell.
    for (int row = merged.top; row < merged.bottom; row++) {
        for (int column = merged.left; column < merged.right; column++) {
            cellAt(column, row) = first;
        }
    }
    Brv::CObjectArray<CTableCell>& list = cells->Cells;
    // The surviving cell lies inside as well and must be exempted by its pointer. The remaining
    // cells keep their order.
    CPtr<CTableCell>* const end = std::remove_if(list.begin(), list.end(),
        [&](const CPtr<CTableCell>& cell) { return cell.Ptr() != first && isInside(cell->Place); });
    list.SetSize(static_cast<int>(end - list.begin()));
    first->Place = merged;
}

const Brv::CClassRegistrar<CTableBlock> registrar(L"DocumentProcessing.TableBlock");

} // namespace
