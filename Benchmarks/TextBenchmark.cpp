// What an editor does with a text, each job with an undo stack attached and then undone whole,
// beside the same on a plain text. The argument is the number of characters: the time of one edit
// must not grow with it. The texts of a page are edited with all that ties them to recognition.
//
//   edit, undo                 seconds for one edit, and to take it back
//   bytes                      what one edit adds to the text and the stack
//   historyBytes               what one undone edit leaves on the stack
//   styles                     the font styles after all edits: one, and one more for bold
//   paragraphBytes             memory of one paragraph, its text included
//   memoryBytes, archiveBytes  of one character

#include "PlainText.h"

#include "BrevoObjects/MemoryFile.h"
#include "Text/Content/TextStorage.h"
#include "Text/Formatting/GlobalStyleStorage.h"
#include "Text/Model/AbstractText.h"
#include "Text/Model/CharParams.h"

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <algorithm>
#include <ctime>
#include <random>

using Brv::CPtr;

namespace {

// Runs the same editing jobs on different documents and measures processor time and heap around
// them. CModelDocument wraps the model's text, alone or on a page as its template argument says,
// and CPlainDocument offers the same member names over CPlainText, so that each job is written
// once. edit builds a document, runs a job and undoes it, reading the heap before, between and
// after; save, load and loadShort send the text through a memory archive instead. The order within
// edit matters, as each figure is a difference from the state before the job.
constexpr int paragraphLength = 500;
constexpr int lineLength = 80;
// The numbers of edits don't depend on the length of the text, so that the time of one edit can be
// compared between lengths.
constexpr int insertionCount = 100'000;
constexpr int deletionCount = 10'000;
constexpr int splitCount = 10'000;
constexpr int boldCount = 20'000;
constexpr int boldLength = 20;
// The number of paragraphs that one Paste adds. Lengths for the paste job should be multiples of
// 100 * 500 = 50'000 characters, so that whole pastes give just the paragraphs counted.
constexpr int pastedParagraphs = 100;
constexpr int shortLength = 20;

// As a client keeps it: undoing gives the events that redo.
class CUndoStack : public IUndoStack {
public:
    void BeginGroup() override {}
    void EndGroup() override {}
    void OnDetach() override {}
    // Goes to whichever list is current: done while editing, undone while UndoAll runs.
    void AddEvent(IUndoEvent* event) override { recorded->emplace_back(event); }
    int GetLastEvent(CPtr<IUndoEvent>&, int&) override { return 0; }
    void UndoAll()
    {
        // Undoing makes events of its own, which arrive by AddEvent. On done they would land
        // behind the event being undone, and pop_back would remove them instead of it.
        recorded = &undone;
        for (; !done.empty(); done.pop_back()) {
            done.back()->Undo();
        }
        recorded = &done;
        // An emptied vector keeps its memory, which would otherwise be counted as history that
        // remains after the undo.
        done.shrink_to_fit();
    }

private:
    std::vector<CPtr<IUndoEvent>> done;
    std::vector<CPtr<IUndoEvent>> undone;
    // Points into this object, so a copied stack would record into the lists of the first.
    std::vector<CPtr<IUndoEvent>>* recorded = &done;
};

// One of the two owners that CModelDocument can take. An owner is made from a style storage, has
// the text as Text, and ties the first paragraph to recognition in Recognize, which here has
// nothing to do.
struct CTextAlone {
    const CPtr<CAbstractText> Text;

    explicit CTextAlone(CGlobalStyleStorage* storage) : Text(new CAbstractText(storage)) {}
    void Recognize() {}
};

struct CTextOnPage {
    const CPtr<CTextStorage> Page{ new CTextStorage };
    CPtr<CText> Text;

