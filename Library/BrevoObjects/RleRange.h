// Rewriting a range of a run-length array run by run, in two steps: the first makes the new runs
// and may fail, the second puts them in their place.
//
//   CRleArray<int> changed = ChangedRange(runs, pos, count, [](int& value) { value++; });
//   runs.Reserve(changed.Groups().Size());
//   ReplaceRange(runs, pos, count, std::move(changed));          needs no memory
#pragma once

#include "BrevoObjects/RleArray.h"

namespace Brv {

// The range with the value of each run changed, the last run first.
template<class T, class TChange>
CRleArray<T> ChangedRange(const CRleArray<T>& runs, int pos, int count, TChange change)
{
    typename CRleArray<T>::CGroups groups;
    runs.ForEachRun(pos, count, [&](const T& value, int length) { groups.Add({ length, value }); });
    for (int i = groups.Size() - 1; i >= 0; i--) {
        change(groups[i].Value);
    }
    CRleArray<T> changed;
    for (const auto& group : groups) {
        changed.Add(group.Value, group.RunLength);
    }
    return changed;
}

template<class T>
void ReplaceRange(CRleArray<T>& runs, int pos, int count, CRleArray<T>&& newRuns)
{
    if (count == runs.Size()) {
        runs = std::move(newRuns);
        return;
    }
    runs.DeleteAt(pos, count);
    runs.InsertAt(newRuns, pos, 0, newRuns.Size());
}

// Makes loaded runs cover exactly so many positions, whatever the archive says: what is too much
// goes, what is missing gets the default value.
template<class T>
void FitRuns(CRleArray<T>& runs, int size)
{
    CRleArray<T> fitted;
    for (const auto& group : runs.Groups()) {
        const int length = std::min(group.RunLength, size - fitted.Size());
        if (length < 1) {
            break;
        }
        fitted.Add(group.Value, length);
    }
    fitted.Add(T(), size - fitted.Size());
    runs = std::move(fitted);
}

} // namespace Brv
