#include "ObjectLibrary/FileReplacement.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>

namespace Brv {

namespace {

// What another user's program left when it was killed: nobody else may write to it, and it would
// stand in the way of every later writer.
void removeForeignRemains(const CUnicodeString& path)
{
    if (faccessat(AT_FDCWD, FileSystem::NativePath(path).Ptr(), W_OK, AT_EACCESS) == 0 || errno != EACCES) {
        return;
    }
    // Refused while it is still being written.
    const CFile remains(path, CFile::ReadExisting);
    FileSystem::RemoveIgnoreErrors(path);
}

} // namespace

CFileReplacement::CFileReplacement(const CUnicodeString& name) :
    path(FileSystem::FollowLinks(name))
{
    const CUnicodeString newPath = path + L".new";
    removeForeignRemains(newPath);
    file.Open(newPath, CFile::WriteEmptied);
}

} // namespace Brv
