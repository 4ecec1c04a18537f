/*
 * Answers Windows-style questions about processor, memory and running times from Linux sources:
 * sysconf, /proc/meminfo and getrusage. Memory figures are converted to bytes and times to units
 * of 100 ns. The time functions accept only the fixed handles that GetCurrentThread and
 * GetCurrentProcess return.
 */
#include "ObjectLibrary/SystemInfo.h"

#include "ObjectLibrary/LastError.h"

#include <sys/resource.h>
#include <unistd.h>

#include <cerrno>
#include <cstdint>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <string>

namespace {

#if defined(__x86_64__)
constexpr unsigned short architecture = PROCESSOR_ARCHITECTURE_AMD64;
#elif defined(__i386__)
constexpr unsigned short architecture = PROCESSOR_ARCHITECTURE_INTEL;
#elif defined(__arm__) || defined(__aarch64__)
constexpr unsigned short architecture = PROCESSOR_ARCHITECTURE_ARM;
#else
#error "The code of this processor architecture is missing"
#endif

// The value of a line such as "MemTotal:  16316412 kB", in bytes; 0 when there is none.
unsigned long long memoryEntry(const std::string& table, const std::string& name)
{
    const std::size_t place = table.find(name);
    // strtoull skips the blanks and stops before "kB". The line above gives 16316412 * 1024 =
    // 16708005888 bytes.
    return place == std::string::npos ? 0 : std::strtoull(table.c_str() + place + name.size(), nullptr, 10) * 1024;
}

// 1 s and 500000 µs give 10000000 + 5000000 = 15000000. The ULL factors make the arithmetic 64
// bits wide.
unsigned long long inUnitsOf100ns(const timeval& time)
{
    return time.tv_sec * 10000000ULL + time.tv_usec * 10ULL;
}

// Writes both results only after getrusage succeeds; neither pointer may be null.
bool readTimes(int who, unsigned long long* kernelTime, unsigned long long* userTime)
{
    rusage usage = {};
    if (getrusage(who, &usage) != 0) {
        return Brv::FailWithErrno(errno);
    }
    *kernelTime = inUnitsOf100ns(usage.ru_stime);
    *userTime = inUnitsOf100ns(usage.ru_utime);
    return true;
}

} // namespace

void GetSystemInfo(SYSTEM_INFO* info)
{
    info->wProcessorArchitecture = architecture;
    info->dwPageSize = static_cast<unsigned>(sysconf(_SC_PAGESIZE));
    info->dwNumberOfProcessors = static_cast<unsigned>(sysconf(_SC_NPROCESSORS_ONLN));
    info->dwAllocationGranularity = AllocationGranularity;
}

bool GlobalMemoryStatusEx(MEMORYSTATUSEX* status)
{
    // The caller must fill in `dwLength` before the call, as on Windows.
    if (status->dwLength != sizeof(*status)) {
        return Brv::FailWith(ERROR_INVALID_PARAMETER);
    }
    std::ifstream file("/proc/meminfo");
    const std::string table{ std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>() };
    const unsigned long long total = memoryEntry(table, "MemTotal:");
    // Also catches a file that could not be read, which leaves the table empty, and keeps the
    // division below from dividing by zero.
    if (total == 0) {
        return Brv::FailWith(ERROR_GEN_FAILURE);
    }
    // The load is the share in use: with 16 GB in total and 4 GB available it is 12 * 100 / 16 =
    // 75. The page file figures count physical memory plus swap, so a system without swap reports
    // the physical figures there.
    const unsigned long long available = memoryEntry(table, "MemAvailable:");
    *status = {
        .dwLength = sizeof(*status),
        .dwMemoryLoad = static_cast<unsigned>((total - available) * 100 / total),
        .ullTotalPhys = total,
        .ullAvailPhys = available,
        .ullTotalPageFile = total + memoryEntry(table, "SwapTotal:"),
        .ullAvailPageFile = available + memoryEntry(table, "SwapFree:"),
        .ullReserved = {},
    };
    return true;
}

// These are fixed marks, not open handles, so there is nothing to close. The thread's mark means
// whichever thread uses it.
void* GetCurrentThread() { return reinterpret_cast<void*>(std::intptr_t(-2)); }
void* GetCurrentProcess() { return reinterpret_cast<void*>(std::intptr_t(-1)); }

bool GetThreadTimes(void* thread, unsigned long long* kernelTime, unsigned long long* userTime)
{
    // RUSAGE_THREAD measures the calling thread alone, so no other thread's handle can be
    // answered.
    return thread == GetCurrentThread() ? readTimes(RUSAGE_THREAD, kernelTime, userTime) : Brv::FailWith(ERROR_INVALID_HANDLE);
}

bool GetProcessTimes(void* process, unsigned long long* kernelTime, unsigned long long* userTime)
{
    // RUSAGE_SELF adds up the times of all threads of the process.
    return process == GetCurrentProcess() ? readTimes(RUSAGE_SELF, kernelTime, userTime) : Brv::FailWith(ERROR_INVALID_HANDLE);
}
