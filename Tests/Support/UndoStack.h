// The undo stack that tests attach to the objects they edit.
//
//   const Testing::CAttachedUndoStack stack(text);
//   ... edits ...
//   stack->UndoAll();                        // or Undo() step by step; Redo() brings each back
//
// A step is what one Undo takes back: all events of an outermost group, or one event outside
// groups. Events recorded while a step is undone become the step that redoes it, and the other
// way round; each undone step leaves exactly one to redo, be it empty. Any other new event
// makes the undone steps unreachable.
//
// After MergeEvents(1), or (0) for the events that merge without permission, each new event is
// offered to the one before it. Groups, undone and redone steps never merge with what follows.
#pragma once

#include "Interfaces/Undoable.h"

#include <optional>
#include <vector>

namespace Testing {

class CUndoStack : public IUndoStack {
public:
    using CStep = std::vector<Brv::CPtr<IUndoEvent>>;

    bool CanUndo() const { return !undoSteps.empty(); }
    bool CanRedo() const { return !redoSteps.empty(); }
    // An event that throws stays on the stack with the older ones of its step.
    void Undo() { replay(undoSteps, redoSteps); }
    void Redo() { replay(redoSteps, undoSteps); }
    void UndoAll()
    {
        while (CanUndo()) {
            Undo();
        }
    }
    // Its events hold the objects, and what was deleted from them.
    void Clear()
    {
        undoSteps.clear();
        redoSteps.clear();
    }
    void MergeEvents(int isAllowed) { mergePermission = isAllowed; }

    // What a test expects of the recording: the steps oldest first, with their events.
    const std::vector<CStep>& UndoSteps() const { return undoSteps; }
    const std::vector<CStep>& RedoSteps() const { return redoSteps; }
    int EventCount() const;
    int OpenGroups() const { return openGroups; }
    int BegunGroups() const { return begunGroups; }
    int Detached() const { return detached; }

    void BeginGroup() override;
    void EndGroup() override;
    void OnDetach() override { detached++; }
    void AddEvent(IUndoEvent* event) override;
    int GetLastEvent(Brv::CPtr<IUndoEvent>& event, int&) override;

private:
    std::vector<CStep> undoSteps;
    std::vector<CStep> redoSteps;
    // The side that gets the new events.
    std::vector<CStep>* recorded = &undoSteps;
    // Whether the next event may join the last step there or merge with its last event.
    bool isStepOpen = false;
    bool isReplaying = false;
    int openGroups = 0;
    int begunGroups = 0;
    int detached = 0;
    std::optional<int> mergePermission;

    // Everything recorded in its lifetime is one new step of the given side.
    class CReplay;

    IUndoEvent* lastEvent() const;
    bool mergeWithLast(IUndoEvent* event);
    void replay(std::vector<CStep>& from, std::vector<CStep>& to);
};

class CUndoStack::CReplay {
public:
    CReplay(CUndoStack& stack, std::vector<CStep>& to) :
        stack(stack)
    {
        to.emplace_back();
        stack.recorded = &to;
        stack.isStepOpen = true;
        stack.isReplaying = true;
        stack.openGroups = 1;
    }
    ~CReplay()
    {
        stack.recorded = &stack.undoSteps;
        stack.isStepOpen = false;
        stack.isReplaying = false;
        stack.openGroups = 0;
    }
    CReplay(const CReplay&) = delete;
    CReplay& operator=(const CReplay&) = delete;

private:
    CUndoStack& stack;
};

inline int CUndoStack::EventCount() const
{
    int count = 0;
    for (const CStep& step : undoSteps) {
        count += static_cast<int>(step.size());
    }
    return count;
}

inline void CUndoStack::BeginGroup()
{
    begunGroups++;
    openGroups++;
    if (openGroups == 1) {
        isStepOpen = false;
    }
}

inline void CUndoStack::EndGroup()
{
    Brv::Require(openGroups > 0, L"Support/UndoStack");
    openGroups--;
    if (openGroups == 0) {
        isStepOpen = false;
    }
}

inline void CUndoStack::AddEvent(IUndoEvent* event)
{
    const Brv::CPtr<IUndoEvent> kept(event);
    if (!isReplaying) {
        redoSteps.clear();
    }
    if (mergeWithLast(event)) {
        return;
    }
    if (isStepOpen && openGroups > 0) {
        recorded->back().push_back(kept);
    } else {
        recorded->push_back({ kept });
    }
    isStepOpen = true;
}

inline int CUndoStack::GetLastEvent(Brv::CPtr<IUndoEvent>& event, int&)
{
    if (lastEvent() == nullptr) {
        return 0;
    }
    event = lastEvent();
    return 1;
}

inline IUndoEvent* CUndoStack::lastEvent() const
{
    return isStepOpen && !recorded->back().empty() ? recorded->back().back().Ptr() : nullptr;
}

inline bool CUndoStack::mergeWithLast(IUndoEvent* event)
{
    if (!mergePermission.has_value() || lastEvent() == nullptr) {
        return false;
    }
    Brv::CPtr<IUndoEvent> merged;
    if (!lastEvent()->MergeWithNext(event, *mergePermission, merged)) {
        return false;
    }
    recorded->back().back() = merged;
    return true;
}

inline void CUndoStack::replay(std::vector<CStep>& from, std::vector<CStep>& to)
{
    Brv::Require(!from.empty() && openGroups == 0, L"Support/UndoStack");
    const CReplay recording(*this, to);
    while (!from.back().empty()) {
        const Brv::CPtr<IUndoEvent> event = from.back().back();
        event->Undo();
        from.back().pop_back();
    }
    from.pop_back();
}

// A new stack, attached to an object as long as this lives: a stack and its object hold each other.
class CAttachedUndoStack {
public:
    explicit CAttachedUndoStack(IUndoable* object) : object(object) { object->AttachUndoStack(stack); }
    CAttachedUndoStack(const CAttachedUndoStack&) = delete;
    CAttachedUndoStack& operator=(const CAttachedUndoStack&) = delete;
    ~CAttachedUndoStack() { object->AttachUndoStack(nullptr); }

    CUndoStack* operator->() const { return stack; }
    CUndoStack& operator*() const { return *stack; }
    operator CUndoStack*() const { return stack; }

private:
    const Brv::CPtr<IUndoable> object;
    const Brv::CPtr<CUndoStack> stack{ new CUndoStack };
};

} // namespace Testing
