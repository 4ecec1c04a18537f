#include "OldText/TextUndoEvents.h"

#include <algorithm>

namespace OldText {

CParagraphFrames::CParagraphFrames(const CText& text, int first, int last) :
    first(first)
{
    const CParagraphs* const paragraphs = text.Paragraphs();
    for (int i = first; i <= std::min(last, paragraphs->Count() - 1); i++) {
        frames.emplace_back(*paragraphs->Paragraph(i));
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
    text(text),
    from(from),
    to(to),
    frames(*text, from.Paragraph, to.Paragraph),
    deletedText(text->GetRange(from, to))
{
}

void CDeleteTextUndoEvent::Undo()
{
    text->Insert(from, deletedText);
    frames.Restore(*text);
}

bool CDeleteTextUndoEvent::MergeWithNext(IUndoEvent* next, int, Brv::CPtr<IUndoEvent>& merged)
{
    const auto* const event = dynamic_cast<const CDeleteTextUndoEvent*>(next);
    if (!isOneParagraph() || event == nullptr || event->text.Ptr() != text.Ptr() || !event->isOneSymbol() || event->from != from) {
        return false;
    }
    append(event->deletedText);
    to.Character++;
    merged = this;
    return true;
}

void CDeleteTextUndoEvent::append(const IText* other)
{
    CParagraph* const paragraph = Brv::CheckedCast<CText>(deletedText.Ptr())->Paragraphs()->Item(0);
    paragraph->Insert(paragraph->Length(), Brv::CheckedCast<CText>(other)->Paragraphs()->Paragraph(0));
}

} // namespace OldText
