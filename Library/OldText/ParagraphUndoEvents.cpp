#include "OldText/ParagraphUndoEvents.h"

#include "OldText/Text.h"

namespace OldText {

namespace {

constexpr const wchar_t* unitName = L"OldText/OldTextParagraphUndoEvents";

CParagraph* paragraphAt(CText* text, int index)
{
    Brv::Require(index >= 0 && index < text->Paragraphs()->Count(), unitName);
    return text->Paragraphs()->Item(index);
}

} // namespace

CInsertParagraphUndoEvent::CInsertParagraphUndoEvent(IParagraph* paragraph, int position, int count) :
    text(paragraph->ParentText()),
    paragraphIndex(text->Paragraphs()->Find(paragraph)),
    position(position),
    count(count)
{
}

void CInsertParagraphUndoEvent::Undo()
{
    text->Delete({ paragraphIndex, position }, { paragraphIndex, position + count });
}

bool CInsertParagraphUndoEvent::MergeWithNext(IUndoEvent* next, int, Brv::CPtr<IUndoEvent>& merged)
{
    const auto* const event = dynamic_cast<const CInsertParagraphUndoEvent*>(next);
    if (event == nullptr || event->text.Ptr() != text.Ptr() || event->paragraphIndex != paragraphIndex || event->count != 1
        || event->position != position + count) {
        return false;
    }
    count++;
    merged = this;
    return true;
}

CParagraphSetHyperlinkUndoEvent::CParagraphSetHyperlinkUndoEvent(CParagraph* paragraph, int position, int count) :
    text(paragraph->Parent()),
    paragraphIndex(text->Paragraphs()->Find(paragraph)),
    position(position)
{
    hyperlinks.Add(paragraph->Hyperlinks(), position, count);
}

void CParagraphSetHyperlinkUndoEvent::Undo()
{
    CParagraph* const paragraph = paragraphAt(text, paragraphIndex);
    int next = position;
    for (const auto& run : hyperlinks.Groups()) {
        paragraph->SetHyperlink(next, run.RunLength, &run.Value);
        next += run.RunLength;
    }
}

bool CParagraphSetHyperlinkUndoEvent::MergeWithNext(IUndoEvent* next, int isAllowed, Brv::CPtr<IUndoEvent>& merged)
{
    const auto* const event = dynamic_cast<const CParagraphSetHyperlinkUndoEvent*>(next);
    if (isAllowed == 0 || event == nullptr || event->text.Ptr() != text.Ptr() || event->paragraphIndex != paragraphIndex) {
        return false;
    }
    if (position + hyperlinks.Size() == event->position) {
        hyperlinks.Add(event->hyperlinks, 0, event->hyperlinks.Size());
    } else if (event->position + event->hyperlinks.Size() == position) {
        hyperlinks.InsertAt(event->hyperlinks, 0, 0, event->hyperlinks.Size());
        position = event->position;
    } else {
        return false;
    }
    merged = this;
    return true;
}

CChangeParagraphUndoEvent::CChangeParagraphUndoEvent(CParagraph* paragraph, int position, int count) :
    text(paragraph->Parent()),
    paragraphIndex(text->Paragraphs()->Find(paragraph)),
    position(position),
    count(count),
    charParams(text.Ptr())
{
    charParams.Insert(0, &paragraph->CharParamsArray(), position, count);
}

void CChangeParagraphUndoEvent::Undo()
{
    CParagraph* const paragraph = paragraphAt(text, paragraphIndex);
    if (text->GetUndoStack() != nullptr) {
        text->GetUndoStack()->AddEvent(new CChangeParagraphUndoEvent(paragraph, position, count));
    }
    paragraph->CharParamsArray().Delete(position, count);
    paragraph->CharParamsArray().Insert(position, &charParams, 0, count);
    text->DoNotifyTextRangeChange({ paragraphIndex, position }, { paragraphIndex, position + count });
}

} // namespace OldText
