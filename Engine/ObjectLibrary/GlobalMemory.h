// Movable memory blocks: a handle names the block, whose address is known while it is locked.
#pragma once

#include <cstddef>

inline constexpr unsigned GMEM_MOVEABLE = 2;
inline constexpr unsigned GMEM_ZEROINIT = 0x40;

// Null when there is no memory.
void* GlobalAlloc(unsigned flags, std::size_t size);
// Gives null when the block is gone.
void* GlobalFree(void* handle);
// Locks add up. Null for a null handle.
void* GlobalLock(void* handle);
// Whether the block is still locked; false with ERROR_SUCCESS after the last lock, and with
// ERROR_NOT_LOCKED when there was none.
bool GlobalUnlock(void* handle);
