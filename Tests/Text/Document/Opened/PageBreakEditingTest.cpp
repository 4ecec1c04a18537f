// Paragraphs that a page break cuts, edited through the document and through the texts of its pages: undone, with a
// neighbour page not loaded, and with memory running out.
#include "Support/Documents.h"
#include "Support/Expect.h"
#include "Support/FailingMemory.h"
#include "Support/PageTexts.h"
#include "Support/UndoStack.h"
#include "Text/Structure/LogicalText/OverflowedText.h"

#include <gtest/gtest.h>

#include <functional>

using Brv::CPtr;

namespace {

// Runs edits on small documents whose paragraphs cross from one page to the next, and compares
// what the document then shows with expected strings. A test opens pages written as strings, where
// '~' marks a paragraph that goes on and '|' an end. It then edits either through the document's
// paragraphs or through the text of one page. In what Walk() gives, "cdef:1-2" is a paragraph that
// lies on pages 1 and 2, and "(2)" a page that isn't loaded. Undo is recorded only after the stack
// is attached, which needs an open document, and the stack has to be detached and cleared before
// that document goes.
class PageBreakEditing : public testing::Test {
protected:
    std::unique_ptr<Testing::CDocument> document;
    const CPtr<Testing::CUndoStack> stack{ new Testing::CUndoStack };
    const CCharParams params;

    // Can be called repeatedly in one test: the assignment destroys the document before it, so a
    // stack attached to that one must be detached first.
    void open(const std::vector<std::wstring>& pages)
    {
        document = std::make_unique<Testing::CDocument>(pages);
        document->Supplier().KeepsPages = true;
        loadAll();
    }
    void loadAll()
    {
        for (int i = 0; i < (*document)->Pages()->Count(); i++) {
            (*document)->LoadPage((*document)->Pages()->Page(i));
        }
    }
    // Null detaches.
    void attach(IUndoStack* attached)
    {
        // The storages are reached through their pages, so pages that a test unloaded come back
        // here. A test that wants a page away while undo is recorded must unload it after this
        // call.
        loadAll();
        for (int i = 0; i < (*document)->Pages()->Count(); i++) {
            dynamic_cast<CTextStorage&>(*(*document)->Pages()->Page(i)->GetTextStorageRW()).AttachUndoStack(attached);
        }
    }
    // Also called inside a test, between two documents, so it has to work twice in a row. The
    // stack is detached while the document still exists, then emptied, so that no step of one
    // document is left for the next.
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
    // Looked up anew at each call, since a join or a deletion can change which paragraph comes
    // first.
    ITextParagraph& first() { return dynamic_cast<ITextParagraph&>(*document->MainText()->First()->GetElement()); }
    ITextParagraph& last() { return dynamic_cast<ITextParagraph&>(*document->MainText()->Last()->GetElement()); }
    // As the page's structure shows its main text.
    COverflowedText& viewOf(unsigned pageId)
    {
        IPageSection* const section = document->Page(pageId)->GetStructureRW()->Item(0);
        return dynamic_cast<COverflowedText&>(*section->GetMainText()->PageStream()->Item(0));
    }
    // The first block of the page. Its positions count from where the page's part begins, not from
    // the beginning of the whole paragraph.
    CText& pageText(unsigned pageId) { return *viewOf(pageId).Text(0); }
    // Of the paragraphs that the document shows.
    std::vector<int> indents()
    {
        std::vector<int> found;
        for (auto object = document->MainText()->First(); object != nullptr; object = document->MainText()->Next(object)) {
            found.push_back(dynamic_cast<ITextParagraph&>(*object->GetElement()).ParagraphParams()->GetLeftIndent());
        }
        return found;
    }
};

} // namespace

TEST_F(PageBreakEditing, ABrokenParagraphIsOneAgainAndBrokenAgain)
{
    open({ L"abcd~", L"~ef" });
    attach(stack);
    // Position 2 is still on page 1, so "cd" stays there and the new paragraph is the one that
    // crosses to page 2.
    edit([&](ITextParagraph& paragraph) { paragraph.InsertParagraphBreak(2, &params); });
    EXPECT_EQ(document->Walk(), L"ab cdef:1-2");
    stack->Undo();
    EXPECT_EQ(document->Walk(), L"abcdef:1-2");
    stack->Redo();
    EXPECT_EQ(document->Walk(), L"ab cdef:1-2");
}

