// A set of few values in one array, strictly ascending. A hash set is the better choice when
// there are many and the order doesn't matter.
#pragma once

#include "BrevoObjects/Array.h"
#include "BrevoObjects/Sorting.h"

#include <algorithm>

template<class T>
class CSmallSet {
public:
    CSmallSet() = default;
    // Any order, duplicates allowed.
    explicit CSmallSet(const Brv::CArray<T>& source);

    int Size() const { return values.Size(); }
    bool IsEmpty() const { return values.IsEmpty(); }
    bool Has(const T& value) const { return std::binary_search(values.begin(), values.end(), value); }
    void CopyTo(Brv::CArray<T>& destination) const { values.CopyTo(destination); }

    void Add(const T& value);
    void Delete(const T& value);
    // Keeps only the values that the other set has too.
    void Intersect(const CSmallSet& other);

    // As an array of the values.
    void Serialize(Brv::CArchive& archive);
    void Check() const;

private:
    Brv::CArray<T> values;

    int placeOf(const T& value) const
    {
        return static_cast<int>(std::lower_bound(values.begin(), values.end(), value) - values.begin());
    }
};

template<class T>
CSmallSet<T>::CSmallSet(const Brv::CArray<T>& source) :
    values(source)
{
    const Brv::Ascending<T> order;
    Brv::doQuickSort(values.Ptr(), values.Size(), &order);
    values.SetSize(static_cast<int>(std::unique(values.begin(), values.end()) - values.begin()));
}

template<class T>
void CSmallSet<T>::Add(const T& value)
{
    if (!Has(value)) {
        values.InsertAt(value, placeOf(value));
    }
}

template<class T>
void CSmallSet<T>::Delete(const T& value)
{
    if (Has(value)) {
        values.DeleteAt(placeOf(value));
    }
}

template<class T>
void CSmallSet<T>::Intersect(const CSmallSet& other)
{
    T* const end = std::remove_if(values.begin(), values.end(), [&](const T& value) { return !other.Has(value); });
    values.SetSize(static_cast<int>(end - values.begin()));
}

template<class T>
void CSmallSet<T>::Serialize(Brv::CArchive& archive)
{
    if (!archive.IsLoading()) {
        Check();
        values.Serialize(archive);
        return;
    }
    // A damaged set leaves this one as it is: it must still be possible to store it.
    CSmallSet loaded;
    loaded.values.Serialize(archive);
    loaded.Check();
    values = std::move(loaded.values);
}

template<class T>
void CSmallSet<T>::Check() const
{
    for (int i = 1; i < values.Size(); i++) {
        Brv::Require(values[i - 1] < values[i], L"Text/SmallSet");
    }
}
