#include "ObjectLibrary/Memory.h"

#include <atomic>
#include <climits>
#include <cstdint>
#include <cstdlib>
#include <mutex>

namespace Brv {

namespace {

constinit thread_local IMemoryManager* currentManager = nullptr;
constinit thread_local long long blockBalance = 0;

// The ranges live in a plain malloc table: the allocator must not call itself.
struct CMemoryRange {
    std::uintptr_t Begin;
    std::uintptr_t End;
    IMemoryManager* Owner;
};

constinit std::mutex rangesLock;
constinit CMemoryRange* ranges = nullptr;
constinit std::size_t rangesCapacity = 0;
constinit std::atomic<std::size_t> rangesCount = 0;

IMemoryManager* findOwner(const void* block)
{
    if (rangesCount.load(std::memory_order_acquire) == 0) {
        return nullptr;
    }
    const std::lock_guard lock(rangesLock);
    const auto address = reinterpret_cast<std::uintptr_t>(block);
    for (std::size_t i = 0; i < rangesCount; i++) {
        if (ranges[i].Begin <= address && address < ranges[i].End) {
            return ranges[i].Owner;
        }
    }
    return nullptr;
}

} // namespace

void* doAlloc(std::size_t size)
{
    void* block = nullptr;
    if (currentManager == nullptr) {
        block = std::malloc(size);
    } else if (size <= INT_MAX) {
        block = currentManager->Alloc(static_cast<int>(size));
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
    ranges[rangesCount] = { address, address + size, owner };
    rangesCount++;
}

void UnregisterMemoryRange(const void* begin)
{
    const std::lock_guard lock(rangesLock);
    const auto address = reinterpret_cast<std::uintptr_t>(begin);
    for (std::size_t i = 0; i < rangesCount; i++) {
        if (ranges[i].Begin == address) {
            ranges[i] = ranges[rangesCount - 1];
            rangesCount--;
            return;
        }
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
