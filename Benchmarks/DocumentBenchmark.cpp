// Documents of many pages. The argument is the number of pages: only opening and building may take
// longer the more there are, each page a little.
//
//   open, build       seconds for one page
//   walk              seconds for one page, each loaded, walked through and unloaded again
//   edit              seconds to load one page in the middle, change a character and save the page
//   openedBytes       memory of one page after opening and building
//   walkedBytes       what is left of one page after the walk

#include "DocumentFolder.h"

#include "Support/Documents.h"

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <ctime>

using Brv::CPtr;

namespace {

// Of the processor's time, which other programs don't change.
template<class TAction>
double secondsOf(TAction action)
{
    const std::clock_t start = std::clock();
    action();
    return static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
}

// Every page is read from the same file, and none is written: what is measured is the library.
class CRepeatedPage : public IDocumentSupplier {
public:
    CRepeatedPage(const Brv::CUnicodeString& path, int pageCount)
    {
        for (int i = 0; i < pageCount; i++) {
            pages.Add(new CFolderPage(path, i, data->GetGlobalStyleStorage()));
        }
    }

    bool IsConstant() override { return false; }
    IDocumentGlobalData* GetDocumentGlobalDataRW() override { return data; }
    const IDocumentGlobalData* GetDocumentGlobalData() override { return data; }
    void GetPageIds(Brv::CArray<unsigned>& ids) const override
    {
        for (int i = 0; i < pages.Size(); i++) {
            ids.Add(i);
        }
    }
    void NotifyBeforePageLoad(unsigned) override {}
    IPageData* GetPageDataRW(unsigned pageId) override { return pages[pageId]; }
    const IPageData* GetPageData(unsigned pageId) override { return pages[pageId]; }
    void NotifyAfterPageSave(unsigned) override {}
    void NotifyAfterGlobalDataChange() override {}
    void NotifyAfterPageUnload(unsigned pageId) override { pages[pageId]->Unload(); }

private:
    const CPtr<IDocumentGlobalData> data = Brv::CreateObject<IDocumentGlobalData>(L"Text.DocumentGlobalData");
    Brv::CObjectArray<CFolderPage> pages;
};

void DocumentOfPages(benchmark::State& state)
{
    const int pageCount = static_cast<int>(state.range(0));
    // Thirty paragraphs; the last one goes on on the next page.
    std::wstring content = L"~end of the page before";
    for (int i = 0; i < 30; i++) {
        content += L"|a paragraph of a page, as long as a line or two of a book, or nearly so";
    }
    const Testing::CTemporaryFolder folder;
    CDocumentFolder onePage(folder.Path());
    onePage.AddPage();
    const CPtr<CDocumentStructure> source(new CDocumentStructure(&onePage));
    source->BuildStructure(DSM_Building);
    source->LoadPage(source->Pages()->Page(0));
    const CPageStreamId streamId = Testing::Fill(source->Pages()->Page(0), content + L"~")->GetId();
    source->SaveAllChanges();
    source->UnloadAllPages();

    for (auto _ : state) {
        CRepeatedPage supplier(folder / L"page-1", pageCount);
        const auto memory = [] { return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd); };
        const double memoryBefore = memory();
        CPtr<CDocumentStructure> document;
        const double open = secondsOf([&] { document = new CDocumentStructure(&supplier); });
        const double build = secondsOf([&] {
            document->BuildStructure(DSM_Building);
            IDocumentStream* const stream = document->AddNewSection()->CreateMainText()->DocumentStream();
            for (int i = 0; i < pageCount; i++) {
                CPageSectionId section;
                section.CreateAsGuid();
                stream->AddPageStream(i, streamId, nullptr, section);
            }
            document->BuildStructure(DSM_AutoLoading);
        });
        const double memoryOpened = memory();

        IDocumentStream* const mainText = document->Item(0)->GetMainText()->DocumentStream();
        int objectCount = 0;
        const double walk = secondsOf([&] {
            for (auto object = mainText->First(); object != nullptr; object = mainText->Next(object)) {
                objectCount++;
                document->UnloadUnusedPages();
            }
            document->UnloadAllPages();
        });
        for (int i = 0; i < pageCount; i++) {
            document->ReleasePageStructure(document->Pages()->Page(i));
        }
        const double memoryWalked = memory();

        document->BuildStructure(DSM_Ordinary);
        IPage* const page = document->Pages()->Page(pageCount / 2);
        constexpr int editCount = 100;
        const double edit = secondsOf([&] {
            for (int i = 0; i < editCount; i++) {
                document->LoadPage(page);
                const auto object = document->Item(0)->GetMainText()->DocumentStream()->FindFirstObjectOnPage(page);
                dynamic_cast<ITextParagraph*>(object->GetElement())->ReplaceSymbol(0, L'x');
                document->SaveAllChanges();
                document->UnloadAllPages();
            }
        });
        state.counters["open"] = open / pageCount;
        state.counters["build"] = build / pageCount;
        state.counters["walk"] = walk / pageCount;
        state.counters["edit"] = edit / editCount;
        state.counters["objects"] = objectCount;
        state.counters["openedBytes"] = (memoryOpened - memoryBefore) / pageCount;
        state.counters["walkedBytes"] = (memoryWalked - memoryOpened) / pageCount;
    }
}

} // namespace

BENCHMARK(DocumentOfPages)->Arg(100)->Arg(10'000)->Iterations(1)->Unit(benchmark::kMillisecond);
