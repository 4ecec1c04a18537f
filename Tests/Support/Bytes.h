// Objects and values turned into bytes and back, as archives store them.
//
//   StoredBytes(array)                     the bytes that `archive << value` writes
//   LoadBytes(bytes, array)                `archive >> value` over those bytes
//   Hex(L"01 00 00 00")                    bytes as they stand in a format's description
#pragma once

#include "BrevoObjects/MemoryFile.h"
#include "ObjectLibrary/Archive.h"

#include <string>
#include <vector>

namespace Testing {

using CBytes = std::vector<unsigned char>;

template<class TStore>
CBytes StoreWith(TStore store)
{
    Brv::CMemoryFile file(1024);
    Brv::CArchive archive(&file, Brv::CArchive::Storing, 4096);
    store(archive);
    archive.Close();
    return CBytes(file.GetBuffer(), file.GetBuffer() + file.GetLength());
}

template<class TLoad>
void LoadWith(const CBytes& bytes, TLoad load)
{
    Brv::CMemoryFile file(1024);
    file.Write(bytes.data(), static_cast<int>(bytes.size()));
    file.Seek(0, Brv::CBaseFile::Begin);
    Brv::CArchive archive(&file, Brv::CArchive::Loading, 4096);
    load(archive);
}

template<class T>
CBytes StoredBytes(const T& value)
{
    return StoreWith([&](Brv::CArchive& archive) { archive << value; });
}

template<class T>
void LoadBytes(const CBytes& bytes, T& value)
{
    LoadWith(bytes, [&](Brv::CArchive& archive) { archive >> value; });
}

inline CBytes Hex(const std::string& text)
{
    CBytes bytes;
    for (std::size_t i = 0; i + 1 < text.size(); i += 3) {
        bytes.push_back(static_cast<unsigned char>(std::stoi(text.substr(i, 2), nullptr, 16)));
    }
    return bytes;
}

} // namespace Testing
