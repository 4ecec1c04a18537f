#include "OldText/TextUndoEvents.h"

#include <algorithm>

namespace OldText {

CParagraphFrames::CParagraphFrames(const CText& text, int first, int last) :
    first(first)
{
    const CParagraphs* const paragraphs = text.Paragraphs();
    for (int i = first; i <= std::min(last, paragraphs->Count() - 1); i++) {
        frames.emplace_back(*paragraphs->Item(i));
    }
}

void CParagraphFrames::Restore(CText& text) const
{
    for (int i = 0; i < static_cast<int>(frames.size()); i++) {
        text.Paragraphs()->Item(first + i)->RestoreFrame(frames[i]);
    }
}

CInsertTextUndoEvent::CInsertTextUndoEvent(CText* text, const CTextPos& from, const CTextPos& to, CParagraphFrames frames,
    const Brv::CArray<Brv::CRect>* oldRegion) :
    text(text),
    from(from),
    to(to),
    frames(std::move(frames)),
    changesRegion(oldRegion != nullptr)
{
    if (changesRegion) {
        region = *oldRegion;
    }
}

void CInsertTextUndoEvent::Undo()
{
    text->Delete(from, to);
    frames.Restore(*text);
    if (changesRegion) {
        text->SetSynthesisRegion(region);
    }
}

CDeleteTextUndoEvent::CDeleteTextUndoEvent(CText* text, const CTextPos& from, const CTextPos& to) :
    CMergingUndoEvent(text),
    from(from),
    to(to),
    frames(*text, from.Paragraph, to.Paragraph),
    deletedText(text->GetRange(from, to))
{
}

void CDeleteTextUndoEvent::Undo()
{
    object->Insert(from, deletedText);
    frames.Restore(*object);
}

bool CDeleteTextUndoEvent::takeIn(const CDeleteTextUndoEvent& next, bool)
{
    if (!isOneParagraph() || !next.isOneSymbol() || next.from != from) {
        return false;
    }
    append(next.deletedText);
    to.Character++;
    return true;
}

void CDeleteTextUndoEvent::append(const IText* other)
{
    CParagraph* const paragraph = Brv::CheckedCast<CText>(deletedText.Ptr())->Paragraphs()->Item(0);
    paragraph->Insert(paragraph->Length(), Brv::CheckedCast<CText>(other)->Paragraphs()->Item(0));
}

} // namespace OldText
