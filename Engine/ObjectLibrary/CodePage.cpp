#include "ObjectLibrary/CodePage.h"

#include <unicode/ucnv.h>

#include <iterator>
#include <memory>

namespace Brv {

namespace {

constexpr char32_t badByteBase = 0xDC00;
constexpr char32_t replacement = 0xFFFD;

// The length of the valid UTF-8 sequence at `source`, or 0.
int sequenceLength(const unsigned char* source, int available)
{
    const unsigned char lead = source[0];
    const int length = lead < 0x80 ? 1 : lead < 0xC2 ? 0 : lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : lead < 0xF5 ? 4 : 0;
    if (length == 0 || length > available) {
        return 0;
    }
    for (int i = 1; i < length; i++) {
        if ((source[i] & 0xC0) != 0x80) {
            return 0;
        }
    }
    const bool isOverlong = (lead == 0xE0 && source[1] < 0xA0) || (lead == 0xF0 && source[1] < 0x90);
    const bool isOutside = (lead == 0xED && source[1] >= 0xA0) || (lead == 0xF4 && source[1] >= 0x90);
    return isOverlong || isOutside ? 0 : length;
}

int decodeUtf8(const char* text, int length, bool keepsBadBytes, wchar_t* buffer)
{
    const auto* source = reinterpret_cast<const unsigned char*>(text);
    const unsigned char* const end = source + length;
    wchar_t* place = buffer;
    while (source < end) {
        if (*source < 0x80) {
            *place++ = *source++;
            continue;
        }
        const int size = sequenceLength(source, static_cast<int>(end - source));
        if (size == 0) {
            *place++ = static_cast<wchar_t>(keepsBadBytes ? badByteBase + *source : replacement);
            source++;
            continue;
        }
        char32_t character = *source & (0x7F >> size);
        for (int k = 1; k < size; k++) {
            character = (character << 6) | (source[k] & 0x3F);
        }
        *place++ = static_cast<wchar_t>(character);
        source += size;
    }
    return static_cast<int>(place - buffer);
}

void appendUtf8(std::string& result, char32_t character)
{
    if (character < 0x80) {
        result += static_cast<char>(character);
        return;
    }
    const int size = character < 0x800 ? 2 : character < 0x10000 ? 3 : 4;
    result += static_cast<char>((0xF00 >> size) | (character >> (6 * (size - 1))));
    for (int k = size - 2; k >= 0; k--) {
        result += static_cast<char>(0x80 | ((character >> (6 * k)) & 0x3F));
    }
}

bool isHighSurrogate(char32_t character) { return character >= 0xD800 && character < 0xDC00; }
bool isLowSurrogate(char32_t character) { return character >= 0xDC00 && character < 0xE000; }

// The character at `index`, a surrogate pair held as two characters taken as one.
char32_t takeCharacter(const wchar_t* source, int length, int& index)
{
    const auto first = static_cast<char32_t>(source[index++]);
    if (isHighSurrogate(first) && index < length && isLowSurrogate(static_cast<char32_t>(source[index]))) {
        const auto second = static_cast<char32_t>(source[index++]);
        return 0x10000 + ((first - 0xD800) << 10) + (second - 0xDC00);
    }
    return first;
}

std::string encodeUtf8(const wchar_t* source, int length, bool keepsBadBytes)
{
    std::string result;
    result.reserve(length);
    for (int i = 0; i < length;) {
        const char32_t character = takeCharacter(source, length, i);
        if (keepsBadBytes && character >= badByteBase + 0x80 && character <= badByteBase + 0xFF) {
            result += static_cast<char>(character - badByteBase);
        } else if (character > 0x10FFFF || isHighSurrogate(character) || isLowSurrogate(character)) {
            result += '?';
        } else {
            appendUtf8(result, character);
        }
    }
    return result;
}

std::string encodeUtf16(const wchar_t* source, int length, bool hasHighByteFirst)
{
    std::string result;
    result.reserve(2 * static_cast<std::size_t>(length));
    const auto append = [&](char32_t unit) {
        const char low = static_cast<char>(unit);
        const char high = static_cast<char>(unit >> 8);
        result += hasHighByteFirst ? high : low;
        result += hasHighByteFirst ? low : high;
    };
    for (int i = 0; i < length;) {
        const char32_t character = takeCharacter(source, length, i);
        if (character > 0x10FFFF || isHighSurrogate(character) || isLowSurrogate(character)) {
            append('?');
        } else if (character > 0xFFFF) {
            append(0xD800 + ((character - 0x10000) >> 10));
            append(0xDC00 + (character & 0x3FF));
        } else {
            append(character);
        }
    }
    return result;
}

struct CConverterCloser {
    void operator()(UConverter* converter) const { ucnv_close(converter); }
};
using CConverter = std::unique_ptr<UConverter, CConverterCloser>;

// An unknown page is read as Latin, the page of most old texts.
CConverter openConverter(unsigned codePage)
{
    UErrorCode error = U_ZERO_ERROR;
    if (codePage == Utf16CodePage || codePage == BigEndianUtf16CodePage) {
        return CConverter(ucnv_open(codePage == Utf16CodePage ? "UTF-16LE" : "UTF-16BE", &error));
    }
    CConverter converter(ucnv_open(("windows-" + std::to_string(codePage)).c_str(), &error));
    if (U_FAILURE(error)) {
        error = U_ZERO_ERROR;
        converter.reset(ucnv_open(("cp" + std::to_string(codePage)).c_str(), &error));
    }
    if (U_FAILURE(error)) {
        error = U_ZERO_ERROR;
        converter.reset(ucnv_open("windows-1252", &error));
    }
    return converter;
}

} // namespace

int DecodeCodePage(const char* source, int length, unsigned codePage, wchar_t* buffer)
{
    if (codePage == Utf8CodePage || codePage == LosslessCodePage) {
        return decodeUtf8(source, length, codePage == LosslessCodePage, buffer);
    }
    const CConverter converter = openConverter(codePage);
    const char* const end = source + length;
    int count = 0;
    UErrorCode error = U_BUFFER_OVERFLOW_ERROR;
    while (error == U_BUFFER_OVERFLOW_ERROR) {
        UChar units[1024];
        UChar* unitsEnd = units;
        error = U_ZERO_ERROR;
        ucnv_toUnicode(converter.get(), &unitsEnd, std::end(units), &source, end, nullptr, true, &error);
        for (const UChar* unit = units; unit < unitsEnd; unit++) {
            if (U16_IS_TRAIL(*unit) && count > 0 && U16_IS_LEAD(buffer[count - 1])) {
                buffer[count - 1] = U16_GET_SUPPLEMENTARY(buffer[count - 1], *unit);
            } else if (count < length) {
                buffer[count++] = *unit;
            }
        }
    }
    return count;
}

std::string EncodeCodePage(const wchar_t* source, int length, unsigned codePage)
{
    if (codePage == Utf8CodePage || codePage == LosslessCodePage) {
        return encodeUtf8(source, length, codePage == LosslessCodePage);
    }
    if (codePage == Utf16CodePage || codePage == BigEndianUtf16CodePage) {
        return encodeUtf16(source, length, codePage == BigEndianUtf16CodePage);
    }
    std::string result;
    const CConverter converter = openConverter(codePage);
    UErrorCode error = U_ZERO_ERROR;
    ucnv_setFromUCallBack(converter.get(), UCNV_FROM_U_CALLBACK_STOP, nullptr, nullptr, nullptr, &error);
    for (int i = 0; i < length;) {
        const char32_t character = takeCharacter(source, length, i);
        UChar units[2];
        int unitCount = 0;
        UBool isBad = false;
        U16_APPEND(units, unitCount, 2, static_cast<UChar32>(character), isBad);
        char bytes[8];
        error = U_ZERO_ERROR;
        const int size = isBad ? 0 : ucnv_fromUChars(converter.get(), bytes, sizeof(bytes), units, unitCount, &error);
        if (isBad || U_FAILURE(error) || size == 0) {
            result += '?';
        } else {
            result.append(bytes, size);
        }
    }
    return result;
}

} // namespace Brv
