/*
 * Checks path handling by text, the following of links, folder listings, copying and replacing of
 * files, and the lookup of the program's own files. The path tests work on strings, while the
 * others build real files in a temporary folder of their own. Paths travel as wide strings and go
 * through NativePath where a system call needs bytes. The last test changes the resources folder,
 * which later callers in the process would see, so it has to set it back.
 */
#include "ObjectLibrary/FileSystem.h"
#include "Support/Expect.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <sys/stat.h>

#include <dlfcn.h>
#include <sys/stat.h>

#include <filesystem>

using Brv::CUnicodeString;
using Testing::CTemporaryFolder;
using Testing::ReadBytes;
using Testing::WriteBytes;
namespace FileSystem = Brv::FileSystem;

TEST(FileSystem, TakesPathsApart)
{
    // One table drives five functions, since the parts must fit together again: folder, name and
    // extension joined give the path. For "/a/b.c/lib.x.dll" the last dot of the name counts, not
    // an earlier one, and a dot in a folder is no extension.
    struct CCase {
        const wchar_t *Path, *Folder, *Name, *Extension;
    };
    const CCase cases[] = {
        { L"/a/b.c/lib.x.dll", L"/a/b.c/", L"lib.x", L".dll" },
        { L"/a/b.c/lib", L"/a/b.c/", L"lib", L"" },
        { L"name.", L"", L"name", L"." },
        { L"/.qlx", L"/", L"", L".qlx" },
        { L"", L"", L"", L"" },
    };
    for (const CCase& testCase : cases) {
        const CUnicodeString path = testCase.Path;
        EXPECT_EQ(FileSystem::GetDrivePath(path), CUnicodeString(testCase.Folder));
        EXPECT_EQ(FileSystem::GetName(path), CUnicodeString(testCase.Name));
        EXPECT_EQ(FileSystem::GetExt(path), CUnicodeString(testCase.Extension));
        // With the empty path all parts are empty, and ReplaceExt still appends, which gives
        // ".dlp".
        EXPECT_EQ(FileSystem::GetNameExt(path), CUnicodeString(testCase.Name) + testCase.Extension);
        EXPECT_EQ(FileSystem::ReplaceExt(path, L".dlp"), CUnicodeString(testCase.Folder) + testCase.Name + L".dlp");
    }
}

TEST(FileSystem, PutsPathsTogether)
{
    EXPECT_EQ(FileSystem::Merge(L"/a", L"b"), CUnicodeString(L"/a/b"));
    EXPECT_EQ(FileSystem::Merge(L"/a/", L"b"), CUnicodeString(L"/a/b"));
    // An empty folder adds no slash, otherwise a relative name would turn into one at the root.
    EXPECT_EQ(FileSystem::Merge(L"", L"b"), CUnicodeString(L"b"));
    EXPECT_EQ(FileSystem::MergePath(L"/a", L"b/c"), CUnicodeString(L"/a/b/c"));
    // A second path that starts at the root replaces the first instead of being appended.
    EXPECT_EQ(FileSystem::MergePath(L"/a", L"/b"), CUnicodeString(L"/b"));

    EXPECT_EQ(FileSystem::CanonicalizePath(L"/a//./b/../c/"), CUnicodeString(L"/a/c"));
    // Going up from the root stays at the root, whose slash is kept although other trailing
    // slashes are dropped.
    EXPECT_EQ(FileSystem::CanonicalizePath(L"/../.."), CUnicodeString(L"/"));
    const CUnicodeString here(std::filesystem::current_path().c_str(), 0);
    // A relative path is completed with the current folder, so the expected text depends on where
    // the tests run.
    EXPECT_EQ(FileSystem::CanonicalizePath(L"x/../y"), FileSystem::Merge(here, L"y"));
}

