// What undoes the edits of single paragraphs. Paragraphs come and go while edits are undone, so an
// event knows its paragraph by index: it is the same when the edits are undone in reverse order.
#pragma once

#include "Interfaces/MergingUndoEvent.h"
#include "OldText/Text.h"

namespace OldText {

// Characters that were inserted one behind the other become one event, allowed or not.
class CInsertParagraphUndoEvent : public CMergingUndoEvent<CInsertParagraphUndoEvent, CText> {
public:
    CInsertParagraphUndoEvent(CParagraph* paragraph, int position, int count);

    void Undo() override;

private:
    const int paragraphIndex;
    const int position;
    int count;

    bool takeIn(const CInsertParagraphUndoEvent& next, bool isAllowed) override;
};

// Holds the links that a range had before the edit. Edits of adjacent ranges merge.
class CParagraphSetHyperlinkUndoEvent : public CMergingUndoEvent<CParagraphSetHyperlinkUndoEvent, CText> {
public:
    CParagraphSetHyperlinkUndoEvent(CParagraph* paragraph, int position, int count);

    void Undo() override;

private:
    const int paragraphIndex;
    int position;
    Brv::CRleArray<CHyperlink> hyperlinks;

    bool takeIn(const CParagraphSetHyperlinkUndoEvent& next, bool isAllowed) override;
};

// Holds the character parameters that a range had before the edit.
class CChangeParagraphUndoEvent : public IUndoEvent {
public:
    CChangeParagraphUndoEvent(CParagraph* paragraph, int position, int count);

    void Undo() override;

private:
    const Brv::CPtr<CText> text;
    const int paragraphIndex;
    const int position;
    const int count;
    CCharParamsArray charParams;
};

} // namespace OldText
