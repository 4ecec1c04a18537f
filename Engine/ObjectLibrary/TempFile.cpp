/*
 * Reserves a temporary file and hands back only its path: the name is built as wide text, turned
 * into native bytes for mkstemps, and read back once the X's are replaced.
 */
#include "ObjectLibrary/TempFile.h"

#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/Errors.h"
#include "ObjectLibrary/FileSystem.h"

#include <unistd.h>

#include <cstdlib>

namespace Brv::TempFile {

CUnicodeString New(const CUnicodeString& name, const CUnicodeString& prefix)
{
    const char* const chosenFolder = std::getenv("TMPDIR");
    const CUnicodeString folder(chosenFolder != nullptr && *chosenFolder != 0 ? chosenFolder : "/tmp", LosslessCodePage);
    const CUnicodeString pattern = FileSystem::Merge(folder, prefix + L"XXXXXX" + name);
    CString path = FileSystem::NativePath(pattern);
    // The suffix is measured after conversion, because mkstemps counts bytes, not wide characters.
    const int descriptor = mkstemps(path.GetBuffer(0), CString(name, LosslessCodePage).Length());
    path.ReleaseBuffer();
    if (descriptor < 0) {
        throw new CFileException(CFileException::OpenFailed, pattern);
    }
    close(descriptor);
    return path.CreateUnicodeString(LosslessCodePage);
}

} // namespace Brv::TempFile
