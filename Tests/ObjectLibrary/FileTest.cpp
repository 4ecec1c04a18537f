/*
 * Checks the file class: position and length, the opening modes, locking against other users of a
 * file, and the reading of text by lines. The locking tests open a path a second time while a
 * first object lives, in one process or in forked children. Children end with _exit, so that they
 * neither run the remaining tests nor destroy their copies of the parent's objects. Errors arrive
 * as pointers to exceptions, whose kind tells a busy file from one that cannot be opened.
 */
#include "ObjectLibrary/File.h"
#include "Support/Expect.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <string>

using Brv::CFile;
using Brv::CFileException;
using Brv::CUnicodeString;
using Testing::CTemporaryFolder;
using Testing::ReadBytes;
using Testing::WriteBytes;

TEST(File, ReadsWhatWasWritten)
{
    const CTemporaryFolder folder;
    const CUnicodeString path = folder / L"\x416\xDCFF.dat";
    CFile file(path, CFile::WriteKeepingContents);
    file.Write("0123456789", 10);
    // Four back from the end of 10 is position 6, so "abc" makes the contents "012345abc9" and
    // leaves the position at 9.
    file.Seek(-4, CFile::End);
    file.Write("abc", 3);
    file.SetLength(8);
    // The cut to 8 bytes leaves the old position 9 beyond the end, and it has to come back to 8.
    EXPECT_EQ(file.GetPosition(), 8);
    // Writing at 10, two past the end, fills the gap with zeros: 8 bytes, 2 zeros and "z" make 11.
    file.Seek(2, CFile::Current);
    file.Write("z", 1);
    file.Flush();
    file.Close();
    EXPECT_EQ(ReadBytes(path), std::string("012345ab\0\0z", 11));

    file.Open(path, CFile::ReadExisting);
    char buffer[20];
    EXPECT_EQ(file.Seek(6, CFile::Begin), 6);
    // A read that meets the end returns what is left, here 11 - 6 = 5 bytes, and the next one
    // returns 0 without an error.
    EXPECT_EQ(file.Read(buffer, 20), 5);
    EXPECT_TRUE(file.IsEndOfFile());
    EXPECT_EQ(file.Read(buffer, 20), 0);
    EXPECT_FILE_ERROR(file.Seek(-1, CFile::Begin), CFileException::BadSeek);
    // A refused seek leaves the position where it was.
    EXPECT_EQ(file.GetPosition(), 11);
    EXPECT_FILE_ERROR(file.Write("x", 1), CFileException::WriteFailed);
    file.Abort();
    // Abort may be repeated, and afterwards the object reports failed reads instead of using a
    // closed file.
    file.Abort();
    EXPECT_FILE_ERROR(file.Read(buffer, 1), CFileException::ReadFailed);
}

TEST(File, OpensAsItsFlagsSay)
{
    const CTemporaryFolder folder;
    const CUnicodeString path = folder / L"file";
    EXPECT_FILE_ERROR(CFile(path, CFile::ReadExisting), CFileException::OpenFailed);
    EXPECT_FILE_ERROR(CFile(folder.Path(), CFile::ReadExisting), CFileException::OpenFailed);
    // The temporary object is closed at the end of the statement, so the next opening meets no
    // lock.
    EXPECT_EQ(CFile(path, CFile::ReadOrCreate).GetLength(), 0);
    WriteBytes(path, "kept");
    EXPECT_EQ(CFile(path, CFile::WriteKeepingContents).GetLength(), 4);
    chmod(Brv::FileSystem::NativePath(path).Ptr(), 0444);
    // ReadOrCreate must not ask for the right to write when the file exists, or this read-only
    // file would be refused.
    EXPECT_EQ(CFile(path, CFile::ReadOrCreate).GetLength(), 4);
    chmod(Brv::FileSystem::NativePath(path).Ptr(), 0644);
    EXPECT_EQ(CFile(path, CFile::WriteEmptied).GetLength(), 0);

    // A zero inside must not lead to the file named before it.
    WriteBytes(path, "kept");
    EXPECT_FILE_ERROR(CFile(path + L'\0' + L'x', CFile::WriteEmptied), CFileException::OpenFailed);
    EXPECT_EQ(ReadBytes(path), "kept");
}

TEST(File, KeepsOthersOutWithinAProcess)
{
    const CTemporaryFolder folder;
    const CUnicodeString path = folder / L"file";
    WriteBytes(path, "kept");
    {
        const CFile reader(path, CFile::ReadExisting);
        EXPECT_EQ(CFile(path, CFile::ReadOrCreate).GetLength(), 4);
        // Readers share a file, but a writer is refused. The lock has to come before the emptying,
        // which the length of 4 checked below confirms.
        EXPECT_FILE_ERROR(CFile(path, CFile::WriteEmptied), CFileException::SharingViolation);
    }
    const CFile writer(path, CFile::WriteKeepingContents);
    EXPECT_FILE_ERROR(CFile(path, CFile::ReadExisting), CFileException::SharingViolation);
    EXPECT_EQ(writer.GetLength(), 4) << "a refused writer emptied the file";
}

