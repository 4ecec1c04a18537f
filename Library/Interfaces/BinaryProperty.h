// The property value that holds a block of bytes: version 1, then the byte array.
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/IBinaryProperty.h"

class CBinaryProperty : public IBinaryProperty {
public:
    int GetSize() const override { return bytes.Size(); }
    const void* GetPtr() const override { return bytes.IsEmpty() ? nullptr : bytes.Ptr(); }
    void Set(const void* data, int size) override;

    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CArray<unsigned char> bytes;
};
