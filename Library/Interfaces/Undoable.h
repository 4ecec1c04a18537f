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
    IUndoStack* GetUndoStack() const override { return undoStack; }

private:
    Brv::CPtr<IUndoStack> undoStack;
};
