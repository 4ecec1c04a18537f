// The memory of the many small records of one container: taken from blocks, never moved,
// given back all together.
//
//   blocks -> newest block -> older block -> ...      each twice the size of the one before,
//             [node][node][node][ free space ]        from 16 nodes up to 1 MiB
//   freeList -> released node -> released node -> ... last in, first out
//
// A node is on the free list, holds a live record, or lies in the newest block's free space.
// The pool does not know the live records: its owner destroys them before the blocks go.
#pragma once

#include "BrevoObjects/MemoryManagers.h"
#include "ObjectLibrary/Errors.h"

#include <algorithm>
#include <new>
#include <utility>

namespace Brv {

template<class TData, class TMemoryManager>
class CNodePool {
public:
    CNodePool() noexcept = default;
    CNodePool(const CNodePool&) = delete;
    CNodePool& operator=(const CNodePool&) = delete;

    template<class... TArguments>
    TData* Create(TArguments&&... arguments);
    // Destroys the record; its node is the next to be used.
    void Release(TData* data) noexcept;
    // Gives back every block, as if there had never been one.
    void FreeBlocks() noexcept;
    // Hands all blocks over; the destination has none.
    void MoveTo(CNodePool& destination) noexcept;
    // Raises an internal error unless every node is accounted for.
    void Check(int liveCount) const;

private:
    union CNode {
        CNode* Next;
        TData Data;

        CNode() {}
        ~CNode() {}
    };
    struct CBlock {
        CBlock* Previous;
        int Capacity;

        // The nodes begin behind the header, aligned like the block itself.
        char* Space() { return reinterpret_cast<char*>(this) + headerSize; }
    };
    static constexpr int headerSize = 16;
    static constexpr int largestCapacity = 1 << 20;
    static constexpr int firstCapacity() { return 16 * static_cast<int>(sizeof(CNode)); }

    CBlock* blocks = nullptr;
    CNode* freeList = nullptr;
    int usedInBlock = 0;
    int nextBlockSize = firstCapacity();

    CNode* allocateNode();
    void addToFreeList(CNode* node) noexcept;
    void addBlock();
};

template<class TData, class TMemoryManager>
template<class... TArguments>
TData* CNodePool<TData, TMemoryManager>::Create(TArguments&&... arguments)
{
    CNode* const node = allocateNode();
    try {
        return new (&node->Data) TData(std::forward<TArguments>(arguments)...);
    } catch (...) {
        addToFreeList(node);
        throw;
    }
}

template<class TData, class TMemoryManager>
void CNodePool<TData, TMemoryManager>::Release(TData* data) noexcept
{
    data->~TData();
    addToFreeList(reinterpret_cast<CNode*>(data));
}

template<class TData, class TMemoryManager>
auto CNodePool<TData, TMemoryManager>::allocateNode() -> CNode*
{
    if (freeList != nullptr) {
        return std::exchange(freeList, freeList->Next);
    }
    if (blocks == nullptr || usedInBlock + static_cast<int>(sizeof(CNode)) > blocks->Capacity) {
        addBlock();
    }
    CNode* const node = new (blocks->Space() + usedInBlock) CNode;
    usedInBlock += sizeof(CNode);
    return node;
}

template<class TData, class TMemoryManager>
void CNodePool<TData, TMemoryManager>::addToFreeList(CNode* node) noexcept
{
    node->Next = freeList;
    freeList = node;
}

template<class TData, class TMemoryManager>
void CNodePool<TData, TMemoryManager>::addBlock()
{
    static_assert(sizeof(CBlock) <= headerSize && alignof(CNode) <= headerSize);
    static_assert(sizeof(CNode) <= largestCapacity, "a block could not hold one node");
    void* const memory = TMemoryManager::Alloc(headerSize + static_cast<long long>(nextBlockSize));
    blocks = new (memory) CBlock{ blocks, nextBlockSize };
    usedInBlock = 0;
    nextBlockSize = static_cast<int>(std::min(2LL * nextBlockSize, static_cast<long long>(largestCapacity)));
}

template<class TData, class TMemoryManager>
void CNodePool<TData, TMemoryManager>::FreeBlocks() noexcept
{
    while (blocks != nullptr) {
        TMemoryManager::Free(std::exchange(blocks, blocks->Previous));
    }
    freeList = nullptr;
    usedInBlock = 0;
    nextBlockSize = firstCapacity();
}

template<class TData, class TMemoryManager>
void CNodePool<TData, TMemoryManager>::MoveTo(CNodePool& destination) noexcept
{
    destination.blocks = std::exchange(blocks, nullptr);
    destination.freeList = std::exchange(freeList, nullptr);
    destination.usedInBlock = std::exchange(usedInBlock, 0);
    destination.nextBlockSize = std::exchange(nextBlockSize, firstCapacity());
}

template<class TData, class TMemoryManager>
void CNodePool<TData, TMemoryManager>::Check(int liveCount) const
{
    constexpr int nodeSize = sizeof(CNode);
    long long handedOut = usedInBlock / nodeSize;
    for (const CBlock* block = blocks; block != nullptr; block = block->Previous) {
        handedOut += block != blocks ? block->Capacity / nodeSize : 0;
    }
    long long released = 0;
    for (const CNode* node = freeList; node != nullptr; node = node->Next) {
        released++;
        Require(released <= handedOut, L"BrevoObjects/Inc/NodePool");
    }
    Require(liveCount + released == handedOut, L"BrevoObjects/Inc/NodePool");
}

} // namespace Brv
