// Recursive locks between the threads of a process and, by name, between the processes of a
// user. A mutex whose holder died passes to the next one that waits for it.
//
//   void* const mutex = CreateMutexW(nullptr, false, L"Settings");
//   if (mutex != nullptr && WaitForSingleObject(mutex, INFINITE) != WAIT_FAILED) {
//       ...
//       ReleaseMutex(mutex);
//   }
//   CloseHandle(mutex);
#pragma once

#include "ObjectLibrary/Handles.h"

struct SECURITY_ATTRIBUTES {
    unsigned nLength;
    void* lpSecurityDescriptor;
    int bInheritHandle;
};
static_assert(sizeof(SECURITY_ATTRIBUTES) == 24);

inline constexpr unsigned INFINITE = 0xFFFFFFFF;

inline constexpr unsigned WAIT_OBJECT_0 = 0;
// The mutex is held now, but its last holder ended without releasing it.
inline constexpr unsigned WAIT_ABANDONED = 0x80;
inline constexpr unsigned WAIT_TIMEOUT = 258;
inline constexpr unsigned WAIT_FAILED = 0xFFFFFFFF;

// A mutex for this process when `name` is null or empty. The last error tells whether a mutex
// of the name was there already, ERROR_ALREADY_EXISTS, or not, ERROR_SUCCESS; only a new one
// can be `owned` from the start. The attributes play no part: a mutex is its user's alone.
void* CreateMutexW(const SECURITY_ATTRIBUTES* attributes, bool owned, const wchar_t* name);
unsigned WaitForSingleObject(void* mutex, unsigned milliseconds);
// Fails with ERROR_NOT_OWNER in a thread that does not hold the mutex.
bool ReleaseMutex(void* mutex);
