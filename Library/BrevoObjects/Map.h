// The hash map in which the document model keeps its objects by identifier, name, number or
// place. One key may have several values: Set leaves exactly one, Add and AddValue put one
// more beside those that are there.
//
//   for (int position = map.GetFirstPosition(); position != NotFound; position = map.GetNextPosition(position)) {
//       use(map.GetKey(position), map.GetValue(position));
//   }
//
// A position holds until the next insertion, a reference to a value until its pair goes.
// HashIndex.h tells where the pairs stand and in which order they are visited.
#pragma once

#include "BrevoObjects/DefaultHash.h"
#include "BrevoObjects/HashIndex.h"

namespace Brv {

template<class K, class V>
struct CMapData {
    K Key;
    V Value;

    CMapData(const K& key, const V& value) : Key(key), Value(value) {}
    explicit CMapData(const K& key) : Key(key), Value() {}
};

template<class K, class V, class THash = CDefaultHash<K>, class TMemoryManager = CurrentMemoryManager>
class CMap {
public:
    int Size() const { return pairs.Size(); }
    bool IsEmpty() const { return Size() == 0; }

    // Copies the first value of the key; without one, `value` stays as it was.
    bool Lookup(const K& key, V& value) const;
    // The first value of a key that must be there.
    V& Get(const K& key) { return pairs.At(findExisting(key, 354)).Value; }
    const V& Get(const K& key) const { return pairs.At(findExisting(key, 362)).Value; }
    // The first value of the key, made by default when there is none.
    V& GetOrCreateValue(const K& key);
    // Replaces the content of `values` by all values of the key; tells whether there are any.
    template<class TArray>
    bool LookupAllValues(const K& key, TArray& values) const;

    // Replaces all values of the key by this one.
    void Set(const K& key, const V& value);
    void Add(const K& key, const V& value) { addValue(THash::HashKey(key), key, value); }
    // One more value of the key, made by default.
    V& AddValue(const K& key) { return addValue(THash::HashKey(key), key); }

    // Removes all values of the key, if any.
    void Delete(const K& key);
    void DeleteAt(int position) { pairs.DeleteAt(position); }
    // Empties the map and makes it ready for this many pairs, as loading does.
    void DeleteAllAndReserve(int count) { pairs.DeleteAllAndReserve(count); }
    // Keeps the memory for reuse; FreeBuffer leaves the map as new.
    void DeleteAll() { pairs.DeleteAll(); }
    void FreeBuffer() noexcept { pairs.FreeBuffer(); }
    // Hands everything over, references to values included; this map is left as new.
    void MoveTo(CMap& destination) noexcept { pairs.MoveTo(destination.pairs); }
    void CopyTo(CMap& destination) const { pairs.CopyTo(destination.pairs); }

    // All pairs.
    int GetFirstPosition() const { return pairs.GetFirstPosition(); }
    int GetNextPosition(int position) const { return pairs.GetNextPosition(position); }
    // The pairs of one key.
    int GetFirstPosition(const K& key) const { return pairs.FindFirst(THash::HashKey(key), key); }
    int GetNextPosition(const K& key, int position) const { return pairs.FindNext(position, key); }
    const K& GetKey(int position) const { return pairs.At(position).Key; }
    V& GetValue(int position) { return pairs.At(position).Value; }
    const V& GetValue(int position) const { return pairs.At(position).Value; }

    // int32 count, then each key followed by its value.
    void Serialize(CArchive& archive);
    void Check() const { pairs.Check(); }

private:
    struct CContent {
        using TKey = K;
        using TRecord = CMapData<K, V>;
        static const K& KeyOf(const TRecord& pair) { return pair.Key; }
        static constexpr const wchar_t* UnitName = L"BrevoObjects/Inc/Map";
        static constexpr int LinkInChainLine = 676;
        static constexpr int WrongCountLine = 34;
    };
    CHashIndex<CContent, THash, TMemoryManager> pairs;

    int findExisting(const K& key, int line) const;
    V& addValue(unsigned hash, const K& key, const V& value) { return pairs.Insert(hash, key, value).Value; }
    V& addValue(unsigned hash, const K& key) { return pairs.Insert(hash, key).Value; }
    void deleteAllValues(unsigned hash, const K& key);
};

template<class K, class V, class THash, class TMemoryManager>
int CMap<K, V, THash, TMemoryManager>::findExisting(const K& key, int line) const
{
    const int position = GetFirstPosition(key);
    Require(position != NotFound, CContent::UnitName, line);
    return position;
}

template<class K, class V, class THash, class TMemoryManager>
bool CMap<K, V, THash, TMemoryManager>::Lookup(const K& key, V& value) const
{
    const int position = GetFirstPosition(key);
    if (position == NotFound) {
        return false;
    }
    value = GetValue(position);
    return true;
}

template<class K, class V, class THash, class TMemoryManager>
V& CMap<K, V, THash, TMemoryManager>::GetOrCreateValue(const K& key)
{
    const unsigned hash = THash::HashKey(key);
    const int position = pairs.FindFirst(hash, key);
    return position != NotFound ? GetValue(position) : addValue(hash, key);
}

template<class K, class V, class THash, class TMemoryManager>
template<class TArray>
bool CMap<K, V, THash, TMemoryManager>::LookupAllValues(const K& key, TArray& values) const
{
    values.DeleteAll();
    for (int position = GetFirstPosition(key); position != NotFound; position = GetNextPosition(key, position)) {
        values.Add(GetValue(position));
    }
    return values.Size() > 0;
}

template<class K, class V, class THash, class TMemoryManager>
void CMap<K, V, THash, TMemoryManager>::Set(const K& key, const V& value)
{
    // The arguments may stand in a pair that goes.
    CMapData<K, V> pair(key, value);
    const unsigned hash = THash::HashKey(pair.Key);
    deleteAllValues(hash, pair.Key);
    pairs.Insert(hash, std::move(pair));
}

template<class K, class V, class THash, class TMemoryManager>
void CMap<K, V, THash, TMemoryManager>::Delete(const K& key)
{
    // The key may stand in a pair that goes.
    const K copy(key);
    deleteAllValues(THash::HashKey(copy), copy);
}

template<class K, class V, class THash, class TMemoryManager>
void CMap<K, V, THash, TMemoryManager>::deleteAllValues(unsigned hash, const K& key)
{
    int position = pairs.FindFirst(hash, key);
    while (position != NotFound) {
        pairs.DeleteAt(position);
        position = pairs.FindNext(position, key);
    }
}

template<class K, class V, class THash, class TMemoryManager>
void CMap<K, V, THash, TMemoryManager>::Serialize(CArchive& archive)
{
    if (!archive.IsLoading()) {
        pairs.Store(archive, [&](const CMapData<K, V>& pair) { archive << pair.Key << pair.Value; });
        return;
    }
    const int count = pairs.BeginLoading(archive);
    for (int i = 0; i < count; i++) {
        K key{};
        archive >> key;
        archive >> AddValue(key);
    }
}

} // namespace Brv
