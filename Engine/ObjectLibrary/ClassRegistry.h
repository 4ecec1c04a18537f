// The registry through which every module creates the objects of the others: a class is
// known by its registered name, and by older names that lead to it.
#pragma once

#include "BrevoObjects/Object.h"
#include "ObjectLibrary/String.h"
#include "ObjectLibrary/UnicodeString.h"

#include <string_view>
#include <typeinfo>

namespace Brv {

using TCreateObjectFunction = CPtr<IObject> (*)();

// Called from static initialisers in any order. An empty or taken name is an internal
// error, which the static part records instead of raising.
void RegisterCreateObjectFunction(TCreateObjectFunction function, const std::type_info& type, const CUnicodeString& name);
void UnregisterCreateObjectFunction(const std::type_info& type);
// `olderName` becomes another name of the class; the class itself may come later.
void RegisterAdditionalClassName(const CUnicodeString& name, const CUnicodeString& olderName);

// A new object by main or older name, or null.
CPtr<IObject> DoCreateObject(const CUnicodeString& name);
// Also true for a class whose module is to be loaded when it is first asked for.
bool IsRegisteredClassName(const CUnicodeString& name);
bool HasRegisteredClassName(const std::type_info& type);
// The main name, empty for a class without one.
CUnicodeString GetObjectClassName(const IObject* object);
// The same for archives, which keep class names as 8-bit text.
CPtr<IObject> CreateArchivedObject(std::string_view name);
CString GetArchivedClassName(const IObject* object);
bool IsObjectOfClass(const IObject* object, const CUnicodeString& className);

// The module at `path` is loaded when an object of the class is first asked for.
void RegisterDelayLoadedObjectModule(const CUnicodeString& className, const CUnicodeString& path);
// The path recorded for the class, or an empty text.
CUnicodeString GetDelayLoadedObjectModule(const CUnicodeString& className);
// Loads a module and keeps it; a module that cannot be loaded raises the file exception.
void LoadModule(const CUnicodeString& path);
bool IsLoadedModule(const CUnicodeString& path);

// Makes `to` equal to `from` through a memory archive. Neither object is referenced, so
// objects that nobody counts can be passed.
void CopyObject(const IObject* from, IObject* to);
// Whether both objects store the same bytes.
bool IsEqualBySerialization(const IObject* first, const IObject* second);

CPtr<IObject> DuplicateRegisteredObject(const IObject* object);

// A new equal object of the same class; null and a class other than T are internal errors.
template<class T>
CPtr<T> DuplicateObject(const T* object)
{
    const CPtr<IObject> copy = DuplicateRegisteredObject(object);
    return CheckedCast<T>(copy.Ptr());
}

template<>
inline CPtr<IObject> DuplicateObject<IObject>(const IObject* object)
{
    return DuplicateRegisteredObject(object);
}

// A new object of the class registered under the name; no such class, or one that is no T,
// is an internal error.
template<class T>
CPtr<T> CreateObject(const CUnicodeString& className)
{
    const CPtr<IObject> object = DoCreateObject(className);
    return CheckedCast<T>(object.Ptr());
}

} // namespace Brv
