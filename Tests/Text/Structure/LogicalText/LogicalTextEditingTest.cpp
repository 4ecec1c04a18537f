// Long scripts of random edits of texts that are read as one: through the logical text of a document, through
// those of its pages, and directly in the page texts, while pages come and go. All logical texts must stay what
// new ones would be, whoever hears of an edit first, and undo and redo must bring each state back.
#include "Support/EditingScript.h"
#include "Support/Texts.h"
#include "Support/UndoneEdits.h"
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

// Turns the formatting into text so that paragraphs can be compared as strings. A missing style is
// written as 0, and a style is told by the first part of its id alone.
std::wstring formattingOf(IAbstractTextParagraph& paragraph)
{
    const IParagraphStyle* const style = paragraph.GetParagraphStyle();
    const unsigned styleId = style != nullptr ? style->GetId().GetGuid().Data1 : 0;
    std::wstring formatting = L"{";
    for (const unsigned value : { styleId, static_cast<unsigned>(paragraph.ParagraphParams()->GetLeftIndent()),
             static_cast<unsigned>(paragraph.TabPositions()->Count()), static_cast<unsigned>(paragraph.GetDropCapLength()),
             paragraph.GetOverriddenFields() }) {
        formatting += std::to_wstring(value) + L' ';
    }
    return formatting + L'}';
}

// What a reader sees, with the pieces of each paragraph.
std::wstring viewOf(COverflowedText& text)
{
    std::wstring view;
    for (int i = 0; i < text.Count(); i++) {
        COverflowedTextParagraph& paragraph = *text.Item(i);
        view += std::to_wstring(paragraph.PieceCount());
        view += paragraph.HasOverflowedHead() ? L'<' : L' ';
        view += ContentOf(static_cast<const IAbstractTextParagraph&>(paragraph));
        view += paragraph.HasOverflowedTail() ? L'>' : L' ';
        // The starts of the lines are written too, so that lines kept up through edits are
        // compared with those of a text built afresh.
        for (int line = 0; line < paragraph.Lines()->Count(); line++) {
            view += std::to_wstring(paragraph.Lines()->Item(line)->GetFirstCharIndex()) + L',';
        }
        view += formattingOf(paragraph);
    }
    return view;
}

// One random script and what it edits: five page texts and three logical texts that read ranges of
// them. Edit picks a logical text, one of its paragraphs and one piece of that, leaves them in
// members, and runs a random edit on them. Check then compares the logical texts with new ones,
// while State looks at the page texts alone, which are what undo restores. The same seed gives the
// same script.
class CLogicalScript {
public:
    explicit CLogicalScript(unsigned seed);

    void Edit();
    void Check();
    std::wstring State() const;
    void AttachUndoStack(IUndoStack* stack)
    {
        // The logical texts get no stack; edits made through them are recorded by the page texts
        // they end up in.
        for (const CPtr<CText>& text : texts) {
            text->AttachUndoStack(stack);
        }
    }

private:
    // The texts [First, Last] and those who read them.
    struct CView {
        // Indexes into texts, both inclusive. turnPages has to keep them in step with what Text
        // has loaded, since Check builds the text to compare with from them.
        int First;
        int Last;
        CPtr<COverflowedText> Text;
        std::unique_ptr<Testing::CTextMirror> Mirror;
    };

    // Has to stay ahead of the two flags below: members are initialised in the order of
    // declaration, and both flags draw from it.
    std::mt19937 random;
    const bool pagesTurn = isChance(2);
    const bool hasTurnedTexts = isChance(4);
    const CPtr<CGlobalStyleStorage> styles{ new CGlobalStyleStorage };
    const CPtr<CTextStorage> page{ new CTextStorage };
    std::vector<CPtr<CText>> texts;
    // The first one is that of the document.
    std::vector<CView> views;
    // Takes much time, so only some scripts have it.
    const bool watchesFormatting;
    std::unique_ptr<Testing::CShownParagraphs> shownDocument;
    std::vector<const IParagraphStyle*> paragraphStyles;
    std::vector<CPtr<CAbstractText>> pasted;
    CCharParams params;
    // What is edited.
    COverflowedText* text = nullptr;
    COverflowedTextParagraph* paragraph = nullptr;
    CTextParagraph* piece = nullptr;

