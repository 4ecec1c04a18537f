/*
 * Maps numbers to shared system objects in one table for the whole process, under one lock.
 * Opening stores the object under the next number, finding hands out a shared pointer, and closing
 * removes the entry. An object thus outlives its handle while a caller still holds it.
 */
#include "ObjectLibrary/Handles.h"

#include "ObjectLibrary/Memory.h"
#include "ObjectLibrary/ProcessWide.h"

#include <cstdint>
#include <mutex>
#include <unordered_map>
#include <utility>

namespace Brv {

namespace {

struct CHandles {
    std::mutex Lock;
    std::unordered_map<std::uintptr_t, std::shared_ptr<CSystemObject>> Objects;
    // Low values are left to the standard streams.
    std::uintptr_t Last = 0xFF;
};

CHandles& handles()
{
    return ProcessWide<CHandles>();
}

} // namespace

void* OpenHandle(std::shared_ptr<CSystemObject> object)
{
    // The entry may outlive the caller's current manager, so it comes from the default one.
    const CMemoryManagerSwitcher defaultManager(nullptr);
    const std::lock_guard lock(handles().Lock);
    // The counter only goes up, so a closed value does not come back; the first handle is 0x100.
    const std::uintptr_t handle = ++handles().Last;
    handles().Objects.emplace(handle, std::move(object));
    return reinterpret_cast<void*>(handle);
}

std::shared_ptr<CSystemObject> FindSystemObject(void* handle)
{
    const std::lock_guard lock(handles().Lock);
    const auto place = handles().Objects.find(reinterpret_cast<std::uintptr_t>(handle));
    return place == handles().Objects.end() ? nullptr : place->second;
}

} // namespace Brv

bool CloseHandle(void* handle)
{
    // The object may end here: not under the lock.
    std::shared_ptr<Brv::CSystemObject> object;
    const std::lock_guard lock(Brv::handles().Lock);
    const auto place = Brv::handles().Objects.find(reinterpret_cast<std::uintptr_t>(handle));
    if (place == Brv::handles().Objects.end()) {
        return Brv::FailWith(ERROR_INVALID_HANDLE);
    }
    object = std::move(place->second);
    Brv::handles().Objects.erase(place);
    return true;
}
