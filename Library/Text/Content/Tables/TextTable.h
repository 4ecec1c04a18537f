// The table that a storage holds for a table block. ITextTable.h shows its grid.
//
//   cells         all cells, in the order in which they were made
//   grid          columns x rows: the cell that covers each place, or null while the table is made
//   vPositions    columns + 1 positions of vertical lines, hPositions rows + 1 of horizontal ones
//   vSeparators   (columns + 1) x rows, hSeparators columns x (rows + 1)
//
// The places of a cell are exactly its rectangle, and between two of them the separator's type is
// InsideCell. A table that no grid was given has no lines at all.
//
// Each edit checks its arguments before it changes, notifies or records anything.
#pragma once

#include "BrevoObjects/Map.h"
#include "Text/Content/Elements/Captions.h"
#include "Text/Content/Elements/PageElement.h"
#include "Text/Content/Tables/TextTableCell.h"
#include "Text/Content/Tables/TwoDimensionalArray.h"

class CTextTable : public ITextTable, public CStreamElement, public CNotifySourceImpl<INotifySource<ITextTableNotification>> {
public:
    using CBlockId = DocumentProcessing::CBlockId;
    using CSeparators = CTwoDimensionArray<CTextTableSeparator>;
    // The rectangles of new cells, with what each shows.
    using CParts = Brv::CMap<Brv::CRect, IPageElement*>;

    // The colour of a merged cell that takes none over.
    static constexpr unsigned MergedColor = 0xFEFFFFFF;

    // To be loaded.
    explicit CTextTable(CTextStorage* storage);
    CTextTable(CTextStorage* storage, const CBlockId& block);
    ~CTextTable() override;

    using CDocumentElement::Advise;
    using CDocumentElement::Unadvise;
    using CNotifySourceImpl<INotifySource<ITextTableNotification>>::Advise;
    using CNotifySourceImpl<INotifySource<ITextTableNotification>>::Unadvise;

    unsigned GetPageId() const override { return CPageElement::GetPageId(); }
    TPageElementType GetPageElementType() const override { return PET_TABLE; }
    void InitializeGrid(const Brv::CArray<int>& columnWidths, const Brv::CArray<int>& rowHeights) override;
    ITextTableCell* CreateCell(const Brv::CRect& position) override;
    int CellCount() const override { return cells.Size(); }
    CTextTableCell* Cell(int index) override { return cells[index]; }
    int FindCellIndex(const Brv::CPoint& place) const override;
    CTextTableCell* GetCellByPos(const Brv::CPoint& place) override { return grid.At(place.x, place.y); }
    Brv::CSize GetTableSize() const override { return { GetColumnCount(), GetRowCount() }; }
    int GetRowCount() const override { return grid.Height(); }
    int GetColumnCount() const override { return grid.Width(); }
    void SetVSeparator(int x, int y, const CTextTableSeparator& separator) override;
    void SetHSeparator(int x, int y, const CTextTableSeparator& separator) override;
    const CTextTableSeparator& GetVSeparator(int x, int y) const override;
    const CTextTableSeparator& GetHSeparator(int x, int y) const override;
    int GetHSeparatorPos(int line) const override { return hPositions[line]; }
    int GetVSeparatorPos(int line) const override { return vPositions[line]; }
    void SetHSeparatorPos(int line, int position) override;
    void SetVSeparatorPos(int line, int position) override;
    void InsertHSeparator(int row, int position) override;
    void InsertVSeparator(int column, int position) override;
    bool DeleteHSeparator(int line) override;
    bool DeleteVSeparator(int line) override;
    void MergeCells(const Brv::CRect& position, CBlockId block) override;
    void SplitCellByHor(int cellIndex, int line, CBlockId upperBlock, CBlockId lowerBlock) override;
    void SplitCellByVert(int cellIndex, int line, CBlockId leftBlock, CBlockId rightBlock) override;
    ICaptions* GetCaptions() override { return captions.Get(); }
    ICaptions* GetOrCreateCaptions() override { return captions.GetOrCreate(Storage()); }
    void DeleteCaptions() override { captions.Delete(); }

    void Load() override;
    void Serialize(Brv::CArchive& archive) override;

    // The changes of the cells alone, with elements that the storage has already. For the undo events
    // too.
    void DoMergeCells(const Brv::CRect& position, IPageElement* element, unsigned color);
    void DoSplitCell(int cellIndex, const CParts& parts, unsigned color);

    // The way back for its cells.
    COwnerLink<CTextTable> Link() const { return anchor.Link(); }

    // Raises an internal error when the data is not as described above.
    void Check() const;

private:
    Brv::CObjectArray<CTextTableCell> cells;
    CTwoDimensionArray<CTextTableCell*> grid;
    Brv::CArray<int> vPositions;
    Brv::CArray<int> hPositions;
    CSeparators vSeparators;
    CSeparators hSeparators;
    COptionalCaptions captions{ this };
    COwnerAnchor<CTextTable> anchor{ this };
};
