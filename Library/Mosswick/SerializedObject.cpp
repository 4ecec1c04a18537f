#include "Mosswick/SerializedObject.h"

#include "BrevoObjects/MemoryArchive.h"
#include "ObjectLibrary/ClassRegistry.h"

#include <algorithm>

using Brv::IObject;
using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"SerializedObject";

} // namespace

CSerializedObject::CSerializedObject(const IObject* object)
{
    Require(object != nullptr, unitName);
    className = Brv::GetObjectClassName(object);
    data = Brv::StoreInMemory([&](Brv::CArchive& archive) { const_cast<IObject*>(object)->Serialize(archive); });
}

Brv::CPtr<IObject> CSerializedObject::restore() const
{
    Require(!className.IsEmpty(), unitName);
    Brv::CPtr<IObject> object = Brv::CreateObject<IObject>(className);
    Brv::LoadFromMemory(data, [&](Brv::CArchive& archive) { object->Serialize(archive); });
    return object;
}

bool operator==(const CSerializedObject& a, const CSerializedObject& b)
{
    return a.className == b.className && std::ranges::equal(a.data, b.data);
}
