// Page texts that leave a logical text and return to it where they stood, as their blocks are deleted and
// brought back. All others stay, with the paragraphs that clients hold.
#include "Text/Structure/LogicalText/OverflowedText.h"

constexpr const wchar_t* unitName = L"Text/OverflowedTextBlocks";

void COverflowedText::LoadText(CText* text, int index)
{
    Brv::Require(text != nullptr && index > 0 && index < texts.Size(), unitName);
    CText* const next = texts[index];
    CTextParagraph* const before = previousPiece(next, 0);
    CTextParagraph* const behind = nextPiece(texts[index - 1], texts[index - 1]->Count() - 1);
    // The paragraphs bring their flags, and those around them look as they did.
    const CAbstractText::CWholeEdit returning(*text);
    if (text->Count() > 1 && before != nullptr && behind != nullptr && ParagraphOf(before) == ParagraphOf(behind)) {
        split(text, ParagraphOf(before), ParagraphOf(before)->FindParagraph(behind));
    }
    texts.InsertAt(text, index);
    text->SetOverflowedHead(true);
    text->SetOverflowedTail(true);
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
        keepFormatting(text, paragraph, next, next == 1);
    }
}
