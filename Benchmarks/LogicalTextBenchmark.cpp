// Editing texts of many blocks as one, beside the same edits in their page texts. An edit must cost
// what the edited block costs, however many there are.
//
//   LogicalParagraph/N       typing in a paragraph that goes on over N blocks
//   LogicalText/N            typing in a text of N blocks, 20 paragraphs each
//   LogicalTextBreaks/N      breaking a paragraph there and joining it again
//   LogicalTextPositions/N   finding where a position of a block stands there
//   PageTexts/N              the typing in the blocks themselves, nobody reading them as one
#include "Text/Content/TextStorage.h"
#include "Text/Formatting/GlobalStyleStorage.h"
#include "Text/Model/CharParams.h"
#include "Text/Structure/LogicalText/OverflowedText.h"

#include <benchmark/benchmark.h>

#include <random>

using Brv::CPtr;

namespace {

constexpr int paragraphLength = 500;

class CBlocks {
    const CPtr<CGlobalStyleStorage> styles{ new CGlobalStyleStorage };
    const CPtr<CTextStorage> page{ new CTextStorage };
    std::mt19937 random{ 1 };

public:
    std::vector<CPtr<CText>> Texts;
    const CPtr<COverflowedText> Text{ new COverflowedText(styles) };
    CCharParams Params;

    CBlocks(int count, int paragraphCount)
    {
        page->Init(1, styles);
        for (int i = 0; i < count; i++) {
            Texts.emplace_back(new CText(page, nullptr));
            for (int k = 0; k < paragraphCount; k++) {
                CTextParagraph* const paragraph = Texts.back()->InsertEmptyParagraph(k);
                for (int position = 0; position < paragraphLength; position++) {
                    paragraph->Insert(position, L'a', &Params);
                }
            }
            if (paragraphCount == 1) {
                Texts.back()->Item(0)->SetOverflowedHead(i > 0);
                Texts.back()->Item(0)->SetOverflowedTail(true);
            }
            Text->LoadTextOnTail(Texts.back());
        }
    }
    int Below(int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); }
};

// A character comes and another one goes, so that the text stays as long as it is.
template<class TParagraph>
void retype(CBlocks& blocks, TParagraph& paragraph)
{
    const int position = blocks.Below(paragraph.Length() - 1);
    paragraph.Insert(position, L'b', &blocks.Params);
    paragraph.Delete(position + 1, 1);
    benchmark::DoNotOptimize(paragraph.Length());
}

void PageTexts(benchmark::State& state)
{
    CBlocks blocks(static_cast<int>(state.range(0)), 20);
    blocks.Text->UnloadTextOnTail(blocks.Text->TextCount());
    for (auto _ : state) {
        CText& text = *blocks.Texts[blocks.Below(static_cast<int>(blocks.Texts.size()))];
        retype(blocks, *text.Item(blocks.Below(20)));
    }
}

void LogicalParagraph(benchmark::State& state)
{
    CBlocks blocks(static_cast<int>(state.range(0)), 1);
    for (auto _ : state) {
        retype(blocks, *blocks.Text->Item(0));
    }
}

void LogicalText(benchmark::State& state)
{
    CBlocks blocks(static_cast<int>(state.range(0)), 20);
    for (auto _ : state) {
        retype(blocks, *blocks.Text->Item(blocks.Below(blocks.Text->Count())));
    }
}

void LogicalTextBreaks(benchmark::State& state)
{
    CBlocks blocks(static_cast<int>(state.range(0)), 20);
    for (auto _ : state) {
        COverflowedTextParagraph& paragraph = *blocks.Text->Item(blocks.Below(blocks.Text->Count()));
        const int position = blocks.Below(paragraph.Length());
        paragraph.InsertParagraphBreak(position, &blocks.Params);
        paragraph.Delete(position, 1);
    }
}

void LogicalTextPositions(benchmark::State& state)
{
    CBlocks blocks(static_cast<int>(state.range(0)), 20);
    for (auto _ : state) {
        const CText& text = *blocks.Texts[blocks.Below(static_cast<int>(blocks.Texts.size()))];
        CTextPos found;
        blocks.Text->FindPosition(text.GetPageElementId(), { blocks.Below(20), 1 }, found);
        benchmark::DoNotOptimize(found);
    }
}

BENCHMARK(PageTexts)->Arg(10)->Arg(1000);
BENCHMARK(LogicalParagraph)->Arg(3)->Arg(300);
BENCHMARK(LogicalText)->Arg(10)->Arg(1000);
BENCHMARK(LogicalTextBreaks)->Arg(10)->Arg(1000);
BENCHMARK(LogicalTextPositions)->Arg(10)->Arg(1000);

} // namespace
