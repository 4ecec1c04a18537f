#include "Interfaces/UndoStackGroup.h"

#include "Interfaces/Undoable.h"

CUndoStackGroup::CUndoStackGroup(IUndoStack* stack) :
    openStack(stack)
{
    if (stack != nullptr) {
        stack->BeginGroup();
    }
}

CUndoStackGroup::CUndoStackGroup(Brv::IObject* object) :
    CUndoStackGroup(Brv::CheckedCast<IUndoable>(object)->GetUndoStack())
{
}

CUndoStackGroup::~CUndoStackGroup()
{
    Brv::WarnOnError([this] { EndGroup(); });
}

void CUndoStackGroup::EndGroup()
{
    // A stack that fails to close the group is not asked again.
    const Brv::CPtr<IUndoStack> stack = std::move(openStack);
    if (stack.Ptr() != nullptr) {
        stack->EndGroup();
    }
}

CUndoStackGroupArray::~CUndoStackGroupArray()
{
    while (!openStacks.IsEmpty()) {
        Brv::WarnOnError([this] { endLastGroup(); });
    }
}

void CUndoStackGroupArray::BeginGroup(IUndoStack* stack)
{
    if (stack == nullptr) {
        return;
    }
    // Room first: an open group that could not be noted would never be closed.
    openStacks.SetBufferSize(openStacks.Size() + 1);
    stack->BeginGroup();
    openStacks.Add(stack);
}

void CUndoStackGroupArray::EndGroup()
{
    while (!openStacks.IsEmpty()) {
        endLastGroup();
    }
}

void CUndoStackGroupArray::endLastGroup()
{
    const Brv::CPtr<IUndoStack> stack = openStacks.Last();
    openStacks.DeleteAt(openStacks.Size() - 1);
    stack->EndGroup();
}
