/*
 * Takes back insertions, hyperlink changes and character parameter changes in a text. An event
 * finds the paragraph's index when it is made, and the two that hold old values copy them then, so
 * they must be created before the edit. Undo looks the paragraph up again by that index or passes
 * the index on to the text.
 */
#include "OldText/ParagraphUndoEvents.h"

namespace OldText {

namespace {

constexpr const wchar_t* unitName = L"OldText/OldTextParagraphUndoEvents";

CParagraph* paragraphAt(CText* text, int index)
{
    Brv::Require(index >= 0 && index < text->Paragraphs()->Count(), unitName);
    return text->Paragraphs()->Item(index);
}

} // namespace

CInsertParagraphUndoEvent::CInsertParagraphUndoEvent(CParagraph* paragraph, int position, int count) :
    CMergingUndoEvent(paragraph->Parent()),
    paragraphIndex(object->Paragraphs()->Find(paragraph)),
    position(position),
    count(count)
{
}

void CInsertParagraphUndoEvent::Undo()
{
    object->UndoInsertion({ paragraphIndex, position }, { paragraphIndex, position + count }, {});
}

bool CInsertParagraphUndoEvent::takeIn(const CInsertParagraphUndoEvent& next, bool)
{
    // Just a single character directly behind the range is taken in: an event at 5 with count 2
    // accepts one at 7.
    if (next.paragraphIndex != paragraphIndex || next.count != 1 || next.position != position + count) {
        return false;
    }
    count++;
    return true;
}

CParagraphSetHyperlinkUndoEvent::CParagraphSetHyperlinkUndoEvent(CParagraph* paragraph, int position, int count) :
    CMergingUndoEvent(paragraph->Parent()),
    paragraphIndex(object->Paragraphs()->Find(paragraph)),
    position(position)
{
    hyperlinks.Add(paragraph->Hyperlinks(), position, count);
}

void CParagraphSetHyperlinkUndoEvent::Undo()
{
    int next = position;
    for (const auto& run : hyperlinks.Groups()) {
        // Each run is told to listeners, who may remove the paragraph.
        paragraphAt(object, paragraphIndex)->SetHyperlink(next, run.RunLength, &run.Value);
        next += run.RunLength;
    }
}

bool CParagraphSetHyperlinkUndoEvent::takeIn(const CParagraphSetHyperlinkUndoEvent& next, bool isAllowed)
{
    if (!isAllowed || next.paragraphIndex != paragraphIndex) {
        return false;
    }
    // Links that follow are appended, and links that lead are put in front, which moves the
    // position. An event for 4 to 6 takes one at 7, or one for 2 and 3 and then begins at 2.
    // Overlapping ranges stay separate.
    if (next.position == position + hyperlinks.Size()) {
        hyperlinks.Add(next.hyperlinks, 0, next.hyperlinks.Size());
        return true;
    }
    if (next.position + next.hyperlinks.Size() == position) {
        hyperlinks.InsertAt(next.hyperlinks, 0, 0, next.hyperlinks.Size());
        position = next.position;
        return true;
    }
    return false;
}

CChangeParagraphUndoEvent::CChangeParagraphUndoEvent(CParagraph* paragraph, int position, int count) :
    text(paragraph->Parent()),
    paragraphIndex(text->Paragraphs()->Find(paragraph)),
    position(position),
    count(count),
    charParams(text->Names())
{
    charParams.Insert(0, paragraph->CharParams(), position, count);
}

void CChangeParagraphUndoEvent::Undo()
{
    CParagraph* const paragraph = paragraphAt(text, paragraphIndex);
    // Recorded before the swap, so that the new event holds the parameters that are about to be
    // replaced.
    text->Record<CChangeParagraphUndoEvent>(paragraph, position, count);
    paragraph->CharParams().Delete(position, count);
    // As many entries go in as came out, so the parameters behind the range keep their positions.
    paragraph->CharParams().Insert(position, charParams, 0, count);
    text->DoNotifyTextRangeChange({ paragraphIndex, position }, { paragraphIndex, position + count });
}

} // namespace OldText
