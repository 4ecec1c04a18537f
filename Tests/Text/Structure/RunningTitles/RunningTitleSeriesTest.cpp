/*
 * Checks how running title series share out the pages of a document, hand out texts for odd and
 * even pages, number the characters of their texts and keep all this in archives. The series tests
 * build a document from page ids and work through its series array, where a page belongs to at
 * most one series. The text tests need no document: they type into an element that has its own
 * style storage, or fill a text directly. Archive tests compare stored bytes, or load them into a
 * second object and look at what arrived, old record versions included.
 */
#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Support/Texts.h"
#include "Support/UndoStack.h"
#include "Text/Document/Archived/DocumentGlobalData.h"
#include "Text/Structure/PageRecords/PageInfo.h"

using namespace Brv;

namespace {

using CDocument = CPtr<CDocumentGlobalData>;

// Adds one page info for each id, since page numbers and the dropping of unknown pages depend on
// which pages the document has. An empty list gives a document without pages, enough for tests
// that only look at texts.
CDocument makeDocument(std::initializer_list<unsigned> pageIds)
{
    const CDocument document(new CDocumentGlobalData);
    for (const unsigned pageId : pageIds) {
        document->PageInfos()->Add(new CPageInfo(pageId));
    }
    return document;
}

// Keeps the order of the series, so a comparison with the result checks the order of pages as well
// as their ids.
std::vector<unsigned> pagesOf(const IRunningTitleSeries& series)
{
    std::vector<unsigned> pages;
    for (int i = 0; i < series.GetPageCount(); i++) {
        pages.push_back(series.GetPage(i));
    }
    return pages;
}

using Pages = std::vector<unsigned>;

} // namespace

TEST(RunningTitleSeries, APageIsInOneSeries)
{
    const CDocument document = makeDocument({ 1, 2 });
    IRunningTitleSeriesArray* const array = document->GetRunningTitles();
    IRunningTitleSeries* const first = array->Create();
    IRunningTitleSeries* const second = array->Create();
    first->AddPage(1);
    first->AddPage(2);
    // Adding a page again must not make a second entry, or a copy of page 1 could stay behind when
    // the second series takes it.
    first->AddPage(1);
    // This moves the page: the first series is left with page 2 alone, and the lookup by page id
    // now gives the second series.
    second->AddPage(1);
    EXPECT_EQ(pagesOf(*first), Pages({ 2 }));
    EXPECT_EQ(pagesOf(*second), Pages({ 1 }));
    EXPECT_EQ(array->ItemByPageId(1), second);
    EXPECT_EQ(array->ItemByPageId(3), nullptr);
    // The result tells whether the page was in this very series. Page 1 has moved away, so nothing
    // is deleted; page 2 is the last one and leaves the series empty for the next step.
    EXPECT_FALSE(first->DeletePage(1));
    EXPECT_TRUE(first->DeletePage(2));
    array->DeleteEmptySeries();
    ASSERT_EQ(array->Count(), 1);
    EXPECT_EQ(array->Item(0), second);
    EXPECT_EQ(array->ItemById(second->GetId()), second);
    array->DeleteAll();
    EXPECT_EQ(array->ItemByPageId(1), nullptr);
}

TEST(RunningTitleSeries, KnowsTheNumbersOfPages)
{
    CDocument document = makeDocument({ 1 });
    document->GetPageInfo(1)->SetNumber(12, TPageNumberType(3));
    // The counted pointer keeps the series alive after the document is released below.
    const CPtr<IRunningTitleSeries> series(document->GetRunningTitles()->Create());
    EXPECT_EQ(series->GetPageNumber(1), 12);
    EXPECT_EQ(series->GetPageNumberType(1), 3);
    // The document has no info for page 2, and -1 stands for an unknown number. The same answer
    // comes for page 1 once the document is gone.
    EXPECT_EQ(series->GetPageNumber(2), -1);
    // A client can keep a series longer than the document lives.
    document = nullptr;
    EXPECT_EQ(series->GetPageNumber(1), -1);
    EXPECT_EQ(series->GetSeriesArray(), nullptr);
    // Questions to an orphaned series get empty answers, but creating a text in it is an internal
    // error.
    EXPECT_INTERNAL_ERROR_IN(series->CreateHeader(), L"Text/RunningTitleSeries");
}

