#include "ObjectLibrary/Modules.h"

#include "ObjectLibrary/CodePage.h"

#include <dlfcn.h>
#include <link.h>
#include <strings.h>
#include <unistd.h>

#include <climits>
#include <cstdlib>
#include <cstring>

namespace {

// A module's handle is the loader's own record of it, so it stays the same however often
// the module is asked for.
void* handleOf(const char* fileName)
{
    void* const module = dlopen(fileName, RTLD_NOW | RTLD_NOLOAD);
    if (module != nullptr) {
        dlclose(module);
    }
    return module;
}

bool isMainProgram(const char* fileName)
{
    char program[PATH_MAX];
    char file[PATH_MAX];
    return realpath("/proc/self/exe", program) != nullptr && realpath(fileName, file) != nullptr && std::strcmp(program, file) == 0;
}

// The system interface is this library's, whatever name callers know it by.
void* systemModule()
{
    Dl_info self;
    return dladdr(reinterpret_cast<void*>(&GetModuleHandleA), &self) == 0 ? nullptr : handleOf(self.dli_fname);
}

} // namespace

void* GetModuleHandleA(const char* fileName)
{
    if (fileName == nullptr) {
        return handleOf(nullptr);
    }
    if (strcasecmp(fileName, "kernel32.dll") == 0) {
        return systemModule();
    }
    if (void* const module = handleOf(fileName)) {
        return module;
    }
    return isMainProgram(fileName) ? handleOf(nullptr) : nullptr;
}

void* GetModuleHandleW(const wchar_t* fileName)
{
    if (fileName == nullptr) {
        return GetModuleHandleA(nullptr);
    }
    return GetModuleHandleA(Brv::EncodeCodePage(fileName, static_cast<int>(std::wcslen(fileName)), Brv::LosslessCodePage).c_str());
}

void* GetProcAddress(void* module, const char* name)
{
    void* const symbol = dlsym(module, name);
    // dlsym also searches the libraries that the module uses.
    Dl_info info;
    link_map* owner = nullptr;
    if (symbol == nullptr || dladdr1(symbol, &info, reinterpret_cast<void**>(&owner), RTLD_DL_LINKMAP) == 0 || owner != module) {
        return nullptr;
    }
    return symbol;
}
