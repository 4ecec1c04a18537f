/*
 * Checks the description of the machine against sysconf, the processor time of threads and
 * processes, the search for a prime in a table, and a mutex with and without a name. The test of
 * the named mutex makes its competing calls on other threads, first while the main thread holds
 * the lock and then after it let go.
 */
#include "Mosswick/SystemInfo.h"

#include "Mosswick/Mutex.h"
#include "Mosswick/PrimesServices.h"
#include "Mosswick/ProcessorFeatures.h"
#include "ObjectLibrary/Format.h"
#include "Support/Expect.h"

#include <unistd.h>

#include <climits>
#include <thread>

using Brv::CUnicodeString;

namespace {

TEST(SystemInfoTest, MachineIsDescribed)
{
    EXPECT_EQ(GetPageSize(), sysconf(_SC_PAGESIZE));
    EXPECT_EQ(GetAllocationGranularity() % GetPageSize(), 0);
    EXPECT_EQ(GetNumberOfProcessors(), sysconf(_SC_NPROCESSORS_ONLN));
    Brv::CArray<unsigned short> architectures;
    GetSupportedProcessorArchitectures(architectures);
    ASSERT_GE(architectures.Size(), 1);
    EXPECT_EQ(architectures[0], GetNativeProcessorArchitecture());
#ifdef __x86_64__
    ASSERT_EQ(architectures.Size(), 2);
    EXPECT_EQ(architectures[0], PROCESSOR_ARCHITECTURE_AMD64);
    EXPECT_EQ(architectures[1], PROCESSOR_ARCHITECTURE_INTEL);
    constexpr unsigned always = ProcessorFeatures::MMX | ProcessorFeatures::SSE | ProcessorFeatures::SSE2;
    EXPECT_EQ(ProcessorFeatures::GetFeatures() & always, always);
#endif
    EXPECT_EQ(GetProcessorArchitectureName(PROCESSOR_ARCHITECTURE_AMD64), CUnicodeString(L"x64"));
    EXPECT_INTERNAL_ERROR_IN(GetProcessorArchitectureName(1), L"SystemInfo");
}

TEST(SystemInfoTest, ProcessorTimeGrowsWithWork)
{
    const unsigned before = GetThreadTickCount(GetCurrentThread());
    // The loop burns the very time it waits for; a sleeping thread would not move its own count.
    while (GetThreadTickCount(GetCurrentThread()) < before + 20) {
    }
    EXPECT_GE(GetProcessTickCount(GetCurrentProcess()), before + 20);
}

TEST(PrimesServicesTest, PrimesAreFoundInTheTable)
{
    const struct {
        int Number;
        int Prime;
    } cases[] = { { INT_MIN, 2 }, { 2, 2 }, { 3, 3 }, { 71, 71 }, { 72, 79 }, { 2109155771, 2109155771 } };
    // The answer is the next prime in the table, not the next prime of all: 72 gives 79, although
    // 73 is a prime.
    for (const auto& [number, prime] : cases) {
        EXPECT_EQ(PrimesServices::FindGreaterOrEqualPrime(number), prime);
    }
    EXPECT_INTERNAL_ERROR_IN(PrimesServices::FindGreaterOrEqualPrime(2109155772), L"PrimesServices");
}

TEST(MutexTest, NamedMutexIsSharedAndLocked)
{
    // The process id keeps test processes that run at the same time from sharing one mutex.
    const CUnicodeString name = Brv::Format(L"MutexTest%d", getpid());
    CMutex first;
    EXPECT_TRUE(first.Create(name, true, nullptr));
    std::thread([&] {
        CMutex second;
        // False tells that the name existed already. The object is open nevertheless, so its lock
        // attempt fails only because the main thread owns the mutex, and a further Create on it is
        // an error.
        EXPECT_FALSE(second.Create(name, false, false, L""));
        EXPECT_FALSE(second.Lock(0));
        EXPECT_INTERNAL_ERROR_IN(second.Create(name, false, nullptr), L"Mutex");
    }).join();
    first.Unlock();
    std::thread([&] {
        CMutex second(name, false, nullptr);
        EXPECT_TRUE(second.Lock(0));
        second.Unlock();
    }).join();
}

TEST(MutexTest, HandleIsTakenAndGivenBack)
{
    CMutex first(L"", true, nullptr);
    CMutex second;
    // The handle moves together with the lock taken at creation: first is left empty, and second
    // can unlock what first has locked.
    second.Attach(first.Detach());
    EXPECT_INTERNAL_ERROR_IN(first.Lock(0), L"Mutex");
    EXPECT_INTERNAL_ERROR_IN(second.Attach(nullptr), L"Mutex");
    second.Unlock();
    second.Delete();
    second.Delete();
    EXPECT_INTERNAL_ERROR_IN(second.Unlock(), L"Mutex");
}

} // namespace
