// Memory that is reserved as a whole and seen through windows.
//
//   void* const mapping = CreateFileMappingW(INVALID_HANDLE_VALUE, nullptr, PAGE_READWRITE, 0, size, nullptr);
//   void* const window = MapViewOfFile(mapping, FILE_MAP_READ | FILE_MAP_WRITE, 0, offset, length);
//   ...
//   UnmapViewOfFile(window);
//   CloseHandle(mapping);          // the memory goes with the last window on it
#pragma once

#include "ObjectLibrary/Handles.h"

#include <cstddef>

struct SECURITY_ATTRIBUTES;

inline constexpr unsigned PAGE_READWRITE = 4;
inline constexpr unsigned FILE_MAP_WRITE = 2;
inline constexpr unsigned FILE_MAP_READ = 4;

// New memory is zero and takes room only where it is written. It has no file and no name, and
// its size is given in two halves; anything else fails with ERROR_INVALID_PARAMETER.
void* CreateFileMappingW(
    void* file, const SECURITY_ATTRIBUTES*, unsigned protection, unsigned sizeHigh, unsigned sizeLow, const wchar_t* name);
// A window of `size` bytes inside the mapping, for reading and writing; its offset is a multiple
// of the allocation granularity. Null is a failure.
void* MapViewOfFile(void* mapping, unsigned access, unsigned offsetHigh, unsigned offsetLow, std::size_t size);
bool FlushViewOfFile(const void* address, std::size_t size);
bool UnmapViewOfFile(const void* address);
