/*
 * Checks how a page and its document agree on styles. The document records which pages use a
 * style; the page compares that record with what its paragraphs and characters really use, reports
 * a difference and writes it to the document when saved. The usual order in the tests is to change
 * something, see that a change is found, save, and then look up the style's pages and see that
 * nothing is left to save. One test loads a page before it has a document.
 */
#include "Text/Content/TextStorage.h"

#include "Support/Expect.h"
#include "Support/PageTables.h"
#include "Support/PageTexts.h"
#include "Support/UndoStack.h"
#include "Text/Formatting/GlobalStyleStorage.h"
#include "Text/Formatting/StylesPlacementInfo.h"
#include "Text/Model/CharParams.h"

#include <gtest/gtest.h>

using Brv::CPtr;

namespace {

constexpr unsigned pageId = 7;

class TextStorageStyles : public testing::Test {
protected:
    const CPtr<CGlobalStyleStorage> document{ new CGlobalStyleStorage };
    const CPtr<CTextStorage> storage{ new CTextStorage };

    TextStorageStyles()
    {
        storage->Init(pageId, document);
        storage->SetHasStyles(true);
    }
    // Counts pages, not paragraphs: with the one page of this fixture the result is 0 or 1.
    int pagesOf(const IParagraphStyle* style) const
    {
        Brv::CArray<unsigned> pages;
        document->StylesPlacementInfo()->GetParagraphStylePlacement(style, pages);
        return pages.Size();
    }
};

} // namespace

TEST_F(TextStorageStyles, TheDocumentForgetsAPageWithoutThem)
{
    const IParagraphStyle* const style = document->CreateParagraphStyle();
    Brv::CHashTable<CParagraphStyleId> used;
    used.Set(style->GetId());
    // Page 7 is entered by hand as a user of the style, though it has no paragraph at all. That
    // mismatch is the change found below, and saving takes the page off the record.
    dynamic_cast<CStylesPlacementInfo&>(*document->StylesPlacementInfo()).SetPageStyles(pageId, used, {});
    EXPECT_EQ(pagesOf(style), 1);

    EXPECT_TRUE(storage->FindLocalStylesChanges());
    storage->SaveLocalStylesChangesToGlobalStorage(document);
    EXPECT_EQ(pagesOf(style), 0);
    EXPECT_FALSE(storage->FindLocalStylesChanges());
}

TEST_F(TextStorageStyles, OwnStylesGoToTheDocument)
{
    const CPtr<CGlobalStyleStorage> elsewhere(new CGlobalStyleStorage);
    const IParagraphStyle* const foreign = elsewhere->CreateParagraphStyle();
    const auto isInDocument = [&] { return document->GetParagraphStyleById(foreign->GetId()) != nullptr; };

    storage->GetStyleStorage()->AddParagraphStyle(foreign);
    EXPECT_TRUE(storage->FindLocalStylesChanges());
    // The style belongs to the page alone until it is saved.
    EXPECT_FALSE(isInDocument());
    storage->SaveLocalStylesChangesToGlobalStorage(document);
    EXPECT_TRUE(isInDocument());

    // Or at once, for a time.
    const IParagraphStyle* const another = elsewhere->CreateParagraphStyle();
    storage->BeginDirectTranslationToGlobalStorage(document);
    storage->GetStyleStorage()->AddParagraphStyle(another);
    EXPECT_NE(document->GetParagraphStyleById(another->GetId()), nullptr);
    storage->EndDirectTranslationToGlobalStorage(document);
    // The style is in the document already, so there is nothing left to save.
    EXPECT_FALSE(storage->FindLocalStylesChanges());
    EXPECT_INTERNAL_ERROR_IN(storage->EndDirectTranslationToGlobalStorage(nullptr), L"Text/TextStorageStyles");
}

