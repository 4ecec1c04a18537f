// Paths and the file system.
//
// A path is text whose parts are separated by '/'. File names are bytes to the system: those
// that are no valid UTF-8 come back as LosslessCodePage keeps them, and lead to the same file.
#pragma once

#include "BrevoObjects/Array.h"
#include "ObjectLibrary/String.h"
#include "ObjectLibrary/UnicodeString.h"

namespace Brv::FileSystem {

// The folder part with its separator, so that GetDrivePath + GetNameExt is the whole path.
CUnicodeString GetDrivePath(const CUnicodeString& path);
CUnicodeString GetNameExt(const CUnicodeString& path);
// The name without its extension.
CUnicodeString GetName(const CUnicodeString& path);
// The extension with its dot, or an empty text.
CUnicodeString GetExt(const CUnicodeString& path);
// `extension` has its dot; a path without an extension gets it.
CUnicodeString ReplaceExt(const CUnicodeString& path, const CUnicodeString& extension);
// A full path without "." and ".." and doubled separators; links stay as they are written.
CUnicodeString CanonicalizePath(const CUnicodeString& path);
CUnicodeString Merge(const CUnicodeString& folder, const CUnicodeString& name);
// The path itself when it is absolute, else the path under the folder.
CUnicodeString MergePath(const CUnicodeString& folder, const CUnicodeString& path);
// The path of the file that this one leads to, there or not; links in its folder stay as they are.
CUnicodeString FollowLinks(const CUnicodeString& path);
// Whether a name from foreign data stays in its folder: not empty, "." or "..", and free of
// separators of any system.
bool IsPlainName(const CUnicodeString& name);
// Without regard to case; 0 when equal.
inline int CmpNames(const CUnicodeString& a, const CUnicodeString& b) { return a.CompareNoCase(b); }

inline constexpr unsigned FileExists = 0xFF00FF00;
// The only question asked so far is FileExists; a folder is no file.
bool AccessFile(const CUnicodeString& path, unsigned mode);
// The names, without the folder and in order, of its files that match a mask of '*' and an
// ending in either letter case. A missing folder has no files.
void GetFilesInDir(const CUnicodeString& folder, const CUnicodeString& mask, CArray<CUnicodeString>& names);
// Returns when the copy is on the disk.
void Copy(const CUnicodeString& from, const CUnicodeString& to);
// Moves a finished file to the place of another, with that one's owner and rights, in one step:
// whoever opens `to`, even after a crash, finds all of the old contents or all of the new ones.
// Both lie in one folder.
void Replace(const CUnicodeString& from, const CUnicodeString& to);
void RemoveIgnoreErrors(const CUnicodeString& path);

// The folder of the system's data files: that of this library unless another is set.
CUnicodeString GetResourcesDir();
// An empty text sets the library's own folder again.
void SetResourcesDir(const CUnicodeString& folder);
CUnicodeString GetEXEFileName();
// The file of a loaded module; null is the program.
CUnicodeString GetModuleFileNameW(void* module);

// The path as the system takes it. A path with a zero inside names no file: it becomes the
// empty path, which every call of the system refuses.
CString NativePath(const CUnicodeString& path);

} // namespace Brv::FileSystem
