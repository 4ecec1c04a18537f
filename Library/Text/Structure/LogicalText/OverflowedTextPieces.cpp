// How a logical text follows its page texts. Whoever edits them, what happens there comes here, and is told
// to the listeners as a change of logical paragraphs.
//
// Two flags say whether the last paragraph of a text and the first one of the next are one: both set, they
// are; both clear, they are not; while they differ, it stays as it is. Inside a page text the flags of two
// neighbours mean nothing.
#include "Text/Structure/LogicalText/OverflowedText.h"

namespace {

constexpr const wchar_t* unitName = L"Text/OverflowedText";

bool haveSameOrientation(const CTextParagraph* a, const CTextParagraph* b)
{
    const DocumentProcessing::ITextOrientation* const first = a->GetTextOrientation();
    const DocumentProcessing::ITextOrientation* const second = b->GetTextOrientation();
    return first == second || (first != nullptr && second != nullptr && first->IsEqual(second));
}

bool goesOn(const CTextParagraph* before, const CTextParagraph* behind)
{
    return before->HasOverflowedTail() && behind->HasOverflowedHead() && haveSameOrientation(before, behind);
}

void separate(CTextParagraph* before, CTextParagraph* behind)
{
    before->SetOverflowedTail(false);
    behind->SetOverflowedHead(false);
}

bool areInOneText(const CTextParagraph* a, const CTextParagraph* b)
{
    return &a->Owner() == &b->Owner();
}

CText* pageText(IAbstractText* sender)
{
    return static_cast<CText*>(sender);
}

CTextParagraph* pageParagraph(IAbstractTextParagraph* piece)
{
    return static_cast<CTextParagraph*>(piece);
}

} // namespace

// The list of paragraphs.

void COverflowedText::insertParagraph(CTextParagraph* piece, int index)
{
    const Brv::CPtr<COverflowedTextParagraph> paragraph(new COverflowedTextParagraph(this, piece));
    paragraphsOfPieces.Set(piece, paragraph);
    paragraphs.InsertAt(paragraph, index);
    paragraph->placeInText = index;
}

void COverflowedText::removeParagraph(int index)
{
    const Brv::CPtr<COverflowedTextParagraph> paragraph(Item(index));
    for (int i = 0; i < paragraph->PieceCount(); i++) {
        // The piece may be in another paragraph already.
        if (ParagraphOf(paragraph->Piece(i)) == paragraph) {
            paragraphsOfPieces.Delete(paragraph->Piece(i));
        }
    }
    paragraphs.DeleteAt(index);
    paragraph->placeInText = -1;
    paragraph->RemoveAllPieces();
}

void COverflowedText::insertPiece(COverflowedTextParagraph* paragraph, CTextParagraph* piece, int index)
{
    const Brv::CRaisedFlag silence(isSilent);
    const Brv::CRaisedFlag ownChange(isOwnChange);
    paragraphsOfPieces.Set(piece, paragraph);
    paragraph->InsertPiece(piece, index);
}

void COverflowedText::removePiece(COverflowedTextParagraph* paragraph, int index)
{
    paragraphsOfPieces.Delete(paragraph->Piece(index));
    paragraph->RemovePiece(index);
}

bool COverflowedText::loadOnTail(CTextParagraph* piece)
{
    if (Count() == 0) {
        return false;
    }
    COverflowedTextParagraph* const last = Item(Count() - 1);
    CTextParagraph* const before = last->Piece(last->PieceCount() - 1);
    if (goesOn(before, piece)) {
        insertPiece(last, piece, last->PieceCount());
        return true;
    }
    separate(before, piece);
    return false;
}

bool COverflowedText::loadOnHead(CTextParagraph* piece)
{
    if (Count() == 0) {
        return false;
    }
    COverflowedTextParagraph* const first = Item(0);
    CTextParagraph* const behind = first->Piece(0);
    if (goesOn(piece, behind)) {
        insertPiece(first, piece, 0);
        return true;
    }
    separate(piece, behind);
    return false;
}

void COverflowedText::setOverflowedHead(CTextParagraph* piece, bool hasHead)
{
    const Brv::CRaisedFlag ownChange(isOwnChange);
    piece->SetOverflowedHead(hasHead);
}

void COverflowedText::setOverflowedTail(CTextParagraph* piece, bool hasTail)
{
    const Brv::CRaisedFlag ownChange(isOwnChange);
    piece->SetOverflowedTail(hasTail);
}

// Joining and splitting.

void COverflowedText::insertNewParagraph(CTextParagraph* piece, int index)
{
    tell(&ITextNotification::NotifyBeforeParagraphInsert, index);
    insertParagraph(piece, index);
    tell(&ITextNotification::NotifyAfterParagraphInsert, index);
}