    explicit CTextOnPage(CGlobalStyleStorage* storage)
    {
        Page->Init(1, storage);
        // The cast gives null if the first item is not a CText; all that follows relies on it
        // being one.
        Text = dynamic_cast<CText*>(Page->CreateText(DocumentProcessing::CBlockId())->Item(0));
    }
    // Each letter of the first paragraph has its place in the recognized text.
    void Recognize()
    {
        // Needs the first paragraph to be there and filled, so the document calls this only after
        // copying the sample into it.
        CTextParagraph* const paragraph = Text->Item(0);
        for (int i = 0; i < paragraph->Length(); i++) {
            paragraph->SetRecognizedTextPos(i, i);
        }
    }
};

template<class TText>
class CModelDocument {
public:
    // Only the sample is typed letter by letter. The first paragraph is copied from it and the
    // others from the first, which keeps the making of 20'000 paragraphs short.
    explicit CModelDocument(int paragraphCount, int length = paragraphLength)
    {
        const CPtr<CAbstractText> sample(new CAbstractText(storage));
        fill(sample->InsertEmptyParagraph(0), length);
        for (int i = 0; i < paragraphCount; i++) {
            text->InsertEmptyParagraph(i);
            if (i == 0) {
                text->Paragraph(0)->CopyAbstractParagraph(sample->Item(0));
                // Before the other paragraphs are made, since they take their content from this
                // one.
                owner.Recognize();
                continue;
            }
            const CAbstractTextParagraph* const first = text->Paragraph(0);
            text->Paragraph(i)->CopyParamsFromImpl(first, true);
            text->Paragraph(i)->InsertTextFromRealParagraphImpl(0, first, 0, first->End());
        }
        for (int i = 0; i < pastedParagraphs; i++) {
            copied->InsertEmptyParagraph(i);
            copied->Paragraph(i)->CopyAbstractParagraph(sample->Item(0));
        }
        // Attached last, so that making the document leaves no events and UndoAll goes back to the
        // full text, not to an empty one.
        text->AttachUndoStack(stack);
    }
    // A copy would share text and stack, and the first of the two to be destroyed would detach the
    // stack from the other.
    CModelDocument(const CModelDocument&) = delete;
    CModelDocument& operator=(const CModelDocument&) = delete;
    // Members are destroyed in reverse order, the stack's pointer before the text's, so the text
    // is parted from the stack while both are there.
    ~CModelDocument() { text->AttachUndoStack(nullptr); }

    // Gives an empty text its first paragraph. The stack is attached by now, so these steps are
    // recorded and undone with the typing.
    void Begin()
    {
        last = text->InsertEmptyParagraph(0);
        last->SetParagraphStyle(style);
        last->InsertParagraphBreak(0, plain);
    }
    void Type(wchar_t character) { last->Insert(last->Length(), character, plain); }
    // The break returns the paragraph in which typing goes on.
    void TypeBreak() { last = last->InsertParagraphBreak(last->Length(), plain); }
    void Insert(int paragraph, int position, wchar_t character) { text->Item(paragraph)->Insert(position, character, plain); }
    void Delete(int paragraph, int position) { text->Item(paragraph)->Delete(position, 1); }
    void Split(int paragraph, int position)
    {
        IAbstractTextParagraph* const split = text->Item(paragraph);
        // Earlier splits leave paragraphs shorter than 500, so the position is cut to the length:
        // 400 in a paragraph of 120 becomes 120.
        split->InsertParagraphBreak(std::min(position, split->Length()), plain);
    }
    void MakeBold(int paragraph, int position, int count)
    {
        text->Item(paragraph)->SetCharParams(position, count, bold, 0, FF_BOLD, false);
    }
    // Behind the first paragraph.
    void Paste()
    {
        // Only the first paste into an empty text comes here: InsertText needs a paragraph to
        // paste behind. This one is not among the edits that pasteAll returns.
        if (text->Count() == 0) {
            text->InsertEmptyParagraph(0)->InsertParagraphBreak(0, plain);
        }
        text->InsertText(0, 0, copied);
    }
    void UndoAll() { stack->UndoAll(); }
    // Counts the font styles under the one paragraph style that the whole document uses. That this
    // member exists is also what makes edit report the styles figure.
    int StyleCount() const
    {
        Brv::CArray<const IFontStyle*> styles;
        storage->GetAllFontStylesByParagraphStyle(style, styles);
        return styles.Size();
    }
    void Serialize(Brv::CArchive& archive) { text->Serialize(archive); }

private:
    // The order of these members matters: style comes from storage, plain and bold are made by
    // params from style, and owner takes storage.
    const CPtr<CGlobalStyleStorage> storage{ new CGlobalStyleStorage };
    IParagraphStyle* const style = storage->CreateParagraphStyle();
    const CPtr<CCharParams> plain = params(false);
    const CPtr<CCharParams> bold = params(true);
    TText owner{ storage };
    const CPtr<CAbstractText> text{ owner.Text };
    const CPtr<CAbstractText> copied{ new CAbstractText(storage) };
    const CPtr<CUndoStack> stack{ new CUndoStack };
    // Null until Begin has run, so Type and TypeBreak may only follow it.
    IAbstractTextParagraph* last = nullptr;

