// Short forms for tests that fill and read property sets.
#pragma once

#include "Interfaces/IPropertySet.h"
#include "Interfaces/IScalarProperty.h"
#include "ObjectLibrary/ClassRegistry.h"

#include <string>
#include <vector>

namespace Testing {

// The object is created by its registered name, so that name must be known to the class registry
// before the call.
inline Brv::CPtr<Brv::IObject> NewInt(int number)
{
    const Brv::CPtr<IScalarProperty<int>> value = Brv::CreateObject<IScalarProperty<int>>(L"Properties.IntProperty");
    value->Set(number);
    return value;
}

inline int ReadInt(const IPropertySet& set, const wchar_t* name)
{
    return Brv::CheckedCast<IScalarProperty<int>>(set.GetProperty(name))->Get();
}

// Copies the names into standard strings, in the order in which the set gives them, so that a test
// can compare the whole list at once.
inline std::vector<std::wstring> NamesOf(const IPropertySet& set)
{
    Brv::CArray<Brv::CUnicodeString> names;
    set.GetPropertyNames(names);
    std::vector<std::wstring> result;
    for (const Brv::CUnicodeString& name : names) {
        result.emplace_back(name.Ptr());
    }
    return result;
}

} // namespace Testing
