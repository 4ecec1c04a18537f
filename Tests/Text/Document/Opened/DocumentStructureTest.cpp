/*
 * Checks the document around its texts: which pages and sections it has, when it loads, saves and
 * unloads them, what it asks of its supplier, and what remains when something fails. The first two
 * tests open a folder supplier themselves to see page marks and the order of calls; the others use
 * CDocument, with a string for each page in which ~ marks a text that goes on, # a picture, and
 * "(2)" in a walk a page that isn't loaded. Sections can be added or deleted only between
 * BuildStructure or Open with DSM_Building and the next change to another mode. The tests of
 * failures move the point of failure on by one each round until a round passes without any.
 */
#include "Support/Documents.h"
#include "Support/Expect.h"
#include "Support/FailingDisk.h"
#include "Support/FailingMemory.h"
#include "Text/Content/PageTexts/Text.h"
#include "Text/Content/TextStorage.h"
#include "Text/Structure/PageStructure.h"

using Brv::CPtr;
using Testing::CDocument;

namespace {

// Notes what the document asks for and tells.
class CLoggingFolder : public CDocumentFolder {
public:
    using CDocumentFolder::CDocumentFolder;

    // When false, the request for writable data is still logged but gets null, which makes the
    // document fall back on reading.
    bool CanWrite = true;
    // Words with a page id, like "load1 rw1 ", in the order of the calls; "data " has no page.
    std::string Log;

    IPageData* GetPageDataRW(unsigned pageId) override
    {
        write("rw", pageId);
        return CanWrite ? CDocumentFolder::GetPageDataRW(pageId) : nullptr;
    }
    const IPageData* GetPageData(unsigned pageId) override
    {
        write("ro", pageId);
        return CDocumentFolder::GetPageData(pageId);
    }
    void NotifyBeforePageLoad(unsigned pageId) override { write("load", pageId); }
    void NotifyAfterPageSave(unsigned pageId) override
    {
        write("save", pageId);
        CDocumentFolder::NotifyAfterPageSave(pageId);
    }
    void NotifyAfterGlobalDataChange() override
    {
        Log += "data ";
        CDocumentFolder::NotifyAfterGlobalDataChange();
    }
    void NotifyAfterPageUnload(unsigned pageId) override
    {
        write("unload", pageId);
        CDocumentFolder::NotifyAfterPageUnload(pageId);
    }
    // Empties the log, so that each expectation sees only the calls made since the one before.
    std::string Take() { return std::exchange(Log, {}); }

private:
    void write(const std::string& word, unsigned pageId) { Log += word + std::to_string(pageId) + " "; }
};

CPtr<IDocumentStructure> open(IDocumentSupplier* supplier)
{
    const auto creator = Brv::CreateObject<IDocumentStructureCreator>(L"Text.DocumentStructureCreator");
    // The creator refuses to open a constant supplier for writing, so the way of opening follows
    // from the supplier.
    return supplier->IsConstant() ? creator->CreateStructure(supplier) : creator->CreateStructureRW(supplier);
}

// "1" for a page like before, with n when it is new, < and > when a neighbour has changed.
std::string describePages(IDocumentStructure& document)
{
    std::string text;
    for (int i = 0; i < document.Pages()->Count(); i++) {
        IPage* const page = document.Pages()->Page(i);
        // A page can have both marks: "<3>" has other neighbours on both sides than it had before.
        text += std::string(page->IsPrevPageChanged() ? "<" : "") + std::to_string(page->GetId()) + (page->IsNewPage() ? "n" : "")
            + (page->IsNextPageChanged() ? ">" : "") + " ";
    }
    return text;
}

} // namespace

