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

constexpr Brv::CErrorUnit unitName(L"Text/OverflowedText", 1);

bool areInOneText(const CTextParagraph* a, const CTextParagraph* b)
{
    return &a->Owner() == &b->Owner();
}

bool haveBothFlags(const CTextParagraph* before, const CTextParagraph* behind)
{
    return !areInOneText(before, behind) && before->HasOverflowedTail() && behind->HasOverflowedHead();
}

// Turning a text later doesn't cut what is one.
bool isOneParagraph(const CTextParagraph* before, const CTextParagraph* behind)
{
    return haveBothFlags(before, behind) && before->HasOrientationOf(*behind);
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
    paragraphs.InsertAt(paragraph, index);
    paragraph->placeInText = index;
    paragraphsOfPieces.Set(piece, paragraph);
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
    if (isOneParagraph(last->Piece(last->PieceCount() - 1), piece)) {
        insertPiece(last, piece, last->PieceCount());
        return true;
    }
    // What went on beyond the text ends here.
    last->UpdateEnd();
    return false;
}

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
    const int newEnd = change();
    tell(&ITextNotification::NotifyAfterParagraphRangeReplace, paragraph, start, newEnd, oldEnd);
    if (place == 0) {
        tell(&ITextNotification::NotifyAfterTextParagraphChange, paragraph);
    }
}

// The piece is about to become the first of a paragraph: it takes what is shown now.
void COverflowedText::keepFormatting(const CText* edited, const COverflowedTextParagraph* paragraph, int piece,
    bool withDropCap)
{
    CTextParagraph* const next = paragraph->Piece(piece);
    if (edited->IsWholeEdit() || piece == 0) {
        return;
    }
    const Brv::CRaisedFlag silence(isSilent);
    const CAbstractText::CWholeEdit edit(next->Owner());
    next->Owner().ChangeParagraph(next, [&] { next->CopyParamsFromImpl(paragraph->Piece(0), withDropCap); });
    if (!withDropCap) {
        next->SetDropCapLength(0);
    }
}

void COverflowedText::deleteParagraph(int index)
{
    tell(&ITextNotification::NotifyBeforeParagraphDelete, index);
    removeParagraph(index);
    tell(&ITextNotification::NotifyAfterParagraphDelete, index);
}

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

// The pieces from this one on become a paragraph of their own, which begins with the head, if there is one.
void COverflowedText::split(const CText* edited, COverflowedTextParagraph* paragraph, int piece, CTextParagraph* head)
{
    Brv::CObjectArray<CTextParagraph> moved;
    if (head != nullptr) {
        moved.Add(head);
    } else {
        keepFormatting(edited, paragraph, piece, false);
    }
    const int oldEnd = paragraph->End();
    const int start = paragraph->JunctionBefore(piece);
    for (int i = piece; i < paragraph->PieceCount(); i++) {
        moved.Add(paragraph->Piece(i));
    }
    tell(&ITextNotification::NotifyBeforeParagraphRangeReplace, paragraph, start, oldEnd);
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

// Of all pieces but the one that is about to leave its text. A paragraph stays the same one for who holds it as
// long as one of its pieces begins one.
void COverflowedText::makeParagraphsAnew(const CTextParagraph* leaving)
{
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
        paragraph->placeInText = -1;
    }

    CTextParagraph* previous = nullptr;
    for (const Brv::CPtr<CText>& text : texts) {
        for (int i = 0; i < text->Count(); i++) {
            CTextParagraph* const piece = text->Item(i);
            if (piece == leaving) {
                continue;
            }
            if (previous != nullptr && isOneParagraph(previous, piece)) {
                COverflowedTextParagraph* const last = Item(Count() - 1);
                insertPiece(last, piece, last->PieceCount());
            } else if (COverflowedTextParagraph* kept = nullptr;
                       oldOfPieces.Lookup(piece, kept) && kept->placeInText == -1) {
                paragraphs.InsertAt(kept, Count());
                kept->placeInText = Count() - 1;
                kept->KeepPiece(piece);
                paragraphsOfPieces.Set(piece, kept);
            } else {
                insertParagraph(piece, Count());
            }
            previous = piece;
        }
    }
    for (const Brv::CPtr<COverflowedTextParagraph>& paragraph : old) {
        if (paragraph->placeInText == -1) {
            paragraph->RemoveAllPieces();
        }
    }
}

// What happens in the page texts.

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
    const bool isJunction = before != nullptr && behind != nullptr && !areInOneText(before, behind);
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
    follow([&] { followDeletion(paragraph, piece); }, piece);
}

void COverflowedText::followDeletion(COverflowedTextParagraph* paragraph, const CTextParagraph* piece)
{
    if (paragraph->PieceCount() == 1) {
        deleteParagraph(Find(paragraph));
        return;
    }
    const int place = paragraph->FindParagraph(piece);
    const bool isLast = place == paragraph->PieceCount() - 1;
    const int start = isLast ? paragraph->JunctionBefore(place) : paragraph->PieceStart(place);
    const int oldEnd = paragraph->PieceStart(place + 1);
    const int newEnd = paragraph->PieceStart(place);
    replacePieces(paragraph, place, start, oldEnd, [&] {
        removePiece(paragraph, place);
        return newEnd;
    });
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
            Brv::Require(previous == nullptr || piece > 0 || !isOneParagraph(previous, text->Item(i)), unitName);
            previous = text->Item(i);
            piece++;
            pieceCount++;
        }
    }
    Brv::Require(Count() == (pieceCount > 0 ? index + 1 : 0) && paragraphsOfPieces.Size() == pieceCount, unitName);
    Brv::Require(!isSilent, unitName);
    paragraphs.ForEach([](const COverflowedTextParagraph* paragraph) { paragraph->Check(); });
}
