/*
 * Keeps properties in an array in order of arrival and searches it from the front. Objects are
 * created during loading, while the archive is still open; a value stays raw only if its class
 * couldn't be created then. GetProperty hides such values, GetPropertyRawData gives their bytes,
 * and storing writes them back unchanged.
 */
#include "Interfaces/PropertySetImpl.h"

#include "Interfaces/PropertyRecord.h"
#include "ObjectLibrary/ClassRegistry.h"

using Brv::CPtr;
using Brv::CUnicodeString;
using Brv::IObject;
using Brv::Require;

constexpr const wchar_t* unitName = L"src/PropertySetImpl";

int CPropertySetImpl::find(const CUnicodeString& name) const
{
    for (int i = 0; i < entries.Size(); i++) {
        if (entries[i].Name == name) {
            return i;
        }
    }
    return -1;
}

const IObject* CPropertySetImpl::GetProperty(const CUnicodeString& name) const
{
    const int index = find(name);
    // A raw value looks like a missing one here; CopyProperty relies on this null to go on to
    // GetPropertyRawData.
    if (index < 0 || CRawPropertyValue::From(entries[index].Value) != nullptr) {
        return nullptr;
    }
    return entries[index].Value;
}

IObject* CPropertySetImpl::GetPropertyRW(const CUnicodeString& name)
{
    return const_cast<IObject*>(GetProperty(name));
}

// False both for a missing name and for a ready object. Unlike CPropertySetExt, it makes no
// attempt to create the object.
bool CPropertySetImpl::GetPropertyRawData(const CUnicodeString& name, CUnicodeString& className,
    Brv::CArray<unsigned char>& data) const
{
    const int index = find(name);
    const CRawPropertyValue* const raw = index < 0 ? nullptr : CRawPropertyValue::From(entries[index].Value);
    if (raw == nullptr) {
        return false;
    }
    className = raw->ClassName;
    data = raw->Data;
    return true;
}

// A new value for a known name takes the old one's place in the order; null removes the entry.
void CPropertySetImpl::SetProperty(const CUnicodeString& name, IObject* value)
{
    Require(!name.IsEmpty(), unitName, 75);
    const int index = find(name);
    if (index < 0) {
        if (value != nullptr) {
            entries.Add({ name, value });
        }
    } else if (value != nullptr) {
        entries[index].Value = value;
    } else {
        entries.DeleteAt(index);
    }
}

void CPropertySetImpl::GetPropertyNames(Brv::CArray<CUnicodeString>& names) const
{
    names.DeleteAll();
    for (const CProperty& entry : entries) {
        names.Add(entry.Name);
    }
}

void CPropertySetImpl::CopyAllPropertiesFrom(const IPropertySet* other)
{
    Require(other != nullptr, unitName, 118);
    if (other == this) {
        return;
    }
    Brv::CArray<CUnicodeString> names;
    other->GetPropertyNames(names);
    // The present entries go last: the other set may be one of their values.
    Brv::CArray<CProperty> copies;
    for (const CUnicodeString& name : names) {
        const CPtr<IObject> copy = CopyProperty(*other, name, unitName, 133);
        if (copy != nullptr) {
            copies.Add({ name, copy });
        }
    }
    // Until here the set is unchanged, so an exception while copying leaves it as it was.
    entries = std::move(copies);
}

void CPropertySetImpl::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    if (archive.IsStoring()) {
        for (const CProperty& entry : entries) {
            // The value can't be null: SetProperty, copying and loading add none.
            StoreProperty(archive, entry.Name, *entry.Value);
        }
        archive << CUnicodeString();
        return;
    }
    DeleteAllProperties();
    CUnicodeString name;
    // Ends at the empty name, for which LoadProperty gives null.
    while (const CPtr<CRawPropertyValue> raw = LoadProperty(archive, version, name)) {
        const CPtr<IObject> object = raw->CreateObject(&archive, 104);
        // Keeping the raw value saves the data of classes that are unknown here for the next
        // store.
        entries.Add({ name, object != nullptr ? object : CPtr<IObject>(raw) });
    }
}