TEST(FileSystem, FollowsLinksToFiles)
{
    const CTemporaryFolder folder;
    // Creates a link in the folder and returns its path, so that it can be made and followed in
    // one expression.
    const auto link = [&](const wchar_t* name, const char* target) {
        std::filesystem::create_symlink(target, FileSystem::NativePath(folder / name).Ptr());
        return folder / name;
    };
    // The target is relative to the folder of the link, not to the current one, and need not
    // exist.
    EXPECT_EQ(FileSystem::FollowLinks(link(L"a", "missing")), folder / L"missing");
    EXPECT_EQ(FileSystem::FollowLinks(link(L"b", "a")), folder / L"missing");
    EXPECT_EQ(FileSystem::FollowLinks(link(L"c", "/elsewhere/x")), CUnicodeString(L"/elsewhere/x"));
    EXPECT_EQ(FileSystem::FollowLinks(L"plain"), CUnicodeString(L"plain"));
    // A link to itself has no end, so it must come out as an error rather than loop.
    EXPECT_FILE_ERROR(FileSystem::FollowLinks(link(L"d", "d")), Brv::CFileException::OpenFailed);
}

TEST(FileSystem, TellsPlainNames)
{
    EXPECT_TRUE(FileSystem::IsPlainName(L"12.qlx"));
    EXPECT_TRUE(FileSystem::IsPlainName(L"..."));
    for (const wchar_t* const name : { L"", L".", L"..", L"a/b", L"..\\b", L"/" }) {
        EXPECT_FALSE(FileSystem::IsPlainName(name)) << testing::PrintToString(name);
    }
    // The length of 4 keeps the zero inside the text. Read only up to that zero, the name would be
    // "..", which leads out of the folder.
    EXPECT_FALSE(FileSystem::IsPlainName(CUnicodeString(L"..\0x", 4)));
}

TEST(FileSystem, ListsTheFilesOfAFolder)
{
    const CTemporaryFolder folder;
    // The lone surrogate DCFF stands for the byte FF, which is not valid UTF-8. Such a name has to
    // survive the way from the listing back to the disk.
    for (const wchar_t* const name : { L"2.qlx", L"10.QLX", L"x\xDCFF.qlx", L"a.qlxx", L"qlx" }) {
        WriteBytes(folder / name, "");
    }
    // A folder whose name fits the pattern must not be listed as a file.
    mkdir(FileSystem::NativePath(folder / L"folder.qlx").Ptr(), 0777);

    Brv::CArray<CUnicodeString> names;
    // An entry from before the call shows that the list is replaced, not extended.
    names.Add(L"old");
    FileSystem::GetFilesInDir(folder.Path(), L"*.qlx", names);
    ASSERT_EQ(names.Size(), 3);
    // Names are ordered by characters, not by number: "10" comes before "2" because '1' is less
    // than '2'. The pattern ignores case.
    EXPECT_EQ(names[0], CUnicodeString(L"10.QLX"));
    EXPECT_EQ(names[1], CUnicodeString(L"2.qlx"));
    EXPECT_EQ(names[2], CUnicodeString(L"x\xDCFF.qlx"));
    EXPECT_TRUE(FileSystem::AccessFile(folder / names[2], FileSystem::FileExists));
    EXPECT_FALSE(FileSystem::AccessFile(folder / L"folder.qlx", FileSystem::FileExists));
    EXPECT_EQ(FileSystem::CmpNames(L"\x416.QLX", L"\x436.qlx"), 0);

    FileSystem::GetFilesInDir(folder / L"missing", L"*.qlx", names);
    // A missing folder counts as one without files, whereas a path that names a file is an error.
    EXPECT_TRUE(names.IsEmpty());
    EXPECT_FILE_ERROR(FileSystem::GetFilesInDir(folder / L"qlx", L"*.qlx", names), Brv::CFileException::OpenFailed);
}

