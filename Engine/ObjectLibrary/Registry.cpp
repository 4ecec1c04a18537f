/*
 * Answers the Windows registry calls from a CRegistryStore. A key handle stands for a path: a
 * root's number selects it from a table, and an opened key carries its own. Calls that need the
 * store go through withKeyPath, which picks reading or changing access and turns the handle into
 * its path, or through withValues, which also finds the key's values. No handle points into the
 * store, so a key deleted while it is open is noticed at the next lookup.
 */
#include "ObjectLibrary/Registry.h"

#include "ObjectLibrary/Handles.h"
#include "ObjectLibrary/RegistryStore.h"

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <iterator>
#include <memory>

using Brv::CRegistryStore;
using Brv::CRegistryValue;
using Brv::CRegistryValues;
using Brv::CUnicodeString;

namespace {

// Root handles are plain numbers, not objects: the distance from this one is the index into
// RootPaths.
constexpr std::uintptr_t firstRoot = 0x80000000;

class COpenedKey : public Brv::CSystemObject {
public:
    explicit COpenedKey(const CUnicodeString& path) : path(path.OwnCopy()) {}
    const CUnicodeString& Path() const { return path; }

private:
    CUnicodeString path;
};

bool isRoot(void* key)
{
    const auto number = reinterpret_cast<std::uintptr_t>(key);
    // The lower bound is tested first, since the unsigned difference would wrap around for a
    // smaller number.
    return number >= firstRoot && number - firstRoot < std::size(CRegistryStore::RootPaths);
}

// An empty path for a handle that is none.
CUnicodeString pathOf(void* key)
{
    if (isRoot(key)) {
        return CRegistryStore::RootPaths[reinterpret_cast<std::uintptr_t>(key) - firstRoot];
    }
    const auto opened = Brv::ObjectOfHandle<COpenedKey>(key);
    return opened == nullptr ? CUnicodeString() : opened->Path();
}

CUnicodeString subkeyPath(const CUnicodeString& parent, const CUnicodeString& names)
{
    CUnicodeString path = parent;
    for (int start = 0; start < names.Length();) {
        const int found = names.Find(L'\\', start);
        const int end = found < 0 ? names.Length() : found;
        if (end > start) {
            path += L'\\' + names.Mid(start, end - start);
        }
        start = end + 1;
    }
    return path;
}

template<class T>
void answer(T* place, T value)
{
    // Callers pass null for results they do not want.
    if (place != nullptr) {
        *place = value;
    }
}

// Question actions get the same modifiable store as Change actions, so they must leave it
// unaltered themselves.
enum class TAccess { Question, Change };

// Runs an action on the store and the path of an open key.
template<class TAction>
unsigned withKeyPath(TAccess access, void* key, TAction action)
{
    const auto run = [&](CRegistryStore& store) {
        const CUnicodeString path = pathOf(key);
        // An empty path marks a handle that is neither a root nor an opened key, and the action is
        // not run for it.
        return path.IsEmpty() ? ERROR_INVALID_HANDLE : action(store, path);
    };
    return access == TAccess::Change ? Brv::ChangeRegistryStore(run) : Brv::ReadRegistryStore(run);
}

// Runs an action on the values of an open key, which somebody may have deleted meanwhile.
template<class TAction>
unsigned withValues(TAccess access, void* key, TAction action)
{
    return withKeyPath(access, key, [&](CRegistryStore& store, const CUnicodeString& path) {
        CRegistryValues* const values = store.Find(path);
        return values == nullptr ? ERROR_KEY_DELETED : action(*values);
    });
}

} // namespace

unsigned RegOpenKeyExW(void* parent, const wchar_t* name, unsigned, unsigned, void** key)
{
    return withKeyPath(TAccess::Question, parent, [&](CRegistryStore& store, const CUnicodeString& parentPath) {
        const CUnicodeString path = subkeyPath(parentPath, name);
        if (store.Find(path) == nullptr) {
            return ERROR_FILE_NOT_FOUND;
        }
        *key = Brv::OpenHandle(std::make_shared<COpenedKey>(path));
        return ERROR_SUCCESS;
    });
}

unsigned RegCreateKeyExW(void* parent, const wchar_t* name, unsigned, const wchar_t*, unsigned, unsigned access,
    const SECURITY_ATTRIBUTES*, void** key, unsigned*)
{
    // Most keys exist: only a missing one is worth writing the store.
    const unsigned result = RegOpenKeyExW(parent, name, 0, access, key);
    // Success ends here, and so does a failure that creating the key would not cure, such as an
    // invalid handle.
    if (result != ERROR_FILE_NOT_FOUND) {
        return result;
    }
    const unsigned created = withKeyPath(TAccess::Change, parent, [&](CRegistryStore& store, const CUnicodeString& parentPath) {
        store.Create(subkeyPath(parentPath, name));
        return ERROR_SUCCESS;
    });
    // The handle comes from a second opening, a store access of its own, so this can still fail if
    // the key is deleted in between.
    return created == ERROR_SUCCESS ? RegOpenKeyExW(parent, name, 0, access, key) : created;
}

