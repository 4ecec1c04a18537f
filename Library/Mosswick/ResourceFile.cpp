#include "Mosswick/ResourceFile.h"

#include "Mosswick/SystemCalls.h"
#include "ObjectLibrary/FileSystem.h"
#include "ObjectLibrary/Resources.h"

#include <algorithm>
#include <cstring>

using Brv::CFileException;
using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"ResourceFile";

} // namespace

void CResourceFile::Open(const wchar_t* name, const wchar_t* type, void* newModule)
{
    Require(name != nullptr && type != nullptr, unitName);
    Require(length < 0, unitName);
    if (newModule == nullptr) {
        newModule = Brv::FindResourceW(name, type);
    }
    if (newModule == nullptr) {
        Brv::RaiseSystemError(ERROR_RESOURCE_NAME_NOT_FOUND);
    }
    void* const resource = CheckSystemCall(::FindResourceW(newModule, name, type));
    void* const newLoadedResource = CheckSystemCall(LoadResourceW(newModule, resource));
    data = static_cast<const unsigned char*>(CheckSystemCall(LockResource(newLoadedResource)));
    module = newModule;
    loadedResource = newLoadedResource;
    length = static_cast<int>(SizeofResource(newModule, resource));
    position = 0;
}

Brv::CUnicodeString CResourceFile::GetFileName() const
{
    return Brv::FileSystem::GetModuleFileNameW(module);
}

int CResourceFile::Read(void* buffer, int count)
{
    Require(count >= 0 && (buffer != nullptr || count == 0), unitName);
    if (count == 0) {
        return 0;
    }
    if (position >= length) {
        throw new CFileException(CFileException::EndOfFile, GetFileName());
    }
    count = static_cast<int>(std::min<long long>(count, length - position));
    std::memcpy(buffer, data + position, count);
    position += count;
    return count;
}

void CResourceFile::Write(const void*, int)
{
    Brv::InternalError(unitName);
}

long long CResourceFile::Seek(long long offset, TSeekPosition from)
{
    Require(from == Begin || from == Current || from == End, unitName);
    long long target = 0;
    const bool overflows = from == End ? __builtin_sub_overflow(GetLength(), offset, &target)
                                       : __builtin_add_overflow(from == Current ? position : 0, offset, &target);
    if (overflows || target < 0) {
        throw new CFileException(CFileException::BadSeek, GetFileName());
    }
    position = target;
    return position;
}

void CResourceFile::SetLength(long long newLength)
{
    Require(newLength == length, unitName);
}

void CResourceFile::Abort()
{
    module = nullptr;
    loadedResource = nullptr;
    data = nullptr;
    length = -1;
    position = -1;
}

void CResourceFile::Close()
{
    if (loadedResource != nullptr) {
        FreeResource(loadedResource);
    }
    Abort();
}
