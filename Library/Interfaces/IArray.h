// The read-only collection that objects of the document model offer of their parts.
#pragma once

#include "BrevoObjects/Object.h"

template<class T>
class IArray : public virtual Brv::IObject {
public:
    virtual int Count() const = 0;
    // The index is the caller's to keep in range.
    virtual T* Item(int index) = 0;
    const T* Item(int index) const { return const_cast<IArray*>(this)->Item(index); }
};

// For collections that a client can easily find empty: a wrong index is an internal error.
template<class TItems>
auto& CheckedItem(TItems& items, int index, Brv::CErrorUnit unit, int line = __builtin_LINE())
{
    Brv::Require(index >= 0 && index < items.Size(), unit, line);
    return items[index];
}
