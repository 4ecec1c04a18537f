// The archive forms of arrays of objects that all have one class: no class names are stored.
//
//   SerializeObjects          int32 count | each object's own archive form
//   SerializeObjectArray      version 0 | the same
//
// Arrays of different classes store an object record for each (see Archive.h).
#pragma once

#include "BrevoObjects/Array.h"

// The objects' own forms, for records that store the count in their own way; loading adds `count`
// objects. They are an array, or another collection with Size, begin, end, DeleteAll and Add. `make`
// gives a new object, which is read before it is added.
template<class TObjects, class TMake>
void SerializeCountedObjects(Brv::CArchive& archive, TObjects& objects, int count, TMake make)
{
    if (!archive.IsLoading()) {
        for (const auto& object : objects) {
            object->Serialize(archive);
        }
        return;
    }
    for (int i = 0; i < count; i++) {
        const Brv::CPtr object(make());
        object->Serialize(archive);
        objects.Add(object);
    }
}

template<class TObjects, class TMake>
void SerializeObjects(Brv::CArchive& archive, TObjects& objects, TMake make)
{
    int count = objects.Size();
    if (archive.IsLoading()) {
        objects.DeleteAll();
        count = archive.ReadCount(sizeof(void*));
    } else {
        archive << count;
    }
    SerializeCountedObjects(archive, objects, count, make);
}

// Reads no objects for a negative count.
template<class T>
void SerializeObjectArray(Brv::CObjectArray<T>& array, Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    if (!archive.IsLoading()) {
        SerializeObjects(archive, array, [] { return new T; });
        return;
    }
    array.DeleteAll();
    int count = 0;
    archive >> count;
    if (count < 1) {
        return;
    }
    archive.CheckCount(count, sizeof(Brv::CPtr<T>));
    array.SetBufferSize(count);
    for (int i = 0; i < count; i++) {
        array.Add(Brv::CPtr<T>(new T));
        array.Last()->Serialize(archive);
    }
}
