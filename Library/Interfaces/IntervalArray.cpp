/*
 * Keeps a set of integers as sorted half-open runs with a gap between neighbours, so one binary
 * search on the ends finds where a value is or belongs. Single values are patched in place and
 * raise the count by one; whole intervals, merges and inversion build a new list in one pass and
 * hand it to replace, which recounts the integers.
 */
#include "Interfaces/IntervalArray.h"

#include <algorithm>
#include <climits>

using Brv::CArray;
using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"src/IntervalArray";

int sumOfLengths(const CArray<CInterval>& intervals)
{
    int sum = 0;
    for (const CInterval& interval : intervals) {
        sum += interval.End - interval.Begin;
    }
    return sum;
}

// Appends an interval that begins no earlier than the last one; joins them where they touch.
void appendJoined(CArray<CInterval>& intervals, const CInterval& next)
{
    // The max keeps a last interval that reaches further: [2, 9) followed by [3, 5) stays [2, 9),
    // while [2, 5) followed by [5, 7) becomes [2, 7).
    if (!intervals.IsEmpty() && next.Begin <= intervals.Last().End) {
        intervals.Last().End = std::max(intervals.Last().End, next.End);
    } else {
        intervals.Add(next);
    }
}

} // namespace

bool CIntervalArray::Has(int value) const
{
    Require(value >= 0, unitName, 102);
    const int index = findEndAfter(value);
    return index < intervals.Size() && intervals[index].Begin <= value;
}

void CIntervalArray::Add(int value)
{
    // The largest int has no end after it.
    Require(value >= 0 && value < INT_MAX, unitName, 18);
    const int index = findEndAfter(value);
    const bool hasNext = index < intervals.Size();
    if (hasNext && intervals[index].Begin <= value) {
        return;
    }
    const bool touchesNext = hasNext && intervals[index].Begin == value + 1;
    const bool touchesPrevious = index > 0 && intervals[index - 1].End == value;
    // Adding 4 to [2, 4) [5, 8) closes the gap: the later interval becomes [2, 8) and the earlier
    // one goes. Begin is copied first, because DeleteAt shifts the indexes.
    if (touchesNext && touchesPrevious) {
        intervals[index].Begin = intervals[index - 1].Begin;
        intervals.DeleteAt(index - 1);
    } else if (touchesNext) {
        intervals[index].Begin = value;
    } else if (touchesPrevious) {
        intervals[index - 1].End = value + 1;
    } else {
        intervals.InsertAt({ value, value + 1 }, index);
    }
    count++;
}

void CIntervalArray::Add(const CInterval& interval)
{
    // Tested before the range, so an empty interval is accepted wherever it lies, even below 0.
    if (interval.Begin == interval.End) {
        return;
    }
    Require(interval.Begin >= 0 && interval.Begin < interval.End, unitName, 54);
    unite(&interval, 1);
}

void CIntervalArray::Merge(const CIntervalArray& other)
{
    if (&other != this) {
        unite(other.intervals.Ptr(), other.intervals.Size());
    }
}

void CIntervalArray::Invert(int from, int to)
{
    Require(from >= 0 && from <= to, unitName, 171);
    Require(intervals.IsEmpty() || (intervals[0].Begin >= from && intervals.Last().End - 1 <= to), unitName, 172);
    CArray<CInterval> gaps;
    gaps.SetBufferSize(intervals.Size() + 1);
    int gapBegin = from;
    for (const CInterval& interval : intervals) {
        const int gapEnd = std::min(to, interval.Begin);
        if (gapBegin < gapEnd) {
            gaps.Add({ gapBegin, gapEnd });
        }
        gapBegin = interval.End;
    }
    // When `to` itself is in the set, gapBegin is to + 1 here and no gap follows. Inverting [3, 5)
    // from 0 to 8 gives [0, 3) and [5, 8).
    if (gapBegin < to) {
        gaps.Add({ gapBegin, to });
    }
    replace(gaps);
}

void CIntervalArray::DeleteAll()
{
    intervals.DeleteAll();
    count = 0;
}

void CIntervalArray::Check() const
{
    int freeFrom = 0;
    for (const CInterval& interval : intervals) {
        // Since freeFrom is one past the previous end, intervals that merely touch, such as [1, 3)
        // [3, 5), are rejected too.
        Require(freeFrom <= interval.Begin && interval.Begin < interval.End, unitName);
        // Saturates after the last possible interval.
        freeFrom = interval.End == INT_MAX ? INT_MAX : interval.End + 1;
    }
    Require(count == sumOfLengths(intervals), unitName);
}

// The first interval that ends after the value: the one that holds it, or would follow it.
int CIntervalArray::findEndAfter(int value) const
{
    const auto* const found = std::upper_bound(intervals.begin(), intervals.end(), value,
        [](int number, const CInterval& interval) { return number < interval.End; });
    return static_cast<int>(found - intervals.begin());
}

void CIntervalArray::unite(const CInterval* others, int otherCount)
{
    CArray<CInterval> united;
    united.SetBufferSize(intervals.Size() + otherCount);
    const CInterval* const othersEnd = others + otherCount;
    for (const CInterval& interval : intervals) {
        // Both lists ascend, so taking the smaller Begin each time gives appendJoined the order it
        // needs; on a tie the set's own interval goes first.
        for (; others != othersEnd && others->Begin < interval.Begin; others++) {
            appendJoined(united, *others);
        }
        appendJoined(united, interval);
    }
    for (; others != othersEnd; others++) {
        appendJoined(united, *others);
    }
    replace(united);
}

void CIntervalArray::replace(CArray<CInterval>& newIntervals)
{
    newIntervals.MoveTo(intervals);
    count = sumOfLengths(intervals);
}
