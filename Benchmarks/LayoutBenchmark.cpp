// Pages of many blocks: converted from the engine's layout and back, stored and loaded. Every tenth
// block is a table of 3 by 3 cells, the others are texts. A large table is made, and edited cell by
// cell.

#include "Interfaces/DocumentProcessing/Blocks.h"
#include "Interfaces/DocumentProcessing/TableBlock.h"
#include "Layout/IDAConverter.h"
#include "Layout/Layout.h"
#include "Layout/TableBlock.h"

#include <benchmark/benchmark.h>

namespace {

namespace DP = DocumentProcessing;
using Brv::CPtr;

constexpr int pageWidth = 1000;

CPtr<DP::ILayout> engineLayout(int count)
{
    CPtr<DP::ILayout> layout = Brv::CreateObject<DP::ILayout>(L"DocumentProcessing.Layout");
    DP::IBlocks* const blocks = layout->GetRootBlock()->GetChildren();
    layout->GetRootBlock()->SetRegion(Image::CreateRegion({ 0, 0, pageWidth, 10 * count }));
    for (int i = 0; i < count; i++) {
        CPtr<DP::IBlock> block;
        if (i % 10 == 0) {
            const auto table = Brv::CreateObject<DP::ITableBlock>(L"DocumentProcessing.TableBlock");
            for (const int part : { 3, 6 }) {
                table->AddVerticalSeparator(part * pageWidth / 10);
                table->AddHorizontalSeparator(10 * i + part);
            }
            block = table;
        } else {
            block = Brv::CreateObject<DP::IBlock>(L"DocumentProcessing.TextBlock");
        }
        block->SetRegion(Image::CreateRegion({ 0, 10 * i, pageWidth, 10 * i + 9 }));
        blocks->Insert(block, i);
    }
    return layout;
}

struct CPage {
    int Count;
    CPtr<IDAConverter> Converter = Brv::CreateObject<IDAConverter>(L"Vandrel.DAConverter");
    CPtr<DP::ILayout> Engine = engineLayout(Count);
    CPtr<IDALayout> Layout = Convert();

    explicit CPage(benchmark::State& state) : Count(static_cast<int>(state.range(0))) {}

    CPtr<IDALayout> Convert() const { return Converter->CreateDALayoutFromLayout(Engine, { { pageWidth, 10 * Count }, 300 }); }
    CPtr<DP::ILayout> ConvertBack() const
    {
        return Converter->CreateLayoutFromDALayout(Layout, { {}, { 0, 0, pageWidth, 10 * Count } });
    }
};

void convertFromEngine(benchmark::State& state)
{
    const CPage page(state);
    for (auto _ : state) {
        page.Convert();
    }
    state.SetItemsProcessed(state.iterations() * page.Count);
}

void convertToEngine(benchmark::State& state)
{
    const CPage page(state);
    for (auto _ : state) {
        page.ConvertBack();
    }
    state.SetItemsProcessed(state.iterations() * page.Count);
}

void storeAndLoad(benchmark::State& state)
{
    const CPage page(state);
    const CPtr<IDALayout> loaded(new CLayout);
    for (auto _ : state) {
        Brv::CopyObject(page.Layout, loaded);
    }
    state.SetItemsProcessed(state.iterations() * page.Count);
}

CPtr<CTableBlock> createTable(int side)
{
    const CPtr<CTableBlock> table(new CTableBlock);
    table->SetRegion(Image::CreateRegion({ 0, 0, 10 * side, 10 * side }));
    Brv::CArray<int> positions;
    for (int i = 1; i < side; i++) {
        positions.Add(10 * i);
    }
    table->InitializeGrid(positions, positions);
    return table;
}

void initializeTable(benchmark::State& state)
{
    const int side = static_cast<int>(state.range(0));
    for (auto _ : state) {
        createTable(side);
    }
    state.SetItemsProcessed(state.iterations() * side * side);
}

// Every pair of rows is merged in every column, one cell after the other.
void mergeCells(benchmark::State& state)
{
    const int side = static_cast<int>(state.range(0));
    for (auto _ : state) {
        state.PauseTiming();
        const CPtr<CTableBlock> table = createTable(side);
        state.ResumeTiming();
        for (int row = 0; row + 1 < side; row += 2) {
            for (int column = 0; column < side; column++) {
                table->Cells()->Merge({ column, row, column + 1, row + 2 });
            }
        }
    }
    state.SetItemsProcessed(state.iterations() * side * side / 2);
}

BENCHMARK(convertFromEngine)->Name("Layout/FromEngine")->Arg(100)->Arg(10000)->Unit(benchmark::kMillisecond);
BENCHMARK(convertToEngine)->Name("Layout/ToEngine")->Arg(100)->Arg(10000)->Unit(benchmark::kMillisecond);
BENCHMARK(storeAndLoad)->Name("Layout/StoreAndLoad")->Arg(100)->Arg(10000)->Unit(benchmark::kMillisecond);
BENCHMARK(initializeTable)->Name("Table/Initialize")->Arg(10)->Arg(100)->Unit(benchmark::kMillisecond);
BENCHMARK(mergeCells)->Name("Table/Merge")->Arg(10)->Arg(100)->Unit(benchmark::kMillisecond);

} // namespace
