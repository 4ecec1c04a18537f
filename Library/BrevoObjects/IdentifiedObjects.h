// Objects of one kind that belong to one owner: in the order in which they came, and found by
// identifier. No two have the same one.
//
//   objects       A  B  -  D  -          a deleted one leaves a gap until somebody looks at the order
//   placesById    A: 0,  B: 1,  D: 3
//
// So an archive can repeat every identifier and still be read in one pass.
#pragma once

#include "BrevoObjects/Map.h"

#include <algorithm>
#include <type_traits>
#include <utility>

template<class T>
class CIdentifiedObjects {
public:
    using TId = std::remove_cvref_t<decltype(std::declval<const T&>().GetId())>;

    int Size() const { return placesById.Size(); }
    bool IsEmpty() const { return placesById.IsEmpty(); }
    T* operator[](int index) const { return inOrder()[index]; }
    const Brv::CPtr<T>* begin() const { return inOrder().begin(); }
    const Brv::CPtr<T>* end() const { return inOrder().end(); }
    // Null when there is none.
    T* Find(const TId& id) const;

    // Takes the place of the object that has the same identifier, if any.
    T* Add(const Brv::CPtr<T>& object);
    // Tells whether this very object was there.
    bool Delete(const Brv::IObject* object);
    void DeleteAll();

    void Check() const;

private:
    mutable Brv::CObjectArray<T> objects;
    mutable Brv::CMap<TId, int> placesById;

    const Brv::CObjectArray<T>& inOrder() const;
};

template<class T>
const Brv::CObjectArray<T>& CIdentifiedObjects<T>::inOrder() const
{
    if (objects.Size() != Size()) {
        const auto isGap = [](const Brv::CPtr<T>& object) { return object == nullptr; };
        objects.SetSize(static_cast<int>(std::remove_if(objects.begin(), objects.end(), isGap) - objects.begin()));
        for (int place = 0; place < objects.Size(); place++) {
            placesById.Get(objects[place]->GetId()) = place;
        }
    }
    return objects;
}

template<class T>
T* CIdentifiedObjects<T>::Find(const TId& id) const
{
    const int position = placesById.GetFirstPosition(id);
    return position != Brv::NotFound ? objects[placesById.GetValue(position)].Ptr() : nullptr;
}

template<class T>
T* CIdentifiedObjects<T>::Add(const Brv::CPtr<T>& object)
{
    if (const T* const former = Find(object->GetId())) {
        Delete(former);
    }
    if (objects.Size() / 2 > Size()) {
        inOrder();
    }
    placesById.Add(object->GetId(), objects.Size());
    try {
        objects.Add(object);
    } catch (...) {
        placesById.Delete(object->GetId());
        throw;
    }
    return object;
}

template<class T>
bool CIdentifiedObjects<T>::Delete(const Brv::IObject* object)
{
    const auto* const own = dynamic_cast<const T*>(object);
    const int position = own != nullptr ? placesById.GetFirstPosition(own->GetId()) : Brv::NotFound;
    if (position == Brv::NotFound || objects[placesById.GetValue(position)] != own) {
        return false;
    }
    // The object may go, and with it what `object` points to, only when all is in order again.
    const Brv::CPtr<T> deleted = std::move(objects[placesById.GetValue(position)]);
    placesById.DeleteAt(position);
    return true;
}

template<class T>
void CIdentifiedObjects<T>::DeleteAll()
{
    placesById.DeleteAll();
    objects.DeleteAll();
}

template<class T>
void CIdentifiedObjects<T>::Check() const
{
    placesById.Check();
    Brv::Require(inOrder().Size() == Size(), L"BrevoObjects/IdentifiedObjects");
    for (const Brv::CPtr<T>& object : objects) {
        Brv::Require(Find(object->GetId()) == object.Ptr(), L"BrevoObjects/IdentifiedObjects");
    }
}
