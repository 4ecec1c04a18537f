// A property set for much data of which little is read: values are found by binary search and
// created only when first asked for. What nobody asked for is stored again byte for byte.
//
//   entries, ascending by name:   name | value: the ready object or a CRawPropertyValue
//
// Reading may replace a value in an entry: one set is never read by two threads at once.
// Of several loaded entries of one name the last is found.
#pragma once

#include "Interfaces/IPropertySet.h"

class CPropertySetExt : public IPropertySet {
public:
    const Brv::IObject* GetProperty(const Brv::CUnicodeString& name) const override;
    Brv::IObject* GetPropertyRW(const Brv::CUnicodeString& name) override;
    bool GetPropertyRawData(const Brv::CUnicodeString& name, Brv::CUnicodeString& className,
        Brv::CArray<unsigned char>& data) const override;
    void SetProperty(const Brv::CUnicodeString& name, Brv::IObject* value) override;
    bool HasAnyProperty() const override { return !entries.IsEmpty(); }
    void GetPropertyNames(Brv::CArray<Brv::CUnicodeString>& names) const override;
    void CopyAllPropertiesFrom(const IPropertySet* source) override;
    void DeleteAllProperties() override { entries.DeleteAll(); }

    // Turns the value back into bytes, which frees its object; the next reader gets a new one.
    void FreeProperty(const Brv::CUnicodeString& name);

    // The same form as that of CPropertySetImpl.
    void Serialize(Brv::CArchive& archive) override;

    // One entry. Without name and value it is the end of a stored set.
    class CProperty {
    public:
        CProperty() = default;
        // The value may be raw.
        CProperty(const Brv::CUnicodeString& name, const Brv::CPtr<Brv::IObject>& value);

        const Brv::CUnicodeString& GetName() const { return name; }
        // The object, created now if need be; null when its class is not known here.
        Brv::IObject* GetReadyValue() const;
        void SetReadyValue(Brv::IObject* newValue) { value = newValue; }
        bool GetRawValue(Brv::CUnicodeString& className, Brv::CArray<unsigned char>& data) const;
        void FreeReadyValue() const;

        void Load(Brv::CArchive& archive, int version);
        void Store(Brv::CArchive& archive) const;

    private:
        Brv::CUnicodeString name;
        mutable Brv::CPtr<Brv::IObject> value;
    };

private:
    Brv::CArray<CProperty> entries;

    // The index of the first entry with a greater name.
    int upperBound(const Brv::CUnicodeString& name) const;
    // The index of the last entry of the name, or -1.
    int find(const Brv::CUnicodeString& name) const;
    void load(Brv::CArchive& archive, int version);
};
