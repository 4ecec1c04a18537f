// The structure of a page with many elements, bound to the storage and searched. The argument is the
// number of elements, nine texts to each picture; times are for all of them.

#include "Support/StructuredPage.h"

#include <benchmark/benchmark.h>

namespace {

class CFullPage : public Testing::CStructuredPage {
public:
    CPageElementId Last;

    explicit CFullPage(int elementCount)
    {
        CPageStream* const stream = NewMainText();
        for (int i = 0; i < elementCount; i++) {
            const Brv::CPtr<IPageElement> element = i % 10 == 0 ? NewPicture() : NewText().Ptr();
            stream->Add(element);
            Last = element->GetPageElementId();
        }
    }
};

void BindAndUnbindPage(benchmark::State& state)
{
    const CFullPage page(static_cast<int>(state.range(0)));
    for (auto _ : state) {
        page.Structure->Unload();
        page.Bind();
    }
}
BENCHMARK(BindAndUnbindPage)->Arg(100)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMicrosecond);

void FindPosition(benchmark::State& state)
{
    const CFullPage page(static_cast<int>(state.range(0)));
    CPageStructurePosition found;
    for (auto _ : state) {
        benchmark::DoNotOptimize(page.Structure->FindPosition(page.Last, { -1, -1 }, found));
    }
}
BENCHMARK(FindPosition)->Arg(100)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMicrosecond);

} // namespace
