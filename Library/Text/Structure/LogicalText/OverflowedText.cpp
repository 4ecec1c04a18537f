// What a logical text consists of, and its edits. OverflowedTextBlocks.cpp takes page texts up and lets them go,
// OverflowedTextFollowing.cpp follows what happens in them.
#include "Text/Structure/LogicalText/OverflowedText.h"

namespace {

constexpr const wchar_t* unitName = L"Text/OverflowedText";

// As a default argument, the line is that of the caller, so the error points to the failed use and
// not to this helper.
template<class T>
T* required(T* object, int line = __builtin_LINE())
{
    Brv::Require(object != nullptr, unitName, line);
    return object;
}

} // namespace

COverflowedText::COverflowedText(IStyleStorage* styleStorage, int priority) :
    styleStorage(required(styleStorage)),
    priority(priority)
{
}

// The page texts are counted objects that can live longer than this one. They must not go on
// notifying it.
COverflowedText::~COverflowedText()
{
    for (const Brv::CPtr<CText>& text : texts) {
        text->Unadvise(this);
    }
}

COverflowedTextParagraph* COverflowedText::Item(int index)
{
    Brv::Require(index >= 0 && index < Count(), unitName);
    COverflowedTextParagraph* const paragraph = paragraphs[index];
    // Remembered so that a later Find can start its search here.
    paragraph->placeInText = index;
    return paragraph;
}

// A paragraph of another implementation is an internal error, not a -1.
int COverflowedText::Find(const ITextParagraph* paragraph) const
{
    return Find(required(dynamic_cast<const COverflowedTextParagraph*>(paragraph)));
}

int COverflowedText::Find(const IAbstractTextParagraph* paragraph) const
{
    return Find(required(dynamic_cast<const COverflowedTextParagraph*>(paragraph)));
}

// Gives -1 for a paragraph of another text or one without a place. Otherwise the search starts
// from the remembered place, and the result is remembered in turn, although the method is const.
int COverflowedText::Find(const COverflowedTextParagraph* paragraph) const
{
    if (required(paragraph)->text.Find() != this || paragraph->placeInText == -1) {
        return -1;
    }
    return paragraph->placeInText = paragraphs.Find(paragraph, paragraph->placeInText);
}

COverflowedTextParagraph* COverflowedText::ParagraphOf(const CTextParagraph* piece) const
{
    const int position = paragraphsOfPieces.GetFirstPosition(piece);
    return position != Brv::NotFound ? paragraphsOfPieces.GetValue(position) : nullptr;
}

// Just the first page text can continue something from outside. In a later one, an overflowed head
// belongs to the page text before it, which is part of this logical text.
bool COverflowedText::BeganBefore(const CTextParagraph* piece) const
{
    return piece->HasOverflowedHead() && !beginsHere && &piece->Owner() == texts[0];
}

bool COverflowedText::GoesOnBehind(const CTextParagraph* piece) const
{
    return piece->HasOverflowedTail() && !endsHere && &piece->Owner() == texts.Last();
}

int COverflowedText::FindParagraph(const CTextParagraph* piece) const
{
    const COverflowedTextParagraph* const paragraph = ParagraphOf(piece);
    return paragraph != nullptr ? Find(paragraph) : -1;
}

int COverflowedText::FindParagraphWithBookmark(const Brv::CUnicodeString& name) const
{
    for (const Brv::CPtr<CText>& text : texts) {
        if (const CTextParagraph* const piece = text->FindBookmark(name)) {
            return FindParagraph(piece);
        }
    }
    return -1;
}

// Page texts without paragraphs are skipped. The paragraph found may begin on an earlier page,
// since the piece is traced to the whole paragraph.
int COverflowedText::FindFirstParagraphOnPage(unsigned pageId) const
{
    for (const Brv::CPtr<CText>& text : texts) {
        if (text->GetPageId() == pageId && text->Count() > 0) {
            return FindParagraph(text->Item(0));
        }
    }
    return -1;
}

bool COverflowedText::FindPosition(const CPageElementId& id, const CTextPos& position, CTextPos& found) const
{
    for (const Brv::CPtr<CText>& text : texts) {
        if (text->GetPageElementId() != id) {
            continue;
        }
        if (position.Paragraph < 0 || position.Paragraph >= text->Count()) {
            return false;
        }
        const CTextParagraph* const piece = text->Item(position.Paragraph);
        // End() itself is accepted, as the place behind the last character.
        if (position.Position < 0 || position.Position > piece->End()) {
            return false;
        }
        const COverflowedTextParagraph* const paragraph = required(ParagraphOf(piece));
        // The start of the piece within its paragraph is added: position 3 in a second piece that
        // starts at 10 becomes 13.
        found = { Find(paragraph), paragraph->PieceStart(paragraph->FindParagraph(piece)) + position.Position };
        return true;
    }
    return false;
}

// The page texts.

int COverflowedText::FindText(const CText* text) const
{
    int index = texts.Size() - 1;
    while (index >= 0 && texts[index] != text) {
        index--;
    }
    return index;
}

