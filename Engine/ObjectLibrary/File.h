// A file on disk.
//
//   CFile file(path, CFile::ReadExisting);
//   CArchive archive(&file, CArchive::Loading, 4096);
//
// Whoever reads keeps writers out and whoever writes keeps everybody out, between processes
// and between two files of one process; nobody waits. Every failure raises the file
// exception, a missing file and a refused lock included; only reading at the end does not:
// it gives fewer bytes than were asked for.
#pragma once

#include "BrevoObjects/Array.h"
#include "ObjectLibrary/BaseFile.h"

namespace Brv {

class CFile : public CBaseFile {
public:
    enum TOpenFlags : unsigned {
        ReadExisting = 0x20,
        // Creates a missing file and keeps the contents of an existing one, which need not be writable.
        ReadOrCreate = 0x3020,
        // The old contents go only when the file is locked.
        WriteEmptied = 0x1011,
        WriteKeepingContents = 0x3011
    };

    CFile() = default;
    CFile(const CUnicodeString& name, unsigned flags) { Open(name, flags); }
    CFile(const CFile&) = delete;
    CFile& operator=(const CFile&) = delete;
    // A failure of closing is reported, not raised.
    ~CFile() override;

    void Open(const CUnicodeString& newName, unsigned flags, int = 2, int = 0, void* = nullptr);
    bool IsOpen() const { return descriptor >= 0; }
    // Takes the lock that opening with these flags would take, in the place of the present one: no
    // other writer comes between. The file is closed when it is refused.
    void ChangeLock(unsigned flags);

    CUnicodeString GetFileName() const override { return name; }
    int Read(void* data, int size) override;
    void Write(const void* data, int size) override;
    long long GetPosition() const override { return position; }
    // Any place from 0 on, behind the end included.
    long long Seek(long long offset, TSeekPosition from) override;
    void SetLength(long long length) override;
    long long GetLength() const override;
    // Closes a file whose contents no longer matter: nothing fails.
    void Abort() override;
    // Returns when the contents are on the disk.
    void Flush() override;
    void Close() override;

    // The lines of a text file; a byte-order mark decides before the code page. CR, LF and
    // CR LF end a line.
    static void ReadText(const CUnicodeString& path, CArray<CUnicodeString>& lines, unsigned codePage);

private:
    CUnicodeString name;
    int descriptor = -1;
    long long position = 0;

    [[noreturn]] void fail(int kind) const;
    void takeLock(const CString& path, unsigned flags);
};

} // namespace Brv
