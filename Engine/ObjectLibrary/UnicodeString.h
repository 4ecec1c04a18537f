// The wide string of the whole system: 32-bit code points in a counted body.
//
//   CUnicodeString -> text of a body: { references, length, capacity, hash } text[length] 0
//
// Copies share one body and a change makes a shared body private first. All empty
// strings share one static body that is never counted. An operation that changes
// nothing keeps the body. The object is one pointer and may be moved bitwise.
#pragma once

#include "ObjectLibrary/Interlocked.h"

#include <cwchar>

namespace Brv {

class CArchive;

struct CUnicodeStringBody {
    int References;
    int Length;
    int Capacity;
    // Of the text, once someone has asked for it; 0 when unknown. Every change forgets it.
    unsigned Hash;
};

struct CEmptyUnicodeStringBody {
    CUnicodeStringBody Header;
    wchar_t Text[1];
};

extern const CEmptyUnicodeStringBody EmptyUnicodeStringBody;

class CUnicodeString {
public:
    constexpr CUnicodeString() noexcept : text(EmptyUnicodeStringBody.Text) {}
    CUnicodeString(const wchar_t* source);
    CUnicodeString(const wchar_t* source, int length);
    CUnicodeString(const char* source, unsigned codePage);
    CUnicodeString(const char* source, int length, unsigned codePage);
    CUnicodeString(const CUnicodeString& other) noexcept : text(other.text) { addReference(); }
    CUnicodeString(CUnicodeString&& other) noexcept : text(other.text) { other.text = EmptyUnicodeStringBody.Text; }
    ~CUnicodeString() { release(); }

    CUnicodeString& operator=(const CUnicodeString& other) noexcept;
    CUnicodeString& operator=(CUnicodeString&& other) noexcept;

    int Length() const { return body()->Length; }
    bool IsEmpty() const { return Length() == 0; }
    const wchar_t* Ptr() const { return text; }
    wchar_t operator[](int index) const { return text[index]; }

    // A part that reaches outside the text is cut to it.
    CUnicodeString Mid(int first, int count) const;
    // The first index of the character from `from` on, or -1.
    int Find(wchar_t character, int from = 0) const;
    // The last index of a character of the set, or -1.
    int ReverseFindOneOf(const wchar_t* set) const;

    CUnicodeString& operator+=(wchar_t character);
    CUnicodeString& operator+=(const CUnicodeString& other);
    void SetAt(int index, wchar_t character);
    void Insert(int position, wchar_t character);
    void Insert(int position, const CUnicodeString& other);
    // Inserts `count` characters of `other` that begin at `first`.
    void Insert(int position, const CUnicodeString& other, int first, int count);
    void Delete(int position, int count);
    void Swap(CUnicodeString& other) noexcept;
    // The same text in a body of its own from the current memory manager: for keeping a text
    // longer than the manager that its maker may have had.
    CUnicodeString OwnCopy() const { return CUnicodeString(text, Length()); }

    // White space at the ends goes; see IsSpace.
    void Trim();
    void TrimLeft();
    void TrimRight();
    void MakeLower();
    void MakeUpper();

    // A private buffer for at least `length` characters, holding the present text.
    // ReleaseBuffer ends the direct access; -1 takes the length up to the terminator.
    wchar_t* GetBuffer(int length);
    void ReleaseBuffer(int length = -1);

    // Order and equality by code points up to the first terminator, never by locale.
    static int Cmp(const CUnicodeString& first, const CUnicodeString& second) { return std::wcscmp(first.text, second.text); }
    // 0 when equal without regard to case.
    int CompareNoCase(const CUnicodeString& other) const;
    // Whether the whole prefix stands at `position`, without regard to case.
    bool CompareSubstrNoCase(int position, const wchar_t* prefix, int) const;

    // GetUnicodeStringHash of the text, computed once as long as the text stays.
    unsigned HashKey() const
    {
        const unsigned hash = __atomic_load_n(&body()->Hash, __ATOMIC_RELAXED);
        return hash != 0 ? hash : computeHash();
    }

    // Reads the whole text, after leading white space, as a number. `result` stays as it
    // was when the text is no number, has text behind it or does not fit.
    bool Value(int& result, int radix) const;
    bool Value(unsigned& result, int radix) const;
    bool Value(unsigned short& result, int radix) const;
    bool Value(double& result) const;

private:
    const wchar_t* text;

    CUnicodeStringBody* body() const
    {
        return const_cast<CUnicodeStringBody*>(reinterpret_cast<const CUnicodeStringBody*>(text)) - 1;
    }
    bool isStatic() const { return text == EmptyUnicodeStringBody.Text; }
    bool isPrivate() const { return !isStatic() && __atomic_load_n(&body()->References, __ATOMIC_ACQUIRE) == 1; }
    void addReference() const noexcept
    {
        if (!isStatic()) {
            InterlockedIncrement(&body()->References);
        }
    }
    void release() noexcept;
    static wchar_t* allocate(int capacity);
    wchar_t* makePrivate(int newLength);
    void setLength(int newLength);
    unsigned computeHash() const;
};

inline bool operator==(const CUnicodeString& a, const CUnicodeString& b)
{
    return a.Ptr() == b.Ptr() || CUnicodeString::Cmp(a, b) == 0;
}
inline bool operator==(const CUnicodeString& a, const wchar_t* b) { return std::wcscmp(a.Ptr(), b) == 0; }
inline bool operator<(const CUnicodeString& a, const CUnicodeString& b) { return CUnicodeString::Cmp(a, b) < 0; }
inline bool operator>(const CUnicodeString& a, const CUnicodeString& b) { return b < a; }
inline bool operator<=(const CUnicodeString& a, const CUnicodeString& b) { return !(b < a); }
inline bool operator>=(const CUnicodeString& a, const CUnicodeString& b) { return !(a < b); }

CUnicodeString operator+(const CUnicodeString& a, const CUnicodeString& b);
CUnicodeString operator+(const CUnicodeString& a, wchar_t b);
CUnicodeString operator+(wchar_t a, const CUnicodeString& b);

// Unicode white space without the no-break spaces; does not depend on the locale.
bool IsSpace(wchar_t character);

// One fixed function of the characters up to the terminator: it decides the order in stored maps.
unsigned GetUnicodeStringHash(const wchar_t* text);
inline unsigned GetUnicodeStringHash(const CUnicodeString& text) { return text.HashKey(); }

// Each character on its own in the UTF-8 scheme, so that any text comes back as it was.
CArchive& operator<<(CArchive& archive, const CUnicodeString& text);
CArchive& operator>>(CArchive& archive, CUnicodeString& text);

} // namespace Brv
