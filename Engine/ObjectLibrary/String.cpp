/*
 * Implements a string whose characters sit directly behind a header with reference count, length
 * and capacity, so the object is a single pointer. Copies share the block and raise the count;
 * GetBuffer gives a string a block of its own before it is written, and ReleaseBuffer then fixes
 * length and terminator. Empty strings start on one static body, which is neither counted, written
 * nor freed.
 */
#include "ObjectLibrary/String.h"

#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/Memory.h"

#include <algorithm>
#include <climits>
#include <cstring>
#include <string>
#include <utility>

namespace Brv {

namespace {

struct CStringBody {
    int References;
    int Length;
    int Capacity;
    int Reserved;
};

struct CEmptyStringBody {
    CStringBody Header;
    char Text[1];
};

// Constant initialization makes this usable by static strings of other files, whatever the order
// in which they are constructed.
constinit CEmptyStringBody emptyBody = {};

// Valid only for a pointer to the start of a text from `allocate` or `emptyBody`, where the header
// lies just before it.
CStringBody* bodyOf(const char* text)
{
    return const_cast<CStringBody*>(reinterpret_cast<const CStringBody*>(text)) - 1;
}

char* allocate(int capacity)
{
    // The capacity leaves out the terminator, hence the extra byte and the limit below INT_MAX.
    void* const block = capacity < INT_MAX ? doAlloc(sizeof(CStringBody) + static_cast<std::size_t>(capacity) + 1) : nullptr;
    if (block == nullptr) {
        ThrowMemoryException();
    }
    auto* const body = static_cast<CStringBody*>(block);
    *body = { 1, 0, capacity, 0 };
    auto* const text = reinterpret_cast<char*>(body + 1);
    text[0] = 0;
    return text;
}

} // namespace

const char* CString::emptyText()
{
    return emptyBody.Text;
}

CString::CString(const char* source) :
    CString(source, source == nullptr ? 0 : static_cast<int>(std::strlen(source)))
{
}

CString::CString(const char* source, int length) :
    CString()
{
    if (length > 0) {
        std::memcpy(GetBuffer(length), source, length);
        ReleaseBuffer(length);
    }
}

CString::CString(const CUnicodeString& source, unsigned codePage) :
    CString()
{
    const std::string encoded = EncodeCodePage(source.Ptr(), source.Length(), codePage);
    *this = CString(encoded.data(), static_cast<int>(encoded.size()));
}

CString::CString(const CString& other) noexcept :
    text(other.text)
{
    if (text != emptyText()) {
        InterlockedIncrement(&bodyOf(text)->References);
    }
}

CString::CString(CString&& other) noexcept :
    text(std::exchange(other.text, emptyText()))
{
}

CString::~CString()
{
    if (text != emptyText() && InterlockedDecrement(&bodyOf(text)->References) == 0) {
        doFree(bodyOf(text));
    }
}

// Taking the argument by value makes the copy first; the swap then leaves the old text to the
// parameter's destructor. Self-assignment needs no special case.
CString& CString::operator=(CString other) noexcept
{
    std::swap(text, other.text);
    return *this;
}

int CString::Length() const
{
    return bodyOf(text)->Length;
}

CString& CString::operator+=(const CString& other)
{
    // Keeps the source alive when a string is appended to itself: the second reference makes
    // GetBuffer move to a new block, while `source` still reads the old one.
    const CString source(other);
    const int oldLength = Length();
    std::memcpy(GetBuffer(oldLength + source.Length()) + oldLength, source.text, source.Length());
    ReleaseBuffer(oldLength + source.Length());
    return *this;
}

char* CString::GetBuffer(int length)
{
    // Never less than the present length, so the existing text always fits. Appending "cd" to "ab"
    // asks for 4, copies "ab" over and leaves room for two more bytes.
    length = std::max(length, Length());
    const bool isPrivate = text != emptyText() && __atomic_load_n(&bodyOf(text)->References, __ATOMIC_ACQUIRE) == 1;
    if (!isPrivate || length > bodyOf(text)->Capacity) {
        CString grown;
        grown.text = allocate(length);
        std::memcpy(const_cast<char*>(grown.text), text, Length() + 1);
        bodyOf(grown.text)->Length = Length();
        // `grown` now holds the old block and gives up its reference on leaving the scope.
        std::swap(text, grown.text);
    }
    return const_cast<char*>(text);
}

// A given length must fit the capacity obtained from GetBuffer; a negative one is measured up to
// the first zero byte.
void CString::ReleaseBuffer(int length)
{
    if (text != emptyText()) {
        bodyOf(text)->Length = length >= 0 ? length : static_cast<int>(std::strlen(text));
        const_cast<char*>(text)[Length()] = 0;
    }
}

CUnicodeString CString::CreateUnicodeString(unsigned codePage) const
{
    return CUnicodeString(text, Length(), codePage);
}

bool operator==(const CString& a, const CString& b)
{
    return a.Length() == b.Length() && std::memcmp(a.Ptr(), b.Ptr(), a.Length()) == 0;
}

unsigned GetMBCStringHash(const char* text)
{
    unsigned hash = 2166136261u;
    for (; *text != 0; text++) {
        // The cast keeps bytes above 0x7F from being sign-extended, so the hash is the same
        // whether char is signed or not.
        hash = (hash ^ static_cast<unsigned char>(*text)) * 16777619u;
    }
    return hash;
}

} // namespace Brv
