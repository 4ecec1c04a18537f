#include "Interfaces/PropertyRecord.h"

#include "BrevoObjects/MemoryFile.h"
#include "ObjectLibrary/ClassRegistry.h"
#include "ObjectLibrary/Format.h"
#include "ObjectLibrary/Guid.h"
#include "ObjectLibrary/String.h"

#include <iterator>
#include <typeinfo>

using Brv::CArchive;
using Brv::CPtr;
using Brv::CString;
using Brv::CUnicodeString;
using Brv::IObject;

namespace {

constexpr int archiveBufferSize = 4096;

// A file over bytes that stay with their owner.
class CBorrowedBytes : public Brv::CMemoryFile {
public:
    CBorrowedBytes(const unsigned char* bytes, int size) :
        CMemoryFile(0)
    {
        Attach(const_cast<unsigned char*>(bytes), size);
        SetLength(size);
    }
    ~CBorrowedBytes() override { Detach(); }
};

void storeObject(const IObject& object, Brv::CMemoryFile& file, const CArchive* outer)
{
    CArchive archive(&file, CArchive::Storing, archiveBufferSize);
    if (outer != nullptr) {
        archive.NestIn(*outer);
    }
    const_cast<IObject&>(object).Serialize(archive);
    archive.Close();
}

void writeValue(CArchive& archive, const CUnicodeString& className, const unsigned char* data, int size)
{
    archive << CString(className, 0);
    archive.WriteSmallValue(size);
    archive.Write(data, size);
}

// Sets of version 0 hold a class number, or the mark of a GUID. Such a class is known by a name
// made of it.
CUnicodeString readNumberedClass(CArchive& archive)
{
    constexpr unsigned char guidMark = 0xFF;
    unsigned char number = 0;
    archive >> number;
    if (number != guidMark) {
        return Brv::Format(L"Brevo5StdPropertyClass%02X", number);
    }
    GUID guid = GUID_NULL;
    archive.Read(&guid, sizeof(guid));
    wchar_t name[64];
    StringFromGUID2(guid, name, std::size(name));
    return name;
}

CUnicodeString readClassName(CArchive& archive)
{
    CString name;
    archive >> name;
    return name.CreateUnicodeString(0);
}

} // namespace

const CRawPropertyValue* CRawPropertyValue::From(const IObject* value)
{
    return dynamic_cast<const CRawPropertyValue*>(value);
}

CPtr<IObject> CRawPropertyValue::CreateObject(const CArchive* outer) const
{
    CBorrowedBytes file(Data.Ptr(), Data.Size());
    CArchive archive(&file, CArchive::Loading, archiveBufferSize);
    if (outer != nullptr) {
        archive.NestIn(*outer);
    }
    const CPtr<IObject> object = Brv::CreateObject<IObject>(ClassName);
    object->Serialize(archive);
    return object;
}

CPtr<CRawPropertyValue> CreateRawPropertyValue(const IObject& value)
{
    Brv::CMemoryFile file(1024);
    storeObject(value, file, nullptr);
    const CPtr<CRawPropertyValue> raw(new CRawPropertyValue);
    raw->ClassName = Brv::GetObjectClassName(&value);
    const int size = static_cast<int>(file.GetLength());
    raw->Data.SetSize(size);
    file.Seek(0, Brv::CBaseFile::Begin);
    file.Read(raw->Data.Ptr(), size);
    return raw;
}

void StoreProperty(CArchive& archive, const CUnicodeString& name, const IObject& value)
{
    if (const CRawPropertyValue* const raw = CRawPropertyValue::From(&value)) {
        archive << name;
        writeValue(archive, raw->ClassName, raw->Data.Ptr(), raw->Data.Size());
    } else if (Brv::HasRegisteredClassName(typeid(value))) {
        Brv::CMemoryFile file(1024);
        storeObject(value, file, &archive);
        archive << name;
        writeValue(archive, Brv::GetObjectClassName(&value), file.GetBuffer(), static_cast<int>(file.GetLength()));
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
        Brv::Require(set.GetPropertyRawData(name, raw->ClassName, raw->Data), errorSource, errorLine);
        return raw;
    }
    return Brv::HasRegisteredClassName(typeid(*value)) ? Brv::DuplicateObject<IObject>(value) : nullptr;
}
