/*
 * Puts a header with a lock count before each block, so that locking only raises the count and
 * gives the address just after the header; blocks do not move, and freeing does not look at the
 * count.
 */
#include "ObjectLibrary/GlobalMemory.h"

#include "ObjectLibrary/LastError.h"

#include <cstdint>
#include <cstdlib>

namespace {

// Stands before the bytes of a block; the handle is its address.
struct alignas(std::max_align_t) CGlobalBlock {
    int Locks;
};

} // namespace

void* GlobalAlloc(unsigned, std::size_t size)
{
    // The test keeps the sum from wrapping round; calloc zeroes the bytes and the count whatever
    // the flags.
    void* const block = size > SIZE_MAX - sizeof(CGlobalBlock) ? nullptr : std::calloc(1, sizeof(CGlobalBlock) + size);
    if (block == nullptr) {
        SetLastError(ERROR_NOT_ENOUGH_MEMORY);
    }
    return block;
}

void* GlobalFree(void* handle)
{
    std::free(handle);
    return nullptr;
}

void* GlobalLock(void* handle)
{
    if (handle == nullptr) {
        SetLastError(ERROR_INVALID_HANDLE);
        return nullptr;
    }
    auto* const block = static_cast<CGlobalBlock*>(handle);
    block->Locks++;
    return block + 1;
}

bool GlobalUnlock(void* handle)
{
    if (handle == nullptr) {
        return Brv::FailWith(ERROR_INVALID_HANDLE);
    }
    auto* const block = static_cast<CGlobalBlock*>(handle);
    if (block->Locks == 0) {
        return Brv::FailWith(ERROR_NOT_LOCKED);
    }
    block->Locks--;
    // After two locks, the first unlock gives true and the second false with ERROR_SUCCESS.
    return block->Locks > 0 || Brv::FailWith(ERROR_SUCCESS);
}
