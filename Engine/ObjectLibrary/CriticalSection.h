// Recursive locks between the threads of a process.
#pragma once

#include <pthread.h>

struct CRITICAL_SECTION {
    pthread_mutex_t Mutex;
};

void InitializeCriticalSection(CRITICAL_SECTION* section);
void EnterCriticalSection(CRITICAL_SECTION* section);
void LeaveCriticalSection(CRITICAL_SECTION* section);
void DeleteCriticalSection(CRITICAL_SECTION* section);

namespace Brv {

// Holds a critical section for the life of the scope.
class CCriticalSectionLock {
public:
    explicit CCriticalSectionLock(CRITICAL_SECTION* section) : section(section) { EnterCriticalSection(section); }
    ~CCriticalSectionLock() { LeaveCriticalSection(section); }
    CCriticalSectionLock(const CCriticalSectionLock&) = delete;
    CCriticalSectionLock& operator=(const CCriticalSectionLock&) = delete;

private:
    CRITICAL_SECTION* section;
};

} // namespace Brv
