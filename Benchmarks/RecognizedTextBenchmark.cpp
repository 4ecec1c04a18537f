// A page as the recognizer builds it: letters with rectangles of their own in lines of 80,
// words that share their readings. The argument is the number of characters: the time of one must not
// grow with it. The peer puts the same number of bytes into two plain arrays.
// Where fresh pages are dear, MALLOC_TRIM_THRESHOLD_ and MALLOC_MMAP_THRESHOLD_ of 1000000000 leave
// them out of the figures.
//
//   memoryBytes                of one character, with its variants where it has any
//   archiveBytes               of one character in the text's record
//   variantsBytes              of one character in the page's text variants storage

#include "Support/PageData.h"

#include "BrevoObjects/MemoryFile.h"
#include "Text/Content/Recognition/RecognizedCharParams.h"
#include "Text/Content/Recognition/RecognizedText.h"
#include "Text/Content/Recognition/WordRecognitionVariants.h"

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <string>
#include <vector>

using Brv::CPtr;

namespace {

// Builds recognized texts character by character and measures them three ways: the time to build
// them, the time to read every character's parameters, and the time to load them from a memory
// file. CPage ties a text to its page data and feeds it letters and line ends. recognize also
// takes the sizes, once and ahead of the timed loop, from the heap and from archives written by
// store; recognizePeer gives the time to compare with.
constexpr int lineLength = 80;
constexpr int wordLength = 6;

class CPage {
public:
    const CPtr<Testing::CPageData> Data{ new Testing::CPageData };
    const CPtr<CRecognizedText> Text{ new CRecognizedText(newBlockId()) };

    CPage() { Text->Init(Data); }

    void Recognize(int characters, bool hasVariants)
    {
        // Counting from 1 lets the remainder 0 fall on the last character of a line: 80 characters
        // are 79 letters and one line end.
        for (int i = 1; i <= characters; i++) {
            // Letter 1 spans 10 to 20 and letter 79 spans 790 to 800; the line end, with remainder
            // 0, gets 0 to 10. Lines are not moved down, so the same rectangles come again in
            // each.
            const int left = i % lineLength * 10;
            params->SetRect({ left, 0, left + 10, 20 });
            if (hasVariants && i % wordLength == 0) {
                // The new variants stay in params until the next sixth character, so 6 to 11 share
                // one object, 12 to 17 the next. On a fresh page 1 to 5 have none.
                params->SetWordRecognitionVariants(CPtr<CWordRecognitionVariants>(new CWordRecognitionVariants));
            }
            if (i % lineLength == 0) {
                Text->CloseLine(params);
            } else {
                Text->AddLetter(static_cast<wchar_t>(L'a' + i % 26), params);
            }
        }
    }

private:
    // One object serves all characters: what is set for one holds for the next until it is set
    // again.
    const CPtr<CRecognizedCharParams> params{ new CRecognizedCharParams };

    static DocumentProcessing::CBlockId newBlockId()
    {
        DocumentProcessing::CBlockId id;
        id.CreateAsGuid();
        return id;
    }
};

double bytesInUse()
{
    const struct mallinfo2 info = mallinfo2();
    // Large blocks are mapped by malloc apart from its heap and appear only in hblkhd, so a long
    // array would be missed without it.
    return static_cast<double>(info.uordblks + info.hblkhd);
}

template<class T>
void store(T& object, Brv::CMemoryFile& file)
{
    Brv::CArchive archive(&file, Brv::CArchive::Storing, 4096);
    object.Serialize(archive);
    // Closed here so that the file is complete when the caller reads its length or loads from it.
    archive.Close();
}

template<class T>
double archiveBytes(T& object)
{
    Brv::CMemoryFile file(1024);
    store(object, file);
    return static_cast<double>(file.GetLength());
}

void recognize(benchmark::State& state)
{
    const int characters = static_cast<int>(state.range(0));
    const bool hasVariants = state.range(1) != 0;
    {
        // Taken before the page is made, so the figure includes the fixed cost of the page, spread
        // over its characters. The scope ends the page before timing starts.
        const double bytesBefore = bytesInUse();
        CPage page;
        page.Recognize(characters, hasVariants);
        state.counters["memoryBytes"] = (bytesInUse() - bytesBefore) / characters;
        state.counters["archiveBytes"] = archiveBytes(*page.Text) / characters;
        state.counters["variantsBytes"] = archiveBytes(*page.Data->Variants) / characters;
    }
    for (auto _ : state) {
        // The page is also destroyed within the iteration, so the time covers building and
        // freeing.
        CPage page;
        page.Recognize(characters, hasVariants);
    }
    state.SetItemsProcessed(state.iterations() * characters);
}

void recognizePeer(benchmark::State& state)
{
    const int characters = static_cast<int>(state.range(0));
    for (auto _ : state) {
        std::u32string text;
        std::vector<CRecCharParams> records;
        for (int i = 1; i <= characters; i++) {
            text += static_cast<char32_t>(U'a' + i % 26);
            // The same horizontal places as in CPage::Recognize, but without line ends or
            // variants. Nothing is reserved, so the growth of both arrays is part of the time.
            records.push_back({ .Rect = CSRect(Brv::CRect(i % lineLength * 10, 0, i % lineLength * 10 + 10, 20)) });
        }
        benchmark::DoNotOptimize(records.data());
    }
    state.SetItemsProcessed(state.iterations() * characters);
}

void readCharacters(benchmark::State& state)
{
    const int characters = static_cast<int>(state.range(0));
    CPage page;
    page.Recognize(characters, false);
    // Made once and filled again by each call, so that the loop itself allocates no parameters.
    const CPtr<CRecognizedCharParams> params(new CRecognizedCharParams);
    for (auto _ : state) {
        for (int i = 0; i < characters; i++) {
            page.Text->GetCharParams(i, params);
        }
    }
    state.SetItemsProcessed(state.iterations() * characters);
}

void load(benchmark::State& state)
{
    const int characters = static_cast<int>(state.range(0));
    Brv::CMemoryFile file(1024);
    {
        CPage page;
        page.Recognize(characters, false);
        store(*page.Text, file);
    }
    for (auto _ : state) {
        const CPtr<CRecognizedText> text(new CRecognizedText);
        // Storing, and each load after it, leaves the position behind the data, so every iteration
        // has to go back to the start.
        file.Seek(0, Brv::CBaseFile::Begin);
        Brv::CArchive archive(&file, Brv::CArchive::Loading, 4096);
        text->Serialize(archive);
    }
    state.SetItemsProcessed(state.iterations() * characters);
}

} // namespace

BENCHMARK(recognize)->Name("RecognizedText/Recognize")->ArgNames({ "characters", "variants" })
    ->ArgsProduct({ { 10'000, 100'000 }, { 0, 1 } })->Unit(benchmark::kMillisecond);
BENCHMARK(recognizePeer)->Name("RecognizedText/Recognize/peer")->Arg(10'000)->Arg(100'000)->Unit(benchmark::kMillisecond);
BENCHMARK(readCharacters)->Name("RecognizedText/Read")->Arg(10'000)->Arg(100'000)->Unit(benchmark::kMillisecond);
BENCHMARK(load)->Name("RecognizedText/Load")->Arg(10'000)->Arg(100'000)->Unit(benchmark::kMillisecond);
