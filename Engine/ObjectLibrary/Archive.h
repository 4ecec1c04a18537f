// The buffered stream that every persisted object writes itself into and reads itself from.
//
// Integers are raw little-endian bytes. A small value is one signed byte from -127 to 127,
// else the byte 0x80 and an int32. An object record is the registered class name (8-bit
// string, empty for null) and the object's own form in place.
//
// Data that ends early raises the file exception EndOfFile, any other malformed data
// ERR_BAD_ARCHIVE with the archive's name. A stored count is only a claim: CheckCount it
// before any memory is reserved for it.
#pragma once

#include "BrevoObjects/Object.h"
#include "ObjectLibrary/BaseFile.h"
#include "ObjectLibrary/UnicodeString.h"

#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>

namespace Brv {

class CArchive {
public:
    enum TDirection : int {
        Loading = 1,
        Storing = 2
    };

    CArchive(CBaseFile* file, int direction, int bufferSize);
    CArchive(const CArchive&) = delete;
    CArchive& operator=(const CArchive&) = delete;

    virtual CPtr<IObject> ReadObject();
    virtual void WriteObject(const IObject* object);
    // Writes the buffer out; no exception leaves the destructor.
    virtual ~CArchive();

    bool IsLoading() const { return direction == Loading; }
    bool IsStoring() const { return direction == Storing; }
    const CUnicodeString& GetName() const { return name; }

    void Read(void* data, int size);
    void Write(const void* data, int size);
    int ReadSmallValue();
    void WriteSmallValue(int value);
    // A number or an enumeration in that form, by the direction.
    template<class T>
    void SerializeSmallValue(T& value);

    // Stores the current version, or gives the stored one, which is never above it.
    int SerializeVersion(int currentVersion);
    template<class T>
    void Serialize(T& value);

    // Writes the buffer into the file and ends the use of it; does not close the file.
    void Close();

    // The bytes that a loading archive can still give.
    long long GetUnreadLength() const { return bytesRemaining + unreadInFile; }
    // Checks a stored count of elements that take at least one byte each: a negative one is
    // bad data, and so is one whose elements, of `elementSize` bytes in memory, no single block
    // can hold; one that the data cannot hold ends the file early.
    void CheckCount(int count, int elementSize = 1) const;
    // Reads the int32 count of a container and checks it.
    int ReadCount(int elementSize);
    // Counts the objects of this archive as nested in the one that `outer` is at, so that the
    // limit of nested objects holds through archives inside archives.
    void NestIn(const CArchive& outer);

    [[noreturn]] void RaiseBadArchive() const;
    [[noreturn]] void RaiseBadVersion() const;

private:
    CBaseFile* file;
    CUnicodeString name;
    int direction;
    int bufferSize;
    unsigned char* buffer;
    int position = 0;
    int bytesRemaining = 0;
    long long unreadInFile = 0;
    int objectDepth = 0;

    friend CArchive& operator>>(CArchive& archive, CUnicodeString& text);
    friend CArchive& operator>>(CArchive& archive, CString& text);

    // The bytes of a stored text, good until the next read: in the buffer where they lie
    // there whole, else in `storage`.
    std::string_view readText(std::string& storage);
    void readOverBuffer(void* data, int size);
    void writeOverBuffer(const void* data, int size);
    void readFromFile(void* data, int size);
    void flush();
    void checkObjectDepth() const;
};

inline void CArchive::Read(void* data, int size)
{
    Require(file != nullptr, L"BrevoObjects/Inc/Archive", 222);
    Require(size >= 0, L"BrevoObjects/Inc/Archive", 223);
    Require(IsLoading(), L"BrevoObjects/Inc/Archive", 224);
    if (size == 0) {
        return;
    }
    if (size > bytesRemaining) {
        readOverBuffer(data, size);
        return;
    }
    std::memcpy(data, buffer + position, size);
    position += size;
    bytesRemaining -= size;
}

inline void CArchive::Write(const void* data, int size)
{
    Require(file != nullptr, L"BrevoObjects/Inc/Archive", 242);
    Require(size >= 0, L"BrevoObjects/Inc/Archive", 243);
    Require(IsStoring(), L"BrevoObjects/Inc/Archive", 244);
    if (size == 0) {
        return;
    }
    if (static_cast<long long>(position) + size >= bufferSize) {
        writeOverBuffer(data, size);
        return;
    }
    std::memcpy(buffer + position, data, size);
    position += size;
    bytesRemaining = bytesRemaining > size ? bytesRemaining - size : 0;
}

// Types whose archive form is their bytes in memory, so that many can go in one step.
template<class T>
inline constexpr bool IsRawArchived = std::is_arithmetic_v<T> && !std::is_same_v<T, bool>;

template<class T>
    requires IsRawArchived<T>
CArchive& operator<<(CArchive& archive, T value)
{
    archive.Write(&value, sizeof(value));
    return archive;
}

template<class T>
    requires IsRawArchived<T>
CArchive& operator>>(CArchive& archive, T& value)
{
    archive.Read(&value, sizeof(value));
    return archive;
}

// An enumeration goes as an int32. Its reader checks the range.
template<class T>
    requires std::is_enum_v<T>
CArchive& operator<<(CArchive& archive, T value)
{
    return archive << static_cast<int>(value);
}

template<class T>
    requires std::is_enum_v<T>
CArchive& operator>>(CArchive& archive, T& value)
{
    int stored = 0;
    archive >> stored;
    value = static_cast<T>(stored);
    return archive;
}

// One byte, 0 or 1; any other is bad data.
template<class T>
    requires std::is_same_v<T, bool>
CArchive& operator<<(CArchive& archive, T value)
{
    return archive << static_cast<unsigned char>(value);
}
CArchive& operator>>(CArchive& archive, bool& value);

// A type with its own Serialize goes in place, without a class name. Both operators follow the
// archive's direction, as Serialize does: an object may write its form once for both ways.
template<class T>
concept CHasSerialize = std::is_class_v<T> && requires(T& value, CArchive& archive) { value.Serialize(archive); };

template<CHasSerialize T>
CArchive& operator<<(CArchive& archive, const T& value)
{
    const_cast<T&>(value).Serialize(archive);
    return archive;
}

template<CHasSerialize T>
CArchive& operator>>(CArchive& archive, T& value)
{
    value.Serialize(archive);
    return archive;
}

// One object record, null allowed. An object of another class is bad data and leaves null.
template<class T>
CArchive& operator<<(CArchive& archive, const CPtr<T>& object)
{
    archive.WriteObject(object.Ptr());
    return archive;
}

template<class T>
CArchive& operator>>(CArchive& archive, CPtr<T>& object)
{
    const CPtr<IObject> record = archive.ReadObject();
    object = CPtr<T>(dynamic_cast<T*>(record.Ptr()));
    if (record.Ptr() != nullptr && object.Ptr() == nullptr) {
        archive.RaiseBadArchive();
    }
    return archive;
}

template<class T>
void CArchive::Serialize(T& value)
{
    if (IsLoading()) {
        *this >> value;
    } else {
        *this << value;
    }
}

template<class T>
void CArchive::SerializeSmallValue(T& value)
{
    if (IsLoading()) {
        value = static_cast<T>(ReadSmallValue());
    } else {
        WriteSmallValue(static_cast<int>(value));
    }
}

} // namespace Brv