TEST(DocumentStructure, KnowsWhatChangedAboutItsPages)
{
    // The pages were 1 2 3 4 before. Putting 5 between 2 and 3 marks 2 at its end and 3 at its
    // beginning, while 5 is just new and gets no marks for its neighbours. Losing a neighbour
    // counts as well: without page 1, page 2 becomes "<2".
    const std::pair<std::vector<unsigned>, std::string> cases[] = {
        { { 1, 2, 3, 4 }, "1 2 3 4 " },
        { { 1, 3, 2, 4 }, "1> <3> <2> <4 " },
        { { 2, 3, 4 }, "<2 3 4 " },
        { { 1, 2, 5, 3, 4 }, "1 2> 5n <3 4 " },
        { { 1, 2, 3, 4, 5 }, "1 2 3 4> 5n " },
        { {}, "" },
    };
    for (const auto& [pageIds, expected] : cases) {
        const Testing::CTemporaryFolder folder;
        CDocumentFolder supplier(folder.Path());
        for (int i = 0; i < 4; i++) {
            supplier.AddPage();
        }
        // Nothing is known before the first opening, so each page is new, and none has a changed
        // neighbour.
        EXPECT_EQ(describePages(*open(&supplier)), "1n 2n 3n 4n ");
        // Page 5 is added only after the first opening, or it would be known already and not show
        // as new.
        if (pageIds.size() > 4) {
            supplier.AddPage();
        }
        Brv::CArray<unsigned> newIds;
        for (const unsigned pageId : pageIds) {
            newIds.Add(pageId);
        }
        supplier.SetPageIds(newIds);
        // A constant document is compared each time, others are up to date once they were opened.
        supplier.SetConstant(true);
        EXPECT_EQ(describePages(*open(&supplier)), expected);
        EXPECT_EQ(describePages(*open(&supplier)), expected);
        supplier.SetConstant(false);
        const CPtr<IDocumentStructure> document = open(&supplier);
        EXPECT_EQ(describePages(*document), expected);
        // The opening for writing before this one has noted the pages as they are now, so no mark
        // is left.
        EXPECT_EQ(describePages(*open(&supplier)).find_first_of("<>n"), std::string::npos);
        // The second page needs one after it for the step to Next and back.
        if (document->Pages()->Count() > 2) {
            IPage* const page = document->Pages()->Page(1);
            const bool isPrevChanged = page->IsPrevPageChanged();
            // This takes away that the page is new, but not that its neighbour has changed.
            page->MarkAsProcessed();
            EXPECT_FALSE(page->IsNewPage());
            EXPECT_EQ(page->IsPrevPageChanged(), isPrevChanged);
            EXPECT_EQ(page->Next()->Prev(), page);
            EXPECT_EQ(document->Pages()->PageById(page->GetId()), page);
        }
        EXPECT_EQ(document->Pages()->PageById(9), nullptr);
    }
}

TEST(DocumentStructure, AsksAndTellsItsSupplier)
{
    const Testing::CTemporaryFolder folder;
    CLoggingFolder supplier(folder.Path());
    supplier.AddPage();
    supplier.AddPage();
    // Adding pages may have left something in the log; what follows counts from the opening.
    supplier.Take();
    const CPtr<IDocumentStructure> document = open(&supplier);
    // Opening asks for each page once, and only to read it.
    EXPECT_EQ(supplier.Take(), "ro1 ro2 ");
    EXPECT_EQ(document->GetLoadMode(), DSM_Ordinary);
    IPage* const page = document->Pages()->Page(0);
    EXPECT_TRUE(document->LoadPage(page));
    // Loading a loaded page succeeds without asking the supplier again, so "load1 rw1 " appears
    // once.
    EXPECT_TRUE(document->LoadPage(page));
    EXPECT_EQ(supplier.Take(), "load1 rw1 ");
    EXPECT_EQ(page->GetTextStorage(), page->GetTextStorageRW());
    EXPECT_EQ(page->GetExtendedDataRW(), page->GetExtendedData());
    document->SaveAllChanges();
    // The data of the document go before the page, and page 2 isn't saved since it isn't loaded.
    EXPECT_EQ(supplier.Take(), "data save1 ");
    document->SavePage(page);
    // Saving a page that isn't loaded does nothing and isn't an error, hence a single "save1 ".
    document->SavePage(document->Pages()->Page(1));
    EXPECT_EQ(supplier.Take(), "save1 ");
    // The structure can't be released while the page is loaded. It outlasts the unloading, too,
    // and goes only when it is released after that.
    EXPECT_FALSE(document->ReleasePageStructure(page));
    EXPECT_TRUE(document->UnloadPage(page));
    // Unloading twice succeeds, but the supplier is told once.
    EXPECT_TRUE(document->UnloadPage(page));
    EXPECT_EQ(supplier.Take(), "unload1 ");
    EXPECT_EQ(page->GetTextStorage(), nullptr);
    EXPECT_NE(page->GetStructure(), nullptr);
    EXPECT_TRUE(document->ReleasePageStructure(page));
    EXPECT_EQ(page->GetStructure(), nullptr);
    // After unloading, the storage is null, but asking for the extended data is an internal error.
    EXPECT_INTERNAL_ERROR_IN(page->GetExtendedData(), L"Text/Page");

    // What can't be written can still be read.
    supplier.CanWrite = false;
    document->LoadPage(page);
    // Writable data are asked for first; only when the supplier gives none does the document ask
    // to read.
    EXPECT_EQ(supplier.Take(), "load1 rw1 ro1 ");
    EXPECT_NE(page->GetTextStorage(), nullptr);
    // Callers that want to write get null here and have to expect it, while saving such a page is
    // an internal error.
    EXPECT_EQ(page->GetTextStorageRW(), nullptr);
    EXPECT_INTERNAL_ERROR_IN(document->SavePage(page), L"Text/Page");
    document->UnloadAllPages();

    supplier.SetConstant(true);
    supplier.Take();
    const CPtr<IDocumentStructure> constant = open(&supplier);
    constant->BuildStructure(DSM_Ordinary);
    constant->LoadPage(constant->Pages()->Page(1));
    // Opened constant, the document doesn't ask for writable data at all, and building its
    // structure asks for nothing beyond what opening did.
    EXPECT_EQ(supplier.Take(), "ro1 ro2 load2 ro2 ");
    EXPECT_INTERNAL_ERROR_IN(constant->SaveAllChanges(), L"Text/DocumentStructure");
    constant->UnloadUnusedPages();
    EXPECT_EQ(supplier.Take(), "unload2 ");
    const auto creator = Brv::CreateObject<IDocumentStructureCreator>(L"Text.DocumentStructureCreator");
    // A constant supplier is turned away at once, before there is a document that couldn't be
    // saved.
    EXPECT_INTERNAL_ERROR_IN(creator->CreateStructureRW(&supplier), L"Text/DocumentStructureCreator");
}

