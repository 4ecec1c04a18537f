/*
 * Builds layout blocks, a table and a barcode parameter object through the object factory by name
 * and checks their state through the interfaces. The layout test fills the root block's child list
 * with one block of each listed class and then tries how a block holds its region. The table test
 * depends on order: separators make the grid, a merge joins part of it, and a second merge must
 * fail without changing it. The last test sends a set of types through object duplication.
 */
#include "Interfaces/DocumentProcessing/Blocks.h"
#include "Interfaces/DocumentProcessing/TableBlock.h"
#include "Interfaces/IPropertySet.h"
#include "Support/Damaged.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

using namespace DocumentProcessing;
using Brv::CPtr;

TEST(EngineLayout, HoldsATreeOfBlocksWithProperties)
{
    const auto layout = Brv::CreateObject<ILayout>(L"DocumentProcessing.Layout");
    IBlocks* const blocks = layout->GetRootBlock()->GetChildren();
    const wchar_t* const kinds[] = { L"ContainerBlock", L"TextBlock", L"RasterPictureBlock", L"TableBlock", L"BarcodeBlock",
        L"CheckmarkBlock", L"GroupCheckmarkBlock", L"SeparatorBlock", L"VectorPictureBlock" };
    for (const wchar_t* const kind : kinds) {
        const auto block = Brv::CreateObject<IBlock>(Brv::CUnicodeString(L"DocumentProcessing.") + kind);
        EXPECT_NE(dynamic_cast<IPropertySet*>(block.Ptr()), nullptr);
        // The kind must equal the number of blocks inserted so far, so the order of the names
        // above matters: ContainerBlock is 0, TextBlock 1, VectorPictureBlock 8.
        EXPECT_EQ(block->GetKind(), blocks->Count());
        blocks->Insert(block, blocks->Count());
    }
    const CPtr<Image::IRegion> region = Image::CreateRegion({ 1, 2, 3, 4 });
    blocks->Item(1)->SetRegion(region);
    // Emptying the caller's region must not reach the block, which has to go on reporting the
    // rectangle it was given.
    region->SetRect({});
    EXPECT_EQ(blocks->Item(1)->GetRegion()->GetBoundingRect(), Brv::CRect(1, 2, 3, 4));
}

TEST(EngineLayout, MergesCellsOfATable)
{
    const auto table = Brv::CreateObject<ITableBlock>(L"DocumentProcessing.TableBlock");
    table->SetRegion(Image::CreateRegion({ 0, 0, 90, 60 }));
    table->AddVerticalSeparator(30);
    table->AddVerticalSeparator(60);
    table->AddHorizontalSeparator(20);
    EXPECT_EQ(table->GetVerticalSeparatorPosition(2), 60);
    // Positions count the table's own edges too: 0 is the left edge, 1 and 2 are the added
    // separators at 30 and 60, and 3 is the right edge at 90.
    EXPECT_EQ(table->GetVerticalSeparatorPosition(3), 90);
    table->SetVerticalSegmentType(3, 1, TTableBlockSeparatorType(2));
    table->SetHorizontalSegmentType(1, 2, TTableBlockSeparatorType(3));
    EXPECT_EQ(table->GetVerticalSegmentType(3, 1), 2);
    EXPECT_EQ(table->GetCells()->Count(), 6);

    ITableCell* const corner = table->GetCell(1, 0);
    // Column 1 and row 0 are the start, and 2 and 2 the extent: four of the six cells become one,
    // which leaves 3. The cell at the start survives, so the pointer taken before stays the answer
    // for (2, 1).
    table->MergeCells(1, 2, 0, 2);
    EXPECT_EQ(table->GetCells()->Count(), 3);
    EXPECT_EQ(table->GetCell(2, 1), corner);
    EXPECT_EQ(corner->GetPastLastColumn(), 3);
    EXPECT_EQ(corner->GetPastLastRow(), 2);
    EXPECT_NE(corner->GetContent(), nullptr);
    // Columns 0 and 1 of row 0 would cut through the merged cell, which also covers column 2 and
    // row 1. The refusal must leave the three cells as they are.
    EXPECT_INTERNAL_ERROR_IN(table->MergeCells(0, 2, 0, 1), L"DocumentProcessing/TableBlock");
    EXPECT_EQ(table->GetCells()->Count(), 3);
}

TEST(BarcodeParameters, AreCopiedWithTheirTypes)
{
    const auto params = Brv::CreateObject<Barcodes::IBarcodeParameters>(L"BarcodeParameters");
    EXPECT_EQ(params->GetBarcodeTypes(), Barcodes::BT_EMPTY);
    Barcodes::CBarcodeTypeSet types;
    types.Add(127);
    types.Add(3);
    params->SetBarcodeTypes(types);
    EXPECT_EQ(Brv::DuplicateObject(params.Ptr())->GetBarcodeTypes(), types);
}
