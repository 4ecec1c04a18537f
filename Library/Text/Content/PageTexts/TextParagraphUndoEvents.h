// What changes of a page text's paragraphs leave on the client's undo stack beyond the events that
// any text has (Model/TextUndoEvents.h).
#pragma once

#include "Interfaces/IUndoStack.h"
#include "Text/Content/PageTexts/TextParagraph.h"

// The marks in the recognized texts; the blackened characters have events of their own. Undoing
// gives the whole range the opposite mark.
class CParagraphRedactionUndoEvent : public IUndoEvent {
public:
    CParagraphRedactionUndoEvent(CTextParagraph* paragraph, int start, int count, bool isRedacted);

    void Undo() override;

private:
    const Brv::CPtr<CTextParagraph> paragraph;
    const int start;
    const int count;
    const bool isRedacted;
};

class CParagraphChangeOverflowingUndoEvent : public IUndoEvent {
public:
    explicit CParagraphChangeOverflowingUndoEvent(CTextParagraph* paragraph);

    void Undo() override;

private:
    const Brv::CPtr<CTextParagraph> paragraph;
    const bool hadHead;
    const bool hadTail;
};

// With the recognized text that the place belongs to.
class CParagraphSetRecognizedTextPosUndoEvent : public IUndoEvent {
public:
    CParagraphSetRecognizedTextPosUndoEvent(CTextParagraph* paragraph, int index);

    void Undo() override;

private:
    const Brv::CPtr<CTextParagraph> paragraph;
    const int index;
    const int oldPosition;
    const CRecognizedTextId oldTextId;
};
