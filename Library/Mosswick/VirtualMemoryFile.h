// A scratch file in memory that may be larger than what the process can see of it at a time.
//
//   ranges     | range | range   |   range        |     reserved one after another, growing
//   windows        [w]     [w][w]         [w]           at most 8 of them mapped, of one size each
//   contents   [0, length) of [0, reservedSize)
//
// Unlike other files it grows when someone seeks behind its end.
#pragma once

#include "BrevoObjects/Array.h"
#include "BrevoObjects/List.h"
#include "ObjectLibrary/BaseFile.h"

class CVirtualMemoryFile : public Brv::CBaseFile {
public:
    CVirtualMemoryFile();
    CVirtualMemoryFile(const CVirtualMemoryFile&) = delete;
    CVirtualMemoryFile& operator=(const CVirtualMemoryFile&) = delete;
    ~CVirtualMemoryFile() override { CVirtualMemoryFile::Close(); }

    Brv::CUnicodeString GetFileName() const override { return L"CVirtualMemoryFile"; }
    int Read(void* buffer, int count) override;
    void Write(const void* buffer, int count) override;
    long long GetPosition() const override { return position; }
    long long Seek(long long offset, TSeekPosition from) override;
    // A file that shrinks keeps its memory, and its old bytes show when it grows again.
    void SetLength(long long newLength) override;
    long long GetLength() const override { return length; }
    void Abort() override { Close(); }
    void Flush() override {}
    // Gives all memory back; the file is empty and can be written again.
    void Close() override;

private:
    struct CRegion {
        long long start;
        long long size;
        void* mapping;
    };

    class CWindow : public Brv::CListNode<CWindow, Brv::CList<CWindow>> {
    public:
        CWindow(long long offset, const CRegion& region, int size);
        ~CWindow() override;

        const long long offset;
        unsigned char* const address;
    };

    const int windowSize;
    Brv::CArray<CRegion> ranges;
    // The last used one first.
    Brv::CList<CWindow> windows;
    long long length = 0;
    long long reservedSize = 0;
    long long position = 0;

    void allocateNewRange(long long minimumSize);
    unsigned char* getWindowDataPtr(long long windowOffset);
    // Calls action(address, count) for each piece of the next `count` bytes that lies in one window,
    // and moves the position behind it.
    template<class TAction>
    void forEachPiece(long long count, TAction action);
};