    // Gives 0 to limit - 1. The limit has to be above 0, as the remainder by 0 is undefined.
    int below(int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); }
    bool isChance(int oneIn) { return below(oneIn) == 0; }
    CPtr<COverflowedText> makeView(int first, int last);
    bool hasLooseFlags(const CView& view) const;
    void watchFormatting();

    // Five characters to choose from, the last a line break; the terminating zero at index 5 is
    // out of reach.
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
    void insertPiece() { piece->Owner().InsertEmptyParagraph(below(piece->Owner().Count() + 1)); }
    void setFlags();

    void format() { setFormatting(*paragraph); }
    void formatPiece() { setFormatting(*piece); }
    void setFormatting(IAbstractTextParagraph& formatted);
    void copyFormatting() { paragraph->CopyParamsFrom(text->Item(below(text->Count()))); }

    // Pages come and go at both ends of the document's text.
    void turnPages();
};

CLogicalScript::CLogicalScript(unsigned seed) :
    random(seed),
    watchesFormatting(seed % 5 == 0)
{
    page->Init(1, styles);
    for (const wchar_t* const content : { L"one\ntwo", L"three", L"four\nfive\nsix", L"seven\n", L"eight\x2028nine\nten\n" }) {
        texts.emplace_back(new CText(page, nullptr));
        Testing::Type(*texts.back(), content, &params);
    }
    // The document goes on.
    texts.back()->Item(texts.back()->Count() - 1)->SetOverflowedTail(true);
    for (int i = 0; i < 3; i++) {
        paragraphStyles.push_back(styles->CreateParagraphStyle());
    }
    for (const CPtr<CText>& pageText : texts) {
        for (int i = 0; i < pageText->Count(); i++) {
            pageText->Item(i)->SetParagraphStyle(paragraphStyles[0]);
        }
    }
    if (hasTurnedTexts) {
        // About a third of the texts are turned, so neighbours can differ, and setFlags does not
        // join those.
        const CPtr<DocumentProcessing::ITextOrientation> turned = texts[0]->GetTextOrientation()->CreateCopy();
        turned->SetKind(1);
        for (const CPtr<CText>& pageText : texts) {
            if (isChance(3)) {
                pageText->SetTextOrientation(turned);
            }
        }
    }
    // The first view reads all five texts and the others split them into 0 to 2 and 3 to 4, so at
    // the start every text has two readers.
    for (const auto& [first, last] : { std::pair(0, 4), std::pair(0, 2), std::pair(3, 4) }) {
        views.push_back({ first, last, nullptr, nullptr });
    }
    // Who comes first hears first.
    const bool isDocumentFirst = isChance(2);
    for (std::size_t i = 0; i < views.size(); i++) {
        CView& view = views[isDocumentFirst ? i : views.size() - 1 - i];
        view.Text = makeView(view.First, view.Last);
        view.Mirror = std::make_unique<Testing::CTextMirror>(*view.Text);
    }
    watchFormatting();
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

void CLogicalScript::watchFormatting()
{
    if (watchesFormatting) {
        shownDocument = std::make_unique<Testing::CShownParagraphs>(*views[0].Text);
    }
}

void CLogicalScript::Edit()
{
    using TEdit = void (CLogicalScript::*)();
    // An edit that is listed more often is drawn more often: type has 3 of the 30 entries, so one
    // draw in ten types.
    static constexpr TEdit edits[] = { &CLogicalScript::type, &CLogicalScript::type, &CLogicalScript::type,
        &CLogicalScript::breakParagraph, &CLogicalScript::deleteRange, &CLogicalScript::deleteRange,
        &CLogicalScript::deleteParagraph, &CLogicalScript::deleteAcross, &CLogicalScript::replace, &CLogicalScript::redact,
        &CLogicalScript::merge, &CLogicalScript::merge, &CLogicalScript::split, &CLogicalScript::insertParagraph,
        &CLogicalScript::paste, &CLogicalScript::typeInPiece, &CLogicalScript::typeInPiece, &CLogicalScript::breakPiece,
        &CLogicalScript::deleteInPiece, &CLogicalScript::deletePiece, &CLogicalScript::mergePieces,
        &CLogicalScript::insertPiece, &CLogicalScript::setFlags, &CLogicalScript::setFlags, &CLogicalScript::format,
        &CLogicalScript::format, &CLogicalScript::formatPiece, &CLogicalScript::copyFormatting, &CLogicalScript::turnPages,
        &CLogicalScript::turnPages };
    // Chosen anew for each edit, as the one before may have removed the paragraph or piece.
    text = views[below(static_cast<int>(views.size()))].Text;
    paragraph = text->Item(below(text->Count()));
    piece = paragraph->Piece(below(paragraph->PieceCount()));
    constexpr int mostParagraphs = 12;
    // Above 12 paragraphs a deletion takes the place of the random edit, which keeps the text, and
    // the time to compare it, small.
    if (views[0].Text->Count() > mostParagraphs) {
        deleteParagraph();
    } else {
        (this->*edits[below(std::size(edits))])();
    }
}

void CLogicalScript::Check()
{
    for (const CView& view : views) {
        view.Text->Check();
        // What was edited while its neighbour was away can be left with one flag, and undo brings that back: a new
        // text would take it for a mistake.
        if (!hasLooseFlags(view)) {
            ASSERT_EQ(viewOf(*view.Text), viewOf(*makeView(view.First, view.Last))) << view.First;
        } else {
            // Flags may disagree just in scripts that turn pages; setFlags itself sets both alike.
            ASSERT_TRUE(pagesTurn);
        }
        // The mirror follows the text by its notifications, so a missing or wrong one shows here.
        ASSERT_EQ(view.Mirror->Content(), ContentOf(static_cast<const IAbstractText&>(*view.Text))) << view.First;
    }
    ASSERT_TRUE(shownDocument == nullptr || shownDocument->AreReal());
}

bool CLogicalScript::hasLooseFlags(const CView& view) const
{
    // Starts at the second text, since pairs are compared: the last paragraph of one text and the
    // first of the next. Flags at the outer edges of the view don't count, as no neighbour is
    // loaded there.
    for (int i = view.First + 1; i <= view.Last; i++) {
        const CTextParagraph* const before = texts[i - 1]->Item(texts[i - 1]->Count() - 1);
        if (before->HasOverflowedTail() != texts[i]->Item(0)->HasOverflowedHead()) {
            return true;
        }
    }
    return false;
}

std::wstring CLogicalScript::State() const
{
    // Built from the page texts, not the views, so the loading and unloading in turnPages, which
    // undo does not take back, leaves it unchanged.
    std::wstring state;
    for (const CPtr<CText>& pageText : texts) {
        for (int i = 0; i < pageText->Count(); i++) {
            CTextParagraph& paragraph = *pageText->Item(i);
            state += paragraph.HasOverflowedHead() ? L"<" : L" ";
            state += ContentOf(static_cast<const IAbstractTextParagraph&>(paragraph));
            state += paragraph.HasOverflowedTail() ? L">" : L" ";
            state += formattingOf(static_cast<IAbstractTextParagraph&>(paragraph));
        }
        state += L'|';
    }
    return state;
}

void CLogicalScript::deleteRange()
{
    const int from = below(paragraph->End() + 1);
    const int left = paragraph->End() - from;
    // One time in three all that is left goes, otherwise 0 to 5 positions.
    paragraph->Delete(from, isChance(3) ? left : below(std::min(left, 5) + 1));
}

void CLogicalScript::deleteAcross()
{
    const int first = text->Find(paragraph);
    const int last = std::min(first + below(3), text->Count() - 1);
    const int from = below(paragraph->End() + 1);
    const int to = below(text->Item(last)->End() + 1);
    // Within one paragraph the end must not lie before the start: from 4 and to 1 become the empty
    // range from 4 to 4.
    text->Delete({ first, from }, { last, first == last ? std::max(from, to) : to });
}

void CLogicalScript::replace()
{
    // The line break between two pieces is none of their characters.
    const int position = below(paragraph->Length() + 1);
    // The test against the length comes first, because position may equal it and there is no
    // character there.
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
    // Both parts have to get something: a line that starts at 0 or at the end would leave one of
    // them empty.
    if (line > 0 && start > 0 && start < paragraph->End()) {
        paragraph->SplitParagraphByLine(line);
    }
}

void CLogicalScript::deleteInPiece()
{
    const int from = below(piece->End() + 1);
    piece->Delete(from, below(piece->End() - from + 1));
}

// As who finds that two texts belong together, or don't.
void CLogicalScript::setFlags()
{
    // From 1 to 4, so that there is a text before it.
    const int index = 1 + below(static_cast<int>(texts.size()) - 1);
    CTextParagraph* const before = texts[index - 1]->Item(texts[index - 1]->Count() - 1);
    CTextParagraph* const behind = texts[index]->Item(0);
    const bool isOne = isChance(2) && before->HasOrientationOf(*behind);
    // Both sides get the same value, since one flag without the other is the state that
    // hasLooseFlags reports.
    before->SetOverflowedTail(isOne);
    behind->SetOverflowedHead(isOne);
}

void CLogicalScript::setFormatting(IAbstractTextParagraph& formatted)
{
    switch (below(4)) {
        case 0:
            formatted.SetParagraphStyle(paragraphStyles[below(3)]);
            break;
        case 1:
            formatted.ParagraphParams()->SetLeftIndent(below(3));
            break;
        case 2:
            // Adds up to three tab positions and then removes the first, so the list stays short
            // and both ways are tried.
            if (formatted.TabPositions()->Count() < 3) {
                formatted.TabPositions()->Add({ 0, 0, below(100) });
            } else {
                formatted.TabPositions()->DeleteAt(0);
            }
            break;
        default:
            formatted.SetDropCapLength(below(3));
    }
}

void CLogicalScript::turnPages()
{
    if (!pagesTurn) {
        return;
    }
    CView& view = views[0];
    // Nobody is told.
    view.Mirror = nullptr;
    // The watchers hold what the text was, so they go before it changes and new ones are made at
    // the end.
    shownDocument = nullptr;
    const int last = static_cast<int>(texts.size()) - 1;
    if (isChance(2)) {
        // At most view.Last, so at least one text stays loaded. From [0, 4], a first of 3 unloads
        // three texts; from [2, 4], a first of 0 loads text 1 and then text 0, nearest first, as
        // each is put at the head.
        const int first = below(view.Last + 1);
        while (view.First > first) {
            view.Text->LoadTextOnHead(texts[--view.First]);
        }
        if (view.First < first) {
            view.Text->UnloadTextOnHead(first - view.First);
            view.First = first;
        }
    } else {
        // Lies between view.First and the last text, so here too one text stays.
        const int end = view.First + below(last - view.First + 1);
        while (view.Last < end) {
            view.Text->LoadTextOnTail(texts[++view.Last]);
        }
        if (view.Last > end) {
            view.Text->UnloadTextOnTail(view.Last - end);
            view.Last = end;
        }
    }
    view.Mirror = std::make_unique<Testing::CTextMirror>(*view.Text);
    watchFormatting();
}

} // namespace

TEST(LogicalTextEditing, LogicalTextsStayWhatNewOnesWouldBe)
{
    // Stops at the first seed that fails; the trace names it, and the same seed repeats the
    // script.
    for (unsigned seed = 1; seed <= 200 && !HasFailure(); seed++) {
        SCOPED_TRACE(seed);
        CLogicalScript script(seed);
        const CPtr<Testing::CUndoStack> stack(new Testing::CUndoStack);
        script.AttachUndoStack(stack);
        Testing::ExpectEveryStateBack(*stack, 100, [&] { script.Edit(); }, [&] { return script.State(); },
            [&] { script.Check(); });
        // The stack is destroyed before the script, so the texts have to let go of it first.
        script.AttachUndoStack(nullptr);
        stack->Clear();
    }
}