TEST(RunningTitleSeries, OddAndEvenPagesCanShareTexts)
{
    const CDocument document = makeDocument({});
    IRunningTitleSeries* const series = document->GetRunningTitles()->Create();
    EXPECT_TRUE(series->IsEqualOddAndEven());
    // One header serves both sides, so the odd and the even getter return the same object, and a
    // separate odd header can't be added beside it.
    const IRunningTitleSeriesText* const header = series->CreateHeader();
    EXPECT_EQ(series->GetHeaderOnOdd(), header);
    EXPECT_EQ(series->GetHeaderOnEven(), header);
    EXPECT_INTERNAL_ERROR_IN(series->CreateHeaderOnOdd(), L"Text/RunningTitleSeries");
    // A footer on one side only is enough to make the series unequal, though the header is still
    // shared. From then on a common footer is refused.
    series->CreateFooterOnEven();
    EXPECT_FALSE(series->IsEqualOddAndEven());
    EXPECT_EQ(series->GetFooterOnOdd(), nullptr);
    EXPECT_INTERNAL_ERROR_IN(series->CreateFooter(), L"Text/RunningTitleSeries");
}

TEST(RunningTitleSeries, ArchiveKeepsTextsAndPages)
{
    const CDocument document = makeDocument({ 1, 2, 3 });
    IRunningTitleSeriesArray* const array = document->GetRunningTitles();
    IRunningTitleSeries* const shared = array->Create();
    shared->CreateHeader()->CreateText();
    shared->AddPage(1);
    shared->AddPage(3);
    IRunningTitleSeries* const different = array->Create();
    different->CreateFooterOnOdd()->CreateText();
    different->CreateFooterOnEven()->CreateText()->SetRect({ 1, 2, 3, 4 });
    different->AddPage(2);
    // A series that nobody gave a text can be stored and loaded, too.
    array->Create();
    const Testing::CBytes bytes = Testing::StoredBytes(*array);

    // Page 3 is left out here, so one of the two pages of the first stored series is unknown to
    // the loading document.
    const CDocument other = makeDocument({ 1, 2 });
    const CPtr<CRunningTitleSeriesArray> loaded(other->GetDocumentSerializableStructure()->RunningTitles());
    Testing::LoadBytes(bytes, *loaded);
    // Loading alone keeps both pages, 1 and 3; page 3 goes only with the explicit call that
    // follows.
    EXPECT_EQ(pagesOf(*loaded->Item(0)).size(), 2);
    loaded->DropUnknownPages();
    // Dropping pages doesn't drop series: the one without texts and pages still counts as the
    // third.
    ASSERT_EQ(loaded->Count(), 3);
    EXPECT_EQ(pagesOf(*loaded->Item(0)), Pages({ 1 }));
    EXPECT_EQ(loaded->ItemByPageId(3), nullptr);
    EXPECT_EQ(loaded->ItemByPageId(2), loaded->Item(1));
    EXPECT_NE(loaded->Item(0)->GetHeaderOnOdd(), nullptr);
    EXPECT_TRUE(loaded->Item(0)->IsEqualOddAndEven());
    EXPECT_EQ(loaded->Item(1)->GetFooterOnEven()->Item(0)->GetRect(), CRect(1, 2, 3, 4));
    // No rectangle was set for the odd footer, so it must come back empty and not take that of the
    // even one.
    EXPECT_EQ(loaded->Item(1)->GetFooterOnOdd()->Item(0)->GetRect(), CRect());
    Testing::ExpectSurvivesDamage(bytes, [&](CArchive& archive) { loaded->Serialize(archive); });
}

