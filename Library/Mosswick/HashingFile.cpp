/*
 * Passes reads and writes on to the file behind it and gives the same bytes to the hash algorithm.
 * The hash follows the order of the calls, not the position: bytes read twice after a Seek count
 * twice.
 */
#include "Mosswick/HashingFile.h"

namespace {

constexpr const wchar_t* unitName = L"HashingFile";

} // namespace

Brv::CUnicodeString CHashingFile::GetFileName() const
{
    return file != nullptr ? file->GetFileName() : L"CHashingFile";
}

int CHashingFile::Read(void* buffer, int size)
{
    Brv::Require(size >= 0 && (buffer != nullptr || size == 0), unitName);
    if (file == nullptr) {
        return 0;
    }
    const int count = file->Read(buffer, size);
    // Only the bytes that were really read count, not the size asked for.
    algorithm->ProcessData(buffer, count);
    return count;
}

void CHashingFile::Write(const void* data, int size)
{
    algorithm->ProcessData(data, size);
    if (file != nullptr) {
        file->Write(data, size);
    }
}

void CHashingFile::Abort()
{
    if (file != nullptr) {
        file->Abort();
    }
}

void CHashingFile::Flush()
{
    if (file != nullptr) {
        file->Flush();
    }
}

void CHashingFile::Close()
{
    if (file != nullptr) {
        file->Close();
    }
}

// Position and length have no meaning without a file, so asking for them then is an error.
Brv::CBaseFile* CHashingFile::existingFile() const
{
    Brv::Require(file != nullptr, unitName);
    return file;
}
