/*
 * Keeps a file's bytes in mappings backed by the page file and reaches them through a few mapped
 * windows. Read and Write both run through forEachPiece, which cuts a request at window borders,
 * reserves a further range when the position meets the end of the reserved space, and asks
 * getWindowDataPtr for each address. Seek and SetLength only move numbers, reserving first where
 * space is short. Between calls position <= length <= reservedSize holds, and reservedSize is a
 * whole number of windows.
 */
#include "Mosswick/VirtualMemoryFile.h"

#include "Mosswick/SystemCalls.h"
#include "Mosswick/SystemInfo.h"
#include "ObjectLibrary/MemoryMapping.h"

#include <algorithm>
#include <climits>
#include <cstring>

using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"VirtualMemoryFile";
constexpr int maximumWindowCount = 8;

unsigned highHalf(long long value) { return static_cast<unsigned>(value >> 32); }
unsigned lowHalf(long long value) { return static_cast<unsigned>(value); }

long long availableMemory()
{
    MEMORYSTATUSEX status = {};
    // Must be filled in before the call, which fails without it.
    status.dwLength = sizeof(status);
    CheckSystemCall(GlobalMemoryStatusEx(&status));
    return static_cast<long long>(status.ullAvailPageFile);
}

} // namespace

// The view's offset counts from the start of the range: in a range that starts at 131072, the
// window at 196608 is mapped at 65536. It has to be a multiple of the allocation granularity,
// which holds because ranges and windows both start at multiples of windowSize.
CVirtualMemoryFile::CWindow::CWindow(long long offset, const CRegion& region, int size) :
    offset(offset),
    address(static_cast<unsigned char*>(CheckSystemCall(MapViewOfFile(region.mapping, FILE_MAP_READ | FILE_MAP_WRITE,
        highHalf(offset - region.start), lowHalf(offset - region.start), size))))
{
}

CVirtualMemoryFile::CWindow::~CWindow()
{
    UnmapViewOfFile(address);
}

CVirtualMemoryFile::CVirtualMemoryFile() :
    windowSize(GetAllocationGranularity())
{
    Require(windowSize > 0, unitName);
}

int CVirtualMemoryFile::Read(void* buffer, int count)
{
    Require(count >= 0 && (buffer != nullptr || count == 0), unitName);
    // Can't go negative, as the position is never behind the length; at the end it gives 0. It
    // also keeps a read from meeting reservedSize with bytes left, so reading reserves nothing.
    count = static_cast<int>(std::min<long long>(count, length - position));
    auto* place = static_cast<unsigned char*>(buffer);
    forEachPiece(count, [&](const unsigned char* address, int pieceSize) {
        std::memcpy(place, address, pieceSize);
        place += pieceSize;
    });
    return count;
}

void CVirtualMemoryFile::Write(const void* buffer, int count)
{
    Require(count >= 0 && (buffer != nullptr || count == 0), unitName);
    const auto* place = static_cast<const unsigned char*>(buffer);
    forEachPiece(count, [&](unsigned char* address, int pieceSize) {
        std::memcpy(address, place, pieceSize);
        place += pieceSize;
    });
}

template<class TAction>
void CVirtualMemoryFile::forEachPiece(long long count, TAction action)
{
    while (count > 0) {
        if (position == reservedSize) {
            allocateNewRange(count);
        }
        // With windows of 65536 bytes, 10 bytes at position 65530 become 6 bytes at place 65530 of
        // one window and 4 at place 0 of the next.
        const int placeInWindow = static_cast<int>(position % windowSize);
        const int pieceSize = static_cast<int>(std::min<long long>(count, windowSize - placeInWindow));
        action(getWindowDataPtr(position - placeInWindow) + placeInWindow, pieceSize);
        position += pieceSize;
        length = std::max(length, position);
        count -= pieceSize;
    }
}

long long CVirtualMemoryFile::Seek(long long offset, TSeekPosition from)
{
    Require(from == Begin || from == Current || from == End, unitName);
    const long long base = from == Begin ? 0 : from == Current ? position : length;
    long long target = 0;
    Require(!__builtin_add_overflow(base, offset, &target) && target >= 0, unitName);
    if (target > length) {
        SetLength(target);
    }
    position = target;
    return position;
}

void CVirtualMemoryFile::SetLength(long long newLength)
{
    Require(newLength >= 0, unitName);
    if (newLength > reservedSize) {
        allocateNewRange(newLength - reservedSize);
    }
    length = newLength;
    position = std::min(position, length);
}

void CVirtualMemoryFile::Close()
{
    windows.DeleteAll();
    for (const CRegion& range : ranges) {
        CloseHandle(range.mapping);
    }
    ranges.FreeBuffer();
    length = 0;
    reservedSize = 0;
    position = 0;
}

void CVirtualMemoryFile::allocateNewRange(long long minimumSize)
{
    Require(minimumSize >= 1, unitName);
    // Leaves room for the rounding below and for the new reservedSize.
    if (minimumSize > LLONG_MAX - windowSize - reservedSize) {
        Brv::ThrowMemoryException();
    }
    // Half of what is there, so that many small writes need few ranges, but never much of what is free.
    const long long size = std::max(minimumSize, std::min(reservedSize / 2, availableMemory() / 10));
    // Rounded up to whole windows, 100000 to 131072 for windows of 65536, so that no window spans
    // two ranges.
    const long long roundedSize = (size + windowSize - 1) / windowSize * windowSize;
    // Makes room before the mapping is created: if this failed afterwards, nothing would close the
    // handle.
    ranges.SetBufferSize(ranges.Size() + 1);
    void* const mapping = CheckSystemCall(CreateFileMappingW(
        INVALID_HANDLE_VALUE, nullptr, PAGE_READWRITE, highHalf(roundedSize), lowHalf(roundedSize), nullptr));
    ranges.Add({ reservedSize, roundedSize, mapping });
    reservedSize += roundedSize;
}

// The address holds only until a later call unmaps that window, so forEachPiece uses it before
// asking for the next.
unsigned char* CVirtualMemoryFile::getWindowDataPtr(long long windowOffset)
{
    CWindow* window = windows.First();
    while (window != nullptr && window->offset != windowOffset) {
        window = window->Next();
    }
    if (window == nullptr) {
        // Each use moves a window to the front, so the last one has been unused the longest.
        if (windows.NumberOfChildren() == maximumWindowCount) {
            delete windows.Last();
        }
        const CRegion* const range = std::ranges::find_if(
            ranges, [&](const CRegion& r) { return windowOffset >= r.start && windowOffset < r.start + r.size; });
        Require(range != ranges.end(), unitName);
        window = new CWindow(windowOffset, *range, windowSize);
    }
    if (window != windows.First()) {
        windows.AddFirst(window);
    }
    return window->address;
}
