// Hashing, text files and work on long texts, in bytes a second, beside the plain call of the library
// that does the same. The argument is the size of the data: the speed must not depend on it.
//
// Where new memory is slow, it takes most of the time of the largest texts. To see the work alone:
//   MALLOC_MMAP_THRESHOLD_=4000000000 MALLOC_TRIM_THRESHOLD_=8000000000 MALLOC_TOP_PAD_=4000000000

#include "Mosswick/CrcHashAlgorithm.h"
#include "Mosswick/MessageDigests.h"
#include "Mosswick/SpecialCharacters.h"
#include "Mosswick/TextFiles.h"
#include "Mosswick/TextTools.h"
#include "ObjectLibrary/FileSystem.h"
#include "ObjectLibrary/TempFile.h"

#include <benchmark/benchmark.h>
#include <unicode/ustring.h>
#include <zlib.h>

#include <fstream>
#include <memory>
#include <string>
#include <vector>

using Brv::CArray;
using Brv::CUnicodeString;

namespace {

// Lines of words, mostly Latin as real texts are.
std::string makeText(std::int64_t size)
{
    // The two characters outside ASCII take two and three bytes, so a line is 81 bytes but 78
    // characters. Both exist in code page 1252 too, so the same text can be written in each page
    // used below.
    const std::string line = "The quick brown fox, na\xC3\xAFve as ever, jumps over 12 lazy dogs; \xE2\x80\x94 ever so high.\r\n";
    std::string text;
    // Adds whole lines only, since a cut could fall inside a character of several bytes. For a
    // size of 10,000, 123 lines fit (9,963 bytes) and 37 dots fill the rest, so the result has
    // exactly the size asked for.
    while (static_cast<std::int64_t>(text.size() + line.size()) <= size) {
        text += line;
    }
    return text.append(size - text.size(), '.');
}

// Owns a temporary file for as long as a benchmark runs. The benchmarks declare it before their
// timed loop, so creating and removing the file is not measured.
class CTextOnDisk {
public:
    CTextOnDisk(std::int64_t size, unsigned codePage) : path(Brv::TempFile::New(L"text", L"benchmark"))
    {
        // The size is that of the text in UTF-8. It is decoded and then encoded in the code page,
        // so the file may differ in size: in 1200 a line of 81 bytes becomes 156.
        const std::string text = makeText(size);
        WriteTextFile(path, ReadText(text.data(), static_cast<int>(text.size()), 65001), codePage);
    }
    ~CTextOnDisk() { Brv::FileSystem::RemoveIgnoreErrors(path); }

