// The one sort of the system: in place, without allocation and without recursion.
//
//   const Brv::Ascending<int> order;
//   Brv::doQuickSort(array.Ptr(), array.Size(), &order);
//
// A comparator has two const operations: Predicate(a, b), true when a must stand strictly
// before b, and Swap(a, b), the only way in which elements move; a and b may be one element.
//
// Equal elements may change places, but always in the same way: stored files and searches
// among equal keys depend on it, so no other algorithm may take the place of this one. Only an
// input that would take quadratic time, as no file has unless it is made to, is finished by
// another.
#pragma once

#include <bit>

#include <utility>

namespace Brv {

using std::swap;

template<class T>
struct Ascending {
    bool Predicate(const T& a, const T& b) const { return a < b; }
    void Swap(T& a, T& b) const { Brv::swap(a, b); }
};

// Orders by a function that gives a negative number when the first element goes before the second.
template<class T>
class CCompareByFunction {
public:
    using TFunction = int (*)(const T* a, const T* b);

    explicit CCompareByFunction(TFunction function) : function(function) {}
    bool Predicate(const T& a, const T& b) const { return function(&a, &b) < 0; }
    void Swap(T& a, T& b) const { Brv::swap(a, b); }

private:
    TFunction function;
};

// Orders by what a method of the elements returns.
template<class T, class R, R (T::*Method)() const>
struct AscendingByMethod {
    bool Predicate(const T& a, const T& b) const { return (a.*Method)() < (b.*Method)(); }
    void Swap(T& a, T& b) const { Brv::swap(a, b); }
};

// Sorts a few elements: the greatest goes to the end, then the greatest of the rest.
template<class T, class Compare>
void InsertionSort(T* data, int size, Compare* comparator)
{
    for (int last = size - 1; last > 0; last--) {
        int best = last;
        for (int k = last - 1; k >= 0; k--) {
            if (comparator->Predicate(data[best], data[k])) {
                best = k;
            }
        }
        if (best != last) {
            comparator->Swap(data[best], data[last]);
        }
    }
}

// Gives the final index of the middle element: none before it goes after it, and none
// behind it goes before it.
template<class T, class Compare>
int divideArray(T* data, int size, Compare* comparator)
{
    comparator->Swap(data[0], data[size / 2]);
    int i = 1;
    int j = size - 1;
    while (true) {
        while (i < size && comparator->Predicate(data[i], data[0])) {
            i++;
        }
        while (j > 0 && comparator->Predicate(data[0], data[j])) {
            j--;
        }
        if (j < i) {
            break;
        }
        comparator->Swap(data[i], data[j]);
        i++;
        j--;
    }
    if (j != 0) {
        comparator->Swap(data[0], data[j]);
    }
    return j;
}

// n log n for every input. The greatest element moves from the top of the heap to its end.
template<class T, class Compare>
void HeapSort(T* data, int size, Compare* comparator)
{
    const auto sink = [&](long long parent, int heapSize) {
        while (2 * parent + 1 < heapSize) {
            long long child = 2 * parent + 1;
            if (child + 1 < heapSize && comparator->Predicate(data[child], data[child + 1])) {
                child++;
            }
            if (!comparator->Predicate(data[parent], data[child])) {
                return;
            }
            comparator->Swap(data[parent], data[child]);
            parent = child;
        }
    };
    for (int i = size / 2 - 1; i >= 0; i--) {
        sink(i, size);
    }
    for (int last = size - 1; last > 0; last--) {
        comparator->Swap(data[0], data[last]);
        sink(0, last);
    }
}

template<class T, class Compare>
void doQuickSort(T* data, int size, Compare* comparator)
{
    constexpr int selectionLimit = 8;
    struct CRange {
        T* Data;
        int Size;
    };
    // The larger part waits, so the current range at least halves with each waiting one.
    CRange waiting[64];
    int waitingCount = 0;
    // Comparisons for halving: ordinary inputs need a tenth of this.
    long long budget = 100000 + 16LL * size * std::bit_width(static_cast<unsigned>(size));
    CRange current = { data, size };
    while (true) {
        if (current.Size > selectionLimit && budget > 0) {
            budget -= current.Size;
            const int pivot = divideArray(current.Data, current.Size, comparator);
            CRange smaller = { current.Data, pivot };
            CRange larger = { current.Data + pivot + 1, current.Size - pivot - 1 };
            if (smaller.Size >= larger.Size) {
                std::swap(smaller, larger);
            }
            if (larger.Size > 1) {
                waiting[waitingCount] = larger;
                waitingCount++;
            }
            current = smaller;
            continue;
        }
        if (current.Size > selectionLimit) {
            HeapSort(current.Data, current.Size, comparator);
        } else {
            InsertionSort(current.Data, current.Size, comparator);
        }
        if (waitingCount == 0) {
            return;
        }
        waitingCount--;
        current = waiting[waitingCount];
    }
}

} // namespace Brv
