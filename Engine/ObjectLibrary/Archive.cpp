/*
 * Moves bytes between callers and a file through one buffer, and builds small values, texts and
 * object records on top of that. When loading, position and bytesRemaining describe the unread
 * part of the buffer and unreadInFile what the file still owes; their sum is the limit that stored
 * sizes are checked against. When storing, position is the number of bytes waiting to be flushed.
 * ReadObject and WriteObject call the object's Serialize, which may come back for nested objects,
 * so both count the depth.
 */
#include "ObjectLibrary/Archive.h"

#include "BrevoObjects/MemoryManagers.h"
#include "ObjectLibrary/ClassRegistry.h"
#include "ObjectLibrary/String.h"

#include <algorithm>
#include <climits>
#include <numeric>
#include <string>
#include <string_view>
#include <utility>

namespace Brv {

namespace {

constexpr signed char longValueMark = -128;
// Nested records are read by recursion, so without a limit damaged data could nest until the stack
// runs out.
constexpr int maximumObjectDepth = 100;

// Counts a nested object record in and out, also when its reading fails.
class CDepthScope {
public:
    explicit CDepthScope(int& depth) : depth(depth) { depth++; }
    ~CDepthScope() { depth--; }
    CDepthScope(const CDepthScope&) = delete;
    CDepthScope& operator=(const CDepthScope&) = delete;

private:
    int& depth;
};

// The form has no room for larger numbers: a damaged character must not spoil the whole file.
unsigned storedCharacter(wchar_t character)
{
    // Four bytes of this encoding carry 21 bits, so 0x1FFFFF is the largest number that can be
    // stored.
    constexpr unsigned limit = 0x200000;
    constexpr unsigned replacement = 0xFFFD;
    const auto code = static_cast<unsigned>(character);
    return code < limit ? code : replacement;
}

int encodedSize(unsigned character)
{
    return 1 + (character >= 0x80) + (character >= 0x800) + (character >= 0x10000);
}

// Fills the continuation bytes from the last to the first, six bits each, and leaves the top bits
// for the lead. For 0x20AC the size is 3: the bytes 0xAC and 0x82 are set, 2 remains, and the lead
// becomes 0xE2.
unsigned char* encodeCharacter(unsigned character, unsigned char* place)
{
    if (character < 0x80) {
        *place = static_cast<unsigned char>(character);
        return place + 1;
    }
    const int size = encodedSize(character);
    for (int i = size - 1; i > 0; i--) {
        place[i] = static_cast<unsigned char>(0x80 | (character & 0x3F));
        character >>= 6;
    }
    // The shift yields the length mark in its low eight bits: 0xC0 for two bytes, 0xE0 for three,
    // 0xF0 for four. The cast drops the bits above.
    place[0] = static_cast<unsigned char>((0xF00 >> size) | character);
    return place + size;
}

// Reads one character and moves `place` behind it; false for malformed bytes.
bool decodeCharacter(const unsigned char*& place, const unsigned char* end, wchar_t& character)
{
    const unsigned lead = *place++;
    if (lead < 0x80) {
        character = static_cast<wchar_t>(lead);
        return true;
    }
    // Size 0 marks a byte that cannot begin a character: a stray continuation or anything from
    // 0xF8 up.
    const int size = lead < 0xC0 ? 0 : lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : lead < 0xF8 ? 4 : 0;
    if (size == 0 || end - place < size - 1) {
        return false;
    }
    unsigned value = lead & (0x7Fu >> size);
    for (int i = 1; i < size; i++, place++) {
        if ((*place & 0xC0) != 0x80) {
            return false;
        }
        value = (value << 6) | (*place & 0x3Fu);
    }
    character = static_cast<wchar_t>(value);
    // Refuses a character written longer than needed: 0xC0 0x80 decodes to 0, which takes one byte
    // and not two.
    return encodedSize(value) == size;
}

// Each character has one byte that is no continuation.
int countCharacters(std::string_view bytes)
{
    return static_cast<int>(std::count_if(bytes.begin(), bytes.end(), [](char byte) { return (byte & 0xC0) != 0x80; }));
}

} // namespace

// The allocation uses the member this->bufferSize, which is raised to at least 1, and not the raw
// parameter. This relies on bufferSize being declared before buffer.
CArchive::CArchive(CBaseFile* file, int direction, int bufferSize) :
    file(file),
    name(file != nullptr ? file->GetFileName() : CUnicodeString()),
    direction(direction),
    bufferSize(std::max(bufferSize, 1)),
    buffer(static_cast<unsigned char*>(CurrentMemoryManager::Alloc(this->bufferSize)))
{
    if (file != nullptr && IsLoading()) {
        // Counts from the file's current position, so an archive may begin in the middle of a
        // file.
        unreadInFile = std::max(0LL, file->GetLength() - file->GetPosition());
    }
}

CArchive::~CArchive()
{
    WarnOnError([this] { Close(); });
    CurrentMemoryManager::Free(buffer);
}

void CArchive::Close()
{
    if (file != nullptr && IsStoring()) {
        flush();
    }
    // Without a file, later calls of Read and Write fail their Require, and the Close in the
    // destructor has nothing left to write.
    file = nullptr;
    bytesRemaining = 0;
    unreadInFile = 0;
}

void CArchive::flush()
{
    // The position goes first: a failed write is not tried again by the destructor.
    const int size = position;
    position = 0;
    if (size > 0) {
        file->Write(buffer, size);
    }
}

void CArchive::writeOverBuffer(const void* data, int size)
{
    // The waiting bytes must reach the file before the new ones, or the order would change. With a
    // buffer of 8 and 6 bytes waiting, writing 4 sends out the 6 and leaves the 4 at the start of
    // the buffer.
    flush();
    if (size >= bufferSize) {
        file->Write(data, size);
        return;
    }
    std::memcpy(buffer, data, size);
    position = size;
}

void CArchive::readFromFile(void* data, int size)
{
    if (file->Read(data, size) != size) {
        // The file gave less than its length promised. Clearing the count makes later size checks
        // fail at once.
        unreadInFile = 0;
        throw new CFileException(CFileException::EndOfFile, name);
    }
    unreadInFile -= size;
}

// Takes what the buffer still holds, then gets the rest directly if it would fill a buffer, else
// through a refill. With a buffer of 8, 3 bytes left in it and 20 in the file, a read of 6 copies
// 3, refills 8, copies 3 more and leaves 5 in the buffer.
void CArchive::readOverBuffer(void* data, int size)
{
    if (size > GetUnreadLength()) {
        throw new CFileException(CFileException::EndOfFile, name);
    }
    auto* place = static_cast<unsigned char*>(data);
    std::memcpy(place, buffer + position, bytesRemaining);
    place += bytesRemaining;
    size -= bytesRemaining;
    bytesRemaining = 0;
    position = 0;
    if (size >= bufferSize) {
        readFromFile(place, size);
        return;
    }
    const int filled = static_cast<int>(std::min<long long>(bufferSize, unreadInFile));
    readFromFile(buffer, filled);
    std::memcpy(place, buffer, size);
    position = size;
    bytesRemaining = filled - size;
}

std::string_view CArchive::readText(std::string& storage)
{
    const int size = ReadSmallValue();
    // Must come before the resize, so that a damaged size cannot reserve memory for bytes that are
    // not there.
    CheckCount(size);
    if (size > bytesRemaining) {
        storage.resize(size);
        Read(storage.data(), size);
        return storage;
    }
    const std::string_view text(reinterpret_cast<const char*>(buffer) + position, size);
    position += size;
    bytesRemaining -= size;
    return text;
}

int CArchive::ReadSmallValue()
{
    signed char first = 0;
    Read(&first, 1);
    // The mark is -128 as a signed byte, which is why -128 itself goes in the long form. 200 is
    // stored as 0x80 0xC8 0 0 0.
    if (first != longValueMark) {
        return first;
    }
    int value = 0;
    Read(&value, sizeof(value));
    return value;
}

void CArchive::WriteSmallValue(int value)
{
    if (value >= -127 && value <= 127) {
        const auto byte = static_cast<signed char>(value);
        Write(&byte, 1);
        return;
    }
    Write(&longValueMark, 1);
    Write(&value, sizeof(value));
}

int CArchive::SerializeVersion(int currentVersion)
{
    if (IsStoring()) {
        WriteSmallValue(currentVersion);
        return currentVersion;
    }
    const int version = ReadSmallValue();
    if (version > currentVersion) {
        RaiseBadVersion();
    }
    return version;
}

void CArchive::CheckCount(int count, int elementSize) const
{
    if (count < 0) {
        RaiseBadArchive();
    }
    // Each element takes at least one byte of the data, so more elements than unread bytes cannot
    // be true.
    if (count > GetUnreadLength()) {
        throw new CFileException(CFileException::EndOfFile, name);
    }
    // The product is formed in 64 bits, since it can exceed an int: 300 million elements of 8
    // bytes make 2.4 billion and are refused even where the data is long enough.
    if (count * static_cast<long long>(elementSize) > INT_MAX) {
        RaiseBadArchive();
    }
}

void CArchive::NestIn(const CArchive& outer)
{
    // An outer archive at depth 100 gives 101 here, which is refused.
    objectDepth = outer.objectDepth + 1;
    checkObjectDepth();
}

void CArchive::checkObjectDepth() const
{
    if (objectDepth > maximumObjectDepth) {
        RaiseBadArchive();
    }
}

int CArchive::ReadCount(int elementSize)
{
    int count = 0;
    Read(&count, sizeof(count));
    CheckCount(count, elementSize);
    return count;
}

void CArchive::RaiseBadArchive() const
{
    GenerateCheck(ERR_BAD_ARCHIVE, name, CUnicodeString(), CUnicodeString());
}

void CArchive::RaiseBadVersion() const
{
    GenerateCheck(ERR_BAD_ARCHIVE_VERSION, name, CUnicodeString(), CUnicodeString());
}

CPtr<IObject> CArchive::ReadObject()
{
    std::string storage;
    // The name may lie in the archive's own buffer, so it has to be used up before Serialize reads
    // on and overwrites it.
    const std::string_view className = readText(storage);
    if (className.empty()) {
        return nullptr;
    }
    const CDepthScope depth(objectDepth);
    checkObjectDepth();
    CPtr<IObject> object = CreateArchivedObject(className);
    if (object.Ptr() == nullptr) {
        RaiseBadArchive();
    }
    object->Serialize(*this);
    return object;
}

void CArchive::WriteObject(const IObject* object)
{
    if (object == nullptr) {
        *this << CString();
        return;
    }
    const CString className = GetArchivedClassName(object);
    // An empty name would read back as a null object, so an unregistered class is refused before
    // any byte of the record is written.
    Require(!className.IsEmpty(), L"Archive");
    // What could never be read again is refused while the user still has it.
    const CDepthScope depth(objectDepth);
    checkObjectDepth();
    *this << className;
    // Serialize serves both directions and so is not const; in a storing archive it is expected
    // only to read the object.
    const_cast<IObject*>(object)->Serialize(*this);
}

CArchive& operator>>(CArchive& archive, bool& value)
{
    unsigned char byte = 0;
    archive >> byte;
    if (byte > 1) {
        archive.RaiseBadArchive();
    }
    value = byte != 0;
    return archive;
}

CArchive& operator<<(CArchive& archive, const CUnicodeString& text)
{
    const wchar_t* character = text.Ptr();
    const wchar_t* const end = character + text.Length();
    // The stored size counts bytes, not characters, and goes in front, so the text is measured
    // before it is encoded. The sum is 64-bit because a character can take four bytes.
    const long long size = std::accumulate(
        character, end, 0LL, [](long long sum, wchar_t next) { return sum + encodedSize(storedCharacter(next)); });
    Require(size <= INT_MAX, L"UnicodeString");
    archive.WriteSmallValue(static_cast<int>(size));
    constexpr int portion = 64;
    // Four bytes for each of the 64 characters is the most that one portion can need.
    unsigned char bytes[portion * 4];
    while (character < end) {
        const wchar_t* const portionEnd = character + std::min<std::ptrdiff_t>(end - character, portion);
        unsigned char* place = bytes;
        for (; character < portionEnd; character++) {
            place = encodeCharacter(storedCharacter(*character), place);
        }
        archive.Write(bytes, static_cast<int>(place - bytes));
    }
    return archive;
}

CArchive& operator>>(CArchive& archive, CUnicodeString& text)
{
    std::string storage;
    const std::string_view bytes = archive.readText(storage);
    if (bytes.empty()) {
        text = CUnicodeString();
        return archive;
    }
    const auto* place = reinterpret_cast<const unsigned char*>(bytes.data());
    const unsigned char* const end = place + bytes.size();
    CUnicodeString result;
    // Every decoded character uses up one byte that is no continuation, so the loop cannot write
    // more characters than were counted, even in malformed text.
    wchar_t* character = result.GetBuffer(countCharacters(bytes));
    const wchar_t* const first = character;
    for (; place < end; character++) {
        if (!decodeCharacter(place, end, *character)) {
            archive.RaiseBadArchive();
        }
    }
    result.ReleaseBuffer(static_cast<int>(character - first));
    // The caller's text changes only once all bytes have been decoded; on bad data it keeps its
    // old value.
    text = std::move(result);
    return archive;
}

CArchive& operator<<(CArchive& archive, const CString& text)
{
    archive.WriteSmallValue(text.Length());
    archive.Write(text.Ptr(), text.Length());
    return archive;
}

CArchive& operator>>(CArchive& archive, CString& text)
{
    std::string storage;
    const std::string_view bytes = archive.readText(storage);
    text = CString(bytes.data(), static_cast<int>(bytes.size()));
    return archive;
}

} // namespace Brv
