// How a logical text follows its page texts. Whoever edits them, what happens there comes here, and is told
// to the listeners as a change of logical paragraphs.
//
// The flags of the pieces alone say what a logical paragraph is: where two texts meet, the last paragraph of
// the first and the first one of the second are one when both flags are set. So it doesn't matter who hears
// of a change first.
//
// At a junction, one flag without the other means nothing. Pages that are loaded keep theirs: undo can bring
// the other one back. But whoever follows an edit that left one takes it back. Not so while an undo event
// replays, which brings each flag itself.
//
// A logical paragraph shows the formatting of its first piece. Before an edit makes another piece the first
// one, that takes what was shown.
#include "Text/Structure/LogicalText/OverflowedText.h"

#include <utility>

namespace {

constexpr Brv::CErrorUnit unitName(L"Text/OverflowedText", 3);

CText* pageText(IAbstractText* sender)
{
    return static_cast<CText*>(sender);
}

CTextParagraph* pageParagraph(IAbstractTextParagraph* piece)
{
    return static_cast<CTextParagraph*>(piece);
}

} // namespace

// Memory that runs out while the logical text follows doesn't stop the edit that it follows.
template<class TChange>
void COverflowedText::follow(TChange change, const CTextParagraph* leaving)
{
    try {
        change();
    } catch (Brv::CMemoryException* exception) {
        exception->Delete();
        makeParagraphsAnew(leaving);
    }
}

// The piece is about to become the first of a paragraph: it takes what is shown now.
void COverflowedText::keepFormatting(const CText* edited, const COverflowedTextParagraph* paragraph, int piece,
    bool withDropCap)
{
    CTextParagraph* const first = paragraph->Piece(0);
    CTextParagraph* const next = paragraph->Piece(piece);
    const bool looksSame = next->HasParamsOf(*first) && (withDropCap || first->GetDropCapLength() == 0);
    if (edited->IsWholeEdit() || piece == 0 || looksSame) {
        return;
    }
    const Brv::CRaisedFlag silence(isSilent);
    const CAbstractText::CWholeEdit edit(next->Owner());
    next->Owner().ChangeParagraph(next, [&] { next->CopyParamsFromImpl(first, withDropCap); });
    if (!withDropCap) {
        next->SetDropCapLength(0);
    }
}

// Brings the junction of two neighbours in line with their flags.
void COverflowedText::followJunction(const CText* edited, CTextParagraph* before, CTextParagraph* behind)
{
    COverflowedTextParagraph* const first = before != nullptr ? ParagraphOf(before) : nullptr;
    COverflowedTextParagraph* const second = behind != nullptr ? ParagraphOf(behind) : nullptr;
    if (first == nullptr || second == nullptr) {
        // One was only just inserted: the notification of that is still to come.
        return;
    }
    if (first != second && isOneParagraph(before, behind)) {
        join(first, second);
    } else if (first == second && !haveBothFlags(before, behind)) {
        split(edited, first, first->FindParagraph(behind));
    }
}

// An edit that left one flag without the other loses that, too.
void COverflowedText::closeJunction(const CText* edited, CTextParagraph* before, CTextParagraph* behind)
{
    const bool isJunction = before != nullptr && behind != nullptr && &before->Owner() != &behind->Owner();
    if (isJunction && !edited->IsWholeEdit() && !haveBothFlags(before, behind)) {
        before->SetGoesOnIn(behind, false);
    }
}

void COverflowedText::NotifyAfterParagraphOverflowingChange(IAbstractText* sender, IAbstractTextParagraph* changed)
{
    CText* const text = pageText(sender);
    CTextParagraph* const piece = pageParagraph(changed);
    const int index = text->Find(piece);
    if (ParagraphOf(piece) == nullptr) {
        // It was about to be deleted, but is still there.
        NotifyAfterParagraphInsert(sender, index);
        return;
    }
    follow([&] {
        for (const auto& [before, behind] :
            { std::pair(previousPiece(text, index), piece), std::pair(piece, nextPiece(text, index)) }) {
            // Flags that are to join two paragraphs come one after the other.
            if (before != nullptr && behind != nullptr && ParagraphOf(before) == ParagraphOf(behind)) {
                closeJunction(text, before, behind);
            }
            followJunction(text, before, behind);
        }
        followEnd(piece);
    });
}

// The end of a closed paragraph is a line break as long as the paragraph goes on behind it.
void COverflowedText::followEnd(const CTextParagraph* piece)
{
    COverflowedTextParagraph* const paragraph = ParagraphOf(piece);
    if (paragraph->IsEndUpToDate()) {
        return;
    }
    const int end = paragraph->End();
    tell(&ITextNotification::NotifyBeforeParagraphRangeReplace, paragraph, end - 1, end);
    paragraph->UpdateEnd();
    tell(&ITextNotification::NotifyAfterParagraphRangeReplace, paragraph, end - 1, end, end);
}

// Two texts can now be written in one direction.
void COverflowedText::NotifyAfterTextAttributesChanged(IAbstractText* sender)
{
    CText* const text = pageText(sender);
    if (text->Count() > 0) {
        followJunction(text, previousPiece(text, 0), text->Item(0));
        followJunction(text, text->Item(text->Count() - 1), nextPiece(text, text->Count() - 1));
    }
}

void COverflowedText::SetEndsHere(bool isEnd)
{
    endsHere = isEnd;
    if (Count() > 0) {
        followEnd(Item(Count() - 1)->Piece(0));
    }
}

