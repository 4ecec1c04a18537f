// A region put together from the cells of a page's grid: all at once, and one after the other in
// reading order and by chance. The cells don't touch, so that every one of them stays.

#include "Interfaces/Image/Region.h"

#include <benchmark/benchmark.h>

#include <cmath>
#include <random>

namespace {

Brv::CArray<Brv::CRect> grid(int count)
{
    const int columns = static_cast<int>(std::sqrt(count));
    Brv::CArray<Brv::CRect> cells;
    for (int i = 0; i < count; i++) {
        const int x = i % columns * 10;
        const int y = i / columns * 10;
        cells.Add({ x, y, x + 8, y + 8 });
    }
    return cells;
}

void uniteAtOnce(benchmark::State& state)
{
    const Brv::CArray<Brv::CRect> cells = grid(static_cast<int>(state.range(0)));
    for (auto _ : state) {
        Image::CreateRegion()->SetRects(cells);
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

void uniteOneByOne(benchmark::State& state, bool isShuffled)
{
    Brv::CArray<Brv::CRect> cells = grid(static_cast<int>(state.range(0)));
    if (isShuffled) {
        std::shuffle(cells.begin(), cells.end(), std::mt19937(1));
    }
    for (auto _ : state) {
        const Brv::CPtr<Image::IRegion> region = Image::CreateRegion();
        for (const Brv::CRect& cell : cells) {
            region->Unite(Image::CreateRegion(cell));
        }
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

BENCHMARK(uniteAtOnce)->Name("Region/AllAtOnce")->Arg(1000)->Arg(100000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(uniteOneByOne, InOrder, false)->Name("Region/InOrder")->Arg(1000)->Arg(100000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(uniteOneByOne, ByChance, true)->Name("Region/ByChance")->Arg(1000)->Arg(100000)->Unit(benchmark::kMillisecond);

} // namespace
