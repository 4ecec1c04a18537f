// What a logical text consists of: its list of paragraphs with their pieces, and joining and splitting them.
#include "Text/Structure/LogicalText/OverflowedText.h"

namespace {

// Groups the paragraphs of several consecutive texts into logical paragraphs and keeps that
// grouping up to date. Each piece is recorded twice, in the list of its paragraph and in
// paragraphsOfPieces, and the two must always agree. The small functions that insert or remove
// keep both in step without telling anyone; those for joining and splitting put notifications
// around them. makeParagraphsAnew builds the whole list again from the texts, and Check compares
// the list with them.
constexpr Brv::CErrorUnit unitName(L"Text/OverflowedText", 1);

} // namespace

// Neighbours in the same text never count as one paragraph, whatever their flags say. Between
// texts both sides have to agree.
bool COverflowedText::haveBothFlags(const CTextParagraph* before, const CTextParagraph* behind)
{
    return &before->Owner() != &behind->Owner() && before->HasOverflowedTail() && behind->HasOverflowedHead();
}

// The flags alone are not enough: pieces of different orientation stay separate paragraphs.
bool COverflowedText::isOneParagraph(const CTextParagraph* before, const CTextParagraph* behind)
{
    return haveBothFlags(before, behind) && before->HasOrientationOf(*behind);
}

// The list of paragraphs.

void COverflowedText::insertParagraph(CTextParagraph* piece, int index)
{
    const Brv::CPtr<COverflowedTextParagraph> paragraph(new COverflowedTextParagraph(this, piece));
    paragraphs.InsertAt(paragraph, index);
    paragraph->placeInText = index;
    paragraphsOfPieces.Set(piece, paragraph);
}

void COverflowedText::removeParagraph(int index)
{
    // Held here because the list lets go of it below, while its pieces are still needed.
    const Brv::CPtr<COverflowedTextParagraph> paragraph(Item(index));
    for (int i = 0; i < paragraph->PieceCount(); i++) {
        // The piece may be in another paragraph already.
        if (ParagraphOf(paragraph->Piece(i)) == paragraph) {
            paragraphsOfPieces.Delete(paragraph->Piece(i));
        }
    }
    paragraphs.DeleteAt(index);
    // The value -1 marks a paragraph that is not in the list. Someone may still hold it, so it is
    // also emptied.
    paragraph->placeInText = -1;
    paragraph->RemoveAllPieces();
}

void COverflowedText::insertPiece(COverflowedTextParagraph* paragraph, CTextParagraph* piece, int index)
{
    paragraphsOfPieces.Set(piece, paragraph);
    paragraph->InsertPiece(piece, index);
}

// The map entry goes first, since after the removal the index no longer leads to this piece.
void COverflowedText::removePiece(COverflowedTextParagraph* paragraph, int index)
{
    paragraphsOfPieces.Delete(paragraph->Piece(index));
    paragraph->RemovePiece(index);
}

// Puts a piece in front of the first paragraph if that one goes on from it. On false nothing was
// changed and the piece is in no paragraph yet. No notification is sent.
bool COverflowedText::loadOnHead(CTextParagraph* piece)
{
    if (Count() == 0) {
        return false;
    }
    COverflowedTextParagraph* const first = Item(0);
    if (isOneParagraph(piece, first->Piece(0))) {
        insertPiece(first, piece, 0);
        return true;
    }
    return false;
}

// Joining and splitting.

void COverflowedText::insertNewParagraph(CTextParagraph* piece, int index)
{
    tell(&ITextNotification::NotifyBeforeParagraphInsert, index);
    insertParagraph(piece, index);
    tell(&ITextNotification::NotifyAfterParagraphInsert, index);
}

// Reports a pure insertion, so the old end is the place where the piece goes in. With pieces at 0
// to 5 and 5 to 9, a piece of 3 characters at index 1 gives start 5, old end 5 and new end 8.
// Behind the last piece the range starts at the junction with it.
void COverflowedText::insertInParagraph(COverflowedTextParagraph* paragraph, CTextParagraph* piece, int index)
{
    const bool isLast = index == paragraph->PieceCount();
    const int start = isLast ? paragraph->JunctionBefore(index) : paragraph->PieceStart(index);
    const int oldEnd = paragraph->PieceStart(index);
    replacePieces(paragraph, index, start, oldEnd, [&] {
        insertPiece(paragraph, piece, index);
        return paragraph->PieceStart(index + 1);
    });
}

