// Pages whose styles nobody knows: the program made them, saved the pages, and ended before it saved the document.
#include "Support/Documents.h"
#include "Text/Content/TextStorage.h"

#include <gtest/gtest.h>

using Brv::CPtr;
using Testing::CDocument;

namespace {

// The formatting of each character of the first paragraph: bold, italic, struck out.
std::string firstLooks(const CDocument& document)
{
    // Holds the object while the bare pointer to its paragraph is in use. The document must begin
    // with a text paragraph, as the result of the cast isn't tested.
    const CPtr<IDocumentStreamObject> object = document.MainText()->First();
    const auto* const paragraph = dynamic_cast<ITextParagraph*>(object->GetElement());
    std::string looks;
    for (int i = 0; i < paragraph->Length(); i++) {
        CCharParams params;
        paragraph->GetCharParams(i, &params);
        const IFontFormatting* const formatting = params.FontFormatting();
        // A letter without any of the three adds just the bar. Three italic letters, the first two
        // of them bold, give "bi|bi|i|".
        looks += formatting->IsBold(FMM_ALL) ? "b" : "";
        looks += formatting->IsItalic() ? "i" : "";
        looks += formatting->IsStrikeout() ? "s" : "";
        looks += "|";
    }
    return looks;
}

// Each test starts with open(), gives paragraphs new styles, saves pages without the document and
// calls reopen(). The styles are then gone from the document, and the sizes read afterwards show
// what the pages themselves have kept. Paragraphs and texts are fetched again through textOf()
// after reopening, not kept across it.
class UnknownStyles : public testing::Test {
protected:
    std::unique_ptr<CDocument> document;

    void open(const std::vector<std::wstring>& pages)
    {
        document = std::make_unique<CDocument>(pages);
        reopen();
    }
    // Loads all pages at once, since textOf() goes through the structure of a page and doesn't
    // load it.
    void reopen()
    {
        document->Reopen();
        for (int i = 0; i < (*document)->Pages()->Count(); i++) {
            (*document)->LoadPage((*document)->Pages()->Page(i));
        }
    }
    // Pages count from 1 here, but from 0 in Pages()->Page() above. If the page's first item isn't
    // a text, the cast to a reference throws.
    IText& textOf(unsigned page) const
    {
        IPageSection* const section = document->Page(page)->GetStructureRW()->Item(0);
        return dynamic_cast<IText&>(*section->GetMainText()->PageStream()->Item(0));
    }
    IParagraphStyle* newStyle(int fontSize) const
    {
        IParagraphStyle* const style = (*document)->GlobalStyleStorageRW()->CreateParagraphStyle();
        style->BaseFont()->Formatting()->SetFontSize(fontSize, FMM_ALL);
        return style;
    }
    // So many letters become bold: with them the page notes how the style looks.
    static void apply(const IParagraphStyle* style, ITextParagraph* paragraph, int boldCount)
    {
        CCharParams params;
        params.SetFontStyle(style->BaseFont());
        paragraph->SetParagraphStyle(style);
        // The font style goes to the whole paragraph. The call after it names bold alone, so
        // nothing else in params is applied to the first letters. With a boldCount of 0 its range
        // is empty, and the page gets no note of the look.
        paragraph->SetCharParams(0, paragraph->Length(), &params, CPF_FontStyle, 0, false);
        params.FontFormatting()->SetBold(true, FMM_ALL);
        paragraph->SetCharParams(0, boldCount, &params, 0, FF_BOLD, false);
    }
    // The font size of each letter.
    std::vector<int> sizesOf(unsigned page) const
    {
        // The paragraphs follow each other without a mark between them: after "abc" the next
        // paragraph begins at index 3.
        std::vector<int> sizes;
        for (int i = 0; i < textOf(page).Count(); i++) {
            for (int position = 0; position < textOf(page).Item(i)->Length(); position++) {
                CCharParams params;
                textOf(page).Item(i)->GetCharParams(position, &params);
                sizes.push_back(params.FontFormatting()->GetFontSize(FMM_ALL));
            }
        }
        return sizes;
    }
};

using TSizes = std::vector<int>;

} // namespace