TEST(FileSystem, CopiesAndRemovesFiles)
{
    const CTemporaryFolder folder;
    const std::string contents(200000, 'x');
    WriteBytes(folder / L"a", contents);
    WriteBytes(folder / L"b", "longer ago");
    FileSystem::Copy(folder / L"a", folder / L"b");
    EXPECT_EQ(ReadBytes(folder / L"b"), contents);
    // Emptying the target first would destroy the source here, so the copy onto itself is refused
    // and the contents are checked afterwards.
    EXPECT_FILE_ERROR(FileSystem::Copy(folder / L"a", folder / L"a"), Brv::CFileException::SharingViolation);
    EXPECT_EQ(ReadBytes(folder / L"a"), contents);

    FileSystem::RemoveIgnoreErrors(folder / L"a");
    FileSystem::RemoveIgnoreErrors(folder / L"a");
    EXPECT_FALSE(FileSystem::AccessFile(folder / L"a", FileSystem::FileExists));
    EXPECT_FILE_ERROR(FileSystem::Copy(folder / L"a", folder / L"b"), Brv::CFileException::OpenFailed);
    // The missing source has to be noticed before the target is touched.
    EXPECT_EQ(ReadBytes(folder / L"b"), contents);
}

TEST(FileSystem, ReplacesAFileInOneStep)
{
    const Testing::CTemporaryFolder folder;
    Testing::WriteBytes(folder / L"a", "old");
    Testing::WriteBytes(folder / L"new", "new");
    chmod(FileSystem::NativePath(folder / L"a").Ptr(), 0640);
    // Opened before the replacement, this reader keeps the old file: it still reads "old" while
    // the name already leads to "new".
    Brv::CFile reader(folder / L"a", Brv::CFile::ReadExisting);
    FileSystem::Replace(folder / L"new", folder / L"a");
    char bytes[3] = {};
    reader.Read(bytes, 3);
    EXPECT_EQ(std::string(bytes, 3), "old");
    EXPECT_EQ(Testing::ReadBytes(folder / L"a"), "new");
    EXPECT_FALSE(FileSystem::AccessFile(folder / L"new", FileSystem::FileExists));
    struct stat status = {};
    stat(FileSystem::NativePath(folder / L"a").Ptr(), &status);
    // The permissions come from the file that was replaced, not from the one that took its place.
    EXPECT_EQ(status.st_mode & 0777, 0640u);
    EXPECT_FILE_ERROR(FileSystem::Replace(folder / L"new", folder / L"a"), Brv::CFileException::WriteFailed);
}

TEST(FileSystem, KnowsTheFilesOfTheProgramAndItsModules)
{
    const CUnicodeString program = FileSystem::GetEXEFileName();
    EXPECT_EQ(FileSystem::GetName(program), CUnicodeString(L"UnitTests"));
    void* const self = dlopen(nullptr, RTLD_NOW);
    EXPECT_EQ(FileSystem::GetModuleFileNameW(self), program);
    dlclose(self);
    // RTLD_NOLOAD gives a handle only if the library is loaded already. It still counts as a
    // reference, which dlclose returns.
    void* const library = dlopen("libBrevoObj.so", RTLD_NOW | RTLD_NOLOAD);
    ASSERT_NE(library, nullptr);
    const CUnicodeString libraryFile = FileSystem::GetModuleFileNameW(library);
    dlclose(library);
    EXPECT_EQ(FileSystem::GetNameExt(libraryFile), CUnicodeString(L"libBrevoObj.so"));

    EXPECT_EQ(FileSystem::GetResourcesDir(), FileSystem::GetDrivePath(libraryFile));
    FileSystem::SetResourcesDir(L"/data");
    EXPECT_EQ(FileSystem::GetResourcesDir(), CUnicodeString(L"/data"));
    // An empty path brings back the default, the folder of the library.
    FileSystem::SetResourcesDir(CUnicodeString());
    EXPECT_EQ(FileSystem::GetResourcesDir(), FileSystem::GetDrivePath(libraryFile));
}
