/*
 * Keeps the process's record of its modules and notes registration errors that arise during static
 * initialisation. They go into a static part: the process's own, or a temporary one on the stack
 * of OpenModule while that thread loads a module. The tables of hooks, resource modules and attach
 * results share one mutex, and the hooks run outside it. OpenModule learns of a refusal from the
 * results that AddModuleW stores.
 */
#include "ObjectLibrary/ModuleStartup.h"

#include "ObjectLibrary/Errors.h"
#include "ObjectLibrary/FileSystem.h"
#include "ObjectLibrary/Memory.h"
#include "ObjectLibrary/ProcessWide.h"

#include <dlfcn.h>

#include <atomic>
#include <map>
#include <mutex>
#include <set>
#include <utility>

namespace Brv {

namespace {

constexpr int libraryVersion = 1108;

struct CStaticPart {
    std::atomic<bool> IsInside;
    std::atomic<bool> HasError;
};

// Starts inside the static part, and constinit sets it before any dynamic initialiser runs, so
// registrations made by static objects can use it at once.
constinit CStaticPart processPart = { true, false };
// A thread that loads a module is in a static part of its own; the others go on undisturbed.
constinit thread_local CStaticPart* loadingPart = nullptr;

CStaticPart& staticPart()
{
    return loadingPart != nullptr ? *loadingPart : processPart;
}

// Lock guards the three tables, which are keyed by module handle. ResourceModules is a multiset: a
// handle added twice must be removed twice.
struct CModules {
    std::mutex Lock;
    std::map<void*, void (*)()> EndHooks;
    std::multiset<void*> ResourceModules;
    std::map<void*, bool> Failures;
};

CModules& modules()
{
    return ProcessWide<CModules>();
}

} // namespace

bool IsInsideStaticPart() { return staticPart().IsInside; }
void BeginStaticPart() { staticPart().IsInside = true; }
void EndStaticPart() { staticPart().IsInside = false; }
bool HasStaticPartError() { return staticPart().HasError; }

void RaiseRegistrationError(const wchar_t* unitName, int line)
{
    if (!IsInsideStaticPart()) {
        InternalError(unitName, line);
    }
    staticPart().HasError = true;
}

void* OpenModule(const CUnicodeString& path)
{
    const CString fileName = FileSystem::NativePath(path);
    // The system takes an empty name for the program itself.
    if (fileName.IsEmpty()) {
        return nullptr;
    }
    // No exception may pass through the system's loader: the module's errors are recorded.
    CStaticPart part = { true, HasStaticPartError() };
    // dlopen runs the module's static initialisers on this thread, so they find this part. The
    // former pointer is put back afterwards, because the part lives on this stack and loads may be
    // nested.
    CStaticPart* const outerPart = std::exchange(loadingPart, &part);
    void* const module = dlopen(fileName.Ptr(), RTLD_NOW | RTLD_LOCAL);
    loadingPart = outerPart;
    // Only a recorded failure refuses the module: one without an entry counts as NotLoaded and is
    // still returned.
    if (module != nullptr && PortLayer::GetModuleState(module) == PortLayer::Failed) {
        dlclose(module);
        return nullptr;
    }
    return module;
}

void RegisterModule(void* handle, void (*start)(), void (*end)())
{
    {
        const CMemoryManagerSwitcher defaultManager(nullptr);
        // The block ends before the start hook runs: std::mutex is not recursive, and a hook that
        // asked about a module would block on it.
        const std::lock_guard lock(modules().Lock);
        modules().EndHooks.insert_or_assign(handle, end);
    }
    start();
}

void UnregisterModule(void* handle)
{
    void (*end)() = nullptr;
    {
        const std::lock_guard lock(modules().Lock);
        const auto module = modules().EndHooks.find(handle);
        if (module == modules().EndHooks.end()) {
            return;
        }
        end = module->second;
        // Taken out before the hook runs, so a second call for the handle finds nothing and does
        // not run the hook again.
        modules().EndHooks.erase(module);
    }
    end();
}

bool IsRegisteredModule(void* handle)
{
    const std::lock_guard lock(modules().Lock);
    return modules().EndHooks.contains(handle);
}

void AddNotUnloadingResourceModule(void* handle)
{
    const CMemoryManagerSwitcher defaultManager(nullptr);
    const std::lock_guard lock(modules().Lock);
    modules().ResourceModules.insert(handle);
}

void RemoveResourceModule(void* handle)
{
    const std::lock_guard lock(modules().Lock);
    const auto module = modules().ResourceModules.find(handle);
    if (module != modules().ResourceModules.end()) {
        // Erasing by iterator takes away one entry; erasing by handle would drop the other
        // additions of it too.
        modules().ResourceModules.erase(module);
    }
}

bool IsResourceModule(void* handle)
{
    const std::lock_guard lock(modules().Lock);
    return modules().ResourceModules.contains(handle);
}

int GetBrevoObjectsVersion() { return libraryVersion; }

} // namespace Brv

namespace PortLayer {

void AddModuleW(void* handle, const wchar_t*, bool hasFailed)
{
    const Brv::CMemoryManagerSwitcher defaultManager(nullptr);
    const std::lock_guard lock(Brv::modules().Lock);
    Brv::modules().Failures.insert_or_assign(handle, hasFailed);
}

void DeleteModule(void* handle)
{
    const std::lock_guard lock(Brv::modules().Lock);
    Brv::modules().Failures.erase(handle);
}

TModuleState GetModuleState(void* handle)
{
    const std::lock_guard lock(Brv::modules().Lock);
    const auto module = Brv::modules().Failures.find(handle);
    return module == Brv::modules().Failures.end() ? NotLoaded : module->second ? Failed : Attached;
}

} // namespace PortLayer
