// The hash map beside std::unordered_map with the same keys, in the same random order. String
// keys have the same type and hash on both sides, so that the containers are compared and not
// the strings; what is looked up is never the stored string itself.

#include "BrevoObjects/Map.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdint>
#include <random>
#include <unordered_map>
#include <vector>

using Brv::CUnicodeString;

namespace {

// Compares Brv::CMap with std::unordered_map in adding, finding and walking over entries.
// Overloads of set, get and sum give both containers one interface, so each benchmark is a single
// template. makeKeys turns a range of numbers into scattered keys and shuffles them; the same
// range and seed give both containers the same keys in the same order. fill then puts them in with
// their index as the value.
struct CStringHash {
    std::size_t operator()(const CUnicodeString& key) const { return Brv::CDefaultHash<CUnicodeString>::HashKey(key); }
};
// Equality comes from the same CDefaultHash as the hash, so keys that compare equal also hash
// alike, as unordered_map requires.
struct CStringEqual {
    bool operator()(const CUnicodeString& a, const CUnicodeString& b) const
    {
        return Brv::CDefaultHash<CUnicodeString>::IsEqual(a, b);
    }
};

using TIntMap = Brv::CMap<int, int>;
using TIntPeer = std::unordered_map<int, int>;
using TStringMap = Brv::CMap<CUnicodeString, int>;
using TStringPeer = std::unordered_map<CUnicodeString, int, CStringHash, CStringEqual>;

void makeKey(unsigned number, int& key) { key = static_cast<int>(number); }
// Digits are added from the last to the first: 120 becomes "name 021". Different numbers still
// give different strings, since zeros at the end of a number are kept. Zero adds no digit and
// gives "name " alone.
void makeKey(unsigned number, CUnicodeString& key)
{
    key = L"name ";
    for (; number != 0; number /= 10) {
        key += static_cast<wchar_t>(L'0' + number % 10);
    }
}

// Spreads numbers over 32 bits; different numbers stay different.
unsigned scatter(unsigned number)
{
    // Each step can be undone: a number xored with its own shifted bits, and a product with an odd
    // factor modulo 2^32. Hence no two inputs meet. An even factor would break this and let
    // duplicate keys in.
    number = (number ^ (number >> 16)) * 0x85EBCA6Bu;
    number = (number ^ (number >> 13)) * 0xC2B2AE35u;
    return number ^ (number >> 16);
}

// Distinct keys in a random order that the seed decides.
template<class K>
std::vector<K> makeKeys(unsigned first, int count, unsigned seed)
{
    std::vector<K> keys(count);
    for (int i = 0; i < count; i++) {
        makeKey(scatter(first + i), keys[i]);
    }
    std::shuffle(keys.begin(), keys.end(), std::mt19937(seed));
    return keys;
}

template<class K>
void set(Brv::CMap<K, int>& map, const K& key, int value) { map.Set(key, value); }
// TRest takes in the hash and equality types, so this overload serves both the plain and the
// string peer.
template<class K, class... TRest>
void set(std::unordered_map<K, int, TRest...>& map, const K& key, int value) { map.insert_or_assign(key, value); }

template<class K>
int get(const Brv::CMap<K, int>& map, const K& key) { return map.Get(key); }
// The result of find isn't compared with end(), so the key must be in the map. findInMap keeps to
// this by drawing its keys from the range it filled in.
template<class K, class... TRest>
int get(const std::unordered_map<K, int, TRest...>& map, const K& key) { return map.find(key)->second; }

template<class K>
int sum(const Brv::CMap<K, int>& map)
{
    int result = 0;
    // Positions are opaque here: the walk only passes them back to the map until it answers
    // NotFound.
    for (int position = map.GetFirstPosition(); position != Brv::NotFound; position = map.GetNextPosition(position)) {
        result += map.GetValue(position);
    }
    return result;
}
template<class K, class... TRest>
int sum(const std::unordered_map<K, int, TRest...>& map)
{
    int result = 0;
    for (const auto& [key, value] : map) {
        result += value;
    }
    return result;
}

template<class TMap, class K>
void fill(TMap& map, const std::vector<K>& keys)
{
    int value = 0;
    for (const K& key : keys) {
        set(map, key, value++);
    }
}

template<class TMap, class K>
void addToMap(benchmark::State& state)
{
    const std::vector<K> keys = makeKeys<K>(0, static_cast<int>(state.range(0)), 1);
    for (auto _ : state) {
        // A new map without reserved room in each iteration, so growth and destruction are timed
        // together with the adding.
        TMap map;
        fill(map, keys);
        benchmark::DoNotOptimize(map);
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

template<class TMap, class K>
void findInMap(benchmark::State& state)
{
    TMap map;
    fill(map, makeKeys<K>(0, static_cast<int>(state.range(0)), 1));
    // The same numbers as in the map but another seed: every lookup succeeds, with separately
    // built keys in a different order.
    const std::vector<K> keys = makeKeys<K>(0, static_cast<int>(state.range(0)), 2);
    // An order that never repeats: processors learn thousands of branches by heart.
    std::uint64_t random = 1;
    for (auto _ : state) {
        random = random * 6364136223846793005u + 1442695040888963407u;
        // Scales the upper 32 bits to an index without a division. If they are 0x80000000, half of
        // their range, 1000 keys give index 500. The result stays below keys.size(), and the
        // product fits in 64 bits for these sizes.
        benchmark::DoNotOptimize(get(map, keys[(random >> 32) * keys.size() >> 32]));
    }
    state.SetItemsProcessed(state.iterations());
}

// Walks through `mapCount` maps in turn. A walk over one map again and again shows the least
// time: the processor knows the empty slots by heart. Among many maps each walk is new to it.
template<class TMap, class K>
void iterateMaps(benchmark::State& state, int mapCount)
{
    const int size = static_cast<int>(state.range(0));
    std::vector<TMap> maps(mapCount);
    for (int i = 0; i < mapCount; i++) {
        // Each map gets its own range of numbers: with 100 keys, map 3 holds those made from 300
        // to 399. The maps thus differ in their keys and not only in their order.
        fill(maps[i], makeKeys<K>(i * size, size, 1));
    }
    int next = 0;
    for (auto _ : state) {
        benchmark::DoNotOptimize(sum(maps[next]));
        // Wraps round by comparison, which spares the timed loop a division.
        next = next + 1 < mapCount ? next + 1 : 0;
    }
    state.SetItemsProcessed(state.iterations() * size);
}

template<class TMap, class K>
void iterateMap(benchmark::State& state)
{
    iterateMaps<TMap, K>(state, 1);
}

template<class TMap, class K>
void iterateManyMaps(benchmark::State& state)
{
    constexpr int allKeys = 100'000;
    // Keeps the total near 100,000 keys: 1000 maps of 100 or 10 maps of 10,000. The lower bound of
    // 1 keeps a larger size from giving no maps at all.
    iterateMaps<TMap, K>(state, std::max(1, allKeys / static_cast<int>(state.range(0))));
}

void sizes(benchmark::internal::Benchmark* benchmark) { benchmark->Arg(100)->Arg(10'000)->Arg(1'000'000); }
// Leaves out 1,000,000, which would come down to one map and so repeat iterateMap.
void smallSizes(benchmark::internal::Benchmark* benchmark) { benchmark->Arg(100)->Arg(10'000); }

} // namespace

BENCHMARK(addToMap<TIntMap, int>)->Name("MapAdd/int/ours")->Apply(sizes);
BENCHMARK(addToMap<TIntPeer, int>)->Name("MapAdd/int/peer")->Apply(sizes);
BENCHMARK(addToMap<TStringMap, CUnicodeString>)->Name("MapAdd/string/ours")->Apply(sizes);
BENCHMARK(addToMap<TStringPeer, CUnicodeString>)->Name("MapAdd/string/peer")->Apply(sizes);
BENCHMARK(findInMap<TIntMap, int>)->Name("MapFind/int/ours")->Apply(sizes);
BENCHMARK(findInMap<TIntPeer, int>)->Name("MapFind/int/peer")->Apply(sizes);
BENCHMARK(findInMap<TStringMap, CUnicodeString>)->Name("MapFind/string/ours")->Apply(sizes);
BENCHMARK(findInMap<TStringPeer, CUnicodeString>)->Name("MapFind/string/peer")->Apply(sizes);
BENCHMARK(iterateMap<TIntMap, int>)->Name("MapIterate/int/ours")->Apply(sizes);
BENCHMARK(iterateMap<TIntPeer, int>)->Name("MapIterate/int/peer")->Apply(sizes);
BENCHMARK(iterateMap<TStringMap, CUnicodeString>)->Name("MapIterate/string/ours")->Apply(sizes);
BENCHMARK(iterateMap<TStringPeer, CUnicodeString>)->Name("MapIterate/string/peer")->Apply(sizes);
BENCHMARK(iterateManyMaps<TIntMap, int>)->Name("MapIterateMany/int/ours")->Apply(smallSizes);
BENCHMARK(iterateManyMaps<TIntPeer, int>)->Name("MapIterateMany/int/peer")->Apply(smallSizes);
BENCHMARK(iterateManyMaps<TStringMap, CUnicodeString>)->Name("MapIterateMany/string/ours")->Apply(smallSizes);
BENCHMARK(iterateManyMaps<TStringPeer, CUnicodeString>)->Name("MapIterateMany/string/peer")->Apply(smallSizes);
