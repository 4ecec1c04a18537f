// The hash set: distinct keys, such as the identifiers that a page uses.
//
//   if (used.GetPosition(id) == NotFound) { ... }
//
// A position holds until the next new key. HashIndex.h tells where the keys stand and in
// which order they are visited.
#pragma once

#include "BrevoObjects/DefaultHash.h"
#include "BrevoObjects/HashIndex.h"

namespace Brv {

template<class K, class THash = CDefaultHash<K>, class TMemoryManager = CurrentMemoryManager>
class CHashTable {
public:
    int Size() const { return keys.Size(); }
    bool IsEmpty() const { return Size() == 0; }

    // Adds the key; an equal one is assigned the new one and keeps its place.
    void Set(const K& key);
    // Removes a key that must be there.
    void Delete(const K& key);
    // Keeps the memory for reuse; FreeBuffer leaves the set as new.
    void DeleteAll() { keys.DeleteAll(); }
    void FreeBuffer() noexcept { keys.FreeBuffer(); }
    void CopyTo(CHashTable& destination) const { keys.CopyTo(destination.keys); }

    int GetPosition(const K& key) const { return keys.FindFirst(THash::HashKey(key), key); }
    int GetFirstPosition() const { return keys.GetFirstPosition(); }
    int GetNextPosition(int position) const { return keys.GetNextPosition(position); }
    const K& GetValue(int position) const { return keys.At(position); }

    // int32 count, then the keys.
    void Serialize(CArchive& archive);
    void Check() const;

private:
    struct CContent {
        using TKey = K;
        using TRecord = K;
        static const K& KeyOf(const K& key) { return key; }
        static constexpr const wchar_t* UnitName = L"BrevoObjects/Inc/HashTable";
        static constexpr int LinkInChainLine = 651;
        static constexpr int WrongCountLine = 130;
    };
    CHashIndex<CContent, THash, TMemoryManager> keys;
};

template<class K, class THash, class TMemoryManager>
void CHashTable<K, THash, TMemoryManager>::Set(const K& key)
{
    const unsigned hash = THash::HashKey(key);
    const int position = keys.FindFirst(hash, key);
    if (position != NotFound) {
        keys.At(position) = key;
    } else {
        keys.Insert(hash, key);
    }
}

template<class K, class THash, class TMemoryManager>
void CHashTable<K, THash, TMemoryManager>::Delete(const K& key)
{
    const int position = GetPosition(key);
    Require(position != NotFound, CContent::UnitName, 413);
    keys.DeleteAt(position);
}

template<class K, class THash, class TMemoryManager>
void CHashTable<K, THash, TMemoryManager>::Serialize(CArchive& archive)
{
    if (!archive.IsLoading()) {
        keys.Store(archive, [&](const K& key) { archive << key; });
        return;
    }
    const int count = keys.BeginLoading(archive);
    for (int i = 0; i < count; i++) {
        K key{};
        archive >> key;
        Set(key);
    }
}

template<class K, class THash, class TMemoryManager>
void CHashTable<K, THash, TMemoryManager>::Check() const
{
    keys.Check();
    for (int position = GetFirstPosition(); position != NotFound; position = GetNextPosition(position)) {
        Require(GetPosition(GetValue(position)) == position, L"BrevoObjects/Inc/HashTable");
    }
}

} // namespace Brv
