// A page of recognized text: saved, loaded, and edited at random places beside a text of the same
// paragraphs that knows nothing of recognition. The argument is the number of characters.

#include "BrevoObjects/MemoryFile.h"
#include "Support/PageData.h"
#include "Support/PageTexts.h"

#include <benchmark/benchmark.h>

#include <random>

using Brv::CPtr;

namespace {

// Fills pages with blocks of short equal lines and times what a text storage does with them.
// makeLines gives the characters, CPage hands them block by block to the recognition helper and
// holds the storage, and the benchmarks then edit the text of one block or write and read the
// storage whole. Recognized and plain text go through the same editAtRandom, so that the two
// figures differ by the text alone.
constexpr int lineLength = 50;
constexpr int charactersOfBlock = 1000;

// A client that keeps no history: events are made and dropped.
class CForgetfulStack : public IUndoStack {
public:
    void BeginGroup() override {}
    void EndGroup() override {}
    void OnDetach() override {}
    // The smart pointer ends with the call and lets go of the event, so no history piles up over
    // the iterations.
    void AddEvent(IUndoEvent* event) override { const CPtr<IUndoEvent> dropped(event); }
    int GetLastEvent(CPtr<IUndoEvent>&, int&) override { return 0; }
};

std::wstring makeLines(int characters)
{
    // 1000 characters give 20 lines of 49 letters, with breaks at 49, 99 and so on up to 999.
    std::wstring lines(characters, L'a');
    for (int i = lineLength; i <= characters; i += lineLength) {
        lines[i - 1] = L'\n';
    }
    return lines;
}

class CPage {
public:
    const CPtr<Testing::CPageData> Data{ new Testing::CPageData };
    const CPtr<CTextStorage> Storage{ new CTextStorage };

    CPage()
    {
        Storage->Init(1, nullptr);
        Storage->Init(Data);
    }
    CText& AddBlock(int characters)
    {
        DocumentProcessing::CBlockId block;
        block.CreateAsGuid();
        return Testing::Recognize(*Storage, block, makeLines(characters));
    }
};

void editAtRandom(benchmark::State& state, CAbstractText& text)
{
    text.AttachUndoStack(CPtr(new CForgetfulStack));
    std::mt19937 random(1);
    const CCharParams params;
    for (auto _ : state) {
        CAbstractTextParagraph* const paragraph = text.Paragraph(static_cast<int>(random() % text.Count()));
        // A line has 49 letters, so 0 to 49 reaches from before the first to behind the last. The
        // deletion takes back the insertion, and the text keeps its size however many iterations
        // run.
        const int position = static_cast<int>(random() % lineLength);
        paragraph->Insert(position, L'b', &params);
        paragraph->Delete(position, 1);
    }
    text.AttachUndoStack(nullptr);
    state.SetItemsProcessed(2 * state.iterations());
}

void editRecognized(benchmark::State& state)
{
    CPage page;
    editAtRandom(state, page.AddBlock(static_cast<int>(state.range(0))));
}

void editPlain(benchmark::State& state)
{
    editAtRandom(state, *Testing::MakeText(makeLines(static_cast<int>(state.range(0)))));
}

void fill(CPage& page, int characters)
{
    // Blocks are added whole, so the count should be a multiple of 1000: 10'000 characters make 10
    // blocks.
    for (int i = 0; i < characters; i += charactersOfBlock) {
        page.AddBlock(charactersOfBlock);
    }
}

void save(benchmark::State& state)
{
    const int characters = static_cast<int>(state.range(0));
    CPage page;
    fill(page, characters);
    for (auto _ : state) {
        // Room for all, so that only the page is measured.
        Brv::CMemoryFile file(characters * 100);
        Brv::CArchive archive(&file, Brv::CArchive::Storing, 4096);
        archive << *page.Storage;
        // Closed before the length is read, so that what the archive still buffers is counted.
        archive.Close();
        state.counters["archiveBytes"] = static_cast<double>(file.GetLength()) / characters;
    }
    state.SetItemsProcessed(state.iterations() * characters);
}

void load(benchmark::State& state)
{
    const int characters = static_cast<int>(state.range(0));
    CPage page;
    fill(page, characters);
    const Testing::CBytes bytes = Testing::StoredBytes(*page.Storage);
    for (auto _ : state) {
        Testing::LoadBytes(bytes, *page.Storage);
    }
    state.SetItemsProcessed(state.iterations() * characters);
}

// An iteration is an insertion and a deletion: its time is that of two edits, while the item rate
// counts them singly.
BENCHMARK(editRecognized)->Name("Page/Edit")->Arg(10'000)->Arg(100'000);
BENCHMARK(editPlain)->Name("Page/Edit/plain")->Arg(10'000)->Arg(100'000);
BENCHMARK(save)->Name("Page/Save")->Arg(10'000)->Arg(100'000)->Unit(benchmark::kMillisecond);
BENCHMARK(load)->Name("Page/Load")->Arg(10'000)->Arg(100'000)->Unit(benchmark::kMillisecond);

} // namespace
