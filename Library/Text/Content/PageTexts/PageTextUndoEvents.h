// What changes of a page text leave on the client's undo stack beyond the events that any text has
// (Model/TextUndoEvents.h).
#pragma once

#include "Interfaces/MergingUndoEvent.h"
#include "Text/Content/PageTexts/Text.h"

// How the text stands on its page: orientation, role and column.
class CTextChangeParamsUndoEvent : public CMergingUndoEvent<CTextChangeParamsUndoEvent, CText> {
public:
    explicit CTextChangeParamsUndoEvent(CText* text);

    void Undo() override;

private:
    const Brv::CPtr<const DocumentProcessing::ITextOrientation> orientation;
    const TTextRole role;
    const int column;
};

// A bookmark is about to be moved, cut or brought in by an edit of the characters.
class CTextBookmarkUndoEvent : public IUndoEvent {
public:
    CTextBookmarkUndoEvent(CText* text, const Brv::CUnicodeString& name);

    void Undo() override;

private:
    const Brv::CPtr<CText> text;
    const Brv::CUnicodeString name;
    // Null when the text had no such bookmark.
    const Brv::CPtr<CTextParagraph> paragraph;
    int position = 0;
    int length = 0;
};

// The marks in the recognized texts, of letters that all had the opposite one; the blackened
// characters have events of their own.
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

// The object that a character stood for.
class CParagraphSetInlineElementUndoEvent : public IUndoEvent {
public:
    CParagraphSetInlineElementUndoEvent(CTextParagraph* paragraph, int position, CTextInlineElement* oldElement);

    void Undo() override;

private:
    const Brv::CPtr<CTextParagraph> paragraph;
    const int position;
    const Brv::CPtr<CTextInlineElement> oldElement;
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
