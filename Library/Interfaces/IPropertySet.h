// Named values that clients attach to objects of the document: any counted object whose class is
// registered is stored with the set. Class name "Properties.StandalonePropertySet": a set of
// its own, which can be the value of another set.
#pragma once

#include "BrevoObjects/Array.h"
#include "BrevoObjects/Object.h"
#include "ObjectLibrary/UnicodeString.h"

class IPropertySet : public virtual Brv::IObject {
public:
    // The value itself, not a copy; null when there is none or its class is not known here.
    virtual const Brv::IObject* GetProperty(const Brv::CUnicodeString& name) const = 0;
    virtual Brv::IObject* GetPropertyRW(const Brv::CUnicodeString& name) = 0;
    // The class name and stored bytes of a value whose class is not known here. False, with
    // both results untouched, for any other name.
    virtual bool GetPropertyRawData(const Brv::CUnicodeString& name, Brv::CUnicodeString& className,
        Brv::CArray<unsigned char>& data) const = 0;
    // Adds or replaces the value; null removes it.
    virtual void SetProperty(const Brv::CUnicodeString& name, Brv::IObject* value) = 0;
    virtual bool HasAnyProperty() const = 0;
    virtual void GetPropertyNames(Brv::CArray<Brv::CUnicodeString>& names) const = 0;
    // Makes this set an independent copy of the other.
    virtual void CopyAllPropertiesFrom(const IPropertySet* source) = 0;
    virtual void DeleteAllProperties() = 0;
};