    CPtr<CCharParams> params(bool isBold) const
    {
        const CPtr<CCharParams> made(new CCharParams);
        // Both sets of parameters start from the base font of the same style and differ in bold
        // alone.
        made->SetFontStyle(style->BaseFont());
        made->FontFormatting()->SetBold(isBold, FMM_ALL);
        return made;
    }
    void fill(IAbstractTextParagraph* paragraph, int length) const
    {
        paragraph->SetParagraphStyle(style);
        for (int i = 0; i < length; i++) {
            paragraph->Insert(i, static_cast<wchar_t>(L'a' + i % 26), plain);
        }
        paragraph->InsertParagraphBreak(length, plain);
    }
};

using CTextDocument = CModelDocument<CTextAlone>;
using CPageDocument = CModelDocument<CTextOnPage>;

// The peer of CModelDocument for the job templates. It has neither StyleCount nor Serialize, so it
// reports no styles and is not saved or loaded.
class CPlainDocument {
public:
    explicit CPlainDocument(int paragraphCount)
    {
        // Written to the paragraphs directly, past the history, as the model's document is made
        // before its stack is attached.
        text.Paragraphs.assign(paragraphCount, copied);
    }

    // Also past the history, so the empty paragraph outlives the undo. last is 0 and fits only if
    // the document was empty before.
    void Begin() { text.Paragraphs.emplace_back(); }
    void Type(wchar_t character) { Insert(last, text.LengthOf(last), character); }
    void TypeBreak()
    {
        text.Split(last, text.LengthOf(last));
        last++;
    }
    void Insert(int paragraph, int position, wchar_t character) { text.Insert(paragraph, position, character, plain); }
    void Delete(int paragraph, int position) { text.Delete(paragraph, position, 1); }
    // Cut to the length as in the model's document; a position behind the end would give a
    // negative count.
    void Split(int paragraph, int position) { text.Split(paragraph, std::min(position, text.LengthOf(paragraph))); }
    void MakeBold(int paragraph, int position, int count) { text.SetStyle(paragraph, position, count, bold); }
    void Paste()
    {
        // The copies go ahead of the first paragraph, at 0 to 99, and move what was there back by
        // a hundred.
        for (int i = 0; i < pastedParagraphs; i++) {
            text.InsertParagraph(i, copied);
        }
    }
    void UndoAll() { text.UndoAll(); }

private:
    static constexpr CPlainText::TStyle plain = 0;
    static constexpr CPlainText::TStyle bold = 1;

    const CPlainText::CPiece copied{ std::u32string(paragraphLength, U'a'),
        std::vector<CPlainText::TStyle>(paragraphLength, plain) };