TEST(DocumentStructure, LocksKeepPagesLoaded)
{
    const CDocument document({ L"a", L"b" });
    IPage* const page = document.Page(1);
    // Only a loaded page can be locked.
    EXPECT_INTERNAL_ERROR_IN(page->AddLock(false), L"Text/Page");
    document.Load(1);
    document.Load(2);
    page->AddLock(false);
    page->AddLock(false);
    // The page has locks already, so this form is accepted. On a loaded page without any, as at
    // the end of the test, it is an internal error.
    page->AddLock(true);
    Brv::CArray<unsigned> unused;
    document->GetLoadedUnusedPages(unused);
    // Page 1 is loaded but locked, so page 2 is the only one that counts as unused.
    ASSERT_EQ(unused.Size(), 1);
    EXPECT_EQ(unused[0], 2);
    document->UnloadUnusedPages();
    EXPECT_TRUE(page->IsLoaded());
    EXPECT_FALSE(document.Page(2)->IsLoaded());
    // Unloading by name takes the locks away.
    EXPECT_TRUE(document.Unload(1));
    // The three locks went with one unloading, and loading the page again doesn't bring them back.
    document.Load(1);
    EXPECT_FALSE(page->IsLocked());
    EXPECT_INTERNAL_ERROR_IN(page->AddLock(true), L"Text/Page");
}

