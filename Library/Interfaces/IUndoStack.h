// The undo history belongs to the client: it implements IUndoStack and attaches its stack to
// the objects it edits. An object with a stack hands it one event before each change
// that can be undone (ITextStorage.h tells which those are on a page):
//
//   Record<CMyUndoEvent>(this, index);      (see Undoable.h)
//
// Undoing is an edit like any other: the events recorded while an event is undone are those
// that redo it.
#pragma once

#include "BrevoObjects/Object.h"

class IUndoEvent : public virtual Brv::IObject {
public:
    // Brings the object back to the state before the change.
    virtual void Undo() = 0;
    // Offers the event recorded right after this one. True when one event, given in `merged`,
    // stands for both from now on. Events that can do this derive from CMergingUndoEvent.
    virtual bool MergeWithNext(IUndoEvent* /*next*/, int /*isAllowed*/, Brv::CPtr<IUndoEvent>& /*merged*/) { return false; }
};

// The private operations are never called: they keep the others in the slots where clients built
// apart from the library expect them.
class IUndoStack : public virtual Brv::IObject {
    virtual void reserved1() {}
    virtual void reserved2() {}
    virtual void reserved3() {}
    virtual void reserved4() {}

public:
    // The events between the two are undone in one step. Groups nest.
    virtual void BeginGroup() = 0;
    virtual void EndGroup() = 0;
    // An object that used the stack has given it up.
    virtual void OnDetach() = 0;
    // Takes the only reference to a new event.
    virtual void AddEvent(IUndoEvent* event) = 0;

private:
    virtual void reserved9() {}
    virtual void reserved10() {}
    virtual void reserved11() {}
    virtual void reserved12() {}
    virtual void reserved13() {}

public:
    // Non-zero with the event that a new one would follow. An object records nothing when that
    // event covers its next change too, so a finished group is best not shown.
    virtual int GetLastEvent(Brv::CPtr<IUndoEvent>& event, int&) = 0;
};
