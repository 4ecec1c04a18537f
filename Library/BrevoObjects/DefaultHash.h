// How the keys of hash maps and sets are hashed and compared.
//
// Numbers and pointers hash to their low 32 bits. A class serves as a key by its own
// operator== and `unsigned HashKey() const`. Hashes decide the order in stored maps: once in
// use, they never change.
#pragma once

#include "ObjectLibrary/Geometry.h"
#include "ObjectLibrary/String.h"
#include "ObjectLibrary/UnicodeString.h"

#include <cstdint>
#include <cwchar>
#include <type_traits>

namespace Brv {

template<class K>
struct CDefaultHash {
    static unsigned HashKey(const K& key)
    {
        if constexpr (std::is_pointer_v<K>) {
            return static_cast<unsigned>(reinterpret_cast<std::uintptr_t>(key));
        } else if constexpr (std::is_integral_v<K>) {
            static_assert(sizeof(K) <= sizeof(unsigned), "the upper half of the number would not count");
            return static_cast<unsigned>(key);
        } else {
            return key.HashKey();
        }
    }
    static bool IsEqual(const K& a, const K& b) { return a == b; }
};

template<>
struct CDefaultHash<CUnicodeString> {
    static unsigned HashKey(const CUnicodeString& key) { return key.HashKey(); }
    // Texts remember their hashes, which tell nearly all different ones apart. Equal ones have
    // one length, unless they go on behind a terminator, where keys end.
    static bool IsEqual(const CUnicodeString& a, const CUnicodeString& b)
    {
        if (a.HashKey() != b.HashKey()) {
            return false;
        }
        return (a.Length() == b.Length() && std::wmemcmp(a.Ptr(), b.Ptr(), a.Length()) == 0) || a == b;
    }
};

template<>
struct CDefaultHash<CString> {
    static unsigned HashKey(const CString& key) { return GetMBCStringHash(key); }
    static bool IsEqual(const CString& a, const CString& b) { return a == b; }
};

template<>
struct CDefaultHash<CRect> {
    static unsigned HashKey(const CRect& key) { return (static_cast<unsigned>(key.left) << 8) ^ static_cast<unsigned>(key.top); }
    static bool IsEqual(const CRect& a, const CRect& b) { return a == b; }
};

} // namespace Brv
