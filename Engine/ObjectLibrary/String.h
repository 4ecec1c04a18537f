// The 8-bit counted string: class names in archives, text for the operating system.
#pragma once

#include "ObjectLibrary/UnicodeString.h"

namespace Brv {

class CString {
public:
    CString() noexcept : text(emptyText()) {}
    CString(const char* source);
    CString(const char* source, int length);
    // A character that the code page lacks becomes '?'.
    CString(const CUnicodeString& source, unsigned codePage);
    CString(const CString& other) noexcept;
    CString(CString&& other) noexcept;
    ~CString();
    CString& operator=(CString other) noexcept;

    int Length() const;
    bool IsEmpty() const { return Length() == 0; }
    const char* Ptr() const { return text; }
    unsigned char operator[](int index) const { return static_cast<unsigned char>(text[index]); }
    CString& operator+=(const CString& other);

    // A private buffer for at least `length` bytes; ReleaseBuffer takes the length up to the terminator.
    char* GetBuffer(int length);
    void ReleaseBuffer(int length = -1);

    CUnicodeString CreateUnicodeString(unsigned codePage) const;

private:
    const char* text;

    static const char* emptyText();
};

bool operator==(const CString& a, const CString& b);

unsigned GetMBCStringHash(const char* text);
inline unsigned GetMBCStringHash(const CString& text) { return GetMBCStringHash(text.Ptr()); }

CArchive& operator<<(CArchive& archive, const CString& text);
CArchive& operator>>(CArchive& archive, CString& text);

} // namespace Brv