unsigned RegCloseKey(void* key)
{
    // A root was not opened, so closing it succeeds without effect; its number must not reach
    // CloseHandle.
    return isRoot(key) || CloseHandle(key) ? ERROR_SUCCESS : ERROR_INVALID_HANDLE;
}

unsigned RegDeleteKeyW(void* parent, const wchar_t* name)
{
    return withKeyPath(TAccess::Change, parent, [&](CRegistryStore& store, const CUnicodeString& parentPath) {
        const CUnicodeString path = subkeyPath(parentPath, name);
        if (store.Find(path) == nullptr) {
            return ERROR_FILE_NOT_FOUND;
        }
        // A path without a backslash is treated as a root, which an empty name under a root leads
        // to. A key with subkeys is refused too, so a tree must be deleted from its leaves
        // upwards.
        if (path.Find(L'\\') < 0 || !store.GetSubkeyNames(path).empty()) {
            return ERROR_ACCESS_DENIED;
        }
        store.Delete(path);
        return ERROR_SUCCESS;
    });
}

unsigned RegQueryInfoKeyW(void* key, wchar_t*, unsigned*, unsigned*, unsigned* subkeyCount, unsigned* longestSubkeyName, unsigned*,
    unsigned* valueCount, unsigned*, unsigned*, unsigned*, void*)
{
    return withKeyPath(TAccess::Question, key, [&](CRegistryStore& store, const CUnicodeString& path) {
        // withKeyPath checks the handle but not whether the key still exists, so that is done
        // here.
        const CRegistryValues* const values = store.Find(path);
        if (values == nullptr) {
            return ERROR_KEY_DELETED;
        }
        const std::vector<CUnicodeString> names = store.GetSubkeyNames(path);
        int longest = 0;
        for (const CUnicodeString& name : names) {
            longest = std::max(longest, name.Length());
        }
        answer(subkeyCount, static_cast<unsigned>(names.size()));
        // Counted without the closing zero: for the names Fonts and UI this is 5, and RegEnumKeyW
        // then needs a length of 6.
        answer(longestSubkeyName, static_cast<unsigned>(longest));
        answer(valueCount, static_cast<unsigned>(values->size()));
        return ERROR_SUCCESS;
    });
}

unsigned RegEnumKeyW(void* key, unsigned index, wchar_t* name, unsigned length)
{
    return withKeyPath(TAccess::Question, key, [&](CRegistryStore& store, const CUnicodeString& path) {
        // The list is made anew for each index, so adding or deleting subkeys between calls can
        // shift the names that follow.
        const std::vector<CUnicodeString> names = store.GetSubkeyNames(path);
        if (index >= names.size()) {
            return ERROR_NO_MORE_ITEMS;
        }
        const CUnicodeString& found = names[index];
        // The length counts characters and must leave room for the closing zero: a name of 5 does
        // not fit into 5.
        if (static_cast<unsigned>(found.Length()) >= length) {
            return ERROR_MORE_DATA;
        }
        std::wmemcpy(name, found.Ptr(), found.Length() + 1);
        return ERROR_SUCCESS;
    });
}

unsigned RegSetValueExW(void* key, const wchar_t* name, unsigned, unsigned type, const void* data, unsigned size)
{
    return withValues(TAccess::Change, key, [&](CRegistryValues& values) {
        const auto* const bytes = static_cast<const unsigned char*>(data);
        // Replaces both type and data of an existing value. The size is in bytes, and the data is
        // copied as given, without a check against the type.
        values.insert_or_assign(CUnicodeString(name), CRegistryValue{ type, { bytes, bytes + size } });
        return ERROR_SUCCESS;
    });
}

unsigned RegDeleteValueW(void* key, const wchar_t* name)
{
    return withValues(TAccess::Change, key, [&](CRegistryValues& values) {
        return values.erase(CUnicodeString(name)) == 0 ? ERROR_FILE_NOT_FOUND : ERROR_SUCCESS;
    });
}

// Serves both steps of the usual pattern: a call with null data tells the size, and a second one
// with a buffer fetches the bytes.
unsigned RegQueryValueExW(void* key, const wchar_t* name, unsigned*, unsigned* type, void* data, unsigned* size)
{
    return withValues(TAccess::Question, key, [&](CRegistryValues& values) {
        const auto value = values.find(CUnicodeString(name));
        if (value == values.end()) {
            return ERROR_FILE_NOT_FOUND;
        }
        const std::vector<unsigned char>& bytes = value->second.Data;
        answer(type, value->second.Type);
        // The room must be read before the next line overwrites it with the true size. For 12
        // bytes and a room of 8, the caller gets ERROR_MORE_DATA, a size of 12 and an untouched
        // buffer. A null size counts as no room.
        const unsigned room = size == nullptr ? 0 : *size;
        answer(size, static_cast<unsigned>(bytes.size()));
        // An empty value succeeds even with no room, and its buffer is left as it was.
        if (data == nullptr || bytes.empty()) {
            return ERROR_SUCCESS;
        }
        if (room < bytes.size()) {
            return ERROR_MORE_DATA;
        }
        std::memcpy(data, bytes.data(), bytes.size());
        return ERROR_SUCCESS;
    });
}
