// What each keystroke and each change of paragraph parameters ask of the style storages. The
// search for a font style must take the same time however many there are.

#include "Text/Formatting/GlobalStyleStorage.h"
#include "Text/Formatting/LocalStyleStorage.h"

#include <benchmark/benchmark.h>

using Brv::CPtr;

namespace {

void format(IFontFormatting& formatting, int number)
{
    formatting.SetFontSize(number, FMM_ALL);
    formatting.SetItalic(true);
}

// A page finds the font styles that it has made for a paragraph style of its document.
void findByFormatting(benchmark::State& state)
{
    const CPtr<CGlobalStyleStorage> document(new CGlobalStyleStorage);
    const CPtr<CLocalStyleStorage> page(new CLocalStyleStorage(document));
    const IParagraphStyle* const style = document->CreateParagraphStyle();
    const int count = static_cast<int>(state.range(0));
    CFontFormatting formatting;
    for (int i = 0; i < count; i++) {
        format(formatting, i);
        page->AddFontStyleByFormatting(style, &formatting, 0);
    }
    int number = 0;
    for (auto _ : state) {
        number = (number + 7919) % count;
        format(formatting, number);
        benchmark::DoNotOptimize(page->AddFontStyleByFormatting(style, &formatting, 0));
    }
}

void readFormatting(benchmark::State& state)
{
    const CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    CFontFormatting formatting;
    format(formatting, 300);
    const IFontStyle* const style = storage->AddFontStyleByFormatting(storage->GetParagraphStyle(0), &formatting, 0);
    for (auto _ : state) {
        benchmark::DoNotOptimize(style->Formatting());
    }
}

void makeStorage(benchmark::State& state)
{
    for (auto _ : state) {
        const CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
        benchmark::DoNotOptimize(storage.Ptr());
    }
}

// As for the undo event of a change of paragraph parameters.
void makeStorageWithCopiedStyle(benchmark::State& state)
{
    const CPtr<CGlobalStyleStorage> source(new CGlobalStyleStorage);
    const IParagraphStyle* const style = source->CreateParagraphStyle();
    for (auto _ : state) {
        const CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
        benchmark::DoNotOptimize(storage->AddParagraphStyle(style));
    }
}

} // namespace

BENCHMARK(findByFormatting)->Name("Styles/FindByFormatting")->Arg(10)->Arg(1000)->Arg(50000);
BENCHMARK(readFormatting)->Name("Styles/ReadFormatting");
BENCHMARK(makeStorage)->Name("Styles/MakeStorage");
BENCHMARK(makeStorageWithCopiedStyle)->Name("Styles/MakeStorageWithCopiedStyle");
