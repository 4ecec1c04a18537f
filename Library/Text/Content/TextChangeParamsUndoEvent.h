// What a change of how a page text stands on its page leaves on the client's undo stack.
#pragma once

#include "Interfaces/MergingUndoEvent.h"
#include "Text/Content/ITextLayoutParams.h"

// Orientation, role and column of a page text.
class CTextChangeParamsUndoEvent : public CMergingUndoEvent<CTextChangeParamsUndoEvent, ITextLayoutParams> {
public:
    explicit CTextChangeParamsUndoEvent(ITextLayoutParams* text);

    void Undo() override;

private:
    const Brv::CPtr<const DocumentProcessing::ITextOrientation> orientation;
    const TTextRole role;
    const int column;
};
