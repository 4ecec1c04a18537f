// An array that owns the objects it points to, for trees of plain, uncounted objects.
//
// Each pointer that is not null names an object of its own, made with `new`. Whatever is
// removed is deleted; a pointer read from the array is only lent. There is no copying, and
// no way to drop a pointer without its object.
#pragma once

#include "BrevoObjects/Array.h"
#include "ObjectLibrary/Errors.h"

#include <utility>

namespace Brv {

template<class T, class TMemoryManager = CurrentMemoryManager>
class CPointerArray : private CArray<T*, TMemoryManager> {
    using CBase = CArray<T*, TMemoryManager>;

public:
    CPointerArray() noexcept = default;
    ~CPointerArray();
    CPointerArray(const CPointerArray&) = delete;
    CPointerArray& operator=(const CPointerArray&) = delete;

    using CBase::Size;
    using CBase::IsEmpty;
    using CBase::Capacity;
    using CBase::operator[];
    using CBase::Last;
    using CBase::Ptr;
    using CBase::begin;
    using CBase::end;
    using CBase::SetBufferSize;

    // The array owns the object from here on, unless it fails to grow.
    void Add(T* object) { CBase::Add(object); }
    // Deletes the objects in ascending order and closes the gap.
    void DeleteAt(int index, int count);
};

template<class T, class TMemoryManager>
CPointerArray<T, TMemoryManager>::~CPointerArray()
{
    // An object that fails to go is out of its slot by then: the next round takes the rest.
    while (!IsEmpty()) {
        WarnOnError([this] { DeleteAt(0, Size()); });
    }
}

template<class T, class TMemoryManager>
void CPointerArray<T, TMemoryManager>::DeleteAt(int index, int count)
{
    constexpr const wchar_t* unitName = L"BrevoObjects/Inc/PointerArray";
    Require(index >= 0, unitName, 466);
    Require(index <= Size(), unitName, 467);
    Require(count >= 0, unitName, 468);
    Require(index <= Size() - count, unitName, 469);
    for (int i = index; i < index + count; i++) {
        delete std::exchange((*this)[i], nullptr);
    }
    CBase::DeleteAt(index, count);
}

} // namespace Brv
