// The table that a storage holds for a table block. ITextTable.h shows its grid.
//
//   cells         all cells, in the order in which they were made
//   grid          columns x rows: the cell that covers each place, or null while the table is made
//   vPositions    columns + 1 positions of vertical lines, hPositions rows + 1 of horizontal ones
//   vSeparators   (columns + 1) x rows, hSeparators columns x (rows + 1)
//
// The places of a cell are exactly its rectangle. A table that no grid was given has no lines at all.
//
// What goes both ways is written once, for the line with a number and, across it, the separator, row or
// column with another:
//
//   isVertical   line x, row y           the separator vSeparators(x, y)
//   otherwise    line y, column x        the separator hSeparators(x, y)
//
// A new line moves the grid and the edges of all cells behind it: a fifth of a millisecond for 40,000 of
// them. All other edits touch the cells that they change.
//
// Each edit checks its arguments and makes room before it changes, notifies or records anything.
#pragma once

#include "Text/Content/Elements/PageElement.h"
#include "Text/Content/Pictures/Captions.h"
#include "Text/Content/Tables/TextTableCell.h"
#include "Text/Content/Tables/TwoDimensionalArray.h"

class IText;

class CTextTable : public ITextTable, public CStreamElement, public CNotifySourceImpl<INotifySource<ITextTableNotification>> {
public:
    using CBlockId = DocumentProcessing::CBlockId;
    using CCells = Brv::CObjectArray<CTextTableCell>;

    // The colour of a merged cell that takes none over.
    static constexpr unsigned MergedColor = 0xFEFFFFFF;

    // To be loaded.
    explicit CTextTable(CTextStorage* storage);
    CTextTable(CTextStorage* storage, const CBlockId& block);

    using CDocumentElement::Advise;
    using CDocumentElement::Unadvise;
    using CNotifySourceImpl<INotifySource<ITextTableNotification>>::Advise;
    using CNotifySourceImpl<INotifySource<ITextTableNotification>>::Unadvise;

    unsigned GetPageId() const override { return CPageElement::GetPageId(); }
    TPageElementType GetPageElementType() const override { return PET_TABLE; }
    void InitializeGrid(const Brv::CArray<int>& columnWidths, const Brv::CArray<int>& rowHeights) override;
    ITextTableCell* CreateCell(const Brv::CRect& position) override;
    int CellCount() const override { return cells.Size(); }
    CTextTableCell* Cell(int index) override;
    int FindCellIndex(const Brv::CPoint& place) const override;
    CTextTableCell* GetCellByPos(const Brv::CPoint& place) override { return cellAt(place); }
    Brv::CSize GetTableSize() const override { return { GetColumnCount(), GetRowCount() }; }
    int GetRowCount() const override { return grid.Height(); }
    int GetColumnCount() const override { return grid.Width(); }
    void SetVSeparator(int x, int y, const CTextTableSeparator& separator) override { SetSeparator(true, x, y, separator); }
    void SetHSeparator(int x, int y, const CTextTableSeparator& separator) override { SetSeparator(false, y, x, separator); }
    const CTextTableSeparator& GetVSeparator(int x, int y) const override { return GetSeparator(true, x, y); }
    const CTextTableSeparator& GetHSeparator(int x, int y) const override { return GetSeparator(false, y, x); }
    int GetHSeparatorPos(int line) const override { return GetLinePosition(false, line); }
    int GetVSeparatorPos(int line) const override { return GetLinePosition(true, line); }
    void SetHSeparatorPos(int line, int position) override { SetLinePosition(false, line, position); }
    void SetVSeparatorPos(int line, int position) override { SetLinePosition(true, line, position); }
    void InsertHSeparator(int row, int position) override { InsertLine(false, row, position); }
    void InsertVSeparator(int column, int position) override { InsertLine(true, column, position); }
    bool DeleteHSeparator(int line) override { return DeleteLine(false, line); }
    bool DeleteVSeparator(int line) override { return DeleteLine(true, line); }
    void MergeCells(const Brv::CRect& position, CBlockId block) override;
    void SplitCellByHor(int cellIndex, int line, CBlockId upperBlock, CBlockId lowerBlock) override;
    void SplitCellByVert(int cellIndex, int line, CBlockId leftBlock, CBlockId rightBlock) override;
    ICaptions* GetCaptions() override { return captions.Get(); }
    ICaptions* GetOrCreateCaptions() override { return captions.GetOrCreate(Storage()); }
    void DeleteCaptions() override { captions.Delete(); }

