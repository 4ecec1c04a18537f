// One value per position, held as runs of equal neighbours: for the properties of the
// characters of a text, which change rarely.
//
//   groups: (3, a) (1, b) (2, a)     =     a a a b a a     total = 6
//                  ^ cachedGroup = 1, cachedStart = 3
//
// Each run has at least one position and neighbouring runs differ. Every lookup walks from
// the group found last and remembers the one it finds, so that walking over the positions
// costs a constant amount per step. For that reason one array must not be used by two
// threads at once, not even for reading.
//
// Loading takes the data as stored, so any run may have a false length. Only the runs before
// the cached group are known to be sound: they add up to cachedStart.
#pragma once

#include "BrevoObjects/Array.h"
#include "ObjectLibrary/Errors.h"

#include <algorithm>
#include <climits>
#include <type_traits>
#include <utility>

namespace Brv {

template<class T, class TMemoryManager = CurrentMemoryManager>
class CRleArray {
public:
    struct CGroup {
        int RunLength = 0;
        T Value = T();

        void Serialize(CArchive& archive);
    };
    using CGroups = CArray<CGroup, TMemoryManager>;

    CRleArray() noexcept = default;
    CRleArray(const CRleArray& other) = default;
    CRleArray(CRleArray&& other) noexcept { *this = std::move(other); }
    CRleArray& operator=(const CRleArray& other) { return *this = CRleArray(other); }
    CRleArray& operator=(CRleArray&& other) noexcept;

    int Size() const { return total; }
    bool IsEmpty() const { return total == 0; }
    const T& GetAt(int pos) const { return groups[findGroup(pos)].Value; }
    // The index of the group that holds the position, and the position at which it begins.
    int FindGroup(int pos, int& groupStart) const;
    const CGroups& Groups() const { return groups; }
    // Calls `action(value, count)` for each run of the range, or its part there.
    template<class TAction>
    void ForEachRun(int from, int count, TAction action) const;

    void Add(const T& value, int count);
    void InsertAt(const T& value, int pos, int count);
    void SetAt(const T& value, int pos);
    void DeleteAt(int pos, int count);
    void DeleteAll();
    // These copy `count` positions of another array that begin at `from`.
    void Add(const CRleArray& source, int from, int count);
    void InsertAt(const CRleArray& source, int pos, int from, int count);
    // Makes room for so many more runs at one place, so that inserting them needs no memory.
    void Reserve(int runCount);

    // The total and the groups.
    void Serialize(CArchive& archive);

    // Raises an internal error when the data is not as described above.
    void Check() const;

private:
    CGroups groups;
    int total = 0;
    mutable int cachedGroup = 0;
    mutable int cachedStart = 0;

    static constexpr const wchar_t* unitName = L"BrevoObjects/Inc/RleArray";

