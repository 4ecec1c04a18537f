// The set of characters up to U+FFFF: alphabets, punctuators and other character classes.
// A character beyond is in no set, and adding it changes nothing.
#pragma once

#include "BrevoObjects/BitSet.h"
#include "BrevoObjects/MemoryManagers.h"
#include "ObjectLibrary/UnicodeString.h"

#include <utility>

namespace Brv {

struct CUnicodeSetAllocator {
    static void* Alloc(int size) { return CurrentMemoryManager::Alloc(size); }
    static void Free(void* page) { CurrentMemoryManager::Free(page); }
};

class CUnicodeSet : public CPagedBitSet<65536, 1024, CUnicodeSetAllocator> {
    using CBase = CPagedBitSet;

public:
    constexpr CUnicodeSet() noexcept = default;
    // The characters of the text.
    CUnicodeSet(const wchar_t* characters);

    CUnicodeSet operator|(const CUnicodeSet& other) const { return CBase::operator|(other); }
    CUnicodeSet operator&(const CUnicodeSet& other) const { return CBase::operator&(other); }
    CUnicodeSet operator-(const CUnicodeSet& other) const { return CBase::operator-(other); }
    CUnicodeSet& operator|=(const wchar_t* characters) { return *this = *this | CUnicodeSet(characters); }
    CUnicodeSet& operator&=(const wchar_t* characters) { return *this = *this & CUnicodeSet(characters); }

private:
    CUnicodeSet(CBase&& set) noexcept : CBase(std::move(set)) {}
};

inline CUnicodeSet::CUnicodeSet(const wchar_t* characters)
{
    for (; *characters != 0; characters++) {
        Add(*characters);
    }
}

// The characters in ascending order.
inline CUnicodeString UnicodeStr(const CUnicodeSet& set)
{
    const int count = set.Count();
    if (count == 0) {
        return CUnicodeString();
    }
    CUnicodeString text;
    wchar_t* place = text.GetBuffer(count);
    for (int element = set.FindNextElement(-1); element >= 0; element = set.FindNextElement(element)) {
        *place = static_cast<wchar_t>(element);
        place++;
    }
    text.ReleaseBuffer(count);
    return text;
}

} // namespace Brv
