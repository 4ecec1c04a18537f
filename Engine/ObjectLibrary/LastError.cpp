/*
 * Keeps one error code for each thread, so that a failure on one does not overwrite what another
 * is about to read, and translates errno numbers into such codes.
 */
#include "ObjectLibrary/LastError.h"

#include <cerrno>

namespace {

constinit thread_local unsigned lastError = ERROR_SUCCESS;

unsigned errorOfErrno(int number)
{
    // Numbers may share a code, and those not listed become ERROR_GEN_FAILURE, so the errno cannot
    // be recovered from it.
    switch (number) {
        case ENOENT:
            return ERROR_FILE_NOT_FOUND;
        case EACCES:
        case EPERM:
            return ERROR_ACCESS_DENIED;
        case EBADF:
            return ERROR_INVALID_HANDLE;
        case ENOMEM:
            return ERROR_NOT_ENOUGH_MEMORY;
        case EINVAL:
            return ERROR_INVALID_PARAMETER;
        case ENOSPC:
            return ERROR_DISK_FULL;
        default:
            return ERROR_GEN_FAILURE;
    }
}

} // namespace

unsigned GetLastError()
{
    return lastError;
}

void SetLastError(unsigned code)
{
    lastError = code;
}

namespace Brv {

void SetLastErrorFromErrno(int number)
{
    SetLastError(errorOfErrno(number));
}

} // namespace Brv
