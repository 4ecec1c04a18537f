// The pieces that editable objects share to record their changes on the client's undo stack.
#include "Interfaces/SerializationUndoEvent.h"
#include "Interfaces/Undoable.h"
#include "Interfaces/UndoStackGroup.h"
#include "Support/Expect.h"
#include "Support/UndoStack.h"

#include <gtest/gtest.h>

#include <string>

using Brv::CPtr;
using Testing::CUndoStack;

namespace {

// Adds nothing to the base class, so that attaching and detaching can be tested alone.
class CEditable : public CUndoableImpl {};

// An object that undoes its changes by snapshots.
class CValue : public CUndoableImpl {
public:
    int Get() const { return value; }
    void Set(int newValue)
    {
        // Must come before the assignment, because the event's snapshot has to hold the old value.
        // The call is also made while no stack is attached, and then records nothing.
        CSerializationUndoEvent<CValue>::AddToStack(GetUndoStack(), this);
        value = newValue;
    }
    // The same method writes the snapshot and reads it back, depending on the direction of the
    // archive.
    virtual void SerializeForUndo(Brv::CArchive& archive) { archive.Serialize(value); }

private:
    int value = 0;
};

// Writes down the groups that are closed on it; can refuse to.
class CNamedStack : public CUndoStack {
public:
    CNamedStack(char name, std::string& ends) : name(name), ends(ends) {}
    void EndGroup() override
    {
        // Notes the name and closes the group before it fails, so each attempt leaves its mark in
        // the text.
        ends += name;
        CUndoStack::EndGroup();
        if (IsFailing) {
            Brv::InternalError(L"stack", 1);
        }
    }
    bool IsFailing = false;

private:
    char name;
    // Shared by several stacks to show the order among them; the text must outlive them all.
    std::string& ends;
};

} // namespace

TEST(Undoable, HoldsOneStackUntilItIsDetached)
{
    const CPtr<CUndoStack> first(new CUndoStack);
    const CPtr<CUndoStack> second(new CUndoStack);
    {
        const CPtr<CEditable> object(new CEditable);
        // Detaching an object that has no stack is allowed.
        object->AttachUndoStack(nullptr);
        object->AttachUndoStack(first);
        EXPECT_INTERNAL_ERROR(object->AttachUndoStack(second), L"src/UndoImpl", 25);
        // While a stack is attached, even the same one is refused; it has to be detached with null
        // first.
        EXPECT_INTERNAL_ERROR(object->AttachUndoStack(first), L"src/UndoImpl", 25);
        EXPECT_EQ(object->GetUndoStack(), first.Ptr());
        EXPECT_EQ(first->Detached(), 0);

        object->AttachUndoStack(nullptr);
        object->AttachUndoStack(second);
        EXPECT_EQ(first->Detached(), 1);
        EXPECT_EQ(first->ReferenceCount(), 1);
    }
    // The object was destroyed with this stack still attached: it gave back its reference but did
    // not report a detachment, as the explicit call did for the first stack.
    EXPECT_EQ(second->Detached(), 0);
    EXPECT_EQ(second->ReferenceCount(), 1);
}

TEST(UndoStackGroup, IsClosedOnce)
{
    std::string ends;
    const CPtr<CNamedStack> stack(new CNamedStack('A', ends));
    const CPtr<CEditable> object(new CEditable);
    {
        // Made while the object has no stack, this group stays without one. Its destructor runs
        // after a stack was attached and must close nothing there.
        CUndoStackGroup nothing(object.Ptr());
        nothing.EndGroup();
        object->AttachUndoStack(stack);
        CUndoStackGroup group(object.Ptr());
        EXPECT_EQ(stack->OpenGroups(), 1);
        // The destructor finds the group closed already, so only one "A" is written.
        group.EndGroup();
    }
    EXPECT_EQ(ends, "A");
    {
        stack->IsFailing = true;
        CUndoStackGroup group(stack);
        // A group counts as closed even if closing it failed; a second try by the destructor would
        // add another "A".
        EXPECT_INTERNAL_ERROR(group.EndGroup(), L"stack", 1);
    }
    EXPECT_EQ(ends, "AA");
    EXPECT_INTERNAL_ERROR(CUndoStackGroup(static_cast<Brv::IObject*>(nullptr)), L"BrevoObjects/Inc/Errors", 141);
    // A stack passed as a plain object is not taken for an editable one and fails just as null
    // does.
    EXPECT_INTERNAL_ERROR(CUndoStackGroup(static_cast<Brv::IObject*>(stack)), L"BrevoObjects/Inc/Errors", 141);
}

