/*
 * Feeds objects and files to ProcessData, which the derived hash supplies. Nothing here calls
 * Reset, so several calls in a row hash their data as one sequence.
 */
#include "Mosswick/HashAlgorithm.h"

#include "Mosswick/HashingFile.h"
#include "ObjectLibrary/File.h"

#include <memory>

using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"HashAlgorithm";

} // namespace

void CHashAlgorithm::ProcessObject(const Brv::IObject* object)
{
    Require(object != nullptr, unitName);
    // No file stands behind it: the stored bytes go into the hash and nowhere else.
    CHashingFile file(this, nullptr);
    Brv::CArchive archive(&file, Brv::CArchive::Storing, 4096);
    const_cast<Brv::IObject*>(object)->Serialize(archive);
    archive.Close();
}

void CHashAlgorithm::ProcessFile(Brv::CBaseFile* file)
{
    Require(file != nullptr, unitName);
    constexpr int blockSize = 65536;
    const auto block = std::make_unique_for_overwrite<unsigned char[]>(blockSize);
    // Not every file can be read at its end.
    int size = blockSize;
    // A short block ends the loop. A file of 65536 bytes fills one block, and then the position
    // check prevents another read.
    while (size == blockSize && file->GetPosition() < file->GetLength()) {
        size = file->Read(block.get(), blockSize);
        ProcessData(block.get(), size);
    }
}

void CHashAlgorithm::ProcessFile(const Brv::CUnicodeString& fileName)
{
    Brv::CFile file(fileName, Brv::CFile::ReadExisting);
    ProcessFile(&file);
}
