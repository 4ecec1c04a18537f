// The property set that document objects derive from; it keeps the order in which values came.
//
//   class CBlock : public IBlock, public CPropertySetImpl
//
// Every entry has a name and a value. SetProperty never makes a second entry of a name; loading
// keeps all that the archive holds, and the first of them is found.
#pragma once

#include "Interfaces/IPropertySet.h"

class CPropertySetImpl : public IPropertySet {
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
    void Swap(CPropertySetImpl& other) noexcept { std::swap(entries, other.entries); }

    // Version, one record for each value (see PropertyRecord.h), an empty name. A derived class
    // calls it where the set stands in its own archive form.
    void Serialize(Brv::CArchive& archive) override;

private:
    struct CProperty {
        Brv::CUnicodeString Name;
        Brv::CPtr<Brv::IObject> Value;
    };

    Brv::CArray<CProperty> entries;

    // The index of the first entry of the name, or -1.
    int find(const Brv::CUnicodeString& name) const;
};
