// The one store of settings: keys in a tree, each with named values.
//
//   full path -> name -> value       "HKCU\Engine\DebugOptions" -> "DefaultFontName" -> text
//
// The parent of every key is a key, too, up to the seven roots, which always exist. Names are
// equal without regard to case and keep the spelling in which they came; the map's order keeps
// a key's subtree together behind it.
//
// The environment variable BREVO_SETTINGS names the store's text file:
//
//   [HKCU\Engine\DebugOptions]
//   "DefaultFontName"="Arial"
//   "Level"=4:01000000
//
// The second form is any value: its type and its bytes. A character that would break a line
// or a name stands as its code, %22;. The file is read for each question and replaced as a
// whole by each change, so that processes share it; without the variable the store lives
// and ends with the process.
#pragma once

#include "BrevoObjects/Array.h"
#include "ObjectLibrary/UnicodeString.h"

#include <functional>
#include <map>
#include <vector>

namespace Brv {

struct CRegistryValue {
    enum TType : unsigned {
        // Wide characters with their terminator.
        Text = 1,
        Binary = 3,
        Number = 4
    };

    unsigned Type = 0;
    std::vector<unsigned char> Data;

    static CRegistryValue OfText(const CUnicodeString& text);
    // False when the value is no well-formed text.
    bool GetText(CUnicodeString& text) const;
};

struct CRegistryNameOrder {
    bool operator()(const CUnicodeString& a, const CUnicodeString& b) const { return a.CompareNoCase(b) < 0; }
};

using CRegistryValues = std::map<CUnicodeString, CRegistryValue, CRegistryNameOrder>;

class CRegistryStore {
public:
    // The paths of the roots, by their numbers.
    static constexpr const wchar_t* RootPaths[] = { L"HKCR", L"HKCU", L"HKLM", L"HKU", L"HKPD", L"HKCC", L"HKDD" };

    CRegistryStore();

    // The values of a key, or null when there is no such key.
    CRegistryValues* Find(const CUnicodeString& path);
    // Makes the key with its parents where they are missing.
    CRegistryValues& Create(const CUnicodeString& path);
    // Removes one key, which must have no subkeys.
    void Delete(const CUnicodeString& path) { keys.erase(path); }
    std::vector<CUnicodeString> GetSubkeyNames(const CUnicodeString& path) const;

    CUnicodeString GetText() const;
    // False when a line is neither key nor value.
    bool AddText(const CArray<CUnicodeString>& lines);

private:
    std::map<CUnicodeString, CRegistryValues, CRegistryNameOrder> keys;
};

// Runs one question or change on the store, one at a time in the process; a change also
// keeps other processes from changing it meanwhile. The result is a system error code, 0 for
// success, which the action gives or its exception becomes; a change that fails leaves the
// file as it was.
unsigned ReadRegistryStore(const std::function<unsigned(CRegistryStore&)>& question);
unsigned ChangeRegistryStore(const std::function<unsigned(CRegistryStore&)>& change);

} // namespace Brv
