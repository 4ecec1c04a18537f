/*
 * Keeps named character ranges and moves them along with the edits of the text. Names are looked
 * up by a scan of the whole list, which needs no order among the bookmarks. Insert and Delete
 * adjust the ranges in place, and InsertAt builds on Insert and AddBookmark to bring ranges over
 * from another list. A range is half-open: End() is the first position behind it.
 */
#include "Text/Model/Bookmarks.h"

#include <algorithm>
#include <climits>

namespace {

constexpr const wchar_t* unitName = L"Text/Bookmarks";

// No text comes near it, so ranges up to here can follow every edit without an overflow.
constexpr int mostPositions = INT_MAX / 2;

} // namespace

CBookmark::CBookmark(const Brv::CUnicodeString& name, int position, int length) :
    Name(name),
    Position(position),
    Length(length)
{
    Brv::Require(!name.IsEmpty() && position >= 0 && length >= 0, unitName);
}

void CBookmark::Serialize(Brv::CArchive& archive, int /*version*/)
{
    archive.Serialize(Name);
    archive.Serialize(Position);
    archive.Serialize(Length);
    // Whatever numbers the archive holds, End() stays at most mostPositions: the length is cut to
    // what the clamped position leaves. A stored position of -1 becomes 0.
    if (archive.IsLoading()) {
        Position = std::clamp(Position, 0, mostPositions);
        Length = std::clamp(Length, 0, mostPositions - Position);
    }
}

const CBookmark& CBookmarks::Item(int index) const
{
    Brv::Require(index >= 0 && index < Count(), unitName);
    return bookmarks[index];
}

int CBookmarks::findBookmark(const Brv::CUnicodeString& name) const
{
    for (int i = 0; i < bookmarks.Size(); i++) {
        if (bookmarks[i].Name == name) {
            return i;
        }
    }
    return -1;
}

// The place of a new bookmark: behind those that start at the position or before.
int CBookmarks::findPos(int position) const
{
    return static_cast<int>(std::ranges::upper_bound(bookmarks, position, {}, &CBookmark::Position) - bookmarks.begin());
}

void CBookmarks::AddBookmark(const Brv::CUnicodeString& name, int position, int length)
{
    const int index = findBookmark(name);
    if (index == -1) {
        bookmarks.InsertAt(CBookmark(name, position, length), findPos(position));
        return;
    }
    bookmarks[index].Position = position;
    bookmarks[index].Length = length;
}

bool CBookmarks::DeleteBookmark(const Brv::CUnicodeString& name)
{
    const int index = findBookmark(name);
    if (index == -1) {
        return false;
    }
    bookmarks.DeleteAt(index);
    return true;
}

bool CBookmarks::FindBookmark(const Brv::CUnicodeString& name, int& position, int& length) const
{
    const int index = findBookmark(name);
    if (index == -1) {
        return false;
    }
    position = bookmarks[index].Position;
    length = bookmarks[index].Length;
    return true;
}

void CBookmarks::Insert(int position, int count)
{
    // With a range from 3 to 8, two characters inserted at 3 shift it to 5 to 10, at 5 they
    // stretch it to 3 to 10, and at 8 they leave it alone.
    for (CBookmark& bookmark : bookmarks) {
        if (bookmark.Position >= position) {
            bookmark.Position += count;
        } else if (bookmark.End() > position) {
            bookmark.Length += count;
        }
    }
}

void CBookmarks::Delete(int position, int count)
{
    const int end = position + count;
    for (CBookmark& bookmark : bookmarks) {
        if (bookmark.Position >= end) {
            bookmark.Position -= count;
        } else if (bookmark.Position > position) {
            // End() still needs the old position, so the length comes first. Range 5 to 9 without
            // 3 to 7: 9 - 7 leaves length 2, placed at 3.
            bookmark.Length = std::max(bookmark.End() - end, 0);
            bookmark.Position = position;
        } else if (bookmark.End() > position) {
            // The first term wins when the deletion runs past the end: range 2 to 10 with five
            // deleted at 8 gives max(6, 3) = 6.
            bookmark.Length = std::max(position - bookmark.Position, bookmark.Length - count);
        }
    }
}

void CBookmarks::InsertAt(const CBookmarks& source, int position, int from, int count)
{
    // Room is made first; otherwise the bookmarks added below would be shifted as well.
    Insert(position, count);
    for (const CBookmark& bookmark : source.bookmarks) {
        const int begin = std::max(bookmark.Position, from);
        const int overlap = std::min(bookmark.End(), from + count) - begin;
        // Length 4 with overlap 2 passes, length 5 with overlap 2 does not. An empty bookmark
        // passes from `from` to `from + count`, both included.
        if (overlap >= 0 && overlap >= bookmark.Length - overlap) {
            AddBookmark(bookmark.Name, begin + position - from, overlap);
        }
    }
}

void CBookmarks::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(0);
    if (archive.IsLoading()) {
        const int count = archive.ReadCount(sizeof(CBookmark));
        bookmarks.DeleteAll();
        for (int i = 0; i < count; i++) {
            bookmarks.Add(CBookmark());
            bookmarks.Last().Serialize(archive, version);
        }
        return;
    }
    archive << bookmarks.Size();
    for (CBookmark& bookmark : bookmarks) {
        bookmark.Serialize(archive, version);
    }
}
