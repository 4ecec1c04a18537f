// The new contents of a file, which take the place of the old ones only when they are whole:
//
//   CFileReplacement replacement(path);
//   replacement.File().Write(data, size);
//   replacement.Commit();
//
// Until then, and when anything fails or the process ends, the old contents stand. They are
// written beside the file, as "<name>.new", where two writers exclude each other. A link stays: the
// file that it leads to is replaced.
#pragma once

#include "ObjectLibrary/File.h"
#include "ObjectLibrary/FileSystem.h"

namespace Brv {

class CFileReplacement {
public:
    explicit CFileReplacement(const CUnicodeString& name);
    CFileReplacement(const CFileReplacement&) = delete;
    CFileReplacement& operator=(const CFileReplacement&) = delete;
    ~CFileReplacement()
    {
        if (file.IsOpen()) {
            FileSystem::RemoveIgnoreErrors(file.GetFileName());
            file.Abort();
        }
    }

    CFile& File() { return file; }
    // Returns when the new contents are on the disk.
    void Commit()
    {
        file.Flush();
        // Still locked: another writer must not empty what is about to become the file.
        FileSystem::Replace(file.GetFileName(), path);
        file.Abort();
    }

private:
    CUnicodeString path;
    CFile file;
};

} // namespace Brv
