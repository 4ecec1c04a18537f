/*
 * Hands out memory by moving Used forward in currentBlock. When the rest is too small, Alloc takes
 * a new block from RuntimeHeap, and the old one moves to spareBlocks. Each block stays registered
 * as a memory range of this manager until the destructor unregisters and frees it.
 */
#include "Platform/StackManager.h"

#include "BrevoObjects/MemoryManagers.h"
#include "ObjectLibrary/Errors.h"

#include <algorithm>

namespace Brv {

struct alignas(16) CStackManager::CBlock {
    CBlock* Next;
    int Capacity;
    int Used;

    char* Data() { return reinterpret_cast<char*>(this + 1); }
};

CStackManager::CStackManager(int minimumBlockSize) :
    minimumBlockSize(minimumBlockSize)
{
    Require(minimumBlockSize >= 0, L"StackManager");
}

CStackManager::~CStackManager()
{
    // The current block's Next is null, so the two chains share no block.
    releaseMemory(currentBlock);
    releaseMemory(spareBlocks);
}

void* CStackManager::Alloc(int size)
{
    constexpr long long grain = 4;
    Require(size >= 0, L"StackManager");
    totalRequested += static_cast<unsigned>(size);
    // Rounds up: 5 gives (5 + 3) / 4 * 4 = 8. The long long arithmetic also keeps the sum below
    // from overflowing.
    const long long roundedSize = (size + grain - 1) / grain * grain;
    if (currentBlock == nullptr || currentBlock->Used + roundedSize > currentBlock->Capacity) {
        // A request above the minimum gets a block of just its rounded size; the rest of the old
        // block stays unused.
        allocateBlock(std::max<long long>(roundedSize, minimumBlockSize));
    }
    void* const place = currentBlock->Data() + currentBlock->Used;
    currentBlock->Used += static_cast<int>(roundedSize);
    return place;
}

// Blocks come from the system's heap: this manager may itself be the current one.
void CStackManager::allocateBlock(long long minimumData)
{
    auto* const block = static_cast<CBlock*>(RuntimeHeap::Alloc(static_cast<long long>(sizeof(CBlock)) + minimumData));
    *block = { nullptr, static_cast<int>(minimumData), 0 };
    try {
        RegisterMemoryRange(block, sizeof(CBlock) + static_cast<std::size_t>(minimumData), this);
    } catch (...) {
        RuntimeHeap::Free(block);
        throw;
    }
    // Linked only once registered, so a failure above leaves both chains as they were.
    if (currentBlock != nullptr) {
        currentBlock->Next = spareBlocks;
        spareBlocks = currentBlock;
    }
    currentBlock = block;
}

void CStackManager::releaseMemory(CBlock* chain)
{
    while (chain != nullptr) {
        CBlock* const next = chain->Next;
        UnregisterMemoryRange(chain);
        RuntimeHeap::Free(chain);
        chain = next;
    }
}

} // namespace Brv
