/*
 * Opens, locks, reads and writes a file through a Unix descriptor and turns failures into
 * CFileException. Open gets a descriptor, refuses folders, takes the lock and only then empties
 * the file, so a refused lock leaves the old contents alone. The position lives in the object and
 * not in the descriptor: reading and writing hand it to the system with each transfer and move it
 * only after success. A descriptor of -1 means closed.
 */
#include "ObjectLibrary/File.h"

#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/FileSystem.h"
#include "ObjectLibrary/String.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <climits>
#include <utility>

namespace Brv {

namespace {

// The bits that TOpenFlags combines: 0x3011 is writing, denying all, creating and keeping, while
// 0x20 denies writers alone.
constexpr unsigned writingFlag = 0x1;
constexpr unsigned denyAllFlag = 0x10;
constexpr unsigned denyWritersFlag = 0x20;
constexpr unsigned creatingFlag = 0x1000;
constexpr unsigned keepingFlag = 0x2000;

constexpr mode_t newFileMode = 0666;

int openDescriptor(const char* path, unsigned flags)
{
    // On network file systems only who can read can share, which a keeping writer may do later.
    const int writingMode = (flags & keepingFlag) != 0 ? O_RDWR : O_WRONLY;
    const int mode = ((flags & writingFlag) != 0 ? writingMode : O_RDONLY) | O_CLOEXEC;
    // Some folders refuse to "create" what exists already, so creation is the second try.
    const int descriptor = open(path, mode);
    if (descriptor >= 0 || errno != ENOENT || (flags & creatingFlag) == 0) {
        return descriptor;
    }
    return open(path, mode | O_CREAT, newFileMode);
}

bool isFolder(int descriptor)
{
    struct stat status = {};
    return fstat(descriptor, &status) == 0 && S_ISDIR(status.st_mode);
}

bool isEmpty(int descriptor)
{
    struct stat status = {};
    return fstat(descriptor, &status) == 0 && status.st_size == 0;
}

// False when another holds the file in a way that excludes this one.
bool lock(int descriptor, unsigned flags)
{
    // Shared locks stand side by side, an exclusive one stands alone; with neither flag nothing is
    // locked. LOCK_NB turns a conflict into an immediate failure.
    const int kind = (flags & denyAllFlag) != 0 ? LOCK_EX : (flags & denyWritersFlag) != 0 ? LOCK_SH : 0;
    return kind == 0 || flock(descriptor, kind | LOCK_NB) == 0;
}

// Whether the name leads to another file by now, or to none.
bool isReplaced(int descriptor, const char* path)
{
    struct stat opened = {};
    struct stat named = {};
    if (stat(path, &named) != 0) {
        return errno == ENOENT;
    }
    return fstat(descriptor, &opened) == 0 && (opened.st_dev != named.st_dev || opened.st_ino != named.st_ino);
}

// Repeats a transfer until all is done or `transfer` gives 0; negative for a failure.
template<class TTransfer>
int transferAll(int size, TTransfer transfer)
{
    // With a size of 10, a transfer of 4, an interruption and a transfer of 6 take `done` through
    // 4, 4 and 10. An interruption moves nothing, so the same place is tried again.
    int done = 0;
    while (done < size) {
        const ssize_t count = transfer(done);
        if (count == 0) {
            break;
        }
        if (count < 0 && errno != EINTR) {
            return -1;
        }
        done += static_cast<int>(std::max<ssize_t>(count, 0));
    }
    return done;
}

struct CByteOrderMark {
    const char* Bytes;
    int Length;
    unsigned CodePage;
};

constexpr CByteOrderMark byteOrderMarks[] = {
    { "\xEF\xBB\xBF", 3, Utf8CodePage },
    { "\xFF\xFE", 2, Utf16CodePage },
    { "\xFE\xFF", 2, BigEndianUtf16CodePage },
};

CUnicodeString decode(const CString& bytes, unsigned codePage)
{
    for (const CByteOrderMark& mark : byteOrderMarks) {
        // The length test keeps the comparison inside short texts. The bytes FF FE 41 00 match the
        // second mark and leave 41 00 for Utf16CodePage, whatever `codePage` says.
        if (bytes.Length() >= mark.Length && std::memcmp(bytes.Ptr(), mark.Bytes, mark.Length) == 0) {
            return CUnicodeString(bytes.Ptr() + mark.Length, bytes.Length() - mark.Length, mark.CodePage);
        }
    }
    return bytes.CreateUnicodeString(codePage);
}

} // namespace

CFile::~CFile()
{
    WarnOnError([this] { Close(); });
}

void CFile::fail(int kind) const
{
    throw new CFileException(kind, name);
}

void CFile::Open(const CUnicodeString& newName, unsigned flags, int, int, void*)
{
    Require(!IsOpen(), L"File");
    name = newName;
    position = 0;
    const CString path = FileSystem::NativePath(name);
    descriptor = openDescriptor(path.Ptr(), flags);
    if (!IsOpen()) {
        fail(CFileException::OpenFailed);
    }
    // The system opens a folder for reading without complaint, so its kind has to be asked for.
    if (isFolder(descriptor)) {
        Abort();
        fail(CFileException::OpenFailed);
    }
    takeLock(path, flags);
    // A file that was made just now must not stay behind for a failure of emptying it.
    const bool isEmptied = (flags & creatingFlag) != 0 && (flags & keepingFlag) == 0 && !isEmpty(descriptor);
    if (isEmptied && ftruncate(descriptor, 0) != 0) {
        Abort();
        fail(CFileException::OpenFailed);
    }
}

void CFile::takeLock(const CString& path, unsigned flags)
{
    if (!lock(descriptor, flags)) {
        Abort();
        fail(CFileException::SharingViolation);
    }
    if (isReplaced(descriptor, path.Ptr())) {
        // Replaced between opening and locking: the lock would guard a file that nobody finds.
        Abort();
        // Runs all of Open again, which needs the file closed, until the name and the locked file
        // agree. The position is 0 afterwards, also when ChangeLock led here.
        Open(name, flags);
    }
}

void CFile::ChangeLock(unsigned flags)
{
    takeLock(FileSystem::NativePath(name), flags);
}

int CFile::Read(void* data, int size)
{
    const int count = transferAll(size, [&](int done) {
        return pread(descriptor, static_cast<char*>(data) + done, size - done, position + done);
    });
    if (count < 0) {
        fail(CFileException::ReadFailed);
    }
    position += count;
    return count;
}

void CFile::Write(const void* data, int size)
{
    const int count = transferAll(size, [&](int done) {
        return pwrite(descriptor, static_cast<const char*>(data) + done, size - done, position + done);
    });
    // Covers both the -1 of a failure and a transfer that stopped at 0. Part of the data may be in
    // the file by then, though the position has not moved.
    if (count < size) {
        fail(CFileException::WriteFailed);
    }
    position += count;
}

long long CFile::Seek(long long offset, TSeekPosition from)
{
    const long long base = from == Begin ? 0 : from == Current ? position : GetLength();
    long long target = 0;
    // From position 5 an offset of -8 gives -3 and fails with the position still 5; a sum beyond
    // the range of long long fails likewise.
    if (__builtin_add_overflow(base, offset, &target) || target < 0) {
        fail(CFileException::BadSeek);
    }
    position = target;
    return position;
}

void CFile::SetLength(long long length)
{
    if (ftruncate(descriptor, length) != 0) {
        fail(CFileException::WriteFailed);
    }
    // When the file is cut to 40, a position of 70 becomes 40; lengthening leaves it where it was.
    position = std::min(position, length);
}

long long CFile::GetLength() const
{
    struct stat status = {};
    if (fstat(descriptor, &status) != 0) {
        fail(CFileException::ReadFailed);
    }
    return status.st_size;
}

void CFile::Abort()
{
    if (IsOpen()) {
        // The member is -1 before the call, so that a later Close cannot hit a number that the
        // system has given to another file since.
        close(std::exchange(descriptor, -1));
    }
}

void CFile::Flush()
{
    if (fdatasync(descriptor) != 0) {
        fail(CFileException::WriteFailed);
    }
}

// An interrupted close counts as done: Linux has released the descriptor by then, and a second try
// could close somebody else's.
void CFile::Close()
{
    // Some file systems tell of a failed write only now.
    if (IsOpen() && close(std::exchange(descriptor, -1)) != 0 && errno != EINTR) {
        fail(CFileException::WriteFailed);
    }
}

void CFile::ReadText(const CUnicodeString& path, CArray<CUnicodeString>& lines, unsigned codePage)
{
    CFile file(path, ReadExisting);
    const long long length = file.GetLength();
    if (length >= INT_MAX) {
        ThrowMemoryException();
    }
    CString bytes;
    // The count that was really read sets the length, since the file may have become shorter after
    // GetLength.
    bytes.ReleaseBuffer(file.Read(bytes.GetBuffer(static_cast<int>(length)), static_cast<int>(length)));
    const CUnicodeString text = decode(bytes, codePage);

    CArray<CUnicodeString> result;
    const wchar_t* const end = text.Ptr() + text.Length();
    for (const wchar_t* line = text.Ptr(); line < end;) {
        const wchar_t* const lineEnd = std::find_if(line, end, [](wchar_t c) { return c == L'\r' || c == L'\n'; });
        result.Add(CUnicodeString(line, static_cast<int>(lineEnd - line)));
        // CR LF is stepped over as one: "a", CR, LF, "b" gives two lines. A line end at the very
        // end adds no empty line, and an empty file has no lines.
        line = lineEnd + (end - lineEnd >= 2 && lineEnd[0] == L'\r' && lineEnd[1] == L'\n' ? 2 : 1);
    }
    result.MoveTo(lines);
}

} // namespace Brv
