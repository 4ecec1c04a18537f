// Archives over memory: an object turned into bytes and back, as nested values and undo
// snapshots need it.
//
//   const CArray<unsigned char> bytes = StoreInMemory([&](CArchive& archive) { object->Serialize(archive); });
//   LoadFromMemory(bytes, [&](CArchive& archive) { object->Serialize(archive); });
#pragma once

#include "BrevoObjects/Array.h"
#include "BrevoObjects/MemoryFile.h"
#include "ObjectLibrary/Archive.h"

#include <algorithm>

namespace Brv {

// A file over bytes that stay the caller's; it can be read but not grow.
class CBorrowedMemoryFile : public CMemoryFile {
public:
    CBorrowedMemoryFile(const unsigned char* bytes, int size) : CMemoryFile(0)
    {
        if (size > 0) {
            Attach(const_cast<unsigned char*>(bytes), size);
            SetLength(size);
        }
    }
    ~CBorrowedMemoryFile() override { Detach(); }
};

inline constexpr int MemoryArchiveBufferSize = 4096;

// The bytes that `store` writes into the archive it is given.
template<class TStore>
CArray<unsigned char> StoreInMemory(TStore store)
{
    CMemoryFile file(1024);
    CArchive archive(&file, CArchive::Storing, MemoryArchiveBufferSize);
    store(archive);
    archive.Close();
    CArray<unsigned char> bytes;
    bytes.SetSize(static_cast<int>(file.GetLength()));
    std::copy_n(file.GetBuffer(), bytes.Size(), bytes.Ptr());
    return bytes;
}

template<class TLoad>
void LoadFromMemory(const CArray<unsigned char>& bytes, TLoad load)
{
    CBorrowedMemoryFile file(bytes.Ptr(), bytes.Size());
    CArchive archive(&file, CArchive::Loading, MemoryArchiveBufferSize);
    load(archive);
}

} // namespace Brv