TEST(File, KeepsOthersOutBetweenProcesses)
{
    const CTemporaryFolder folder;
    const CUnicodeString path = folder / L"file";
    const CFile writer(path, CFile::WriteEmptied);
    const pid_t child = fork();
    if (child == 0) {
        try {
            CFile reader(path, CFile::ReadExisting);
        } catch (CFileException* exception) {
            // The kind of the error travels to the parent as the exit status, while 0 means that
            // the file was opened in spite of the writer.
            _exit(exception->Kind());
        }
        _exit(0);
    }
    int status = 0;
    ASSERT_EQ(waitpid(child, &status, 0), child);
    EXPECT_EQ(WEXITSTATUS(status), CFileException::SharingViolation);
}

// Whoever locks a file holds the one that its name leads to, even while others replace it.
TEST(File, NeverLocksAReplacedFile)
{
    const CTemporaryFolder folder;
    const CUnicodeString path = folder / L"counter";
    WriteBytes(path, "0");
    constexpr int processes = 4;
    constexpr int increments = 200;
    for (int i = 0; i < processes; i++) {
        // The parent goes on to the next fork, and the child counts and leaves by _exit without
        // forking further.
        if (fork() != 0) {
            continue;
        }
        for (int done = 0; done < increments;) {
            try {
                // Opening the file and locking it are two steps, between which another process can
                // replace it. A lock on the replaced file would let two processes count at once,
                // and the sum would fall short of 800.
                const CFile lock(path, CFile::WriteKeepingContents);
                // A plain stream reads the counter, because a second CFile would be refused by the
                // lock held here.
                std::ifstream counter(Brv::FileSystem::NativePath(path).Ptr());
                int count = 0;
                counter >> count;
                // No other can hold the lock, so that the name of the new file is free.
                WriteBytes(folder / L"new", std::to_string(count + 1));
                Brv::FileSystem::Replace(folder / L"new", path);
                // Counted only after the replacement, so an attempt that met a busy file is
                // repeated.
                done++;
            } catch (CFileException* exception) {
                exception->Delete();
            }
        }
        _exit(0);
    }
    while (wait(nullptr) > 0) {
    }
    EXPECT_EQ(ReadBytes(path), std::to_string(processes * increments));
}

TEST(File, ReadsTheLinesOfATextInItsEncoding)
{
    // Bytes is a std::string built with a length where it has zeros inside, as UTF-16 text does.
    struct CCase {
        std::string Bytes;
        unsigned CodePage;
        std::vector<const wchar_t*> Lines;
    };
    const CCase cases[] = {
        { "", 0, {} },
        { "a\r\nb\rc\n\nd", 0, { L"a", L"b", L"c", L"", L"d" } },
        { "\xCF\xF0\n", 1251, { L"\x41F\x440" } },
        { "\xFFx", 0, { L"\xDCFFx" } },
        { "\xEF\xBB\xBF\xD0\x9F", 1251, { L"\x41F" } },
        { std::string("\xFF\xFE\x1F\x04\r\0\n\0\x3D\xD8\0\xDE", 12), 1251, { L"\x41F", L"\x1F600" } },
        { std::string("\xFE\xFF\x04\x1F\0\n", 6), 0, { L"\x41F" } },
    };
    const CTemporaryFolder folder;
    const CUnicodeString path = folder / L"text";
    Brv::CArray<CUnicodeString> lines;
    // A mark at the start of the text outranks the code page: EF BB BF turns D0 9F into the single
    // letter 41F despite 1251. In the little-endian case D83D and DE00 join to the one character
    // 1F600. A line break at the end adds no empty line.
    for (const CCase& testCase : cases) {
        WriteBytes(path, testCase.Bytes);
        CFile::ReadText(path, lines, testCase.CodePage);
        // The list is reused from case to case, so leftovers of the previous text would show in
        // its size.
        ASSERT_EQ(lines.Size(), static_cast<int>(testCase.Lines.size())) << testCase.Bytes;
        for (int i = 0; i < lines.Size(); i++) {
            EXPECT_EQ(lines[i], CUnicodeString(testCase.Lines[i])) << testCase.Bytes;
        }
    }
    EXPECT_FILE_ERROR(CFile::ReadText(folder / L"missing", lines, 0), CFileException::OpenFailed);
}
