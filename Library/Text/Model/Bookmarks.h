// Named ranges of the characters of one paragraph. They follow the edits of its text: the
// paragraph tells of each one.
//
// Each name stands once. A range whose characters are all deleted stays, empty. New names are
// placed by position, but moved ones keep their places, so the list is only roughly in order.
#pragma once

#include "BrevoObjects/Array.h"

class CBookmark {
public:
    Brv::CUnicodeString Name;
    int Position = -1;
    int Length = 0;

    // To be loaded.
    CBookmark() = default;
    CBookmark(const Brv::CUnicodeString& name, int position, int length);

    int End() const { return Position + Length; }

    void Serialize(Brv::CArchive& archive, int version);
};

class CBookmarks {
public:
    int Count() const { return bookmarks.Size(); }
    const CBookmark& Item(int index) const;
    // After it, adding so many takes no memory.
    void Reserve(int count) { bookmarks.Reserve(count); }
    // Moves the bookmark when there is one of this name.
    void AddBookmark(const Brv::CUnicodeString& name, int position, int length);
    // False when there is none.
    bool DeleteBookmark(const Brv::CUnicodeString& name);
    void DeleteAll() { bookmarks.DeleteAll(); }
    bool HasBookmark(const Brv::CUnicodeString& name) const { return findBookmark(name) != -1; }
    bool FindBookmark(const Brv::CUnicodeString& name, int& position, int& length) const;

    // Characters were inserted. They join a range only when they stand inside it.
    void Insert(int position, int count);
    void Delete(int position, int count);
    // Characters of another paragraph were inserted. They bring those of its bookmarks that lie
    // in them by half or more.
    void InsertAt(const CBookmarks& source, int position, int from, int count);

    void Serialize(Brv::CArchive& archive);

private:
    Brv::CArray<CBookmark> bookmarks;

    int findBookmark(const Brv::CUnicodeString& name) const;
    int findPos(int position) const;
};
