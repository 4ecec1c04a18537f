// A block of bytes in a property set, as clients see it.
// Class name "Properties.BinaryProperty".
#pragma once

#include "BrevoObjects/Object.h"

class IBinaryProperty : public virtual Brv::IObject {
public:
    virtual int GetSize() const = 0;
    // Null when there are no bytes.
    virtual const void* GetPtr() const = 0;
    virtual void Set(const void* data, int size) = 0;
};
