/*
 * Keeps what a deletion takes away and merges deletions that follow one another at one position,
 * so that a single undo returns them together. The constructor copies from the paragraph, so it
 * must run while the characters still stand there. takeIn then extends the earlier event with what
 * the next one kept.
 */
#include "OldText/TextUndoEvents.h"

namespace OldText {

CDeleteTextUndoEvent::CDeleteTextUndoEvent(CText* text, const CTextPos& from, int count, CParagraphFrame old) :
    CMergingUndoEvent(text),
    from(from)
{
    CParagraph* const paragraph = text->Paragraphs()->Item(from.Paragraph);
    deleted.Characters = new CParagraph(text, paragraph, from.Character, count);
    // The copy is only storage: without the stack, the Insert in takeIn leaves no undo events of
    // its own.
    deleted.Characters->ReleaseUndoStack();
    deleted.Lines = paragraph->Lines()->GetRange(from.Character, count);
    deleted.Old = std::move(old);
}

bool CDeleteTextUndoEvent::takeIn(const CDeleteTextUndoEvent& next, bool)
{
    // Only a single character deleted at the same place is taken in. Deleting "b" and then "c"
    // from "abcd" happens at 1 both times, and the event then holds "bc".
    if (next.deleted.Characters->Length() != 1 || next.from != from) {
        return false;
    }
    deleted.Characters->Insert(deleted.Characters->Length(), next.deleted.Characters);
    // The line in which the next character stood is the one where these ended.
    deleted.Lines.Last().CharactersCount += next.deleted.Lines[0].CharactersCount;
    // The remaining lines follow unchanged: kept lines of 2 and 1 characters, with next ones of 1
    // and 0, become 2, 2 and 0.
    for (int i = 1; i < next.deleted.Lines.Size(); i++) {
        deleted.Lines.Add(next.deleted.Lines[i]);
    }
    // Once a frame with a large initial is kept, later deletions must not replace it.
    if (!deleted.Old.DropCap.has_value()) {
        deleted.Old = next.deleted.Old;
    }
    return true;
}

void CTextRegionUndoEvent::Undo()
{
    // Has to come before the assignment: the new event reads the current region, which is what
    // redoing brings back.
    text->Record<CTextRegionUndoEvent>(text.Ptr());
    text->SetSynthesisRegion(region);
}

} // namespace OldText
