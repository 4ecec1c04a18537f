// Page texts that leave a logical text and return to it where they stood, as their blocks are deleted and
// brought back. All others stay, with the paragraphs that clients hold.
#include "Text/Structure/LogicalText/OverflowedText.h"

constexpr Brv::CErrorUnit unitName(L"Text/OverflowedText", 2);

void COverflowedText::LoadText(CText* text, int index)
{
    Brv::Require(text != nullptr && index > 0 && index < texts.Size(), unitName);
    CText* const next = texts[index];
    CTextParagraph* const before = previousPiece(next, 0);
    CTextParagraph* const behind = nextPiece(texts[index - 1], texts[index - 1]->Count() - 1);
    if (text->Count() > 1 && before != nullptr && behind != nullptr && ParagraphOf(before) == ParagraphOf(behind)) {
        split(text, ParagraphOf(before), ParagraphOf(before)->FindParagraph(behind));
    }
    texts.InsertAt(text, index);
    text->SetOverflowedHead(true);
    text->SetOverflowedTail(true);
    {
        // The paragraphs bring their flags.
        const CAbstractText::CWholeEdit returning(*text);
        for (int i = 0; i < text->Count(); i++) {
            NotifyAfterParagraphInsert(text, i);
        }
    }
    text->Advise(this, 0);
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
