// Long scripts of random edits of texts that are read as one: through the logical text of a document, through
// those of its pages, and directly in the page texts. All logical texts must stay what new ones would be.
#include "Support/Texts.h"
#include "Support/UndoStack.h"
#include "Text/Content/TextStorage.h"
#include "Text/Formatting/GlobalStyleStorage.h"
#include "Text/Structure/LogicalText/OverflowedText.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <iterator>
#include <random>

using Brv::CPtr;
using Testing::ContentOf;

namespace {

// What a reader sees, with the pieces of each paragraph.
std::wstring viewOf(COverflowedText& text)
{
    // Gives each paragraph as its number of pieces, its content between two flag marks, and where
    // its lines begin. The paragraph abcd, a line break and ef in three pieces starts with 3 and
    // ends with 0,5, so that two readings with the same characters but other joins still differ.
    std::wstring view;
    for (int i = 0; i < text.Count(); i++) {
        COverflowedTextParagraph& paragraph = *text.Item(i);
        view += std::to_wstring(paragraph.PieceCount());
        view += paragraph.HasOverflowedHead() ? L'<' : L' ';
        view += ContentOf(static_cast<const IAbstractTextParagraph&>(paragraph));
        view += paragraph.HasOverflowedTail() ? L'>' : L' ';
        for (int line = 0; line < paragraph.Lines()->Count(); line++) {
            view += std::to_wstring(paragraph.Lines()->Item(line)->GetFirstCharIndex()) + L',';
        }
    }
    return view;
}

// Draws random edits from a seed. Edit changes the texts through a view or directly, Check
// compares the views with new ones and with their mirrors, and State writes down the page texts
// for comparing after undo and redo.
class CLogicalScript {
public:
    explicit CLogicalScript(unsigned seed);

    void Edit();
    void Check();
    std::wstring State() const;
    void AttachUndoStack(IUndoStack* stack)
    {
        for (const CPtr<CText>& text : texts) {
            text->AttachUndoStack(stack);
        }
    }

private:
    // The texts [First, Last] and those who read them.
    struct CView {
        int First;
        int Last;
        CPtr<COverflowedText> Text;
        // Declared behind Text, so it is destroyed before the text it listens to.
        std::unique_ptr<Testing::CTextMirror> Mirror;
    };

    std::mt19937 random;
    const CPtr<CGlobalStyleStorage> styles{ new CGlobalStyleStorage };
    const CPtr<CTextStorage> page{ new CTextStorage };
    std::vector<CPtr<CText>> texts;
    std::vector<CView> views;
    std::vector<CPtr<CAbstractText>> pasted;
    CCharParams params;
    // What is edited.
    COverflowedText* text = nullptr;
    // text, paragraph and piece are chosen anew by each Edit and hold no reference, so they
    // mustn't be used after it: the edit may have removed what they point to.
    COverflowedTextParagraph* paragraph = nullptr;
    CTextParagraph* piece = nullptr;

    // From 0 to limit - 1. The limit must be above 0, so callers that pass a length add 1, which
    // also lets the position behind the last character be drawn.
    int below(int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); }
    bool isChance(int oneIn) { return below(oneIn) == 0; }
    CPtr<COverflowedText> makeView(int first, int last);

    // The literal has five characters, the last a line break, so below(5) never reaches the
    // terminating zero.
    void type() { paragraph->Insert(below(paragraph->Length() + 1), L"abc \x2028"[below(5)], &params); }
    void breakParagraph() { paragraph->InsertParagraphBreak(below(paragraph->Length() + 1), &params); }
    void deleteRange();
    void deleteParagraph() { text->Delete({ text->Find(paragraph), 0 }, { text->Find(paragraph), paragraph->End() }); }
    void deleteAcross();
    void replace();
    void redact();
    void merge() { paragraph->MergeParagraphWithNext(); }
    void split();
    void insertParagraph() { text->InsertEmptyParagraph(below(text->Count() + 1)); }
    void paste() { paragraph->InsertText(below(paragraph->Length() + 1), pasted[below(static_cast<int>(pasted.size()))]); }

    void typeInPiece() { piece->Insert(below(piece->Length() + 1), L"xyz \x2028"[below(5)], &params); }
    void breakPiece() { piece->InsertParagraphBreak(below(piece->Length() + 1), &params); }
    void deleteInPiece();
    void deletePiece() { piece->Owner().DeleteParagraph(piece->Owner().Find(piece)); }
    void mergePieces() { piece->MergeParagraphWithNext(); }
    void insertPiece();
    void setFlags();
};

