// Handles of system objects: opaque values that stay unique for the life of the process, so
// that a handle closed twice is an error and never another object.
#pragma once

#include "ObjectLibrary/LastError.h"

#include <memory>

inline void* const INVALID_HANDLE_VALUE = reinterpret_cast<void*>(-1);

// Ends the use of a mutex or a file mapping; the object goes with its last user.
bool CloseHandle(void* handle);

namespace Brv {

// What a handle stands for.
class CSystemObject {
public:
    virtual ~CSystemObject() = default;
};

void* OpenHandle(std::shared_ptr<CSystemObject> object);

// The object, held for as long as the caller uses it, or null.
std::shared_ptr<CSystemObject> FindSystemObject(void* handle);

// The object of the expected kind, or null with the last error ERROR_INVALID_HANDLE.
template<class T>
std::shared_ptr<T> ObjectOfHandle(void* handle)
{
    std::shared_ptr<T> object = std::dynamic_pointer_cast<T>(FindSystemObject(handle));
    if (object == nullptr) {
        SetLastError(ERROR_INVALID_HANDLE);
    }
    return object;
}

} // namespace Brv
