// One value per position, where nearly every paragraph has the default one throughout.
//
//   total = 5, no runs          - - - - -         takes no memory
//   total = 5, runs             - a a - -         as soon as one position has another value
//
// DefaultArguments make the default value; without any it is T().
#pragma once

#include "BrevoObjects/RleArray.h"

#include <memory>

template<class T, auto... DefaultArguments>
class CSparseRuns {
public:
    CSparseRuns() = default;
    CSparseRuns(CSparseRuns&&) noexcept = default;
    CSparseRuns& operator=(CSparseRuns&&) noexcept = default;

    int Size() const { return total; }
    const T& GetAt(int pos) const;
    // The run that holds the position.
    void GetRange(int pos, int& start, int& length) const;
    // Calls `action(value, count)` for each run of the range, or its part there.
    template<class TAction>
    void ForEachRun(int from, int count, TAction action) const;

    // An insertion that fails leaves some of the new positions at most.
    void InsertAt(const T& value, int pos, int count);
    void InsertAt(const CSparseRuns& source, int pos, int from, int count);
    // Fails before the first change or not at all.
    void Set(const T& value, int pos, int count);
    void DeleteAt(int pos, int count);

    // The form of a run-length array.
    void Serialize(Brv::CArchive& archive);
    void Check() const;

private:
    using CRuns = Brv::CRleArray<T>;

    int total = 0;
    std::unique_ptr<CRuns> runs;

    static void require(bool condition, int line = __builtin_LINE()) { Brv::Require(condition, L"Text/SparseRuns", line); }
    void requireRange(int pos, int count) const { require(pos >= 0 && count >= 0 && pos <= total - count); }
    static const T& defaultValue();
    void makeRuns();
    void dropPlainRuns();
    void load(Brv::CArchive& archive);
};

template<class T, auto... DefaultArguments>
const T& CSparseRuns<T, DefaultArguments...>::defaultValue()
{
    static const T value{ DefaultArguments... };
    return value;
}

template<class T, auto... DefaultArguments>
const T& CSparseRuns<T, DefaultArguments...>::GetAt(int pos) const
{
    requireRange(pos, 1);
    return runs != nullptr ? runs->GetAt(pos) : defaultValue();
}

template<class T, auto... DefaultArguments>
void CSparseRuns<T, DefaultArguments...>::GetRange(int pos, int& start, int& length) const
{
    requireRange(pos, 1);
    if (runs == nullptr) {
        start = 0;
        length = total;
        return;
    }
    const int run = runs->FindGroup(pos, start);
    length = runs->Groups()[run].RunLength;
}

template<class T, auto... DefaultArguments>
template<class TAction>
void CSparseRuns<T, DefaultArguments...>::ForEachRun(int from, int count, TAction action) const
{
    requireRange(from, count);
    if (runs != nullptr) {
        runs->ForEachRun(from, count, action);
    } else if (count > 0) {
        action(defaultValue(), count);
    }
}

template<class T, auto... DefaultArguments>
void CSparseRuns<T, DefaultArguments...>::makeRuns()
{
    if (runs == nullptr) {
        auto made = std::make_unique<CRuns>();
        made->Add(defaultValue(), total);
        runs = std::move(made);
    }
}

template<class T, auto... DefaultArguments>
void CSparseRuns<T, DefaultArguments...>::dropPlainRuns()
{
    const int count = runs != nullptr ? runs->Groups().Size() : 0;
    if (count == 0 || (count == 1 && runs->Groups()[0].Value == defaultValue())) {
        runs = nullptr;
    }
}

template<class T, auto... DefaultArguments>
void CSparseRuns<T, DefaultArguments...>::InsertAt(const T& value, int pos, int count)
{
    require(pos >= 0 && pos <= total && count >= 0 && count <= INT_MAX - total);
    if (runs != nullptr || !(value == defaultValue())) {
        makeRuns();
        runs->InsertAt(value, pos, count);
    }
    total += count;
}

template<class T, auto... DefaultArguments>
void CSparseRuns<T, DefaultArguments...>::InsertAt(const CSparseRuns& source, int pos, int from, int count)
{
    require(&source != this);
    source.ForEachRun(from, count, [this, &pos](const T& value, int length) {
        InsertAt(value, pos, length);
        pos += length;
    });
}

template<class T, auto... DefaultArguments>
void CSparseRuns<T, DefaultArguments...>::Set(const T& value, int pos, int count)
{
    requireRange(pos, count);
    // The new value comes in before the old ones go: only that can fail.
    InsertAt(value, pos, count);
    DeleteAt(pos + count, count);
}

template<class T, auto... DefaultArguments>
void CSparseRuns<T, DefaultArguments...>::DeleteAt(int pos, int count)
{
    requireRange(pos, count);
    total -= count;
    if (runs != nullptr) {
        runs->DeleteAt(pos, count);
        dropPlainRuns();
    }
}

template<class T, auto... DefaultArguments>
void CSparseRuns<T, DefaultArguments...>::Serialize(Brv::CArchive& archive)
{
    if (archive.IsLoading()) {
        load(archive);
    } else if (runs != nullptr) {
        runs->Serialize(archive);
    } else if (total > 0) {
        archive << total << 1 << total << defaultValue();
    } else {
        archive << 0 << 0;
    }
}

// The runs must add up to the total, and equal neighbours join.
template<class T, auto... DefaultArguments>
void CSparseRuns<T, DefaultArguments...>::load(Brv::CArchive& archive)
{
    int storedTotal = 0;
    archive >> storedTotal;
    const int runCount = archive.ReadCount(sizeof(typename CRuns::CGroup));
    CSparseRuns loaded;
    for (int i = 0; i < runCount; i++) {
        int length = 0;
        T value{ DefaultArguments... };
        archive >> length >> value;
        if (length < 0 || length > storedTotal - loaded.total) {
            archive.RaiseBadArchive();
        }
        loaded.InsertAt(value, loaded.total, length);
    }
    if (loaded.total != storedTotal) {
        archive.RaiseBadArchive();
    }
    *this = std::move(loaded);
}

template<class T, auto... DefaultArguments>
void CSparseRuns<T, DefaultArguments...>::Check() const
{
    require(total >= 0);
    if (runs != nullptr) {
        runs->Check();
        require(runs->Size() == total);
    }
}