    int findGroup(int pos) const;
    void requireRange(int pos, int count) const;
    void lengthen(int group, int count);
    bool hasValue(int group, const T& value) const;
    void mergeWithPrevious(int group);
    void insertInside(int group, int head, int tail, const T& value, int count);
};

template<>
struct CIsBitwiseMovable<CRleArray<int>::CGroup> : std::true_type {};
template<>
struct CIsBitwiseMovable<CRleArray<unsigned>::CGroup> : std::true_type {};

template<class T, class TMemoryManager>
void CRleArray<T, TMemoryManager>::CGroup::Serialize(CArchive& archive)
{
    archive.Serialize(RunLength);
    // An address means nothing in a file: only the length of its run is kept.
    if constexpr (!std::is_same_v<T, void*>) {
        archive.Serialize(Value);
    }
}

template<class T, class TMemoryManager>
CRleArray<T, TMemoryManager>& CRleArray<T, TMemoryManager>::operator=(CRleArray&& other) noexcept
{
    groups = std::move(other.groups);
    total = std::exchange(other.total, 0);
    cachedGroup = std::exchange(other.cachedGroup, 0);
    cachedStart = std::exchange(other.cachedStart, 0);
    return *this;
}

template<class T, class TMemoryManager>
int CRleArray<T, TMemoryManager>::findGroup(int pos) const
{
    Require(pos >= 0 && pos < total, unitName, 504);
    int group = cachedGroup;
    int start = cachedStart;
    while (start > pos) {
        group--;
        start -= groups[group].RunLength;
    }
    while (true) {
        Require(group < groups.Size(), unitName, 504);
        const int runLength = groups[group].RunLength;
        if (runLength > pos - start) {
            break;
        }
        Require(runLength >= 0, unitName, 504);
        start += runLength;
        group++;
    }
    cachedGroup = group;
    cachedStart = start;
    return group;
}

template<class T, class TMemoryManager>
int CRleArray<T, TMemoryManager>::FindGroup(int pos, int& groupStart) const
{
    const int group = findGroup(pos);
    groupStart = cachedStart;
    return group;
}

template<class T, class TMemoryManager>
void CRleArray<T, TMemoryManager>::requireRange(int pos, int count) const
{
    Require(pos >= 0 && count >= 0 && pos <= total - count, unitName, 504);
}

template<class T, class TMemoryManager>
void CRleArray<T, TMemoryManager>::lengthen(int group, int count)
{
    int runLength = 0;
    Require(!__builtin_add_overflow(groups[group].RunLength, count, &runLength), unitName, 504);
    groups[group].RunLength = runLength;
}

// False for an index outside the groups.
template<class T, class TMemoryManager>
bool CRleArray<T, TMemoryManager>::hasValue(int group, const T& value) const
{
    return group >= 0 && group < groups.Size() && groups[group].Value == value;
}

template<class T, class TMemoryManager>
void CRleArray<T, TMemoryManager>::mergeWithPrevious(int group)
{
    if (group < groups.Size() && hasValue(group - 1, groups[group].Value)) {
        lengthen(group - 1, groups[group].RunLength);
        groups.DeleteAt(group);
    }
}

// Puts a run into a group, of which the first `head` positions stay before it and the last
// `tail` behind it; one of the two may be 0.
template<class T, class TMemoryManager>
void CRleArray<T, TMemoryManager>::insertInside(int group, int head, int tail, const T& value, int count)
{
    if (head > 0 && tail > 0) {
        CGroup rest{ tail, groups[group].Value };
        groups.InsertAt(CGroup{ count, value }, group + 1, 2);
        groups[group + 2] = std::move(rest);
        groups[group].RunLength = head;
    } else if (head > 0) {
        groups.InsertAt(CGroup{ count, value }, group + 1);
        groups[group].RunLength = head;
    } else {
        groups.InsertAt(CGroup{ count, value }, group);
        groups[group + 1].RunLength = tail;
    }
}

template<class T, class TMemoryManager>
void CRleArray<T, TMemoryManager>::Add(const T& value, int count)
{
    if (count == 0) {
        return;
    }
    Require(count > 0 && total <= INT_MAX - count, unitName, 504);
    if (hasValue(groups.Size() - 1, value)) {
        lengthen(groups.Size() - 1, count);
    } else {
        if (groups.IsEmpty()) {
            // Most arrays never have another run.
            groups.SetBufferSize(1);
        }
        groups.Add(CGroup{ count, value });
    }
    total += count;
}

template<class T, class TMemoryManager>
void CRleArray<T, TMemoryManager>::InsertAt(const T& value, int pos, int count)
{
    if (count == 0) {
        return;
    }
    if (pos == total) {
        Add(value, count);
        return;
    }
    Require(count > 0 && total <= INT_MAX - count, unitName, 504);
    const int group = findGroup(pos);
    const int head = pos - cachedStart;
    if (hasValue(group, value)) {
        lengthen(group, count);
    } else if (head == 0 && hasValue(group - 1, value)) {
        lengthen(group - 1, count);
        cachedStart += count;
    } else {
        insertInside(group, head, groups[group].RunLength - head, value, count);
    }
    total += count;
}

template<class T, class TMemoryManager>
void CRleArray<T, TMemoryManager>::SetAt(const T& value, int pos)
{
    const int group = findGroup(pos);
    if (hasValue(group, value)) {
        return;
    }
    const int head = pos - cachedStart;
    const int tail = groups[group].RunLength - head - 1;
    if (head == 0 && hasValue(group - 1, value)) {
        cachedGroup = group - 1;
        cachedStart -= groups[group - 1].RunLength;
        lengthen(group - 1, 1);
        groups[group].RunLength = tail;
        if (tail == 0) {
            groups.DeleteAt(group);
            mergeWithPrevious(group);
        }
    } else if (tail == 0 && hasValue(group + 1, value)) {
        lengthen(group + 1, 1);
        groups[group].RunLength = head;
        if (head == 0) {
            groups.DeleteAt(group);
        }
    } else if (head == 0 && tail == 0) {
        groups[group].Value = value;
    } else {
        insertInside(group, head, tail, value, 1);
    }
}

template<class T, class TMemoryManager>
void CRleArray<T, TMemoryManager>::DeleteAt(int pos, int count)
{
    if (count == 0) {
        return;
    }
    requireRange(pos, count);
    const int first = findGroup(pos);
    const int head = pos - cachedStart;
    // The last group concerned, and how much of it stays.
    int last = first;
    int tail = groups[first].RunLength - head;
    int rest = count;
    while (tail < rest) {
        rest -= tail;
        last++;
        Require(last < groups.Size() && groups[last].RunLength > 0, unitName, 504);
        tail = groups[last].RunLength;
    }
    tail -= rest;

    // The start of the group before does not move.
    cachedGroup = std::max(first - 1, 0);
    cachedStart = first > 0 ? cachedStart - groups[first - 1].RunLength : 0;
    total -= count;
    if (first == last && head + tail > 0) {
        groups[first].RunLength = head + tail;
        return;
    }
    groups[last].RunLength = tail;
    const int firstRemoved = head > 0 ? first + 1 : first;
    if (head > 0) {
        groups[first].RunLength = head;
    }
    groups.DeleteAt(firstRemoved, last + (tail == 0 ? 1 : 0) - firstRemoved);
    mergeWithPrevious(firstRemoved);
}

template<class T, class TMemoryManager>
void CRleArray<T, TMemoryManager>::DeleteAll()
{
    groups.DeleteAll();
    total = 0;
    cachedGroup = 0;
    cachedStart = 0;
}

template<class T, class TMemoryManager>
template<class TAction>
void CRleArray<T, TMemoryManager>::ForEachRun(int from, int count, TAction action) const
{
    if (count == 0) {
        return;
    }
    requireRange(from, count);
    int group = findGroup(from);
    int available = groups[group].RunLength - (from - cachedStart);
    while (true) {
        const int taken = std::min(available, count);
        action(groups[group].Value, taken);
        count -= taken;
        if (count == 0) {
            return;
        }
        group++;
        Require(group < groups.Size() && groups[group].RunLength > 0, unitName, 504);
        available = groups[group].RunLength;
    }
}

template<class T, class TMemoryManager>
void CRleArray<T, TMemoryManager>::Add(const CRleArray& source, int from, int count)
{
    Require(&source != this, unitName, 270);
    source.ForEachRun(from, count, [this](const T& value, int length) { Add(value, length); });
}

template<class T, class TMemoryManager>
void CRleArray<T, TMemoryManager>::InsertAt(const CRleArray& source, int pos, int from, int count)
{
    Require(&source != this, unitName, 360);
    source.ForEachRun(from, count, [this, &pos](const T& value, int length) {
        InsertAt(value, pos, length);
        pos += length;
    });
}

template<class T, class TMemoryManager>
void CRleArray<T, TMemoryManager>::Reserve(int runCount)
{
    // Most arrays stay as short as they are.
    constexpr int fewRuns = 4;
    // The first may split a run in two.
    const long long needed = groups.Size() + runCount + 1LL;
    if (needed > groups.Capacity()) {
        const long long capacity = needed <= fewRuns ? needed : GrownCapacity(groups.Capacity(), needed, 8);
        groups.SetBufferSize(static_cast<int>(std::min<long long>(capacity, INT_MAX)));
    }
}

template<class T, class TMemoryManager>
void CRleArray<T, TMemoryManager>::Serialize(CArchive& archive)
{
    if (archive.IsLoading()) {
        // First, since a load that fails leaves fewer groups behind.
        DeleteAll();
    }
    archive.Serialize(total);
    if (total < 0) {
        total = 0;
        archive.RaiseBadArchive();
    }
    groups.Serialize(archive);
}

template<class T, class TMemoryManager>
void CRleArray<T, TMemoryManager>::Check() const
{
    long long sum = 0;
    for (int i = 0; i < groups.Size(); i++) {
        Require(groups[i].RunLength > 0, unitName);
        Require(!hasValue(i - 1, groups[i].Value), unitName);
        Require(i != cachedGroup || sum == cachedStart, unitName);
        sum += groups[i].RunLength;
    }
    Require(sum == total, unitName);
    Require(cachedGroup < std::max(groups.Size(), 1), unitName);
    Require(!groups.IsEmpty() || cachedStart == 0, unitName);
}

// What loading gives, made sound: the runs must add up to the total, and equal neighbours join.
// `mend` gives the value to take for a stored one.
template<class T, class TMend>
CRleArray<T> SoundRuns(const CArchive& archive, const CRleArray<T>& loaded, TMend mend)
{
    CRleArray<T> runs;
    for (const auto& group : loaded.Groups()) {
        if (group.RunLength < 0 || group.RunLength > loaded.Size() - runs.Size()) {
            archive.RaiseBadArchive();
        }
        runs.Add(mend(group.Value), group.RunLength);
    }
    if (runs.Size() != loaded.Size()) {
        archive.RaiseBadArchive();
    }
    return runs;
}

template<class T>
CRleArray<T> SoundRuns(const CArchive& archive, const CRleArray<T>& loaded)
{
    return SoundRuns(archive, loaded, [](const T& value) -> const T& { return value; });
}

} // namespace Brv
