// The module's global allocation: every form goes to the process's current memory manager.
// All forms are defined, since any that is missing would go to the host program's.

#include "BrevoObjects/MemoryManagers.h"
#include "ObjectLibrary/Errors.h"

#include <cstdlib>
#include <new>

namespace {

// The alignment that blocks of the memory manager are taken to have. It also decides where an
// aligned block comes from, so allocating and releasing must compare with this same value.
constexpr std::size_t blockAlignment = 16;

// Never returns null: a failure leaves as the library's memory exception, not as std::bad_alloc.
void* allocate(std::size_t size)
{
    void* const block = Brv::doAlloc(size);
    if (block == nullptr) {
        Brv::ThrowMemoryException();
    }
    return block;
}

// A scratch manager knows no alignment above its own: such blocks come from the system.
void* allocateAligned(std::size_t size, std::align_val_t alignment)
{
    const auto wanted = static_cast<std::size_t>(alignment);
    // Up to 16 the manager's own blocks will do; a request for 32 or 64 goes to the system.
    if (wanted <= blockAlignment) {
        return allocate(size);
    }
    // The size is rounded up to a multiple of the alignment, as std::aligned_alloc expects: 100
    // bytes at 64 become (100 + 63) / 64 * 64 = 128.
    void* const block = std::aligned_alloc(wanted, (size + wanted - 1) / wanted * wanted);
    if (block == nullptr) {
        Brv::ThrowMemoryException();
    }
    return block;
}

// Must choose as allocateAligned did, since nothing in the block tells its origin: at 16 it goes
// back to the manager, at 32 to the system. A block handed to the other one would corrupt the
// heap.
void releaseAligned(void* block, std::align_val_t alignment) noexcept
{
    if (static_cast<std::size_t>(alignment) <= blockAlignment) {
        Brv::doFree(block);
    } else {
        std::free(block);
    }
}

// Gives the nothrow forms their null result. Only the library's exceptions are caught; anything
// else would meet the noexcept and end the program.
template<class TAllocate>
void* withoutException(TAllocate allocateBlock) noexcept
{
    try {
        return allocateBlock();
    } catch (Brv::CException* exception) {
        // The exception is thrown by pointer, so whoever catches it has to dispose of it.
        exception->Delete();
        return nullptr;
    }
}

} // namespace

// Single objects and arrays take the same path, which lets all the unaligned forms of delete share
// one call.
void* operator new(std::size_t size) { return allocate(size); }
void* operator new[](std::size_t size) { return allocate(size); }
void* operator new(std::size_t size, std::align_val_t alignment) { return allocateAligned(size, alignment); }
void* operator new[](std::size_t size, std::align_val_t alignment) { return allocateAligned(size, alignment); }

void* operator new(std::size_t size, const std::nothrow_t&) noexcept
{
    return withoutException([=] { return allocate(size); });
}
void* operator new[](std::size_t size, const std::nothrow_t&) noexcept
{
    return withoutException([=] { return allocate(size); });
}
void* operator new(std::size_t size, std::align_val_t alignment, const std::nothrow_t&) noexcept
{
    return withoutException([=] { return allocateAligned(size, alignment); });
}
void* operator new[](std::size_t size, std::align_val_t alignment, const std::nothrow_t&) noexcept
{
    return withoutException([=] { return allocateAligned(size, alignment); });
}

// The size, where the compiler passes one, is not needed: the manager gets only the block.
void operator delete(void* block) noexcept { Brv::doFree(block); }
void operator delete[](void* block) noexcept { Brv::doFree(block); }
void operator delete(void* block, std::size_t) noexcept { Brv::doFree(block); }
void operator delete[](void* block, std::size_t) noexcept { Brv::doFree(block); }
// The compiler calls the nothrow forms of delete itself, when a constructor throws in a nothrow
// new expression.
void operator delete(void* block, const std::nothrow_t&) noexcept { Brv::doFree(block); }
void operator delete[](void* block, const std::nothrow_t&) noexcept { Brv::doFree(block); }
// The aligned forms must pass the alignment on, as it alone tells releaseAligned where the block
// came from.
void operator delete(void* block, std::align_val_t alignment) noexcept { releaseAligned(block, alignment); }
void operator delete[](void* block, std::align_val_t alignment) noexcept { releaseAligned(block, alignment); }
void operator delete(void* block, std::size_t, std::align_val_t alignment) noexcept { releaseAligned(block, alignment); }
void operator delete[](void* block, std::size_t, std::align_val_t alignment) noexcept { releaseAligned(block, alignment); }
void operator delete(void* block, std::align_val_t alignment, const std::nothrow_t&) noexcept { releaseAligned(block, alignment); }
void operator delete[](void* block, std::align_val_t alignment, const std::nothrow_t&) noexcept
{
    releaseAligned(block, alignment);
}
