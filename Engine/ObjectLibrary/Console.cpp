#include "ObjectLibrary/Console.h"

#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/Handles.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdint>
#include <string>

namespace {

// The handle of a standard stream is its descriptor plus one, since null is no handle.
void* handleOf(int descriptor)
{
    return reinterpret_cast<void*>(static_cast<std::uintptr_t>(descriptor) + 1);
}

// -1, which every call of the system refuses, for a handle that is no standard stream.
int descriptorOf(void* stream)
{
    for (const int descriptor : { STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO }) {
        if (stream == handleOf(descriptor)) {
            return descriptor;
        }
    }
    return -1;
}

} // namespace

void* GetStdHandle(unsigned number)
{
    const unsigned descriptor = STD_INPUT_HANDLE - number;
    if (descriptor > STDERR_FILENO || fcntl(static_cast<int>(descriptor), F_GETFD) < 0) {
        SetLastError(ERROR_INVALID_HANDLE);
        return INVALID_HANDLE_VALUE;
    }
    return handleOf(static_cast<int>(descriptor));
}

unsigned GetFileType(void* stream)
{
    struct stat status = {};
    if (fstat(descriptorOf(stream), &status) != 0) {
        Brv::SetLastErrorFromErrno(errno);
        return FILE_TYPE_UNKNOWN;
    }
    if (S_ISREG(status.st_mode)) {
        return FILE_TYPE_DISK;
    }
    return S_ISCHR(status.st_mode) ? FILE_TYPE_CHAR : FILE_TYPE_PIPE;
}

unsigned GetConsoleOutputCP()
{
    return Brv::Utf8CodePage;
}

bool SetFilePointerEx(void* stream, long long distance, long long* newPosition, unsigned from)
{
    static_assert(FILE_BEGIN == SEEK_SET && FILE_CURRENT == SEEK_CUR && FILE_END == SEEK_END);
    const int descriptor = descriptorOf(stream);
    const int flags = fcntl(descriptor, F_GETFL);
    if (flags >= 0 && (flags & O_APPEND) != 0 && from == FILE_CURRENT) {
        // The next text goes to the end, whatever the system says of the position before it.
        lseek(descriptor, 0, SEEK_END);
    }
    const off_t position = lseek(descriptor, distance, static_cast<int>(from));
    if (position < 0) {
        return Brv::FailWithErrno(errno);
    }
    if (newPosition != nullptr) {
        *newPosition = position;
    }
    return true;
}

bool WriteConsoleW(void* stream, const wchar_t* text, unsigned length, unsigned* written, void*)
{
    if (!isatty(descriptorOf(stream))) {
        return Brv::FailWith(ERROR_INVALID_HANDLE);
    }
    const std::string bytes = Brv::EncodeCodePage(text, static_cast<int>(length), Brv::Utf8CodePage);
    unsigned writtenBytes = 0;
    if (!WriteFile(stream, bytes.data(), static_cast<unsigned>(bytes.size()), &writtenBytes, nullptr)) {
        return false;
    }
    *written = length;
    return true;
}

bool WriteFile(void* stream, const void* data, unsigned size, unsigned* written, void*)
{
    const int descriptor = descriptorOf(stream);
    const auto* const bytes = static_cast<const char*>(data);
    *written = 0;
    while (*written < size) {
        const ssize_t count = write(descriptor, bytes + *written, size - *written);
        if (count < 0 && errno != EINTR) {
            return Brv::FailWithErrno(errno);
        }
        *written += count > 0 ? static_cast<unsigned>(count) : 0;
    }
    return true;
}
