/*
 * Decodes UTF-16 bytes into wide characters, and builds sort keys with ICU. Both functions check
 * their arguments first and report failure through failWith, which sets the last error and gives
 * the 0 they return. A sort key needs its text turned back into UTF-16 and a collator, opened for
 * the one call and closed by its owning pointer.
 */
#include "ObjectLibrary/WideText.h"

#include "ObjectLibrary/LastError.h"

#include <unicode/ucol.h>
#include <unicode/uloc.h>
#include <unicode/unistr.h>
#include <unicode/utf16.h>

#include <memory>

namespace {

char16_t unitAt(const unsigned char* bytes, int index)
{
    // The low byte comes first: 0x41 0x04 gives 0x0441. Reading byte by byte asks no alignment of
    // the source.
    return static_cast<char16_t>(bytes[2 * index] | bytes[2 * index + 1] << 8);
}

int failWith(unsigned code)
{
    SetLastError(code);
    return 0;
}

struct CCollatorCloser {
    void operator()(UCollator* collator) const { ucol_close(collator); }
};
using CCollator = std::unique_ptr<UCollator, CCollatorCloser>;

CCollator openCollator(unsigned locale, unsigned flags)
{
    char name[ULOC_FULLNAME_CAPACITY] = {};
    UErrorCode error = U_ZERO_ERROR;
    uloc_getLocaleForLCID(locale, name, sizeof(name), &error);
    // An unknown language sorts as any text does.
    const bool isKnown = U_SUCCESS(error);
    // ICU functions do nothing when handed a failure code, so that of a failed lookup must be
    // cleared before the collator is opened.
    error = U_ZERO_ERROR;
    CCollator collator(ucol_open(isKnown ? name : "", &error));
    if (U_FAILURE(error)) {
        return nullptr;
    }
    const bool ignoresCase = (flags & NORM_IGNORECASE) != 0;
    if ((flags & NORM_IGNORENONSPACE) != 0) {
        ucol_setStrength(collator.get(), UCOL_PRIMARY);
        // Primary strength drops accents and case together; the case level brings case back. With
        // NORM_IGNORENONSPACE alone, "a" equals "á" but not "A"; with both flags all three are
        // equal.
        ucol_setAttribute(collator.get(), UCOL_CASE_LEVEL, ignoresCase ? UCOL_OFF : UCOL_ON, &error);
    } else if (ignoresCase) {
        ucol_setStrength(collator.get(), UCOL_SECONDARY);
    }
    return collator;
}

// A surrogate pair held as two characters becomes one again.
icu::UnicodeString utf16Of(const wchar_t* text)
{
    icu::UnicodeString result;
    for (; *text != 0; text++) {
        result.append(static_cast<UChar32>(*text));
    }
    return result;
}

} // namespace

int MultiByteToWideChar(unsigned codePage, unsigned, const void* bytes, int size, wchar_t* buffer, int length)
{
    if (codePage != CP_UTF16) {
        return failWith(ERROR_INVALID_PARAMETER);
    }
    if (size % 2 != 0) {
        return failWith(ERROR_NO_UNICODE_TRANSLATION);
    }
    const auto* const source = static_cast<const unsigned char*>(bytes);
    const int unitCount = size / 2;
    int characterCount = 0;
    for (int i = 0; i < unitCount; i++) {
        wchar_t character = unitAt(source, i);
        if (U16_IS_SURROGATE(character)) {
            // The test for the last unit must stand before the second unitAt, which would
            // otherwise read past the bytes.
            if (!U16_IS_LEAD(character) || i + 1 == unitCount || !U16_IS_TRAIL(unitAt(source, i + 1))) {
                return failWith(ERROR_NO_UNICODE_TRANSLATION);
            }
            i++;
            // The index is on the trail already, while character still holds the lead: 0xD83D and
            // 0xDE00 give 0x1F600.
            character = U16_GET_SUPPLEMENTARY(character, unitAt(source, i));
        }
        if (buffer != nullptr) {
            // Tested before writing, so a text that fills the buffer exactly succeeds. No
            // terminator is added.
            if (characterCount == length) {
                return failWith(ERROR_INSUFFICIENT_BUFFER);
            }
            buffer[characterCount] = character;
        }
        characterCount++;
    }
    return characterCount;
}

int LCMapStringW(unsigned locale, unsigned flags, const wchar_t* text, int textLength, void* buffer, int size)
{
    if (text == nullptr || textLength != -1 || (flags & LCMAP_SORTKEY) == 0) {
        return failWith(ERROR_INVALID_PARAMETER);
    }
    const CCollator collator = openCollator(locale, flags);
    if (collator == nullptr) {
        return failWith(ERROR_NOT_ENOUGH_MEMORY);
    }
    const icu::UnicodeString source = utf16Of(text);
    const int keyLength = ucol_getSortKey(
        collator.get(), source.getBuffer(), source.length(), static_cast<std::uint8_t*>(buffer), buffer == nullptr ? 0 : size);
    // ICU gives the full key length even when the buffer is too small, so a length above size
    // means that the key was cut off.
    return buffer != nullptr && keyLength > size ? failWith(ERROR_INSUFFICIENT_BUFFER) : keyLength;
}
