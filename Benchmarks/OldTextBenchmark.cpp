// Reading texts of the earlier model, in characters a second: the oldest, a middle and the newest
// archive version, as one paragraph or as paragraphs of 500 characters. The time must grow with the
// text alone, also where one run of equal characters covers everything.

#include "OldText/Text.h"
#include "Support/Bytes.h"
#include "Support/OldTexts.h"

#include <benchmark/benchmark.h>

#include <string>
#include <vector>

namespace {

void readOldText(benchmark::State& state)
{
    const int version = static_cast<int>(state.range(0));
    const int characters = static_cast<int>(state.range(1));
    const int paragraphLength = state.range(2) != 0 ? static_cast<int>(state.range(2)) : characters;
    const std::vector<std::wstring> paragraphs(characters / paragraphLength, std::wstring(paragraphLength, L'a'));
    const Testing::CBytes bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
        Testing::WriteOldText(archive, version, paragraphs);
    });
    for (auto _ : state) {
        Testing::LoadWith(bytes, [](Brv::CArchive& archive) {
            const Brv::CPtr<OldText::CText> text(new OldText::CText);
            text->Serialize(archive);
        });
    }
    state.SetItemsProcessed(state.iterations() * characters);
    state.SetBytesProcessed(state.iterations() * static_cast<long long>(bytes.size()));
}

} // namespace

BENCHMARK(readOldText)
    ->ArgNames({ "version", "characters", "paragraph" })
    ->ArgsProduct({ { 0, 15, 26 }, { 100'000, 1'000'000 }, { 0, 500 } })
    ->Unit(benchmark::kMillisecond);
