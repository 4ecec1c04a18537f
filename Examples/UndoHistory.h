// The program's undo history. The library never keeps one: it records edits on the stack that the
// program attaches. ITextStorage.h tells which ones.
#pragma once

#include "Interfaces/IUndoStack.h"

#include <vector>

class CUndoHistory : public IUndoStack {
public:
    // Takes back the last step: the events of a group, or a single one. There must be one. Pages that are no longer
    // loaded can change, too. SaveAllChanges has them written; with SavePage goes CDocumentFolder::SaveUndone.
    void Undo()
    {
        const CStep step = std::move(steps.back());
        steps.pop_back();
        const std::size_t count = steps.size();
        for (auto event = step.rbegin(); event != step.rend(); ++event) {
            (*event)->Undo();
        }
        // Undoing is an edit like any other. A history with redo would keep what it recorded.
        steps.resize(count);
    }

    void BeginGroup() override
    {
        if (openGroups == 0) {
            steps.emplace_back();
        }
        openGroups++;
    }
    void EndGroup() override { openGroups--; }
    void OnDetach() override {}
    void AddEvent(IUndoEvent* event) override
    {
        if (openGroups == 0) {
            steps.emplace_back();
        }
        steps.back().push_back(event);
    }
    // Only inside a group may the next edit join the last event.
    int GetLastEvent(Brv::CPtr<IUndoEvent>& event, int&) override
    {
        if (openGroups == 0 || steps.back().empty()) {
            return 0;
        }
        event = steps.back().back();
        return 1;
    }

private:
    using CStep = std::vector<Brv::CPtr<IUndoEvent>>;

    std::vector<CStep> steps;
    int openGroups = 0;
};
