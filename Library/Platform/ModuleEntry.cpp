// Loading and unloading of the module. The loader initialises this unit's static objects
// after those of the whole document model, so that every class is registered by then, and
// destroys them before those.

#include "Platform/ModuleEntry.h"

#include "BrevoObjects/ModuleInfo.h"
#include "ObjectLibrary/Errors.h"
#include "ObjectLibrary/ModuleStartup.h"
#include "ObjectLibrary/Modules.h"
#include "Platform/Module.h"

int __BrevoObjUsed = 0;

namespace {

// The version of the object library that this unit works with.
constexpr int supportedVersion = 1108;
static_assert(UserModuleBrevoObjVersion == supportedVersion);

// Leaves the static part for the life of the scope.
class CStaticPartPause {
public:
    CStaticPartPause() { Brv::EndStaticPart(); }
    ~CStaticPartPause()
    {
        if (wasInside) {
            Brv::BeginStaticPart();
        } else {
            Brv::EndStaticPart();
        }
    }
    CStaticPartPause(const CStaticPartPause&) = delete;
    CStaticPartPause& operator=(const CStaticPartPause&) = delete;

private:
    const bool wasInside = Brv::IsInsideStaticPart();
};

int callModuleHook(void* handle, unsigned reason, void* reserved)
{
    int result = 0;
    Brv::WarnOnError([&] { result = BrevoDllMain(handle, reason, reserved); });
    return result;
}

class CResourceInitializer {
public:
    CResourceInitializer() { Brv::AddNotUnloadingResourceModule(Brv::GetCurrentModuleHandle()); }
    ~CResourceInitializer() { Brv::RemoveResourceModule(Brv::GetCurrentModuleHandle()); }
};

// Nobody can catch an exception here: an error is recorded, and the module refuses to attach.
class CBrevoObjVersionChecker {
public:
    CBrevoObjVersionChecker()
    {
        if (Brv::GetBrevoObjectsVersion() != supportedVersion) {
            Brv::RaiseRegistrationError(L"../Platform/posix/Src/BrevoObjStaticUnix", 107);
        }
    }
};

// Attaches the module as soon as it is loaded and detaches it when it goes. A main program
// is only made known.
class CModuleAttachment {
public:
    CModuleAttachment()
    {
        if (handle != GetModuleHandleA(nullptr)) {
            entry = reinterpret_cast<TEntry>(GetProcAddress(handle, "DllMain"));
        }
        const bool hasFailed = entry != nullptr && entry(handle, AttachModule, nullptr) == 0;
        PortLayer::AddModuleW(handle, Brv::FileSystem::GetCurrentModuleFileName().Ptr(), hasFailed);
    }
    ~CModuleAttachment()
    {
        if (entry != nullptr) {
            entry(handle, DetachModule, nullptr);
        }
        PortLayer::DeleteModule(handle);
    }

private:
    using TEntry = int (*)(void* handle, unsigned reason, void* reserved);

    void* const handle = Brv::GetCurrentModuleHandle();
    TEntry entry = nullptr;
};

const CResourceInitializer resourceInitializer;
const CBrevoObjVersionChecker versionChecker;
const CModuleAttachment attachment;

} // namespace

int DllMain(void* handle, unsigned reason, void* reserved)
{
    const CStaticPartPause pause;
    if (reason == AttachModule) {
        Brv::RegisterModule(handle, InitializeModule, DeinitializeModule);
        return Brv::HasStaticPartError() ? 0 : callModuleHook(handle, reason, reserved);
    }
    const int result = callModuleHook(handle, reason, reserved);
    if (reason == DetachModule) {
        Brv::UnregisterModule(handle);
    }
    return result;
}
