// An array of plain values that keeps up to N of them inside its owner, for the many objects
// that hold a few numbers each.
//
//   buffer -> inlineStorage[N]  while capacity == N
//   buffer -> heap block        while capacity > N; never goes back until destruction
//
// Elements are copied as bytes. Bounds are the caller's to keep.
#pragma once

#include "BrevoObjects/MemoryManagers.h"
#include "ObjectLibrary/Archive.h"

#include <cstring>
#include <new>
#include <type_traits>
#include <utility>

namespace Brv {

template<class T, int N, class TMemoryManager = CurrentMemoryManager>
class CFastArray {
    static_assert(std::is_trivially_copyable_v<T>, "elements are copied as bytes");

public:
    CFastArray() noexcept = default;
    CFastArray(const CFastArray& other) { *this = other; }
    CFastArray(CFastArray&& other) noexcept { *this = std::move(other); }
    ~CFastArray() { freeBlock(); }
    CFastArray& operator=(const CFastArray& other);
    // Takes a heap block over; the other array is left as new.
    CFastArray& operator=(CFastArray&& other) noexcept;

    int Size() const { return size; }
    bool IsEmpty() const { return size == 0; }
    int Capacity() const { return capacity; }
    T& operator[](int index) { return buffer[index]; }
    const T& operator[](int index) const { return buffer[index]; }
    T* begin() { return buffer; }
    T* end() { return buffer + size; }
    const T* begin() const { return buffer; }
    const T* end() const { return buffer + size; }

    // New elements are value-initialised.
    void SetSize(int newSize);
    // Raises the capacity to exactly this when it is smaller.
    void SetBufferSize(int newCapacity);

    // The same bytes as those of a CArray.
    void Serialize(CArchive& archive);

private:
    T inlineStorage[N] = {};
    T* buffer = inlineStorage;
    int size = 0;
    int capacity = N;

    void reallocate(long long newCapacity);
    void freeBlock() noexcept;
    void copyElements(const CFastArray& other) noexcept;
};

template<class T, int N, class TMemoryManager>
CFastArray<T, N, TMemoryManager>& CFastArray<T, N, TMemoryManager>::operator=(const CFastArray& other)
{
    if (&other != this) {
        size = 0;
        SetBufferSize(other.size);
        copyElements(other);
    }
    return *this;
}

template<class T, int N, class TMemoryManager>
CFastArray<T, N, TMemoryManager>& CFastArray<T, N, TMemoryManager>::operator=(CFastArray&& other) noexcept
{
    if (&other == this) {
        return *this;
    }
    if (other.buffer == other.inlineStorage) {
        copyElements(other);
        other.size = 0;
        return *this;
    }
    freeBlock();
    buffer = std::exchange(other.buffer, other.inlineStorage);
    size = std::exchange(other.size, 0);
    capacity = std::exchange(other.capacity, N);
    return *this;
}

template<class T, int N, class TMemoryManager>
void CFastArray<T, N, TMemoryManager>::SetSize(int newSize)
{
    if (newSize > capacity) {
        reallocate(GrownCapacity(capacity, newSize, N));
    }
    for (int i = size; i < newSize; i++) {
        new (buffer + i) T();
    }
    size = newSize;
}

template<class T, int N, class TMemoryManager>
void CFastArray<T, N, TMemoryManager>::SetBufferSize(int newCapacity)
{
    if (newCapacity > capacity) {
        reallocate(newCapacity);
    }
}

template<class T, int N, class TMemoryManager>
void CFastArray<T, N, TMemoryManager>::Serialize(CArchive& archive)
{
    static_assert(IsRawArchived<T>, "records are archived by their owner, field by field");
    if (archive.IsLoading()) {
        const int count = archive.ReadCount(sizeof(T));
        SetBufferSize(count);
        SetSize(count);
        archive.Read(buffer, static_cast<int>(size * sizeof(T)));
        return;
    }
    archive << size;
    archive.Write(buffer, static_cast<int>(size * sizeof(T)));
}

template<class T, int N, class TMemoryManager>
void CFastArray<T, N, TMemoryManager>::reallocate(long long newCapacity)
{
    T* const newBuffer = static_cast<T*>(TMemoryManager::Alloc(newCapacity * static_cast<long long>(sizeof(T))));
    std::memcpy(static_cast<void*>(newBuffer), buffer, size * sizeof(T));
    freeBlock();
    buffer = newBuffer;
    capacity = static_cast<int>(newCapacity);
}

template<class T, int N, class TMemoryManager>
void CFastArray<T, N, TMemoryManager>::freeBlock() noexcept
{
    if (buffer != inlineStorage) {
        TMemoryManager::Free(buffer);
    }
}

// The capacity suffices.
template<class T, int N, class TMemoryManager>
void CFastArray<T, N, TMemoryManager>::copyElements(const CFastArray& other) noexcept
{
    size = other.size;
    std::memcpy(static_cast<void*>(buffer), other.buffer, size * sizeof(T));
}

} // namespace Brv
