/*
 * Turns property values into archive entries and back. Storing first lets an object serialize
 * itself into memory, so that its byte count can stand before its bytes; a raw value goes out from
 * its kept bytes instead. Loading stops at a raw value, and CreateObject makes the object from it
 * when a set asks for it.
 */
#include "Interfaces/PropertyRecord.h"

#include "BrevoObjects/MemoryArchive.h"
#include "ObjectLibrary/ClassRegistry.h"
#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/Format.h"
#include "ObjectLibrary/Guid.h"
#include "ObjectLibrary/String.h"

#include <iterator>
#include <typeinfo>

using Brv::CArchive;
using Brv::CArray;
using Brv::CPtr;
using Brv::CString;
using Brv::CUnicodeString;
using Brv::IObject;

namespace {

// The bytes that the object stores of itself, in an archive inside `outer` if there is one.
CArray<unsigned char> storeObject(const IObject& object, const CArchive* outer)
{
    return Brv::StoreInMemory([&](CArchive& archive) {
        if (outer != nullptr) {
            archive.NestIn(*outer);
        }
        const_cast<IObject&>(object).Serialize(archive);
    });
}

void writeValue(CArchive& archive, const CUnicodeString& className, const unsigned char* data, int size)
{
    archive << CString(className, Brv::LosslessCodePage);
    archive.WriteSmallValue(size);
    archive.Write(data, size);
}

// Sets of version 0 hold a class number, or the mark of a GUID. Such a class is known by a name
// made of it.
CUnicodeString readNumberedClass(CArchive& archive)
{
    // Any other number goes into the name as two hex digits: 0x1F gives Brevo5StdPropertyClass1F.
    constexpr unsigned char guidMark = 0xFF;
    unsigned char number = 0;
    archive >> number;
    if (number != guidMark) {
        return Brv::Format(L"Brevo5StdPropertyClass%02X", number);
    }
    GUID guid = GUID_NULL;
    archive.Read(&guid, sizeof(guid));
    // A GUID as text takes 38 characters with its braces, and a closing null.
    wchar_t name[64];
    StringFromGUID2(guid, name, std::size(name));
    return name;
}

// A file exception counts as an unknown class: it becomes a warning and null, and is deleted here
// because it was thrown as a pointer. Other exceptions go on to the caller.
CPtr<IObject> createOfKnownClass(const CUnicodeString& className)
{
    try {
        return Brv::DoCreateObject(className);
    } catch (Brv::CFileException* exception) {
        Brv::Warning(exception);
        exception->Delete();
        return nullptr;
    }
}

CUnicodeString readClassName(CArchive& archive)
{
    CString name;
    archive >> name;
    return name.CreateUnicodeString(Brv::LosslessCodePage);
}

} // namespace

const CRawPropertyValue* CRawPropertyValue::From(const IObject* value)
{
    return dynamic_cast<const CRawPropertyValue*>(value);
}

CPtr<IObject> CRawPropertyValue::CreateObject(const CArchive* outer, int noBytesLine) const
{
    const CPtr<IObject> object = createOfKnownClass(ClassName);
    if (object == nullptr) {
        return nullptr;
    }
    // Checked only once the class is known, so an entry without bytes for an unknown class just
    // gives null.
    Brv::Require(!Data.IsEmpty(), L"BrevoObjects/Inc/MemoryFile", noBytesLine);
    Brv::LoadFromMemory(Data, [&](CArchive& archive) {
        if (outer != nullptr) {
            archive.NestIn(*outer);
        }
        object->Serialize(archive);
    });
    return object;
}

CPtr<CRawPropertyValue> CreateRawPropertyValue(const IObject& value)
{
    const CPtr<CRawPropertyValue> raw(new CRawPropertyValue);
    raw->ClassName = Brv::GetObjectClassName(&value);
    // Without an outer archive, as CPropertySetExt also creates its objects without one.
    raw->Data = storeObject(value, nullptr);
    return raw;
}

void StoreProperty(CArchive& archive, const CUnicodeString& name, const IObject& value)
{
    // Raw values must be caught first: their own C++ class is not registered, so the branch below
    // would drop them.
    if (const CRawPropertyValue* const raw = CRawPropertyValue::From(&value)) {
        archive << name;
        writeValue(archive, raw->ClassName, raw->Data.Ptr(), raw->Data.Size());
    } else if (Brv::HasRegisteredClassName(typeid(value))) {
        // Made before the name is written, so an exception from the object's Serialize leaves no
        // half entry in the archive.
        const CArray<unsigned char> data = storeObject(value, &archive);
        archive << name;
        writeValue(archive, Brv::GetObjectClassName(&value), data.Ptr(), data.Size());
    }
}

CPtr<CRawPropertyValue> LoadProperty(CArchive& archive, int version, CUnicodeString& name)
{
    archive >> name;
    if (name.IsEmpty()) {
        return nullptr;
    }
    const CPtr<CRawPropertyValue> raw(new CRawPropertyValue);
    raw->ClassName = version == 0 ? readNumberedClass(archive) : readClassName(archive);
    const int size = archive.ReadSmallValue();
    // The count comes from the archive and is checked before it sizes the buffer.
    archive.CheckCount(size);
    raw->Data.SetSize(size);
    archive.Read(raw->Data.Ptr(), size);
    return raw;
}

CPtr<IObject> CopyProperty(const IPropertySet& set, const CUnicodeString& name, const wchar_t* errorSource, int errorLine)
{
    const IObject* const value = set.GetProperty(name);
    if (value == nullptr) {
        const CPtr<CRawPropertyValue> raw(new CRawPropertyValue);
        // No ready object, so the set must have raw data under this name; a name that it doesn't
        // have at all fails here.
        Brv::Require(set.GetPropertyRawData(name, raw->ClassName, raw->Data), errorSource, errorLine);
        return raw;
    }
    return Brv::HasRegisteredClassName(typeid(*value)) ? Brv::DuplicateObject<IObject>(value) : nullptr;
}