TEST(PageWithUnknownStyles, Opens)
{
    CDocument document({ L"one", L"two" });
    document.Reopen(DSM_AutoLoading);
    // Looks the paragraph up at each call, because the document is reopened several times below.
    const auto firstParagraph = [&] { return dynamic_cast<ITextParagraph*>(document.MainText()->First()->GetElement()); };
    IParagraphStyle* const style = document->GlobalStyleStorageRW()->CreateParagraphStyle();
    style->SetName(L"Lost");
    style->BaseFont()->Formatting()->SetItalic(true);
    CCharParams params;
    params.SetFontStyle(style->BaseFont());
    document.Load(1);
    firstParagraph()->SetParagraphStyle(style);
    firstParagraph()->SetCharParams(0, 3, &params, CPF_FontStyle, 0, false);
    params.FontFormatting()->SetBold(true, FMM_ALL);
    firstParagraph()->SetCharParams(0, 2, &params, 0, FF_BOLD, false);
    // Saves the page but not the document, so the style is missing after reopening.
    document->SavePage(document.Page(1));
    // Keeps the styles of this document beyond its reopening: style is changed and its storage
    // copied further below.
    const CPtr<IDocumentGlobalData> lost(document.Supplier().GetDocumentGlobalDataRW());

    document.Reopen();
    document.Load(1);
    EXPECT_EQ(firstLooks(document), "bi|bi|i|");
    // Takes the first letter's look as the base. The masks choose what is applied from it: the
    // first letter loses bold but isn't struck out, the other two are struck out and keep their
    // own bold. That turns "bi|bi|i|" into "i|bis|is|".
    firstParagraph()->GetCharParams(0, &params);
    params.FontFormatting()->SetStrikeout(true);
    params.FontFormatting()->SetBold(false, FMM_ALL);
    firstParagraph()->SetCharParams(0, 1, &params, 0, FF_BOLD, false);
    firstParagraph()->SetCharParams(1, 2, &params, 0, FF_STRIKEOUT, false);
    document.Save();
    document.Reopen();
    document.Load(1);
    EXPECT_EQ(firstLooks(document), "i|bis|is|");
    dynamic_cast<CTextStorage*>(document.Page(1)->GetTextStorageRW())->Check();

    // The document has them after all.
    style->BaseFont()->Formatting()->SetItalic(false);
    // Must follow the change above, as the bytes are taken now. With the style known again, its
    // present look counts and not the one noted in the page: italic goes, while the bold and
    // struck out letters stay, "|bs|s|".
    Testing::LoadBytes(Testing::StoredBytes(*lost->GetGlobalStyleStorage()), *document->GlobalStyleStorageRW());
    document.Save();
    document.Reopen();
    document.Load(1);
    EXPECT_STREQ(firstParagraph()->GetParagraphStyle()->GetName().Ptr(), L"Lost");
    EXPECT_EQ(firstLooks(document), "|bs|s|");
}

TEST_F(UnknownStyles, LookAsTheyDidLast)
{
    open({ L"abc" });
    IParagraphStyle* const style = newStyle(200);
    apply(style, textOf(1).Item(0), 1);
    // Changed after the letters were formatted but before the page is saved, so the page has to
    // note 300 and not the 200 it was applied with.
    style->BaseFont()->Formatting()->SetFontSize(300, FMM_ALL);
    (*document)->SavePage(document->Page(1));
    reopen();
    EXPECT_EQ(sizesOf(1), (TSizes{ 300, 300, 300 }));
}

TEST_F(UnknownStyles, KeepTheirLookInAnotherParagraph)
{
    for (const bool hasOtherStyle : { false, true }) {
        open({ L"abc|def" });
        if (hasOtherStyle) {
            apply(newStyle(100), textOf(1).Item(0), 1);
        }
        apply(newStyle(300), textOf(1).Item(1), 1);
        (*document)->SavePage(document->Page(1));
        reopen();
        // Position 3 is the end of "abc", so this deletes the break and joins the paragraphs. The
        // letters of "def", from index 3 on, now stand in a paragraph that had another style and
        // must stay at 300.
        textOf(1).Item(0)->Delete(3, 1);
        const TSizes shown = sizesOf(1);
        EXPECT_EQ(TSizes(shown.begin() + 3, shown.end()), (TSizes{ 300, 300, 300 }));
        // Twice, as the second round saves what was read from the first one's result.
        for (int i = 0; i < 2; i++) {
            document->Save();
            reopen();
            EXPECT_EQ(sizesOf(1), shown);
        }
    }
}

// Page 2 knows how the style looked, page 1 doesn't.
TEST_F(UnknownStyles, AreNotMadeUpByACopy)
{
    open({ L"abc", L"def", L"ghi" });
    const IParagraphStyle* const style = newStyle(300);
    // A plain id, to ask for the style after reopening, when the pointer may no longer be used.
    const CParagraphStyleId id = style->GetId();
    apply(style, textOf(1).Item(0), 0);
    apply(style, textOf(2).Item(0), 1);
    (*document)->SavePage(document->Page(1));
    (*document)->SavePage(document->Page(2));
    reopen();
    const TSizes shown = sizesOf(2);
    textOf(3).Item(0)->InsertText(0, textOf(1).GetRange({ 0, 0 }, { 0, 3 }));
    // Also inserted at the beginning, so it lands before the text from page 1. The first three
    // sizes on page 3 are therefore those of page 2.
    textOf(3).Item(0)->InsertText(0, textOf(2).GetRange({ 0, 0 }, { 0, 3 }));
    textOf(3).Item(0)->SetParagraphStyle(textOf(1).Item(0)->GetParagraphStyle());
    const TSizes copied = sizesOf(3);
    EXPECT_EQ(TSizes(copied.begin(), copied.begin() + 3), shown);
    document->Save();
    reopen();
    EXPECT_EQ(sizesOf(2), shown);
    EXPECT_EQ(sizesOf(3), copied);
    // Neither the copies nor the saving may have added a style under the lost id.
    EXPECT_EQ((*document)->GlobalStyleStorage()->GetParagraphStyleById(id), nullptr);
}
