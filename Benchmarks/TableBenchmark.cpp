// A table of a page, of n by n cells with a picture each: made, its cells merged by twos and split
// again, and lines inserted. The last two figures are for one edit.

#include "Support/PageTables.h"

#include <benchmark/benchmark.h>

namespace {

using Testing::NewBlock;

// Gives each benchmark a storage of its own, in which the helper then makes a square table. create
// and mergeAll need a new table in every iteration, the first because making it is the job, the
// second because its merge can't be repeated on the same cells. The other two keep one table and
// undo each change within the iteration, so that all iterations meet the same grid.
Brv::CPtr<CTextStorage> makePage()
{
    const Brv::CPtr<CTextStorage> page(new CTextStorage);
    page->Init(1, nullptr);
    return page;
}

void create(benchmark::State& state)
{
    const int size = static_cast<int>(state.range(0));
    for (auto _ : state) {
        const Brv::CPtr<CTextStorage> page = makePage();
        benchmark::DoNotOptimize(Testing::CreateTable(*page, size, size));
    }
    state.SetItemsProcessed(state.iterations() * size * size);
}

void mergeAndSplit(benchmark::State& state)
{
    const int size = static_cast<int>(state.range(0));
    const Brv::CPtr<CTextStorage> page = makePage();
    const Brv::CPtr<CTextTable> table = Testing::CreateTable(*page, size, size);
    int i = 0;
    for (auto _ : state) {
        // Walks over the pairs of neighbours row by row and then starts again. With size 20, i = 9
        // gives (18, 0), i = 10 gives (0, 1) and i = 200 is back at (0, 0). The size must be at
        // least 2, or the remainder would divide by zero.
        const int x = i % (size / 2) * 2;
        const int y = i / (size / 2) % size;
        table->MergeCells({ x, y, x + 2, y + 1 }, NewBlock());
        // The cell is looked up after the merge, by its position, and cut at x + 1, where the
        // border was before. Each half gets a block id of its own.
        table->SplitCellByVert(table->FindCellIndex({ x, y }), x + 1, NewBlock(), NewBlock());
        i++;
    }
    state.SetItemsProcessed(state.iterations() * 2);
}

void insertAndDeleteLine(benchmark::State& state)
{
    const int size = static_cast<int>(state.range(0));
    const Brv::CPtr<CTextStorage> page = makePage();
    const Brv::CPtr<CTextTable> table = Testing::CreateTable(*page, size, size);
    for (auto _ : state) {
        table->InsertHSeparator(size / 2, table->GetHSeparatorPos(size / 2) + 5);
        // The line just inserted comes behind line size / 2 and so has the next number; deleting
        // it restores the row.
        table->DeleteHSeparator(size / 2 + 1);
    }
    state.SetItemsProcessed(state.iterations() * 2);
}

void mergeAll(benchmark::State& state)
{
    const int size = static_cast<int>(state.range(0));
    for (auto _ : state) {
        state.PauseTiming();
        const Brv::CPtr<CTextStorage> page = makePage();
        const Brv::CPtr<CTextTable> table = Testing::CreateTable(*page, size, size);
        // Only the making is left out: page and table are released at the end of the iteration,
        // while the clock runs.
        state.ResumeTiming();
        // All but the last row, which keeps its cells.
        table->MergeCells({ 0, 0, size, size - 1 }, NewBlock());
    }
    state.SetItemsProcessed(state.iterations() * size * size);
}

BENCHMARK(create)->Name("Table/Create")->Arg(20)->Arg(200)->Unit(benchmark::kMillisecond);
BENCHMARK(mergeAll)->Name("Table/MergeAll")->Arg(20)->Arg(200)->Unit(benchmark::kMillisecond);
BENCHMARK(mergeAndSplit)->Name("Table/MergeAndSplitCell")->Arg(20)->Arg(200)->Unit(benchmark::kMicrosecond);
BENCHMARK(insertAndDeleteLine)->Name("Table/InsertAndDeleteLine")->Arg(20)->Arg(200)->Unit(benchmark::kMicrosecond);

} // namespace
