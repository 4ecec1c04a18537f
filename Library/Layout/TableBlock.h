/*
 * Joins a table block to the grid that holds its separators and cells. The block and its lists
 * share one CTableGrid, so an edit through one list shows at once in the others. Reads go straight
 * to the grid, while edits through the lists first ask for the block by its link. SetRegion and
 * Move change both the block and the grid, since the outer separators must lie on the region's
 * edges.
 */
#pragma once

#include "Interfaces/OwnerLink.h"
#include "Layout/Block.h"
#include "Layout/TableGrid.h"

class CTableBlock;

// The lists show the grid's content, also to clients who hold them longer than the block lives; only
// edits need the block.
class CTableSeparators : public IDATableSeparators {
public:
    CTableSeparators(const CTableBlock* block, CTableGrid* grid, CTableGrid::TDirection direction);

    int Count() const override { return grid->Separators(direction).Size(); }
    IDATableSeparator* Item(int index) override { return grid->Separators(direction)[index]; }
    int Add(int position) override;
    void Remove(int index) override;

private:
    const COwnerLink<const CTableBlock> block;
    // Shared with the block, so that Count and Item still work when the block is gone.
    const Brv::CPtr<CTableGrid> grid;
    const CTableGrid::TDirection direction;
};

class CTableCells : public IDATableCells {
public:
    CTableCells(const CTableBlock* block, CTableGrid* grid);

    int Count() const override { return grid->Cells().Size(); }
    IDATableCell* Item(int index) override { return grid->Cells()[index]; }
    void Merge(const Brv::CRect& rect) override { MergeMultiple(&rect, 1); }
    void Split(const Brv::CRect& rect) override;
    int FindCellIndex(const Brv::CPoint& position) override { return grid->FindCell(position); }
    void MergeMultiple(const Brv::CRect* rects, int count) override;

private:
    const COwnerLink<const CTableBlock> block;
    const Brv::CPtr<CTableGrid> grid;
};

class CTableBlock : public CBlock, public IDATableBlock {
public:
    CTableBlock();

    // The lists hold this link and not a counted pointer, which would form a cycle with the
    // block's own pointers to them.
    COwnerLink<const CTableBlock> Link() const { return anchor.Link(); }

    void InitializeGrid(const Brv::CArray<int>& hPositions, const Brv::CArray<int>& vPositions) override;
    IDATableCells* Cells() override { return cells; }
    IDATableSeparators* VSeparators() override { return vSeparators; }
    IDATableSeparators* HSeparators() override { return hSeparators; }
    IBlockPreprocessingParams* BlockPreprocessingParams() override { return blockPreprocessingParams; }
    Brv::CPoint FindBaseCellFromPoint(const Brv::CPoint& point) override;

    // The region must be one rectangle around the inner separators.
    void SetRegion(const Image::IRegion* region) override;
    void Move(const Brv::CPoint& offset) override;
    bool IsBlockCompleteAlways() const override { return false; }

    void Serialize(Brv::CArchive& archive) override;

    void Check() const { grid->Check(); }

private:
    // The lists take its link as they are made.
    COwnerAnchor<const CTableBlock> anchor{ this };
    const Brv::CPtr<IBlockPreprocessingParams> blockPreprocessingParams;
    // Must be declared before the lists: members are initialised in this order, and the
    // constructor hands this pointer to each list.
    const Brv::CPtr<CTableGrid> grid{ new CTableGrid };
    const Brv::CPtr<CTableCells> cells;
    const Brv::CPtr<CTableSeparators> hSeparators;
    const Brv::CPtr<CTableSeparators> vSeparators;
};
