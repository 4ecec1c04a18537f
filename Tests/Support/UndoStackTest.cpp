/*
 * Tests the undo stack on a small object with two numbers. Each change goes through CNumbers::Set,
 * which records an event with the old value and then assigns the new one. Undoing an event calls
 * Set again, so the reverse event is recorded by the same path and the stack files it on the other
 * side. The tests check how events form steps, when they merge and when the last event can be
 * seen.
 */
#include "Interfaces/MergingUndoEvent.h"
#include "Interfaces/Undoable.h"
#include "Interfaces/UndoStackGroup.h"
#include "Support/UndoStack.h"

#include <gtest/gtest.h>

using Brv::CPtr;
using Testing::CUndoStack;

namespace {

// Two numbers, each change of which can be undone.
class CNumbers : public CUndoableImpl {
public:
    int Get(int index) const { return numbers[index]; }
    void Set(int index, int value);

private:
    int numbers[2] = {};
};

// Joins the next change of the same number when it may.
class CSetNumberEvent : public CMergingUndoEvent<CSetNumberEvent, CNumbers> {
public:
    // The old value is read from the object here, so the event must be constructed before the
    // number changes.
    CSetNumberEvent(CNumbers* numbers, int index) : CMergingUndoEvent(numbers), index(index), oldValue(numbers->Get(index)) {}

    // Going through Set records the value being replaced, which is what makes the undone step
    // available to Redo.
    void Undo() override { object->Set(index, oldValue); }

private:
    int index;
    int oldValue;

    // The merged event keeps its own oldValue: after 0 to 1 and 1 to 2 it still holds 0, so one
    // Undo takes back both changes.
    bool takeIn(const CSetNumberEvent& next, bool isAllowed) override { return isAllowed && next.index == index; }
};

void CNumbers::Set(int index, int value)
{
    // This must come before the assignment, or the event would remember the new value.
    Record<CSetNumberEvent>(this, index);
    numbers[index] = value;
}

class UndoStack : public testing::Test {
protected:
    const CPtr<CNumbers> numbers{ new CNumbers };
    // Declared after numbers, because it is attached to them on construction and detached before
    // they go.
    const Testing::CAttachedUndoStack stack{ numbers };

    void expectNumbers(int first, int second) const
    {
        EXPECT_EQ(numbers->Get(0), first);
        EXPECT_EQ(numbers->Get(1), second);
    }
};

} // namespace

TEST_F(UndoStack, UndoesAndRedoesStepByStep)
{
    numbers->Set(0, 1);
    {
        const CUndoStackGroup group(stack);
        numbers->Set(0, 2);
        // This group is opened through the object and the outer one through the stack. Both count
        // as one nesting, so the three changes in the block form a single step.
        const CUndoStackGroup inner(numbers.Ptr());
        numbers->Set(1, 20);
        numbers->Set(0, 3);
    }
    numbers->Set(1, 40);
    // The steps hold 1, 3 and 1 events.
    EXPECT_EQ(stack->UndoSteps().size(), 3u);
    EXPECT_EQ(stack->EventCount(), 5);

    // The second round undoes the events that Redo recorded in the first, not the original ones,
    // so it shows that they are just as complete.
    for (int round = 0; round < 2; round++) {
        stack->Undo();
        expectNumbers(3, 20);
        stack->Undo();
        expectNumbers(1, 0);
        stack->Undo();
        expectNumbers(0, 0);
        EXPECT_FALSE(stack->CanUndo());

        stack->Redo();
        expectNumbers(1, 0);
        stack->Redo();
        expectNumbers(3, 20);
        stack->Redo();
        expectNumbers(3, 40);
        EXPECT_FALSE(stack->CanRedo());
        EXPECT_EQ(stack->EventCount(), 5);
    }

    stack->Undo();
    // A new change after an undo drops the steps that could be redone.
    numbers->Set(0, 5);
    EXPECT_FALSE(stack->CanRedo());
}

TEST_F(UndoStack, MergesEventsWithinAStepOnly)
{
    stack->MergeEvents(1);
    numbers->Set(0, 1);
    numbers->Set(0, 2);
    numbers->Set(1, 3);
    // The two changes of number 0 merged into one event; the change of number 1 has another index
    // and began a new step.
    EXPECT_EQ(stack->UndoSteps().size(), 2u);
    {
        const CUndoStackGroup group(stack);
        numbers->Set(1, 4);
        numbers->Set(1, 5);
    }
    numbers->Set(1, 6);
    // In the group, 4 and 5 merged with each other but not with the 3 before it, and 6 did not
    // join the closed group. That makes four steps of one event each.
    EXPECT_EQ(stack->UndoSteps().size(), 4u);
    EXPECT_EQ(stack->EventCount(), 4);

    stack->Undo();
    expectNumbers(2, 5);
    // The last step on the stack is the group that ended at 5, and an undo has just been done, so
    // 7 starts a step of its own.
    numbers->Set(1, 7);
    stack->Undo();
    stack->Undo();
    expectNumbers(2, 3);
    stack->Undo();
    stack->Undo();
    expectNumbers(0, 0);

    // With 0 the events are still offered to each other, but takeIn refuses without permission, so
    // two changes of the same number stay two steps.
    stack->MergeEvents(0);
    numbers->Set(0, 1);
    numbers->Set(0, 2);
    EXPECT_EQ(stack->UndoSteps().size(), 2u);
}

TEST_F(UndoStack, ShowsTheLastEventOnlyToItsOwnStep)
{
    CPtr<IUndoEvent> event;
    int unused = 0;
    numbers->Set(0, 1);
    EXPECT_NE(stack->GetLastEvent(event, unused), 0);
    EXPECT_EQ(event.Ptr(), stack->UndoSteps()[0][0].Ptr());
    {
        const CUndoStackGroup group(stack);
        // Opening a group hides the event before it, so nothing recorded inside can merge with it.
        // Only the returned number tells this, as event keeps its former value.
        EXPECT_EQ(stack->GetLastEvent(event, unused), 0);
        numbers->Set(0, 2);
        EXPECT_NE(stack->GetLastEvent(event, unused), 0);
    }
    EXPECT_EQ(stack->GetLastEvent(event, unused), 0);
}
