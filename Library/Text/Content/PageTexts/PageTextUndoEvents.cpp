/*
 * Undo events for page texts hold the state from before a change and put it back through methods
 * of the text or paragraph. Those that read the old state in their constructor must be made before
 * the change, or they would keep the new values.
 */
#include "Text/Content/PageTexts/PageTextUndoEvents.h"

namespace {

constexpr Brv::CErrorUnit unitName(L"Text/TextUndoEvents", 1);

// Used in the first initializer, because the later ones already call methods on the object; a
// check in the constructor body would come too late.
template<class T>
T* checked(T* changed)
{
    Brv::Require(changed != nullptr, unitName);
    return changed;
}

} // namespace

CTextChangeParamsUndoEvent::CTextChangeParamsUndoEvent(CText* text) :
    CMergingUndoEvent(checked(text)),
    orientation(text->GetTextOrientation()),
    role(text->GetTextRole()),
    column(text->GetColumnNum())
{
}

void CTextChangeParamsUndoEvent::Undo()
{
    // SetTextOrientation refuses null, so a text that had no orientation needs the other call.
    if (orientation != nullptr) {
        object->SetTextOrientation(orientation);
    } else {
        object->ClearTextOrientation();
    }
    object->SetTextRole(role);
    object->SetColumnNum(column);
}

CTextBookmarkUndoEvent::CTextBookmarkUndoEvent(CText* text, const Brv::CUnicodeString& name) :
    text(checked(text)),
    name(name),
    paragraph(text->FindBookmark(name))
{
    if (paragraph != nullptr) {
        paragraph->FindBookmarkPos(name, position, length);
    }
}

void CTextBookmarkUndoEvent::Undo()
{
    // Recorded before anything is put back, so the new event holds where the bookmark stands now
    // and can reverse this undo.
    text->Record<CTextBookmarkUndoEvent>(text, name);
    // A bookmark that was there returns to its old range; one that was not is deleted from
    // whichever paragraph holds it now.
    if (paragraph != nullptr) {
        paragraph->SetBookmark(name, position, length);
    } else if (CTextParagraph* const holder = text->FindBookmark(name)) {
        holder->DeleteBookmark(name);
    }
}

CParagraphRedactionUndoEvent::CParagraphRedactionUndoEvent(CTextParagraph* paragraph, int start, int count, bool isRedacted) :
    paragraph(paragraph),
    start(start),
    count(count),
    isRedacted(isRedacted)
{
}

void CParagraphRedactionUndoEvent::Undo()
{
    paragraph->SetRedactionFlagToRecTextImpl(start, count, !isRedacted);
}

CParagraphChangeOverflowingUndoEvent::CParagraphChangeOverflowingUndoEvent(CTextParagraph* paragraph) :
    paragraph(checked(paragraph)),
    hadHead(paragraph->HasOverflowedHead()),
    hadTail(paragraph->HasOverflowedTail())
{
}

void CParagraphChangeOverflowingUndoEvent::Undo()
{
    const CAbstractText::CWholeEdit edit(paragraph->OwnerText());
    paragraph->SetOverflowedHead(hadHead);
    paragraph->SetOverflowedTail(hadTail);
}

CParagraphSetInlineElementUndoEvent::CParagraphSetInlineElementUndoEvent(CTextParagraph* paragraph, int position,
    CTextInlineElement* oldElement) :
    paragraph(checked(paragraph)),
    position(position),
    oldElement(oldElement)
{
}

void CParagraphSetInlineElementUndoEvent::Undo()
{
    // The range covers the one character: for position 4 it runs from 4 to 5.
    paragraph->OwnerText().ChangeRange(paragraph, position, position + 1,
        [&] { paragraph->SetInlineElementImpl(position, oldElement); });
}

CParagraphSetRecognizedTextPosUndoEvent::CParagraphSetRecognizedTextPosUndoEvent(CTextParagraph* paragraph, int index) :
    paragraph(checked(paragraph)),
    index(index),
    oldPosition(paragraph->GetRecognizedTextPos(index)),
    oldTextId(paragraph->GetRecognizedTextId(index))
{
}

void CParagraphSetRecognizedTextPosUndoEvent::Undo()
{
    // A position counts only within its own recognized text, so both are restored together.
    paragraph->SetRecognizedTextPosAndTextId(index, oldPosition, oldTextId);
}
