// Memory of the whole process: every module takes its blocks from the calling
// thread's current memory manager and gives them back by address.
#pragma once

#include <cstddef>

namespace Brv {

class IMemoryManager {
public:
    virtual ~IMemoryManager() = default;

    // A block of at least `size` bytes, or null.
    virtual void* Alloc(int size) = 0;
    virtual void Free(void* block) = 0;
};

// A block of the current manager, aligned to 16 bytes, or null. Size 0 gives a unique block.
void* doAlloc(std::size_t size);

// Accepts null and blocks of any manager, current or not: a manager whose blocks are
// not plain `malloc` blocks announces them with RegisterMemoryRange.
void doFree(void* block);

[[noreturn]] void ThrowMemoryException();

// From now on doFree hands every address inside the range to `owner`.
void RegisterMemoryRange(const void* begin, std::size_t size, IMemoryManager* owner);
void UnregisterMemoryRange(const void* begin);

// Blocks allocated less blocks freed by the calling thread; tests look for leaks with it.
long long GetThreadBlockBalance();

// Makes a manager current on this thread for the life of the scope; null is the default one.
class CMemoryManagerSwitcher {
public:
    explicit CMemoryManagerSwitcher(IMemoryManager* manager);
    ~CMemoryManagerSwitcher();
    CMemoryManagerSwitcher(const CMemoryManagerSwitcher&) = delete;
    CMemoryManagerSwitcher& operator=(const CMemoryManagerSwitcher&) = delete;

private:
    IMemoryManager* previous;
};

} // namespace Brv