TEST(UndoStackGroupArray, ClosesTheLastOpenedFirst)
{
    std::string ends;
    const CPtr<CNamedStack> a(new CNamedStack('A', ends));
    const CPtr<CNamedStack> b(new CNamedStack('B', ends));
    CUndoStackGroupArray groups;
    groups.BeginGroup(a);
    // Null is skipped, so callers need not check whether there is a stack.
    groups.BeginGroup(nullptr);
    groups.BeginGroup(b);
    groups.BeginGroup(a);
    groups.EndGroup();
    // Nothing is left to close the second time.
    groups.EndGroup();
    EXPECT_EQ(ends, "ABA");
    {
        // One that fails does not leave the others open.
        CUndoStackGroupArray failing;
        failing.BeginGroup(a);
        failing.BeginGroup(b);
        b->IsFailing = true;
    }
    // The destructor closed b, which failed, and then a, and it let no error out.
    EXPECT_EQ(ends, "ABABA");
}

TEST(SerializationUndoEvent, CoversARunOfChangesWithOneSnapshot)
{
    const CPtr<CUndoStack> stack(new CUndoStack);
    const CPtr<CValue> first(new CValue);
    const CPtr<CValue> second(new CValue);
    // Without a stack this change leaves no event, so 1 is the value in the first snapshot.
    first->Set(1);
    first->AttachUndoStack(stack);
    second->AttachUndoStack(stack);
    first->Set(2);
    first->Set(3);
    EXPECT_EQ(stack->EventCount(), 1);
    second->Set(4);
    first->Set(5);
    // The changes to 2 and 3 share one event. The change to the other object ends that run, so the
    // change to 5 needs a new event, whose snapshot holds 3.
    EXPECT_EQ(stack->EventCount(), 3);

    const CPtr<IUndoEvent> older = stack->UndoSteps()[0][0];
    const CPtr<IUndoEvent> other = stack->UndoSteps()[1][0];
    const CPtr<IUndoEvent> newer = stack->UndoSteps()[2][0];
    CPtr<IUndoEvent> merged;
    // An event for another object, or none at all, is not merged, and the output stays null.
    EXPECT_FALSE(older->MergeWithNext(other, 1, merged));
    EXPECT_FALSE(older->MergeWithNext(nullptr, 1, merged));
    EXPECT_EQ(merged.Ptr(), nullptr);
    EXPECT_TRUE(older->MergeWithNext(newer, 0, merged));
    // The older event stands for both, since its snapshot reaches further back.
    EXPECT_EQ(merged.Ptr(), older.Ptr());

    stack->Undo();
    EXPECT_EQ(first->Get(), 3);
    // Undoing an event does not use up its snapshot, so it brings back 1 each time.
    for (int times = 0; times < 2; times++) {
        older->Undo();
        EXPECT_EQ(first->Get(), 1);
        first->Set(6);
    }
    EXPECT_INTERNAL_ERROR(CSerializationUndoEvent<CValue>(nullptr), L"BrevoObjects/Inc/Object", 272);
    // The values would otherwise go on holding the stack.
    first->AttachUndoStack(nullptr);
    second->AttachUndoStack(nullptr);
}
