// How page texts come into a logical text and leave it. All others stay, with the paragraphs that clients hold.
#include "Text/Structure/LogicalText/OverflowedText.h"

// Takes whole page texts into the logical text or out of it and keeps the list of logical
// paragraphs in step. At the ends the list is edited directly. Between others the notification
// handlers for paragraph edits are called by hand, once per paragraph, so joining, splitting and
// telling listeners work as they do for an edit. A text is listened to only while its paragraphs
// are in the list: Advise comes after the last is added, Unadvise before the first is removed.
constexpr Brv::CErrorUnit unitName(L"Text/OverflowedText", 2);

// At the ends: pages are loaded and unloaded.

void COverflowedText::LoadTextOnTail(CText* text)
{
    Brv::Require(text != nullptr, unitName);
    if (!texts.IsEmpty()) {
        texts.Last()->SetOverflowedTail(true);
        text->SetOverflowedHead(true);
    }
    texts.Add(text);
    if (Count() > 0) {
        // What went on beyond the logical text does so here, or ends.
        Item(Count() - 1)->UpdateEnd();
    }
    for (int i = 0; i < text->Count(); i++) {
        addPiece(text->Item(i));
    }
    text->Advise(this, priority);
}

void COverflowedText::LoadTextOnHead(CText* text)
{
    Brv::Require(text != nullptr, unitName);
    if (!texts.IsEmpty()) {
        texts[0]->SetOverflowedHead(true);
        text->SetOverflowedTail(true);
    }
    texts.InsertAt(text, 0);
    const int last = text->Count() - 1;
    // Backwards, as each paragraph is put in at index 0. Only the last one touches what is already
    // there, so only it can become the head of an existing logical paragraph.
    for (int i = last; i >= 0; i--) {
        CTextParagraph* const piece = text->Item(i);
        if (i < last || !loadOnHead(piece)) {
            insertParagraph(piece, 0);
        }
    }
    text->Advise(this, priority);
}

void COverflowedText::UnloadTextOnHead(int count)
{
    Brv::Require(count >= 1 && count <= texts.Size(), unitName);
    int pieces = 0;
    for (int i = 0; i < count; i++) {
        texts[i]->Unadvise(this);
        pieces += texts[i]->Count();
    }
    // Pieces are counted because a logical paragraph can reach into a text that stays. With 3
    // pieces to go and two paragraphs of 2 pieces each, the first goes whole and the second loses
    // only its first piece.
    while (pieces > 0) {
        COverflowedTextParagraph* const first = Item(0);
        if (first->PieceCount() <= pieces) {
            pieces -= first->PieceCount();
            removeParagraph(0);
        } else {
            removePiece(first, 0);
            pieces--;
        }
    }
    texts.DeleteAt(0, count);
}

void COverflowedText::UnloadTextOnTail(int count)
{
    Brv::Require(count >= 1 && count <= texts.Size(), unitName);
    const int left = texts.Size() - count;
    int pieces = 0;
    for (int i = left; i < texts.Size(); i++) {
        texts[i]->Unadvise(this);
        pieces += texts[i]->Count();
    }
    while (pieces > 0) {
        COverflowedTextParagraph* const last = Item(Count() - 1);
        if (last->PieceCount() <= pieces) {
            pieces -= last->PieceCount();
            removeParagraph(Count() - 1);
        } else {
            removePiece(last, last->PieceCount() - 1);
            pieces--;
        }
    }
    texts.DeleteAt(left, count);
    if (Count() > 0) {
        Item(Count() - 1)->UpdateEnd();
    }
}

// Between others: blocks are deleted and brought back.

void COverflowedText::LoadText(CText* text, int index)
{
    Brv::Require(text != nullptr && index > 0 && index < texts.Size(), unitName);
    CText* const next = texts[index];
    CTextParagraph* const before = previousPiece(next, 0);
    // Together with the flags of the text, this edit keeps keepFormatting and closeJunction from
    // acting.
    CTextParagraph* const behind = nextPiece(texts[index - 1], texts[index - 1]->Count() - 1);
    // The paragraphs bring their flags, and those around them look as they did.
    const CAbstractText::CWholeEdit returning(*text);
    // While the first of several paragraphs is inserted, the one behind it has no logical
    // paragraph yet, so followInsertion can't see that it is inside one and could place it after
    // `behind`. A single paragraph has both neighbours known, and is left to followInsertion.
    if (text->Count() > 1 && before != nullptr && behind != nullptr && ParagraphOf(before) == ParagraphOf(behind)) {
        split(text, ParagraphOf(before), ParagraphOf(before)->FindParagraph(behind));
    }
    texts.InsertAt(text, index);
    text->SetOverflowedHead(true);
    text->SetOverflowedTail(true);
    // Forwards, since each paragraph finds its place from the one before it.
    for (int i = 0; i < text->Count(); i++) {
        NotifyAfterParagraphInsert(text, i);
    }
    text->Advise(this, priority);
}

void COverflowedText::UnloadText(int index)
{
    Brv::Require(index >= 0 && index < texts.Size() && texts.Size() > 1, unitName);
    const Brv::CPtr<CText> text(texts[index]);
    text->Unadvise(this);
    CTextParagraph* const before = previousPiece(text, 0);
    CTextParagraph* const behind = nextPiece(text, text->Count() - 1);
    for (int i = text->Count() - 1; i >= 0; i--) {
        NotifyBeforeParagraphDelete(text, i);
    }
    texts.DeleteAt(index);
    // Whether the logical text goes on beyond its ends is for the texts there to know.
    if (index == 0) {
        // The new first text takes over the head flag of the one that left.
        texts[0]->SetOverflowedHead(text->HasOverflowedHead());
    } else if (index == texts.Size()) {
        texts.Last()->SetOverflowedTail(text->HasOverflowedTail());
    }
    if (before != nullptr && behind != nullptr) {
        followJunction(text, before, behind);
    }
}

void COverflowedText::KeepFormattingBehind(CText* text)
{
    const CTextParagraph* const last = text->Count() > 0 ? text->Item(text->Count() - 1) : nullptr;
    const COverflowedTextParagraph* const paragraph = last != nullptr ? ParagraphOf(last) : nullptr;
    if (paragraph == nullptr) {
        return;
    }
    const int next = paragraph->FindParagraph(last) + 1;
    if (next < paragraph->PieceCount()) {
        // The drop cap is handed on only if the paragraph begins in this text; otherwise its first
        // piece stays in an earlier one.
        keepFormatting(text, paragraph, next, next == 1);
    }
}
