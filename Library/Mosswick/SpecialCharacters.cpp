#include "Mosswick/SpecialCharacters.h"

#include <bit>

using Brv::CUnicodeString;

namespace {

constexpr int escapedDigitCount = 4;
constexpr int bitsInDigit = 4;

int digitCount(wchar_t character)
{
    const int needed = (std::bit_width(static_cast<unsigned>(character)) + bitsInDigit - 1) / bitsInDigit;
    return needed > escapedDigitCount ? needed : escapedDigitCount;
}

wchar_t* writeEscaped(wchar_t* place, wchar_t character, wchar_t escapeCharacter)
{
    *place++ = escapeCharacter;
    for (int shift = bitsInDigit * (digitCount(character) - 1); shift >= 0; shift -= bitsInDigit) {
        *place++ = L"0123456789ABCDEF"[static_cast<unsigned>(character) >> shift & 0xF];
    }
    return place;
}

} // namespace

CUnicodeString CoverSpecialCharacters(const CUnicodeString& text, const wchar_t* specialCharacters, wchar_t escapeCharacter)
{
    const auto isSpecial = [&](wchar_t character) {
        return character < L' ' || character == escapeCharacter || std::wcschr(specialCharacters, character) != nullptr;
    };
    int addedLength = 0;
    int length = 0;
    for (; text[length] != 0; length++) {
        if (isSpecial(text[length])) {
            addedLength += digitCount(text[length]);
        }
    }
    if (addedLength == 0) {
        return text;
    }
    CUnicodeString result;
    wchar_t* place = result.GetBuffer(length + addedLength);
    for (int i = 0; i < length; i++) {
        if (isSpecial(text[i])) {
            place = writeEscaped(place, text[i], escapeCharacter);
        } else {
            *place++ = text[i];
        }
    }
    result.ReleaseBuffer(length + addedLength);
    return result;
}

CUnicodeString UncoverSpecialCharacters(const CUnicodeString& text, wchar_t escapeCharacter)
{
    if (text.Find(escapeCharacter) < 0) {
        return text;
    }
    CUnicodeString result;
    wchar_t* const buffer = result.GetBuffer(text.Length());
    int length = 0;
    for (int i = 0; i < text.Length(); i++) {
        unsigned code = 0;
        if (text[i] == escapeCharacter && i + escapedDigitCount < text.Length()
            && text.Mid(i + 1, escapedDigitCount).Value(code, 16) && code != 0) {
            buffer[length++] = static_cast<wchar_t>(code);
            i += escapedDigitCount;
        } else {
            buffer[length++] = text[i];
        }
    }
    result.ReleaseBuffer(length);
    return result;
}
