/*
 * Checks the Windows-style stream functions on Linux descriptors: a memory file, a pseudo terminal
 * and a pipe. CStreamInPlace puts one of them in the place of the standard input, GetStdHandle
 * then gives a stream for it, and the tests write and ask through that stream.
 */
#include "ObjectLibrary/Console.h"

#include "ObjectLibrary/Handles.h"

#include <gtest/gtest.h>

#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstdlib>
#include <string>

namespace {

// Lets another descriptor stand in for the standard input, which the tests do not read.
class CStreamInPlace {
public:
    // The duplicate must be made first, because dup2 closes what descriptor 0 stood for.
    explicit CStreamInPlace(int descriptor) : saved(dup(STDIN_FILENO)) { dup2(descriptor, STDIN_FILENO); }
    ~CStreamInPlace()
    {
        // The old input goes back before its duplicate is closed. The descriptor given to the
        // constructor stays with the caller, who closes it.
        dup2(saved, STDIN_FILENO);
        close(saved);
    }

private:
    int saved;
};

std::string readAll(int descriptor)
{
    char buffer[100000];
    const ssize_t count = read(descriptor, buffer, sizeof(buffer));
    return std::string(buffer, count > 0 ? count : 0);
}

} // namespace

TEST(Console, WritesToFiles)
{
    const int file = memfd_create("test", 0);
    const CStreamInPlace inPlace(file);
    void* const stream = GetStdHandle(STD_INPUT_HANDLE);
    EXPECT_EQ(GetFileType(stream), FILE_TYPE_DISK);
    unsigned written = 0;
    EXPECT_TRUE(WriteFile(stream, "text", 4, &written, nullptr));
    EXPECT_EQ(written, 4u);
    long long position = 0;
    EXPECT_TRUE(SetFilePointerEx(stream, 0, &position, FILE_CURRENT));
    EXPECT_EQ(position, 4);
    EXPECT_FALSE(WriteConsoleW(stream, L"text", 4, &written, nullptr));
    EXPECT_TRUE(SetFilePointerEx(stream, 1, nullptr, FILE_BEGIN));
    // The duplicated descriptors share one file position, so the seek to 1 through the stream
    // makes this read start at the second letter.
    EXPECT_EQ(readAll(file), "ext");
    close(file);
}

TEST(Console, WritesWideTextToTerminals)
{
    const int terminal = posix_openpt(O_RDWR | O_NOCTTY);
    // The other side can be opened only after grantpt and unlockpt.
    ASSERT_TRUE(terminal >= 0 && grantpt(terminal) == 0 && unlockpt(terminal) == 0);
    const int otherSide = open(ptsname(terminal), O_RDWR | O_NOCTTY);
    {
        const CStreamInPlace inPlace(otherSide);
        void* const stream = GetStdHandle(STD_INPUT_HANDLE);
        EXPECT_EQ(GetFileType(stream), FILE_TYPE_CHAR);
        unsigned written = 0;
        EXPECT_TRUE(WriteConsoleW(stream, L"\x416!", 2, &written, nullptr));
        // The count is in characters, not bytes: two are written, and three bytes arrive.
        EXPECT_EQ(written, 2u);
        EXPECT_EQ(readAll(terminal), "\xD0\x96!");
    }
    close(otherSide);
    close(terminal);
}

TEST(Console, TellsPipesAndFailures)
{
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    unsigned written = 0;
    {
        // This is the reading end of the pipe, so the type is known but a write must fail.
        const CStreamInPlace inPlace(ends[0]);
        void* const stream = GetStdHandle(STD_INPUT_HANDLE);
        EXPECT_EQ(GetFileType(stream), FILE_TYPE_PIPE);
        EXPECT_FALSE(WriteFile(stream, "text", 4, &written, nullptr));
        EXPECT_EQ(GetLastError(), ERROR_INVALID_HANDLE);
    }
    close(ends[0]);
    close(ends[1]);
    EXPECT_EQ(GetStdHandle(0), INVALID_HANDLE_VALUE);
    EXPECT_FALSE(WriteFile(INVALID_HANDLE_VALUE, "text", 4, &written, nullptr));
    EXPECT_EQ(GetFileType(nullptr), FILE_TYPE_UNKNOWN);
}