// `change` gives the new end of the range. A paragraph that gets another first piece can look different.
template<class TChange>
void COverflowedText::replacePieces(COverflowedTextParagraph* paragraph, int place, int start, int oldEnd, TChange change)
{
    if (place == 0) {
        tell(&ITextNotification::NotifyBeforeTextParagraphChange, paragraph);
    }
    tell(&ITextNotification::NotifyBeforeParagraphRangeReplace, paragraph, start, oldEnd);
    // The new end is known only when the pieces have changed, so the callback has to return it.
    const int newEnd = change();
    tell(&ITextNotification::NotifyAfterParagraphRangeReplace, paragraph, start, newEnd, oldEnd);
    if (place == 0) {
        tell(&ITextNotification::NotifyAfterTextParagraphChange, paragraph);
    }
}

void COverflowedText::deleteParagraph(int index)
{
    tell(&ITextNotification::NotifyBeforeParagraphDelete, index);
    removeParagraph(index);
    tell(&ITextNotification::NotifyAfterParagraphDelete, index);
}

// Moves the pieces of one paragraph into the other, with the removal of the emptied paragraph
// reported first. The pieces are collected beforehand because that removal clears its list.
void COverflowedText::join(COverflowedTextParagraph* first, COverflowedTextParagraph* second)
{
    // Whoever holds a paragraph keeps it when nothing but an empty one comes before it.
    const bool isFirstKept = first->End() > 0;
    COverflowedTextParagraph* const kept = isFirstKept ? first : second;
    COverflowedTextParagraph* const joined = isFirstKept ? second : first;
    Brv::CObjectArray<CTextParagraph> moved;
    for (int i = 0; i < joined->PieceCount(); i++) {
        moved.Add(joined->Piece(i));
    }
    deleteParagraph(Find(joined));

    // An empty first paragraph gives its pieces to the front of the second, so the order of the
    // texts is kept. Otherwise they are appended: with 2 pieces kept and 2 moved, they get the
    // indexes 2 and 3.
    const int place = isFirstKept ? kept->PieceCount() : 0;
    const int oldEnd = kept->PieceStart(place);
    const int start = kept->JunctionBefore(place);
    tell(&ITextNotification::NotifyBeforeParagraphOverflowingChange, kept);
    replacePieces(kept, place, start, oldEnd, [&] {
        for (int i = 0; i < moved.Size(); i++) {
            insertPiece(kept, moved[i], place + i);
        }
        return kept->PieceStart(place + moved.Size());
    });
    tell(&ITextNotification::NotifyAfterParagraphOverflowingChange, kept);
}

// A paragraph cannot stay without pieces, so removing its only one deletes it.
void COverflowedText::removeFromParagraph(COverflowedTextParagraph* paragraph, const CTextParagraph* piece)
{
    if (paragraph->PieceCount() == 1) {
        deleteParagraph(Find(paragraph));
        return;
    }
    const int place = paragraph->FindParagraph(piece);
    const bool isLast = place == paragraph->PieceCount() - 1;
    // All three positions are taken before the removal. With pieces at 0 to 5, 5 to 9 and 9 to 12,
    // removing the middle one gives start 5, old end 9 and new end 5.
    const int start = isLast ? paragraph->JunctionBefore(place) : paragraph->PieceStart(place);
    const int oldEnd = paragraph->PieceStart(place + 1);
    const int newEnd = paragraph->PieceStart(place);
    replacePieces(paragraph, place, start, oldEnd, [&] {
        removePiece(paragraph, place);
        return newEnd;
    });
}

