// What a change of how a page text stands on its page leaves on the client's undo stack.
#pragma once

#include "Interfaces/IUndoStack.h"
#include "Text/Content/ITextLayoutParams.h"

// Orientation, role and column of a page text.
class CTextChangeParamsUndoEvent : public IUndoEvent {
public:
    explicit CTextChangeParamsUndoEvent(ITextLayoutParams* text);

    void Undo() override;
    bool MergeWithNext(IUndoEvent* next, int isAllowed, Brv::CPtr<IUndoEvent>& merged) override;

private:
    const Brv::CPtr<ITextLayoutParams> text;
    const Brv::CPtr<const DocumentProcessing::ITextOrientation> orientation;
    const TTextRole role;
    const int column;
};
