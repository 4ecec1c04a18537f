// Composite edits bracket their events, so that they are undone in one step:
//
//   const CUndoStackGroup group(text->GetUndoStack());     // no stack, no group
//   ... several edits of the text ...
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/IUndoStack.h"

// One group, open until EndGroup or the end of the scope.
class CUndoStackGroup {
public:
    explicit CUndoStackGroup(IUndoStack* stack);
    // The group on the stack of an object, which must be an IUndoable.
    explicit CUndoStackGroup(Brv::IObject* object);
    ~CUndoStackGroup();
    CUndoStackGroup(const CUndoStackGroup&) = delete;
    CUndoStackGroup& operator=(const CUndoStackGroup&) = delete;

    void EndGroup();

private:
    Brv::CPtr<IUndoStack> openStack;
};

// Groups on several stacks, for an edit of several objects; the last opened is closed first.
class CUndoStackGroupArray {
public:
    CUndoStackGroupArray() = default;
    ~CUndoStackGroupArray();
    CUndoStackGroupArray(const CUndoStackGroupArray&) = delete;
    CUndoStackGroupArray& operator=(const CUndoStackGroupArray&) = delete;

    void BeginGroup(IUndoStack* stack);
    void EndGroup();

private:
    Brv::CObjectArray<IUndoStack> openStacks;

    void endLastGroup();
};
