/*
 * Replaces four file functions so that one chosen call fails with ENOSPC. CFailingDisk sets a
 * countdown for its own thread, and each replaced call lowers it: from 3, two calls succeed and
 * the third fails. The others reach the kernel through syscall.
 */
#include "Support/FailingDisk.h"

#include <sys/syscall.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>

namespace {

// The changes that still succeed, the failing one included; 0 and below: all that come.
thread_local int countdown = 0;

bool isFailing()
{
    countdown--;
    return countdown == 0;
}

int fail()
{
    errno = ENOSPC;
    return -1;
}

} // namespace

namespace Testing {

CFailingDisk::CFailingDisk(int failing)
{
    countdown = failing;
}

CFailingDisk::~CFailingDisk()
{
    countdown = 0;
}

bool CFailingDisk::HasFailed() const
{
    return countdown <= 0;
}

} // namespace Testing

extern "C" {

ssize_t pwrite(int file, const void* data, std::size_t size, off_t offset)
{
    if (!isFailing()) {
        return syscall(SYS_pwrite64, file, data, size, offset);
    }
    // Leaves a torn write behind, 2 bytes of 5. It comes before fail because it could change
    // errno.
    syscall(SYS_pwrite64, file, data, size / 2, offset);
    return fail();
}

int ftruncate(int file, off_t length) noexcept
{
    return isFailing() ? fail() : static_cast<int>(syscall(SYS_ftruncate, file, length));
}

int fdatasync(int file)
{
    return isFailing() ? fail() : static_cast<int>(syscall(SYS_fdatasync, file));
}

int rename(const char* from, const char* to) noexcept
{
    return isFailing() ? fail() : static_cast<int>(syscall(SYS_rename, from, to));
}

} // extern "C"
