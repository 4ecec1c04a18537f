/*
 * Creates two temporary files from the same arguments and checks that they differ in name, keep
 * the extension and prefix, and are really on the disk, empty.
 */
#include "ObjectLibrary/TempFile.h"
#include "Support/Expect.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <sys/stat.h>

using Brv::CUnicodeString;
namespace FileSystem = Brv::FileSystem;

TEST(TempFile, CreatesAFileOfItsOwn)
{
    const CUnicodeString first = Brv::TempFile::New(L"word.qlx", L"tmp");
    const CUnicodeString second = Brv::TempFile::New(L"word.qlx", L"tmp");
    EXPECT_FALSE(first == second);
    EXPECT_EQ(FileSystem::GetExt(first), CUnicodeString(L".qlx"));
    EXPECT_TRUE(FileSystem::GetName(first).CompareSubstrNoCase(0, L"tmp", 1));
    struct stat status = {};
    ASSERT_EQ(stat(FileSystem::NativePath(first).Ptr(), &status), 0);
    // The owner alone may read and write the file.
    EXPECT_EQ(status.st_mode & 0777, 0600u);
    EXPECT_EQ(status.st_size, 0);
    FileSystem::RemoveIgnoreErrors(first);
    FileSystem::RemoveIgnoreErrors(second);
    // A missing folder is reported as an error, not replaced by some other place.
    EXPECT_FILE_ERROR(Brv::TempFile::New(L"missing/word.qlx", L"tmp"), Brv::CFileException::OpenFailed);
}
