// What undoes the edits of single paragraphs. Paragraphs come and go while edits are undone, so an
// event knows its paragraph by index: it is the same when the edits are undone in reverse order.
#pragma once

#include "Interfaces/IUndoStack.h"
#include "OldText/CharParamsArray.h"
#include "OldText/Hyperlink.h"
#include "OldText/IText.h"

namespace OldText {

class CParagraph;
class CText;

// Characters that were inserted one behind the other become one event, allowed or not.
class CInsertParagraphUndoEvent : public IUndoEvent {
public:
    CInsertParagraphUndoEvent(IParagraph* paragraph, int position, int count);

    void Undo() override;
    bool MergeWithNext(IUndoEvent* next, int isAllowed, Brv::CPtr<IUndoEvent>& merged) override;

private:
    Brv::CPtr<IText> text;
    int paragraphIndex;
    int position;
    int count;
};

// Holds the links that a range had before the edit. Edits of adjacent ranges merge.
class CParagraphSetHyperlinkUndoEvent : public IUndoEvent {
public:
    CParagraphSetHyperlinkUndoEvent(CParagraph* paragraph, int position, int count);

    void Undo() override;
    bool MergeWithNext(IUndoEvent* next, int isAllowed, Brv::CPtr<IUndoEvent>& merged) override;

private:
    Brv::CPtr<CText> text;
    int paragraphIndex;
    int position;
    Brv::CRleArray<CHyperlink> hyperlinks;
};

// Holds the character parameters that a range had before the edit.
class CChangeParagraphUndoEvent : public IUndoEvent {
public:
    CChangeParagraphUndoEvent(CParagraph* paragraph, int position, int count);

    void Undo() override;

private:
    Brv::CPtr<CText> text;
    int paragraphIndex;
    int position;
    int count;
    CCharParamsArray charParams;
};

} // namespace OldText