// The pieces from this one on become a paragraph of their own, which begins with the head, if there is one.
void COverflowedText::split(const CText* edited, COverflowedTextParagraph* paragraph, int piece, CTextParagraph* head)
{
    Brv::CObjectArray<CTextParagraph> moved;
    if (head != nullptr) {
        moved.Add(head);
    } else {
        keepFormatting(edited, paragraph, piece, false);
    }
    // The old end and the junction have to be read while the pieces are still there.
    const int oldEnd = paragraph->End();
    const int start = paragraph->JunctionBefore(piece);
    for (int i = piece; i < paragraph->PieceCount(); i++) {
        moved.Add(paragraph->Piece(i));
    }
    tell(&ITextNotification::NotifyBeforeParagraphRangeReplace, paragraph, start, oldEnd);
    // Removing from the back keeps the indexes of the remaining pieces valid. Until the new
    // paragraph is made below, the moved pieces belong to none.
    while (paragraph->PieceCount() > piece) {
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

// The piece directly before this one in the order of the texts, or null at the very beginning.
// Texts without paragraphs are passed over.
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

// The same in the other direction, with null behind the last piece.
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

// Appends a piece, so pieces have to come in the order of the texts. Going on in the last
// paragraph takes precedence over reuse. A paragraph is reused once: if its pieces A and B now
// begin two paragraphs, A keeps the old one and B gets a new one.
void COverflowedText::addPiece(CTextParagraph* piece, COverflowedTextParagraph* reused)
{
    COverflowedTextParagraph* const last = Count() > 0 ? Item(Count() - 1) : nullptr;
    if (last != nullptr && isOneParagraph(last->Piece(last->PieceCount() - 1), piece)) {
        insertPiece(last, piece, last->PieceCount());
    } else if (reused != nullptr && reused->placeInText == -1) {
        paragraphs.InsertAt(reused, Count());
        reused->placeInText = Count() - 1;
        reused->KeepPiece(piece);
        paragraphsOfPieces.Set(piece, reused);
    } else {
        insertParagraph(piece, Count());
    }
}

// A paragraph stays the same one for who holds it as long as one of its pieces begins one.
void COverflowedText::makeParagraphsAnew(const CTextParagraph* leaving)
{
    // This list keeps the old paragraphs alive when the current one is cleared.
    Brv::CObjectArray<COverflowedTextParagraph> old;
    Brv::CMap<const CTextParagraph*, COverflowedTextParagraph*> oldOfPieces;
    paragraphs.ForEach([&](COverflowedTextParagraph* paragraph) {
        old.Add(paragraph);
        for (int i = 0; i < paragraph->PieceCount(); i++) {
            oldOfPieces.Set(paragraph->Piece(i), paragraph);
        }
    });
    paragraphs.DeleteAll();
    paragraphsOfPieces.DeleteAll();
    for (const Brv::CPtr<COverflowedTextParagraph>& paragraph : old) {
        // From here on -1 means not used again yet, which addPiece and the last loop rely on.
        paragraph->placeInText = -1;
    }

    for (const Brv::CPtr<CText>& text : texts) {
        for (int i = 0; i < text->Count(); i++) {
            // The leaving piece is still in its text but is treated as if it were gone.
            if (text->Item(i) != leaving) {
                COverflowedTextParagraph* reused = nullptr;
                // For a piece that was in no paragraph the pointer stays null, and addPiece makes
                // a new one if needed.
                oldOfPieces.Lookup(text->Item(i), reused);
                addPiece(text->Item(i), reused);
            }
        }
    }
    for (const Brv::CPtr<COverflowedTextParagraph>& paragraph : old) {
        if (paragraph->placeInText == -1) {
            // Paragraphs without a new use must not go on naming pieces that belong to others now.
            paragraph->RemoveAllPieces();
        }
    }
}

// Walks through the texts and the list of paragraphs side by side, so that each piece has to be
// found at its place in both.
void COverflowedText::Check() const
{
    int index = 0;
    int piece = 0;
    int pieceCount = 0;
    const CTextParagraph* previous = nullptr;
    for (const Brv::CPtr<CText>& text : texts) {
        for (int i = 0; i < text->Count(); i++) {
            if (piece == paragraphs[index]->PieceCount()) {
                index++;
                piece = 0;
            }
            Brv::Require(index < Count() && paragraphs[index]->Piece(piece) == text->Item(i), unitName);
            Brv::Require(ParagraphOf(text->Item(i)) == paragraphs[index], unitName);
            // A piece that begins a paragraph must not be one that the piece before it goes on in.
            Brv::Require(previous == nullptr || piece > 0 || !isOneParagraph(previous, text->Item(i)), unitName);
            previous = text->Item(i);
            piece++;
            pieceCount++;
        }
    }
    // With 3 pieces in 2 paragraphs the index ends at 1, so the list must have 2 entries and the
    // map 3.
    Brv::Require(Count() == (pieceCount > 0 ? index + 1 : 0) && paragraphsOfPieces.Size() == pieceCount, unitName);
    Brv::Require(!isSilent, unitName);
    paragraphs.ForEach([](const COverflowedTextParagraph* paragraph) { paragraph->Check(); });
}
