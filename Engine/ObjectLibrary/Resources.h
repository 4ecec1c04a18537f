// Binary resources that modules bring along, found by name and type.
#pragma once

// A null result is a failure; a missing resource sets ERROR_RESOURCE_NAME_NOT_FOUND.
void* FindResourceW(void* module, const wchar_t* name, const wchar_t* type);
void* LoadResourceW(void* module, void* resource);
// The resource's bytes.
const void* LockResource(void* loadedResource);
unsigned SizeofResource(void* module, void* resource);
bool FreeResource(void* loadedResource);

namespace Brv {

// The module that holds such a resource, or null.
void* FindResourceW(const wchar_t* name, const wchar_t* type);
// Makes the module hold a resource. The bytes stay the caller's and must outlive their use.
void AddResource(void* module, const wchar_t* name, const wchar_t* type, const void* data, unsigned size);

} // namespace Brv
