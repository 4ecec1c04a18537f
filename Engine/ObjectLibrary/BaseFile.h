// The abstract file: what archives read from and write to.
#pragma once

#include "ObjectLibrary/UnicodeString.h"

namespace Brv {

class CBaseFile {
public:
    enum TSeekPosition : int {
        Begin = 0,
        Current = 1,
        End = 2
    };

    virtual ~CBaseFile() = default;
    virtual CUnicodeString GetFileName() const = 0;
    // Gives the bytes read, fewer than `size` only at the end of the file.
    virtual int Read(void* data, int size) = 0;
    virtual void Write(const void* data, int size) = 0;
    virtual long long GetPosition() const = 0;
    virtual long long Seek(long long offset, TSeekPosition from) = 0;
    virtual void SetLength(long long length) = 0;
    virtual long long GetLength() const = 0;
    virtual void Abort() = 0;
    virtual void Flush() = 0;
    virtual void Close() = 0;
    virtual bool IsEndOfFile() const { return GetPosition() == GetLength(); }
};

} // namespace Brv
