// A file in one growable block of memory: nested archives run over it, so that an object
// can be turned into bytes and back.
//
//   buffer [0, length) file | [length, bufferSize) spare     growStep 0: adopted, cannot grow
#pragma once

#include "BrevoObjects/MemoryManagers.h"
#include "ObjectLibrary/BaseFile.h"
#include "ObjectLibrary/Errors.h"

#include <algorithm>
#include <climits>
#include <cstring>
#include <utility>

namespace Brv {

template<class TMemoryManager>
class CMemoryFileEx : public CBaseFile {
public:
    explicit CMemoryFileEx(int growStep) : growStep(growStep) {}
    ~CMemoryFileEx() override
    {
        if (isOpen) {
            reset();
        }
    }
    CMemoryFileEx(const CMemoryFileEx&) = delete;
    CMemoryFileEx& operator=(const CMemoryFileEx&) = delete;

    CUnicodeString GetFileName() const override { return MSG_MEMORY_FILE.UnicodeStr(); }
    int Read(void* data, int size) override;
    void Write(const void* data, int size) override;
    long long GetPosition() const override { return position; }
    long long Seek(long long offset, TSeekPosition from) override;
    void SetLength(long long newLength) override;
    long long GetLength() const override { return length; }
    void Abort() override { Close(); }
    void Flush() override {}
    void Close() override { reset(); }

    virtual void FreeBuffer(unsigned char* block) { TMemoryManager::Free(block); }
    virtual unsigned char* GrowBuffer(unsigned char* block, int size, int newSize);

    // Takes the block over as the file's storage; the caller then sets the length.
    void Attach(unsigned char* block, int size);
    // Gives the storage to the caller and leaves the file empty.
    unsigned char* Detach();
    unsigned char* GetBuffer() const { return buffer; }

private:
    unsigned char* buffer = nullptr;
    int bufferSize = 0;
    int length = 0;
    int growStep;
    int position = 0;
    bool isOpen = true;

    static constexpr const wchar_t* unitName = L"BrevoObjects/Inc/MemoryFile";

    void growTo(long long end);
    void reset();
};

template<class TMemoryManager>
int CMemoryFileEx<TMemoryManager>::Read(void* data, int size)
{
    if (size == 0) {
        return 0;
    }
    Require(data != nullptr, unitName, 155);
    Require(size > 0, unitName, 156);
    const int count = std::min(length - position, size);
    if (count < 1) {
        return 0;
    }
    std::memcpy(data, buffer + position, count);
    position += count;
    return count;
}

template<class TMemoryManager>
void CMemoryFileEx<TMemoryManager>::Write(const void* data, int size)
{
    if (size == 0) {
        return;
    }
    Require(data != nullptr, unitName, 174);
    Require(size > 0, unitName, 175);
    const long long end = static_cast<long long>(position) + size;
    growTo(end);
    if (position > length) {
        std::memset(buffer + length, 0, position - length);
    }
    std::memcpy(buffer + position, data, size);
    position = static_cast<int>(end);
    length = std::max(length, position);
}

template<class TMemoryManager>
long long CMemoryFileEx<TMemoryManager>::Seek(long long offset, TSeekPosition from)
{
    Require(from == Begin || from == Current || from == End, unitName, 220);
    const long long base = from == Begin ? 0 : from == Current ? position : GetLength();
    long long target = 0;
    if (__builtin_add_overflow(base, offset, &target) || target < 0 || target > INT_MAX) {
        position = 0;
        throw new CFileException(CFileException::BadSeek, GetFileName());
    }
    position = static_cast<int>(target);
    return position;
}

template<class TMemoryManager>
void CMemoryFileEx<TMemoryManager>::SetLength(long long newLength)
{
    Require(newLength >= 0 && newLength <= INT_MAX, unitName, 235);
    growTo(newLength);
    position = std::min(position, static_cast<int>(newLength));
    length = static_cast<int>(newLength);
}

template<class TMemoryManager>
unsigned char* CMemoryFileEx<TMemoryManager>::GrowBuffer(unsigned char* block, int size, int newSize)
{
    Require(newSize > size, unitName, 272);
    auto* const newBlock = static_cast<unsigned char*>(TMemoryManager::Alloc(newSize));
    if (size > 0) {
        std::memcpy(newBlock, block, size);
    }
    // Bytes that nobody writes can still reach a stored file: they must not be old memory.
    std::memset(newBlock + size, 0, newSize - size);
    if (block != nullptr) {
        FreeBuffer(block);
    }
    return newBlock;
}

template<class TMemoryManager>
void CMemoryFileEx<TMemoryManager>::Attach(unsigned char* block, int size)
{
    Require(block != nullptr, unitName, 103);
    Require(size > 0, unitName, 104);
    reset();
    buffer = block;
    bufferSize = size;
    growStep = 0;
    isOpen = true;
}

template<class TMemoryManager>
unsigned char* CMemoryFileEx<TMemoryManager>::Detach()
{
    bufferSize = 0;
    length = 0;
    position = 0;
    return std::exchange(buffer, nullptr);
}

template<class TMemoryManager>
void CMemoryFileEx<TMemoryManager>::growTo(long long end)
{
    if (end <= bufferSize) {
        return;
    }
    if (end > INT_MAX) {
        throw new CFileException(CFileException::BadSeek, GetFileName());
    }
    Require(growStep >= 1, unitName, 287);
    const long long rounded = (end + growStep - 1) / growStep * growStep;
    const long long newSize = std::min<long long>(INT_MAX, std::max(bufferSize + bufferSize / 2LL, rounded));
    unsigned char* const grown = GrowBuffer(buffer, bufferSize, static_cast<int>(newSize));
    Require(grown != nullptr, unitName, 291);
    buffer = grown;
    bufferSize = static_cast<int>(newSize);
    isOpen = true;
}

template<class TMemoryManager>
void CMemoryFileEx<TMemoryManager>::reset()
{
    if (buffer != nullptr) {
        FreeBuffer(buffer);
    }
    buffer = nullptr;
    bufferSize = 0;
    length = 0;
    position = 0;
    isOpen = false;
}

class CMemoryFile : public CMemoryFileEx<CurrentMemoryManager> {
public:
    explicit CMemoryFile(int growStep) : CMemoryFileEx(growStep) {}

    using CMemoryFileEx::FreeBuffer;
    // Gives the storage back; the file is empty and can be written again.
    void FreeBuffer() { Close(); }
};

} // namespace Brv
