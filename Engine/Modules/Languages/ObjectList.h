// The lists that languages hold: of their base languages and of their dictionaries.
#pragma once

#include "BrevoObjects/Array.h"

// IList is an IArray<T> with Add and DeleteAll.
template<class IList, class T>
class CObjectList : public IList {
public:
    using IList::Item;
    int Count() const override { return objects.Size(); }
    T* Item(int index) override { return objects[index]; }
    void Add(T* object) override { objects.Add(Brv::CPtr<T>(object)); }
    void DeleteAll() override { objects.DeleteAll(); }

    // int32 count, then an object record for each.
    void Serialize(Brv::CArchive& archive) override
    {
        objects.Serialize(archive);
        for (const Brv::CPtr<T>& object : objects) {
            if (object.Ptr() == nullptr) {
                archive.RaiseBadArchive();
            }
        }
    }

private:
    Brv::CObjectArray<T> objects;
};