// Whatever is set in the opened form is in the archived one, too.
TEST(DocumentStructure, SectionsKeepWhatIsSet)
{
    CDocument document({ L"a", L"b" });
    IDocumentSection* section = document->Item(0);
    EXPECT_EQ(section->GetFirstPage(), document.Page(1));
    EXPECT_EQ(section->GetLastPage(), document.Page(2));
    EXPECT_TRUE(section->CanBeLoaded());
    // The values differ from one setting to the next, so that one archived in the place of another
    // would show.
    section->SetPageSize({ 1, 2 }, { 3, 4 });
    section->SetMargins({ 1, 2, 3, 4 }, true);
    section->SetPageBorderFlags(5);
    section->GetMainText()->Params()->SetRtl(true);
    section->Footnotes()->AddFootnote()->Params()->SetNumber(6);
    IIncutsGroup* const group = section->IncutsGroups()->AddGroup();
    group->Params()->SetLeftMargin(7);
    EXPECT_EQ(group->AddIncut()->Group(), group);
    // The second group stays empty. It has to be archived all the same, but it adds no stream to
    // the list below.
    section->IncutsGroups()->AddGroup();
    document.Save();

    document.Reopen();
    // The section belongs to the structure that was open before, so it must be fetched anew.
    section = document->Item(0);
    EXPECT_EQ(section->GetPageSize(), (Brv::CSize{ 1, 2 }));
    EXPECT_EQ(section->GetPageSizeParams(), (CPageSizeParams{ 3, 4 }));
    EXPECT_EQ(section->GetMargins(), Brv::CRect(1, 2, 3, 4));
    EXPECT_TRUE(section->AreMarginsMirroredOnEvenPages());
    EXPECT_EQ(section->GetPageBorderFlags(), 5);
    EXPECT_TRUE(section->GetMainText()->Params()->IsRtl());
    ASSERT_EQ(section->Footnotes()->Count(), 1);
    EXPECT_EQ(section->Footnotes()->Item(0)->Params()->GetNumber(), 6);
    ASSERT_EQ(section->IncutsGroups()->Count(), 2);
    EXPECT_EQ(section->IncutsGroups()->Item(0)->Params()->GetLeftMargin(), 7);
    Brv::CArray<IDocumentStream*> streams;
    section->GetAllStreams(streams);
    // The main text, one incut and one footnote. Incuts come before footnotes here, although the
    // footnote was added first.
    ASSERT_EQ(streams.Size(), 3);
    EXPECT_EQ(streams[0]->StreamType(), ST_MAIN_TEXT);
    EXPECT_EQ(streams[1]->StreamType(), ST_INCUT);
    EXPECT_EQ(streams[2]->StreamType(), ST_FOOTNOTE);

    // A new main text begins empty, and the one before is out of the document.
    const CPtr<IMainText> before(section->GetMainText());
    EXPECT_TRUE(section->CreateMainText()->DocumentStream()->IsEmpty());
    EXPECT_TRUE(before->DocumentStream()->IsEmpty());
    EXPECT_TRUE(before->Params()->IsRtl());
    // Page 1 can still be loaded, although its page stream no longer belongs to the main text.
    EXPECT_TRUE(document.Load(1));
}

TEST(DocumentStructure, FindsSectionsByPage)
{
    CDocument document({ L"a", L"b", L"c" });
    document.Open(DSM_Building);
    document->DeleteAllSections();
    // This section gets no pages, so that the search has something to pass over.
    document->AddNewSection();
    for (const unsigned pageId : { 2, 3 }) {
        // The ids are fresh and match nothing on the pages. That is enough here, since sections
        // are found without loading a page.
        CPageStreamId stream;
        CPageSectionId section;
        stream.CreateAsGuid();
        section.CreateAsGuid();
        document->AddNewSection()->CreateMainText()->DocumentStream()->AddPageStream(pageId, stream, nullptr, section);
    }
    document.Open();
    // No section holds page 1. The answer is the next one that has a page, the section on page 2,
    // and not the empty one at the beginning.
    EXPECT_EQ(document->FindFirstSectionOnPage(document.Page(1)), document->Item(1));
    EXPECT_EQ(document->FindFirstSectionOnPage(document.Page(2)), document->Item(1));
    EXPECT_EQ(document->FindFirstSectionOnPage(document.Page(3)), document->Item(2));
    // Open without a mode has ended the building, so the sections can't be changed any more.
    EXPECT_INTERNAL_ERROR_IN(document->AddNewSection(), L"Text/DocumentStructure");
    EXPECT_INTERNAL_ERROR_IN(document->DeleteAllSections(), L"Text/DocumentStructure");
}

