// The separators and cells of a table, and all edits of them; see IDATableBlock.h for the picture.
//
// What holds after every operation (Check):
//   - there are two separators or more in each direction, with one segment for each column or row;
//   - every place of the grid is covered by exactly one cell, and cells are sorted by row and column;
//   - a segment inside a cell has no type, unless a client gave it one.
// An edit that can't be made is refused before anything changes.
#pragma once

#include "Interfaces/PropertySetImpl.h"
#include "Layout/IDATableBlock.h"

class CTableSeparator : public IDATableSeparator {
public:
    CTableSeparator(int position, int segmentCount) : position(position) { types.Add(TST_Default, segmentCount); }

    int GetPosition() const override { return position; }
    void SetPosition(int newPosition) override { position = newPosition; }
    TTableSeparatorType GetType(int segment) const override { return types[segment]; }
    void SetType(TTableSeparatorType type, int firstSegment, int count) override;

    int SegmentCount() const { return types.Size(); }
    // Both parts keep the type of the whole.
    void DivideSegment(int segment) { types.InsertAt(types[segment], segment); }
    void DeleteSegment(int segment) { types.DeleteAt(segment); }

    // Without a version; the number of segments is the table's to know.
    void Serialize(Brv::CArchive& archive) override;

private:
    int position;
    Brv::CArray<TTableSeparatorType> types;
};

class CTableCell : public IDATableCell, public CPropertySetImpl {
public:
    Brv::CRect Place;

    explicit CTableCell(const Brv::CRect& place);

    Brv::CRect GetPosition() const override { return Place; }
    IBlockPreprocessingParams* BlockPreprocessingParams() override { return blockPreprocessingParams; }
    IRecognizerParams* RecognizerParams() override { return recognizerParams; }
    Brv::IObject* GetExtendedTextInfo() override { return extendedTextInfo; }
    void SetExtendedTextInfo(Brv::CPtr<Brv::IObject> info) override;
    DocumentProcessing::CBlockId GetBlockId() const override { return blockId; }
    void SetBlockId(DocumentProcessing::CBlockId id) override { blockId = id; }

    // A cell with the same settings at another place; identifier and extended information are new.
    Brv::CPtr<CTableCell> Duplicate(const Brv::CRect& place) const;

    // A cell is stored in its table only, and follows the version of the table's record.
    void Serialize(Brv::CArchive& archive) override { Brv::IObject::Serialize(archive); }
    void Serialize(Brv::CArchive& archive, int version);

private:
    const Brv::CPtr<IBlockPreprocessingParams> blockPreprocessingParams;
    const Brv::CPtr<IRecognizerParams> recognizerParams;
    Brv::CPtr<Brv::IObject> extendedTextInfo;
    DocumentProcessing::CBlockId blockId;

    void serializeExtendedTextInfo(Brv::CArchive& archive, int version);
};

class CTableGrid : public Brv::IObject {
public:
    enum TDirection {
        Horizontal,
        Vertical
    };

    // One cell; all separators lie at 0.
    CTableGrid();

    const Brv::CObjectArray<CTableSeparator>& Separators(TDirection direction) const { return separators[direction]; }
    const Brv::CObjectArray<CTableCell>& Cells() const { return cells; }
    int ColumnCount() const { return separators[Vertical].Size() - 1; }
    int RowCount() const { return separators[Horizontal].Size() - 1; }
    int FindCell(const Brv::CPoint& position) const;
    // The last separator that isn't behind the position, or -1.
    int FindNotGreaterSeparator(TDirection direction, int position) const;

    void Initialize(const Brv::CRect& edges, const Brv::CArray<int>& hPositions, const Brv::CArray<int>& vPositions);
    // The separators between them stay, and must lie inside.
    void SetEdges(const Brv::CRect& edges);
    void Move(const Brv::CPoint& offset);
    int AddSeparator(TDirection direction, int position);
    void DeleteSeparator(TDirection direction, int index);
    void Merge(const Brv::CRect* rects, int count);
    void Split(const Brv::CRect& rect);

    // The part of the table's record that has no version of its own. A grid that fails to load stays
    // as it was.
    void Serialize(Brv::CArchive& archive, int version);

    void Check() const;

private:
    Brv::CObjectArray<CTableSeparator> separators[2];
    Brv::CObjectArray<CTableCell> cells;
    // The index of the cell at each place, row by row; made when it is asked for, empty when cells
    // have changed since.
    mutable Brv::CArray<int> cellIndices;

    int& cellIndex(int column, int row) const { return cellIndices[row * ColumnCount() + column]; }
    void findCells() const;
    bool coverPlaces(Brv::CArray<int>& found) const;
    void sortCells();
    void deleteEmptyCells();
    bool isInside(const Brv::CRect& rect) const;
    // Calls action(separator, segment) for the segments inside the rectangle.
    template<class TAction>
    void forInnerSegments(const Brv::CRect& rect, TAction action) const;
    void load(Brv::CArchive& archive, int version);
};