TEST_F(TextStorageStyles, TextsUseThoseOfTheirStyledParagraphs)
{
    const IParagraphStyle* const used = document->CreateParagraphStyle();
    const IParagraphStyle* const unused = document->CreateParagraphStyle();
    // A font style of a third paragraph style, so that it can be told from the fonts of the other
    // two.
    const IFontStyle* const ofCharacters = document->CreateParagraphStyle()->BaseFont();
    const auto pagesOfFont = [this](const IFontStyle* style) {
        Brv::CArray<unsigned> pages;
        document->StylesPlacementInfo()->GetFontStylePlacement(style, pages);
        return pages.Size();
    };
    DocumentProcessing::CBlockId block;
    block.CreateAsGuid();
    CText& text = dynamic_cast<CText&>(*storage->CreateText(block)->Item(0));
    CCharParams params;
    params.SetFontStyle(ofCharacters);
    CTextParagraph* const styled = text.InsertEmptyParagraph(0);
    styled->SetParagraphStyle(used);
    styled->Insert(0, L'a', &params);
    // A paragraph without style uses none, whatever its characters have.
    params.SetFontStyle(unused->BaseFont());
    // The break goes behind the a, at position 1, and takes the base font of the unused style with
    // it.
    styled->InsertParagraphBreak(1, &params);
    text.InsertEmptyParagraph(1)->Insert(0, L'b', &params);

    EXPECT_TRUE(storage->FindLocalStylesChanges());
    storage->SaveLocalStylesChangesToGlobalStorage(document);
    EXPECT_EQ(pagesOf(used), 1);
    // Using a style's base font doesn't count as using the style.
    EXPECT_EQ(pagesOf(unused), 0);
    EXPECT_EQ(pagesOfFont(ofCharacters), 1);
    // The end of the paragraph has its own.
    EXPECT_EQ(pagesOfFont(unused->BaseFont()), 1);
    EXPECT_FALSE(storage->FindLocalStylesChanges());

    // Takes the style off the paragraphs, so the document's record is out of date until the next
    // saving.
    storage->CleanAllStyles();
    EXPECT_EQ(styled->GetParagraphStyle(), nullptr);
    EXPECT_TRUE(storage->FindLocalStylesChanges());
    storage->SaveLocalStylesChangesToGlobalStorage(document);
    EXPECT_EQ(pagesOf(used), 0);
}

TEST_F(TextStorageStyles, CharactersCanBeWithoutOne)
{
    const IParagraphStyle* const style = document->CreateParagraphStyle();
    CText& text = Testing::Recognize(*storage, Testing::NewBlock(), L"one\ntwo\n");
    text.Item(0)->SetParagraphStyle(style);
    EXPECT_TRUE(storage->FindLocalStylesChanges());
    text.Item(0)->MergeParagraphWithNext();
    EXPECT_TRUE(storage->FindLocalStylesChanges());
    storage->SaveLocalStylesChangesToGlobalStorage(document);
    // The merged paragraph still has the style of the first, so its page stays on the record.
    EXPECT_EQ(pagesOf(style), 1);
    EXPECT_FALSE(storage->FindLocalStylesChanges());
}

// Without its document, a page finds none of the document's styles.
TEST_F(TextStorageStyles, ParagraphsKeepTheirsWithoutTheDocument)
{
    const IParagraphStyle* const style = document->GetParagraphStyleById(document->GetIdForFakeStyle());
    const auto block = Testing::NewBlock();
    Testing::Recognize(*storage, block, L"one\n").Item(0)->SetParagraphStyle(style);
    const CPtr<CTextStorage> opened(new CTextStorage);
    Testing::LoadBytes(Testing::StoredBytes(*storage), *opened);
    CTextParagraph& paragraph = *dynamic_cast<CText&>(*opened->GetPageElementByBlock(block)).Item(0);
    const Testing::CAttachedUndoStack stack(opened);
    paragraph.ParagraphParams()->SetAlignment(static_cast<TParagraphAlignment>(PA_DEFAULT + 1));
    // The step to be undone removes a style that this page can't find yet. Undoing has to bring
    // back what names the style, so that Init can find it in the document.
    paragraph.SetParagraphStyle(nullptr);
    stack->UndoAll();
    EXPECT_EQ(paragraph.ParagraphParams()->GetAlignment(), PA_DEFAULT);
    opened->Init(pageId, document);
    EXPECT_EQ(paragraph.GetParagraphStyle(), style);
    stack->Clear();
}