TEST_F(PageBreakEditing, APastedParagraphKeepsItsParameters)
{
    const CPtr<CAbstractText> pasted = Testing::MakeText(L"x\ny\n");
    for (int i = 0; i < 2; i++) {
        pasted->Item(i)->ParagraphParams()->SetLeftIndent(5);
    }
    // Also before a paragraph that a page break cuts, and before one that has lost its beginning.
    for (const std::vector<std::wstring>& pages :
        { std::vector<std::wstring>{ L"ab|cd" }, { L"a~", L"~b|cd" }, { L"~ab|cd" } }) {
        open(pages);
        attach(stack);
        edit([&](ITextParagraph& paragraph) { paragraph.InsertText(0, pasted); });
        // Pasted at 0, "x" and "y" both stand alone with their 5, before the two old paragraphs.
        EXPECT_EQ(indents(), (std::vector{ 5, 5, 0, 0 }));
        stack->Undo();
        EXPECT_EQ(indents(), (std::vector{ 0, 0 }));
        edit([&](ITextParagraph& paragraph) { paragraph.InsertText(1, pasted); });
        // Pasted at 1, "x" joins the "a" before it and takes that paragraph's 0. Only "y" brings
        // its 5, and what followed "a" is a paragraph of its own with the old 0.
        EXPECT_EQ(indents(), (std::vector{ 0, 5, 0, 0 }));
        TearDown();
    }
}

// The page behind it isn't loaded.
TEST_F(PageBreakEditing, WhatStandsBehindAPastedParagraphStaysAsItWas)
{
    open({ L"ab~", L"~cd|ef" });
    // Set while both pages are loaded, so the part on page 2 has the 9 too.
    first().ParagraphParams()->SetLeftIndent(9);
    document->Unload(2);
    first().InsertText(2, Testing::MakeText(L"x\n"));
    document->Load(2);
    // "cd" still begins on page 1, with an empty part behind the pasted end. That part has to
    // carry the 9 as well, because the document shows the formatting of the first part.
    EXPECT_EQ(document->Walk(), L"abx cd:1-2 ef");
    EXPECT_EQ(indents(), (std::vector{ 9, 9, 0 }));
}

TEST_F(PageBreakEditing, AnUndoneJoinGivesTheFormattingBack)
{
    open({ L"one", L"two" });
    last().ParagraphParams()->SetLeftIndent(500);
    last().SetDropCapLength(1);
    // Attached only now, so that UndoAll() stops at the formatting set above instead of taking it
    // back too.
    attach(stack);
    edit([](ITextParagraph& paragraph) { paragraph.MergeParagraphWithNext(); });
    // Changes the joined paragraph as a whole, so the undone join must bring back 500, neither
    // this 20 nor the first paragraph's indent.
    edit([](ITextParagraph& paragraph) { paragraph.ParagraphParams()->SetLeftIndent(20); });
    stack->UndoAll();
    EXPECT_EQ(document->Walk(), L"one two");
    EXPECT_EQ(last().ParagraphParams()->GetLeftIndent(), 500);
    EXPECT_EQ(last().GetDropCapLength(), 1);
}

TEST_F(PageBreakEditing, AParagraphIsBrokenAfterTheNextPageWent)
{
    open({ L"abcd~", L"~ef" });
    document->Unload(2);
    edit([&](ITextParagraph& paragraph) {
        paragraph.InsertParagraphBreak(2, &params);
        // The reference taken before the break now stands for "ab" alone, and its end is where the
        // X goes.
        EXPECT_EQ(paragraph.Length(), 2);
        paragraph.Insert(paragraph.Length(), L'X', &params);
    });
    EXPECT_EQ(document->Walk(), L"abX cd (2)");
}

