#include "Mosswick/CharacterTools.h"

#include "Mosswick/SystemCalls.h"
#include "ObjectLibrary/Format.h"
#include "ObjectLibrary/WideText.h"

#include <string>

using Brv::CString;
using Brv::CUnicodeString;
using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"CharacterTools";

// Each character before the letter that stands for it.
constexpr std::string_view standardEscapes = "\rr\nn\tt\ff\vv\aa\\\\??\"\"''";

void appendEscaped(std::string& result, char byte)
{
    for (std::size_t i = 0; i < standardEscapes.size(); i += 2) {
        if (standardEscapes[i] == byte) {
            result += '\\';
            result += standardEscapes[i + 1];
            return;
        }
    }
    const auto code = static_cast<unsigned char>(byte);
    if (code >= ' ') {
        result += byte;
    } else {
        result += Brv::Format("\\%03o", code).Ptr();
    }
}

CString toString(const std::string& text)
{
    return CString(text.data(), static_cast<int>(text.size()));
}

} // namespace

CString EscapeChar(char byte)
{
    std::string result;
    appendEscaped(result, byte);
    return toString(result);
}

CString EscapeString(const char* text)
{
    Require(text != nullptr, unitName);
    std::string result;
    for (; *text != 0; text++) {
        appendEscaped(result, *text);
    }
    return toString(result);
}

CUnicodeString CharacterToString(unsigned codePoint)
{
    Require(codePoint < 0x110000, unitName);
    if (codePoint <= 0xFFFF) {
        const auto character = static_cast<wchar_t>(codePoint);
        return CUnicodeString(&character, 1);
    }
    const wchar_t surrogates[] = {
        static_cast<wchar_t>(0xD800 + ((codePoint - 0x10000) >> 10)),
        static_cast<wchar_t>(0xDC00 + (codePoint & 0x3FF)),
    };
    return CUnicodeString(surrogates, 2);
}

CStringSortKey::CStringSortKey(const wchar_t* text, unsigned locale, unsigned flags)
{
    Require(text != nullptr, unitName);
    flags |= LCMAP_SORTKEY;
    const int length = CheckSystemCall(LCMapStringW(locale, flags, text, -1, nullptr, 0));
    CheckSystemCall(LCMapStringW(locale, flags, text, -1, key.GetBuffer(length), length));
    key.ReleaseBuffer();
}
