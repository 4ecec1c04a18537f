/*
 * Checks the relations that must hold on whatever machine runs the tests, rather than fixed
 * figures.
 */
#include "ObjectLibrary/SystemInfo.h"

#include <gtest/gtest.h>

TEST(SystemInfo, DescribesTheMachine)
{
    SYSTEM_INFO info = {};
    GetSystemInfo(&info);
    EXPECT_EQ(info.dwAllocationGranularity % info.dwPageSize, 0u);
    EXPECT_GE(info.dwNumberOfProcessors, 1u);

    MEMORYSTATUSEX status = {};
    // The structure must tell its size before the call; with dwLength at zero it is refused.
    EXPECT_FALSE(GlobalMemoryStatusEx(&status));
    status.dwLength = 64;
    ASSERT_TRUE(GlobalMemoryStatusEx(&status));
    EXPECT_GT(status.ullAvailPageFile, 0u);
    EXPECT_GE(status.ullTotalPhys, status.ullAvailPhys);
    EXPECT_GE(status.ullTotalPageFile, status.ullAvailPageFile);
}

TEST(SystemInfo, CountsProcessorTime)
{
    // The polling is itself the work: the loop spins until the thread's own times add up to the
    // limit.
    unsigned long long kernelTime = 0;
    unsigned long long userTime = 0;
    // 5 ms of work, in units of 100 ns.
    while (kernelTime + userTime < 50000) {
        ASSERT_TRUE(GetThreadTimes(GetCurrentThread(), &kernelTime, &userTime));
    }
    unsigned long long processKernelTime = 0;
    unsigned long long processUserTime = 0;
    EXPECT_TRUE(GetProcessTimes(GetCurrentProcess(), &processKernelTime, &processUserTime));
    // The process total is read after the thread's and includes it, so it cannot be smaller than
    // the limit.
    EXPECT_GE(processKernelTime + processUserTime, 50000u);
    EXPECT_FALSE(GetThreadTimes(nullptr, &kernelTime, &userTime));
}
