/*
 * Ties C++ types to names and factories, so that objects can be created from a name and named from
 * an object. Registration fills the tables under one process-wide lock; lookups resolve an older
 * name to the main one, then go from name to type to record. If no factory is found, creation
 * loads the module noted for that class and looks again. Copying and comparing objects build on
 * their Serialize, through bytes in memory.
 */
#include "ObjectLibrary/ClassRegistry.h"

#include "BrevoObjects/MemoryArchive.h"
#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/ModuleStartup.h"
#include "ObjectLibrary/ProcessWide.h"

#include <algorithm>
#include <functional>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <typeindex>
#include <unordered_map>

namespace Brv {

namespace {

struct CClassRecord {
    CUnicodeString Name;
    // The same name as bytes, converted once at registration so that writing an object needs no
    // conversion.
    CString ArchivedName;
    TCreateObjectFunction Create;
    // Tells the registering module's class from an equal one of another module.
    const std::type_info* Type;
};

// Lets a map of texts be searched without making a text.
struct CTextHash : std::hash<std::string_view> {
    using is_transparent = void;
};

struct CRegistry {
    // Recursive because functions that hold it call others that take it, as findArchivedFactory
    // does with findFactory.
    std::recursive_mutex Lock;
    std::unordered_map<std::type_index, CClassRecord> Classes;
    // Changed together with Classes, so each type found here has a record there and findClass may
    // use at().
    std::map<CUnicodeString, std::type_index> TypesByName;
    // Leads from an older name to the main one.
    std::map<CUnicodeString, CUnicodeString> MainNames;
    // The classes by the names that archives have asked for; emptied when a registration changes.
    std::unordered_map<std::string, TCreateObjectFunction, CTextHash, std::equal_to<>> ArchivedClasses;
    // Leads from a class name to the path of the module that registers it.
    std::map<CUnicodeString, CUnicodeString> DelayLoadedModules;
    std::set<CUnicodeString> LoadedModules;
};

CRegistry& registry()
{
    return ProcessWide<CRegistry>();
}

// The caller must hold the lock, also while it uses the record, which points into the table. An
// older name is followed one step only: if its main name is itself an older name of another, that
// is not resolved further.
const CClassRecord* findClass(const CUnicodeString& name)
{
    const CRegistry& classes = registry();
    const auto mainName = classes.MainNames.find(name);
    const auto type = classes.TypesByName.find(mainName == classes.MainNames.end() ? name : mainName->second);
    return type == classes.TypesByName.end() ? nullptr : &classes.Classes.at(type->second);
}

TCreateObjectFunction findFactory(const CUnicodeString& name)
{
    const std::lock_guard lock(registry().Lock);
    const CClassRecord* const record = findClass(name);
    // Only the function pointer leaves the lock, so the factory itself runs without it.
    return record == nullptr ? nullptr : record->Create;
}

CUnicodeString decodeName(std::string_view archivedName)
{
    return CUnicodeString(archivedName.data(), static_cast<int>(archivedName.size()), LosslessCodePage);
}

TCreateObjectFunction findArchivedFactory(std::string_view archivedName)
{
    CRegistry& classes = registry();
    const std::lock_guard lock(classes.Lock);
    const auto known = classes.ArchivedClasses.find(archivedName);
    if (known != classes.ArchivedClasses.end()) {
        return known->second;
    }
    const TCreateObjectFunction create = findFactory(decodeName(archivedName));
    // Only names that were found are kept; unknown ones do not fill the table and are looked up
    // anew each time.
    if (create != nullptr) {
        const CMemoryManagerSwitcher defaultManager(nullptr);
        classes.ArchivedClasses.emplace(archivedName, create);
    }
    return create;
}

// The bytes that the object stores of itself.
CArray<unsigned char> storedBytes(const IObject* object)
{
    return StoreInMemory([=](CArchive& archive) { const_cast<IObject*>(object)->Serialize(archive); });
}

} // namespace

void RegisterCreateObjectFunction(TCreateObjectFunction function, const std::type_info& type, const CUnicodeString& name)
{
    const CMemoryManagerSwitcher defaultManager(nullptr);
    CRegistry& classes = registry();
    const std::lock_guard lock(classes.Lock);
    // A name or type that is already taken is refused, not replaced. An empty name is refused too,
    // since in an archive it stands for null.
    if (name.IsEmpty() || classes.TypesByName.contains(name) || classes.Classes.contains(type)) {
        RaiseRegistrationError(L"ClassRegistry");
        return;
    }
    classes.TypesByName.emplace(name, type);
    // The address of the type is kept because UnregisterCreateObjectFunction compares it, not just
    // the equality of types.
    classes.Classes.emplace(type, CClassRecord{ name, CString(name, LosslessCodePage), function, &type });
    classes.ArchivedClasses.clear();
}

void UnregisterCreateObjectFunction(const std::type_info& type)
{
    CRegistry& classes = registry();
    const std::lock_guard lock(classes.Lock);
    const auto record = classes.Classes.find(type);
    // A module that was refused, as a second copy of one is, takes nothing of the first away.
    if (record != classes.Classes.end() && record->second.Type == &type) {
        // The name is erased first, because it is read from the record that the next line
        // destroys.
        classes.TypesByName.erase(record->second.Name);
        classes.Classes.erase(record);
        classes.ArchivedClasses.clear();
    }
}

void RegisterAdditionalClassName(const CUnicodeString& name, const CUnicodeString& olderName)
{
    const CMemoryManagerSwitcher defaultManager(nullptr);
    const std::lock_guard lock(registry().Lock);
    registry().MainNames.insert_or_assign(olderName, name);
    // A name asked for earlier may now lead to another class, so the remembered factories are
    // dropped.
    registry().ArchivedClasses.clear();
}

CPtr<IObject> DoCreateObject(const CUnicodeString& name)
{
    TCreateObjectFunction create = findFactory(name);
    if (create == nullptr) {
        const CUnicodeString module = GetDelayLoadedObjectModule(name);
        if (module.IsEmpty()) {
            return nullptr;
        }
        LoadModule(module);
        // Loading should have registered the class, so the name is looked up a second time. If it
        // is still unknown, the result is null and not an error.
        create = findFactory(name);
    }
    return create == nullptr ? nullptr : create();
}

CPtr<IObject> CreateArchivedObject(std::string_view name)
{
    const TCreateObjectFunction create = findArchivedFactory(name);
    // A name without a factory may stand for a module that is not loaded yet.
    return create == nullptr ? DoCreateObject(decodeName(name)) : create();
}

bool IsRegisteredClassName(const CUnicodeString& name)
{
    // Also true for a class whose module is only noted; asking does not load it.
    return findFactory(name) != nullptr || !GetDelayLoadedObjectModule(name).IsEmpty();
}

bool HasRegisteredClassName(const std::type_info& type)
{
    const std::lock_guard lock(registry().Lock);
    return registry().Classes.contains(type);
}

CUnicodeString GetObjectClassName(const IObject* object)
{
    const std::lock_guard lock(registry().Lock);
    // typeid gives the object's actual class, so an unregistered class derived from a registered
    // one is not found. The object must not be null, as typeid would then throw std::bad_typeid.
    const auto record = registry().Classes.find(typeid(*object));
    return record == registry().Classes.end() ? CUnicodeString() : record->second.Name;
}

CString GetArchivedClassName(const IObject* object)
{
    const std::lock_guard lock(registry().Lock);
    const auto record = registry().Classes.find(typeid(*object));
    return record == registry().Classes.end() ? CString() : record->second.ArchivedName;
}

bool IsObjectOfClass(const IObject* object, const CUnicodeString& className)
{
    if (object == nullptr) {
        return false;
    }
    const std::lock_guard lock(registry().Lock);
    const CClassRecord* const record = findClass(className);
    // The record carries the main name, so an older className matches as well. The class must be
    // the same one; an object of a derived class does not count.
    return record != nullptr && record->Name == GetObjectClassName(object);
}

void RegisterDelayLoadedObjectModule(const CUnicodeString& className, const CUnicodeString& path)
{
    const CMemoryManagerSwitcher defaultManager(nullptr);
    const std::lock_guard lock(registry().Lock);
    registry().DelayLoadedModules.insert_or_assign(className, path);
}

CUnicodeString GetDelayLoadedObjectModule(const CUnicodeString& className)
{
    const std::lock_guard lock(registry().Lock);
    const auto module = registry().DelayLoadedModules.find(className);
    return module == registry().DelayLoadedModules.end() ? CUnicodeString() : module->second;
}

void LoadModule(const CUnicodeString& path)
{
    // The module's static initialisers register its classes: the registry stays open to them.
    if (OpenModule(path) == nullptr) {
        throw new CFileException(CFileException::OpenFailed, path);
    }
    const CMemoryManagerSwitcher defaultManager(nullptr);
    const std::lock_guard lock(registry().Lock);
    // Reached only after the module has opened, so a failed path is not noted as loaded.
    registry().LoadedModules.insert(path);
}

bool IsLoadedModule(const CUnicodeString& path)
{
    const std::lock_guard lock(registry().Lock);
    return registry().LoadedModules.contains(path);
}

void CopyObject(const IObject* from, IObject* to)
{
    if (from == to) {
        return;
    }
    // The source is stored completely before the target starts to load. Only what Serialize stores
    // is carried over; other fields of the target stay as its loading leaves them.
    LoadFromMemory(storedBytes(from), [=](CArchive& archive) { to->Serialize(archive); });
}

bool IsEqualBySerialization(const IObject* first, const IObject* second)
{
    Require(first != nullptr && second != nullptr, L"ClassRegistry");
    const CArray<unsigned char> firstBytes = storedBytes(first);
    const CArray<unsigned char> secondBytes = storedBytes(second);
    // The lengths must agree as well as the bytes. The class name is not among the bytes, so
    // objects of two classes with the same stored form count as equal.
    return std::equal(firstBytes.begin(), firstBytes.end(), secondBytes.begin(), secondBytes.end());
}

CPtr<IObject> DuplicateRegisteredObject(const IObject* object)
{
    if (object == nullptr) {
        return nullptr;
    }
    // The copy is created by name, so the object's actual class must be registered.
    const CPtr<IObject> copy = DoCreateObject(GetObjectClassName(object));
    Require(copy.Ptr() != nullptr, L"ClassRegistry");
    CopyObject(object, copy.Ptr());
    return copy;
}

} // namespace Brv
