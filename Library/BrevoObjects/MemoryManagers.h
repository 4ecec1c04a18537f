// The memory managers that containers take as a template argument.
#pragma once

#include "ObjectLibrary/Memory.h"

#include <climits>
#include <cstdlib>

namespace Brv {

// The process's current memory manager, which the global operator new uses too.
struct CurrentMemoryManager {
    static void* Alloc(long long size)
    {
        void* const block = size <= INT_MAX ? doAlloc(static_cast<std::size_t>(size)) : nullptr;
        if (block == nullptr) {
            ThrowMemoryException();
        }
        return block;
    }
    static void Free(void* block)
    {
        // Most small containers have nothing to give back: spare them the call.
        if (block != nullptr) {
            doFree(block);
        }
    }
};

// The system's heap, for storage that must not belong to a scratch manager.
struct RuntimeHeap {
    static void* Alloc(long long size)
    {
        void* const block = size <= INT_MAX ? std::malloc(static_cast<std::size_t>(size)) : nullptr;
        if (block == nullptr) {
            ThrowMemoryException();
        }
        return block;
    }
    static void Free(void* block) { std::free(block); }
};

// The growth rule of the growable containers: half the capacity, at least `minimumStep`,
// at once to what is needed. In 64 bits, so that a huge request is refused and not wrapped.
inline long long GrownCapacity(long long capacity, long long needed, long long minimumStep)
{
    const long long step = capacity / 2 > minimumStep ? capacity / 2 : minimumStep;
    return capacity + (needed - capacity > step ? needed - capacity : step);
}

} // namespace Brv