void COverflowedText::NotifyAfterParagraphInsert(IAbstractText* sender, int index)
{
    CText* const text = pageText(sender);
    if (ParagraphOf(text->Item(index)) == nullptr) {
        follow([&] { followInsertion(text, index); });
    }
}

void COverflowedText::followInsertion(CText* text, int index)
{
    CTextParagraph* const piece = text->Item(index);
    CTextParagraph* const before = previousPiece(text, index);
    CTextParagraph* const behind = nextPiece(text, index);
    COverflowedTextParagraph* const previous = before != nullptr ? ParagraphOf(before) : nullptr;
    COverflowedTextParagraph* const next = behind != nullptr ? ParagraphOf(behind) : nullptr;
    const bool continuesPrevious = previous != nullptr && isOneParagraph(before, piece);
    const bool goesOnInNext = next != nullptr && isOneParagraph(piece, behind);

    const bool isInside = previous != nullptr && previous == next;
    if (isInside && goesOnInNext && !continuesPrevious) {
        split(text, previous, previous->FindParagraph(behind), piece);
        return;
    }
    if (isInside && !goesOnInNext) {
        split(text, previous, previous->FindParagraph(behind));
    }
    if (continuesPrevious) {
        insertInParagraph(previous, piece, previous->FindParagraph(before) + 1);
    } else if (goesOnInNext) {
        insertInParagraph(ParagraphOf(behind), piece, 0);
    } else {
        insertNewParagraph(piece, previous != nullptr ? Find(previous) + 1 : 0);
    }
    followJunction(text, piece, behind);
    closeJunction(text, before, piece);
    closeJunction(text, piece, behind);
}

void COverflowedText::NotifyBeforeParagraphDelete(IAbstractText* sender, int index)
{
    const CTextParagraph* const piece = pageText(sender)->Item(index);
    COverflowedTextParagraph* const paragraph = ParagraphOf(piece);
    Brv::Require(paragraph != nullptr, unitName);
    if (paragraph->PieceCount() > 1 && paragraph->Piece(0) == piece) {
        keepFormatting(pageText(sender), paragraph, 1, true);
    }
    follow([&] { removeFromParagraph(paragraph, piece); }, piece);
}

// Who breaks a paragraph gives its formatting to the new one, also where it began before this text.
void COverflowedText::NotifyBeforeParagraphInsert(IAbstractText* sender, int index)
{
    CText* const text = pageText(sender);
    const CTextParagraph* const before = index > 0 ? text->Item(index - 1) : nullptr;
    const COverflowedTextParagraph* const paragraph = before != nullptr ? ParagraphOf(before) : nullptr;
    if (paragraph != nullptr) {
        keepFormatting(text, paragraph, paragraph->FindParagraph(before), false);
    }
}

void COverflowedText::NotifyAfterParagraphDelete(IAbstractText* sender, int index)
{
    CText* const text = pageText(sender);
    CTextParagraph* const before = previousPiece(text, index);
    CTextParagraph* const behind = nextPiece(text, index - 1);
    follow([&] {
        closeJunction(text, before, behind);
        followJunction(text, before, behind);
    });
}

template<class TEvent>
void COverflowedText::tellRange(TEvent event, const CTextParagraph* piece, int from, int to)
{
    COverflowedTextParagraph* const paragraph = ParagraphOf(piece);
    Brv::Require(paragraph != nullptr, unitName);
    const int start = paragraph->PieceStart(paragraph->FindParagraph(piece));
    tell(event, paragraph, start + from, start + to);
}

void COverflowedText::NotifyBeforeParagraphRangeReplace(IAbstractText*, IAbstractTextParagraph* changed, int from, int to)
{
    tellRange(&ITextNotification::NotifyBeforeParagraphRangeReplace, pageParagraph(changed), from, to);
}

void COverflowedText::NotifyAfterParagraphRangeReplace(IAbstractText*, IAbstractTextParagraph* changed, int from, int newEnd,
    int oldEnd)
{
    COverflowedTextParagraph* const paragraph = ParagraphOf(pageParagraph(changed));
    Brv::Require(paragraph != nullptr, unitName);
    const int piece = paragraph->FindParagraph(pageParagraph(changed));
    const int start = paragraph->PieceStart(piece);
    paragraph->UpdatePiece(piece);
    tell(&ITextNotification::NotifyAfterParagraphRangeReplace, paragraph, start + from, start + newEnd, start + oldEnd);
}

void COverflowedText::NotifyBeforeParagraphRangeChange(IAbstractText*, IAbstractTextParagraph* changed, int from, int to)
{
    tellRange(&ITextNotification::NotifyBeforeParagraphRangeChange, pageParagraph(changed), from, to);
}

void COverflowedText::NotifyAfterParagraphRangeChange(IAbstractText*, IAbstractTextParagraph* changed, int from, int to)
{
    tellRange(&ITextNotification::NotifyAfterParagraphRangeChange, pageParagraph(changed), from, to);
}

void COverflowedText::NotifyAfterTextParagraphChange(IAbstractText* sender, IAbstractTextParagraph* changed)
{
    const CTextParagraph* const piece = pageParagraph(changed);
    COverflowedTextParagraph* const paragraph = ParagraphOf(piece);
    if (isSilent || paragraph == nullptr) {
        return;
    }
    ChangeParagraph(paragraph, [&] {
        if (!pageText(sender)->IsWholeEdit()) {
            paragraph->SpreadParamsOf(paragraph->FindParagraph(piece));
        }
        paragraph->RefreshSettings();
    });
}

void COverflowedText::BeforeParagraphChange(COverflowedTextParagraph* paragraph)
{
    tell(&ITextNotification::NotifyBeforeTextParagraphChange, paragraph);
}
