/*
 * Checks a file kept in virtual memory: reading and writing at any place, growth by seeking,
 * setting the length and refusing impossible places. The helpers write and read whole strings at
 * the current position, which each call moves on. The longest test repeats every step on a plain
 * string and compares the two.
 */
#include "Mosswick/VirtualMemoryFile.h"

#include "Mosswick/SystemInfo.h"
#include "Support/Expect.h"

#include <climits>
#include <random>
#include <string>

using Brv::CBaseFile;

namespace {

void write(CBaseFile& file, const std::string& bytes)
{
    file.Write(bytes.data(), static_cast<int>(bytes.size()));
}

std::string read(CBaseFile& file, int count)
{
    std::string bytes(count, '\0');
    // Read tells how many bytes it got, which is fewer than asked near the end, so the end of the
    // file shows as an empty string.
    bytes.resize(file.Read(bytes.data(), count));
    return bytes;
}

// More windows than are mapped at a time, in any order, beside a plain text.
TEST(VirtualMemoryFileTest, AnyPlaceIsReadAndWritten)
{
    const int windowSize = GetAllocationGranularity();
    CVirtualMemoryFile file;
    std::string expected;
    // The fixed seed makes every run take the same steps.
    std::mt19937 random(1);
    for (int i = 0; i < 500; i++) {
        const int place = static_cast<int>(random() % (expected.size() + 1));
        // Every tenth piece can be almost three windows long and cross their borders; the others
        // stay below 100 bytes.
        const std::string piece(random() % (i % 10 == 0 ? 3 * windowSize : 100), static_cast<char>('a' + i % 26));
        EXPECT_EQ(file.Seek(place, CBaseFile::Begin), place);
        write(file, piece);
        expected.resize(std::max(expected.size(), place + piece.size()));
        expected.replace(place, piece.size(), piece);
        ASSERT_EQ(file.GetLength(), static_cast<long long>(expected.size()));

        const int readPlace = static_cast<int>(random() % (expected.size() + 1));
        file.Seek(readPlace, CBaseFile::Begin);
        ASSERT_TRUE(read(file, 5000) == expected.substr(readPlace, 5000)) << i;
    }
    EXPECT_GT(file.GetLength(), 10 * windowSize);
}

TEST(VirtualMemoryFileTest, FileGrowsToWhereSomeoneSeeks)
{
    CVirtualMemoryFile file;
    EXPECT_EQ(read(file, 1), "");
    // The place needs more than 32 bits, so one cut short on the way would show.
    constexpr long long farAway = 5'000'000'000;
    EXPECT_EQ(file.Seek(farAway, CBaseFile::Begin), farAway);
    EXPECT_EQ(file.GetLength(), farAway);
    EXPECT_EQ(read(file, 1), "");
    write(file, "end");
    // The length is now farAway + 3. Four back from it is farAway - 1, the last byte of the gap,
    // which reads as zero.
    EXPECT_EQ(file.Seek(-4, CBaseFile::End), farAway - 1);
    EXPECT_EQ(read(file, 10), std::string("\0end", 4));
}

TEST(VirtualMemoryFileTest, LengthCanBeSet)
{
    CVirtualMemoryFile file;
    write(file, "abc");
    file.SetLength(1);
    // The position was 3 and is drawn back to the new end.
    EXPECT_EQ(file.GetPosition(), 1);
    file.Seek(0, CBaseFile::Begin);
    EXPECT_EQ(read(file, 3), "a");
    file.Close();
    EXPECT_EQ(file.GetLength(), 0);
    write(file, "new");
    EXPECT_EQ(file.GetLength(), 3);
}

TEST(VirtualMemoryFileTest, ImpossiblePlacesAreRefused)
{
    CVirtualMemoryFile file;
    write(file, "abc");
    EXPECT_INTERNAL_ERROR_IN(file.Seek(-4, CBaseFile::Current), L"VirtualMemoryFile");
    // The position is 3, so the sum would overflow; the seek before it would end at -1. From the
    // beginning the same number is a valid place, but there is no memory for it.
    EXPECT_INTERNAL_ERROR_IN(file.Seek(LLONG_MAX, CBaseFile::Current), L"VirtualMemoryFile");
    EXPECT_INTERNAL_ERROR_IN(file.SetLength(-1), L"VirtualMemoryFile");
    EXPECT_MEMORY_ERROR(file.Seek(LLONG_MAX, CBaseFile::Begin));
    EXPECT_EQ(file.GetLength(), 3);
}

} // namespace
