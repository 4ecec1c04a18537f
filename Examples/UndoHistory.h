// The program's undo history. The library never keeps one: it records edits on the stack that the
// program attaches. ITextStorage.h tells which ones.
//
//   history->Add(page);             loaded, before its first edit
//   {
//       const CUndoStackGroup command(history);
//       ...                         its edits
//   }
//   if (history->CanUndo()) {
//       history->Undo();
//   }
//   history->End();
//
// End the history before all pages are unloaded, the structure is built anew or the document is closed.
#pragma once

#include "Interfaces/Undoable.h"
#include "Interfaces/UndoStackGroup.h"
#include "Text/Content/ITextStorage.h"
#include "Text/Document/IPages.h"

#include <algorithm>
#include <vector>

class CUndoHistory : public IUndoStack {
public:
    // Records the edits of the page from now on, and keeps it loaded: they can be undone nowhere else.
    void Add(IPage* page)
    {
        ITextStorage* const storage = page->GetTextStorageRW();
        IUndoable* const recorded = Brv::CheckedCast<IUndoable>(storage);
        if (recorded->GetUndoStack() == this) {
            return;
        }
        pages.push_back({ Brv::CPtr<IPage>(page), Brv::CPtr<ITextStorage>(storage) });
        page->AddLock(false);
        recorded->AttachUndoStack(this);
    }

    // Forgets all steps and lets the pages go.
    void End()
    {
        steps.clear();
        for (const CPageOfHistory& added : pages) {
            Brv::CheckedCast<IUndoable>(added.Storage)->AttachUndoStack(nullptr);
            if (added.IsThere() && added.Page->IsLocked()) {
                added.Page->AddLock(true);
            }
        }
        pages.clear();
    }

    // False also when one of the pages was unloaded after all.
    bool CanUndo() const { return !steps.empty() && std::ranges::all_of(pages, &CPageOfHistory::IsThere); }

    // Takes back the last step: the events of a group, or a single one. Only if CanUndo.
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
    void EndGroup() override
    {
        openGroups--;
        if (openGroups == 0 && !steps.empty() && steps.back().empty()) {
            steps.pop_back();
        }
    }
    void OnDetach() override {}
    void AddEvent(IUndoEvent* event) override
    {
        // A command can end the history.
        if (openGroups == 0 || steps.empty()) {
            steps.emplace_back();
        }
        steps.back().push_back(event);
    }
    // Only inside a group may the next edit join the last event.
    int GetLastEvent(Brv::CPtr<IUndoEvent>& event, int&) override
    {
        if (openGroups == 0 || steps.empty() || steps.back().empty()) {
            return 0;
        }
        event = steps.back().back();
        return 1;
    }

private:
    using CStep = std::vector<Brv::CPtr<IUndoEvent>>;

    struct CPageOfHistory {
        Brv::CPtr<IPage> Page;
        Brv::CPtr<ITextStorage> Storage;

        bool IsThere() const { return Page->GetTextStorageRW() == Storage; }
    };

    std::vector<CPageOfHistory> pages;
    std::vector<CStep> steps;
    int openGroups = 0;
};
