/*
 * Makes random identifiers and turns them into braced text and back. The text has 38 characters:
 * two braces, four hyphens and 32 hexadecimal digits. Writing and reading share this layout, so
 * text written here reads back as an equal identifier.
 */
#include "ObjectLibrary/Guid.h"

#include <sys/random.h>

#include <cerrno>
#include <cwchar>

namespace {

constexpr int guidTextLength = 38;
constexpr int unexpectedFailure = static_cast<int>(0x8000FFFF);

bool isHyphenPlace(int place)
{
    // The brace is at 0, so groups of 8, 4, 4 and 4 digits end just before these places.
    return place == 9 || place == 14 || place == 19 || place == 24;
}

int hexDigit(wchar_t character)
{
    if (character >= L'0' && character <= L'9') {
        return character - L'0';
    }
    // Setting this bit folds capitals onto small letters: 'F' (0x46) becomes 'f' (0x66) and gives
    // 15.
    const wchar_t lower = character | 0x20;
    return lower >= L'a' && lower <= L'f' ? lower - L'a' + 10 : -1;
}

} // namespace

int CoCreateGuid(GUID* guid)
{
    auto* place = reinterpret_cast<unsigned char*>(guid);
    std::size_t missing = sizeof(*guid);
    while (missing > 0) {
        // One call may give fewer bytes than asked or be interrupted by a signal, so the loop goes
        // on with the rest.
        const ssize_t count = getrandom(place, missing, 0);
        if (count < 0 && errno != EINTR) {
            return unexpectedFailure;
        }
        if (count > 0) {
            place += count;
            missing -= count;
        }
    }
    // The marks of a random identifier also keep it from being GUID_NULL.
    guid->Data3 = static_cast<std::uint16_t>((guid->Data3 & 0x0FFF) | 0x4000);
    guid->Data4[0] = static_cast<std::uint8_t>((guid->Data4[0] & 0x3F) | 0x80);
    return 0;
}

int StringFromGUID2(const GUID& guid, wchar_t* buffer, int length)
{
    if (length <= guidTextLength) {
        return 0;
    }
    const std::uint8_t* const d = guid.Data4;
    return std::swprintf(buffer, length, L"{%08X-%04X-%04X-%02X%02X-%02X%02X%02X%02X%02X%02X}", guid.Data1, guid.Data2, guid.Data3,
               d[0], d[1], d[2], d[3], d[4], d[5], d[6], d[7])
        + 1;
}

namespace Brv {

bool Value(const CUnicodeString& text, GUID& guid)
{
    if (text.Length() != guidTextLength || text[0] != L'{' || text[guidTextLength - 1] != L'}') {
        return false;
    }
    std::uint8_t bytes[16] = {};
    int digits = 0;
    for (int i = 1; i < guidTextLength - 1; i++) {
        if (isHyphenPlace(i)) {
            if (text[i] != L'-') {
                return false;
            }
            continue;
        }
        const int digit = hexDigit(text[i]);
        if (digit < 0) {
            return false;
        }
        // The first digit of a pair moves up when the second comes: '3' and 'F' give 0x03, then
        // 0x3F.
        bytes[digits / 2] = static_cast<std::uint8_t>(bytes[digits / 2] << 4 | digit);
        digits++;
    }
    // The result is written only from here on, so text that fails leaves it as it was.
    guid.Data1 = static_cast<std::uint32_t>(bytes[0]) << 24 | bytes[1] << 16 | bytes[2] << 8 | bytes[3];
    guid.Data2 = static_cast<std::uint16_t>(bytes[4] << 8 | bytes[5]);
    guid.Data3 = static_cast<std::uint16_t>(bytes[6] << 8 | bytes[7]);
    for (int i = 0; i < 8; i++) {
        guid.Data4[i] = bytes[8 + i];
    }
    return true;
}

} // namespace Brv
