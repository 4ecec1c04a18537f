// A lock between processes by its name, or inside this process without one.
//
//   CMutex mutex(L"Settings", false, nullptr);
//   if (mutex.Lock(1000)) {
//       ...
//       mutex.Unlock();
//   }
//
// The object itself belongs to one thread. A system that fails raises its error.
#pragma once

#include "ObjectLibrary/Mutex.h"
#include "ObjectLibrary/UnicodeString.h"

class CMutex {
public:
    CMutex() = default;
    // Takes over the handle.
    explicit CMutex(void* handle) : handle(handle) {}
    CMutex(const Brv::CUnicodeString& name, bool initiallyOwned, const SECURITY_ATTRIBUTES* attributes)
    {
        Create(name, initiallyOwned, attributes);
    }
    CMutex(const Brv::CUnicodeString& name, bool initiallyOwned, bool inheritHandle, const Brv::CUnicodeString& securityDescriptor)
    {
        Create(name, initiallyOwned, inheritHandle, securityDescriptor);
    }
    CMutex(const CMutex&) = delete;
    CMutex& operator=(const CMutex&) = delete;
    ~CMutex();

    // False when there was a mutex of that name: it is held by this object all the same, but not
    // owned from the start.
    bool Create(const Brv::CUnicodeString& name, bool initiallyOwned, const SECURITY_ATTRIBUTES* attributes);
    // A mutex is its user's alone: the descriptor plays no part.
    bool Create(
        const Brv::CUnicodeString& name, bool initiallyOwned, bool inheritHandle, const Brv::CUnicodeString& securityDescriptor);
    void Delete();

    // False when the time is over; INFINITE waits as long as it takes.
    bool Lock(unsigned timeoutMilliseconds);
    void Unlock();

    void Attach(void* newHandle);
    void* Detach();

private:
    void* handle = nullptr;
};
