// The growable array beside std::vector: numbers, and counted references, which it moves
// without touching a count.

#include "BrevoObjects/Array.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <vector>

using Brv::CArray;
using Brv::CPtr;

namespace {

// Runs the same appends, middle inserts, copies and buffer growth on CArray and std::vector.
// Overloads of add, insertInMiddle and reserve hide the different calls, so each benchmark is one
// template compiled for both containers. makeElement supplies either a number or a reference to a
// counted object, and makeArray repeats that one element to build the arrays for appending,
// copying and growing. insert fills its own array.
class CCounted : public Brv::IObject {};
using TReference = CPtr<CCounted>;

template<class T>
void add(CArray<T>& array, const T& element) { array.Add(element); }
template<class T>
void add(std::vector<T>& array, const T& element) { array.push_back(element); }

// The index is rounded down: 5 elements give index 2, an empty array gives 0. The overload for
// std::vector computes the same place.
template<class T>
void insertInMiddle(CArray<T>& array, const T& element) { array.InsertAt(element, array.Size() / 2); }
template<class T>
void insertInMiddle(std::vector<T>& array, const T& element) { array.insert(array.begin() + array.size() / 2, element); }

template<class T>
void reserve(CArray<T>& array, int capacity) { array.SetBufferSize(capacity); }
template<class T>
void reserve(std::vector<T>& array, int capacity) { array.reserve(capacity); }

void makeElement(int& element) { element = 7; }
// The one allocation for an element; the arrays then hold many references to this single object.
void makeElement(TReference& element) { element = TReference(new CCounted); }

// Reserves nothing beforehand, so the buffer grows during the adds, and append times that growth
// too.
template<class TArray, class T>
TArray makeArray(int size)
{
    T element = T();
    makeElement(element);
    TArray array;
    for (int i = 0; i < size; i++) {
        add(array, element);
    }
    return array;
}

template<class TArray, class T>
void append(benchmark::State& state)
{
    for (auto _ : state) {
        // The temporary array dies at the end of this statement, so its destruction is timed as
        // well.
        benchmark::DoNotOptimize(makeArray<TArray, T>(static_cast<int>(state.range(0))));
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

// Each insert shifts about half of the elements, so the work grows with the square of the size:
// 10,000 inserts shift about 25 million elements in all. That is why its sizes stop below those of
// the other runs.
template<class TArray, class T>
void insert(benchmark::State& state)
{
    T element = T();
    makeElement(element);
    for (auto _ : state) {
        TArray array;
        for (int i = 0; i < state.range(0); i++) {
            insertInMiddle(array, element);
        }
        benchmark::DoNotOptimize(array);
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

template<class TArray, class T>
void copy(benchmark::State& state)
{
    // Built once outside the loop; an iteration is one copy and its destruction.
    const TArray source = makeArray<TArray, T>(static_cast<int>(state.range(0)));
    for (auto _ : state) {
        TArray array(source);
        benchmark::DoNotOptimize(array);
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

// Only the move into a larger buffer is timed.
template<class TArray, class T>
void grow(benchmark::State& state)
{
    using TClock = std::chrono::steady_clock;
    const int size = static_cast<int>(state.range(0));
    for (auto _ : state) {
        TArray array = makeArray<TArray, T>(size);
        const TClock::time_point start = TClock::now();
        // Must exceed the capacity left by the appends, or nothing would move. With doubling
        // growth 1000 appends leave room for 1024, and 2000 are asked for.
        reserve(array, size * 2);
        state.SetIterationTime(std::chrono::duration<double>(TClock::now() - start).count());
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

void sizes(benchmark::internal::Benchmark* benchmark) { benchmark->Arg(10)->Arg(1000)->Arg(100'000); }

} // namespace

BENCHMARK(append<CArray<int>, int>)->Name("ArrayAppend/int/ours")->Apply(sizes);
BENCHMARK(append<std::vector<int>, int>)->Name("ArrayAppend/int/peer")->Apply(sizes);
BENCHMARK(append<CArray<TReference>, TReference>)->Name("ArrayAppend/reference/ours")->Apply(sizes);
BENCHMARK(append<std::vector<TReference>, TReference>)->Name("ArrayAppend/reference/peer")->Apply(sizes);
BENCHMARK(insert<CArray<int>, int>)->Name("ArrayInsert/int/ours")->Arg(10)->Arg(1000)->Arg(10'000);
BENCHMARK(insert<std::vector<int>, int>)->Name("ArrayInsert/int/peer")->Arg(10)->Arg(1000)->Arg(10'000);
BENCHMARK(insert<CArray<TReference>, TReference>)->Name("ArrayInsert/reference/ours")->Arg(10)->Arg(1000)->Arg(10'000);
BENCHMARK(insert<std::vector<TReference>, TReference>)->Name("ArrayInsert/reference/peer")->Arg(10)->Arg(1000)->Arg(10'000);
BENCHMARK(copy<CArray<int>, int>)->Name("ArrayCopy/int/ours")->Apply(sizes);
BENCHMARK(copy<std::vector<int>, int>)->Name("ArrayCopy/int/peer")->Apply(sizes);
BENCHMARK(copy<CArray<TReference>, TReference>)->Name("ArrayCopy/reference/ours")->Apply(sizes);
BENCHMARK(copy<std::vector<TReference>, TReference>)->Name("ArrayCopy/reference/peer")->Apply(sizes);
// The time set by hand in grow counts only with UseManualTime; without it the building of the
// array would be measured too.
BENCHMARK(grow<CArray<TReference>, TReference>)->Name("ArrayGrow/reference/ours")->Arg(1000)->Arg(100'000)->UseManualTime();
BENCHMARK(grow<std::vector<TReference>, TReference>)->Name("ArrayGrow/reference/peer")->Arg(1000)->Arg(100'000)->UseManualTime();
