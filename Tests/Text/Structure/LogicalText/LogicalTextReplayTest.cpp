// Undoing and redoing edits of paragraphs that were joined over blocks, or that go on on the next page.
#include "Support/EditingScript.h"
#include "Support/StructuredPage.h"
#include "Support/Texts.h"
#include "Support/UndoStack.h"

#include <gtest/gtest.h>

#include <functional>

using Brv::CPtr;

namespace {

// Blocks are added with addText and read through view(), the logical text over them, so an edit
// made in view() lands in the texts of the blocks. page comes first among the members because
// stream and style are made from it.
class LogicalTextReplay : public testing::Test {
protected:
    const Testing::CStructuredPage page;
    const CPtr<CPageStream> stream{ page.NewMainText() };
    CCharParams params;

    // The text of a new block at the end of the stream. '~' stands where a paragraph goes on beyond it.
    CPtr<CText> addText(const std::wstring& content)
    {
        const bool hasHead = content.starts_with(L'~');
        const bool hasTail = content.ends_with(L'~');
        const CPtr<CText> text = Brv::CheckedCast<CText>(page.Storage->CreateText(Testing::NewBlock())->Item(0));
        // Cuts off the marks: for L"~ef\n" the start is 1 and the length 4 - 1 - 0 = 3, which
        // leaves L"ef\n".
        Testing::Type(*text, content.substr(hasHead, content.size() - hasHead - hasTail), &params);
        for (int i = 0; i < text->Count(); i++) {
            text->Item(i)->SetParagraphStyle(style);
        }
        // The flags go on the outer paragraphs, which are known after typing, and are set before
        // the text joins the stream, so that it arrives already marked.
        text->Item(0)->SetOverflowedHead(hasHead);
        text->Item(text->Count() - 1)->SetOverflowedTail(hasTail);
        stream->Add(text);
        return text;
    }
    COverflowedText& view() const { return dynamic_cast<COverflowedText&>(*stream->Item(0)); }
    std::wstring content() const { return Testing::ContentOf(static_cast<const IAbstractText&>(view())); }
    std::vector<int> indents() const;

private:
    const IParagraphStyle* const style = page.Document->CreateParagraphStyle();
};

IAbstractTextParagraph& asAbstract(COverflowedTextParagraph* paragraph)
{
    return *paragraph;
}

std::vector<int> LogicalTextReplay::indents() const
{
    std::vector<int> found;
    for (int i = 0; i < view().Count(); i++) {
        found.push_back(asAbstract(view().Item(i)).ParagraphParams()->GetLeftIndent());
    }
    return found;
}

} // namespace

TEST_F(LogicalTextReplay, EditsOfATextThatGoesOnAreUndoneAndRedone)
{
    const CPtr<CText> text = addText(L"one\ntwo\x2028three~");
    // Looks up the last paragraph anew on each call, since Enter, paste and merge change their
    // number.
    const auto goesOn = [&] { return text->Item(text->Count() - 1)->HasOverflowedTail(); };
    const std::wstring before = content();
    const struct {
        const char* What;
        std::function<void()> Edit;
        std::wstring After;
    } cases[] = {
        { "Enter", [&] { view().Item(1)->InsertParagraphBreak(1, &params); }, L"one\nt\nwo\x2028three" },
        { "paste", [&] { view().Item(1)->InsertText(1, Testing::MakeText(L"x\n")); }, L"one\ntx\nwo\x2028three" },
        { "split", [&] { view().Item(1)->SplitParagraphByLine(1); }, L"one\ntwo\nthree" },
        { "merge", [&] { view().Item(0)->MergeParagraphWithNext(); }, L"one\x2028two\x2028three" },
        { "join", [&] { view().Item(0)->Delete(3, 1); }, L"onetwo\x2028three" },
    };
    for (const auto& [what, edit, after] : cases) {
        SCOPED_TRACE(what);
        const Testing::CAttachedUndoStack stack(page.Storage);
        // The group makes one step of whatever the edit records, so a single Undo must bring it
        // all back.
        stack->BeginGroup();
        edit();
        stack->EndGroup();
        EXPECT_EQ(content(), after);
        stack->Undo();
        EXPECT_EQ(content(), before);
        stack->Redo();
        EXPECT_EQ(content(), after);
        EXPECT_TRUE(goesOn());
        stack->Undo();
        EXPECT_TRUE(goesOn());
    }
}

TEST_F(LogicalTextReplay, GivesJoinedParagraphsTheirFormattingBack)
{
    addText(L"one\n");
    const CPtr<CText> second = addText(L"two\n");
    IAbstractTextParagraph& paragraph = *second->Paragraph(0);
    const IParagraphStyle* const heading = page.Document->CreateParagraphStyle();
    paragraph.SetParagraphStyle(heading);
    paragraph.ParagraphParams()->SetLeftIndent(7);
    paragraph.TabPositions()->Add({ 0, 0, 30 });
    paragraph.SetDropCapLength(1);
    // Attached once the formatting is set, so that UndoAll stops at the formatted paragraph.
    const Testing::CAttachedUndoStack stack(page.Storage);
    view().Item(0)->MergeParagraphWithNext();
    // A drop cap stands where a paragraph begins.
    EXPECT_EQ(paragraph.GetDropCapLength(), 0);
    // Changes made while joined overwrite the indent of 7 in the second piece; undoing must pass
    // through them to reach the old values.
    asAbstract(view().Item(0)).ParagraphParams()->SetLeftIndent(3);
    view().Item(0)->SetParagraphStyle(page.Document->CreateParagraphStyle());
    EXPECT_EQ(paragraph.ParagraphParams()->GetLeftIndent(), 3);
    stack->UndoAll();
    EXPECT_EQ(content(), L"one\ntwo\n");
    EXPECT_TRUE(paragraph.GetParagraphStyle()->GetId() == heading->GetId());
    EXPECT_EQ(paragraph.ParagraphParams()->GetLeftIndent(), 7);
    EXPECT_EQ(paragraph.TabPositions()->Count(), 1);
    EXPECT_EQ(paragraph.GetDropCapLength(), 1);
}

