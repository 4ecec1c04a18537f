/*
 * Takes paths apart and joins them as plain text, and asks the system to find, copy, replace and
 * remove files. The text functions leave the disk alone, except that CanonicalizePath needs the
 * current folder for a relative path. Paths from callers reach the system through NativePath, and
 * names come back by the same LosslessCodePage, so that a name survives the round trip. The
 * resources folder is the one piece of shared state here and has its own lock.
 */
#include "ObjectLibrary/FileSystem.h"

#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/Descriptor.h"
#include "ObjectLibrary/File.h"
#include "ObjectLibrary/Memory.h"
#include "ObjectLibrary/ProcessWide.h"

#include <dirent.h>
#include <dlfcn.h>
#include <fcntl.h>
#include <link.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <climits>
#include <cstdio>
#include <memory>
#include <mutex>

namespace Brv::FileSystem {

namespace {

constexpr wchar_t separator = L'/';

int nameStart(const CUnicodeString& path)
{
    return path.ReverseFindOneOf(L"/") + 1;
}

// The place of the extension's dot, or the end of the path.
int extensionStart(const CUnicodeString& path)
{
    const int dot = path.ReverseFindOneOf(L".");
    // A dot in the folder part is no extension: in "/a.b/c" the dot is at 2 but the name starts at
    // 5, so the result is the length, 6. A leading dot does count: ".new" is all extension.
    return dot >= nameStart(path) ? dot : path.Length();
}

bool isAbsolute(const CUnicodeString& path)
{
    return path.Length() > 0 && path[0] == separator;
}

CUnicodeString currentFolder()
{
    char buffer[PATH_MAX];
    if (getcwd(buffer, sizeof(buffer)) == nullptr) {
        throw new CFileException(CFileException::OpenFailed, L".");
    }
    return CUnicodeString(buffer, LosslessCodePage);
}

struct CFolderCloser {
    void operator()(DIR* folder) const { closedir(folder); }
};

bool hasEnding(const CUnicodeString& name, const CUnicodeString& ending)
{
    // The length test comes first because the start would be negative otherwise: 1 - 4 for the
    // name "a" and the ending ".txt".
    return name.Length() >= ending.Length() && name.CompareSubstrNoCase(name.Length() - ending.Length(), ending.Ptr(), 1);
}

// The file of the module that holds this code.
CUnicodeString libraryFileName()
{
    Dl_info info = {};
    Require(dladdr(reinterpret_cast<const void*>(&libraryFileName), &info) != 0, L"FileSystem");
    // The loader may report the path as it was given when loading, so a relative one is completed
    // here with the folder current at this call.
    return CanonicalizePath(CUnicodeString(info.dli_fname, LosslessCodePage));
}

struct CResourcesFolder {
    std::mutex Lock;
    CUnicodeString Folder;
};

CResourcesFolder& resourcesFolder()
{
    return ProcessWide<CResourcesFolder>();
}

} // namespace

CUnicodeString GetDrivePath(const CUnicodeString& path)
{
    return path.Mid(0, nameStart(path));
}

CUnicodeString GetNameExt(const CUnicodeString& path)
{
    return path.Mid(nameStart(path), path.Length());
}

CUnicodeString GetName(const CUnicodeString& path)
{
    return path.Mid(nameStart(path), extensionStart(path) - nameStart(path));
}

CUnicodeString GetExt(const CUnicodeString& path)
{
    return path.Mid(extensionStart(path), path.Length());
}

CUnicodeString ReplaceExt(const CUnicodeString& path, const CUnicodeString& extension)
{
    return path.Mid(0, extensionStart(path)) + extension;
}

CUnicodeString CanonicalizePath(const CUnicodeString& path)
{
    // Parts are added one by one and ".." takes the last one off: "/a/./b/../c" grows to "/a",
    // then "/a/b", shrinks to "/a" and ends as "/a/c". Since links are not looked up, ".." after a
    // link removes the link's name and does not lead to the parent of its target.
    const CUnicodeString full = isAbsolute(path) ? path : Merge(currentFolder(), path);
    CUnicodeString result;
    for (int start = 0; start < full.Length();) {
        const int found = full.Find(separator, start);
        const int end = found < 0 ? full.Length() : found;
        const CUnicodeString part = full.Mid(start, end - start);
        start = end + 1;
        if (part == L"..") {
            // At the root the result is empty and nameStart gives 0; the maximum turns the -1 into
            // 0, so "/.." stays at the root.
            result = result.Mid(0, std::max(nameStart(result) - 1, 0));
        } else if (!part.IsEmpty() && !(part == L".")) {
            result += separator;
            result += part;
        }
    }
    return result.IsEmpty() ? CUnicodeString(&separator, 1) : result;
}

CUnicodeString Merge(const CUnicodeString& folder, const CUnicodeString& name)
{
    // An empty folder must add no separator, or a relative name would become one under the root.
    if (folder.IsEmpty() || folder[folder.Length() - 1] == separator) {
        return folder + name;
    }
    return folder + separator + name;
}

CUnicodeString MergePath(const CUnicodeString& folder, const CUnicodeString& path)
{
    return isAbsolute(path) ? path : Merge(folder, path);
}

CUnicodeString FollowLinks(const CUnicodeString& path)
{
    // As many as the system itself follows.
    constexpr int maximumLinks = 40;
    CUnicodeString result = path;
    // One round more than there may be links: after 40 links the last round has to find something
    // that is no link. A chain of 41 leaves the loop and fails.
    for (int i = 0; i <= maximumLinks; i++) {
        char target[PATH_MAX];
        const ssize_t length = readlink(NativePath(result).Ptr(), target, sizeof(target));
        // The end of the chain: a plain file, a missing one or a path that cannot be read as a
        // link.
        if (length < 0) {
            return result;
        }
        // A relative target counts from the folder of the link: "/a/l" leading to "b/f" gives
        // "/a/b/f". The length is passed because readlink writes no closing zero.
        result = MergePath(GetDrivePath(result), CUnicodeString(target, static_cast<int>(length), LosslessCodePage));
    }
    throw new CFileException(CFileException::OpenFailed, path);
}

bool IsPlainName(const CUnicodeString& name)
{
    return !name.IsEmpty() && !(name == L".") && !(name == L"..") && name.ReverseFindOneOf(L"/\\") < 0 && name.Find(0) < 0;
}

bool AccessFile(const CUnicodeString& path, unsigned mode)
{
    Require(mode == FileExists, L"FileSystem");
    struct stat status = {};
    // stat follows links, so a link to a file counts as one and a link to nothing does not.
    return stat(NativePath(path).Ptr(), &status) == 0 && !S_ISDIR(status.st_mode);
}

void GetFilesInDir(const CUnicodeString& folder, const CUnicodeString& mask, CArray<CUnicodeString>& names)
{
    Require(mask.Length() > 0 && mask[0] == L'*', L"FileSystem");
    const CUnicodeString ending = mask.Mid(1, mask.Length());
    names.DeleteAll();
    const std::unique_ptr<DIR, CFolderCloser> entries(opendir(NativePath(folder).Ptr()));
    if (entries == nullptr) {
        if (errno != ENOENT) {
            throw new CFileException(CFileException::OpenFailed, folder);
        }
        return;
    }
    while (const dirent* const entry = readdir(entries.get())) {
        const CUnicodeString name(entry->d_name, LosslessCodePage);
        // The ending is compared first, which spares a call of the system for names that do not
        // match. With the mask "*" the ending is empty, and "." and ".." drop out as folders.
        if (hasEnding(name, ending) && AccessFile(Merge(folder, name), FileExists)) {
            names.Add(name);
        }
    }
    std::sort(names.begin(), names.end());
}

void Copy(const CUnicodeString& from, const CUnicodeString& to)
{
    constexpr int blockSize = 1 << 16;
    // Opened before the target, so that a missing source leaves no empty target behind. Copying a
    // file onto itself fails at the next line: the exclusive lock meets this shared one before
    // anything is emptied or removed.
    CFile source(from, CFile::ReadExisting);
    CFile target(to, CFile::WriteEmptied);
    try {
        CArray<char> block;
        block.SetSize(blockSize);
        while (const int count = source.Read(block.Ptr(), blockSize)) {
            target.Write(block.Ptr(), count);
        }
        target.Flush();
        // Closed here and not by the destructor, which would only report a failure and let half a
        // copy stand.
        target.Close();
    } catch (CException*) {
        // Half a copy must not pass for the whole.
        RemoveIgnoreErrors(to);
        throw;
    }
}

void Replace(const CUnicodeString& from, const CUnicodeString& to)
{
    const CString source = NativePath(from);
    const CString target = NativePath(to);
    struct stat status = {};
    if (stat(target.Ptr(), &status) == 0) {
        // Only root may give files away, and a file system without rights refuses both.
        [[maybe_unused]] const bool hasOwner = chown(source.Ptr(), status.st_uid, status.st_gid) == 0;
        // After chown, which can clear the set-user-ID and set-group-ID bits, and before the
        // renaming, so that the new contents do not appear under the old name with other rights.
        chmod(source.Ptr(), status.st_mode);
    }
    if (rename(source.Ptr(), target.Ptr()) != 0) {
        throw new CFileException(CFileException::WriteFailed, to);
    }
    // The new name is as safe as the contents only when the folder is written too.
    const CUnicodeString folder = GetDrivePath(to);
    // A bare name has an empty folder part, which means the current folder. A failure from here on
    // raises nothing, for the renaming is already done.
    const CDescriptor descriptor(open(folder.IsEmpty() ? "." : NativePath(folder).Ptr(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
    if (descriptor.IsOpen()) {
        fsync(descriptor.Number());
    }
}

void RemoveIgnoreErrors(const CUnicodeString& path)
{
    // Only the name goes; a descriptor still open on the file, as in the destructor of
    // CFileReplacement, stays usable until it is closed.
    unlink(NativePath(path).Ptr());
}

CUnicodeString GetResourcesDir()
{
    CResourcesFolder& resources = resourcesFolder();
    {
        const std::lock_guard lock(resources.Lock);
        if (!resources.Folder.IsEmpty()) {
            return resources.Folder;
        }
    }
    // Worked out at each call and not stored, so an empty Folder goes on meaning that none was
    // set.
    return GetDrivePath(libraryFileName());
}

void SetResourcesDir(const CUnicodeString& folder)
{
    CResourcesFolder& resources = resourcesFolder();
    // The stored text outlives this call, so it is copied while the manager chosen by null is in
    // force, not the one the caller may have set.
    const CMemoryManagerSwitcher defaultManager(nullptr);
    const std::lock_guard lock(resources.Lock);
    resources.Folder = folder.OwnCopy();
}

CUnicodeString GetEXEFileName()
{
    char buffer[PATH_MAX];
    const ssize_t length = readlink("/proc/self/exe", buffer, sizeof(buffer));
    Require(length > 0, L"FileSystem");
    return CUnicodeString(buffer, static_cast<int>(length), LosslessCodePage);
}

CUnicodeString GetModuleFileNameW(void* module)
{
    if (module == nullptr) {
        return GetEXEFileName();
    }
    const link_map* map = nullptr;
    Require(dlinfo(module, RTLD_DI_LINKMAP, &map) == 0, L"FileSystem");
    // The program's own entry has no name.
    return map->l_name[0] == 0 ? GetEXEFileName() : CanonicalizePath(CUnicodeString(map->l_name, LosslessCodePage));
}

CString NativePath(const CUnicodeString& path)
{
    // The system stops at the first zero: "a", zero, "b" would otherwise lead to the file "a".
    return path.Find(0) < 0 ? CString(path, LosslessCodePage) : CString();
}

} // namespace Brv::FileSystem