    const CUnicodeString path;
};

std::vector<char> readPlain(const CUnicodeString& path)
{
    // Opening at the end makes tellg give the size of the file, which sets the size of the buffer.
    // The seek back to the start must come before the read, which would otherwise find nothing
    // left.
    std::ifstream file(Brv::FileSystem::NativePath(path).Ptr(), std::ios::binary | std::ios::ate);
    std::vector<char> bytes(file.tellg());
    file.seekg(0);
    file.read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    return bytes;
}

void countBytes(benchmark::State& state)
{
    // Call it after the timed loop, when the number of iterations is final. The bytes are those of
    // the UTF-8 text, even where the file is in another code page, so the rates of different pages
    // refer to the same text.
    state.SetBytesProcessed(state.iterations() * state.range(0));
}

template<class TAlgorithm>
std::unique_ptr<CHashAlgorithm> makeAlgorithm()
{
    return std::make_unique<TAlgorithm>();
}

// The CRC algorithm is given its parameters here, so HashData and HashFile can create it by the
// same call as the digests.
template<>
std::unique_ptr<CHashAlgorithm> makeAlgorithm<CCrcHashAlgorithm>()
{
    return std::make_unique<CCrcHashAlgorithm>(ZlibCrc32Params);
}

template<class TAlgorithm>
void HashData(benchmark::State& state)
{
    const std::string text = makeText(state.range(0));
    for (auto _ : state) {
        // A new algorithm for each pass keeps the data of one pass out of the next result. Its
        // creation and release are therefore part of the measured time.
        const std::unique_ptr<CHashAlgorithm> algorithm = makeAlgorithm<TAlgorithm>();
        algorithm->ProcessData(text.data(), static_cast<int>(text.size()));
        CArray<unsigned char> result;
        algorithm->GetResult(result);
        benchmark::DoNotOptimize(result.Ptr());
    }
    countBytes(state);
}

template<class TAlgorithm>
void HashFile(benchmark::State& state)
{
    const CTextOnDisk text(state.range(0), 65001);
    for (auto _ : state) {
        const std::unique_ptr<CHashAlgorithm> algorithm = makeAlgorithm<TAlgorithm>();
        algorithm->ProcessFile(text.path);
        CArray<unsigned char> result;
        algorithm->GetResult(result);
        benchmark::DoNotOptimize(result.Ptr());
    }
    countBytes(state);
}

// The context must be the one that belongs to the hash: the functions of nettle_hash take it as a
// void pointer, so the compiler does not notice a wrong pair.
template<class TContext, const nettle_hash& Hash>
void PlainDigest(benchmark::State& state)
{
    const std::string text = makeText(state.range(0));
    for (auto _ : state) {
        TContext context;
        Hash.init(&context);
        Hash.update(&context, text.size(), reinterpret_cast<const unsigned char*>(text.data()));
        // The 20 bytes of SHA-1 also hold the 16 of MD5. A hash with a longer digest needs a
        // larger buffer, because digest_size bytes are written.
        unsigned char digest[SHA1_DIGEST_SIZE];
        Hash.digest(&context, Hash.digest_size, digest);
        benchmark::DoNotOptimize(digest);
    }
    countBytes(state);
}

void PlainCrc32(benchmark::State& state)
{
    const std::string text = makeText(state.range(0));
    for (auto _ : state) {
        benchmark::DoNotOptimize(crc32_z(0, reinterpret_cast<const unsigned char*>(text.data()), text.size()));
    }
    countBytes(state);
}

template<unsigned CodePage>
void ReadTextFromDisk(benchmark::State& state)
{
    const CTextOnDisk text(state.range(0), CodePage);
    for (auto _ : state) {
        // The temporary text lives until the end of the statement, so the pointer is still valid
        // when DoNotOptimize takes it.
        benchmark::DoNotOptimize(ReadTextFile(text.path, CodePage).Ptr());
    }
    countBytes(state);
}

template<unsigned CodePage>
void WriteTextToDisk(benchmark::State& state)
{
    const CTextOnDisk file(state.range(0), CodePage);
    // The text is read back once, before the loop; the passes then write it over the same file,
    // and only the writing is timed.
    const CUnicodeString text = ReadTextFile(file.path, CodePage);
    for (auto _ : state) {
        WriteTextFile(file.path, text, CodePage);
    }
    countBytes(state);
}

// To wide characters, as the system has them, by way of the conversion to UTF-16.
void PlainReadUtf8(benchmark::State& state)
{
    const CTextOnDisk text(state.range(0), 65001);
    for (auto _ : state) {
        const std::vector<char> bytes = readPlain(text.path);
        // No text has more UTF-16 units than UTF-8 bytes: a character of three bytes gives one
        // unit, one of four bytes gives two. Both buffers can thus have the size of the file, and
        // they stay uninitialized so that clearing them is not timed.
        const auto units = std::make_unique_for_overwrite<UChar[]>(bytes.size());
        const auto characters = std::make_unique_for_overwrite<wchar_t[]>(bytes.size());
        int32_t length = 0;
        UErrorCode error = U_ZERO_ERROR;
        const auto size = static_cast<int32_t>(bytes.size());
        // The length found here is the input of the second conversion. Both share the error code,
        // and ICU does nothing when it already holds a failure.
        u_strFromUTF8(units.get(), size, &length, bytes.data(), size, &error);
        u_strToWCS(characters.get(), size, &length, units.get(), length, &error);
        benchmark::DoNotOptimize(characters.get());
    }
    countBytes(state);
}

// Decodes the text once and hands the same one to the action in each pass. The action must pass
// its result to DoNotOptimize, or the work may be optimized away.
template<class TAction>
void workOnText(benchmark::State& state, TAction action)
{
    const std::string bytes = makeText(state.range(0));
    const CUnicodeString text = ReadText(bytes.data(), static_cast<int>(bytes.size()), 65001);
    for (auto _ : state) {
        action(text);
    }
    countBytes(state);
}

void SplitAtCommas(benchmark::State& state)
{
    workOnText(state, [](const CUnicodeString& text) {
        // Declared inside the action, the array starts empty in each pass, and releasing the parts
        // counts as work.
        CArray<CUnicodeString> parts;
        Split(text.Ptr(), L",", parts, SF_TrimParts);
        benchmark::DoNotOptimize(parts.Ptr());
    });
}

void SplitLines(benchmark::State& state)
{
    workOnText(state, [](const CUnicodeString& text) {
        CArray<CUnicodeString> lines;
        SplitIntoLines(text.Ptr(), lines);
        benchmark::DoNotOptimize(lines.Ptr());
    });
}

void WrapLines(benchmark::State& state)
{
    workOnText(state, [](const CUnicodeString& text) { benchmark::DoNotOptimize(Wrap(text.Ptr(), L"\n", 40).Ptr()); });
}

void CoverAndUncover(benchmark::State& state)
{
    workOnText(state, [](const CUnicodeString& text) {
        // Each line has two commas and one semicolon to cover. Both calls must be given the same
        // escape character, and their times are measured as one.
        const CUnicodeString covered = CoverSpecialCharacters(text, L",;", L'%');
        benchmark::DoNotOptimize(UncoverSpecialCharacters(covered, L'%').Ptr());
    });
}

void setSizes(benchmark::internal::Benchmark* benchmark)
{
    // Each Arg is a separate run, whose size the benchmarks read as range(0). The sizes must fit
    // an int, to which several benchmarks cast them.
    benchmark->Arg(10'000)->Arg(1'000'000)->Arg(100'000'000)->Unit(benchmark::kMillisecond);
}

BENCHMARK(HashData<CMd5HashAlgorithm>)->Apply(setSizes);
BENCHMARK(HashFile<CMd5HashAlgorithm>)->Apply(setSizes);
BENCHMARK(PlainDigest<md5_ctx, nettle_md5>)->Apply(setSizes);
BENCHMARK(HashData<CSha1HashAlgorithm>)->Apply(setSizes);
BENCHMARK(HashFile<CSha1HashAlgorithm>)->Apply(setSizes);
BENCHMARK(PlainDigest<sha1_ctx, nettle_sha1>)->Apply(setSizes);
BENCHMARK(HashData<CCrcHashAlgorithm>)->Apply(setSizes);
BENCHMARK(HashFile<CCrcHashAlgorithm>)->Apply(setSizes);
BENCHMARK(PlainCrc32)->Apply(setSizes);

BENCHMARK(ReadTextFromDisk<65001>)->Apply(setSizes);
BENCHMARK(PlainReadUtf8)->Apply(setSizes);
BENCHMARK(ReadTextFromDisk<1200>)->Apply(setSizes);
BENCHMARK(ReadTextFromDisk<1252>)->Apply(setSizes);
BENCHMARK(WriteTextToDisk<65001>)->Apply(setSizes);
BENCHMARK(WriteTextToDisk<1200>)->Apply(setSizes);

BENCHMARK(SplitAtCommas)->Apply(setSizes);
BENCHMARK(SplitLines)->Apply(setSizes);
BENCHMARK(WrapLines)->Apply(setSizes);
BENCHMARK(CoverAndUncover)->Apply(setSizes);

} // namespace