TEST_F(PageBreakEditing, AParagraphThatWentIsGoneForWhoHoldsIt)
{
    open({ L"abc", L"def" });
    const CPtr<IDocumentStreamObject> object = document->MainText()->Last();
    // Held separately, because after the join the object no longer leads to its element. The
    // pointer keeps the element alive, so that using it raises an error instead of touching freed
    // memory.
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
        open({ L"a~", L"~b~/~c" });
        auto& paragraph = dynamic_cast<COverflowedTextParagraph&>(first());
        for (int i = 0; i < 3; i++) {
            // Formats each piece through its own text, so that the three differ: 10 for "a", 11
            // for "b", 12 for "c".
            const CAbstractText::CWholeEdit edit(paragraph.Piece(i)->Owner());
            paragraph.Piece(i)->ParagraphParams()->SetLeftIndent(10 + i);
            paragraph.Piece(i)->SetDropCapLength(1);
        }
        // Fetched before the deletion and used after its undo: the cut is made in this text, not
        // through the paragraph.
        CText& lastText = paragraph.Piece(2)->Owner();
        attach(stack);
        document->DeleteElement(2, 0);
        stack->UndoAll();
        cut(lastText, params);
        EXPECT_EQ(std::wstring(last().Text().Ptr()), L"c");
        // The 10 of the first piece, which the document showed for the whole, not the 12 that "c"
        // was given itself.
        EXPECT_EQ(last().ParagraphParams()->GetLeftIndent(), 10);
        attach(nullptr);
        stack->Clear();
    }
}

// Nothing is there to join.
TEST_F(PageBreakEditing, AParagraphKeepsItsEndWhileTheNextPageIsAway)
{
    open({ L"abc", L"def" });
    document->Unload(2);
    // Asks for "c" and the end behind it. Only "c" goes, as the paragraph that would be joined
    // isn't loaded.
    edit([](ITextParagraph& paragraph) { paragraph.Delete(2, 2); });
    EXPECT_FALSE(first().Lines()->HasOverflowedTail());
    document->Load(2);
    EXPECT_EQ(document->Walk(), L"ab def");
    // Position 2 is now the end behind "ab". With page 2 loaded, deleting it joins "def".
    edit([](ITextParagraph& paragraph) { paragraph.Delete(2, 1); });
    EXPECT_EQ(document->Walk(), L"abdef:1-2");
}

// A line break stands between the joined paragraphs, and nothing behind it while the next page isn't there.
TEST_F(PageBreakEditing, WhatIsTypedBeforeAPageThatWentIsThere)
{
    open({ L"abc", L"def" });
    edit([](ITextParagraph& paragraph) { paragraph.MergeParagraphWithNext(); });
    document->Unload(2);
    EXPECT_EQ(document->Walk(), L"abc\x2028 (2)");
    edit([&](ITextParagraph& paragraph) { paragraph.Insert(paragraph.Length(), L'X', &params); });
    document->Load(2);
    // The literal is in two pieces because d, e and f are hex digits, which the escape would
    // otherwise swallow. The X stands before the line break, which stays last on page 1.
    EXPECT_EQ(document->Walk(), L"abcX\x2028" L"def:1-2");
    document->Unload(2);
    // There is no new paragraph to return while page 2 is away. The line break becomes an end
    // instead, which shows once the page is back.
    edit([&](ITextParagraph& paragraph) { EXPECT_EQ(paragraph.InsertParagraphBreak(paragraph.Length(), &params), nullptr); });
    document->Load(2);
    EXPECT_EQ(document->Walk(), L"abcX def");
}