TEST(DocumentStructure, HyperlinkTargetsLeadToFootnotes)
{
    CDocument document({ L"a" });
    IFootnotes* const footnotes = document->Item(0)->Footnotes();
    IFootnote* const first = footnotes->AddFootnote();
    IFootnote* const second = footnotes->AddFootnote();
    IFootnoteSeries* const series = document->GetFootnoteSeriesArrayRW()->Create();
    first->Params()->SetSeries(series);
    document->AddLinkFromTargetToFootnote(L"one", second);
    document->AddLinkFromTargetToFootnote(L"two", second);
    // A target leads to one footnote: linking "one" again replaces the second footnote by the
    // first.
    document->AddLinkFromTargetToFootnote(L"one", first);
    EXPECT_EQ(document->GetFootnoteByHyperlinkTarget(L"one"), first);
    EXPECT_TRUE(document->DeleteLinkFromTargetToFootnote(L"two"));
    // The result tells whether there was a link to delete.
    EXPECT_FALSE(document->DeleteLinkFromTargetToFootnote(L"two"));
    document.Save();

    document.Reopen();
    EXPECT_EQ(document->GetFootnoteByHyperlinkTarget(L"one"), document->Item(0)->Footnotes()->Item(0));
    EXPECT_EQ(document->GetFootnoteByHyperlinkTarget(L"two"), nullptr);
    EXPECT_EQ(document->Item(0)->Footnotes()->Item(0)->Params()->GetSeries(), document->GetFootnoteSeriesArrayRW()->Item(0));
    // The series can go while footnotes still name them.
    document->GetFootnoteSeriesArrayRW()->DeleteAll();
    document->BuildStructure(DSM_Ordinary);
    // After the structure is built again, a footnote whose series is gone has none, rather than a
    // series that no longer exists.
    EXPECT_EQ(document->Item(0)->Footnotes()->Item(0)->Params()->GetSeries(), nullptr);
    document->BuildStructure(DSM_Building);
    // "one" was still linked until now; the link goes with the footnotes of the deleted section.
    document->DeleteAllSections();
    Brv::CArray<Brv::CUnicodeString> targets;
    document->GetAllFootnoneTargets(targets);
    EXPECT_TRUE(targets.IsEmpty());
}

// A page that is loaded while the structure is built anew begins without one.
TEST(DocumentStructure, BuiltAnewItHasThePagesInTheirOrder)
{
    CDocument document({ L"one", L"two", L"three" });
    Brv::CArray<unsigned> pageIds;
    pageIds.Add(2);
    document.Supplier().SetPageIds(pageIds);
    document.Reopen();
    // The document still knows the others, since they may come back.
    const unsigned added = document.Supplier().AddPage();
    // Pages 1 and 3 aren't in the document at this moment, but their ids stay taken, so the new
    // page gets 4 and not 3.
    EXPECT_EQ(added, 4u);
    const unsigned blank = document.Supplier().AddPage();
    pageIds.Add(added);
    // The pages now stand as 2, 4, the blank one and 1. Page 3 stays out.
    pageIds.Add(blank);
    pageIds.Add(1);
    document.Supplier().SetPageIds(pageIds);
    document.Open();
    document.Load(added);
    Testing::Fill(document.Page(added), L"new");
    document.Save();
    // Pages still loaded when building begins would lose their structure, and it is needed below.
    document->UnloadAllPages();
    document->BuildStructure(DSM_Building);
    document->DeleteAllSections();
    IDocumentStream* const text = document->AddNewSection()->CreateMainText()->DocumentStream();
    for (const unsigned pageId : pageIds) {
        // The archived structure is taken from the supplier directly, because loading the page
        // through the document would give an empty one in this mode.
        IPageStructure* const page = document.Supplier().GetPageDataRW(pageId)->GetPageStructureRW();
        // The blank page has no section and so no stream to add.
        if (page->Count() > 0) {
            IPageSection* const section = page->Item(0);
            const IPageStream* const stream = section->GetMainText()->PageStream();
            text->AddPageStream(pageId, stream->GetId(), stream->GetTextOrientation(), section->GetId());
        }
        // The document didn't fetch these data, so it won't tell the supplier that they are done
        // with; the loop does.
        document.Supplier().NotifyAfterPageUnload(pageId);
    }
    document.Save();
    document.Reopen(DSM_AutoLoading);
    EXPECT_EQ(document.Walk(), L"two new one");
}

TEST(DocumentStructure, BuildingBeginsWithEmptyPages)
{
    CDocument document({ L"a", L"b" });
    document.Load(1);
    EXPECT_EQ(document.Page(1)->GetStructure()->Count(), 1);
    document->BuildStructure(DSM_Building);
    // A page that is loaded already is emptied when building begins, and one loaded later starts
    // empty. The structure alone goes: the text block stays in the storage.
    EXPECT_EQ(document.Page(1)->GetStructure()->Count(), 0);
    document.Load(2);
    EXPECT_EQ(document.Page(2)->GetStructure()->Count(), 0);
    EXPECT_EQ(document.Page(2)->GetTextStorage()->GetAllPageElementsCount(), 1);
}

