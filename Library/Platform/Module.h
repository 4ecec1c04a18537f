// What this module does when it is loaded and unloaded, as the object library calls it.
#pragma once

// The version of the object library that the module is built for.
inline constexpr int UserModuleBrevoObjVersion = 1108;

// Runs when the module has registered.
void InitializeModule();
// Runs when the module unregisters: every subsystem releases what it made lazily and kept.
void DeinitializeModule();

// The module's own part in being attached (reason 1) and detached (reason 0); 0 refuses.
int BrevoDllMain(void* handle, unsigned reason, void* reserved);
