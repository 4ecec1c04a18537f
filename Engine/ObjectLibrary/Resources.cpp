/*
 * Keeps a process-wide list of resources that AddResource fills and the find functions search in
 * order of adding, so the first match wins. The handle given out is the address of the record
 * itself; loading passes it through, and locking and sizing read from it. The mutex covers adding
 * and searching, while reading through a handle needs no lock because records stay unchanged once
 * added.
 */
#include "ObjectLibrary/Resources.h"

#include "ObjectLibrary/LastError.h"
#include "ObjectLibrary/Memory.h"
#include "ObjectLibrary/ProcessWide.h"
#include "ObjectLibrary/UnicodeString.h"

#include <deque>
#include <mutex>

namespace {

struct CResource {
    void* Module;
    Brv::CUnicodeString Name;
    Brv::CUnicodeString Type;
    const void* Data;
    unsigned Size;
};

struct CResources {
    std::mutex Lock;
    // Handles are addresses of records: none ever moves or goes.
    std::deque<CResource> Records;
};

CResources& resources()
{
    return Brv::ProcessWide<CResources>();
}

// Null as module stands for any.
CResource* findResource(void* module, const wchar_t* name, const wchar_t* type)
{
    const std::lock_guard lock(resources().Lock);
    for (CResource& record : resources().Records) {
        if ((module == nullptr || record.Module == module) && record.Name == name && record.Type == type) {
            return &record;
        }
    }
    SetLastError(ERROR_RESOURCE_NAME_NOT_FOUND);
    return nullptr;
}

} // namespace

void* FindResourceW(void* module, const wchar_t* name, const wchar_t* type)
{
    return findResource(module, name, type);
}

// The bytes are in memory from the start, so loading has nothing to do and FreeResource nothing to
// release.
void* LoadResourceW(void*, void* resource)
{
    return resource;
}

// The handle is dereferenced unchecked, so it must come from a successful find.
const void* LockResource(void* loadedResource)
{
    return static_cast<CResource*>(loadedResource)->Data;
}

unsigned SizeofResource(void*, void* resource)
{
    return static_cast<CResource*>(resource)->Size;
}

bool FreeResource(void*)
{
    return true;
}

namespace Brv {

// Unlike the global function of this name, this searches all modules and gives the module, not a
// resource handle.
void* FindResourceW(const wchar_t* name, const wchar_t* type)
{
    const CResource* const resource = findResource(nullptr, name, type);
    return resource == nullptr ? nullptr : resource->Module;
}

void AddResource(void* module, const wchar_t* name, const wchar_t* type, const void* data, unsigned size)
{
    // The list outlives this call, so its records are allocated with the switch in force.
    const CMemoryManagerSwitcher defaultManager(nullptr);
    const std::lock_guard lock(resources().Lock);
    resources().Records.push_back({ module, name, type, data, size });
}

} // namespace Brv
