// Scratch memory: allocations are cut from large blocks, one behind the other, and all come
// back together when the manager is destroyed. For one thread, and for work that allocates
// much and keeps nothing.
//
//   currentBlock -> { data [0, Used) given out | [Used, Capacity) free }
//   spareBlocks  -> filled blocks, kept until the end
//
// Allocations are multiples of 4 bytes and aligned to 4.
#pragma once

#include "ObjectLibrary/Memory.h"

namespace Brv {

class CStackManager : public IMemoryManager {
public:
    // No block gets a smaller data area than this.
    explicit CStackManager(int minimumBlockSize);
    ~CStackManager() override;
    CStackManager(const CStackManager&) = delete;
    CStackManager& operator=(const CStackManager&) = delete;

    // A negative size is an internal error; no memory is the memory exception.
    void* Alloc(int size) override;
    void Free(void*) override {}

    // The sum of all requested sizes, modulo 2^32.
    unsigned TotalRequested() const { return totalRequested; }

private:
    struct CBlock;

    CBlock* currentBlock = nullptr;
    CBlock* spareBlocks = nullptr;
    unsigned totalRequested = 0;
    int minimumBlockSize;

    void allocateBlock(long long minimumData);
    static void releaseMemory(CBlock* chain);
};

} // namespace Brv