CLogicalScript::CLogicalScript(unsigned seed) :
    random(seed)
{
    page->Init(1, styles);
    for (const wchar_t* const content : { L"one\ntwo", L"three", L"four\nfive\nsix", L"seven\n", L"eight\x2028nine\nten\n" }) {
        texts.emplace_back(new CText(page, nullptr));
        Testing::Type(*texts.back(), content, &params);
    }
    // The views overlap: the first covers the texts of both others, so an edit through one must
    // also show in another. It must stay first, since Edit counts paragraphs in views[0].
    for (const auto& [first, last] : { std::pair(0, 4), std::pair(0, 2), std::pair(3, 4) }) {
        views.push_back({ first, last, makeView(first, last), nullptr });
        views.back().Mirror = std::make_unique<Testing::CTextMirror>(*views.back().Text);
    }
    for (const wchar_t* const content : { L"p", L"q\n", L"r\ns", L"t\nu\nv\n" }) {
        pasted.push_back(Testing::MakeText(content, styles));
    }
}

CPtr<COverflowedText> CLogicalScript::makeView(int first, int last)
{
    const CPtr<COverflowedText> view(new COverflowedText(styles));
    for (int i = first; i <= last; i++) {
        view->LoadTextOnTail(texts[i]);
    }
    return view;
}

void CLogicalScript::Edit()
{
    using TEdit = void (CLogicalScript::*)();
    // Repeated entries raise the odds: type stands for 3 of the 24, so an eighth of the draws.
    static constexpr TEdit edits[] = { &CLogicalScript::type, &CLogicalScript::type, &CLogicalScript::type,
        &CLogicalScript::breakParagraph, &CLogicalScript::deleteRange, &CLogicalScript::deleteRange,
        &CLogicalScript::deleteParagraph, &CLogicalScript::deleteAcross, &CLogicalScript::replace, &CLogicalScript::redact,
        &CLogicalScript::merge, &CLogicalScript::merge, &CLogicalScript::split, &CLogicalScript::insertParagraph,
        &CLogicalScript::paste, &CLogicalScript::typeInPiece, &CLogicalScript::typeInPiece, &CLogicalScript::breakPiece,
        &CLogicalScript::deleteInPiece, &CLogicalScript::deletePiece, &CLogicalScript::mergePieces,
        &CLogicalScript::insertPiece, &CLogicalScript::setFlags, &CLogicalScript::setFlags };
    text = views[below(static_cast<int>(views.size()))].Text;
    paragraph = text->Item(below(text->Count()));
    piece = paragraph->Piece(below(paragraph->PieceCount()));
    constexpr int mostParagraphs = 12;
    // Above 12 paragraphs in the full view the step is a deletion, which keeps the texts short
    // over long scripts.
    if (views[0].Text->Count() > mostParagraphs) {
        deleteParagraph();
    } else {
        (this->*edits[below(std::size(edits))])();
    }
}

void CLogicalScript::Check()
{
    // Both flags at a border between texts must agree, whichever text or view was edited.
    for (std::size_t i = 1; i < texts.size(); i++) {
        const CTextParagraph* const before = texts[i - 1]->Item(texts[i - 1]->Count() - 1);
        ASSERT_EQ(before->HasOverflowedTail(), texts[i]->Item(0)->HasOverflowedHead()) << "before text " << i;
    }
    for (const CView& view : views) {
        view.Text->Check();
        ASSERT_EQ(viewOf(*view.Text), viewOf(*makeView(view.First, view.Last))) << view.First;
        ASSERT_EQ(view.Mirror->Content(), ContentOf(static_cast<const IAbstractText&>(*view.Text))) << view.First;
    }
}

std::wstring CLogicalScript::State() const
{
    std::wstring state;
    for (const CPtr<CText>& text : texts) {
        for (int i = 0; i < text->Count(); i++) {
            const CTextParagraph& paragraph = *text->Item(i);
            state += paragraph.HasOverflowedHead() ? L"<" : L" ";
            state += ContentOf(static_cast<const IAbstractTextParagraph&>(paragraph));
            state += paragraph.HasOverflowedTail() ? L">" : L" ";
        }
        // Marks the end of a text, so characters that move to another block change the state even
        // where a logical text reads the same.
        state += L'|';
    }
    return state;
}

void CLogicalScript::deleteRange()
{
    const int from = below(paragraph->End() + 1);
    const int left = paragraph->End() - from;
    // One time in three the rest is deleted, otherwise up to 5 characters. With nothing left, both
    // give 0.
    paragraph->Delete(from, isChance(3) ? left : below(std::min(left, 5) + 1));
}

