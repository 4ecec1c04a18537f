/*
 * Implements a reference-counted text that is copied only on change, along with its searching,
 * case folding, number reading and hashing. Copying passes the body on and counts a reference.
 * Editing goes through makePrivate, which keeps a body owned alone if it has room and otherwise
 * copies the text into a new one. The edit then writes into that buffer and, where the length
 * changes, ends with setLength, which puts the terminator in place. A pointer taken from Ptr may
 * therefore be stale after any change.
 */
#include "ObjectLibrary/UnicodeString.h"

#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/Memory.h"

#include <unicode/uchar.h>

#include <algorithm>
#include <cerrno>
#include <charconv>
#include <climits>
#include <limits>
#include <string>
#include <utility>

namespace Brv {

namespace {

// GetUnicodeStringHash starts from this value, so it is also the hash of an empty text.
constexpr unsigned emptyTextHash = 2166136261u;

// Folds one character to one character, so a sharp s stays as it is and does not match "ss".
wchar_t foldCase(wchar_t character)
{
    return static_cast<wchar_t>(u_foldCase(static_cast<UChar32>(character), U_FOLD_CASE_DEFAULT));
}

// The place behind leading white space, or behind the text when there is nothing else.
const wchar_t* skipSpace(const wchar_t* text)
{
    while (IsSpace(*text)) {
        text++;
    }
    return text;
}

// Letters of either case continue after 9, so L'f' gives 15. Anything else gives INT_MAX, which
// readInteger refuses as being no less than the radix.
int digitValue(wchar_t character)
{
    if (character >= L'0' && character <= L'9') {
        return character - L'0';
    }
    if (character >= L'a' && character <= L'z') {
        return character - L'a' + 10;
    }
    if (character >= L'A' && character <= L'Z') {
        return character - L'A' + 10;
    }
    return INT_MAX;
}

// Sign and digits up to the end of the text, within [minimum, maximum].
bool readInteger(const CUnicodeString& text, int radix, long long minimum, long long maximum, long long& result)
{
    const wchar_t* position = skipSpace(text.Ptr());
    const bool isNegative = *position == L'-';
    // An unsigned range refuses the sign itself; otherwise "-0" would pass the range check below.
    if (isNegative && minimum == 0) {
        return false;
    }
    if (isNegative || *position == L'+') {
        position++;
    }
    const wchar_t* const end = text.Ptr() + text.Length();
    // Nothing is left for an empty text, for white space alone or for a lone sign.
    if (position >= end) {
        return false;
    }
    long long value = 0;
    for (; position < end; position++) {
        const int digit = digitValue(*position);
        if (digit >= radix) {
            return false;
        }
        // Negative values are built downwards so that the minimum can be reached: for int,
        // -2147483648 passes and +2147483648 does not. The check after each step is early enough,
        // since the ranges used here have at most 32 bits and one more digit still fits long long.
        value = value * radix + (isNegative ? -digit : digit);
        if (value < minimum || value > maximum) {
            return false;
        }
    }
    result = value;
    return true;
}

// The limits of T set the range: for unsigned short 65535 passes and 65536 fails.
template<class T>
bool readInteger(const CUnicodeString& text, int radix, T& result)
{
    long long value = 0;
    if (!readInteger(text, radix, std::numeric_limits<T>::min(), std::numeric_limits<T>::max(), value)) {
        return false;
    }
    result = static_cast<T>(value);
    return true;
}

} // namespace

// Its hash is there from the start, since nobody may write into this body.
constinit const CEmptyUnicodeStringBody EmptyUnicodeStringBody = { { 0, 0, 0, emptyTextHash }, {} };

// One block holds the header, the characters and a terminator: capacity 10 takes 16 + 11 * 4 = 60
// bytes. The new body has one reference and an empty text.
wchar_t* CUnicodeString::allocate(int capacity)
{
    const std::size_t size = sizeof(CUnicodeStringBody) + (static_cast<std::size_t>(capacity) + 1) * sizeof(wchar_t);
    void* const block = capacity < INT_MAX ? doAlloc(size) : nullptr;
    if (block == nullptr) {
        ThrowMemoryException();
    }
    auto* const body = static_cast<CUnicodeStringBody*>(block);
    *body = { 1, 0, capacity, 0 };
    // The text must follow the header directly, because body() finds the header by stepping back
    // from the text.
    auto* const text = reinterpret_cast<wchar_t*>(body + 1);
    text[0] = 0;
    return text;
}

// Fills the cache that HashKey reads. A hash that happens to be 0 looks unknown and is computed
// again at each request.
unsigned CUnicodeString::computeHash() const
{
    const unsigned hash = GetUnicodeStringHash(text);
    // Threads that share the body may all write: the same number.
    __atomic_store_n(&body()->Hash, hash, __ATOMIC_RELAXED);
    return hash;
}

// Leaves the pointer as it was, so a caller that goes on using the string must set text
// afterwards.
void CUnicodeString::release() noexcept
{
    // The only reference needs no atomic step: nobody else can take another.
    if (!isStatic() && (isPrivate() || InterlockedDecrement(&body()->References) == 0)) {
        doFree(body());
    }
}

// Needs a body that this string owns alone, with room for newLength characters. The static body is
// skipped, as it is constant and stays empty.
void CUnicodeString::setLength(int newLength)
{
    if (!isStatic()) {
        body()->Length = newLength;
        body()->Hash = 0;
        const_cast<wchar_t*>(text)[newLength] = 0;
    }
}

// A body of this string alone with room for newLength characters. The text is kept as far
// as it fits; the length is left for the caller to set.
wchar_t* CUnicodeString::makePrivate(int newLength)
{
    // The hash is forgotten here already, because SetAt writes into the buffer without calling
    // setLength.
    if (isPrivate() && newLength <= body()->Capacity) {
        body()->Hash = 0;
        return const_cast<wchar_t*>(text);
    }
    // Room to spare only for a text that grows, so that appending stays cheap.
    const long long spare = newLength > Length() && Length() > 0 ? Length() / 2 : 0;
    // Growing from 10 to 11 characters allocates 11 + 5 = 16, so the next five need no new body.
    // The sum is made in 64 bits and capped at the largest capacity that allocate accepts.
    wchar_t* const newText = allocate(static_cast<int>(std::min<long long>(newLength + spare, INT_MAX - 1)));
    const int kept = std::min(Length(), newLength);
    std::wmemcpy(newText, text, kept);
    // Only now may the old body go: its text has been copied, and a failed allocation has left the
    // string unchanged.
    release();
    text = newText;
    setLength(kept);
    return newText;
}

// A null pointer gives the empty string.
CUnicodeString::CUnicodeString(const wchar_t* source) :
    CUnicodeString(source, source == nullptr ? 0 : static_cast<int>(std::wcslen(source)))
{
}

// The string starts out on the static body, so a length of zero or less leaves it empty.
// Terminators inside the given length are copied like other characters.
CUnicodeString::CUnicodeString(const wchar_t* source, int length) :
    CUnicodeString()
{
    if (length > 0) {
        wchar_t* const newText = allocate(length);
        std::wmemcpy(newText, source, length);
        text = newText;
        setLength(length);
    }
}

CUnicodeString::CUnicodeString(const char* source, unsigned codePage) :
    CUnicodeString(source, source == nullptr ? 0 : static_cast<int>(std::char_traits<char>::length(source)), codePage)
{
}

CUnicodeString::CUnicodeString(const char* source, int length, unsigned codePage) :
    CUnicodeString()
{
    if (length <= 0) {
        return;
    }
    // The buffer has one wide character for each source byte. If 6 bytes decode to 3 characters, 3
    // <= 6 / 2 holds and the text moves to a body of capacity 3.
    const int newLength = DecodeCodePage(source, length, codePage, GetBuffer(length));
    ReleaseBuffer(newLength);
    // Characters of several bytes leave room that nobody needs.
    if (newLength <= length / 2) {
        *this = OwnCopy();
    }
}

// The other body is counted before the own one is released, so assigning a string to itself cannot
// free the text.
CUnicodeString& CUnicodeString::operator=(const CUnicodeString& other) noexcept
{
    other.addReference();
    release();
    text = other.text;
    return *this;
}

// The old body passes to the other string and lives until that one lets it go.
CUnicodeString& CUnicodeString::operator=(CUnicodeString&& other) noexcept
{
    Swap(other);
    return *this;
}

void CUnicodeString::Swap(CUnicodeString& other) noexcept
{
    std::swap(text, other.text);
}

// Clamping first before count keeps the remainder from going negative: Mid(3, 10) of "abcde" gives
// "de". A request for the whole text shares the body.
CUnicodeString CUnicodeString::Mid(int first, int count) const
{
    first = std::clamp(first, 0, Length());
    count = std::clamp(count, 0, Length() - first);
    return count == Length() ? *this : CUnicodeString(text + first, count);
}

// Searches by length, so it also looks behind a terminator inside the text.
int CUnicodeString::Find(wchar_t character, int from) const
{
    from = std::max(from, 0);
    if (from >= Length()) {
        return -1;
    }
    const wchar_t* const found = std::wmemchr(text + from, character, Length() - from);
    return found == nullptr ? -1 : static_cast<int>(found - text);
}

int CUnicodeString::ReverseFindOneOf(const wchar_t* set) const
{
    for (int i = Length() - 1; i >= 0; i--) {
        // Without the test for 0, wcschr would report the set's own terminator as a match.
        if (text[i] != 0 && std::wcschr(set, text[i]) != nullptr) {
            return i;
        }
    }
    return -1;
}

CUnicodeString& CUnicodeString::operator+=(wchar_t character)
{
    Insert(Length(), character);
    return *this;
}

CUnicodeString& CUnicodeString::operator+=(const CUnicodeString& other)
{
    // An empty string takes over the other's body instead of copying its characters.
    if (IsEmpty()) {
        return *this = other;
    }
    Insert(Length(), other);
    return *this;
}

// The index must lie inside the text. Writing the same character again leaves a shared body
// shared, which MakeLower and MakeUpper rely on for text already in the right case.
void CUnicodeString::SetAt(int index, wchar_t character)
{
    if (text[index] != character) {
        makePrivate(Length())[index] = character;
    }
}

void CUnicodeString::Insert(int position, wchar_t character)
{
    const int oldLength = Length();
    wchar_t* const buffer = makePrivate(oldLength + 1);
    std::wmemmove(buffer + position + 1, buffer + position, oldLength - position);
    buffer[position] = character;
    setLength(oldLength + 1);
}

void CUnicodeString::Insert(int position, const CUnicodeString& other)
{
    Insert(position, other, 0, other.Length());
}

void CUnicodeString::Insert(int position, const CUnicodeString& other, int first, int count)
{
    if (count <= 0) {
        return;
    }
    // The other text may be this one: a second reference keeps it as it is.
    const CUnicodeString source(other);
    const int oldLength = Length();
    // Subtracting on this side keeps the sum of the lengths from overflowing.
    if (count > INT_MAX - 1 - oldLength) {
        ThrowMemoryException();
    }
    // As source shares the body, inserting a string into itself takes a new one here and source
    // still reads the old text: "ab" inserted into itself at 1 gives "aabb".
    wchar_t* const buffer = makePrivate(oldLength + count);
    std::wmemmove(buffer + position + count, buffer + position, oldLength - position);
    std::wmemcpy(buffer + position, source.text + first, count);
    setLength(oldLength + count);
}

void CUnicodeString::Delete(int position, int count)
{
    const int oldLength = Length();
    // A range past the end is cut; a position behind the text makes the count negative and nothing
    // happens.
    count = std::min(count, oldLength - position);
    if (count <= 0) {
        return;
    }
    // Deleting everything returns to the static body and gives up the buffer; a partial deletion
    // keeps its capacity.
    if (count == oldLength) {
        *this = CUnicodeString();
        return;
    }
    wchar_t* const buffer = makePrivate(oldLength);
    std::wmemmove(buffer + position, buffer + position + count, oldLength - position - count);
    setLength(oldLength - count);
}

// With the right end trimmed first, TrimLeft has less to move, and nothing at all if the text was
// only white space.
void CUnicodeString::Trim()
{
    TrimRight();
    TrimLeft();
}

void CUnicodeString::TrimLeft()
{
    int count = 0;
    while (count < Length() && IsSpace(text[count])) {
        count++;
    }
    Delete(0, count);
}

void CUnicodeString::TrimRight()
{
    int newLength = Length();
    while (newLength > 0 && IsSpace(text[newLength - 1])) {
        newLength--;
    }
    Delete(newLength, Length() - newLength);
}

void CUnicodeString::MakeLower()
{
    for (int i = 0; i < Length(); i++) {
        SetAt(i, static_cast<wchar_t>(u_tolower(static_cast<UChar32>(text[i]))));
    }
}

// Maps each character to exactly one, so the length stays and a sharp s is not widened to "SS".
void CUnicodeString::MakeUpper()
{
    for (int i = 0; i < Length(); i++) {
        SetAt(i, static_cast<wchar_t>(u_toupper(static_cast<UChar32>(text[i]))));
    }
}

wchar_t* CUnicodeString::GetBuffer(int length)
{
    return makePrivate(std::max(length, Length()));
}

// A given length must fit the buffer obtained; with -1 the buffer must hold a terminator.
void CUnicodeString::ReleaseBuffer(int length)
{
    setLength(length >= 0 ? length : static_cast<int>(std::wcslen(text)));
}

int CUnicodeString::CompareNoCase(const CUnicodeString& other) const
{
    const wchar_t* a = text;
    const wchar_t* b = other.text;
    // If the other text ends first, its terminator differs from the character here, so neither
    // pointer runs past its end.
    while (*a != 0 && foldCase(*a) == foldCase(*b)) {
        a++;
        b++;
    }
    const wchar_t first = foldCase(*a);
    const wchar_t second = foldCase(*b);
    return first < second ? -1 : (first > second ? 1 : 0);
}

bool CUnicodeString::CompareSubstrNoCase(int position, const wchar_t* prefix, int) const
{
    if (position < 0 || position > Length()) {
        return false;
    }
    // The text's terminator matches no character of the prefix, which stops the loop at the end of
    // the text.
    for (const wchar_t* place = text + position; *prefix != 0; place++, prefix++) {
        if (foldCase(*place) != foldCase(*prefix)) {
            return false;
        }
    }
    return true;
}

bool CUnicodeString::Value(int& result, int radix) const
{
    return readInteger(*this, radix, result);
}

bool CUnicodeString::Value(unsigned& result, int radix) const
{
    return readInteger(*this, radix, result);
}

bool CUnicodeString::Value(unsigned short& result, int radix) const
{
    return readInteger(*this, radix, result);
}

bool CUnicodeString::Value(double& result) const
{
    std::string number;
    for (const wchar_t* position = skipSpace(text); position < text + Length(); position++) {
        // Only digits make numbers here, not names like "inf".
        if (*position == 0 || std::wcschr(L"0123456789+-.eE", *position) == nullptr) {
            return false;
        }
        number += static_cast<char>(*position);
    }
    const char* first = number.c_str();
    const char* const last = first + number.size();
    // std::from_chars takes no leading plus, so it is skipped. In "+-5" it stays and makes the
    // reading fail.
    if (*first == '+' && first[1] != '-') {
        first++;
    }
    double value = 0;
    const auto [end, error] = std::from_chars(first, last, value);
    // Refuses an empty text, a value out of range such as "1e999", and leftovers as in "12-3".
    if (error != std::errc() || end != last) {
        return false;
    }
    result = value;
    return true;
}

// The result first shares a's body, so adding an empty text copies nothing.
CUnicodeString operator+(const CUnicodeString& a, const CUnicodeString& b)
{
    CUnicodeString result(a);
    result += b;
    return result;
}

CUnicodeString operator+(const CUnicodeString& a, wchar_t b)
{
    CUnicodeString result(a);
    result += b;
    return result;
}

CUnicodeString operator+(wchar_t a, const CUnicodeString& b)
{
    CUnicodeString result(&a, 1);
    result += b;
    return result;
}

// False for the terminator, which is what ends skipSpace.
bool IsSpace(wchar_t character)
{
    constexpr wchar_t noBreakSpace = 0x00A0;
    constexpr wchar_t figureSpace = 0x2007;
    constexpr wchar_t narrowNoBreakSpace = 0x202F;
    return character != noBreakSpace && character != figureSpace && character != narrowNoBreakSpace
        && u_isUWhiteSpace(static_cast<UChar32>(character));
}

// Stops at the first terminator just as Cmp does, so equal texts have equal hashes.
unsigned GetUnicodeStringHash(const wchar_t* text)
{
    unsigned hash = emptyTextHash;
    for (; *text != 0; text++) {
        hash = (hash ^ static_cast<unsigned>(*text)) * 16777619u;
    }
    return hash;
}

} // namespace Brv