    CPlainText text;
    int last = 0;
};

// The jobs. Each gives the number of its edits.

template<class TDocument>
int typeAll(TDocument& document, int characters)
{
    document.Begin();
    for (int i = 1; i <= characters; i++) {
        document.Type(static_cast<wchar_t>(L'a' + i % 26));
        // The break follows the eightieth letter. It is not counted as an edit, so its cost is
        // spread over the letters of its line: 20'000 characters bring 250 breaks.
        if (i % lineLength == 0) {
            document.TypeBreak();
        }
    }
    return characters;
}

template<class TDocument>
int insertAnywhere(TDocument& document, int characters)
{
    // A fixed seed, so that each iteration repeats the same edits.
    std::mt19937 random(1);
    const unsigned paragraphs = characters / paragraphLength;
    for (int i = 0; i < insertionCount; i++) {
        // The last position is 500, behind the final letter. Paragraphs only grow here, so it
        // stays valid. With 50'000 characters, 100 paragraphs take 1000 insertions each on
        // average; with 10'000'000 they take 5.
        document.Insert(static_cast<int>(random() % paragraphs), static_cast<int>(random() % (paragraphLength + 1)), L'x');
    }
    return insertionCount;
}

template<class TDocument>
int deleteAnywhere(TDocument& document, int characters)
{
    std::mt19937 random(1);
    const unsigned paragraphs = characters / paragraphLength;
    for (int i = 0; i < deletionCount; i++) {
        // Positions stay below 250, so a paragraph can lose 250 of its 500 letters before one
        // could fall outside. The shortest text has 100 paragraphs for 10'000 deletions, about 100
        // each.
        document.Delete(static_cast<int>(random() % paragraphs), static_cast<int>(random() % (paragraphLength / 2)));
    }
    return deletionCount;
}

template<class TDocument>
int splitAnywhere(TDocument& document, int characters)
{
    std::mt19937 random(1);
    const unsigned paragraphs = characters / paragraphLength;
    for (int i = 0; i < splitCount; i++) {
        // Each split adds a paragraph, so after i of them there are i more to choose from, and the
        // new ones are split too.
        document.Split(static_cast<int>(random() % (paragraphs + i)), static_cast<int>(random() % paragraphLength));
    }
    return splitCount;
}

template<class TDocument>
int makeBoldAnywhere(TDocument& document, int characters)
{
    std::mt19937 random(1);
    const unsigned paragraphs = characters / paragraphLength;
    for (int i = 0; i < boldCount; i++) {
        // The position is at most 479, so the range ends at 499 at the latest and lies within the
        // paragraph.
        document.MakeBold(static_cast<int>(random() % paragraphs), static_cast<int>(random() % (paragraphLength - boldLength)),
            boldLength);
    }
    return boldCount;
}

// An edit is a pasted paragraph.
template<class TDocument>
int pasteAll(TDocument& document, int characters)
{
    const int paragraphs = characters / paragraphLength;
    // 1'000'000 characters are 2000 paragraphs and so 20 pastes.
    for (int i = 0; i < paragraphs; i += pastedParagraphs) {
        document.Paste();
    }
    return paragraphs;
}

// Of the processor, which others may be using too.
template<class TAction>
double secondsOf(TAction action)
{
    const std::clock_t start = std::clock();
    action();
    return static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
}

double bytesInUse()
{
    const struct mallinfo2 info = mallinfo2();
    // Both parts are needed: a long array, such as the vector of events, may be mapped apart from
    // the heap and is then counted in hblkhd alone.
    return static_cast<double>(info.uordblks + info.hblkhd);
}

// The parameter type of job picks the instance of the job template, so callers pass just its name.
// startsEmpty is for jobs that make the text themselves.
template<class TDocument>
void edit(benchmark::State& state, int (*job)(TDocument&, int), bool startsEmpty)
{
    const int characters = static_cast<int>(state.range(0));
    double edits = 0;
    double undoSeconds = 0;
    double editSeconds = 0;
    double historyBytes = 0;
    for (auto _ : state) {
        // A new document for every iteration: the last one keeps its history even after the undo,
        // which would add to the figures.
        TDocument document(startsEmpty ? 0 : characters / paragraphLength);
        // Read after the document is made, so that only what the job adds is counted.
        const double bytesBefore = bytesInUse();
        int editCount = 0;
        const double seconds = secondsOf([&] { editCount = job(document, characters); });
        edits += editCount;
        // Asked before the undo, while the edits still stand, and only of documents that can tell.
        if constexpr (requires { document.StyleCount(); }) {
            state.counters["styles"] = document.StyleCount();
        }
        // With text and stack as the job left them. The value is set anew each time, so the last
        // iteration's is shown.
        state.counters["bytes"] = (bytesInUse() - bytesBefore) / editCount;
        undoSeconds += secondsOf([&] { document.UndoAll(); });
        // The text is back to its former content, so the difference is mainly the events that
        // would redo. It is summed over the iterations and divided by all edits at the end.
        historyBytes += bytesInUse() - bytesBefore;
        editSeconds += seconds;
        // Only the job counts as the iteration's time; making the document, undoing and destroying
        // it stay outside.
        state.SetIterationTime(seconds);
    }
    state.counters["edit"] = editSeconds / edits;
    state.counters["undo"] = undoSeconds / edits;
    state.counters["historyBytes"] = historyBytes / edits;
}

template<class TDocument>
void type(benchmark::State& state)
{
    // Begin needs a document without paragraphs, because the plain one goes on typing in paragraph
    // 0.
    edit<TDocument>(state, typeAll, true);
}

template<class TDocument>
void insert(benchmark::State& state)
{
    edit<TDocument>(state, insertAnywhere, false);
}

template<class TDocument>
void erase(benchmark::State& state)
{
    edit<TDocument>(state, deleteAnywhere, false);
}

template<class TDocument>
void split(benchmark::State& state)
{
    edit<TDocument>(state, splitAnywhere, false);
}

template<class TDocument>
void makeBold(benchmark::State& state)
{
    edit<TDocument>(state, makeBoldAnywhere, false);
}

template<class TDocument>
void paste(benchmark::State& state)
{
    edit<TDocument>(state, pasteAll, true);
}

void store(CTextDocument& document, Brv::CMemoryFile& file)
{
    Brv::CArchive archive(&file, Brv::CArchive::Storing, 4096);
    document.Serialize(archive);
    // Closed before the callers read the file's length or load from it.
    archive.Close();
}

void save(benchmark::State& state)
{
    const int characters = static_cast<int>(state.range(0));
    CTextDocument document(characters / paragraphLength);
    for (auto _ : state) {
        // A new small file each time, so its growth while writing is part of the time.
        Brv::CMemoryFile file(1024);
        store(document, file);
        state.counters["archiveBytes"] = static_cast<double>(file.GetLength()) / characters;
    }
}

void load(benchmark::State& state)
{
    const int characters = static_cast<int>(state.range(0));
    Brv::CMemoryFile file(1024);
    {
        CTextDocument document(characters / paragraphLength);
        store(document, file);
    }
    for (auto _ : state) {
        // Read before the document is made, so the figure includes its styles and the hundred
        // paragraphs kept for pasting, spread over the characters.
        const double bytesBefore = bytesInUse();
        CTextDocument document(0);
        // The position stands behind the data after storing and after each load.
        file.Seek(0, Brv::CBaseFile::Begin);
        Brv::CArchive archive(&file, Brv::CArchive::Loading, 4096);
        state.SetIterationTime(secondsOf([&] { document.Serialize(archive); }));
        state.counters["memoryBytes"] = (bytesInUse() - bytesBefore) / characters;
    }
}

// Pages hold mostly short paragraphs. The argument is their number.
void loadShort(benchmark::State& state)
{
    const int paragraphs = static_cast<int>(state.range(0));
    Brv::CMemoryFile file(1024);
    {
        CTextDocument document(paragraphs, shortLength);
        store(document, file);
    }
    for (auto _ : state) {
        CTextDocument document(0);
        // Read after the document is made, unlike in load, so the figure holds only what the
        // loaded paragraphs add.
        const double bytesBefore = bytesInUse();
        file.Seek(0, Brv::CBaseFile::Begin);
        Brv::CArchive archive(&file, Brv::CArchive::Loading, 4096);
        const double seconds = secondsOf([&] { document.Serialize(archive); });
        state.SetIterationTime(seconds);
        state.counters["paragraphBytes"] = (bytesInUse() - bytesBefore) / paragraphs;
    }
}

// Most of an iteration is the making of the text.
void editing(benchmark::internal::Benchmark* benchmark)
{
    // edit reports its time by SetIterationTime, which counts only with manual time. The fixed
    // number keeps the library from repeating the costly preparation until the short measured
    // times add up.
    benchmark->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);
}

} // namespace

