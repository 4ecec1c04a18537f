/*
 * Attaches or detaches an undo stack, notifying the old one before releasing it.
 */
#include "Interfaces/Undoable.h"

void CUndoableImpl::AttachUndoStack(IUndoStack* stack)
{
    Brv::Require(stack == nullptr || undoStack.Ptr() == nullptr, L"src/UndoImpl", 25);
    if (undoStack.Ptr() != nullptr) {
        undoStack->OnDetach();
    }
    undoStack = stack;
}