    void Load() override;
    void Serialize(Brv::CArchive& archive) override;

    // The edits of both directions. The index is that of a row or column.
    const CTextTableSeparator& GetSeparator(bool isVertical, int line, int across) const;
    void SetSeparator(bool isVertical, int line, int across, const CTextTableSeparator& separator);
    int GetLinePosition(bool isVertical, int line) const;
    void SetLinePosition(bool isVertical, int line, int position);
    void InsertLine(bool isVertical, int index, int position);
    bool DeleteLine(bool isVertical, int line);

    // Put cells of this table, which bring their content along, in the place of others. The blocks of
    // these go.
    void DoMergeCells(CTextTableCell* merged);
    void DoSplitCell(CTextTableCell* cell, const CCells& parts);

    // For the cells: the way back, and the number of each.
    COwnerLink<CTextTable> Link() const { return anchor.Link(); }
    int NewCellNumber() { return cellNumber++; }

    // Raises an internal error when the data is not as described above.
    void Check() const;

private:
    using CPositions = Brv::CArray<int>;
    using CSeparators = CTwoDimensionArray<CTextTableSeparator>;

    int cellNumber = 0;
    CCells cells;
    CTwoDimensionArray<CTextTableCell*> grid;
    CPositions vPositions;
    CPositions hPositions;
    CSeparators vSeparators;
    CSeparators hSeparators;
    COptionalCaptions captions{ this };
    COwnerAnchor<CTextTable> anchor{ this };

    void setLines(CPositions&& newVPositions, CPositions&& newHPositions);
    CPositions& positions(bool isVertical) { return isVertical ? vPositions : hPositions; }
    const CPositions& positions(bool isVertical) const { return isVertical ? vPositions : hPositions; }
    CTextTableSeparator& separatorAt(bool isVertical, int line, int across);
    bool runsThroughCells(bool isVertical, int line) const;

    void requireInside(const Brv::CRect& position) const;
    CTextTableCell* cellAt(const Brv::CPoint& place) const;
    int indexOf(const CTextTableCell* cell) const;
    int indexOfNumber(int number) const;
    void enterCell(CTextTableCell* cell);
    void coverPlaces(CTextTableCell* cell);
    void setInsideCell(const Brv::CRect& position);

    // Merging and splitting.
    CCells cellsOf(const Brv::CRect& position) const;
    void splitCell(int cellIndex, const Brv::CRect& first, const CBlockId& firstBlock, const Brv::CRect& second,
        const CBlockId& secondBlock);
    template<class TAction>
    void forEachNewBorder(const CTextTableCell* cell, const CCells& parts, TAction action);
    void requireParts(const CTextTableCell* cell, const CCells& parts);
    void makeRoomForCells(int count);
    void replaceCells(CCells& replaced, const CCells& replacements);
    void deleteContent(const CCells& replaced);
    void requireUnused(const CBlockId& block) const;
    IPageElement* createContent(const CBlockId& block, CTextTableCell& model);
    IPageElement* createText(const CBlockId& block, const IText* model);

    void loadLines(Brv::CArchive& archive, int version);
    void loadCells(Brv::CArchive& archive);
};

// Calls `action(isVertical, line, across)` for each separator between two places of the rectangle.
template<class TAction>
void ForEachSeparatorInside(const Brv::CRect& position, TAction action)
{
    for (int x = position.left + 1; x < position.right; x++) {
        for (int y = position.top; y < position.bottom; y++) {
            action(true, x, y);
        }
    }
    for (int y = position.top + 1; y < position.bottom; y++) {
        for (int x = position.left; x < position.right; x++) {
            action(false, y, x);
        }
    }
}