// Lengths are multiples of 500 wherever a text is made beforehand, and large enough for at least
// one paragraph, since the jobs take remainders by the number of paragraphs.
BENCHMARK(type<CTextDocument>)->Name("Text/Type")->Arg(20'000)->Arg(200'000)->Arg(2'000'000)->Apply(editing);
BENCHMARK(type<CPlainDocument>)->Name("Text/Type/peer")->Arg(20'000)->Arg(200'000)->Arg(2'000'000)->Apply(editing);
BENCHMARK(insert<CTextDocument>)->Name("Text/Insert")->Arg(50'000)->Arg(1'000'000)->Arg(10'000'000)->Apply(editing);
BENCHMARK(insert<CPlainDocument>)->Name("Text/Insert/peer")->Arg(50'000)->Arg(1'000'000)->Arg(10'000'000)->Apply(editing);
BENCHMARK(erase<CTextDocument>)->Name("Text/Delete")->Arg(50'000)->Arg(1'000'000)->Arg(10'000'000)->Apply(editing);
BENCHMARK(erase<CPlainDocument>)->Name("Text/Delete/peer")->Arg(50'000)->Arg(1'000'000)->Arg(10'000'000)->Apply(editing);
BENCHMARK(split<CTextDocument>)->Name("Text/Split")->Arg(50'000)->Arg(1'000'000)->Arg(10'000'000)->Apply(editing);
BENCHMARK(split<CPlainDocument>)->Name("Text/Split/peer")->Arg(50'000)->Arg(1'000'000)->Arg(10'000'000)->Apply(editing);
BENCHMARK(makeBold<CTextDocument>)->Name("Text/Bold")->Arg(50'000)->Arg(1'000'000)->Arg(10'000'000)->Apply(editing);
BENCHMARK(makeBold<CPlainDocument>)->Name("Text/Bold/peer")->Arg(50'000)->Arg(1'000'000)->Arg(10'000'000)->Apply(editing);
BENCHMARK(paste<CTextDocument>)->Name("Text/Paste")->Arg(50'000)->Arg(1'000'000)->Arg(10'000'000)->Apply(editing);
BENCHMARK(paste<CPlainDocument>)->Name("Text/Paste/peer")->Arg(50'000)->Arg(1'000'000)->Arg(10'000'000)->Apply(editing);
// Timed by the library and without a fixed number of iterations: the document is made once, ahead
// of the loop.
BENCHMARK(save)->Name("Text/Save")->Arg(50'000)->Arg(1'000'000)->Arg(10'000'000)->Unit(benchmark::kMillisecond);
BENCHMARK(load)->Name("Text/Load")->Arg(50'000)->Arg(1'000'000)->Arg(10'000'000)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK(loadShort)->Name("Text/LoadShort")->Arg(2'000)->Arg(20'000)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK(type<CPageDocument>)->Name("PageText/Type")->Arg(20'000)->Arg(200'000)->Apply(editing);
BENCHMARK(insert<CPageDocument>)->Name("PageText/Insert")->Arg(50'000)->Arg(1'000'000)->Apply(editing);
BENCHMARK(erase<CPageDocument>)->Name("PageText/Delete")->Arg(50'000)->Arg(1'000'000)->Apply(editing);
BENCHMARK(split<CPageDocument>)->Name("PageText/Split")->Arg(50'000)->Arg(1'000'000)->Apply(editing);
BENCHMARK(paste<CPageDocument>)->Name("PageText/Paste")->Arg(50'000)->Arg(1'000'000)->Apply(editing);
