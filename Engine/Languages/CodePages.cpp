/*
 * Finds the characters of an 8-bit code page by decoding all 256 byte values in it, so no tables
 * are kept here; GetId supplies the number for the one name it accepts.
 */
#include "Languages/CodePages.h"

#include "ObjectLibrary/Errors.h"

#include <string>
#include <string_view>

namespace CodePages {

unsigned GetId(const wchar_t* name)
{
    constexpr unsigned latinPage = 1252;
    Brv::Require(std::wstring_view(name) == L"Latin", L"CodePages");
    return latinPage;
}

Brv::CUnicodeSet GetSymbols(unsigned id)
{
    constexpr wchar_t noCharacter = 0xFFFD;
    std::string bytes;
    for (int byte = 0; byte < 256; byte++) {
        bytes += static_cast<char>(byte);
    }
    Brv::CUnicodeSet symbols;
    // The length is passed because the first byte is zero.
    const Brv::CUnicodeString characters(bytes.data(), static_cast<int>(bytes.size()), id);
    for (int i = 0; i < characters.Length(); i++) {
        if (characters[i] != noCharacter) {
            symbols.Add(characters[i]);
        }
    }
    return symbols;
}

} // namespace CodePages
