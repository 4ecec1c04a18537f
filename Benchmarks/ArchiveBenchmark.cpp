// Archives over a file in memory, in bytes a second, beside one plain copy of the same bytes
// into a new block.

#include "BrevoObjects/Array.h"
#include "BrevoObjects/ClassRegistrar.h"
#include "BrevoObjects/MemoryFile.h"
#include "ObjectLibrary/Archive.h"

#include <benchmark/benchmark.h>

#include <cstring>
#include <memory>
#include <string>

using Brv::CArchive;
using Brv::CArray;
using Brv::CPtr;
using Brv::CUnicodeString;

namespace {

// Times storing and loading arrays of integers, strings and object references through an archive
// over a memory file. The element type picks the overload of fill that makes the array before
// timing starts. Writing goes through store: the load and copy runs call it once to get their
// bytes, the store runs repeat it on a fresh file in each iteration. Rates come from the file's
// length, so the runs for one element type count the same bytes.
class CSmallObject : public virtual Brv::IObject {
public:
    int Number = 0;

    void Serialize(CArchive& archive) override
    {
        archive.SerializeVersion(1);
        archive.Serialize(Number);
    }
};

const Brv::CClassRegistrar<CSmallObject> registrar(L"Benchmarks.SmallObject");

using TIntegers = CArray<int>;
using TStrings = CArray<CUnicodeString>;
using TObjects = CArray<CPtr<CSmallObject>>;

void fill(TIntegers& integers)
{
    for (int i = 0; i < 1'000'000; i++) {
        integers.Add(i);
    }
}

void fill(TStrings& strings)
{
    for (int i = 0; i < 100'000; i++) {
        strings.Add((L"word " + std::to_wstring(i)).c_str());
    }
}

void fill(TObjects& objects)
{
    for (int i = 0; i < 100'000; i++) {
        // A new object for each element, so the array never holds the same reference twice.
        CPtr<CSmallObject> object(new CSmallObject);
        object->Number = i;
        objects.Add(object);
    }
}

template<class T>
void store(const T& value, Brv::CMemoryFile& file)
{
    CArchive archive(&file, CArchive::Storing, 4096);
    archive << value;
    // Closed before returning, because the callers go on to use the file's length and contents.
    archive.Close();
}

template<class T>
void storeArchive(benchmark::State& state)
{
    T value;
    fill(value);
    // Set inside the loop, since the file is gone after it. The value never changes, so the last
    // length holds for all iterations.
    long long size = 0;
    for (auto _ : state) {
        Brv::CMemoryFile file(1024);
        store(value, file);
        size = file.GetLength();
    }
    state.SetBytesProcessed(state.iterations() * size);
}

template<class T>
void loadArchive(benchmark::State& state)
{
    T value;
    fill(value);
    Brv::CMemoryFile file(1024);
    store(value, file);
    for (auto _ : state) {
        T loaded;
        // The store, and then each load, leaves the position behind the data it handled.
        file.Seek(0, Brv::CBaseFile::Begin);
        CArchive archive(&file, CArchive::Loading, 4096);
        archive >> loaded;
        benchmark::DoNotOptimize(loaded);
    }
    state.SetBytesProcessed(state.iterations() * file.GetLength());
}

template<class T>
void copyBytes(benchmark::State& state)
{
    T value;
    fill(value);
    Brv::CMemoryFile file(1024);
    store(value, file);
    for (auto _ : state) {
        // The block is left uninitialised, so no zero fill is timed beside the copy.
        const auto copy = std::make_unique_for_overwrite<unsigned char[]>(file.GetLength());
        std::memcpy(copy.get(), file.GetBuffer(), file.GetLength());
        benchmark::DoNotOptimize(copy.get());
        // Makes the compiler treat the copied bytes as used, so that it keeps the memcpy.
        benchmark::ClobberMemory();
    }
    state.SetBytesProcessed(state.iterations() * file.GetLength());
}

} // namespace

BENCHMARK(storeArchive<TIntegers>)->Name("ArchiveIntegers/store");
BENCHMARK(loadArchive<TIntegers>)->Name("ArchiveIntegers/load");
BENCHMARK(copyBytes<TIntegers>)->Name("ArchiveIntegers/peer");
BENCHMARK(storeArchive<TStrings>)->Name("ArchiveStrings/store");
BENCHMARK(loadArchive<TStrings>)->Name("ArchiveStrings/load");
BENCHMARK(copyBytes<TStrings>)->Name("ArchiveStrings/peer");
BENCHMARK(storeArchive<TObjects>)->Name("ArchiveObjects/store");
BENCHMARK(loadArchive<TObjects>)->Name("ArchiveObjects/load");
BENCHMARK(copyBytes<TObjects>)->Name("ArchiveObjects/peer");
