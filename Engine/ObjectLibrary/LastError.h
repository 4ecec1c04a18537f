// The thread's last error: how the system functions tell why they failed.
#pragma once

inline constexpr unsigned ERROR_SUCCESS = 0;
inline constexpr unsigned ERROR_FILE_NOT_FOUND = 2;
inline constexpr unsigned ERROR_ACCESS_DENIED = 5;
inline constexpr unsigned ERROR_INVALID_HANDLE = 6;
inline constexpr unsigned ERROR_NOT_ENOUGH_MEMORY = 8;
inline constexpr unsigned ERROR_GEN_FAILURE = 31;
inline constexpr unsigned ERROR_INVALID_PARAMETER = 87;
inline constexpr unsigned ERROR_DISK_FULL = 112;
inline constexpr unsigned ERROR_INSUFFICIENT_BUFFER = 122;
inline constexpr unsigned ERROR_NOT_LOCKED = 158;
inline constexpr unsigned ERROR_ALREADY_EXISTS = 183;
inline constexpr unsigned ERROR_MORE_DATA = 234;
inline constexpr unsigned ERROR_NO_MORE_ITEMS = 259;
inline constexpr unsigned ERROR_NOT_OWNER = 288;
inline constexpr unsigned ERROR_BADDB = 1009;
inline constexpr unsigned ERROR_KEY_DELETED = 1018;
inline constexpr unsigned ERROR_NO_UNICODE_TRANSLATION = 1113;
inline constexpr unsigned ERROR_RESOURCE_NAME_NOT_FOUND = 1814;

unsigned GetLastError();
void SetLastError(unsigned code);

namespace Brv {

// Sets the last error that says the same as an error number of the operating system.
void SetLastErrorFromErrno(int number);

// The end of a system function that failed: sets the error and gives false.
inline bool FailWith(unsigned code)
{
    SetLastError(code);
    return false;
}

// The same with an error number of the operating system.
inline bool FailWithErrno(int number)
{
    SetLastErrorFromErrno(number);
    return false;
}

} // namespace Brv
