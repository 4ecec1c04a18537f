// Run-length arrays whose values have an archive form of their own:
//
//   int32 count | { int32 length, value } ...
#pragma once

#include "BrevoObjects/RleArray.h"

#include <climits>

template<class T, class TStoreValue>
void StoreRuns(Brv::CArchive& archive, const Brv::CRleArray<T>& runs, TStoreValue storeValue)
{
    archive << runs.Groups().Size();
    for (const auto& group : runs.Groups()) {
        archive << group.RunLength;
        storeValue(group.Value);
    }
}

// `loadValue` gets a default value to fill.
template<class T, class TLoadValue>
void LoadRuns(Brv::CArchive& archive, Brv::CRleArray<T>& runs, TLoadValue loadValue)
{
    runs.DeleteAll();
    const int count = archive.ReadCount(sizeof(typename Brv::CRleArray<T>::CGroup));
    for (int i = 0; i < count; i++) {
        int length = 0;
        archive >> length;
        if (length < 1 || length > INT_MAX - runs.Size()) {
            archive.RaiseBadArchive();
        }
        T value{};
        loadValue(value);
        runs.Add(value, length);
    }
}

// In the array's own form, which has a total before the runs. They tell it better.
template<class T>
void LoadRunsWithTotal(Brv::CArchive& archive, Brv::CRleArray<T>& runs)
{
    int total = 0;
    archive >> total;
    LoadRuns(archive, runs, [&](T& value) { archive >> value; });
}
