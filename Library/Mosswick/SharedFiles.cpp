#include "Mosswick/SharedFiles.h"

#include "ObjectLibrary/FileSystem.h"
#include "ObjectLibrary/IniFile.h"

using Brv::CUnicodeString;

namespace {

CUnicodeString readFolder(const CUnicodeString& name, const CUnicodeString& defaultValue)
{
    const CUnicodeString path = Brv::FileSystem::Merge(Brv::FileSystem::GetResourcesDir(), L"SharedFiles.ini");
    return Brv::CIniFile(path).GetString(L"Folders", name, defaultValue);
}

} // namespace

bool HasSharedFilesFolder(const CUnicodeString& name)
{
    return !readFolder(name, CUnicodeString()).IsEmpty();
}

CUnicodeString GetSharedFilesFolder(const CUnicodeString& name, const CUnicodeString& defaultValue)
{
    const CUnicodeString resources = Brv::FileSystem::GetResourcesDir();
    const CUnicodeString folder = readFolder(name, defaultValue);
    return folder.IsEmpty() ? resources : Brv::FileSystem::MergePath(resources, folder);
}