void CLogicalScript::deleteAcross()
{
    const int first = text->Find(paragraph);
    const int last = std::min(first + below(3), text->Count() - 1);
    const int from = below(paragraph->End() + 1);
    const int to = below(text->Item(last)->End() + 1);
    // Within one paragraph the end mustn't come before the start: from 4 and to 2 give an empty
    // range at 4.
    text->Delete({ first, from }, { last, first == last ? std::max(from, to) : to });
}

void CLogicalScript::replace()
{
    // The line break between two pieces is none of their characters.
    const int position = below(paragraph->Length() + 1);
    // The position may equal Length(), where Text() has no character, so the bounds are tested
    // first.
    if (position < paragraph->Length() && paragraph->Text()[position] != SpecialSymbols::LineBreak) {
        paragraph->ReplaceSymbol(position, L"de\x2028"[below(3)]);
    }
}

void CLogicalScript::redact()
{
    const int from = below(paragraph->End() + 1);
    paragraph->MakeRedaction(from, below(std::min(paragraph->End() - from, 3) + 1));
}

void CLogicalScript::split()
{
    const int line = below(paragraph->Lines()->Count());
    const int start = paragraph->Lines()->Item(line)->GetFirstCharIndex();
    if (line > 0 && start > 0 && start < paragraph->End()) {
        paragraph->SplitParagraphByLine(line);
    }
}

void CLogicalScript::deleteInPiece()
{
    const int from = below(piece->End() + 1);
    piece->Delete(from, below(piece->End() - from + 1));
}

// One that comes directly behind a paragraph that goes on is taken for what it goes on with.
void CLogicalScript::insertPiece()
{
    CText& owner = piece->Owner();
    const int index = below(owner.Count() + 1);
    if (index == 0 || !owner.Item(index - 1)->HasOverflowedTail()) {
        owner.InsertEmptyParagraph(index);
    }
}

// As who finds that two texts belong together, or don't.
void CLogicalScript::setFlags()
{
    const int index = 1 + below(static_cast<int>(texts.size()) - 1);
    const bool isOne = isChance(2);
    // Both sides of the border get the same value, as Check demands.
    texts[index - 1]->Item(texts[index - 1]->Count() - 1)->SetOverflowedTail(isOne);
    texts[index]->Item(0)->SetOverflowedHead(isOne);
}

} // namespace

TEST(LogicalTextEditing, LogicalTextsStayWhatNewOnesWouldBe)
{
    for (unsigned seed = 1; seed <= 3; seed++) {
        SCOPED_TRACE(seed);
        CLogicalScript script(seed);
        const CPtr<Testing::CUndoStack> stack(new Testing::CUndoStack);
        // Attached after the constructor has typed the texts, so that typing can't be undone and
        // states[0] is the beginning.
        script.AttachUndoStack(stack);
        // One for each number of steps that can be undone.
        std::vector<std::wstring> states{ script.State() };
        const auto check = [&](const char* action) {
            // The number of steps that can be undone is the index of the expected state, for
            // edits, undos and redos alike.
            const std::size_t steps = stack->UndoSteps().size();
            SCOPED_TRACE(action + (" " + std::to_string(steps)));
            // A failed ASSERT leaves just the function it is in, so the calls are wrapped to stop
            // the test as well.
            ASSERT_NO_FATAL_FAILURE(script.Check());
            ASSERT_EQ(script.State(), states[steps]);
        };
        for (int i = 0; i < 1500; i++) {
            const std::size_t steps = stack->UndoSteps().size();
            stack->BeginGroup();
            script.Edit();
            stack->EndGroup();
            if (stack->UndoSteps().size() > steps) {
                // Drops the states that were undone and can't be reached by redoing any more. With
                // 3 steps left, the first 4 states stay and the new one becomes states[4].
                states.resize(steps + 1);
                states.push_back(script.State());
            }
            ASSERT_NO_FATAL_FAILURE(check("edited to"));
            // After each fifth edit one step is taken back, so later edits also begin from an
            // undone state.
            if (i % 5 == 4 && stack->CanUndo()) {
                stack->Undo();
                ASSERT_NO_FATAL_FAILURE(check("undone to"));
            }
        }
        while (stack->CanUndo()) {
            stack->Undo();
            ASSERT_NO_FATAL_FAILURE(check("undone to"));
        }
        while (stack->CanRedo()) {
            stack->Redo();
            ASSERT_NO_FATAL_FAILURE(check("redone to"));
        }
        // stack is declared after script and destroyed before it, so the texts let go of it here.
        script.AttachUndoStack(nullptr);
        stack->Clear();
    }
}