// A damaged archive can name a series that isn't there; its pages can still get one.
TEST(RunningTitleSeries, APageOfALostSeriesGetsAnother)
{
    const CDocument document = makeDocument({ 1 });
    const CPtr<CRunningTitleSeriesArray> array(document->GetDocumentSerializableStructure()->RunningTitles());
    // The record has one page entry, page 1 with an identifier that no series bears, and then a
    // count of zero series.
    Testing::LoadBytes(Testing::StoreWith([](CArchive& archive) {
        archive.SerializeVersion(1);
        CRunningTitleSeriesId lost;
        lost.CreateAsGuid();
        archive << 1 << 1u << lost << 0;
    }), *array);
    EXPECT_EQ(array->ItemByPageId(1), nullptr);
    IRunningTitleSeries* const series = array->Create();
    // The page is still tied to the lost identifier, and adding it must replace that tie.
    series->AddPage(1);
    EXPECT_EQ(array->ItemByPageId(1), series);
}

namespace {

using CElement = CPtr<CRunningTitleSeriesTextElement>;

// The cast is unchecked, so the paragraph must come from a running title text element. There is
// one identifier for each position up to End(), and a paragraph end, where there is one, has its
// own.
std::vector<int> idsOf(const CAbstractTextParagraph* paragraph)
{
    const CArray<int>& ids = static_cast<const CRunningTitleSeriesTextParagraph*>(paragraph)->CharacterIds();
    EXPECT_EQ(ids.Size(), paragraph->End());
    return std::vector<int>(ids.begin(), ids.end());
}

using Ids = std::vector<int>;

CElement makeElement(const std::wstring& content)
{
    const CElement element(new CRunningTitleSeriesTextElement(new CGlobalStyleStorage));
    const CCharParams params;
    Testing::Type(*element, content, &params);
    return element;
}

} // namespace

TEST(RunningTitleSeriesText, CharactersKeepTheirIdentifiers)
{
    const CElement element = makeElement(L"abc");
    // Attached only after the typing, so undoing everything takes back the deletion and the
    // insertion but leaves "abc".
    const Testing::CAttachedUndoStack stack(element.Ptr());
    CAbstractTextParagraph* const paragraph = element->Paragraph(0);
    EXPECT_EQ(idsOf(paragraph), Ids({ 0, 1, 2 }));
    paragraph->Delete(0, 2);
    const CCharParams params;
    paragraph->Insert(0, L'x', &params);
    // Identifiers 0 and 1 were deleted but aren't given out again: the new character gets 3, the
    // next after the highest ever used.
    EXPECT_EQ(idsOf(paragraph), Ids({ 3, 2 }));
    // Undoing brings the same characters back.
    stack->UndoAll();
    EXPECT_EQ(idsOf(paragraph), Ids({ 0, 1, 2 }));

    const CElement copy = makeElement(L"d");
    // Characters of another running title keep their identifiers, here 1 and 2 for "b" and "c".
    copy->Paragraph(0)->InsertTextFromRealParagraph(0, paragraph, 1, 2);
    EXPECT_EQ(idsOf(copy->Paragraph(0)), Ids({ 1, 2, 0 }));
    copy->Paragraph(0)->Insert(0, L'e', &params);
    // The copy itself had only given out 0, but its next identifier is 3 and not 1, which would
    // repeat one that was just taken over.
    EXPECT_EQ(idsOf(copy->Paragraph(0)), Ids({ 3, 1, 2, 0 }));
    // Characters from elsewhere get new ones, the end of the paragraph too.
    copy->Paragraph(0)->InsertTextFromAbstractParagraph(4, Testing::MakeText(L"f\n")->Item(0));
    EXPECT_EQ(idsOf(copy->Paragraph(0)), Ids({ 3, 1, 2, 0, 4, 5 }));
    EXPECT_INTERNAL_ERROR_IN(paragraph->ChangeRTL(true), L"Text/AbstractTextParagraph");
}