bool COverflowedText::HasOverflowedHead() const
{
    Brv::Require(!texts.IsEmpty(), unitName);
    return texts[0]->HasOverflowedHead();
}

bool COverflowedText::HasOverflowedTail() const
{
    Brv::Require(!texts.IsEmpty(), unitName);
    return texts.Last()->HasOverflowedTail();
}

// The first page text answers for all of them, as the setter gives all the same orientation.
const DocumentProcessing::ITextOrientation* COverflowedText::GetTextOrientation() const
{
    Brv::Require(!texts.IsEmpty(), unitName);
    return texts[0]->GetTextOrientation();
}

TTextRole COverflowedText::GetTextRole() const
{
    Brv::Require(!texts.IsEmpty(), unitName);
    return texts[0]->GetTextRole();
}

void COverflowedText::SetTextOrientation(const DocumentProcessing::ITextOrientation* orientation)
{
    // Told once around the loop, so that listeners hear of one change and not of one for each page
    // text.
    tell(&ITextNotification::NotifyBeforeTextAttributesChanged);
    for (const Brv::CPtr<CText>& text : texts) {
        text->SetTextOrientation(orientation);
    }
    tell(&ITextNotification::NotifyAfterTextAttributesChanged);
}

void COverflowedText::SetTextRole(TTextRole role)
{
    tell(&ITextNotification::NotifyBeforeTextAttributesChanged);
    for (const Brv::CPtr<CText>& text : texts) {
        text->SetTextRole(role);
    }
    tell(&ITextNotification::NotifyAfterTextAttributesChanged);
}

// Not available for a logical text as a whole, and neither is the column number: calling either is
// an internal error.
void COverflowedText::SetModifiedByUser(bool)
{
    Brv::InternalError(unitName);
}

void COverflowedText::SetColumnNum(int)
{
    Brv::InternalError(unitName);
}

// Edits.

COverflowedTextParagraph* COverflowedText::InsertEmptyParagraph(int index)
{
    Brv::Require(index >= 0 && index <= Count() && !texts.IsEmpty(), unitName);
    if (Count() == 0) {
        return ParagraphOf(texts[0]->InsertEmptyParagraph(0));
    }
    // The new paragraph goes into the page text of its neighbour: for index 3, right behind the
    // last piece of paragraph 2; for index 0, in front of the first piece of paragraph 0.
    const COverflowedTextParagraph* const neighbour = Item(std::max(index - 1, 0));
    const CTextParagraph* const piece = neighbour->Piece(index > 0 ? neighbour->PieceCount() - 1 : 0);
    return ParagraphOf(piece->Owner().InsertEmptyParagraph(piece->Owner().Find(piece) + (index > 0 ? 1 : 0)));
}

void COverflowedText::Clean()
{
    // Of three paragraphs, 1 and 0 go first, then the remaining one, now at 0. DeleteParagraph
    // puts an empty one with its style in its place.
    if (Count() > 0) {
        deleteParagraphs(0, Count() - 1);
        DeleteParagraph(0);
    }
}

// Without the last one. The paragraph behind them takes what their page texts keep. Who deletes that one too does so
// last: else it would take the same again and again.
void COverflowedText::deleteParagraphs(int from, int to)
{
    // Backwards, so that the indexes still to come stay valid: from 1 to 4 deletes 3, 2 and 1.
    for (int i = to - 1; i >= from; i--) {
        DeleteParagraph(i);
    }
}

// A page text always keeps a paragraph: where the deleted one was alone, an empty one takes its place and
// joins a neighbour.
void COverflowedText::DeleteParagraph(int index)
{
    // Counted, because the paragraph leaves the list below while its pieces are still being asked
    // for.
    const Brv::CPtr<COverflowedTextParagraph> paragraph(Item(index));
    if (Count() == 1) {
        COverflowedTextParagraph* const next = InsertEmptyParagraph(1);
        next->Piece(0)->SetParagraphStyleWhithoutUndo(paragraph->GetParagraphStyle());
    }
    const COverflowedTextParagraph* const previous = paragraph->Prev();
    // Settled while the paragraph still stands between its neighbours. The next one is preferred
    // to the previous.
    const bool joinsNext = paragraph->CanJoinNext();
    if (!joinsNext && (previous == nullptr || !previous->CanJoinNext())) {
        // Written in another direction than both, it can only be emptied.
        for (int i = paragraph->PieceCount() - 1; i >= 0; i--) {
            CText& text = paragraph->Piece(i)->Owner();
            text.DeleteParagraph(text.Find(paragraph->Piece(i)));
        }
        return;
    }
    tell(&ITextNotification::NotifyBeforeParagraphDelete, index);
    {
        // The flag is raised just while the pieces are exchanged; the block ends before the
        // closing notification.
        const Brv::CRaisedFlag silence(isSilent);
        Brv::CObjectArray<CTextParagraph> emptyPieces;
        // From the last piece to the first, since deleted pieces drop out of the paragraph. The
        // empty ones are thus collected in the order that joinEmptyPieces expects.
        for (int i = paragraph->PieceCount() - 1; i >= 0; i--) {
            const Brv::CPtr<CTextParagraph> piece(paragraph->Piece(i));
            CText& text = piece->Owner();
            // Asked before the deletion: afterwards a text that had one paragraph and a text that
            // had two both count 1.
            const bool isAlone = text.Count() == 1;
            text.DeleteParagraph(text.Find(piece));
            if (isAlone) {
                // What the paragraph had beyond this text is none of its new one's.
                text.Item(0)->SetOverflowedHead(false);
                text.Item(0)->SetOverflowedTail(false);
                emptyPieces.Add(text.Item(0));
            }
        }
        joinEmptyPieces(emptyPieces, joinsNext);
    }
    tell(&ITextNotification::NotifyAfterParagraphDelete, index);
}

