// Start-up of the process's modules.
//
// The static part is the time of static initialisation and termination: errors of
// registrations are recorded in it, since nobody could catch them. A module registers its
// start hook, which runs at once, and its end hook, which runs when it unregisters.
#pragma once

#include "ObjectLibrary/UnicodeString.h"

namespace Brv {

bool IsInsideStaticPart();
void BeginStaticPart();
void EndStaticPart();
bool HasStaticPartError();
// Raises an internal error, or only records it inside the static part.
void RaiseRegistrationError(const wchar_t* unitName, int line = __builtin_LINE());

// Loads a module's file and attaches it. Null when the file cannot be loaded or the module
// refuses to be attached, which unloads it again.
void* OpenModule(const CUnicodeString& path);

void RegisterModule(void* handle, void (*start)(), void (*end)());
void UnregisterModule(void* handle);
bool IsRegisteredModule(void* handle);

// A resource module stays loaded as long as it is on this list.
void AddNotUnloadingResourceModule(void* handle);
void RemoveResourceModule(void* handle);
bool IsResourceModule(void* handle);

int GetBrevoObjectsVersion();

} // namespace Brv

namespace PortLayer {

// Every loaded module of the process with its file name, and whether its attach failed.
void AddModuleW(void* handle, const wchar_t* fileName, bool hasFailed);
void DeleteModule(void* handle);

enum TModuleState {
    NotLoaded,
    Attached,
    Failed
};
TModuleState GetModuleState(void* handle);

} // namespace PortLayer
