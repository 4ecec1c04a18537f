// The hash index on which the hash map and the hash set are built: finds records by key,
// keeps them in an order that depends only on the hashes and the history of edits.
//
//   index  [0, hashSize) primary slots | groups of 4 overflow slots, in the order they were needed
//
//   slot   empty | a record | (in a primary slot or the last of a group) a link to a group
//
// A chain holds the records whose hash has one remainder by hashSize: they stand in the
// primary slot alone or in the groups that links lead to from there:
//
//   primary slot [link] -> [a][b][c][link] -> [d][e][ ][ ]
//
// Deleting leaves empty slots behind, the next record of the chain takes the first of them.
// A full chain takes a new group; at hashSize + hashSize / 2 slots the index is rebuilt
// with a larger prime. Records never move in memory, and their hashes are not stored. The
// archive form follows the order of slots, so every one of these rules is for ever.
#pragma once

#include "BrevoObjects/Array.h"
#include "BrevoObjects/NodePool.h"
#include "ObjectLibrary/PrimeNumbers.h"

#include <bit>
#include <cstdint>

namespace Brv {

// The position of nothing.
inline constexpr int NotFound = -1;

// One slot: 0 when empty, the even address of a record, or the odd (first slot << 1) | 1 of a group.
class CIndexEntry {
public:
    constexpr CIndexEntry() noexcept = default;
    explicit CIndexEntry(const void* record) noexcept : word(reinterpret_cast<std::uintptr_t>(record)) {}
    static CIndexEntry Link(int group)
    {
        CIndexEntry entry;
        entry.word = (static_cast<std::uintptr_t>(group) << 1) | 1;
        return entry;
    }

    bool IsEmpty() const { return word == 0; }
    bool IsLink() const { return (word & 1) != 0; }
    // One comparison for a test that no processor foresees: turned by a bit, a link is negative.
    bool IsRecord() const { return static_cast<std::intptr_t>(std::rotr(word, 1)) > 0; }
    int Group() const { return static_cast<int>(word >> 1); }
    void* Record() const { return reinterpret_cast<void*>(word); }

private:
    std::uintptr_t word = 0;
};

template<>
struct CIsBitwiseMovable<CIndexEntry> : std::true_type {};

// TContent tells what a container keeps in the index:
//   TKey, TRecord, `static const TKey& KeyOf(const TRecord&)`, and where its checks stand:
//   UnitName with LinkInChainLine, and WrongCountLine of the archive form.
template<class TContent, class THash, class TMemoryManager>
class CHashIndex {
public:
    using TKey = typename TContent::TKey;
    using TRecord = typename TContent::TRecord;

    CHashIndex() noexcept = default;
    // Built before it is filled: its destructor runs when a copy fails.
    CHashIndex(const CHashIndex& other) : CHashIndex() { other.CopyTo(*this); }
    CHashIndex(CHashIndex&& other) noexcept { other.MoveTo(*this); }
    ~CHashIndex() { FreeBuffer(); }
    CHashIndex& operator=(const CHashIndex& other)
    {
        other.CopyTo(*this);
        return *this;
    }
    CHashIndex& operator=(CHashIndex&& other) noexcept
    {
        other.MoveTo(*this);
        return *this;
    }

    int Size() const { return valueCount; }
    TRecord& At(int position) const { return *static_cast<TRecord*>(index[position].Record()); }

    // The records of a key in the order of their chain, or NotFound.
    int FindFirst(unsigned hash, const TKey& key) const { return findFrom(firstSlot(hash, hashSize, index), key); }
    int FindNext(int position, const TKey& key) const { return findFrom(nextSlot(position, hashSize, index), key); }
    // All records in the order of slots, or NotFound.
    int GetFirstPosition() const { return firstRecordFrom(0); }
    int GetNextPosition(int position) const { return firstRecordFrom(position + 1); }

    // Makes a record from the arguments, without looking for its key. Ends all positions.
    template<class... TArguments>
    TRecord& Insert(unsigned hash, TArguments&&... arguments);
    void DeleteAt(int position);
    // Keeps the hash size and the memory for reuse.
    void DeleteAll();
    // Empties the index and gives it a primary slot for each of this many records.
    void DeleteAllAndReserve(int count);
    void FreeBuffer() noexcept;
    // Hands everything over; this index is left as new.
    void MoveTo(CHashIndex& destination) noexcept;
    // The copy has every record in the same slot.
    void CopyTo(CHashIndex& destination) const;

