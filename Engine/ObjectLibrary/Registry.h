// The registry: settings in a tree of keys, as on Windows, over the store of RegistryStore.h.
//
// Functions give 0 for success or a system error code (see LastError.h) and raise nothing. Names
// are compared without regard to case; a path of several names has '\' between them; a null or
// empty value name is the key's default value. Parameters without a name keep the callers' form
// and have no effect.
#pragma once

struct SECURITY_ATTRIBUTES;

inline void* const HKEY_CURRENT_USER = reinterpret_cast<void*>(0x80000001ul);

// The roots 0x80000000 to 0x80000006 are always open. A missing key gives 2.
unsigned RegOpenKeyExW(void* parent, const wchar_t* name, unsigned, unsigned access, void** key);
// Opens the key, made with its parents where they are missing.
unsigned RegCreateKeyExW(void* parent, const wchar_t* name, unsigned, const wchar_t*, unsigned, unsigned access,
    const SECURITY_ATTRIBUTES*, void** key, unsigned*);
unsigned RegCloseKey(void* key);
// Deletes a key without subkeys.
unsigned RegDeleteKeyW(void* parent, const wchar_t* name);
// Any of the answers may be null. The length is in characters without the terminator.
unsigned RegQueryInfoKeyW(void* key, wchar_t*, unsigned*, unsigned*, unsigned* subkeyCount, unsigned* longestSubkeyName, unsigned*,
    unsigned* valueCount, unsigned*, unsigned*, unsigned*, void*);
// Gives 259 behind the last subkey; `length` counts the terminator.
unsigned RegEnumKeyW(void* key, unsigned index, wchar_t* name, unsigned length);

// The types of values are 1 text (wide characters with the terminator), 3 binary, 4 number.
unsigned RegSetValueExW(void* key, const wchar_t* name, unsigned, unsigned type, const void* data, unsigned size);
unsigned RegDeleteValueW(void* key, const wchar_t* name);
// `size` is the room at `data` and becomes the value's size; too little room gives 234.
unsigned RegQueryValueExW(void* key, const wchar_t* name, unsigned*, unsigned* type, void* data, unsigned* size);
