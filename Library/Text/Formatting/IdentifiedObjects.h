// The objects of one kind that a style storage owns: in the order in which they came, and found
// by identifier. No two have the same one.
#pragma once

#include "BrevoObjects/Map.h"

#include <type_traits>
#include <utility>

template<class T>
class CIdentifiedObjects {
public:
    using TId = std::remove_cvref_t<decltype(std::declval<const T&>().GetId())>;

    int Size() const { return objects.Size(); }
    bool IsEmpty() const { return objects.IsEmpty(); }
    T* operator[](int index) const { return objects[index]; }
    const Brv::CPtr<T>* begin() const { return objects.begin(); }
    const Brv::CPtr<T>* end() const { return objects.end(); }
    // Null when there is none.
    T* Find(const TId& id) const;

    // Takes the place of the object that has the same identifier, if any.
    T* Add(const Brv::CPtr<T>& object);
    // Tells whether this very object was there.
    bool Delete(const Brv::IObject* object);
    void DeleteAll();

    void Check() const;

private:
    Brv::CObjectArray<T> objects;
    Brv::CMap<TId, T*> objectsById;
};

template<class T>
T* CIdentifiedObjects<T>::Find(const TId& id) const
{
    const int position = objectsById.GetFirstPosition(id);
    return position != Brv::NotFound ? objectsById.GetValue(position) : nullptr;
}

template<class T>
T* CIdentifiedObjects<T>::Add(const Brv::CPtr<T>& object)
{
    if (const T* const former = Find(object->GetId())) {
        Delete(former);
    }
    objectsById.Add(object->GetId(), object);
    try {
        objects.Add(object);
    } catch (...) {
        objectsById.Delete(object->GetId());
        throw;
    }
    return object;
}

template<class T>
bool CIdentifiedObjects<T>::Delete(const Brv::IObject* object)
{
    // The last is deleted most often.
    int index = objects.Size() - 1;
    while (index >= 0 && objects[index].Ptr() != object) {
        index--;
    }
    if (index < 0) {
        return false;
    }
    objectsById.Delete(objects[index]->GetId());
    objects.DeleteAt(index);
    return true;
}

template<class T>
void CIdentifiedObjects<T>::DeleteAll()
{
    objectsById.DeleteAll();
    objects.DeleteAll();
}

template<class T>
void CIdentifiedObjects<T>::Check() const
{
    objectsById.Check();
    Brv::Require(objectsById.Size() == objects.Size(), L"Text/IdentifiedObjects");
    for (const Brv::CPtr<T>& object : objects) {
        Brv::Require(Find(object->GetId()) == object.Ptr(), L"Text/IdentifiedObjects");
    }
}
