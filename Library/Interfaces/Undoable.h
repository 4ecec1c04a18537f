// The undo stack attached to an editable object. An object whose parts record their own edits
// overrides AttachUndoStack to pass the stack on to them.
#pragma once

#include "Interfaces/IUndoStack.h"

class IUndoable : public virtual Brv::IObject {
public:
    // Null detaches. A stack is replaced by detaching it first.
    virtual void AttachUndoStack(IUndoStack* stack) = 0;
    virtual IUndoStack* GetUndoStack() const = 0;
};

class CUndoableImpl : public IUndoable {
public:
    void AttachUndoStack(IUndoStack* stack) override;
    // Gives up the stack without a word to it: for parts that leave an object which goes on using it.
    void ReleaseUndoStack() { undoStack = nullptr; }
    IUndoStack* GetUndoStack() const override { return undoStack; }

    // Gives the stack, if there is one, a new event made from the arguments. The object and its
    // parts record each of their changes just before they make it.
    template<class TEvent, class... TArguments>
    void Record(TArguments&&... arguments) const
    {
        if (IUndoStack* const stack = GetUndoStack()) {
            stack->AddEvent(new TEvent(std::forward<TArguments>(arguments)...));
        }
    }

private:
    Brv::CPtr<IUndoStack> undoStack;
};
