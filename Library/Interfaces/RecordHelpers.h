// What the archive records of many objects have in common.
#pragma once

#include "BrevoObjects/ObjectArray.h"
#include "Interfaces/IBinaryAttributes.h"
#include "ObjectLibrary/Archive.h"
#include "ObjectLibrary/ClassRegistry.h"

// The flag word that an object has as a T; it may have another as something else.
//
//   SerializeAttributes<IDATextBlock>(archive, *this);
template<class T>
void SerializeAttributes(Brv::CArchive& archive, T& object)
{
    IBinaryAttributes& attributes = object;
    unsigned word = attributes.GetAllAttributes();
    archive.Serialize(word);
    if (archive.IsLoading()) {
        attributes.ChangeAttributes(~0u, word);
    }
}

// An object with its class name, in a field that is never null.
inline void SerializeRequiredObject(Brv::CArchive& archive, Brv::CPtr<Brv::IObject>& field, Brv::CErrorUnit unit,
    int line = __builtin_LINE())
{
    if (!archive.IsLoading()) {
        archive << field;
        return;
    }
    const Brv::CPtr<Brv::IObject> loaded = archive.ReadObject();
    Brv::Require(loaded != nullptr, unit, line);
    field = loaded;
}

// Reads past a value that only older archives hold.
template<class T>
void SkipValue(Brv::CArchive& archive)
{
    T value{};
    archive >> value;
}

// Reads past a record that only older archives hold: the form of an object, without its class name.
inline void SkipRecord(Brv::CArchive& archive, const wchar_t* className)
{
    Brv::CreateObject<Brv::IObject>(className)->Serialize(archive);
}

// Objects that all have the class T: their number as a small value, then each object's own form.
// A number below 1 stands for none.
template<class T, class TElement>
void SerializeObjectList(Brv::CArchive& archive, Brv::CObjectArray<TElement>& list)
{
    int count = list.Size();
    archive.SerializeSmallValue(count);
    if (archive.IsLoading()) {
        list.DeleteAll();
        if (count > 0) {
            archive.CheckCount(count, sizeof(Brv::CPtr<TElement>));
        }
    }
    SerializeCountedObjects(archive, list, count, [] { return new T; });
}

// An identifier that came into its record with the version `textVersion`, as a text, and has been
// stored as a GUID since `guidVersion`. Records before them have none.
template<class TId>
void SerializeIdentifier(Brv::CArchive& archive, TId& id, int version, int textVersion, int guidVersion)
{
    if (version >= guidVersion) {
        id.Serialize(archive);
    } else if (version >= textVersion) {
        id.ReadFromArchiveAsString(archive);
    } else {
        id = TId();
    }
}
