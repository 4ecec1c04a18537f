// A table in the engine's layout.
//
//   vertical separators    0     1     2        a grid of 2 columns and 2 rows; every separator
//   horizontal 0           +-----+-----+        has one segment for each row or column that it
//                          |     |     |        passes
//   horizontal 1           +-----+-----+
//                          |           |        a merged cell covers several places of the grid
//   horizontal 2           +-----------+
#pragma once

#include "Interfaces/DocumentProcessing/Layout.h"

namespace DocumentProcessing {

// From -1 to 3; 0 is the type of a new segment.
enum TTableBlockSeparatorType : int {};

class ITableCell : public virtual Brv::IObject {
public:
    // The separators at the cell's edges.
    virtual int GetFirstColumn() const = 0;
    virtual int GetPastLastColumn() const = 0;
    virtual int GetFirstRow() const = 0;
    virtual int GetPastLastRow() const = 0;
    // An empty text block in a new cell.
    virtual IBlock* GetContent() const = 0;
    virtual void SetContent(IBlock* content) = 0;
};

class ITableCells : public IArray<ITableCell> {};

class ITableBlock : public virtual IBlock {
public:
    // A new table has one column and one row.
    virtual int GetColumnCount() const = 0;
    virtual int GetRowCount() const = 0;
    // The outer separators are at the edges of the block's region.
    virtual int GetVerticalSeparatorPosition(int separator) const = 0;
    virtual int GetHorizontalSeparatorPosition(int separator) const = 0;
    // All separators come first: each makes the cells and the segments anew.
    virtual void AddVerticalSeparator(int position) = 0;
    virtual void AddHorizontalSeparator(int position) = 0;

    virtual TTableBlockSeparatorType GetVerticalSegmentType(int separator, int row) const = 0;
    virtual void SetVerticalSegmentType(int separator, int row, TTableBlockSeparatorType type) = 0;
    virtual TTableBlockSeparatorType GetHorizontalSegmentType(int separator, int column) const = 0;
    virtual void SetHorizontalSegmentType(int separator, int column, TTableBlockSeparatorType type) = 0;

    virtual void MergeCells(int firstColumn, int columnCount, int firstRow, int rowCount) = 0;
    virtual ITableCells* GetCells() const = 0;
    // The cell that covers the place.
    virtual ITableCell* GetCell(int column, int row) const = 0;
};

} // namespace DocumentProcessing
