// Paragraphs that a page break cuts, edited through the document: undone, and with the next page not loaded.
#include "Support/Documents.h"
#include "Support/Expect.h"
#include "Support/UndoStack.h"
#include "Text/Content/TextStorage.h"

#include <gtest/gtest.h>

using Brv::CPtr;

namespace {

class PageBreakEditing : public testing::Test {
protected:
    std::unique_ptr<Testing::CDocument> document;
    const CPtr<Testing::CUndoStack> stack{ new Testing::CUndoStack };
    const CCharParams params;

    void open(const std::wstring& first, const std::wstring& second)
    {
        document = std::make_unique<Testing::CDocument>(std::vector{ first, second });
        document->Supplier().KeepsPages = true;
        for (const unsigned pageId : { 1, 2 }) {
            document->Load(pageId);
        }
    }
    void attach(IUndoStack* attached)
    {
        for (const unsigned pageId : { 1, 2 }) {
            document->Load(pageId);
            dynamic_cast<CTextStorage&>(*document->Page(pageId)->GetTextStorageRW()).AttachUndoStack(attached);
        }
    }
    void TearDown() override
    {
        attach(nullptr);
        stack->Clear();
    }
    // Each edit is one step.
    template<class TEdit>
    void edit(TEdit edit)
    {
        stack->BeginGroup();
        edit(first());
        stack->EndGroup();
    }
    ITextParagraph& first() { return dynamic_cast<ITextParagraph&>(*document->MainText()->First()->GetElement()); }
    ITextParagraph& last() { return dynamic_cast<ITextParagraph&>(*document->MainText()->Last()->GetElement()); }
};

} // namespace

TEST_F(PageBreakEditing, ABrokenParagraphIsOneAgainAndBrokenAgain)
{
    open(L"abcd~", L"~ef");
    attach(stack);
    edit([&](ITextParagraph& paragraph) { paragraph.InsertParagraphBreak(2, &params); });
    EXPECT_EQ(document->Walk(), L"ab cdef:1-2");
    stack->Undo();
    EXPECT_EQ(document->Walk(), L"abcdef:1-2");
    stack->Redo();
    EXPECT_EQ(document->Walk(), L"ab cdef:1-2");
}

TEST_F(PageBreakEditing, AnUndoneJoinGivesTheFormattingBack)
{
    open(L"one", L"two");
    last().ParagraphParams()->SetLeftIndent(500);
    last().SetDropCapLength(1);
    attach(stack);
    edit([](ITextParagraph& paragraph) { paragraph.MergeParagraphWithNext(); });
    edit([](ITextParagraph& paragraph) { paragraph.ParagraphParams()->SetLeftIndent(20); });
    stack->UndoAll();
    EXPECT_EQ(document->Walk(), L"one two");
    EXPECT_EQ(last().ParagraphParams()->GetLeftIndent(), 500);
    EXPECT_EQ(last().GetDropCapLength(), 1);
}

TEST_F(PageBreakEditing, AParagraphIsBrokenAfterTheNextPageWent)
{
    open(L"abcd~", L"~ef");
    document->Unload(2);
    edit([&](ITextParagraph& paragraph) {
        paragraph.InsertParagraphBreak(2, &params);
        EXPECT_EQ(paragraph.Length(), 2);
        paragraph.Insert(paragraph.Length(), L'X', &params);
    });
    EXPECT_EQ(document->Walk(), L"abX cd (2)");
}

TEST_F(PageBreakEditing, AParagraphThatWentIsGoneForWhoHoldsIt)
{
    open(L"abc", L"def");
    const CPtr<IDocumentStreamObject> object = document->MainText()->Last();
    const CPtr<IDocumentElement> element(object->GetElement());
    edit([](ITextParagraph& paragraph) { paragraph.MergeParagraphWithNext(); });
    EXPECT_EQ(object->GetElement(), nullptr);
    auto& paragraph = dynamic_cast<ITextParagraph&>(*element);
    EXPECT_INTERNAL_ERROR_IN(paragraph.InsertParagraphBreak(0, &params), L"Text/OverflowedTextParagraph");
    (*document)->UnloadAllPages();
    EXPECT_EQ(document->Walk(), L"(1) (2)");
}

// The text of page 2 begins later in the paragraph, and knows it only from there; since the deletion it is a new one.
TEST_F(PageBreakEditing, WhatIsCutOffLooksLikeTheWholeParagraph)
{
    using TCut = void (*)(CText&, const CCharParams&);
    for (const TCut cut : { TCut([](CText& text, const CCharParams&) { text.InsertEmptyParagraph(0); }),
             TCut([](CText& text, const CCharParams& params) { text.Item(0)->InsertParagraphBreak(0, &params); }) }) {
        open(L"a~", L"~b~/~c");
        auto& paragraph = dynamic_cast<COverflowedTextParagraph&>(first());
        for (int i = 0; i < 3; i++) {
            const CAbstractText::CWholeEdit edit(paragraph.Piece(i)->Owner());
            paragraph.Piece(i)->ParagraphParams()->SetLeftIndent(10 + i);
            paragraph.Piece(i)->SetDropCapLength(1);
        }
        CText& lastText = paragraph.Piece(2)->Owner();
        attach(stack);
        document->DeleteElement(2, 0);
        stack->UndoAll();
        cut(lastText, params);
        EXPECT_EQ(std::wstring(last().Text().Ptr()), L"c");
        EXPECT_EQ(last().ParagraphParams()->GetLeftIndent(), 10);
        attach(nullptr);
        stack->Clear();
    }
}

// Nothing is there to join.
TEST_F(PageBreakEditing, AParagraphKeepsItsEndWhileTheNextPageIsAway)
{
    open(L"abc", L"def");
    document->Unload(2);
    edit([](ITextParagraph& paragraph) { paragraph.Delete(2, 2); });
    EXPECT_FALSE(first().Lines()->HasOverflowedTail());
    document->Load(2);
    EXPECT_EQ(document->Walk(), L"ab def");
    edit([](ITextParagraph& paragraph) { paragraph.Delete(2, 1); });
    EXPECT_EQ(document->Walk(), L"abdef:1-2");
}

// A line break stands between the joined paragraphs, and nothing behind it while the next page isn't there.
TEST_F(PageBreakEditing, WhatIsTypedBeforeAPageThatWentIsThere)
{
    open(L"abc", L"def");
    edit([](ITextParagraph& paragraph) { paragraph.MergeParagraphWithNext(); });
    document->Unload(2);
    EXPECT_EQ(document->Walk(), L"abc\x2028 (2)");
    edit([&](ITextParagraph& paragraph) { paragraph.Insert(paragraph.Length(), L'X', &params); });
    document->Load(2);
    EXPECT_EQ(document->Walk(), L"abcX\x2028" L"def:1-2");
    document->Unload(2);
    edit([&](ITextParagraph& paragraph) { EXPECT_EQ(paragraph.InsertParagraphBreak(paragraph.Length(), &params), nullptr); });
    document->Load(2);
    EXPECT_EQ(document->Walk(), L"abcX def");
}