// The pasted text ends open: what stood behind it belongs to its last paragraph.
TEST_F(LogicalTextReplay, PastedParametersReachAllBlocksOfTheRest)
{
    addText(L"abcd~");
    const CPtr<CText> next = addText(L"~ef\n");
    const IParagraphStyle* const style = next->Item(0)->GetParagraphStyle();
    const CPtr<CAbstractText> pasted = Testing::MakeText(L"x\ny", page.Document);
    pasted->Paragraph(1)->SetParagraphStyle(page.Document->CreateParagraphStyle());
    pasted->Paragraph(1)->ParagraphParams()->SetLeftIndent(9);
    const Testing::CAttachedUndoStack stack(page.Storage);
    Testing::CTextMirror mirror(view());
    view().Item(0)->InsertText(2, pasted);
    // Position 2 lies between ab and cd: x ends the first paragraph, and y goes before cd and the
    // ef of the next block, so paragraph 1 has a piece in each block.
    EXPECT_EQ(content(), L"abx\nycdef\n");
    EXPECT_EQ(mirror.TakeLog().back(), "after params 1");
    for (int i = 0; i < view().Item(1)->PieceCount(); i++) {
        CTextParagraph& piece = *view().Item(1)->Piece(i);
        EXPECT_EQ(piece.ParagraphParams()->GetLeftIndent(), 9) << i;
        // The pasted paragraph's indent is taken over but its style isn't: the pieces keep the
        // style of the text.
        EXPECT_TRUE(piece.GetParagraphStyle()->GetId() == style->GetId()) << i;
    }
    EXPECT_EQ(asAbstract(view().Item(0)).ParagraphParams()->GetLeftIndent(), 0);
    stack->UndoAll();
    EXPECT_EQ(content(), L"abcdef\n");
    EXPECT_EQ(next->Item(0)->ParagraphParams()->GetLeftIndent(), 0);
}

// From the notifications alone, listeners know how paragraphs look.
TEST_F(LogicalTextReplay, TellsOfFormatting)
{
    const CPtr<CText> text = addText(L"\nabcd\n");
    addText(L"ef\n");
    text->Item(1)->ParagraphParams()->SetLeftIndent(5);
    // Position 4 is the end of abcd; without it the paragraph goes on with ef from the next block,
    // though neither was marked with '~'.
    view().Item(1)->Delete(4, 1);
    ASSERT_EQ(content(), L"\nabcdef\n");
    const CPtr<CAbstractText> pasted = Testing::MakeText(L"one\ntwo\n", page.Document);
    for (int i = 0; i < 2; i++) {
        pasted->Item(i)->ParagraphParams()->SetLeftIndent(7);
    }
    view().Item(0)->SetParagraphStyle(nullptr);
    // Enter at 2 cuts abcdef into ab and cdef, both with 5. Pasting puts two paragraphs with 7
    // before the empty line, which keeps its 0.
    const struct {
        const char* What;
        std::function<void()> Edit;
        std::vector<int> Indents;
    } cases[] = {
        { "Enter before a junction", [&] { view().Item(1)->InsertParagraphBreak(2, &params); }, { 0, 5, 5 } },
        { "pasting into an empty line", [&] { text->Item(0)->InsertText(0, pasted); }, { 7, 7, 0, 5 } },
        { "without style", [&] { asAbstract(view().Item(0)).ParagraphParams()->SetLeftIndent(9); }, { 9, 5 } },
    };
    const Testing::CAttachedUndoStack stack(page.Storage);
    const Testing::CShownParagraphs shown(view());
    for (const auto& [what, edit, after] : cases) {
        SCOPED_TRACE(what);
        edit();
        EXPECT_EQ(indents(), after);
        EXPECT_TRUE(shown.AreReal());
        stack->UndoAll();
        // The parentheses keep the macro from taking the comma in the braces for one between its
        // arguments.
        EXPECT_EQ(indents(), (std::vector{ 0, 5 }));
        EXPECT_TRUE(shown.AreReal());
    }
}

// As many for each text, however many there are.
TEST_F(LogicalTextReplay, DeletingToTheEndTakesFewEvents)
{
    constexpr int count = 50;
    addText(L"one\ntwo~");
    for (int i = 1; i < count; i++) {
        addText(L"~end\nanother\nbegin~");
    }
    const std::wstring before = content();
    // Each further text adds three paragraphs, the first of which joins the one before: 2 + 49 * 2
    // = 100 paragraphs, so last is 99.
    const int last = view().Count() - 1;
    const std::function<void()> edits[]
        = { [&] { view().Delete({ 1, 0 }, { last, view().Item(last)->End() }); }, [&] { view().Clean(); } };
    for (const auto& edit : edits) {
        const Testing::CAttachedUndoStack stack(page.Storage);
        edit();
        // Fewer than 40 events a text, 2000 for 50 texts. A cost that grows with the square of
        // their number, such as 50 * 50 = 2500, would go beyond that.
        EXPECT_LT(stack->EventCount(), 40 * count);
        stack->UndoAll();
        EXPECT_EQ(content(), before);
    }
}
