// Long runs of edits that are undone and done again.
//
//   Testing::ExpectEveryStateBack(stack, 800, [&] { script.Edit(); }, [&] { return script.State(); }, [&] { page.Check(); });
#pragma once

#include "Support/UndoStack.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace Testing {

// Makes edits, each one step of the stack, and now and then undoes one; then goes all the way back and forth
// again. After each step `check` runs, and `state` must give what it gave there before.
template<class TEdit, class TState, class TCheck>
void ExpectEveryStateBack(CUndoStack& stack, int editCount, TEdit edit, TState state, TCheck check)
{
    // One for each number of steps that can be undone.
    std::vector<decltype(state())> states{ state() };
    const auto checkStep = [&](const char* action) {
        const std::size_t steps = stack.UndoSteps().size();
        SCOPED_TRACE(std::string(action) + " step " + std::to_string(steps));
        ASSERT_NO_FATAL_FAILURE(check());
        ASSERT_TRUE(state() == states[steps]);
    };
    for (int i = 0; i < editCount; i++) {
        const std::size_t steps = stack.UndoSteps().size();
        stack.BeginGroup();
        edit();
        stack.EndGroup();
        // An edit may change nothing.
        if (stack.UndoSteps().size() > steps) {
            states.resize(steps + 1);
            states.push_back(state());
        }
        ASSERT_NO_FATAL_FAILURE(checkStep("edited to"));
        if (i % 5 == 4 && stack.CanUndo()) {
            stack.Undo();
            ASSERT_NO_FATAL_FAILURE(checkStep("undone to"));
        }
    }
    while (stack.CanUndo()) {
        stack.Undo();
        ASSERT_NO_FATAL_FAILURE(checkStep("undone to"));
    }
    while (stack.CanRedo()) {
        stack.Redo();
        ASSERT_NO_FATAL_FAILURE(checkStep("redone to"));
    }
}

} // namespace Testing