// Page analysis is begun with a page loaded, and given up: the document's streams have lost their page streams.
TEST(DocumentStructure, AFailedBuildLeavesNoSections)
{
    CDocument document({ L"one", L"two" });
    document.Load(1);
    document->BuildStructure(DSM_Building);
    // The old sections are still there, but the stream of page 1 that they name went when building
    // began. The failure has to leave neither half a text nor these sections.
    EXPECT_INTERNAL_ERROR_IN(document->BuildStructure(DSM_AutoLoading), L"Text/DocumentStream");
    EXPECT_EQ(document->Count(), 0);
    document->Check();

    // The client can still go on building.
    document->DeleteAllSections();
    const IPageStream* const stream = Testing::Fill(document.Page(1), L"three");
    // Page 2 isn't added, so its old text is in no section and the walk gives "three" alone.
    document->AddNewSection()->CreateMainText()->DocumentStream()->AddPageStream(1, stream->GetId(), nullptr, {});
    document->BuildStructure(DSM_AutoLoading);
    EXPECT_EQ(document.Walk(), L"three");
}

// A page whose structure has lost a stream of the document isn't loaded, and does no harm.
TEST(DocumentStructure, APageThatFailsToLoadStaysUnloaded)
{
    CDocument document({ L"a~", L"~b", L"c" });
    document.Load(2);
    document.Page(2)->GetStructureRW()->Clean();
    // Only the page is saved, not the document's own data, which therefore still name the stream
    // that the page no longer has.
    document->SavePage(document.Page(2));
    document.Reopen();
    document.Load(1);
    EXPECT_INTERNAL_ERROR_IN(document.Load(2), L"Text/DocumentStream");
    EXPECT_FALSE(document.Page(2)->IsLoaded());
    document.Load(3);
    document->Check();
    // "a~" would go on on page 2, but it stays as it is, with the unloaded page after it, and "c"
    // is loaded as usual.
    EXPECT_EQ(document.Walk(), L"a (2) c");
}

TEST(DocumentStructure, LoadingSurvivesFailingMemory)
{
    const CDocument document({ L"a~", L"~b~", L"#/~c|d~", L"~e" });
    bool hasFailed = true;
    // The loop ends with the first round in which nothing failed. It also ends when an expectation
    // does, since the same fault would show in each further round.
    for (int failing = 1; hasFailed && !HasFailure(); failing++) {
        Testing::CFailingMemory memory(failing);
        // Page 2 comes after 1 and 3, so a failure can hit the joining on either side of it.
        for (const unsigned pageId : { 1, 3, 2, 4 }) {
            try {
                // Only the loading runs on the failing memory. The switcher is gone before the
                // checks, so these can't fail for want of memory.
                const Brv::CMemoryManagerSwitcher switcher(&memory);
                document.Load(pageId);
            } catch (Brv::CMemoryException* exception) {
                // The exception is caught by pointer, so the handler has to dispose of it.
                exception->Delete();
            }
            // A page that failed is simply not there. The structure has to be sound after each
            // attempt, and the next page is loaded on top of it.
            document->Check();
            EXPECT_EQ(document.Walk(), document.WalkBack()) << failing;
        }
        hasFailed = memory.HasFailed();
        document->UnloadAllPages();
        EXPECT_EQ(document.Walk(), L"(1) (2) (3) (4)") << failing;
    }
}

// An unloaded page is gone everywhere, or nowhere; and a walk that ends halfway leaves nothing behind.
TEST(DocumentStructure, WalkingAndUnloadingSurviveFailingMemory)
{
    const CDocument document({ L"a~", L"~b~", L"#/~c|d~", L"~e" });
    document.Supplier().KeepsPages = true;
    // Lambdas without captures become plain function pointers, which can be compared; the last
    // expectation uses that to single out the action that edits.
    const std::vector<void (*)(const CDocument&)> actions{
        [](const CDocument& walked) { walked.Walk(); },
        [](const CDocument& turned) { turned.Unload(2); },
        [](const CDocument& emptied) { emptied->UnloadAllPages(); },
        [](const CDocument& edited) { edited.Page(4)->GetTextStorageRW()->DeleteAll(); },
    };
    for (const auto action : actions) {
        bool hasFailed = true;
        for (int failing = 1; hasFailed && !HasFailure(); failing++) {
            // Each round starts with the four pages loaded and with memory that doesn't fail,
            // whatever the round before left.
            for (const unsigned pageId : { 1, 2, 3, 4 }) {
                document.Load(pageId);
            }
            const std::wstring whole = document.Walk();
            // The last object is the paragraph on pages 3 and 4. A client holds it throughout, but
            // it doesn't lie on page 2 and so doesn't stand in the way of unloading that page.
            const CPtr<IDocumentStreamObject> held = document.MainText()->Last();
            Testing::CFailingMemory memory(failing);
            try {
                const Brv::CMemoryManagerSwitcher switcher(&memory);
                action(document);
            } catch (Brv::CMemoryException* exception) {
                exception->Delete();
            }
            hasFailed = memory.HasFailed();
            // Whether the element is still there depends on where the action broke off, so only
            // the asking is tried.
            held->GetElement();
            document->Check();
            EXPECT_EQ(document.Walk(), document.WalkBack()) << failing;
            for (const unsigned pageId : { 1, 2, 3, 4 }) {
                document.Load(pageId);
            }
            // Loading the pages again must bring back what was there, except after the last
            // action, which deletes the text of page 4.
            EXPECT_TRUE(document.Walk() == whole || action == actions.back()) << failing;
        }
    }
}

