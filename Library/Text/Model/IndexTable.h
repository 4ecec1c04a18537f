// Values to which many places refer by a 16-bit index: a value is added when it is first
// needed and keeps its index.
//
//   values  [0, size)                               size <= NoIndex
//   slots   empty while the values are few, then a hash table of their indexes, half empty
//
// The same value may stand at several indexes; a search finds the first.
#pragma once

#include "BrevoObjects/Array.h"
#include "BrevoObjects/DefaultHash.h"

#include <algorithm>
#include <bit>

template<class T>
class CIndexTable {
public:
    // The index of no value.
    static constexpr unsigned short NoIndex = 0xFFFF;

    int Size() const { return values.Size(); }
    const T& operator[](int index) const { return values[index]; }

    bool operator==(const CIndexTable& other) const { return std::ranges::equal(values, other.values, THash::IsEqual); }

    // NoIndex when the table has no such value.
    unsigned short Find(const T& value) const;
    // Adds the value when the table has none like it.
    unsigned short IndexOf(const T& value);
    // Adds the value in any case.
    void Add(const T& value);
    void SetAt(int index, const T& value);

    // As an array of the values.
    void Serialize(Brv::CArchive& archive);
    void Check() const;

private:
    using THash = Brv::CDefaultHash<T>;
    static constexpr int mostWithoutSlots = 16;

    Brv::CArray<T> values;
    // Made by the first search that needs them.
    mutable Brv::CArray<unsigned short> slots;

    static void require(bool condition, int line = __builtin_LINE()) { Brv::Require(condition, L"Text/IndexTable", line); }
    int findSlot(const T& value) const;
    void makeSlots() const;
};

// The slot that leads to the value, or the empty one that may.
template<class T>
int CIndexTable<T>::findSlot(const T& value) const
{
    const int mask = slots.Size() - 1;
    int slot = static_cast<int>(THash::HashKey(value) & static_cast<unsigned>(mask));
    while (slots[slot] != NoIndex && !THash::IsEqual(values[slots[slot]], value)) {
        slot = (slot + 1) & mask;
    }
    return slot;
}

template<class T>
void CIndexTable<T>::makeSlots() const
{
    slots.DeleteAll();
    slots.Add(NoIndex, static_cast<int>(std::bit_ceil(4u * static_cast<unsigned>(values.Size()))));
    for (int i = 0; i < values.Size(); i++) {
        unsigned short& index = slots[findSlot(values[i])];
        if (index == NoIndex) {
            index = static_cast<unsigned short>(i);
        }
    }
}

template<class T>
unsigned short CIndexTable<T>::Find(const T& value) const
{
    const int size = values.Size();
    if (size <= mostWithoutSlots) {
        for (int i = 0; i < size; i++) {
            if (THash::IsEqual(values[i], value)) {
                return static_cast<unsigned short>(i);
            }
        }
        return NoIndex;
    }
    // Room for one more, which IndexOf may add.
    if (slots.Size() < 2 * (size + 1)) {
        makeSlots();
    }
    return slots[findSlot(value)];
}

template<class T>
unsigned short CIndexTable<T>::IndexOf(const T& value)
{
    const unsigned short known = Find(value);
    if (known != NoIndex) {
        return known;
    }
    const int size = values.Size();
    if (size <= mostWithoutSlots) {
        Add(value);
    } else {
        require(size < NoIndex);
        values.Add(value);
        slots[findSlot(value)] = static_cast<unsigned short>(size);
    }
    return static_cast<unsigned short>(size);
}

template<class T>
void CIndexTable<T>::Add(const T& value)
{
    require(values.Size() < NoIndex);
    if (values.IsEmpty()) {
        // Most tables never have another value.
        values.SetBufferSize(1);
    }
    values.Add(value);
    slots.DeleteAll();
}

template<class T>
void CIndexTable<T>::SetAt(int index, const T& value)
{
    values[index] = value;
    slots.DeleteAll();
}

template<class T>
void CIndexTable<T>::Serialize(Brv::CArchive& archive)
{
    if (archive.IsLoading()) {
        slots.DeleteAll();
    }
    values.Serialize(archive);
    if (values.Size() > NoIndex) {
        values.DeleteAll();
        archive.RaiseBadArchive();
    }
}

template<class T>
void CIndexTable<T>::Check() const
{
    require(values.Size() <= NoIndex);
    for (int i = 0; i < values.Size() && !slots.IsEmpty(); i++) {
        const int first = slots[findSlot(values[i])];
        require(first <= i && THash::IsEqual(values[first], values[i]));
    }
}