// The page texts can differ: the document shows the formatting of the first part for the whole paragraph.
TEST_F(PageBreakEditing, WhateverPartComesFirstLooksAsTheParagraphDid)
{
    open({ L"x|abc~", L"~def" });
    // With page 2 away, the 5 below reaches page 1 only, and "def" keeps 0. Attaching the stack
    // loads the page again.
    document->Unload(2);
    pageText(1).Item(1)->ParagraphParams()->SetLeftIndent(5);
    attach(stack);
    const std::pair<std::function<void(ITextParagraph&)>, std::vector<int>> cases[] = {
        { [](ITextParagraph& paragraph) { paragraph.Delete(0, 3); }, { 0, 5 } },
        { [&](ITextParagraph& paragraph) { paragraph.InsertParagraphBreak(4, &params); }, { 0, 5, 5 } },
    };
    for (const auto& [change, expected] : cases) {
        // The paragraph that edit() passes is the first one, "x"; the change is meant for the one
        // across the break.
        edit([&](ITextParagraph&) { change(last()); });
        EXPECT_EQ(indents(), expected);
        stack->Undo();
        // To show 5, the part on page 2 had to be given it. Undo must take that back in the page's
        // own text, which the indents of the document wouldn't reveal.
        EXPECT_EQ(pageText(2).Item(0)->ParagraphParams()->GetLeftIndent(), 0);
    }
}

TEST_F(PageBreakEditing, AParagraphInsertedAtTheTopOfAPageStandsAlone)
{
    for (const bool isFirstPageLoaded : { true, false }) {
        open({ L"one~", L"~two" });
        if (!isFirstPageLoaded) {
            document->Unload(1);
        }
        // Without page 1, "one" can't be told at once that it no longer goes on; that has to be
        // settled when the page is loaded.
        pageText(2).InsertEmptyParagraph(0)->Insert(0, L'X', &params);
        loadAll();
        EXPECT_EQ(document->Walk(), L"one X two");
        (*document)->UnloadAllPages();
        // Loaded afresh, the pages must still agree on where the paragraphs end.
        loadAll();
        EXPECT_EQ(document->Walk(), L"one X two");
    }
}

// It has no end position.
TEST_F(PageBreakEditing, ATextThatWasTypedAnewJoinsTheNextPage)
{
    open({ L"old", L"next|last" });
    document->Unload(2);
    // Three letters and the end.
    edit([&](ITextParagraph& paragraph) { paragraph.Delete(0, 4); });
    edit([&](ITextParagraph& paragraph) { paragraph.Insert(0, L'X', &params); });
    document->Load(2);
    EXPECT_EQ(document->Walk(), L"X next last");
    edit([&](ITextParagraph& paragraph) { paragraph.Delete(1, 1); });
    EXPECT_EQ(document->Walk(), L"Xnext:1-2 last");
}

TEST_F(PageBreakEditing, LookingAtTheNeighbourPageLeavesUndoAsItWas)
{
    for (const bool keepsPages : { true, false }) {
        open({ L"ab~", L"~cd|e" });
        document->Supplier().KeepsPages = keepsPages;
        attach(stack);
        document->Unload(1);
        stack->BeginGroup();
        pageText(2).DeleteParagraph(0);
        stack->EndGroup();
        document->Load(1);
        EXPECT_EQ(document->Walk(), L"ab e");
        // Page 1 was away during the deletion, so its "ab" learns only on loading that nothing
        // follows. That adjustment must not count as a step of its own.
        EXPECT_EQ(stack->UndoSteps().size(), 1u);
        stack->Undo();
        EXPECT_EQ(document->Walk(), L"abcd:1-2 e");
        attach(nullptr);
        stack->Clear();
    }
}

TEST_F(PageBreakEditing, ADropCapStandsWhereTheWholeParagraphBegins)
{
    open({ L"ab~", L"~cd" });
    first().SetParagraphStyle((*document)->GlobalStyleStorageRW()->CreateParagraphStyle());
    const auto isItalic = [&](int position) {
        CCharParams shown;
        first().GetCharParams(position, &shown);
        return shown.FontFormatting()->IsItalic();
    };
    document->Unload(1);
    last().SetDropCapLength(1);
    last().ParagraphParams()->DropCap()->Formatting()->SetItalic(true);
    document->Load(1);
    // Position 2 is "c", which began the paragraph as long as page 1 was away. With "ab" before
    // it, its drop cap no longer shows.
    EXPECT_FALSE(isItalic(2));

    // Now "c" on page 2 is the true beginning, although the paragraph started on page 1.
    first().Delete(0, 2);
    first().SetDropCapLength(1);
    first().ParagraphParams()->DropCap()->Formatting()->SetItalic(true);
    EXPECT_TRUE(isItalic(0));
    EXPECT_FALSE(isItalic(1));
}

