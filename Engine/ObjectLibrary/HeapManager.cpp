/*
 * Links its blocks into a ring through a header before their bytes, and announces each as a memory
 * range so that doFree finds this heap by address. Allocating, freeing and destroying hold the
 * heap's lock. It is taken before the lock of the range table, and that order must stay.
 */
#include "ObjectLibrary/HeapManager.h"

#include <cstdlib>

namespace Brv {

void* CHeapManager::Alloc(int size)
{
    const std::lock_guard guard(lock);
    if (isDestroyed || size < 0) {
        return nullptr;
    }
    auto* const link = static_cast<CLink*>(std::malloc(sizeof(CLink) + static_cast<std::size_t>(size)));
    if (link == nullptr) {
        return nullptr;
    }
    try {
        // Done before the block joins the ring, so a throw leaves the ring unchanged.
        RegisterMemoryRange(link, sizeof(CLink) + static_cast<std::size_t>(size), this);
    } catch (...) {
        std::free(link);
        throw;
    }
    *link = { blocks.Previous, &blocks };
    link->Previous->Next = link;
    blocks.Previous = link;
    return link + 1;
}

void CHeapManager::Free(void* block)
{
    if (block == nullptr) {
        return;
    }
    const std::lock_guard guard(lock);
    CLink* const link = static_cast<CLink*>(block) - 1;
    link->Previous->Next = link->Next;
    link->Next->Previous = link->Previous;
    // Must come before the free: malloc could give the address to another thread while doFree
    // still sent it here.
    UnregisterMemoryRange(link);
    std::free(link);
}

void CHeapManager::Destroy(bool force)
{
    const std::lock_guard guard(lock);
    if (!force && blocks.Next != &blocks) {
        return;
    }
    while (blocks.Next != &blocks) {
        CLink* const link = blocks.Next;
        blocks.Next = link->Next;
        UnregisterMemoryRange(link);
        std::free(link);
    }
    blocks.Previous = &blocks;
    isDestroyed = true;
}

} // namespace Brv
