/*
 * Backs each mapping with an anonymous memory file and gives out windows on it through mmap. The
 * handle table keeps the file's descriptor and size; a second table, with its own lock, keeps the
 * size of each window by address. A mapped window no longer needs the handle, since the system
 * keeps the memory until the last window is unmapped.
 */
#include "ObjectLibrary/MemoryMapping.h"

#include "ObjectLibrary/Descriptor.h"
#include "ObjectLibrary/Memory.h"
#include "ObjectLibrary/ProcessWide.h"
#include "ObjectLibrary/SystemInfo.h"

#include <sys/mman.h>

#include <cerrno>
#include <map>
#include <memory>
#include <mutex>
#include <utility>

namespace {

class CMappingObject : public Brv::CSystemObject {
public:
    CMappingObject(Brv::CDescriptor memory, unsigned long long size) : Memory(std::move(memory)), Size(size) {}

    const Brv::CDescriptor Memory;
    const unsigned long long Size;
};

// The system unmaps by size, the callers by address alone.
struct CWindows {
    std::mutex Lock;
    std::map<const void*, std::size_t> Sizes;
};

CWindows& windows()
{
    return Brv::ProcessWide<CWindows>();
}

unsigned long long joined(unsigned high, unsigned low)
{
    // Widened before the shift, because 32 bits cannot be shifted by 32: high 1 and low 0 give 4
    // GiB.
    return static_cast<unsigned long long>(high) << 32 | low;
}

} // namespace

void* CreateFileMappingW(
    void* file, const SECURITY_ATTRIBUTES*, unsigned protection, unsigned sizeHigh, unsigned sizeLow, const wchar_t* name)
{
    const unsigned long long size = joined(sizeHigh, sizeLow);
    if (file != INVALID_HANDLE_VALUE || protection != PAGE_READWRITE || size == 0 || name != nullptr) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return nullptr;
    }
    Brv::CDescriptor memory(memfd_create("mapping", MFD_CLOEXEC));
    if (!memory.IsOpen() || ftruncate(memory.Number(), static_cast<off_t>(size)) != 0) {
        Brv::SetLastErrorFromErrno(errno);
        return nullptr;
    }
    const Brv::CMemoryManagerSwitcher defaultManager(nullptr);
    return Brv::OpenHandle(std::make_shared<CMappingObject>(std::move(memory), size));
}

void* MapViewOfFile(void* mapping, unsigned access, unsigned offsetHigh, unsigned offsetLow, std::size_t size)
{
    // Held until the end, so the descriptor stays open if another thread closes the handle
    // meanwhile.
    const auto object = Brv::ObjectOfHandle<CMappingObject>(mapping);
    if (object == nullptr) {
        return nullptr;
    }
    // The size is compared with what is left after the offset, as a sum could wrap round; the
    // offset is tested first, so the difference is not below zero. Of 0x30000 bytes, offset
    // 0x20000 leaves 0x10000.
    const unsigned long long offset = joined(offsetHigh, offsetLow);
    // A window beyond the memory would be mapped, and kill the process when it is touched.
    if (access != (FILE_MAP_READ | FILE_MAP_WRITE) || offset % AllocationGranularity != 0 || offset > object->Size
        || size > object->Size - offset) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return nullptr;
    }
    const int memory = object->Memory.Number();
    void* const address = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED, memory, static_cast<off_t>(offset));
    // Size 0 passes the tests above and fails here with EINVAL, which becomes
    // ERROR_INVALID_PARAMETER.
    if (address == MAP_FAILED) {
        Brv::SetLastErrorFromErrno(errno);
        return nullptr;
    }
    const Brv::CMemoryManagerSwitcher defaultManager(nullptr);
    const std::lock_guard lock(windows().Lock);
    windows().Sizes.emplace(address, size);
    return address;
}

bool FlushViewOfFile(const void* address, std::size_t size)
{
    return msync(const_cast<void*>(address), size, MS_SYNC) == 0 || Brv::FailWithErrno(errno);
}

bool UnmapViewOfFile(const void* address)
{
    const std::lock_guard lock(windows().Lock);
    // Only the address that MapViewOfFile gave is found, not one inside the window.
    const auto window = windows().Sizes.find(address);
    if (window == windows().Sizes.end()) {
        return Brv::FailWith(ERROR_INVALID_PARAMETER);
    }
    // Unmapping and erasing stay under one lock: a new window may get this address at once, and
    // emplace would keep the old size if the entry were still there.
    munmap(const_cast<void*>(address), window->second);
    windows().Sizes.erase(window);
    return true;
}
