// Sets a scalar value in any object that has properties.
#pragma once

#include "Interfaces/IPropertySet.h"
#include "Interfaces/IScalarProperty.h"
#include "ObjectLibrary/ClassRegistry.h"

// A missing value is created by its class name; an existing one keeps its object and must be a T.
template<class T>
void SetScalarProperty(Brv::IObject* object, const Brv::CUnicodeString& name, T value, const wchar_t* className)
{
    IPropertySet* const properties = Brv::CheckedCast<IPropertySet>(object);
    Brv::IObject* const existing = properties->GetPropertyRW(name);
    if (existing != nullptr) {
        Brv::CheckedCast<IScalarProperty<T>>(existing)->Set(value);
        return;
    }
    const Brv::CPtr<IScalarProperty<T>> created = Brv::CreateObject<IScalarProperty<T>>(className);
    created->Set(value);
    properties->SetProperty(name, created);
}
