// A heap of its own: its blocks are freed one by one or all together with it, and it knows
// whether any are left. For the memory of a part of a program that must leave nothing behind.
#pragma once

#include "ObjectLibrary/Memory.h"

#include <mutex>

namespace Brv {

class CHeapManager : public IMemoryManager {
public:
    CHeapManager() = default;
    // Destroys the heap with whatever it still holds.
    ~CHeapManager() override { Destroy(true); }
    CHeapManager(const CHeapManager&) = delete;
    CHeapManager& operator=(const CHeapManager&) = delete;

    void* Alloc(int size) override;
    void Free(void* block) override;

    // Without force, a heap that still holds blocks stays as it is. A destroyed heap
    // allocates nothing more.
    void Destroy(bool force);
    // Null once the heap is destroyed.
    void* GetHeapHandle() const { return isDestroyed ? nullptr : const_cast<CLink*>(&blocks); }

private:
    // The header of a block, in a ring that begins and ends at `blocks`.
    struct alignas(16) CLink {
        CLink* Previous;
        CLink* Next;
    };

    CLink blocks = { &blocks, &blocks };
    bool isDestroyed = false;
    std::mutex lock;
};

} // namespace Brv
