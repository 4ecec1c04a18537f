/*
 * Passes the calls of a table block and its lists on to the shared grid, which does the real work.
 * The lists ask for the block before an edit, and the block keeps its region and the grid's outer
 * separators on the same rectangle.
 */
#include "Layout/TableBlock.h"

#include "Interfaces/RecordHelpers.h"

using Brv::CPoint;
using Brv::CRect;

namespace {

constexpr const wchar_t* unitName = L"Layout/DATableBlock";

} // namespace

CTableSeparators::CTableSeparators(const CTableBlock* block, CTableGrid* grid, CTableGrid::TDirection direction) :
    block(block->Link()),
    grid(grid),
    direction(direction)
{
}

int CTableSeparators::Add(int position)
{
    // The result isn't used: asking for the block is what ties the edit to it, as the grid itself
    // would take the edit without one.
    block.Get(unitName);
    return grid->AddSeparator(direction, position);
}

void CTableSeparators::Remove(int index)
{
    block.Get(unitName);
    grid->DeleteSeparator(direction, index);
}

CTableCells::CTableCells(const CTableBlock* block, CTableGrid* grid) :
    block(block->Link()),
    grid(grid)
{
}

void CTableCells::Split(const CRect& rect)
{
    // The grid's Split would cut up a merged cell that covers this one place; returning here
    // leaves it whole.
    if (rect.Width() == 1 && rect.Height() == 1) {
        return;
    }
    block.Get(unitName);
    grid->Split(rect);
}

void CTableCells::MergeMultiple(const CRect* rects, int count)
{
    block.Get(unitName);
    grid->Merge(rects, count);
}

CTableBlock::CTableBlock() :
    CBlock(BRS_NotRecognized),
    blockPreprocessingParams(Brv::CreateObject<IBlockPreprocessingParams>(L"BlockPreprocessingParams")),
    cells(new CTableCells(this, grid)),
    hSeparators(new CTableSeparators(this, grid, CTableGrid::Horizontal)),
    vSeparators(new CTableSeparators(this, grid, CTableGrid::Vertical))
{
}

void CTableBlock::InitializeGrid(const Brv::CArray<int>& hPositions, const Brv::CArray<int>& vPositions)
{
    // The edges come from the region, so it has to be set first.
    grid->Initialize(GetRegion()->GetBoundingRect(), hPositions, vPositions);
}

CPoint CTableBlock::FindBaseCellFromPoint(const CPoint& point)
{
    return { grid->FindNotGreaterSeparator(CTableGrid::Vertical, point.x),
        grid->FindNotGreaterSeparator(CTableGrid::Horizontal, point.y) };
}

void CTableBlock::SetRegion(const Image::IRegion* region)
{
    Brv::Require(region->IsRectangle(), unitName);
    // SetEdges refuses a rectangle that doesn't hold the inner separators, so it runs before the
    // region is replaced.
    grid->SetEdges(region->GetBoundingRect());
    CBlock::SetRegion(region);
}

void CTableBlock::Move(const CPoint& offset)
{
    CBlock::Move(offset);
    grid->Move(offset);
}

void CTableBlock::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(7);
    CBlock::Serialize(archive);
    SerializeAttributes<IDATableBlock>(archive, *this);
    blockPreprocessingParams->Serialize(archive);
    grid->Serialize(archive, version);
    // Records of version 5 end with a string that isn't used; it is read over.
    if (version == 5) {
        SkipValue<Brv::CUnicodeString>(archive);
    }
}
