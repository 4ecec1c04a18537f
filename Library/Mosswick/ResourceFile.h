// A resource of a loaded module as a file that can only be read. Unlike other files it raises the
// end of the file when nothing is left to read.
#pragma once

#include "ObjectLibrary/BaseFile.h"

class CResourceFile : public Brv::CBaseFile {
public:
    CResourceFile() = default;
    CResourceFile(const wchar_t* name, const wchar_t* type, void* module) { Open(name, type, module); }
    CResourceFile(const CResourceFile&) = delete;
    CResourceFile& operator=(const CResourceFile&) = delete;
    ~CResourceFile() override { CResourceFile::Close(); }

    // Without a module, the first one that holds such a resource.
    void Open(const wchar_t* name, const wchar_t* type, void* newModule);

    // The module's path.
    Brv::CUnicodeString GetFileName() const override;
    int Read(void* buffer, int count) override;
    void Write(const void* data, int size) override;
    long long GetPosition() const override { return position; }
    // From the end, a positive offset leads backwards into the resource. A place behind the end is
    // accepted.
    long long Seek(long long offset, TSeekPosition from) override;
    void SetLength(long long newLength) override;
    long long GetLength() const override { return length; }
    void Abort() override;
    void Flush() override {}
    void Close() override;

private:
    void* module = nullptr;
    void* loadedResource = nullptr;
    const unsigned char* data = nullptr;
    // Both are -1 while no resource is open.
    int length = -1;
    long long position = -1;
};
