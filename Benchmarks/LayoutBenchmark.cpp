// A page's layout turned into the other form, the engine's or the document model's. The argument is
// the number of blocks; half of them are texts, the others small tables. Beside it a table of as many
// cells.

#include "Layout/IDAConverter.h"

#include <benchmark/benchmark.h>

namespace DP = DocumentProcessing;
using Brv::CPtr;

namespace {

// Times the conversion of a page layout between DP::ILayout and IDALayout in both directions. The
// input comes from one of two builders, a column of alternating texts and tables or one large
// table, which share emptyLayout and addBlock. toModel is the timed step in one direction and the
// preparation in the other, so the way back starts from what the converter itself produced.
constexpr int rowHeight = 10;

Brv::CRect pageRect(int rowCount)
{
    return { 0, 0, 1000, rowCount * rowHeight };
}

template<class T>
CPtr<T> addBlock(DP::IBlock* root, const wchar_t* className, const Brv::CRect& rect)
{
    const auto block = Brv::CreateObject<T>(className);
    block->SetRegion(Image::CreateRegion(rect));
    // Inserting at the index Count() appends, so the children keep the order in which they are
    // made.
    root->GetChildren()->Insert(block, root->GetChildren()->Count());
    return block;
}

CPtr<DP::ILayout> emptyLayout(int rowCount)
{
    const auto layout = Brv::CreateObject<DP::ILayout>(L"DocumentProcessing.Layout");
    layout->GetRootBlock()->SetRegion(Image::CreateRegion(pageRect(rowCount)));
    return layout;
}

CPtr<DP::ILayout> layoutOfBlocks(int count)
{
    const CPtr<DP::ILayout> layout = emptyLayout(count);
    for (int i = 0; i < count; i++) {
        // The bands touch without overlapping and fill the page exactly. Block 3 reaches from 30
        // to 40 and, being odd, becomes a table split at 500 into two halves.
        const Brv::CRect place(0, i * rowHeight, 1000, (i + 1) * rowHeight);
        if (i % 2 == 0) {
            addBlock<DP::ITextBlock>(layout->GetRootBlock(), L"DocumentProcessing.TextBlock", place);
        } else {
            addBlock<DP::ITableBlock>(layout->GetRootBlock(), L"DocumentProcessing.TableBlock", place)->AddVerticalSeparator(500);
        }
    }
    return layout;
}

CPtr<DP::ILayout> layoutOfOneTable(int cellCount)
{
    constexpr int columnCount = 10;
    // 100 cells make 10 rows; a remainder would be dropped, so the argument should be a multiple
    // of ten.
    const int rowCount = cellCount / columnCount;
    const CPtr<DP::ILayout> layout = emptyLayout(rowCount);
    const auto table =
        addBlock<DP::ITableBlock>(layout->GetRootBlock(), L"DocumentProcessing.TableBlock", pageRect(rowCount));
    // Starts at 1 because the table's edges need no separator: nine lines, from 100 to 900, make
    // ten columns.
    for (int i = 1; i < columnCount; i++) {
        table->AddVerticalSeparator(i * 100);
    }
    for (int i = 1; i < rowCount; i++) {
        table->AddHorizontalSeparator(i * rowHeight);
    }
    // Every other row has a cell over two columns.
    for (int i = 0; i < rowCount; i += 2) {
        // Each merge takes away one cell, so 10 rows of ten end up with 95 cells.
        table->MergeCells(0, 2, i, 1);
    }
    return layout;
}

using TMakeLayout = CPtr<DP::ILayout> (*)(int count);

// The page size is taken from the root block, so the builders must set its region first. A
// converter is created in each call and is timed in convertToModel, while convertToEngine creates
// its own before the loop.
CPtr<IDALayout> toModel(const DP::ILayout* layout)
{
    const Brv::CRect rect = layout->GetRootBlock()->GetRegion()->GetBoundingRect();
    return Brv::CreateObject<IDAConverter>(L"Vandrel.DAConverter")
        ->CreateDALayoutFromLayout(layout, { { rect.Width(), rect.Height() }, 300 });
}

void convertToModel(benchmark::State& state, TMakeLayout makeLayout)
{
    const CPtr<DP::ILayout> layout = makeLayout(static_cast<int>(state.range(0)));
    for (auto _ : state) {
        toModel(layout);
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

void convertToEngine(benchmark::State& state, TMakeLayout makeLayout)
{
    const CPtr<IDALayout> layout = toModel(makeLayout(static_cast<int>(state.range(0))));
    const auto converter = Brv::CreateObject<IDAConverter>(L"Vandrel.DAConverter");
    for (auto _ : state) {
        converter->CreateLayoutFromDALayout(layout, { {}, layout->GetMaxEffectiveRect() });
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

// The captured builder arrives as makeLayout, and the argument as its count.
BENCHMARK_CAPTURE(convertToModel, Blocks, layoutOfBlocks)->Name("Layout/BlocksToModel")->Arg(100)->Arg(10'000);
BENCHMARK_CAPTURE(convertToEngine, Blocks, layoutOfBlocks)->Name("Layout/BlocksToEngine")->Arg(100)->Arg(10'000);
BENCHMARK_CAPTURE(convertToModel, Cells, layoutOfOneTable)->Name("Layout/CellsToModel")->Arg(100)->Arg(10'000);
BENCHMARK_CAPTURE(convertToEngine, Cells, layoutOfOneTable)->Name("Layout/CellsToEngine")->Arg(100)->Arg(10'000);

} // namespace
