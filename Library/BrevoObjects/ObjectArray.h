// The archive form of an array of objects that all have one class: no class names are stored.
//
//   version 0 | int32 count | each object's own archive form
//
// Arrays of different classes store an object record for each (see Archive.h).
#pragma once

#include "BrevoObjects/Array.h"

template<class T>
void SerializeObjectArray(Brv::CObjectArray<T>& array, Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    if (!archive.IsLoading()) {
        archive << array.Size();
        for (const Brv::CPtr<T>& object : array) {
            object->Serialize(archive);
        }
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
