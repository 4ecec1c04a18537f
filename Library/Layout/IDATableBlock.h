// A table in the analysis layout: a grid of separators, and cells that each cover a rectangle of it.
//
//            V0    V1    V2    V3       columns lie between vertical separators, rows between
//       H0   +-----+-----------+        horizontal ones; the outer separators are the edges of
//            |  0  |     1     |        the block's region
//       H1   +-----+-----+     |
//            |  2  |  3  |     |        a separator has one segment for each column or row that it
//       H2   +-----+-----+-----+        passes, each with a type
//
// A cell's place is a rectangle of the grid, counted in separators: cell 1 is (1, 0, 3, 2). The cells
// cover every place once, and stand in the order of their upper left corners.
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/DocumentProcessing/BlockId.h"
#include "Interfaces/IArray.h"
#include "Interfaces/IBinaryAttributes.h"
#include "Interfaces/Recognizer/RecognizerParams.h"
#include "ObjectLibrary/Geometry.h"
#include "Params/IBlockPreprocessingParams.h"

enum TTableSeparatorType : int {
    // Inside a cell.
    TST_None = 0,
    TST_Default = 1
    // 2 and 3 are further kinds of lines.
};

class IDATableSeparator : public IBinaryAttributes {
public:
    // In the page's image. Whoever sets it keeps the positions ascending.
    virtual int GetPosition() const = 0;
    virtual void SetPosition(int position) = 0;
    virtual TTableSeparatorType GetType(int segment) const = 0;
    virtual void SetType(TTableSeparatorType type, int firstSegment, int count) = 0;
};

class IDATableSeparators : public IArray<IDATableSeparator> {
public:
    // Divides the column or row at the position, and every cell there. The index of the separator.
    virtual int Add(int position) = 0;
    // Joins the columns or rows on both sides. The edges can't be removed.
    virtual void Remove(int index) = 0;
};

// Attributes of a cell; the others are the clients' own.
enum : unsigned {
    // The cell holds something else, such as a picture.
    TCA_NoText = 0x1
};

class IDATableCell : public IBinaryAttributes {
public:
    virtual Brv::CRect GetPosition() const = 0;
    virtual IBlockPreprocessingParams* BlockPreprocessingParams() = 0;
    virtual IRecognizerParams* RecognizerParams() = 0;
    // Never null.
    virtual Brv::IObject* GetExtendedTextInfo() = 0;
    virtual void SetExtendedTextInfo(Brv::CPtr<Brv::IObject> info) = 0;
    virtual DocumentProcessing::CBlockId GetBlockId() const = 0;
    virtual void SetBlockId(DocumentProcessing::CBlockId id) = 0;
};

class IDATableCells : public IArray<IDATableCell> {
public:
    // The cells in the rectangle become the one at its upper left corner; no cell may stick out.
    virtual void Merge(const Brv::CRect& rect) = 0;
    // Every cell that the rectangle touches falls apart into the places that it covers. A rectangle of one
    // place changes nothing: to split a cell, pass its own position.
    virtual void Split(const Brv::CRect& rect) = 0;
    // The index of the cell that covers a column and row.
    virtual int FindCellIndex(const Brv::CPoint& position) = 0;
    // All of the rectangles or, when one can't be merged, none.
    virtual void MergeMultiple(const Brv::CRect* rects, int count) = 0;
};

class IDATableBlock : public IBinaryAttributes {
public:
    // A new grid with these separators between the edges, and copies of the first cell.
    virtual void InitializeGrid(const Brv::CArray<int>& hPositions, const Brv::CArray<int>& vPositions) = 0;
    virtual IDATableCells* Cells() = 0;
    virtual IDATableSeparators* VSeparators() = 0;
    virtual IDATableSeparators* HSeparators() = 0;
    virtual IBlockPreprocessingParams* BlockPreprocessingParams() = 0;
    // The column and row at a point of the image: -1 before the table, the last separator behind it.
    virtual Brv::CPoint FindBaseCellFromPoint(const Brv::CPoint& point) = 0;
};
