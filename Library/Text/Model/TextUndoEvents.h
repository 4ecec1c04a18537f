// What edits of a text leave on the client's undo stack.
//
// An event is made before the change and keeps just what the change can alter. Undoing it is an
// edit like any other: listeners hear of it, and the event that it records in turn redoes it.
// The events of the list of paragraphs hold the text. All others hold the paragraph that they
// change, also after it was deleted, but not its text: without it, undoing is an internal error.
#pragma once

#include "Interfaces/MergingUndoEvent.h"
#include "Text/Model/AbstractText.h"

class CAbstractTextInsertParagraphUndoEvent : public IUndoEvent {
public:
    CAbstractTextInsertParagraphUndoEvent(CAbstractText* text, int index);

    void Undo() override;

private:
    const Brv::CPtr<CAbstractText> text;
    const int index;
};

// Keeps the paragraph itself: it returns with all that events before this one hold of it.
class CAbstractTextDeleteParagraphUndoEvent : public IUndoEvent {
public:
    CAbstractTextDeleteParagraphUndoEvent(CAbstractText* text, int index);

    void Undo() override;

private:
    const Brv::CPtr<CAbstractText> text;
    const int index;
    const Brv::CPtr<CAbstractTextParagraph> paragraph;
};

class CAbstractParagraphInsertUndoEvent : public IUndoEvent {
public:
    CAbstractParagraphInsertUndoEvent(CAbstractTextParagraph* paragraph, int position, int length);

    void Undo() override;

    // For an insertion that failed after it was recorded: there is nothing to undo.
    void SetNothingInserted() { length = 0; }

private:
    const Brv::CPtr<CAbstractTextParagraph> paragraph;
    const int position;
    int length;
};

// Deleting one character after the other at one place merges into one event.
class CAbstractParagraphDeleteUndoEvent : public CMergingUndoEvent<CAbstractParagraphDeleteUndoEvent, CAbstractTextParagraph> {
public:
    CAbstractParagraphDeleteUndoEvent(CAbstractTextParagraph* paragraph, int position, int length);

    void Undo() override;

private:
    const int position;
    int length;
    CTextRangeCopy removed;

    bool takeIn(const CAbstractParagraphDeleteUndoEvent& next, bool isAllowed) override;
    void append(const CTextRangeCopy& next);
};

class CAbstractParagraphReplaceUndoEvent : public IUndoEvent {
public:
    CAbstractParagraphReplaceUndoEvent(CAbstractTextParagraph* paragraph, int position);

    void Undo() override;

private:
    const Brv::CPtr<CAbstractTextParagraph> paragraph;
    const int position;
    const wchar_t oldCharacter;
};

// The end of the paragraph becomes a line break, or a line break at the end becomes its end.
class CAbstractParagraphChangeEndUndoEvent : public IUndoEvent {
public:
    explicit CAbstractParagraphChangeEndUndoEvent(CAbstractTextParagraph* paragraph);

    void Undo() override;

private:
    const Brv::CPtr<CAbstractTextParagraph> paragraph;
    const bool wasClosed;
};

// The paragraph's style, parameters, list, tab stops and drop cap length, kept in another paragraph.
class CAbstractParagraphChangeParamsUndoEvent :
    public CMergingUndoEvent<CAbstractParagraphChangeParamsUndoEvent, CAbstractTextParagraph> {
public:
    explicit CAbstractParagraphChangeParamsUndoEvent(CAbstractTextParagraph* paragraph);

    void Undo() override;

private:
    const Brv::CPtr<const CAbstractTextParagraph> snapshot;
};

class CAbstractParagraphChangeCharParamsUndoEvent : public IUndoEvent {
public:
    CAbstractParagraphChangeCharParamsUndoEvent(CAbstractTextParagraph* paragraph, int position, int length);

    void Undo() override;

private:
    const Brv::CPtr<CAbstractTextParagraph> paragraph;
    const int position;
    CCharParamsArray savedParams;
};

// A change of the links or of the text fields of a range, which are kept as runs. An event whose
// range follows this one directly merges with it.
template<class T>
class CAbstractParagraphChangeRunsUndoEvent :
    public CMergingUndoEvent<CAbstractParagraphChangeRunsUndoEvent<T>, CAbstractTextParagraph> {
public:
    void Undo() override;

protected:
    using CRuns = CSparseRuns<T>;

    CAbstractParagraphChangeRunsUndoEvent(CAbstractTextParagraph* paragraph, int position, int length,
        const CRuns& (CAbstractTextParagraph::*runs)() const);
    virtual void restore(CAbstractTextParagraph& paragraph, int position, int count, const T& value) const = 0;

private:
    const int position;
    CRuns savedRuns;

    bool takeIn(const CAbstractParagraphChangeRunsUndoEvent& next, bool isAllowed) override;
};

class CAbstractParagraphChangeTextFieldsUndoEvent : public CAbstractParagraphChangeRunsUndoEvent<CTextFieldAndString> {
public:
    CAbstractParagraphChangeTextFieldsUndoEvent(CAbstractTextParagraph* paragraph, int position, int length);

private:
    void restore(CAbstractTextParagraph& paragraph, int position, int count, const CTextFieldAndString& field) const override;
};

class CAbstractParagraphChangeHyperlinkUndoEvent : public CAbstractParagraphChangeRunsUndoEvent<CHyperlink> {
public:
    CAbstractParagraphChangeHyperlinkUndoEvent(CAbstractTextParagraph* paragraph, int position, int length);

private:
    void restore(CAbstractTextParagraph& paragraph, int position, int count, const CHyperlink& link) const override;
};
