// An object kept as data: the name of its class and the bytes that it stores. A plain value that can
// be copied and compared, and from which equal objects are made again.
#pragma once

#include "BrevoObjects/Array.h"

class CSerializedObject {
public:
    CSerializedObject() = default;
    // As the object is now; it must be of a class that can be created by name.
    explicit CSerializedObject(const Brv::IObject* object);

    // A new object each time.
    Brv::CPtr<Brv::IObject> restore() const;

    friend bool operator==(const CSerializedObject& a, const CSerializedObject& b);

private:
    Brv::CUnicodeString className;
    Brv::CArray<unsigned char> data;
};
