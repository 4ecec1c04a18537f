/*
 * Keeps entries sorted by name and lets each one change its value between stored bytes and a live
 * object. Loading only collects raw values and sorts them; the first GetProperty creates the
 * object and puts it in the entry in place of the bytes. FreeProperty goes the other way. Every
 * lookup depends on the order, so code that adds entries must either insert at upperBound or sort
 * afterwards, as CSortAtEnd does.
 */
#include "Interfaces/PropertySetExt.h"

#include "BrevoObjects/Sorting.h"
#include "Interfaces/PropertyRecord.h"
#include "ObjectLibrary/ClassRegistry.h"

#include <typeinfo>

using Brv::CArray;
using Brv::CPtr;
using Brv::CUnicodeString;
using Brv::IObject;
using Brv::Require;

constexpr const wchar_t* unitName = L"src/PropertySetExt";

CPropertySetExt::CProperty::CProperty(const CUnicodeString& name, const CPtr<IObject>& value) :
    name(name),
    value(value)
{
    // An entry without a name would end the set when stored, so only the default constructor makes
    // one.
    Require(!name.IsEmpty(), unitName, 187);
    Require(value != nullptr, unitName, 188);
}

// Const, though it may replace the value. If the class can't be created, the raw value stays and
// the next call tries again.
IObject* CPropertySetExt::CProperty::GetReadyValue() const
{
    Require(value != nullptr, unitName, 217);
    const CRawPropertyValue* const raw = CRawPropertyValue::From(value);
    if (raw == nullptr) {
        return value;
    }
    const CPtr<IObject> object = raw->CreateObject(nullptr, 103);
    if (object != nullptr) {
        // This releases the raw value, so `raw` must not be used after it. The entry now holds the
        // object, which keeps the returned pointer good after the local one is gone.
        value = object;
    }
    return object;
}

// Tries to create the object first, so bytes are given only for a value whose class can't be
// created. After that failure the value is certainly raw, and the cast below can't give null.
bool CPropertySetExt::CProperty::GetRawValue(CUnicodeString& className, CArray<unsigned char>& data) const
{
    Require(value != nullptr, unitName, 278);
    if (GetReadyValue() != nullptr) {
        return false;
    }
    const CRawPropertyValue* const raw = CRawPropertyValue::From(value);
    className = raw->ClassName;
    data = raw->Data;
    return true;
}

// An object of an unregistered class stays as it is, since nothing could create it again from
// bytes. For others, pointers from GetReadyValue don't keep the object alive past this call.
void CPropertySetExt::CProperty::FreeReadyValue() const
{
    Require(value != nullptr, unitName, 251);
    // Raw values have no registered class either.
    if (Brv::HasRegisteredClassName(typeid(*value))) {
        value = CreateRawPropertyValue(*value);
    }
}

void CPropertySetExt::CProperty::Load(Brv::CArchive& archive, int version)
{
    Require(archive.IsLoading(), unitName, 330);
    // If reading fails, the entry is left without its old value.
    value = nullptr;
    value = LoadProperty(archive, version, name);
}

void CPropertySetExt::CProperty::Store(Brv::CArchive& archive) const
{
    Require(archive.IsStoring(), unitName, 293);
    if (name.IsEmpty()) {
        Require(value == nullptr, unitName, 297);
        archive << name;
        return;
    }
    Require(value != nullptr, unitName, 302);
    StoreProperty(archive, name, *value);
}

namespace {

// Whatever ends the scope, the entries added in it are in order afterwards.
class CSortAtEnd {
public:
    explicit CSortAtEnd(CArray<CPropertySetExt::CProperty>& entries) : entries(entries) {}
    // Runs on exceptions too, so a load that breaks off leaves a set that can still be searched.
    ~CSortAtEnd()
    {
        using CProperty = CPropertySetExt::CProperty;
        const Brv::AscendingByMethod<CProperty, const CUnicodeString&, &CProperty::GetName> byName;
        Brv::doQuickSort(entries.Ptr(), entries.Size(), &byName);
    }
    CSortAtEnd(const CSortAtEnd&) = delete;
    CSortAtEnd& operator=(const CSortAtEnd&) = delete;

private:
    CArray<CPropertySetExt::CProperty>& entries;
};

} // namespace