// Each file is replaced as a whole: whenever saving fails, every page is there as it was or as it is.
TEST(DocumentStructure, EveryFileCanBeReadAfterAFailedSave)
{
    // There is no condition, as the round in which nothing fails returns from inside. Each round
    // makes its own document, since a failed save leaves the files mixed.
    for (int failing = 1;; failing++) {
        CDocument document({ L"old", L"old" });
        for (const unsigned pageId : { 1, 2 }) {
            document.Load(pageId);
            dynamic_cast<ITextParagraph*>(document.MainText()->FindFirstObjectOnPage(document.Page(pageId))->GetElement())
                ->ReplaceSymbol(0, L'O');
        }
        bool hasFailed = false;
        {
            // The disk fails only within this block, so the reopening below reads undisturbed.
            const Testing::CFailingDisk disk(failing);
            // A failing save must not end the test, which goes on to read what is on the disk.
            Brv::WarnOnError([&] { document.Save(); });
            hasFailed = disk.HasFailed();
        }
        document.Reopen(DSM_AutoLoading);
        const std::wstring text = document.Walk();
        // Page 1 is saved before page 2, so "old Old" can't come about, and neither can a page
        // that is missing or cut short.
        EXPECT_TRUE(text == L"old old" || text == L"Old old" || text == L"Old Old") << failing;
        if (!hasFailed) {
            EXPECT_EQ(text, L"Old Old");
            return;
        }
    }
}

// A client may hold any part of a document longer than the document lives.
TEST(DocumentStructure, PartsOutliveTheDocument)
{
    // Held by pointer, so that the document can end while its parts are still in use.
    auto document = std::make_unique<CDocument>(std::vector<std::wstring>{ L"a", L"b" });
    document->Load(1);
    const CPtr<IDocumentSection> section((*document)->Item(0));
    const CPtr<IDocumentStream> stream(document->MainText());
    const CPtr<IDocumentStreamObject> object = stream->First();
    const CPtr<IFootnotes> footnotes(section->Footnotes());
    const CPtr<IIncut> incut(section->IncutsGroups()->AddGroup()->AddIncut());
    const CPtr<IPage> page(document->Page(1));
    // Opening again puts a new structure in place of the one that the parts belong to. They live
    // on but are cut off: the stream is empty, and the object has its page but no element.
    document->Open();
    EXPECT_TRUE(stream->IsEmpty());
    EXPECT_EQ(object->GetElement(), nullptr);
    EXPECT_EQ(object->PageCount(), 1);
    // Walking or adding needs the structure, so these are internal errors rather than empty
    // answers.
    EXPECT_INTERNAL_ERROR_IN(stream->First(), L"Text/DocumentStream");
    EXPECT_INTERNAL_ERROR_IN(footnotes->AddFootnote(), L"Text/DocumentSection");
    document = nullptr;
    // With the document gone as well, what the parts hold themselves can still be read: settings,
    // pages, and the stream of the incut.
    EXPECT_EQ(section->GetPageBorderFlags(), 0);
    EXPECT_NE(section->GetFirstPage(), nullptr);
    EXPECT_EQ(page->GetIndex(), 0);
    EXPECT_EQ(object->Page(0), page);
    EXPECT_EQ(incut->DocumentStream()->StreamType(), ST_INCUT);
}
