// One entry of a property set as archives hold it, shared by all kinds of sets:
//
//   name (never empty) | class name (8-bit string) | byte count (small value) | bytes
//
// An empty name alone ends the set. The bytes are the value's own archive form, so a set can
// pass over a value, or keep it as it is, without knowing its class.
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/IPropertySet.h"

// A value that is still as it was stored: its class is not known here, or nobody has asked for
// it yet. Sets never show it to their clients.
class CRawPropertyValue : public virtual Brv::IObject {
public:
    Brv::CUnicodeString ClassName;
    Brv::CArray<unsigned char> Data;

    // The value as a raw one, null when it is an ordinary object.
    static const CRawPropertyValue* From(const Brv::IObject* value);

    // The object that the bytes describe. Null when its class is not known, or the module that has
    // it can't be loaded. No bytes for a known class are an internal error of a memory file, with
    // the given line. `outer` is the archive that is being loaded, if any.
    Brv::CPtr<Brv::IObject> CreateObject(const Brv::CArchive* outer, int noBytesLine) const;
};

// The present state of an object of a registered class as a raw value.
Brv::CPtr<CRawPropertyValue> CreateRawPropertyValue(const Brv::IObject& value);

// Writes an entry. One whose class is not registered could never be read and is left out.
void StoreProperty(Brv::CArchive& archive, const Brv::CUnicodeString& name, const Brv::IObject& value);
// Reads an entry of a set of version 0 or 1. Null at the end of the set.
Brv::CPtr<CRawPropertyValue> LoadProperty(Brv::CArchive& archive, int version, Brv::CUnicodeString& name);

// An independent copy of a value of another set; null for an object whose class is not
// registered. A name without any value is an internal error with the given source and line.
Brv::CPtr<Brv::IObject> CopyProperty(const IPropertySet& set, const Brv::CUnicodeString& name,
    const wchar_t* errorSource, int errorLine);
