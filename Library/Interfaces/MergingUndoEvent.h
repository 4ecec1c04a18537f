// The base of undo events that can stand for the next change of the same object too, so that a run
// of small changes is undone in one step.
//
//   class CMyUndoEvent : public CMergingUndoEvent<CMyUndoEvent, CMyObject> { ... };
#pragma once

#include "Interfaces/IUndoStack.h"

template<class TEvent, class TObject>
class CMergingUndoEvent : public IUndoEvent {
public:
    bool MergeWithNext(IUndoEvent* next, int isAllowed, Brv::CPtr<IUndoEvent>& merged) final
    {
        const auto* const event = dynamic_cast<const TEvent*>(next);
        if (event == nullptr || event->object != object || !takeIn(*event, isAllowed != 0)) {
            return false;
        }
        merged = this;
        return true;
    }

protected:
    // The changed object, which the event keeps alive.
    const Brv::CPtr<TObject> object;

    explicit CMergingUndoEvent(TObject* object) : object(object) {}

    // Takes in the next event of the object, or gives false and leaves both as they are. Events that
    // keep the object's whole state have nothing to add: the earlier one shows it before both changes.
    virtual bool takeIn(const TEvent& /*next*/, bool isAllowed) { return isAllowed; }
};
