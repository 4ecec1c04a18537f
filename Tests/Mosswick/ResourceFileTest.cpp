/*
 * Reads a small resource of the test's own module through the interface of a file. The four digits
 * tell by their values which position was read. The tests follow the position through reading and
 * seeking, past the end and after errors, and then close the file and open it again.
 */
#include "Mosswick/ResourceFile.h"

#include "BrevoObjects/ModuleInfo.h"
#include "ObjectLibrary/LastError.h"
#include "ObjectLibrary/Resources.h"
#include "Support/Expect.h"

#include <string>

using Brv::CBaseFile;

namespace {

constexpr const wchar_t* resourceType = L"ResourceFileTest";

void addResource()
{
    // The tests share one resource, and the static variable makes sure that it is added once,
    // however many of them run.
    static const bool isAdded = [] {
        Brv::AddResource(Brv::GetCurrentModuleHandle(), L"Digits", resourceType, "0123", 4);
        return true;
    }();
    (void)isAdded;
}

std::string read(CBaseFile& file, int count)
{
    std::string bytes(count, '\0');
    // Cuts the text to the number of bytes that were really read.
    bytes.resize(file.Read(bytes.data(), count));
    return bytes;
}

TEST(ResourceFileTest, ResourceIsReadUpToItsEnd)
{
    addResource();
    CResourceFile file(L"Digits", resourceType, nullptr);
    EXPECT_EQ(file.GetLength(), 4);
    EXPECT_EQ(file.GetFileName(), Brv::FileSystem::GetCurrentModuleFileName());
    EXPECT_EQ(read(file, 1), "0");
    EXPECT_EQ(read(file, 10), "123");
    EXPECT_FILE_ERROR(read(file, 1), Brv::CFileException::EndOfFile);
    // At the end only a request for no bytes succeeds.
    EXPECT_EQ(read(file, 0), "");
}

TEST(ResourceFileTest, PositionsAreCountedFromBothEnds)
{
    addResource();
    CResourceFile file(L"Digits", resourceType, Brv::GetCurrentModuleHandle());
    // Offsets from the end count backwards: 4 - 1 = 3, and -1 leads to 5, behind the end. That is
    // allowed, and only reading there fails.
    EXPECT_EQ(file.Seek(1, CBaseFile::End), 3);
    EXPECT_EQ(read(file, 4), "3");
    EXPECT_EQ(file.Seek(-3, CBaseFile::Current), 1);
    EXPECT_EQ(file.Seek(-1, CBaseFile::End), 5);
    EXPECT_FILE_ERROR(read(file, 1), Brv::CFileException::EndOfFile);
    EXPECT_FILE_ERROR(file.Seek(-1, CBaseFile::Begin), Brv::CFileException::BadSeek);
    // Added to the position 5, this offset would overflow. Failed seeks leave the position as it
    // was.
    EXPECT_FILE_ERROR(file.Seek(0x7FFFFFFFFFFFFFFF, CBaseFile::Current), Brv::CFileException::BadSeek);
    EXPECT_EQ(file.GetPosition(), 5);
}

TEST(ResourceFileTest, ClosedFileCanBeOpenedAgain)
{
    addResource();
    CResourceFile file(L"Digits", resourceType, nullptr);
    EXPECT_INTERNAL_ERROR_IN(file.Open(L"Digits", resourceType, nullptr), L"ResourceFile");
    file.Close();
    EXPECT_EQ(file.GetLength(), -1);
    Testing::ExpectException<Brv::CLastErrorException>("a missing resource", [&] { file.Open(L"None", resourceType, nullptr); },
        [](const Brv::CLastErrorException& error) { EXPECT_EQ(error.Code(), ERROR_RESOURCE_NAME_NOT_FOUND); });
    // The failed attempt before must leave the file closed, or this call would be an error.
    file.Open(L"Digits", resourceType, nullptr);
    EXPECT_EQ(read(file, 4), "0123");
}

} // namespace
