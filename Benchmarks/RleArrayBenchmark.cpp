// Reading the run-length array by position, with runs of ten positions: from the first to
// the last it costs the same per step however many runs there are; at random positions the
// cost grows with them. A plain vector of one value per position stands beside it.

#include "BrevoObjects/RleArray.h"

#include <benchmark/benchmark.h>

#include <numeric>
#include <random>
#include <vector>

namespace {

constexpr int runLength = 10;

class CRuns {
public:
    explicit CRuns(int count)
    {
        for (int i = 0; i < count; i++) {
            runs.Add(i, runLength);
        }
    }
    int Get(int pos) const { return runs.GetAt(pos); }

private:
    Brv::CRleArray<int> runs;
};

class CPlain {
public:
    explicit CPlain(int count)
    {
        for (int i = 0; i < count; i++) {
            values.insert(values.end(), runLength, i);
        }
    }
    int Get(int pos) const { return values[pos]; }

private:
    std::vector<int> values;
};

template<class TArray>
void read(benchmark::State& state, const std::vector<int>& positions)
{
    const TArray array(static_cast<int>(state.range(0)));
    for (auto _ : state) {
        for (const int pos : positions) {
            benchmark::DoNotOptimize(array.Get(pos));
        }
    }
    state.SetItemsProcessed(state.iterations() * positions.size());
}

template<class TArray>
void readInOrder(benchmark::State& state)
{
    std::vector<int> positions(state.range(0) * runLength);
    std::iota(positions.begin(), positions.end(), 0);
    read<TArray>(state, positions);
}

template<class TArray>
void readAnywhere(benchmark::State& state)
{
    std::mt19937 random(1);
    std::vector<int> positions(1000);
    for (int& pos : positions) {
        pos = static_cast<int>(random() % (state.range(0) * runLength));
    }
    read<TArray>(state, positions);
}

} // namespace

BENCHMARK(readInOrder<CRuns>)->Name("RleReadInOrder/ours")->Arg(10)->Arg(10'000);
BENCHMARK(readInOrder<CPlain>)->Name("RleReadInOrder/peer")->Arg(10)->Arg(10'000);
BENCHMARK(readAnywhere<CRuns>)->Name("RleReadAnywhere/ours")->Arg(10)->Arg(10'000);
BENCHMARK(readAnywhere<CPlain>)->Name("RleReadAnywhere/peer")->Arg(10)->Arg(10'000);
