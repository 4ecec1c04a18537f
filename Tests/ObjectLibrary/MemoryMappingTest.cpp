/*
 * Checks that windows onto one mapping share its memory, that impossible windows are refused, and
 * that open windows outlive the mapping's handle.
 */
#include "ObjectLibrary/MemoryMapping.h"

#include "ObjectLibrary/SystemInfo.h"

#include <gtest/gtest.h>

TEST(MemoryMapping, IsSeenThroughWindows)
{
    constexpr unsigned access = FILE_MAP_READ | FILE_MAP_WRITE;
    constexpr unsigned granularity = AllocationGranularity;
    // More than 4 GB: the high half of sizes and offsets counts.
    void* const mapping = CreateFileMappingW(INVALID_HANDLE_VALUE, nullptr, PAGE_READWRITE, 1, 2 * granularity, nullptr);
    ASSERT_NE(mapping, nullptr);
    auto* const first = static_cast<char*>(MapViewOfFile(mapping, access, 1, granularity, granularity));
    // Starts one granule before the first window, so second[granularity] and first[0] are the same
    // byte.
    auto* const second = static_cast<char*>(MapViewOfFile(mapping, access, 1, 0, 2 * granularity));
    ASSERT_TRUE(first != nullptr && second != nullptr);
    EXPECT_EQ(first[granularity - 1], 0);
    first[0] = 'x';
    EXPECT_EQ(second[granularity], 'x');
    EXPECT_TRUE(FlushViewOfFile(first, granularity));

    // One byte more than the mapping has left after this offset.
    EXPECT_EQ(MapViewOfFile(mapping, access, 1, granularity, granularity + 1), nullptr);
    // The offset must be a multiple of the granularity, which 4096 is not.
    EXPECT_EQ(MapViewOfFile(mapping, access, 0, 4096, granularity), nullptr);
    EXPECT_EQ(GetLastError(), ERROR_INVALID_PARAMETER);
    EXPECT_TRUE(CloseHandle(mapping));
    EXPECT_EQ(MapViewOfFile(mapping, access, 0, 0, granularity), nullptr);
    EXPECT_EQ(GetLastError(), ERROR_INVALID_HANDLE);
    // Closing the handle prevents new windows but leaves the existing ones usable until they are
    // unmapped.
    EXPECT_EQ(second[granularity], 'x');
    EXPECT_TRUE(UnmapViewOfFile(first));
    EXPECT_TRUE(UnmapViewOfFile(second));
    EXPECT_FALSE(UnmapViewOfFile(first));
}
