#include "BrevoObjects/ModuleInfo.h"

#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/Errors.h"
#include "ObjectLibrary/FileSystem.h"
#include "ObjectLibrary/Modules.h"

#include <dlfcn.h>
#include <link.h>

#include <climits>
#include <cstdlib>

namespace Brv {

namespace {

constexpr const wchar_t* unitName = L"Platform/PortLayer/Inc/ModuleInfo";

// Static objects ask for the name until the very end of the module: the buffer needs no
// destructor.
const char* findFileName()
{
    static char path[PATH_MAX];
    Dl_info module;
    link_map* entry = nullptr;
    Require(dladdr1(path, &module, reinterpret_cast<void**>(&entry), RTLD_DL_LINKMAP) != 0, unitName, 30);
    // A program's entry has no name, and what it was called by need not lead to its file.
    const char* const fileName = entry->l_name[0] == '\0' ? "/proc/self/exe" : module.dli_fname;
    Require(fileName != nullptr, unitName, 31);
    Require(realpath(fileName, path) == path, unitName, 33);
    return path;
}

const char* moduleFileName()
{
    static const char* const name = findFileName();
    return name;
}

void* findHandle()
{
    void* const module = GetModuleHandleA(moduleFileName());
    return module != nullptr ? module : GetModuleHandleA(nullptr);
}

} // namespace

void* GetCurrentModuleHandle()
{
    static void* const handle = findHandle();
    Require(handle != nullptr, unitName, 69);
    return handle;
}

CUnicodeString FileSystem::GetCurrentModuleFileName()
{
    const CUnicodeString name(moduleFileName(), Utf8CodePage);
    Require(!name.IsEmpty(), L"../Platform/posix/Src/BrevoObjStaticUnix", 51);
    return name;
}

CUnicodeString FileSystem::GetCurrentModuleDir()
{
    return GetDrivePath(GetCurrentModuleFileName());
}

} // namespace Brv
