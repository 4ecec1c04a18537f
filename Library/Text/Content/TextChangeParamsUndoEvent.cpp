#include "Text/Content/TextChangeParamsUndoEvent.h"

namespace {

const ITextLayoutParams& checked(const ITextLayoutParams* text)
{
    Brv::Require(text != nullptr, L"Text/TextUndoEvents", __LINE__);
    return *text;
}

} // namespace

CTextChangeParamsUndoEvent::CTextChangeParamsUndoEvent(ITextLayoutParams* text) :
    text(text),
    orientation(checked(text).GetTextOrientation()),
    role(text->GetTextRole()),
    column(text->GetColumnNum())
{
}

void CTextChangeParamsUndoEvent::Undo()
{
    if (orientation != nullptr) {
        text->SetTextOrientation(orientation);
    } else {
        text->ClearTextOrientation();
    }
    text->SetTextRole(role);
    text->SetColumnNum(column);
}

bool CTextChangeParamsUndoEvent::MergeWithNext(IUndoEvent* next, int isAllowed, Brv::CPtr<IUndoEvent>& merged)
{
    const auto* const change = dynamic_cast<CTextChangeParamsUndoEvent*>(next);
    if (isAllowed == 0 || change == nullptr || change->text != text) {
        return false;
    }
    merged = this;
    return true;
}
