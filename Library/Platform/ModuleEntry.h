// What the module exports beside the type information of its interfaces: the function that
// registers it with the object library.
#pragma once

enum TModuleReason : unsigned {
    DetachModule = 0,
    AttachModule = 1
};

#pragma GCC visibility push(default)
extern "C" {

// Attaching registers the module with its start and end hooks and fails with 0 when static
// initialisation met an error; detaching unregisters it. Any other reason only calls the
// module's own hook.
int DllMain(void* handle, unsigned reason, void* reserved);

// Marks a module that stands on the object library.
extern int __BrevoObjUsed;

}
#pragma GCC visibility pop
