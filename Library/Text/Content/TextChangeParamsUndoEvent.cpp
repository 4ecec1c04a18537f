/*
 * Copies the three values when the event is made, so it has to be made before the text changes;
 * Undo sets them back through the text's own setters.
 */
#include "Text/Content/TextChangeParamsUndoEvent.h"

namespace {

// Serves the first member to be initialized, so a null text raises the error before role and
// column use the pointer.
const ITextLayoutParams& checked(const ITextLayoutParams* text)
{
    Brv::Require(text != nullptr, L"Text/TextUndoEvents");
    return *text;
}

} // namespace

CTextChangeParamsUndoEvent::CTextChangeParamsUndoEvent(ITextLayoutParams* text) :
    CMergingUndoEvent(text),
    orientation(checked(text).GetTextOrientation()),
    role(text->GetTextRole()),
    column(text->GetColumnNum())
{
}

void CTextChangeParamsUndoEvent::Undo()
{
    // A null orientation means that the text had none, which is restored by clearing rather than
    // by setting null.
    if (orientation != nullptr) {
        object->SetTextOrientation(orientation);
    } else {
        object->ClearTextOrientation();
    }
    object->SetTextRole(role);
    object->SetColumnNum(column);
}
