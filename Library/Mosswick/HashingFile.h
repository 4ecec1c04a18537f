// A file that hashes whatever is read or written through it. Without a file behind it, it takes the
// bytes of an archive that nobody keeps.
#pragma once

#include "Mosswick/HashAlgorithm.h"

class CHashingFile : public Brv::CBaseFile {
public:
    // Both stay the caller's; `file` may be null.
    CHashingFile(CHashAlgorithm* algorithm, Brv::CBaseFile* file) : algorithm(algorithm), file(file) {}

    Brv::CUnicodeString GetFileName() const override;
    int Read(void* buffer, int size) override;
    void Write(const void* data, int size) override;
    long long GetPosition() const override { return existingFile()->GetPosition(); }
    long long Seek(long long offset, TSeekPosition from) override { return existingFile()->Seek(offset, from); }
    void SetLength(long long length) override { existingFile()->SetLength(length); }
    long long GetLength() const override { return existingFile()->GetLength(); }
    void Abort() override;
    void Flush() override;
    void Close() override;

private:
    CHashAlgorithm* algorithm;
    Brv::CBaseFile* file;

    Brv::CBaseFile* existingFile() const;
};
