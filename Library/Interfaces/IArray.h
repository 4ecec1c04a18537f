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