void COverflowedText::insertInParagraph(COverflowedTextParagraph* paragraph, CTextParagraph* piece, int index)
{
    const bool isLast = index == paragraph->PieceCount();
    const int start = isLast ? paragraph->JunctionBefore(index) : paragraph->PieceStart(index);
    const int oldEnd = paragraph->PieceStart(index);
    tell(&ITextNotification::NotifyBeforeParagraphRangeReplace, paragraph, start, oldEnd);
    insertPiece(paragraph, piece, index);
    tell(&ITextNotification::NotifyAfterParagraphRangeReplace, paragraph, start, paragraph->PieceStart(index + 1), oldEnd);
}

void COverflowedText::join(COverflowedTextParagraph* first, COverflowedTextParagraph* second)
{
    const int index = Find(second);
    Brv::CObjectArray<CTextParagraph> moved;
    for (int i = 0; i < second->PieceCount(); i++) {
        moved.Add(second->Piece(i));
    }
    tell(&ITextNotification::NotifyBeforeParagraphDelete, index);
    removeParagraph(index);
    tell(&ITextNotification::NotifyAfterParagraphDelete, index);

    const int oldEnd = first->End();
    const int start = first->JunctionBefore(first->PieceCount());
    tell(&ITextNotification::NotifyBeforeParagraphOverflowingChange, first);
    tell(&ITextNotification::NotifyBeforeParagraphRangeReplace, first, start, oldEnd);
    for (const Brv::CPtr<CTextParagraph>& piece : moved) {
        insertPiece(first, piece, first->PieceCount());
    }
    tell(&ITextNotification::NotifyAfterParagraphRangeReplace, first, start, first->End(), oldEnd);
    tell(&ITextNotification::NotifyAfterParagraphOverflowingChange, first);
}

// The pieces from this one on become a paragraph of their own; if there is one to insert, it is the first.
void COverflowedText::split(COverflowedTextParagraph* paragraph, int piece, CTextParagraph* inserted)
{
    const int oldEnd = paragraph->End();
    const int start = paragraph->JunctionBefore(piece);
    Brv::CObjectArray<CTextParagraph> moved;
    if (inserted != nullptr) {
        moved.Add(inserted);
    }
    tell(&ITextNotification::NotifyBeforeParagraphRangeReplace, paragraph, start, oldEnd);
    while (paragraph->PieceCount() > piece) {
        moved.InsertAt(paragraph->Piece(paragraph->PieceCount() - 1), inserted != nullptr ? 1 : 0);
        removePiece(paragraph, paragraph->PieceCount() - 1);
    }
    tell(&ITextNotification::NotifyAfterParagraphRangeReplace, paragraph, start, paragraph->End(), oldEnd);

    const int index = Find(paragraph) + 1;
    tell(&ITextNotification::NotifyBeforeParagraphInsert, index);
    insertParagraph(moved[0], index);
    COverflowedTextParagraph* const next = Item(index);
    for (int i = 1; i < moved.Size(); i++) {
        insertPiece(next, moved[i], i);
    }
    tell(&ITextNotification::NotifyAfterParagraphInsert, index);
}

CTextParagraph* COverflowedText::previousPiece(CText* text, int index) const
{
    if (index > 0) {
        return text->Item(index - 1);
    }
    for (int i = FindText(text) - 1; i >= 0; i--) {
        if (texts[i]->Count() > 0) {
            return texts[i]->Item(texts[i]->Count() - 1);
        }
    }
    return nullptr;
}

CTextParagraph* COverflowedText::nextPiece(CText* text, int index) const
{
    if (index + 1 < text->Count()) {
        return text->Item(index + 1);
    }
    for (int i = FindText(text) + 1; i < texts.Size(); i++) {
        if (texts[i]->Count() > 0) {
            return texts[i]->Item(0);
        }
    }
    return nullptr;
}

// Brings the junction of two neighbours in line with their flags.
void COverflowedText::settle(CTextParagraph* before, CTextParagraph* behind)
{
    if (before == nullptr || behind == nullptr || areInOneText(before, behind)) {
        return;
    }
    COverflowedTextParagraph* const first = ParagraphOf(before);
    COverflowedTextParagraph* const second = ParagraphOf(behind);
    if (first == nullptr || second == nullptr) {
        // One was only just inserted: the notification of that is still to come.
        return;
    }
    if (first != second && goesOn(before, behind)) {
        join(first, second);
    } else if (first == second && !before->HasOverflowedTail() && !behind->HasOverflowedHead()) {
        split(first, first->FindParagraph(behind), nullptr);
    }
}

// What happens in the page texts.

void COverflowedText::NotifyAfterParagraphOverflowingChange(IAbstractText* sender, IAbstractTextParagraph* changed)
{
    CTextParagraph* const piece = pageParagraph(changed);
    if (isOwnChange || ParagraphOf(piece) == nullptr) {
        return;
    }
    CText* const text = pageText(sender);
    const int index = text->Find(piece);
    settle(previousPiece(text, index), piece);
    settle(piece, nextPiece(text, index));
}