TEST(RunningTitleSeriesText, ArchiveForm)
{
    const CPtr<IStyleStorage> styles(new CGlobalStyleStorage);
    const auto make = [&] { return CPtr<CRunningTitleSeriesText>(new CRunningTitleSeriesText(styles)); };
    const CPtr<CRunningTitleSeriesText> text = make();
    text->SetSeparator(true);
    text->SetInverted(true);
    // Clearing the separator must leave the inverted flag alone, which shows as the 2 after the
    // rectangle in the bytes below.
    text->SetSeparator(false);
    text->SetRect({ 1, 2, 3, 4 });
    EXPECT_EQ(Testing::StoredBytes(*text),
        Testing::Hex("03 01 00 00 00 02 00 00 00 03 00 00 00 04 00 00 00 02 00 00 00 00 00 00 00 00"));
    const CCharParams params;
    Testing::Type(*text->CreateText()->GetAsText(), L"one\ntwo", &params);
    // Two paragraphs in one element don't make a title complex; a second element does.
    EXPECT_FALSE(text->IsComplexRunningTitle());
    text->CreateText()->SetRect({ 5, 6, 7, 8 });
    EXPECT_TRUE(text->IsComplexRunningTitle());
    const Testing::CBytes bytes = Testing::StoredBytes(*text);
    const CPtr<CRunningTitleSeriesText> loaded = make();
    Testing::LoadBytes(bytes, *loaded);
    EXPECT_EQ(Testing::StoredBytes(*loaded), bytes);
    EXPECT_EQ(Testing::ContentOf(*loaded->Item(0)->GetAsText()), L"one\ntwo");
    // Each call loads into a new text, so nothing left from a failed load gets into the next one.
    Testing::ExpectSurvivesDamage(bytes, [&](CArchive& archive) { make()->Serialize(archive); });
}

TEST(RunningTitleSeriesText, ReadsOldRecords)
{
    const CElement element = makeElement(L"old");
    for (int version = 0; version <= 2; version++) {
        // Versions 1 and 2 have one more value between the rectangle and the paragraphs, a flag or
        // a number. The reader has to step over it, or the paragraphs would be read from the wrong
        // place.
        const auto storeUnused = [&](CArchive& archive) {
            if (version == 1) {
                archive << true;
            } else if (version == 2) {
                archive << 77;
            }
        };
        const Testing::CBytes bytes = Testing::StoreWith([&](CArchive& archive) {
            archive.WriteSmallValue(version);
            archive << 9 << CRect(1, 2, 3, 4);
            storeUnused(archive);
            element->SerializeParagraphs(archive);
        });
        const CPtr<CRunningTitleSeriesText> text(new CRunningTitleSeriesText(element->GetStyleStorage()));
        // Set beforehand to show that loading an old record, which has no such flag, resets it.
        text->SetInverted(true);
        Testing::LoadBytes(bytes, *text);
        ASSERT_EQ(text->Count(), 1);
        EXPECT_FALSE(text->IsInverted());
        EXPECT_EQ(text->GetRect(), CRect(1, 2, 3, 4));
        // An old record describes a single element, so its rectangle goes both to the text and to
        // the element made for it.
        EXPECT_EQ(text->Item(0)->GetRect(), CRect(1, 2, 3, 4));
        EXPECT_EQ(text->Item(0)->LastCharacterId(), 9);
        EXPECT_EQ(Testing::ContentOf(*text->Item(0)), L"old");
        // The record of an element has the same versions.
        Testing::LoadBytes(bytes, *text->CreateText());
        EXPECT_EQ(Testing::StoredBytes(*text->Item(1)), Testing::StoredBytes(*text->Item(0)));
    }
}
