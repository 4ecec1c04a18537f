// The machine that the process runs on, and what it has used of it.
#pragma once

inline constexpr unsigned short PROCESSOR_ARCHITECTURE_INTEL = 0;
inline constexpr unsigned short PROCESSOR_ARCHITECTURE_ARM = 5;
inline constexpr unsigned short PROCESSOR_ARCHITECTURE_AMD64 = 9;

// Offsets into memory mappings are multiples of this.
inline constexpr unsigned AllocationGranularity = 65536;

struct SYSTEM_INFO {
    unsigned short wProcessorArchitecture;
    unsigned dwPageSize;
    unsigned dwNumberOfProcessors;
    unsigned dwAllocationGranularity;
};

void GetSystemInfo(SYSTEM_INFO* info);

struct MEMORYSTATUSEX {
    // The caller sets the length of the record, 64.
    unsigned dwLength;
    // Per cent of the physical memory in use.
    unsigned dwMemoryLoad;
    unsigned long long ullTotalPhys;
    unsigned long long ullAvailPhys;
    // Physical memory and swap space together.
    unsigned long long ullTotalPageFile;
    unsigned long long ullAvailPageFile;
    unsigned long long ullReserved[3];
};
static_assert(sizeof(MEMORYSTATUSEX) == 64);

bool GlobalMemoryStatusEx(MEMORYSTATUSEX* status);

// These stand for the caller's own thread and process wherever a handle of one is asked for.
void* GetCurrentThread();
void* GetCurrentProcess();

// Processor time in units of 100 ns. Only the caller's own thread and process are known.
bool GetThreadTimes(void* thread, unsigned long long* kernelTime, unsigned long long* userTime);
bool GetProcessTimes(void* process, unsigned long long* kernelTime, unsigned long long* userTime);