// With the names a, c, c, e, looking for c goes to index 2 (not less, low = 3), then to 3 (less,
// high = 3) and gives 3; find then looks at 2, the last c. Looking for b gives 1, and find sees a
// at 0 and returns -1.
int CPropertySetExt::upperBound(const CUnicodeString& name) const
{
    int low = 0;
    int high = entries.Size();
    while (low < high) {
        const int middle = low + (high - low) / 2;
        if (name < entries[middle].GetName()) {
            high = middle;
        } else {
            low = middle + 1;
        }
    }
    return low;
}

int CPropertySetExt::find(const CUnicodeString& name) const
{
    // This is -1 for an empty set or a name before all others.
    const int last = upperBound(name) - 1;
    return last >= 0 && entries[last].GetName() == name ? last : -1;
}

const IObject* CPropertySetExt::GetProperty(const CUnicodeString& name) const
{
    const int index = find(name);
    return index < 0 ? nullptr : entries[index].GetReadyValue();
}

// Changes made through the pointer reach the archive, because a ready object is serialized anew at
// each store.
IObject* CPropertySetExt::GetPropertyRW(const CUnicodeString& name)
{
    return const_cast<IObject*>(GetProperty(name));
}

bool CPropertySetExt::GetPropertyRawData(const CUnicodeString& name, CUnicodeString& className, CArray<unsigned char>& data) const
{
    const int index = find(name);
    return index >= 0 && entries[index].GetRawValue(className, data);
}

// A null value removes the entry, or does nothing if there is none.
void CPropertySetExt::SetProperty(const CUnicodeString& name, IObject* value)
{
    Require(!name.IsEmpty(), unitName, 56);
    const int index = find(name);
    if (index < 0) {
        if (value != nullptr) {
            // Behind all names that are not greater, which keeps the order without a new sort.
            entries.InsertAt(CProperty(name, value), upperBound(name));
        }
    } else if (value != nullptr) {
        entries[index].SetReadyValue(value);
    } else {
        entries.DeleteAt(index);
    }
}

void CPropertySetExt::GetPropertyNames(CArray<CUnicodeString>& names) const
{
    names.DeleteAll();
    for (const CProperty& entry : entries) {
        names.Add(entry.GetName());
    }
}

void CPropertySetExt::CopyAllPropertiesFrom(const IPropertySet* other)
{
    Require(other != nullptr, unitName, 92);
    if (other == this) {
        return;
    }
    CArray<CUnicodeString> names;
    other->GetPropertyNames(names);
    // The present entries go last: the other set may be one of their values.
    CArray<CProperty> copies;
    {
        // The other set may list its names in any order. The inner block ends before the move
        // below, so the copies are sorted by then.
        const CSortAtEnd order(copies);
        for (const CUnicodeString& name : names) {
            Require(!name.IsEmpty(), unitName, 101);
            const CPtr<IObject> copy = CopyProperty(*other, name, unitName, 106);
            // Objects of unregistered classes are left out of the copy.
            if (copy != nullptr) {
                copies.Add(CProperty(name, copy));
            }
        }
    }
    entries = std::move(copies);
}

void CPropertySetExt::FreeProperty(const CUnicodeString& name)
{
    const int index = find(name);
    if (index >= 0) {
        entries[index].FreeReadyValue();
    }
}

void CPropertySetExt::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    if (!archive.IsStoring()) {
        load(archive, version);
        return;
    }
    for (const CProperty& entry : entries) {
        entry.Store(archive);
    }
    // The default entry has no name, so this writes the empty name at which load stops.
    CProperty().Store(archive);
}

void CPropertySetExt::load(Brv::CArchive& archive, int version)
{
    DeleteAllProperties();
    // Needed because CPropertySetImpl writes the same form in its own order, not by name.
    const CSortAtEnd order(entries);
    while (true) {
        CProperty entry;
        entry.Load(archive, version);
        if (entry.GetName().IsEmpty()) {
            return;
        }
        entries.Add(std::move(entry));
    }
}
