#include "Mosswick/SystemInfo.h"

#include "Mosswick/SystemCalls.h"

#include <algorithm>

using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"SystemInfo";
constexpr unsigned short PROCESSOR_ARCHITECTURE_IA64 = 6;

SYSTEM_INFO systemInfo()
{
    SYSTEM_INFO info = {};
    GetSystemInfo(&info);
    return info;
}

using TGetTimes = bool (*)(void* handle, unsigned long long* kernelTime, unsigned long long* userTime);

unsigned tickCount(TGetTimes getTimes, void* handle)
{
    constexpr unsigned timeUnitsInMillisecond = 10000;
    unsigned long long kernelTime = 0;
    unsigned long long userTime = 0;
    CheckSystemCall(getTimes(handle, &kernelTime, &userTime));
    return static_cast<unsigned>((kernelTime + userTime) / timeUnitsInMillisecond);
}

} // namespace

int GetPageSize()
{
    return static_cast<int>(systemInfo().dwPageSize);
}

int GetAllocationGranularity()
{
    return static_cast<int>(systemInfo().dwAllocationGranularity);
}

int GetNumberOfProcessors()
{
    return static_cast<int>(systemInfo().dwNumberOfProcessors);
}

unsigned short GetProcessorArchitecture()
{
    return systemInfo().wProcessorArchitecture;
}

unsigned short GetNativeProcessorArchitecture()
{
    SYSTEM_INFO info = {};
    SafeGetNativeSystemInfo(&info);
    return info.wProcessorArchitecture;
}

void SafeGetNativeSystemInfo(SYSTEM_INFO* info)
{
    // This system shows every process the machine as it is.
    GetSystemInfo(info);
}

void GetSupportedProcessorArchitectures(Brv::CArray<unsigned short>& result)
{
    const unsigned short native = GetNativeProcessorArchitecture();
    result.DeleteAll();
    result.Add(native);
    if (native == PROCESSOR_ARCHITECTURE_IA64 || native == PROCESSOR_ARCHITECTURE_AMD64) {
        result.Add(PROCESSOR_ARCHITECTURE_INTEL);
    }
    Require(std::ranges::count(result, GetProcessorArchitecture()) > 0, unitName);
}

Brv::CUnicodeString GetProcessorArchitectureName(unsigned short architecture)
{
    switch (architecture) {
    case PROCESSOR_ARCHITECTURE_INTEL:
        return Brv::CMessage(L"MSG_MW_SYSTEM_INFO_PROCESSOR_ARCHITECTURE_INTEL").UnicodeStr();
    case PROCESSOR_ARCHITECTURE_ARM:
        return Brv::CMessage(L"MSG_MW_SYSTEM_INFO_PROCESSOR_ARCHITECTURE_ARM").UnicodeStr();
    case PROCESSOR_ARCHITECTURE_IA64:
        return Brv::CMessage(L"MSG_MW_SYSTEM_INFO_PROCESSOR_ARCHITECTURE_IA64").UnicodeStr();
    case PROCESSOR_ARCHITECTURE_AMD64:
        return Brv::CMessage(L"MSG_MW_SYSTEM_INFO_PROCESSOR_ARCHITECTURE_AMD64").UnicodeStr();
    default:
        Brv::InternalError(unitName);
    }
}

unsigned GetThreadTickCount(void* thread)
{
    return tickCount(GetThreadTimes, thread);
}

unsigned GetProcessTickCount(void* process)
{
    return tickCount(GetProcessTimes, process);
}

int CalibrateTimeStampCounter(int)
{
    return 1000;
}