void COverflowedText::NotifyAfterParagraphInsert(IAbstractText* sender, int index)
{
    CText* const text = pageText(sender);
    CTextParagraph* const piece = text->Item(index);
    CTextParagraph* const before = previousPiece(text, index);
    CTextParagraph* const behind = nextPiece(text, index);
    COverflowedTextParagraph* const previous = before != nullptr ? ParagraphOf(before) : nullptr;

    if (previous != nullptr && behind != nullptr && previous == ParagraphOf(behind)) {
        const int place = previous->FindParagraph(behind);
        if (!areInOneText(piece, behind)) {
            if (piece->HasOverflowedHead()) {
                insertInParagraph(previous, piece, place);
            } else {
                // Here the paragraph ends, and the new one goes on in the next text.
                split(previous, place, piece);
                setOverflowedTail(before, false);
            }
            return;
        }
        // What stands behind is no longer the first in its text.
        split(previous, place, nullptr);
        setOverflowedHead(behind, false);
        setOverflowedTail(before, piece->HasOverflowedHead());
    }

    // The last paragraph can go on beyond the logical text: now in the new one, unless it passed that on to it.
    const bool goesOn = before != nullptr && before->HasOverflowedTail() && !piece->HasOverflowedTail();
    if (previous != nullptr && (piece->HasOverflowedHead() || goesOn)) {
        insertInParagraph(previous, piece, previous->PieceCount());
    } else {
        insertNewParagraph(piece, previous != nullptr ? Find(previous) + 1 : 0);
    }
    settle(piece, behind);
}

void COverflowedText::NotifyBeforeParagraphDelete(IAbstractText* sender, int index)
{
    CText* const text = pageText(sender);
    CTextParagraph* const piece = text->Item(index);
    CTextParagraph* const before = previousPiece(text, index);
    CTextParagraph* const behind = nextPiece(text, index);
    COverflowedTextParagraph* const paragraph = ParagraphOf(piece);
    Brv::Require(paragraph != nullptr, unitName);

    if (paragraph->PieceCount() == 1) {
        const int place = Find(paragraph);
        tell(&ITextNotification::NotifyBeforeParagraphDelete, place);
        removeParagraph(place);
        tell(&ITextNotification::NotifyAfterParagraphDelete, place);
        settle(before, behind);
        return;
    }

    const int place = paragraph->FindParagraph(piece);
    const bool isFirst = place == 0;
    const bool isLast = place == paragraph->PieceCount() - 1;
    const int start = isLast ? paragraph->JunctionBefore(place) : paragraph->PieceStart(place);
    const int oldEnd = paragraph->PieceStart(place + 1);
    const int newEnd = paragraph->PieceStart(place);
    tell(&ITextNotification::NotifyBeforeParagraphRangeReplace, paragraph, start, oldEnd);
    removePiece(paragraph, place);
    // What the paragraph begins or ends with now goes on where the deleted piece did.
    if (isFirst && (before == nullptr || !before->HasOverflowedTail())) {
        setOverflowedHead(behind, before == nullptr && piece->HasOverflowedHead());
    }
    if (isLast && (behind == nullptr || !behind->HasOverflowedHead())) {
        setOverflowedTail(before, behind == nullptr && piece->HasOverflowedTail());
    }
    tell(&ITextNotification::NotifyAfterParagraphRangeReplace, paragraph, start, newEnd, oldEnd);
    settle(before, behind);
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

void COverflowedText::NotifyAfterTextParagraphChange(IAbstractText*, IAbstractTextParagraph* changed)
{
    CTextParagraph* const piece = pageParagraph(changed);
    COverflowedTextParagraph* const paragraph = ParagraphOf(piece);
    if (isOwnChange || paragraph == nullptr) {
        return;
    }
    if (piece->GetParagraphStyle() == nullptr) {
        // Not told, as the text is still being made; but who asks learns of it.
        paragraph->RefreshSettings();
        return;
    }
    ChangeParagraph(paragraph, [&] { paragraph->SpreadParamsOf(paragraph->FindParagraph(piece)); });
}

void COverflowedText::BeforeParagraphChange(COverflowedTextParagraph* paragraph)
{
    tell(&ITextNotification::NotifyBeforeTextParagraphChange, paragraph);
}

void COverflowedText::Check() const
{
    int index = 0;
    int piece = 0;
    int pieceCount = 0;
    for (const Brv::CPtr<CText>& text : texts) {
        for (int i = 0; i < text->Count(); i++) {
            if (piece == paragraphs[index]->PieceCount()) {
                index++;
                piece = 0;
            }
            Brv::Require(index < Count() && paragraphs[index]->Piece(piece) == text->Item(i), unitName);
            Brv::Require(ParagraphOf(text->Item(i)) == paragraphs[index], unitName);
            piece++;
            pieceCount++;
        }
    }
    Brv::Require(Count() == (pieceCount > 0 ? index + 1 : 0) && paragraphsOfPieces.Size() == pieceCount, unitName);
    Brv::Require(!isSilent && !isOwnChange, unitName);
    paragraphs.ForEach([](const COverflowedTextParagraph* paragraph) { paragraph->Check(); });
}
