// The growable array on which the whole system stores its data.
//
//   buffer [0, size) elements in order | [size, capacity) raw storage       0 <= size <= capacity
//
// No memory before the first element; the buffer grows by half of itself, at least by 8
// elements, and never shrinks. Bounds are the caller's to keep. Elements are moved with one
// memmove where their type allows it (see BitwiseMovable.h).
#pragma once

#include "BrevoObjects/BitwiseMovable.h"
#include "BrevoObjects/MemoryManagers.h"
#include "BrevoObjects/Object.h"
#include "ObjectLibrary/Archive.h"

#include <cstring>
#include <new>
#include <type_traits>
#include <utility>

namespace Brv {

// Moves `count` elements to raw storage that may overlap them; the old places become raw.
template<class T>
void ArrayMemMove(T* destination, T* source, int count) noexcept
{
    static_assert(std::is_nothrow_move_constructible_v<T>, "an element that fails to move would be lost");
    const auto relocate = [&](int i) {
        new (destination + i) T(std::move(source[i]));
        source[i].~T();
    };
    if (destination > source) {
        for (int i = count - 1; i >= 0; i--) {
            relocate(i);
        }
    } else {
        for (int i = 0; i < count; i++) {
            relocate(i);
        }
    }
}

template<class T, class TMemoryManager = CurrentMemoryManager>
class CArray {
public:
    constexpr CArray() noexcept = default;
    // Complete from the start, so that a copy that fails is cleaned up.
    CArray(const CArray& other) : CArray() { other.CopyTo(*this); }
    CArray(CArray&& other) noexcept { other.MoveTo(*this); }
    ~CArray() { FreeBuffer(); }
    CArray& operator=(const CArray& other)
    {
        other.CopyTo(*this);
        return *this;
    }
    CArray& operator=(CArray&& other) noexcept
    {
        other.MoveTo(*this);
        return *this;
    }

    int Size() const { return size; }
    bool IsEmpty() const { return size == 0; }
    int Capacity() const { return capacity; }
    T& operator[](int index) { return buffer[index]; }
    const T& operator[](int index) const { return buffer[index]; }
    T& Last() { return buffer[size - 1]; }
    const T& Last() const { return buffer[size - 1]; }
    T* Ptr() { return buffer; }
    const T* Ptr() const { return buffer; }
    T* begin() { return buffer; }
    T* end() { return buffer + size; }
    const T* begin() const { return buffer; }
    const T* end() const { return buffer + size; }

    void Add(const T& element);
    void Add(T&& element);
    void Add(const T& element, int count) { InsertAt(element, size, count); }
    void InsertAt(const T& element, int index) { InsertAt(element, index, 1); }
    void InsertAt(const T& element, int index, int count);
    void InsertAt(const CArray& other, int index);
    void DeleteAt(int index, int count = 1);
    void DeleteAll() { DeleteAt(0, size); }
    // New elements are value-initialised: numbers 0, pointers null.
    void SetSize(int newSize);
    // Raises the capacity to exactly this when it is smaller.
    void SetBufferSize(int newCapacity);
    // Makes room for so many more, so that adding them needs no memory.
    void Reserve(int count);
    void CopyTo(CArray& destination) const;
    // Hands the buffer over; this array is left as new.
    void MoveTo(CArray& destination) noexcept;
    void FreeBuffer() noexcept;

    // int32 count, then each element in its own archive form.
    void Serialize(CArchive& archive);

protected:
    void grow(int newSize);
    void reallocateBuffer(long long newCapacity);
    // Opens a gap of raw storage at `index` and counts it as elements; the caller fills it.
    void growAt(int index, int newSize);

private:
    int size = 0;
    T* buffer = nullptr;
    int capacity = 0;