TEST_F(PageBreakEditing, WorksAgainAfterMemoryRanOut)
{
    open({ L"ab|cd~", L"~ef~", L"~gh|ij" });
    attach(stack);
    // Finds "cdefgh", which begins on page 1, so positions count from "c": 3 lies between "e" and
    // "f".
    const auto second = [&]() -> ITextParagraph& {
        return dynamic_cast<ITextParagraph&>(*document->MainText()->FindFirstObjectOnPage(document->Page(2))->GetElement());
    };
    // The edits on a page count from that page's part: Enter at 1 in "ef" gives the same as Enter
    // at 3 in the whole paragraph.
    const struct {
        const char* What;
        std::function<void()> Edit;
        std::wstring After;
    } cases[] = {
        { "type", [&] { second().Insert(3, L'X', &params); }, L"ab cdeXfgh:1-3 ij" },
        { "delete", [&] { second().Delete(1, 4); }, L"ab ch:1-3 ij" },
        { "Enter", [&] { second().InsertParagraphBreak(3, &params); }, L"ab cde:1-2 fgh:2-3 ij" },
        { "join", [&] { second().MergeParagraphWithNext(); }, L"ab cdefgh\x2028ij:1-3" },
        { "paste", [&] { second().InsertText(3, Testing::MakeText(L"x\ny")); }, L"ab cdex:1-2 yfgh:2-3 ij" },
        { "Enter on the page", [&] { pageText(2).Item(0)->InsertParagraphBreak(1, &params); }, L"ab cde:1-2 fgh:2-3 ij" },
        { "join on the page", [&] { pageText(1).Item(0)->MergeParagraphWithNext(); }, L"ab\x2028" L"cdefgh:1-3 ij" },
        { "delete the page's only paragraph", [&] { pageText(2).DeleteParagraph(0); }, L"ab cdgh:1-3 ij" },
        { "paste on the page", [&] { pageText(2).Item(0)->InsertText(1, Testing::MakeText(L"x\ny\n")); },
            L"ab cdex:1-2 y fgh:2-3 ij" },
    };
    // Checks the structure and describes the paragraphs page by page, so that parts which differ
    // behind the same shown text are noticed.
    const auto state = [&] {
        std::string all;
        for (const unsigned pageId : { 1, 2, 3 }) {
            viewOf(pageId).Check();
            for (int i = 0; i < pageText(pageId).Count(); i++) {
                all += Testing::StateOf(*pageText(pageId).Item(i));
            }
        }
        (*document)->Check();
        return all;
    };
    const std::wstring before = document->Walk();
    const std::string stateBefore = state();
    for (const auto& [what, change, after] : cases) {
        bool hasFailed = true;
        // Moves the point of failure one further each round, until the edit gets through without
        // one. That last round is still checked and undone.
        for (int failing = 1; hasFailed && !HasFailure(); failing++) {
            SCOPED_TRACE(what + (" at " + std::to_string(failing)));
            Testing::CFailingMemory memory(failing);
            stack->BeginGroup();
            try {
                // Ends with the try block, so closing the group, checking and undoing have normal
                // memory again.
                const Brv::CMemoryManagerSwitcher switcher(&memory);
                change();
            } catch (Brv::CMemoryException* exception) {
                exception->Delete();
            }
            // Closed after a failure too, so that what a half-done edit recorded can be undone.
            stack->EndGroup();
            hasFailed = memory.HasFailed();
            // Only for its checks: a half-done edit may leave any text, but a sound structure.
            state();
            stack->UndoAll();
            EXPECT_TRUE(state() == stateBefore);
            EXPECT_EQ(document->Walk(), before);

            stack->BeginGroup();
            // The same edit, now with enough memory, must work as if nothing had failed before.
            change();
            stack->EndGroup();
            EXPECT_EQ(document->Walk(), after);
            stack->UndoAll();
            EXPECT_TRUE(state() == stateBefore);
        }
    }
}
