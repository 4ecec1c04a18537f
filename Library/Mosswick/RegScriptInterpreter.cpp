#include "Mosswick/RegScriptInterpreter.h"

#include "ObjectLibrary/LastError.h"
#include "ObjectLibrary/Registry.h"

#include <string>
#include <vector>

using Brv::CUnicodeString;
using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"RegScriptInterpreter";

constexpr unsigned ERROR_PATH_NOT_FOUND = 3;
constexpr unsigned KEY_READ = 0x20019;
constexpr unsigned KEY_READ_AND_WRITE = 0x2001F;

void checkError(unsigned code)
{
    if (code != ERROR_SUCCESS) {
        throw new Brv::CLastErrorException(code);
    }
}

// What is to be removed may be gone already.
void checkRemoval(unsigned code)
{
    if (code != ERROR_FILE_NOT_FOUND && code != ERROR_PATH_NOT_FOUND) {
        checkError(code);
    }
}

// An open key of the registry, closed with the scope. Null when the key is absent or not readable.
class CRegistryKey {
public:
    CRegistryKey(void* parent, const CUnicodeString& name)
    {
        for (const unsigned access : { KEY_READ_AND_WRITE, KEY_READ }) {
            if (RegOpenKeyExW(parent, name.Ptr(), 0, access, &handle) == ERROR_SUCCESS) {
                return;
            }
        }
        handle = nullptr;
    }
    ~CRegistryKey()
    {
        if (handle != nullptr) {
            RegCloseKey(handle);
        }
    }
    CRegistryKey(const CRegistryKey&) = delete;
    CRegistryKey& operator=(const CRegistryKey&) = delete;

    void* Handle() const { return handle; }

    void CreateIfAbsent(void* parent, const CUnicodeString& name)
    {
        if (handle == nullptr) {
            checkError(RegCreateKeyExW(parent, name.Ptr(), 0, nullptr, 0, KEY_READ_AND_WRITE, nullptr, &handle, nullptr));
            Require(handle != nullptr, unitName);
        }
    }

    bool IsEmpty() const
    {
        unsigned subkeyCount = 0;
        unsigned valueCount = 0;
        checkError(RegQueryInfoKeyW(
            handle, nullptr, nullptr, nullptr, &subkeyCount, nullptr, nullptr, &valueCount, nullptr, nullptr, nullptr, nullptr));
        return subkeyCount == 0 && valueCount == 0;
    }

    // An empty text when there is no subkey, or no key.
    CUnicodeString FirstSubkeyName() const
    {
        if (handle == nullptr) {
            return CUnicodeString();
        }
        unsigned longestName = 0;
        checkError(RegQueryInfoKeyW(
            handle, nullptr, nullptr, nullptr, nullptr, &longestName, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr));
        CUnicodeString name;
        const unsigned result = RegEnumKeyW(handle, 0, name.GetBuffer(static_cast<int>(longestName) + 1), longestName + 1);
        if (result == ERROR_NO_MORE_ITEMS) {
            return CUnicodeString();
        }
        checkError(result);
        name.ReleaseBuffer();
        return name;
    }

private:
    void* handle = nullptr;
};

// Removes a key with its subtree. Others may have nested keys to any depth: the way down stands in
// a list and not on the stack.
void deleteKey(void* parent, const CUnicodeString& name)
{
    std::vector<CUnicodeString> paths = { name };
    while (!paths.empty()) {
        const CUnicodeString subkey = CRegistryKey(parent, paths.back()).FirstSubkeyName();
        if (subkey.IsEmpty()) {
            checkRemoval(RegDeleteKeyW(parent, paths.back().Ptr()));
            paths.pop_back();
        } else {
            paths.push_back(paths.back() + L"\\" + subkey);
        }
    }
}

const wchar_t* nameOf(const CRegScriptValueNode& value)
{
    return value.name.IsEmpty() ? nullptr : value.name.Ptr();
}

void registerValue(void* key, const CRegScriptValueNode& value)
{
    if ((value.flags & (RSF_ForceRemove | RSF_Delete)) != 0) {
        checkRemoval(RegDeleteValueW(key, nameOf(value)));
    }
    if ((value.flags & RSF_Delete) == 0 && value.type != RSVT_None) {
        checkError(RegSetValueExW(key, nameOf(value), 0, value.type, value.data.Ptr(), static_cast<unsigned>(value.data.Size())));
    }
}

void unregisterValue(void* key, const CRegScriptValueNode& value)
{
    if ((value.flags & RSF_NoRemove) == 0) {
        checkRemoval(RegDeleteValueW(key, nameOf(value)));
    }
}

void registerKeyContent(void* key, const CRegScriptKeyContent& content)
{
    for (const CRegScriptKeyNode* subkey : content.subkeys) {
        if ((subkey->flags & (RSF_ForceRemove | RSF_Delete)) != 0) {
            deleteKey(key, subkey->name);
        }
        if ((subkey->flags & RSF_Delete) == 0) {
            CRegistryKey openKey(key, subkey->name);
            openKey.CreateIfAbsent(key, subkey->name);
            registerKeyContent(openKey.Handle(), *subkey);
        }
    }
    for (const CRegScriptValueNode* value : content.values) {
        registerValue(key, *value);
    }
}

void unregisterKeyContent(void* key, const CRegScriptKeyContent& content);

// Whether the key is there and can go.
bool unregisterOpenKey(const CRegistryKey& key, const CRegScriptKeyNode& node)
{
    if (key.Handle() == nullptr) {
        return false;
    }
    unregisterKeyContent(key.Handle(), node);
    return (node.flags & RSF_NoRemove) == 0 && ((node.flags & RSF_ForceRemove) != 0 || key.IsEmpty());
}

void unregisterKeyContent(void* key, const CRegScriptKeyContent& content)
{
    for (const CRegScriptKeyNode* subkey : content.subkeys) {
        if (unregisterOpenKey(CRegistryKey(key, subkey->name), *subkey)) {
            deleteKey(key, subkey->name);
        }
    }
    for (const CRegScriptValueNode* value : content.values) {
        unregisterValue(key, *value);
    }
}

} // namespace

void CRegScriptInterpreter::AddMacro(const CUnicodeString& name, const CUnicodeString& value)
{
    CUnicodeString upperName(name);
    upperName.MakeUpper();
    Require(!name.IsEmpty() && macros.GetFirstPosition(upperName) < 0, unitName);
    macros.Add(upperName, value);
}

void CRegScriptInterpreter::RunScript(const CUnicodeString& script, bool registerScript)
{
    Brv::CPointerArray<CRegScriptRootKeyNode> roots;
    CRegScriptParser(preprocess(script)).Process(roots);
    for (const CRegScriptRootKeyNode* root : roots) {
        (registerScript ? registerKeyContent : unregisterKeyContent)(root->root, *root);
    }
}

CUnicodeString CRegScriptInterpreter::preprocess(const CUnicodeString& script) const
{
    std::wstring result;
    int position = 0;
    for (int start = script.Find(L'%'); start >= 0; start = script.Find(L'%', position)) {
        const int end = script.Find(L'%', start + 1);
        Require(end >= 0, unitName);
        result.append(script.Ptr() + position, start - position);
        if (end == start + 1) {
            result += L'%';
        } else {
            CUnicodeString name = script.Mid(start + 1, end - start - 1);
            name.MakeUpper();
            CUnicodeString value;
            Require(macros.Lookup(name, value), unitName);
            result.append(value.Ptr(), value.Length());
        }
        position = end + 1;
    }
    result.append(script.Ptr() + position, script.Length() - position);
    return CUnicodeString(result.data(), static_cast<int>(result.size()));
}
