/*
 * Answers questions about characters from ICU's property functions and turns short names and
 * UTF-16 text into strings. GetSymbol and CreateStringFromNames both resolve names through
 * symbolOfName, while Utf16ToUtf8 converts only what isValidUtf16 has let pass. No state is kept
 * apart from the set of letters, which GetLetters takes from a process-wide object.
 */
#include "Languages/Unicode.h"

#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/Errors.h"
#include "ObjectLibrary/ProcessWide.h"

#include <unicode/uchar.h>
#include <unicode/utf16.h>

#include <string_view>

namespace {

// Needs a 32-bit wchar_t: in 16 bits the value would be cut to 0xFFFF, and the range checks below
// would no longer stop anything.
constexpr wchar_t lastCharacter = 0x10FFFF;

struct CNamedSymbol {
    std::wstring_view Name;
    wchar_t Symbol;
};

constexpr CNamedSymbol namedSymbols[] = {
    { L"blt", 0x2022 },
};

// The name must match exactly, case included. Nothing is returned after InternalError, so the
// function relies on that call not coming back.
wchar_t symbolOfName(std::wstring_view name)
{
    for (const CNamedSymbol& symbol : namedSymbols) {
        if (symbol.Name == name) {
            return symbol.Symbol;
        }
    }
    Brv::InternalError(L"Unicode");
}

struct CLetters {
    Brv::CUnicodeSet Set;

    CLetters()
    {
        // Building the set costs 65536 lookups, which is why GetLetters keeps the finished object
        // process-wide instead of making one for each call.
        for (int character = 0; character <= 0xFFFF; character++) {
            if (u_isalpha(character)) {
                Set.Add(character);
            }
        }
    }
};

// Surrogates stand only in pairs, and nothing lies behind the last character.
bool isValidUtf16(const Brv::CUnicodeString& text)
{
    for (int i = 0; i < text.Length(); i++) {
        // A trail met here has no lead before it, because the branch below steps over the trail of
        // each good pair: D83D DE00 passes as one step, DE00 alone fails at once.
        if (text[i] > lastCharacter || text[i] < 0 || U16_IS_TRAIL(text[i])) {
            return false;
        }
        if (U16_IS_LEAD(text[i])) {
            i++;
            // The end is tested first, so that a lead in the last place fails without a read
            // behind the text.
            if (i == text.Length() || !U16_IS_TRAIL(text[i])) {
                return false;
            }
        }
    }
    return true;
}

} // namespace

namespace Unicode {

TBidirectionalCategory GetBidiCategory(wchar_t character)
{
    if (character < 0 || character > lastCharacter) {
        return BC_None;
    }
    switch (u_charDirection(character)) {
        case U_LEFT_TO_RIGHT:
            return BC_L;
        case U_LEFT_TO_RIGHT_EMBEDDING:
            return BC_LRE;
        case U_LEFT_TO_RIGHT_OVERRIDE:
            return BC_LRO;
        case U_RIGHT_TO_LEFT:
            return BC_R;
        case U_RIGHT_TO_LEFT_ARABIC:
            return BC_AL;
        case U_RIGHT_TO_LEFT_EMBEDDING:
            return BC_RLE;
        case U_RIGHT_TO_LEFT_OVERRIDE:
            return BC_RLO;
        case U_POP_DIRECTIONAL_FORMAT:
            return BC_PDF;
        case U_EUROPEAN_NUMBER:
            return BC_EN;
        case U_EUROPEAN_NUMBER_SEPARATOR:
            return BC_ES;
        case U_EUROPEAN_NUMBER_TERMINATOR:
            return BC_ET;
        case U_ARABIC_NUMBER:
            return BC_AN;
        case U_COMMON_NUMBER_SEPARATOR:
            return BC_CS;
        case U_DIR_NON_SPACING_MARK:
            return BC_NSM;
        case U_BOUNDARY_NEUTRAL:
            return BC_BN;
        case U_BLOCK_SEPARATOR:
            return BC_B;
        case U_SEGMENT_SEPARATOR:
            return BC_S;
        case U_WHITE_SPACE_NEUTRAL:
            return BC_WS;
        // U_OTHER_NEUTRAL has no case of its own and ends up here, together with the isolate
        // controls.
        default:
            return BC_ON;
    }
}

wchar_t GetMirroredPair(wchar_t character)
{
    return static_cast<wchar_t>(u_charMirror(character));
}

Brv::CUnicodeSet GetLetters()
{
    return Brv::ProcessWide<CLetters>().Set;
}

wchar_t GetSymbol(const wchar_t* name)
{
    return symbolOfName(name);
}

Brv::CUnicodeString CreateStringFromNames(const wchar_t* names)
{
    Brv::CUnicodeString result;
    std::wstring_view rest(names);
    // In "blt blt" the first space is at 3, so four characters go; then no space is found and the
    // rest is the last name. Two spaces in a row yield an empty name, which counts as unknown. An
    // empty list gives an empty string.
    while (!rest.empty()) {
        const std::size_t end = rest.find(L' ');
        result += symbolOfName(rest.substr(0, end));
        rest.remove_prefix(end == std::wstring_view::npos ? rest.size() : end + 1);
    }
    return result;
}

bool Utf16ToUtf8(const Brv::CUnicodeString& text, Brv::CString& result)
{
    if (!isValidUtf16(text)) {
        return false;
    }
    result = Brv::CString(text, Brv::Utf8CodePage);
    return true;
}

} // namespace Unicode
