// A folder of its own for each test that touches the disk; it goes with the scope.
//
//   const Testing::CTemporaryFolder folder;
//   Testing::WriteBytes(folder / L"a.txt", "text");
#pragma once

#include "ObjectLibrary/File.h"
#include "ObjectLibrary/FileSystem.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <string>

namespace Testing {

class CTemporaryFolder {
public:
    CTemporaryFolder()
    {
        std::string path = (std::filesystem::temp_directory_path() / "unit-XXXXXX").string();
        // mkdtemp replaces the six X in place, so it needs a writable buffer, and path has the
        // real name only after the call. An ASSERT can't stand here, since it returns from the
        // function in a way that a constructor doesn't allow.
        EXPECT_NE(mkdtemp(path.data()), nullptr);
        folder = Brv::CUnicodeString(path.c_str(), 0);
    }
    ~CTemporaryFolder()
    {
        // The overload with an error code keeps a failed removal from throwing out of the
        // destructor.
        std::error_code ignored;
        std::filesystem::remove_all(Brv::FileSystem::NativePath(folder).Ptr(), ignored);
    }
    // A copy would remove the folder while the other object still uses it.
    CTemporaryFolder(const CTemporaryFolder&) = delete;
    CTemporaryFolder& operator=(const CTemporaryFolder&) = delete;

    const Brv::CUnicodeString& Path() const { return folder; }
    Brv::CUnicodeString operator/(const Brv::CUnicodeString& name) const { return Brv::FileSystem::Merge(folder, name); }

private:
    Brv::CUnicodeString folder;
};

inline void WriteBytes(const Brv::CUnicodeString& path, const std::string& bytes)
{
    Brv::CFile file(path, Brv::CFile::WriteEmptied);
    file.Write(bytes.data(), static_cast<int>(bytes.size()));
    file.Close();
}

inline std::string ReadBytes(const Brv::CUnicodeString& path)
{
    Brv::CFile file(path, Brv::CFile::ReadExisting);
    // The buffer gets the length of the file before the read, and a read of any other length fails
    // the test.
    std::string bytes(file.GetLength(), '\0');
    EXPECT_EQ(file.Read(bytes.data(), static_cast<int>(bytes.size())), static_cast<int>(bytes.size()));
    return bytes;
}

} // namespace Testing
