// A set of integers from 0 on, for sets that consist of few runs.
//
//   intervals   [Begin, End) ...     not empty, ascending, at least one integer between two
//
// Looking an integer up is a binary search; set operations are one pass over the intervals.
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/Interval.h"

class CIntervalArray {
public:
    // The number of integers in the set.
    int Count() const { return count; }
    const Brv::CArray<CInterval>& Intervals() const { return intervals; }
    bool Has(int value) const;

    void Add(int value);
    void Add(const CInterval& interval);
    void Merge(const CIntervalArray& other);
    // The set becomes the integers of [from, to) that were not in it. It must lie between the
    // two; `to` itself may be in it.
    void Invert(int from, int to);
    void DeleteAll();

    // Raises an internal error when the set is not as described above.
    void Check() const;

private:
    Brv::CArray<CInterval> intervals;
    int count = 0;

    int findEndAfter(int value) const;
    void unite(const CInterval* others, int otherCount);
    void replace(Brv::CArray<CInterval>& newIntervals);
};
