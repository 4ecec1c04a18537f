// A table of a page: a grid of columns and rows, covered by cells.
//
//       line 0   line 1      line 2          columns 2, vertical lines 3
//         |--------|-----------|    line 0
//         | A      | B         |             A = (0, 0, 1, 1)
//         |--------|-----------|    line 1
//         | C                  |             C = (0, 1, 2, 2), a merged cell
//         |--------------------|    line 2   rows 2, horizontal lines 3
//
// Rectangles of cells are given in lines: left, top, right and bottom are the numbers of the lines
// around the cell. Each line has a position, ascending, and, for each column or row that it crosses,
// a separator.
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/IBinaryAttributes.h"
#include "ObjectLibrary/Geometry.h"
#include "Text/Content/Pictures/ICaptions.h"

// The separator between two neighbouring places of the grid.
struct CTextTableSeparator {
    // Clients give all other types their meaning.
    static constexpr int InsideCell = 0;
    static constexpr int Border = 1;

    int Type = Border;
    // The client's own.
    int Value = 0;

    bool operator==(const CTextTableSeparator&) const = default;
    // Version, then both as small values.
    void Serialize(Brv::CArchive& archive);
};

// The engine gives the other values their meaning.
enum TTableCellVertAlignment : int {
    TCVA_DEFAULT = 0
};

class ITextTableCell : public IBinaryAttributes {
public:
    virtual const Brv::CRect& GetPosition() const = 0;
    // What the cell shows; null in an empty cell.
    virtual IPageElement* GetElement() = 0;
    virtual void SetElement(IPageElement* element) = 0;
    virtual TTableCellVertAlignment GetVertAlignment() const = 0;
    virtual void SetVertAlignment(TTableCellVertAlignment alignment) = 0;
    virtual unsigned GetBackgroundColor() const = 0;
    virtual void SetBackgroundColor(unsigned color) = 0;
};

// Cells are an INotifySource<ITextTableCellNotification>.
class ITextTableCellNotification {
public:
    virtual void NotifyBeforeTextTableCellChange(ITextTableCell*) {}
    virtual void NotifyAfterTextTableCellChange(ITextTableCell*) {}

protected:
    ~ITextTableCellNotification() = default;
};

class ITextTable : public virtual Brv::IObject {
public:
    virtual unsigned GetPageId() const = 0;

    // A table is made in two steps: the grid, then a cell for every place of it.
    virtual void InitializeGrid(const Brv::CArray<int>& columnWidths, const Brv::CArray<int>& rowHeights) = 0;
    virtual ITextTableCell* CreateCell(const Brv::CRect& position) = 0;

    // The cells in the order in which they were made.
    virtual int CellCount() const = 0;
    virtual ITextTableCell* Cell(int index) = 0;
    // The index of the cell that covers this place of the grid.
    virtual int FindCellIndex(const Brv::CPoint& place) const = 0;
    // Null when none covers it yet.
    virtual ITextTableCell* GetCellByPos(const Brv::CPoint& place) = 0;
    // In columns and rows.
    virtual Brv::CSize GetTableSize() const = 0;
    virtual int GetRowCount() const = 0;
    virtual int GetColumnCount() const = 0;

    // The separator of vertical line x in row y, and of horizontal line y in column x.
    virtual void SetVSeparator(int x, int y, const CTextTableSeparator& separator) = 0;
    virtual void SetHSeparator(int x, int y, const CTextTableSeparator& separator) = 0;
    virtual const CTextTableSeparator& GetVSeparator(int x, int y) const = 0;
    virtual const CTextTableSeparator& GetHSeparator(int x, int y) const = 0;
    virtual int GetHSeparatorPos(int line) const = 0;
    virtual int GetVSeparatorPos(int line) const = 0;
    // Only inner lines move, between their neighbours.
    virtual void SetHSeparatorPos(int line, int position) = 0;
    virtual void SetVSeparatorPos(int line, int position) = 0;

    // Splits a row or a column by a new line, which runs through its cells.
    virtual void InsertHSeparator(int row, int position) = 0;
    virtual void InsertVSeparator(int column, int position) = 0;
    // False when the line still bounds a cell.
    virtual bool DeleteHSeparator(int line) = 0;
    virtual bool DeleteVSeparator(int line) = 0;

    // The cells go with their content; the new ones start with an empty element of a new block, of
    // the old kind. Each leaves several events on the undo stack: bracket them with a group.
    // What is merged must not cut a cell that covers several places.
    virtual void MergeCells(const Brv::CRect& position, DocumentProcessing::CBlockId block) = 0;
    virtual void SplitCellByHor(int cellIndex, int line, DocumentProcessing::CBlockId upperBlock,
        DocumentProcessing::CBlockId lowerBlock) = 0;
    virtual void SplitCellByVert(int cellIndex, int line, DocumentProcessing::CBlockId leftBlock,
        DocumentProcessing::CBlockId rightBlock) = 0;

    // Null when there are none.
    virtual ICaptions* GetCaptions() = 0;
    virtual ICaptions* GetOrCreateCaptions() = 0;
    virtual void DeleteCaptions() = 0;
};

// Tables are an INotifySource<ITextTableNotification>. Structure is the grid and its cells, attributes
// are separators and the positions of lines.
class ITextTableNotification {
public:
    virtual void NotifyBeforeTextTableStructureChange(ITextTable*) {}
    virtual void NotifyAfterTextTableStructureChange(ITextTable*) {}
    virtual void NotifyBeforeTextTableAttributesChange(ITextTable*) {}
    virtual void NotifyAfterTextTableAttributesChange(ITextTable*) {}

protected:
    ~ITextTableNotification() = default;
};
