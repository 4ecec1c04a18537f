#include "ObjectLibrary/Memory.h"

#include <algorithm>
#include <atomic>
#include <climits>
#include <cstdint>
#include <cstdlib>
#include <mutex>

namespace Brv {

namespace {

constinit thread_local IMemoryManager* currentManager = nullptr;
constinit thread_local long long blockBalance = 0;

constexpr std::uintptr_t blockAlignment = 16;

// Every manager's own memory, in ascending order and disjoint. The table itself lies in the
// system's heap: the allocator must not call itself.
struct CMemoryRange {
    std::uintptr_t Begin;
    std::uintptr_t End;
    IMemoryManager* Owner;
};

constinit std::mutex rangesLock;
constinit CMemoryRange* ranges = nullptr;
constinit std::size_t rangesCapacity = 0;
constinit std::atomic<std::size_t> rangesCount = 0;

// The first range that begins at or above the address.
CMemoryRange* findRange(std::uintptr_t address)
{
    return std::lower_bound(ranges, ranges + rangesCount, address,
        [](const CMemoryRange& range, std::uintptr_t value) { return range.Begin < value; });
}

IMemoryManager* findOwner(const void* block)
{
    if (rangesCount.load(std::memory_order_acquire) == 0) {
        return nullptr;
    }
    const std::lock_guard lock(rangesLock);
    const auto address = reinterpret_cast<std::uintptr_t>(block);
    const CMemoryRange* const above = findRange(address + 1);
    return above != ranges && address < above[-1].End ? above[-1].Owner : nullptr;
}

// The code that uses a block relies on its alignment. Only a scratch manager gives unaligned
// blocks, and since it frees none on its own, it does not mind one that begins later.
void* allocateAligned(IMemoryManager& manager, int size)
{
    void* const block = manager.Alloc(size);
    const auto misalignment = reinterpret_cast<std::uintptr_t>(block) % blockAlignment;
    if (misalignment == 0) {
        return block;
    }
    manager.Free(block);
    if (size > INT_MAX - static_cast<int>(blockAlignment)) {
        return nullptr;
    }
    const auto address = reinterpret_cast<std::uintptr_t>(manager.Alloc(size + static_cast<int>(blockAlignment)));
    return reinterpret_cast<void*>((address + blockAlignment - 1) / blockAlignment * blockAlignment);
}

} // namespace

void* doAlloc(std::size_t size)
{
    void* block = nullptr;
    if (currentManager == nullptr) {
        block = std::malloc(size);
    } else if (size <= INT_MAX) {
        // Even an empty block has an address of its own.
        block = allocateAligned(*currentManager, std::max(static_cast<int>(size), 1));
    }
    if (block != nullptr) {
        blockBalance++;
    }
    return block;
}

void doFree(void* block)
{
    if (block == nullptr) {
        return;
    }
    blockBalance--;
    if (IMemoryManager* owner = findOwner(block)) {
        owner->Free(block);
    } else {
        std::free(block);
    }
}

void RegisterMemoryRange(const void* begin, std::size_t size, IMemoryManager* owner)
{
    const std::lock_guard lock(rangesLock);
    if (rangesCount == rangesCapacity) {
        const std::size_t newCapacity = rangesCapacity * 2 + 16;
        void* grown = std::realloc(ranges, newCapacity * sizeof(CMemoryRange));
        if (grown == nullptr) {
            ThrowMemoryException();
        }
        ranges = static_cast<CMemoryRange*>(grown);
        rangesCapacity = newCapacity;
    }
    const auto address = reinterpret_cast<std::uintptr_t>(begin);
    CMemoryRange* const place = findRange(address);
    std::copy_backward(place, ranges + rangesCount, ranges + rangesCount + 1);
    *place = { address, address + size, owner };
    rangesCount++;
}

void UnregisterMemoryRange(const void* begin)
{
    const std::lock_guard lock(rangesLock);
    const auto address = reinterpret_cast<std::uintptr_t>(begin);
    CMemoryRange* const range = findRange(address);
    if (range != ranges + rangesCount && range->Begin == address) {
        std::copy(range + 1, ranges + rangesCount, range);
        rangesCount--;
    }
}

long long GetThreadBlockBalance()
{
    return blockBalance;
}

CMemoryManagerSwitcher::CMemoryManagerSwitcher(IMemoryManager* manager) :
    previous(currentManager)
{
    currentManager = manager;
}

CMemoryManagerSwitcher::~CMemoryManagerSwitcher()
{
    currentManager = previous;
}

} // namespace Brv
