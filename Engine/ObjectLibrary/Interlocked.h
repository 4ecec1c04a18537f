// Atomic counters: both functions return the new value.
#pragma once

inline int InterlockedIncrement(volatile int* value)
{
    return __atomic_add_fetch(value, 1, __ATOMIC_SEQ_CST);
}

inline int InterlockedDecrement(volatile int* value)
{
    return __atomic_sub_fetch(value, 1, __ATOMIC_SEQ_CST);
}