// From the last to the first. They join the next paragraph, or else the one before.
void COverflowedText::joinEmptyPieces(const Brv::CObjectArray<CTextParagraph>& emptyPieces, bool joinsNext)
{
    if (emptyPieces.IsEmpty()) {
        return;
    }
    if (joinsNext) {
        // The first in the array lies in the last page text, so the chain is built from the
        // following paragraph towards the front.
        CTextParagraph* behind = nextPiece(&emptyPieces[0]->Owner(), 0);
        for (const Brv::CPtr<CTextParagraph>& piece : emptyPieces) {
            piece->CopyParamsFrom(behind);
            // A drop cap belongs to the first piece of a paragraph. The piece in front has just
            // copied its length, so this one gives it up.
            behind->SetDropCapLength(0);
            piece->SetGoesOnIn(behind, true);
            behind = piece;
        }
        return;
    }
    CTextParagraph* before = previousPiece(&emptyPieces.Last()->Owner(), 0);
    // Here the chain grows towards the back, so the array is walked from its end, which is the
    // foremost page text.
    for (int i = emptyPieces.Size() - 1; i >= 0; i--) {
        CTextParagraph* const piece = emptyPieces[i];
        piece->CopyParamsFrom(before);
        piece->SetDropCapLength(0);
        if (before->IsClosed()) {
            // The end moves along: a line break would take its place.
            const int length = before->Length();
            // Copied before it is deleted from the old place. In the next round this piece is the
            // closed one, so the end travels on to the last piece.
            piece->InsertTextFromRealParagraph(0, before, length, 1);
            before->Owner().ReplaceRange(before, length, length, length + 1, [&] { before->DeleteImpl(length, 1); });
        }
        before->SetGoesOnIn(piece, true);
        before = piece;
    }
}

void COverflowedText::Delete(const CTextPos& from, const CTextPos& to)
{
    CTextPos end = to;
    const int last = Count() - 1;
    // The check for paragraphs comes first, as HasOverflowedTail is an error without page texts. A
    // deletion from the default position that reaches the end of the text spares the last
    // paragraph's end: with Length() 7 and End() 8 in paragraph 2, a target of 2, 8 becomes 2, 7.
    if (last >= 0 && !HasOverflowedTail() && from == CTextPos()) {
        const bool endsBefore = to.Paragraph < last || (to.Paragraph == last && to.Position < Item(last)->End());
        end = endsBefore ? to : CTextPos{ last, Item(last)->Length() };
    }
    // A target behind the last paragraph is cut back to its end. In an empty text the paragraph
    // becomes -1, and the next check returns.
    if (end.Paragraph > last) {
        end = { last, last >= 0 ? Item(last)->End() : 0 };
    }
    if (from.Paragraph > end.Paragraph) {
        return;
    }
    if (from.Paragraph == end.Paragraph) {
        Item(from.Paragraph)->Delete(from.Position, end.Position - from.Position);
        return;
    }
    // From paragraph 2 to 5, paragraphs 4 and 3 go, and the old 5 moves to 3. There it loses its
    // beginning, and last the first paragraph loses its remainder up to and including its end.
    deleteParagraphs(from.Paragraph + 1, end.Paragraph);
    Item(from.Paragraph + 1)->Delete(0, end.Position);
    COverflowedTextParagraph* const first = Item(from.Paragraph);
    first->CompleteEnd();
    first->Delete(from.Position, first->End() - from.Position);
}

Brv::CPtr<IAbstractText> COverflowedText::GetRange(const CTextPos& from, const CTextPos& to) const
{
    // Unlike in Delete, paragraphs out of range are an error and are not cut back.
    Brv::Require(from.Paragraph >= 0 && from.Paragraph <= to.Paragraph && to.Paragraph < Count(), unitName);
    const Brv::CPtr<CAbstractText> range(new CAbstractText);
    for (int i = from.Paragraph; i <= to.Paragraph; i++) {
        range->InsertEmptyParagraph(range->Count());
        range->Paragraph(range->Count() - 1)->CopyAbstractParagraph(paragraphs[i]);
    }
    CAbstractTextParagraph* const last = range->Paragraph(range->Count() - 1);
    // The back is cut before the front, as both may be the same paragraph: for 2 to 5, removing
    // the front first would shift position 5. This way the three characters from 2 to 4 remain.
    last->Delete(to.Position, last->End() - to.Position);
    range->Paragraph(0)->Delete(0, from.Position);
    return range;
}
