// A list that can be long and changes anywhere: an insertion or deletion moves the elements of one
// block, not all that stand behind it.
//
//   blocks   [ a b c ] [ d e ] [ f g h i ]        none has more than mostInBlock; only the
//              cachedStart ^ = 3, cachedBlock = 1       last can be empty, made by Reserve
//
// The search for an index begins at the block found last, so that walking over the elements
// costs a constant amount per step.
#pragma once

#include "BrevoObjects/Array.h"

#include <algorithm>

template<class T>
class CBlockArray {
public:
    int Size() const { return size; }
    const T& operator[](int index) const;
    template<class TAction>
    void ForEach(TAction action) const;
    // The index of the element, or -1. Elements move when others before them come and go: the search
    // goes outwards from where this one was seen last.
    template<class TElement>
    int Find(const TElement& element, int lastIndex) const;

    // After it, an insertion at the index takes no memory.
    void Reserve(int index);
    void InsertAt(const T& element, int index);
    // Never takes memory.
    void DeleteAt(int index);
    void DeleteAll();

    void Check() const;

private:
    using CBlock = Brv::CArray<T>;

    static constexpr int mostInBlock = 256;

    Brv::CArray<CBlock> blocks;
    int size = 0;
    mutable int cachedBlock = 0;
    mutable int cachedStart = 0;

    CBlock& findBlock(int index) const;
    void addBlock(int block, CBlock&& items);
    void splitBlock(int block);
    void joinWithNext(int block);
};

// The block of the element, or the last one for the index behind all. There must be a block.
template<class T>
typename CBlockArray<T>::CBlock& CBlockArray<T>::findBlock(int index) const
{
    int block = cachedBlock;
    int start = cachedStart;
    while (index < start) {
        block--;
        start -= blocks[block].Size();
    }
    while (index >= start + blocks[block].Size() && block + 1 < blocks.Size()) {
        start += blocks[block].Size();
        block++;
    }
    cachedBlock = block;
    cachedStart = start;
    return const_cast<CBlock&>(blocks[block]);
}

template<class T>
const T& CBlockArray<T>::operator[](int index) const
{
    const CBlock& block = findBlock(index);
    return block[index - cachedStart];
}

template<class T>
template<class TAction>
void CBlockArray<T>::ForEach(TAction action) const
{
    for (const CBlock& block : blocks) {
        for (const T& element : block) {
            action(element);
        }
    }
}

template<class T>
template<class TElement>
int CBlockArray<T>::Find(const TElement& element, int lastIndex) const
{
    const int start = std::min(lastIndex, size - 1);
    for (int distance = 0;; distance++) {
        const int before = start - distance;
        const int after = start + distance;
        if (before < 0 && after >= size) {
            return -1;
        }
        if (before >= 0 && (*this)[before] == element) {
            return before;
        }
        if (after < size && (*this)[after] == element) {
            return after;
        }
    }
}

template<class T>
void CBlockArray<T>::addBlock(int block, CBlock&& items)
{
    if (blocks.IsEmpty()) {
        // Most lists are short.
        blocks.SetBufferSize(1);
    }
    blocks.InsertAt(CBlock(), block);
    blocks[block] = std::move(items);
}

template<class T>
void CBlockArray<T>::splitBlock(int block)
{
    CBlock& items = blocks[block];
    const int half = items.Size() / 2;
    CBlock rest;
    rest.SetBufferSize(mostInBlock);
    for (int i = half; i < items.Size(); i++) {
        rest.Add(items[i]);
    }
    addBlock(block + 1, std::move(rest));
    blocks[block].DeleteAt(half, blocks[block].Size() - half);
}

template<class T>
void CBlockArray<T>::Reserve(int index)
{
    if (blocks.IsEmpty()) {
        CBlock first;
        first.SetBufferSize(1);
        addBlock(0, std::move(first));
        return;
    }
    if (findBlock(index).Size() == mostInBlock) {
        if (index == size) {
            CBlock last;
            last.SetBufferSize(mostInBlock);
            addBlock(blocks.Size(), std::move(last));
        } else {
            splitBlock(cachedBlock);
        }
    }
    CBlock& block = findBlock(index);
    if (block.Size() == block.Capacity()) {
        const long long grown = Brv::GrownCapacity(block.Capacity(), block.Size() + 1LL, 8);
        block.SetBufferSize(static_cast<int>(std::min<long long>(grown, mostInBlock)));
    }
}

template<class T>
void CBlockArray<T>::InsertAt(const T& element, int index)
{
    Reserve(index);
    CBlock& block = findBlock(index);
    block.InsertAt(element, index - cachedStart);
    size++;
}

template<class T>
void CBlockArray<T>::DeleteAt(int index)
{
    CBlock& block = findBlock(index);
    block.DeleteAt(index - cachedStart);
    size--;
    if (block.IsEmpty()) {
        blocks.DeleteAt(cachedBlock);
        cachedBlock = 0;
        cachedStart = 0;
    } else {
        joinWithNext(cachedBlock);
    }
}

// Where it needs no memory, so that deletions don't leave many small blocks.
template<class T>
void CBlockArray<T>::joinWithNext(int block)
{
    if (block + 1 == blocks.Size() || blocks[block].Size() + blocks[block + 1].Size() > mostInBlock / 2) {
        return;
    }
    if (blocks[block].Size() + blocks[block + 1].Size() <= blocks[block].Capacity()) {
        blocks[block].InsertAt(blocks[block + 1], blocks[block].Size());
        blocks.DeleteAt(block + 1);
    }
}

template<class T>
void CBlockArray<T>::DeleteAll()
{
    blocks.DeleteAll();
    size = 0;
    cachedBlock = 0;
    cachedStart = 0;
}

template<class T>
void CBlockArray<T>::Check() const
{
    const auto require = [](bool condition, int line = __builtin_LINE()) { Brv::Require(condition, L"Text/BlockArray", line); };
    int elements = 0;
    for (int i = 0; i < blocks.Size(); i++) {
        require(i != cachedBlock || elements == cachedStart);
        require((!blocks[i].IsEmpty() || i + 1 == blocks.Size()) && blocks[i].Size() <= mostInBlock);
        elements += blocks[i].Size();
    }
    require(elements == size && cachedBlock < std::max(blocks.Size(), 1));
}
