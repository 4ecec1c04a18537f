/*
 * Edits a text that has an undo stack attached and checks what undo and redo bring back: the
 * content, the formatting, the very paragraph objects and the notifications that readers of the
 * text receive. Several tests first let the stack merge events and bracket their edits in a group,
 * which is undone as one step though it may hold several events. The last ones let events outlive
 * their text or build them directly with arguments they must refuse.
 */
#include "Text/Model/TextUndoEvents.h"

#include "Support/Expect.h"
#include "Support/Texts.h"
#include "Support/UndoStack.h"
#include "Text/Formatting/GlobalStyleStorage.h"

#include <gmock/gmock.h>

namespace {

using Testing::ContentOf;
using Testing::MakeText;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr const wchar_t* unitName = L"Text/TextUndoEvents";

const CCharParams plain;

// A text with an undo stack attached.
struct CUndoableText {
    // Declared before Stack, which is built from it and so has to be destroyed first.
    const Brv::CPtr<CAbstractText> Text;
    const Testing::CAttachedUndoStack Stack{ Text };

    explicit CUndoableText(const Brv::CPtr<CAbstractText>& text) : Text(text) {}
    explicit CUndoableText(const std::wstring& content) : CUndoableText(MakeText(content)) {}

    CAbstractTextParagraph* operator[](int index) const { return Text->Paragraph(index); }
};

TEST(TextUndoEvents, TypingIsUndoneAndRedone)
{
    const CUndoableText text(L"ab\n");
    text[0]->Insert(1, L'x', &plain);
    EXPECT_EQ(text.Stack->EventCount(), 1);
    Testing::CTextMirror mirror(*text.Text);
    text.Stack->Undo();
    EXPECT_EQ(ContentOf(*text.Text), L"ab\n");
    // The mirror came after the typing, so its log holds the undo alone: taking back one character
    // at 1 replaces [1, 2) by the empty [1, 1).
    EXPECT_THAT(mirror.TakeLog(), ElementsAre("before replace 0 [1, 2)", "after replace 0 [1, 1) was [1, 2)"));
    text.Stack->Redo();
    EXPECT_EQ(ContentOf(*text.Text), L"axb\n");
}

TEST(TextUndoEvents, SameParagraphReturns)
{
    const CUndoableText text(L"a\nb\n");
    const Brv::CPtr<CAbstractTextParagraph> deleted(text[1]);
    text.Text->DeleteParagraph(1);
    text.Stack->Undo();
    // Addresses are compared: undo has to put back the same object, not an equal one.
    EXPECT_EQ(text[1], deleted.Ptr());
}

TEST(TextUndoEvents, FirstParagraphLeavesAnEmptyOne)
{
    CUndoableText text(L"ab\n");
    const Brv::CPtr<CAbstractTextParagraph> old(text[0]);
    text.Text->DeleteParagraph(0);
    text.Stack->UndoAll();
    EXPECT_EQ(text.Text->Count(), 1);
    EXPECT_EQ(text[0], old.Ptr());

    CUndoableText newText(Brv::CPtr<CAbstractText>(new CAbstractText));
    newText.Text->InsertEmptyParagraph(0)->Insert(0, L'a', &plain);
    newText.Stack->UndoAll();
    // Undoing the insertion of the first paragraph leaves one empty paragraph, not a text with
    // none.
    EXPECT_EQ(newText.Text->Count(), 1);
    EXPECT_EQ(ContentOf(*newText.Text), L"");
}

TEST(TextUndoEvents, DeletionsAtOnePlaceMerge)
{
    struct CCase {
        int Position;
        int Count;
        bool Merges;
    };
    // The first deletion takes "bc" and leaves "adef". Taking "d" at the same place joins its
    // event; taking "de", or the "a" before it, makes a second event.
    for (const CCase& c : { CCase{ 1, 1, true }, CCase{ 1, 2, false }, CCase{ 0, 1, false } }) {
        CUndoableText text(L"abcdef\n");
        text.Stack->MergeEvents(0);
        text.Stack->BeginGroup();
        text[0]->Delete(1, 2);
        text[0]->Delete(c.Position, c.Count);
        text.Stack->EndGroup();
        EXPECT_EQ(text.Stack->EventCount(), c.Merges ? 1 : 2);
        text.Stack->UndoAll();
        EXPECT_EQ(ContentOf(*text.Text), L"abcdef\n");
        text.Text->Check();
    }
}

TEST(TextUndoEvents, RemovedEndStaysBehindItsCharacters)
{
    CUndoableText text(L"ab\ncd\nefg\n");
    const std::string state = Testing::StateOf(*text.Text);
    text.Stack->MergeEvents(0);
    text.Stack->BeginGroup();
    text[0]->Delete(1, 1);
    // Position 1 is the paragraph's end by now, so this joins "a" with "cd". Undo has to put "b"
    // back in front of that end.
    text[0]->Delete(1, 1);
    text.Stack->EndGroup();
    text[1]->Delete(0, 1);
    EXPECT_EQ(ContentOf(*text.Text), L"acd\nfg\n");
    text.Stack->UndoAll();
    EXPECT_EQ(Testing::StateOf(*text.Text), state);
}

// Far more than the events keep in one place.
TEST(TextUndoEvents, ManyRemovedCharactersReturn)
{
    for (const bool merges : { false, true }) {
        CUndoableText text(L"ab\n");
        if (merges) {
            text.Stack->MergeEvents(0);
        }
        CCharParams params;
        for (int i = 0; i < 2500; i++) {
            // A new language every 7 characters makes many runs of formatting for undo to restore,
            // beside 50 line breaks.
            params.SetLanguage(static_cast<unsigned short>(i / 7));
            text[0]->Insert(1 + i, i % 50 == 0 ? SpecialSymbols::LineBreak : static_cast<wchar_t>(L'a' + i % 26), &params);
        }
        const std::string typed = Testing::StateOf(*text.Text);
        text.Stack->BeginGroup();
        for (int i = 0; i < 2400; i++) {
            text[0]->Delete(10, 1);
        }
        text.Stack->EndGroup();
        text.Stack->Undo();
        EXPECT_TRUE(Testing::StateOf(*text.Text) == typed);
        text.Stack->UndoAll();
        EXPECT_EQ(ContentOf(*text.Text), L"ab\n");
        while (text.Stack->CanRedo()) {
            text.Stack->Redo();
        }
        // The 2 first characters and 2500 typed ones, less 2400.
        EXPECT_EQ(text[0]->Length(), 102);
        text.Stack->Undo();
        EXPECT_TRUE(Testing::StateOf(*text.Text) == typed);
        text.Text->Check();
    }
}

TEST(TextUndoEvents, LinksAndFieldsMergeInWritingOrder)
{
    for (const int isAllowed : { 0, 1 }) {
        CUndoableText text(L"abcdef\n");
        CHyperlink link;
        link.SetTarget(L"a");
        text[0]->SetHyperlink(1, 1, &link);
        const std::string state = Testing::StateOf(*text.Text);
        text.Stack->MergeEvents(isAllowed);
        text.Stack->BeginGroup();
        text[0]->SetHyperlink(0, 3, nullptr);
        text[0]->SetHyperlink(3, 2, &link);
        text[0]->SetTextField(0, 3, TF_HYPERLINK, L"b");
        text[0]->SetTextField(3, 2, TF_HYPERLINK, L"c");
        text.Stack->EndGroup();
        // With 1 the two link events become one and the two field events another; with 0 all four
        // stay. The ranges [0, 3) and [3, 5) touch, and the first one covers the link that undo
        // has to restore at 1.
        EXPECT_EQ(text.Stack->UndoSteps().back().size(), isAllowed != 0 ? 2u : 4u);
        text.Stack->Undo();
        EXPECT_EQ(Testing::StateOf(*text.Text), state);
    }
}

TEST(TextUndoEvents, ParameterChangesMergeIntoTheFirst)
{
    CUndoableText text(L"ab\n");
    text.Stack->MergeEvents(1);
    text.Stack->BeginGroup();
    text[0]->ParagraphParams()->SetLeftIndent(1);
    text[0]->ParagraphParams()->SetLeftIndent(2);
    text.Stack->EndGroup();
    EXPECT_EQ(text.Stack->EventCount(), 1);
    text.Stack->Undo();
    // The merged event keeps the parameters from before the first change, so undo goes to 0 and
    // not to 1.
    EXPECT_EQ(text[0]->ParagraphParams()->GetLeftIndent(), 0);
    EXPECT_EQ(text[0]->GetOverriddenFields(), 0u);
}

TEST(TextUndoEvents, NothingIsRecordedWhenNothingChanges)
{
    CUndoableText text(L"ab\n");
    text[0]->CopyParamsFrom(text[0]);
    // The temporary text lives until the end of the statement, long enough for its paragraph to be
    // read.
    text[0]->CopyParamsFrom(MakeText(L"x")->Item(0));
    text[0]->SetOverriddenFields(0);
    text[0]->ReplaceSymbol(0, L'a');
    text[0]->Delete(1, 0);
    EXPECT_EQ(text.Stack->EventCount(), 0);
}

TEST(TextUndoEvents, MergedParagraphsComeApartAgain)
{
    CUndoableText text(L"ab\ncd\n");
    const std::string state = Testing::StateOf(*text.Text);
    const Testing::CTextMirror mirror(*text.Text);
    // What a page text does to merge a paragraph with the next one.
    text.Stack->BeginGroup();
    // The calls from here to the notification after them replace the paragraph's end, [2, 3), by a
    // line break, "cd" and its end, [2, 6). The second paragraph is deleted last, as it is the
    // source of the insertion.
    text.Text->SendNotifyBeforeParagraphRangeReplace(text[0], 2, 3);
    text[0]->ReplaceParagraphBreakToLineBreak();
    text[0]->InsertTextFromRealParagraphImpl(3, text[1], 0, 3);
    text.Text->SendNotifyAfterParagraphRangeReplace(text[0], 2, 6, 3);
    text.Text->DeleteParagraph(1);
    text.Stack->EndGroup();
    EXPECT_EQ(ContentOf(*text.Text), L"ab\x2028" L"cd\n");
    const std::string merged = Testing::StateOf(*text.Text);
    text.Stack->Undo();
    EXPECT_EQ(Testing::StateOf(*text.Text), state);
    EXPECT_EQ(mirror.Content(), L"ab\ncd\n");
    text.Stack->Redo();
    EXPECT_EQ(Testing::StateOf(*text.Text), merged);
    EXPECT_EQ(mirror.Content(), L"ab\x2028" L"cd\n");
}

TEST(TextUndoEvents, DeletedStylesComeBackWithTheParameters)
{
    const Brv::CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    IParagraphStyle* const style = storage->CreateParagraphStyle();
    // Copied now, because the pointer is not to be used once the storage has deleted its styles.
    const CParagraphStyleId id = style->GetId();
    CUndoableText text(MakeText(L"ab\n", storage));
    text[0]->SetParagraphStyle(style);
    text[0]->ParagraphParams()->SetLeftIndent(1);
    // The name is set after the paragraph took the style, so undo has to bring the style back as
    // it was when removed, not when assigned.
    style->SetName(L"heading");
    text[0]->SetParagraphStyle(nullptr);
    storage->DeleteAllStyles();
    text.Stack->Undo();
    ASSERT_NE(text[0]->GetParagraphStyle(), nullptr);
    EXPECT_EQ(text[0]->GetParagraphStyle()->GetId(), id);
    EXPECT_EQ(text[0]->GetParagraphStyle()->GetName(), L"heading");
}

TEST(TextUndoEvents, CharactersOfALostStyleComeBackWithoutOne)
{
    const Brv::CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    CCharParams params;
    params.SetFontStyle(storage->CreateParagraphStyle()->BaseFont());
    // Typed before the stack is attached, which leaves SetCharParams as the one step to undo.
    const Brv::CPtr<CAbstractText> made(new CAbstractText(storage));
    Testing::Type(*made, L"ab\n", &params);
    CUndoableText text(made);
    params.SetFontStyle(nullptr);
    text[0]->SetCharParams(0, 3, &params, CPF_FontStyle, 0, false);
    storage->DeleteAllStyles();
    text.Stack->Undo();
    text[0]->GetCharParams(0, &params);
    EXPECT_EQ(params.GetFontStyle(), nullptr);
}

TEST(TextUndoEvents, WithoutTheTextUndoIsRefused)
{
    const Brv::CPtr<Testing::CUndoStack> stack(new Testing::CUndoStack);
    {
        const Brv::CPtr<CAbstractText> text = MakeText(L"ab\n");
        text->AttachUndoStack(stack);
        text->Item(0)->Insert(0, L'x', &plain);
        // The stack outlives the text and still holds the typing event, whose undo then has no
        // text to work on.
        text->AttachUndoStack(nullptr);
    }
    EXPECT_INTERNAL_ERROR_IN(stack->Undo(), L"Text/AbstractTextParagraph");
}

TEST(TextUndoEvents, AreRefusedWithoutAnythingToChange)
{
    const Brv::CPtr<CAbstractText> text = MakeText(L"ab");
    CAbstractTextParagraph* const paragraph = text->Paragraph(0);
    CAbstractTextParagraph* const none = nullptr;
    EXPECT_INTERNAL_ERROR_IN(CAbstractTextInsertParagraphUndoEvent(nullptr, 0), unitName);
    EXPECT_INTERNAL_ERROR_IN(CAbstractTextDeleteParagraphUndoEvent(nullptr, 0), unitName);
    EXPECT_INTERNAL_ERROR_IN(CAbstractParagraphInsertUndoEvent(none, 0, 1), unitName);
    EXPECT_INTERNAL_ERROR_IN(CAbstractParagraphInsertUndoEvent(paragraph, 0, -1), unitName);
    EXPECT_INTERNAL_ERROR_IN(CAbstractParagraphDeleteUndoEvent(paragraph, 0, 0), unitName);
    // Position 2 is the length of "ab", so there is no character to replace.
    EXPECT_INTERNAL_ERROR_IN(CAbstractParagraphReplaceUndoEvent(paragraph, 2), unitName);
    // Braces, as a type followed by one name in parentheses can be read as the declaration of a
    // variable called none.
    EXPECT_INTERNAL_ERROR_IN(CAbstractParagraphChangeParamsUndoEvent{ none }, unitName);
    EXPECT_INTERNAL_ERROR_IN(CAbstractParagraphChangeCharParamsUndoEvent(paragraph, 0, 0), unitName);
    EXPECT_INTERNAL_ERROR_IN(CAbstractParagraphChangeHyperlinkUndoEvent(paragraph, 0, 0), unitName);
    EXPECT_INTERNAL_ERROR_IN(CAbstractParagraphChangeTextFieldsUndoEvent(none, 0, 1), unitName);
}

} // namespace