    static void relocate(T* destination, T* source, int count) noexcept;
    void destroy(int index, int count);
    // Opens a gap and lets `construct(place, i)` make its elements; closes it when one fails.
    template<class TConstruct>
    void insertGap(int index, int count, TConstruct construct);
};

// The array of counted references.
template<class T, class TMemoryManager = CurrentMemoryManager>
using CObjectArray = CArray<CPtr<T>, TMemoryManager>;

template<class T, class TMemoryManager>
void CArray<T, TMemoryManager>::relocate(T* destination, T* source, int count) noexcept
{
    if (count <= 0) {
        return;
    }
    if constexpr (IsBitwiseMovable<T>) {
        std::memmove(static_cast<void*>(destination), static_cast<const void*>(source), count * sizeof(T));
    } else {
        ArrayMemMove(destination, source, count);
    }
}

template<class T, class TMemoryManager>
void CArray<T, TMemoryManager>::destroy(int index, int count)
{
    if constexpr (!std::is_trivially_destructible_v<T>) {
        for (int i = index + count - 1; i >= index; i--) {
            buffer[i].~T();
        }
    }
}

template<class T, class TMemoryManager>
void CArray<T, TMemoryManager>::reallocateBuffer(long long newCapacity)
{
    T* const oldBuffer = buffer;
    T* newBuffer = nullptr;
    if (newCapacity >= 1) {
        newBuffer = static_cast<T*>(TMemoryManager::Alloc(newCapacity * static_cast<long long>(sizeof(T))));
        relocate(newBuffer, oldBuffer, size);
    }
    buffer = newBuffer;
    capacity = static_cast<int>(newCapacity);
    TMemoryManager::Free(oldBuffer);
}

template<class T, class TMemoryManager>
void CArray<T, TMemoryManager>::grow(int newSize)
{
    if (capacity < newSize) {
        reallocateBuffer(GrownCapacity(capacity, newSize, 8));
    }
}

template<class T, class TMemoryManager>
void CArray<T, TMemoryManager>::growAt(int index, int newSize)
{
    grow(newSize);
    relocate(buffer + index + (newSize - size), buffer + index, size - index);
    size = newSize;
}

template<class T, class TMemoryManager>
template<class TConstruct>
void CArray<T, TMemoryManager>::insertGap(int index, int count, TConstruct construct)
{
    if (count > INT_MAX - size) {
        ThrowMemoryException();
    }
    const int oldSize = size;
    growAt(index, size + count);
    int constructed = 0;
    try {
        for (; constructed < count; constructed++) {
            construct(buffer + index + constructed, constructed);
        }
    } catch (...) {
        destroy(index, constructed);
        relocate(buffer + index, buffer + index + count, oldSize - index);
        size = oldSize;
        throw;
    }
}

template<class T, class TMemoryManager>
void CArray<T, TMemoryManager>::Add(const T& element)
{
    if (size < capacity) [[likely]] {
        new (buffer + size) T(element);
        size++;
        return;
    }
    // The element may stand in the buffer that goes.
    Add(T(element));
}

template<class T, class TMemoryManager>
void CArray<T, TMemoryManager>::Add(T&& element)
{
    if (size == capacity) {
        if (size == INT_MAX) {
            ThrowMemoryException();
        }
        T kept(std::move(element));
        grow(size + 1);
        new (buffer + size) T(std::move(kept));
    } else {
        new (buffer + size) T(std::move(element));
    }
    size++;
}

template<class T, class TMemoryManager>
void CArray<T, TMemoryManager>::InsertAt(const T& element, int index, int count)
{
    if (count < 1) {
        return;
    }
    // The element may stand in this array: the copy outlives the move of the tail.
    T copy(element);
    insertGap(index, count, [&](T* place, int i) {
        if (i + 1 < count) {
            new (place) T(copy);
        } else {
            new (place) T(std::move(copy));
        }
    });
}

template<class T, class TMemoryManager>
void CArray<T, TMemoryManager>::InsertAt(const CArray& other, int index)
{
    if (other.size == 0) {
        return;
    }
    if (&other == this) {
        InsertAt(CArray(other), index);
        return;
    }
    insertGap(index, other.size, [&](T* place, int i) { new (place) T(other.buffer[i]); });
}

template<class T, class TMemoryManager>
void CArray<T, TMemoryManager>::DeleteAt(int index, int count)
{
    if (count == 0) {
        return;
    }
    destroy(index, count);
    relocate(buffer + index, buffer + index + count, size - index - count);
    size -= count;
}

template<class T, class TMemoryManager>
void CArray<T, TMemoryManager>::SetSize(int newSize)
{
    if (newSize < size) {
        DeleteAt(newSize, size - newSize);
    } else if (newSize > size) {
        insertGap(size, newSize - size, [](T* place, int) { new (place) T(); });
    }
}

template<class T, class TMemoryManager>
void CArray<T, TMemoryManager>::SetBufferSize(int newCapacity)
{
    if (capacity < newCapacity) {
        reallocateBuffer(newCapacity);
    }
}

template<class T, class TMemoryManager>
void CArray<T, TMemoryManager>::Reserve(int count)
{
    if (count > INT_MAX - size) {
        ThrowMemoryException();
    }
    grow(size + count);
}

template<class T, class TMemoryManager>
void CArray<T, TMemoryManager>::CopyTo(CArray& destination) const
{
    if (&destination == this) {
        return;
    }
    destination.DeleteAll();
    destination.SetBufferSize(size);
    if constexpr (std::is_trivially_copyable_v<T>) {
        if (size > 0) {
            std::memcpy(static_cast<void*>(destination.buffer), buffer, size * sizeof(T));
        }
        destination.size = size;
    } else {
        for (; destination.size < size; destination.size++) {
            new (destination.buffer + destination.size) T(buffer[destination.size]);
        }
    }
}

template<class T, class TMemoryManager>
void CArray<T, TMemoryManager>::MoveTo(CArray& destination) noexcept
{
    if (&destination == this) {
        return;
    }
    destination.FreeBuffer();
    destination.size = std::exchange(size, 0);
    destination.buffer = std::exchange(buffer, nullptr);
    destination.capacity = std::exchange(capacity, 0);
}

template<class T, class TMemoryManager>
void CArray<T, TMemoryManager>::FreeBuffer() noexcept
{
    DeleteAll();
    TMemoryManager::Free(std::exchange(buffer, nullptr));
    capacity = 0;
}

template<class T, class TMemoryManager>
void CArray<T, TMemoryManager>::Serialize(CArchive& archive)
{
    if (!archive.IsLoading()) {
        archive << size;
        if constexpr (IsRawArchived<T>) {
            archive.Write(buffer, static_cast<int>(size * sizeof(T)));
        } else {
            for (const T& element : *this) {
                archive << element;
            }
        }
        return;
    }
    DeleteAll();
    const int count = archive.ReadCount(sizeof(T));
    SetBufferSize(count);
    SetSize(count);
    if constexpr (IsRawArchived<T>) {
        archive.Read(buffer, static_cast<int>(count * sizeof(T)));
    } else {
        for (T& element : *this) {
            archive >> element;
        }
    }
}

} // namespace Brv
