/*
 * Builds texts from printf formats and writes integers in a chosen base. Both forms of Format only
 * collect their arguments and leave the work to Vsprintf, which switches the thread's locale for
 * the duration. The 8-bit form asks for the length first and prints once into a buffer that fits;
 * the wide form cannot ask, so it prints into ever larger buffers until one suffices. UnicodeStr
 * goes without printf and locale.
 */
#include "ObjectLibrary/Format.h"

#include "ObjectLibrary/Errors.h"
#include "ObjectLibrary/Memory.h"

#include <algorithm>
#include <cerrno>
#include <climits>
#include <clocale>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <iterator>

namespace Brv {

namespace {

// Puts the calling thread under the locale of the language itself.
class CPlainLocale {
public:
    // uselocale changes the calling thread alone and returns what was in force, which the
    // destructor puts back even when an exception ends the scope.
    CPlainLocale() : previous(uselocale(plain())) {}
    ~CPlainLocale() { uselocale(previous); }
    CPlainLocale(const CPlainLocale&) = delete;
    CPlainLocale& operator=(const CPlainLocale&) = delete;

private:
    locale_t previous;

    static locale_t plain()
    {
        static const locale_t locale = newlocale(LC_ALL_MASK, "C", nullptr);
        return locale;
    }
};

// The format with %s and %c marked as wide, which the system's wide printing takes as 8-bit.
CUnicodeString markWideArguments(const wchar_t* format)
{
    CUnicodeString result(format);
    for (int i = 0; i < result.Length(); i++) {
        if (result[i] != L'%') {
            continue;
        }
        i++;
        // The test for zero is needed because wcschr also finds the closing zero of its list; a
        // format that ends in '%' would run past its end.
        while (result[i] != 0 && std::wcschr(L"-+ #0123456789.*", result[i]) != nullptr) {
            i++;
        }
        // "%-5s" becomes "%-5ls". "%ls" and "%lld" stop at their 'l' and stay as they are, and
        // "%%" is passed over as a pair.
        if (result[i] == L's' || result[i] == L'c') {
            result.Insert(i, L'l');
            i++;
        }
    }
    return result;
}

CUnicodeString numberText(long long value, int base)
{
    Require(base >= 2 && base <= 36, L"Format");
    // Room for the longest result: 32 binary digits and a sign. This holds because the callers
    // pass only int and unsigned values.
    wchar_t text[sizeof(int) * CHAR_BIT + 1];
    wchar_t* const end = std::end(text);
    wchar_t* place = end;
    long long rest = std::abs(value);
    // Digits come out last first, so the buffer fills from its end: 255 in base 16 gives 'F'
    // twice. The body runs before the test so that 0 gives "0".
    do {
        const int digit = static_cast<int>(rest % base);
        *--place = static_cast<wchar_t>(digit < 10 ? L'0' + digit : L'A' + digit - 10);
        rest /= base;
    } while (rest != 0);
    if (value < 0) {
        *--place = L'-';
    }
    return CUnicodeString(place, static_cast<int>(end - place));
}

} // namespace

CUnicodeString Vsprintf(const wchar_t* format, std::va_list arguments)
{
    constexpr int firstCapacity = 128;
    const CUnicodeString wideFormat = markWideArguments(format);
    const CPlainLocale plainLocale;
    CUnicodeString result;
    // Wide printing does not say how much room it lacks.
    for (long long capacity = firstCapacity;; capacity *= 2) {
        if (capacity > INT_MAX) {
            ThrowMemoryException();
        }
        wchar_t* const buffer = result.GetBuffer(static_cast<int>(capacity));
        // Printing uses up an argument list, so each try needs a copy of its own.
        std::va_list copy;
        va_copy(copy, arguments);
        // A failure can mean too little room or a character that cannot be converted. Only the
        // second sets EILSEQ, and more room would never cure it; an old value left in errno must
        // not be taken for it.
        errno = 0;
        const int length = std::vswprintf(buffer, static_cast<std::size_t>(capacity), wideFormat.Ptr(), copy);
        const bool isMalformed = length < 0 && errno == EILSEQ;
        va_end(copy);
        result.ReleaseBuffer(std::max(length, 0));
        Require(!isMalformed, L"Format");
        if (length >= 0) {
            return CUnicodeString(result.Ptr(), length);
        }
    }
}

CUnicodeString Format(const wchar_t* format, ...)
{
    std::va_list arguments;
    va_start(arguments, format);
    CUnicodeString result = Vsprintf(format, arguments);
    va_end(arguments);
    return result;
}

CString Vsprintf(const char* format, std::va_list arguments)
{
    const CPlainLocale plainLocale;
    std::va_list copy;
    va_copy(copy, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, copy);
    va_end(copy);
    Require(length >= 0, L"Format");
    CString result;
    std::vsnprintf(result.GetBuffer(length), static_cast<std::size_t>(length) + 1, format, arguments);
    result.ReleaseBuffer(length);
    return result;
}

CString Format(const char* format, ...)
{
    std::va_list arguments;
    va_start(arguments, format);
    CString result = Vsprintf(format, arguments);
    va_end(arguments);
    return result;
}

CUnicodeString UnicodeStr(int value, int base)
{
    return numberText(value, base);
}

CUnicodeString UnicodeStr(unsigned value, int base)
{
    // long long holds all unsigned values, so 4294967295 gives "FFFFFFFF" in base 16 and never a
    // minus sign.
    return numberText(value, base);
}

CUnicodeString UnicodeFormatAddress(const void* address)
{
    return Format(L"0x%016llX", static_cast<unsigned long long>(reinterpret_cast<std::uintptr_t>(address)));
}

} // namespace Brv
