#include "Languages/CodePages.h"

#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/Errors.h"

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
    constexpr char32_t noCharacter = 0xFFFD;
    std::string bytes;
    for (int byte = 0; byte < 256; byte++) {
        bytes += static_cast<char>(byte);
    }
    Brv::CUnicodeSet symbols;
    for (const char32_t symbol : Brv::DecodeCodePage(bytes.data(), static_cast<int>(bytes.size()), id)) {
        if (symbol != noCharacter) {
            symbols.Add(static_cast<int>(symbol));
        }
    }
    return symbols;
}

} // namespace CodePages
