#include "Mosswick/Mutex.h"

#include "Mosswick/SystemCalls.h"

#include <utility>

using Brv::CUnicodeString;
using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"Mutex";

} // namespace

CMutex::~CMutex()
{
    if (handle != nullptr) {
        CloseHandle(handle);
    }
}

bool CMutex::Create(const CUnicodeString& name, bool initiallyOwned, const SECURITY_ATTRIBUTES* attributes)
{
    Require(handle == nullptr, unitName);
    handle = CreateMutexW(attributes, initiallyOwned, name.IsEmpty() ? nullptr : name.Ptr());
    CheckSystemCall(handle != nullptr);
    return GetLastError() != ERROR_ALREADY_EXISTS;
}

bool CMutex::Create(const CUnicodeString& name, bool initiallyOwned, bool inheritHandle, const CUnicodeString&)
{
    const SECURITY_ATTRIBUTES attributes = { sizeof(attributes), nullptr, inheritHandle };
    return Create(name, initiallyOwned, &attributes);
}

void CMutex::Delete()
{
    if (handle != nullptr) {
        CheckSystemCall(CloseHandle(std::exchange(handle, nullptr)));
    }
}

bool CMutex::Lock(unsigned timeoutMilliseconds)
{
    Require(handle != nullptr, unitName);
    const unsigned result = WaitForSingleObject(handle, timeoutMilliseconds);
    CheckSystemCall(result != WAIT_FAILED);
    return result != WAIT_TIMEOUT;
}

void CMutex::Unlock()
{
    Require(handle != nullptr, unitName);
    CheckSystemCall(ReleaseMutex(handle));
}

void CMutex::Attach(void* newHandle)
{
    Require(handle == nullptr, unitName);
    handle = newHandle;
}

void* CMutex::Detach()
{
    return std::exchange(handle, nullptr);
}