    // int32 count, then what `store` writes for each record.
    template<class TStore>
    void Store(CArchive& archive, TStore store) const;
    // Empties the index, makes room for the stored count and returns it, 0 for a negative one.
    int BeginLoading(CArchive& archive);

    // Raises an internal error unless every record is where its hash leads.
    void Check() const;

private:
    using TIndex = CArray<CIndexEntry, TMemoryManager>;
    static constexpr int initialHashSize = 31;
    static constexpr int groupSize = 4;

    TIndex index;
    int valueCount = 0;
    int hashSize = 0;
    CNodePool<TRecord, TMemoryManager> nodes;
    // The chain that got the last new record, by primary slot, and a slot there before which none
    // is empty: many records of one chain in a row cost no longer and longer walks.
    int lastChain = NotFound;
    int lastChainSlot = NotFound;

    static int firstSlot(unsigned hash, int hashSize, const TIndex& index);
    static int nextSlot(int slot, int hashSize, const TIndex& index);
    static int maximumIndexSize(int hashSize) { return hashSize + (hashSize / 2 + groupSize - 1) / groupSize * groupSize; }
    int findFrom(int slot, const TKey& key) const;
    int firstRecordFrom(int slot) const;
    unsigned hashAt(const CIndexEntry& entry) const;

    static int slotBehind(int last, int hashSize, TIndex& index);
    int findIndexFreePos(unsigned hash);
    int findIndexFreePosWithGrow(unsigned hash);
    void growIndex(int newHashSize);
    bool placeAll(int newHashSize, TIndex& newIndex) const;
    void makeEmptyIndex(int newHashSize);
};

template<class TContent, class THash, class TMemoryManager>
int CHashIndex<TContent, THash, TMemoryManager>::firstSlot(unsigned hash, int hashSize, const TIndex& index)
{
    if (hashSize == 0) {
        return NotFound;
    }
    const int slot = static_cast<int>(hash % static_cast<unsigned>(hashSize));
    return index[slot].IsLink() ? index[slot].Group() : slot;
}

template<class TContent, class THash, class TMemoryManager>
int CHashIndex<TContent, THash, TMemoryManager>::nextSlot(int slot, int hashSize, const TIndex& index)
{
    const int next = slot + 1;
    if (slot < hashSize || (next - hashSize) % groupSize == 0) {
        return NotFound;
    }
    return index[next].IsLink() ? index[next].Group() : next;
}

template<class TContent, class THash, class TMemoryManager>
int CHashIndex<TContent, THash, TMemoryManager>::findFrom(int slot, const TKey& key) const
{
    while (slot != NotFound && (index[slot].IsEmpty() || !THash::IsEqual(TContent::KeyOf(At(slot)), key))) {
        slot = nextSlot(slot, hashSize, index);
    }
    return slot;
}

template<class TContent, class THash, class TMemoryManager>
int CHashIndex<TContent, THash, TMemoryManager>::firstRecordFrom(int slot) const
{
    while (slot < index.Size() && !index[slot].IsRecord()) {
        slot++;
    }
    return slot < index.Size() ? slot : NotFound;
}

template<class TContent, class THash, class TMemoryManager>
unsigned CHashIndex<TContent, THash, TMemoryManager>::hashAt(const CIndexEntry& entry) const
{
    return THash::HashKey(TContent::KeyOf(*static_cast<const TRecord*>(entry.Record())));
}

// The slot behind the last record of a chain without empty slots. A full chain gets a group, or
// NotFound when no more may be added.
template<class TContent, class THash, class TMemoryManager>
int CHashIndex<TContent, THash, TMemoryManager>::slotBehind(int last, int hashSize, TIndex& index)
{
    if (last >= hashSize && (last + 1 - hashSize) % groupSize != 0) {
        return last + 1;
    }
    const int group = index.Size();
    if (group + groupSize > maximumIndexSize(hashSize)) {
        return NotFound;
    }
    index.SetSize(group + groupSize);
    index[group] = index[last];
    index[last] = CIndexEntry::Link(group);
    return group + 1;
}

// An empty slot of the chain, appending a group to a full one; NotFound when no group may be added.
template<class TContent, class THash, class TMemoryManager>
int CHashIndex<TContent, THash, TMemoryManager>::findIndexFreePos(unsigned hash)
{
    const int chain = static_cast<int>(hash % static_cast<unsigned>(hashSize));
    int slot = chain == lastChain ? lastChainSlot : firstSlot(hash, hashSize, index);
    int last = NotFound;
    while (slot != NotFound && !index[slot].IsEmpty()) {
        Require(!index[slot].IsLink(), TContent::UnitName, TContent::LinkInChainLine);
        last = slot;
        slot = nextSlot(slot, hashSize, index);
    }
    if (slot == NotFound) {
        slot = slotBehind(last, hashSize, index);
    }
    lastChain = slot == NotFound ? NotFound : chain;
    lastChainSlot = slot;
    return slot;
}

template<class TContent, class THash, class TMemoryManager>
int CHashIndex<TContent, THash, TMemoryManager>::findIndexFreePosWithGrow(unsigned hash)
{
    if (index.IsEmpty()) {
        makeEmptyIndex(initialHashSize);
    }
    int slot = findIndexFreePos(hash);
    if (slot == NotFound && valueCount + 1 < hashSize / 4) {
        // Deletions have left the groups nearly empty: packing them may be enough.
        growIndex(hashSize);
        slot = findIndexFreePos(hash);
    }
    while (slot == NotFound) {
        growIndex(UpperPrimeNumber(hashSize));
        slot = findIndexFreePos(hash);
    }
    return slot;
}

// Rebuilds the index with at least this hash size.
template<class TContent, class THash, class TMemoryManager>
void CHashIndex<TContent, THash, TMemoryManager>::growIndex(int newHashSize)
{
    TIndex newIndex;
    int candidate = UpperPrimeNumber(newHashSize - 1);
    while (!placeAll(candidate, newIndex)) {
        candidate = UpperPrimeNumber(candidate);
    }
    newIndex.MoveTo(index);
    hashSize = candidate;
    lastChain = NotFound;
}

// New chains have no gaps: each goes on behind its last record, however long it is.
template<class TContent, class THash, class TMemoryManager>
bool CHashIndex<TContent, THash, TMemoryManager>::placeAll(int newHashSize, TIndex& newIndex) const
{
    newIndex.DeleteAll();
    newIndex.SetSize(newHashSize);
    // By primary slot, 0 for a chain without records.
    CArray<int, TMemoryManager> slotsBehindLast;
    slotsBehindLast.SetSize(newHashSize);
    for (const CIndexEntry& entry : index) {
        if (!entry.IsRecord()) {
            continue;
        }
        const int primary = static_cast<int>(hashAt(entry) % static_cast<unsigned>(newHashSize));
        int& behindLast = slotsBehindLast[primary];
        const int slot = behindLast == 0 ? primary : slotBehind(behindLast - 1, newHashSize, newIndex);
        if (slot == NotFound) {
            return false;
        }
        newIndex[slot] = entry;
        behindLast = slot + 1;
    }
    return true;
}

template<class TContent, class THash, class TMemoryManager>
void CHashIndex<TContent, THash, TMemoryManager>::makeEmptyIndex(int newHashSize)
{
    index.DeleteAll();
    hashSize = 0;
    lastChain = NotFound;
    index.SetSize(newHashSize);
    hashSize = newHashSize;
}

template<class TContent, class THash, class TMemoryManager>
template<class... TArguments>
auto CHashIndex<TContent, THash, TMemoryManager>::Insert(unsigned hash, TArguments&&... arguments) -> TRecord&
{
    const int slot = findIndexFreePosWithGrow(hash);
    TRecord* const record = nodes.Create(std::forward<TArguments>(arguments)...);
    index[slot] = CIndexEntry(record);
    valueCount++;
    return *record;
}

template<class TContent, class THash, class TMemoryManager>
void CHashIndex<TContent, THash, TMemoryManager>::DeleteAt(int position)
{
    TRecord* const record = &At(position);
    index[position] = CIndexEntry();
    lastChain = NotFound;
    valueCount--;
    nodes.Release(record);
}

template<class TContent, class THash, class TMemoryManager>
void CHashIndex<TContent, THash, TMemoryManager>::DeleteAll()
{
    if (valueCount == 0) {
        return;
    }
    for (CIndexEntry& slot : index) {
        const CIndexEntry entry = std::exchange(slot, CIndexEntry());
        if (entry.IsRecord()) {
            nodes.Release(static_cast<TRecord*>(entry.Record()));
        }
    }
    index.SetSize(hashSize);
    lastChain = NotFound;
    valueCount = 0;
}

template<class TContent, class THash, class TMemoryManager>
void CHashIndex<TContent, THash, TMemoryManager>::DeleteAllAndReserve(int count)
{
    DeleteAll();
    makeEmptyIndex(UpperPrimeNumber(count - 1));
}

template<class TContent, class THash, class TMemoryManager>
void CHashIndex<TContent, THash, TMemoryManager>::FreeBuffer() noexcept
{
    if constexpr (!std::is_trivially_destructible_v<TRecord>) {
        for (int position = GetFirstPosition(); position != NotFound; position = GetNextPosition(position)) {
            At(position).~TRecord();
        }
    }
    valueCount = 0;
    index.FreeBuffer();
    hashSize = 0;
    lastChain = NotFound;
    nodes.FreeBlocks();
}

template<class TContent, class THash, class TMemoryManager>
void CHashIndex<TContent, THash, TMemoryManager>::MoveTo(CHashIndex& destination) noexcept
{
    if (&destination == this) {
        return;
    }
    destination.FreeBuffer();
    index.MoveTo(destination.index);
    destination.valueCount = std::exchange(valueCount, 0);
    destination.hashSize = std::exchange(hashSize, 0);
    lastChain = NotFound;
    nodes.MoveTo(destination.nodes);
}

template<class TContent, class THash, class TMemoryManager>
void CHashIndex<TContent, THash, TMemoryManager>::CopyTo(CHashIndex& destination) const
{
    if (&destination == this) {
        return;
    }
    destination.DeleteAll();
    destination.index.SetBufferSize(index.Size());
    destination.makeEmptyIndex(hashSize);
    destination.index.SetSize(index.Size());
    // The links come first: when the copy of a record fails, a sound index with the others remains.
    for (int slot = 0; slot < index.Size(); slot++) {
        if (index[slot].IsLink()) {
            destination.index[slot] = index[slot];
        }
    }
    for (int position = GetFirstPosition(); position != NotFound; position = GetNextPosition(position)) {
        destination.index[position] = CIndexEntry(destination.nodes.Create(std::as_const(At(position))));
        destination.valueCount++;
    }
}

template<class TContent, class THash, class TMemoryManager>
template<class TStore>
void CHashIndex<TContent, THash, TMemoryManager>::Store(CArchive& archive, TStore store) const
{
    archive << valueCount;
    int stored = 0;
    for (int position = GetFirstPosition(); position != NotFound; position = GetNextPosition(position)) {
        store(std::as_const(At(position)));
        stored++;
    }
    Require(stored == valueCount, L"BrevoObjects/Inc/Serialization", TContent::WrongCountLine);
}

template<class TContent, class THash, class TMemoryManager>
int CHashIndex<TContent, THash, TMemoryManager>::BeginLoading(CArchive& archive)
{
    DeleteAll();
    int count = 0;
    archive >> count;
    count = std::max(count, 0);
    archive.CheckCount(count, sizeof(CIndexEntry));
    DeleteAllAndReserve(count);
    return count;
}

template<class TContent, class THash, class TMemoryManager>
void CHashIndex<TContent, THash, TMemoryManager>::Check() const
{
    constexpr const wchar_t* unitName = L"BrevoObjects/Inc/HashIndex";
    Require(index.IsEmpty() == (hashSize == 0), unitName);
    Require((index.Size() - hashSize) % groupSize == 0 && index.Size() <= maximumIndexSize(hashSize), unitName);
    int records = 0;
    int links = 0;
    for (int position = 0; position < index.Size(); position++) {
        links += index[position].IsLink() ? 1 : 0;
        if (index[position].IsRecord()) {
            records++;
            int slot = firstSlot(hashAt(index[position]), hashSize, index);
            while (slot != position) {
                Require(slot != NotFound, unitName);
                slot = nextSlot(slot, hashSize, index);
            }
        }
    }
    Require(records == valueCount, unitName);
    Require(links * groupSize == index.Size() - hashSize, unitName);
    nodes.Check(valueCount);
}

} // namespace Brv
