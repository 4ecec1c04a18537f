/*
 * Keeps settings as a sorted map from full key path to named values and turns that map into lines
 * of text and back. Each question or change enters through ReadRegistryStore or
 * ChangeRegistryStore, which run it under one mutex and turn memory and file exceptions into error
 * codes. When BREVO_SETTINGS names a file, a fresh store is loaded for the call, and a successful
 * change is written back under a lock file; otherwise the call works directly on the store held in
 * process memory. Escaping on writing and decoding on reading must stay exact opposites, or stored
 * settings change on their next load.
 */
#include "ObjectLibrary/RegistryStore.h"

#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/Descriptor.h"
#include "ObjectLibrary/File.h"
#include "ObjectLibrary/FileSystem.h"
#include "ObjectLibrary/Format.h"
#include "ObjectLibrary/LastError.h"
#include "ObjectLibrary/Memory.h"
#include "ObjectLibrary/ProcessWide.h"

#include <fcntl.h>
#include <sys/file.h>

#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <mutex>

namespace Brv {

namespace {

constexpr wchar_t separator = L'\\';
constexpr wchar_t codeMark = L'%';
constexpr wchar_t codeEnd = L';';

// Control characters could split a line, a quote would end a name early, and the mark itself would
// read as the start of a code. Surrogates and numbers above 0x10FFFF are not valid characters in a
// Unicode encoding, so they travel as numbers, too.
bool needsCode(wchar_t character)
{
    const auto code = static_cast<unsigned>(character);
    const bool isControl = code < 0x20 || code == 0x7F;
    const bool isSurrogate = code >= 0xD800 && code < 0xE000;
    return isControl || isSurrogate || code > 0x10FFFF || character == L'"' || character == codeMark;
}

// Writes a code as mark, hexadecimal number and end, so a"b becomes a%22;b. The end sign lets
// codes have any number of digits, and a semicolon outside a code needs no escape.
CUnicodeString encoded(const CUnicodeString& text)
{
    CUnicodeString result;
    for (int i = 0; i < text.Length(); i++) {
        if (needsCode(text[i])) {
            result += codeMark + UnicodeStr(static_cast<unsigned>(text[i]), 16) + codeEnd;
        } else {
            result += text[i];
        }
    }
    return result;
}

// False for a code that is none.
bool decode(const CUnicodeString& text, CUnicodeString& result)
{
    result = CUnicodeString();
    for (int i = 0; i < text.Length(); i++) {
        if (text[i] != codeMark) {
            result += text[i];
            continue;
        }
        // For "%22;" at position 0, `end` is 3 and the digits between give 0x22. Setting `i` to
        // `end` lets the loop's increment step over the semicolon.
        const int end = text.Find(codeEnd, i);
        unsigned code = 0;
        if (end < 0 || !text.Mid(i + 1, end - i - 1).Value(code, 16)) {
            return false;
        }
        result += static_cast<wchar_t>(code);
        i = end;
    }
    return true;
}

// A value of type Text whose bytes are not well-formed, such as one without its terminator, falls
// through to the byte form "1:...", so its exact bytes survive saving and loading.
CUnicodeString valueText(const CRegistryValue& value)
{
    CUnicodeString text;
    if (value.GetText(text)) {
        return L'"' + encoded(text) + L'"';
    }
    text = UnicodeStr(value.Type, 10) + L':';
    for (const unsigned char byte : value.Data) {
        text += Format(L"%02X", byte);
    }
    return text;
}

bool readValue(const CUnicodeString& text, CRegistryValue& value)
{
    // The length check keeps a lone quote from counting as both the opening and the closing one.
    if (text.Length() >= 2 && text[0] == L'"' && text[text.Length() - 1] == L'"') {
        CUnicodeString decoded;
        if (!decode(text.Mid(1, text.Length() - 2), decoded)) {
            return false;
        }
        value = CRegistryValue::OfText(decoded);
        return true;
    }
    const int colon = text.Find(L':');
    // The subtraction counts the colon as well, so whole pairs of digits give an odd number:
    // "4:01000000" has length 10 and its colon at 1, which leaves 9. "3:" leaves 1 and is a valid
    // value without bytes.
    if (colon < 0 || !text.Mid(0, colon).Value(value.Type, 10) || (text.Length() - colon) % 2 == 0) {
        return false;
    }
    for (int i = colon + 1; i < text.Length(); i += 2) {
        unsigned byte = 0;
        if (!text.Mid(i, 2).Value(byte, 16)) {
            return false;
        }
        value.Data.push_back(static_cast<unsigned char>(byte));
    }
    return true;
}

bool isRoot(const CUnicodeString& path)
{
    return path.Find(separator) < 0;
}

} // namespace

// The size includes the terminator that GetText demands: "Arial" takes 6 wide characters, 24 bytes
// where wchar_t has four.
CRegistryValue CRegistryValue::OfText(const CUnicodeString& text)
{
    const auto* const bytes = reinterpret_cast<const unsigned char*>(text.Ptr());
    return { Text, { bytes, bytes + (text.Length() + 1) * sizeof(wchar_t) } };
}

bool CRegistryValue::GetText(CUnicodeString& text) const
{
    // Empty data, or less than one wide character, gives -1 here and is refused before anything is
    // read from it. An empty text still has its terminator and gives 0.
    const int length = static_cast<int>(Data.size() / sizeof(wchar_t)) - 1;
    if (Type != Text || length < 0 || Data.size() % sizeof(wchar_t) != 0) {
        return false;
    }
    const auto* const characters = reinterpret_cast<const wchar_t*>(Data.data());
    if (characters[length] != 0) {
        return false;
    }
    text = CUnicodeString(characters, length);
    return true;
}

CRegistryStore::CRegistryStore()
{
    for (const wchar_t* const path : RootPaths) {
        // Indexing a map inserts an empty entry, which is what makes a root exist.
        keys[path];
    }
}

// The pointer leads into the map and holds until that key is deleted or the store is destroyed.
CRegistryValues* CRegistryStore::Find(const CUnicodeString& path)
{
    const auto key = keys.find(path);
    return key == keys.end() ? nullptr : &key->second;
}

// For "HKCU\Engine\DebugOptions" the loop makes "HKCU" and "HKCU\Engine", then the last line makes
// the key itself. Keys that are already there keep their values.
CRegistryValues& CRegistryStore::Create(const CUnicodeString& path)
{
    for (int end = path.Find(separator); end >= 0; end = path.Find(separator, end + 1)) {
        keys[path.Mid(0, end)];
    }
    return keys[path];
}

std::vector<CUnicodeString> CRegistryStore::GetSubkeyNames(const CUnicodeString& path) const
{
    // The separator at the end keeps out the key itself and siblings whose names merely begin
    // alike. All deeper keys follow in the map's order, so the walk can stop at the first one
    // without the prefix. Under "HKCU", "HKCU\Engine" yields "Engine", while
    // "HKCU\Engine\DebugOptions" still contains a separator and is passed over.
    const CUnicodeString prefix = path + separator;
    std::vector<CUnicodeString> names;
    for (auto key = keys.lower_bound(prefix); key != keys.end() && key->first.CompareSubstrNoCase(0, prefix.Ptr(), 1); ++key) {
        const CUnicodeString name = key->first.Mid(prefix.Length(), key->first.Length());
        if (name.Find(separator) < 0) {
            names.push_back(name);
        }
    }
    return names;
}

CUnicodeString CRegistryStore::GetText() const
{
    CUnicodeString text;
    for (const auto& [path, values] : keys) {
        // The constructor makes the roots anew, so an empty one need not be written. Any other
        // empty key is written, or it would vanish on the next load.
        if (values.empty() && isRoot(path)) {
            continue;
        }
        text += L'[' + encoded(path) + L"]\n";
        for (const auto& [name, value] : values) {
            text += L'"' + encoded(name) + L"\"=" + valueText(value) + L'\n';
        }
        text += L'\n';
    }
    return text;
}

// Lines take effect as they are read, so a false result can leave part of the text in the store;
// loadStore's callers then give up that store. Create supplies parents that the text does not
// list.
bool CRegistryStore::AddText(const CArray<CUnicodeString>& lines)
{
    CRegistryValues* values = nullptr;
    for (const CUnicodeString& line : lines) {
        CUnicodeString name;
        if (line.IsEmpty()) {
            continue;
        }
        if (line[0] == L'[' && line[line.Length() - 1] == L']') {
            if (!decode(line.Mid(1, line.Length() - 2), name)) {
                return false;
            }
            values = &Create(name);
            continue;
        }
        const int nameEnd = line[0] == L'"' ? line.Find(L'"', 1) : -1;
        CRegistryValue value;
        // The order matters: a value needs a key line before it, and `nameEnd` must be known to be
        // found before it serves as an index.
        if (values == nullptr || nameEnd < 0 || line[nameEnd + 1] != L'=' || !decode(line.Mid(1, nameEnd - 1), name)
            || !readValue(line.Mid(nameEnd + 2, line.Length()), value)) {
            return false;
        }
        // A repeated name takes the later value but keeps its first spelling.
        values->insert_or_assign(name, std::move(value));
    }
    return true;
}

namespace {

// Keeps other processes from changing the file while the result lives. The lock lies on a
// file of its own, since the store's file is another one after each change.
CDescriptor lockStore(const CUnicodeString& path)
{
    CDescriptor lock(open(FileSystem::NativePath(path + L".lock").Ptr(), O_RDWR | O_CREAT | O_CLOEXEC, 0666));
    // A signal can interrupt the wait, which then starts again. A failed open ends here as well,
    // since flock refuses an invalid descriptor.
    while (flock(lock.Number(), LOCK_EX) != 0) {
        if (errno != EINTR) {
            throw new CFileException(CFileException::OpenFailed, path);
        }
    }
    return lock;
}

// An empty result makes the callers use the store in process memory.
CUnicodeString storePath()
{
    return CUnicodeString(std::getenv("BREVO_SETTINGS"), LosslessCodePage);
}

unsigned loadStore(const CUnicodeString& path, CRegistryStore& store)
{
    // A missing file counts as an empty store, so the first change can create it.
    if (!FileSystem::AccessFile(path, FileSystem::FileExists)) {
        return ERROR_SUCCESS;
    }
    CArray<CUnicodeString> lines;
    CFile::ReadText(path, lines, LosslessCodePage);
    return store.AddText(lines) ? ERROR_SUCCESS : ERROR_BADDB;
}

// Writes the whole text beside the old file and then renames it into place. The rename swaps the
// files in one step, so readers, which take no file lock, see either the old text or the new one.
// The fixed ".new" name needs the caller to hold the lock of lockStore.
void saveStore(const CUnicodeString& path, const CRegistryStore& store)
{
    const CUnicodeString newPath = path + L".new";
    const CString text(store.GetText(), LosslessCodePage);
    CFile file(newPath, CFile::WriteEmptied);
    file.Write(text.Ptr(), text.Length());
    file.Flush();
    file.Close();
    if (std::rename(FileSystem::NativePath(newPath).Ptr(), FileSystem::NativePath(path).Ptr()) != 0) {
        throw new CFileException(CFileException::WriteFailed, path);
    }
}

// The mutex guards more than this store: withErrorCodes holds it during file access as well.
struct CProcessStore {
    std::mutex Lock;
    CRegistryStore Store;
};

CProcessStore& processStore()
{
    return ProcessWide<CProcessStore>();
}

template<class TAction>
unsigned withErrorCodes(TAction action)
{
    // Stands before the action so that whatever the action allocates, entries of the process-wide
    // store among them, is allocated with the switch in force.
    const CMemoryManagerSwitcher defaultManager(nullptr);
    try {
        // The mutex is not recursive: an action must not call ReadRegistryStore or
        // ChangeRegistryStore again.
        const std::lock_guard lock(processStore().Lock);
        return action();
    } catch (CMemoryException* exception) {
        exception->Delete();
        return ERROR_NOT_ENOUGH_MEMORY;
    } catch (CFileException* exception) {
        exception->Delete();
        return ERROR_ACCESS_DENIED;
    }
}

} // namespace

// With a file, the store lives only for this call: the question must copy out what it needs, and
// changes it makes are dropped.
unsigned ReadRegistryStore(const std::function<unsigned(CRegistryStore&)>& question)
{
    return withErrorCodes([&] {
        const CUnicodeString path = storePath();
        if (path.IsEmpty()) {
            return question(processStore().Store);
        }
        CRegistryStore store;
        const unsigned result = loadStore(path, store);
        return result == ERROR_SUCCESS ? question(store) : result;
    });
}

unsigned ChangeRegistryStore(const std::function<unsigned(CRegistryStore&)>& change)
{
    return withErrorCodes([&] {
        const CUnicodeString path = storePath();
        if (path.IsEmpty()) {
            return change(processStore().Store);
        }
        // Taken before loading, since two processes that load the same text would otherwise each
        // save their own change and the later one would undo the earlier. Declared first, it is
        // released last, after the save.
        const CDescriptor lock = lockStore(path);
        CRegistryStore store;
        unsigned result = loadStore(path, store);
        if (result == ERROR_SUCCESS) {
            result = change(store);
        }
        if (result == ERROR_SUCCESS) {
            saveStore(path, store);
        }
        return result;
    });
}

} // namespace Brv
