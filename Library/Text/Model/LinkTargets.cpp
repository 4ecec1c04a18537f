/*
 * Turns a link target as typed into a full address with a scheme, and tells the scheme of an
 * address. Complete drives the work: a missing scheme is guessed from the form of the text,
 * exchanged if the caller wants another, and only then are slashes and escapes put in order. The
 * order matters, as the last step reads the scheme to spare files the escaping. One table of words
 * serves both to recognize schemes and to write them.
 */
#include "Text/Model/LinkTargets.h"

#include "Languages/Unicode.h"
#include "ObjectLibrary/Format.h"
#include "ObjectLibrary/Memory.h"

#include <string_view>

namespace {

struct CSchemeName {
    const wchar_t* Word;
    THyperlinkScheme Scheme;
};

constexpr CSchemeName SchemeNames[] = {
    { L"http", HS_HTTP },
    { L"https", HS_HTTPS },
    { L"ftp", HS_FTP },
    { L"gopher", HS_GOPHER },
    { L"file", HS_FILE },
    { L"news", HS_NEWS },
    { L"mailto", HS_MAILTO },
};

// A scheme without a word leaves the text as it is.
void addScheme(Brv::CUnicodeString& text, THyperlinkScheme scheme)
{
    for (const CSchemeName& name : SchemeNames) {
        if (name.Scheme == scheme) {
            const wchar_t* const separator = scheme == HS_NEWS || scheme == HS_MAILTO ? L":" : L"://";
            // The brackets join the separator to the string first, because two plain character
            // pointers cannot be added.
            text = name.Word + (separator + text);
            return;
        }
    }
}

void removeScheme(Brv::CUnicodeString& text)
{
    text.Delete(0, text.Find(L':') + 1);
    if (text.Mid(0, 2) == L"//") {
        text.Delete(0, 2);
    }
}

bool isOneOf(std::wstring_view set, wchar_t character)
{
    return set.find(character) != std::wstring_view::npos;
}

// Whether "%" and two hexadecimal digits stand at the position.
bool isEscape(const Brv::CUnicodeString& text, int position)
{
    constexpr std::wstring_view hexSymbols = L"0123456789ABCDEFabcdef";
    // The length is checked before the digits are read. In "a%2" the "%" stands at 1, and 1 < 3 -
    // 2 fails, so it is no escape.
    return text[position] == L'%' && position < text.Length() - 2 && isOneOf(hexSymbols, text[position + 1])
        && isOneOf(hexSymbols, text[position + 2]);
}

void appendEscaped(Brv::CUnicodeString& text, wchar_t character)
{
    Brv::CString bytes;
    // A character without an encoding is left out.
    if (Unicode::Utf16ToUtf8(Brv::CUnicodeString(&character, 1), bytes)) {
        for (int i = 0; i < bytes.Length(); i++) {
            text += Brv::Format(L"%%%02X", bytes[i]);
        }
    }
}

// Paths are written with slashes; all but those of files with the escapes of web addresses.
void canonicalizeURI(Brv::CUnicodeString& text)
{
    constexpr std::wstring_view escapedSymbols = L"% <>#\"{}|^[]`";
    for (int i = text.Find(L'\\'); i >= 0; i = text.Find(L'\\', i)) {
        text.SetAt(i, L'/');
    }
    if (GetTargetScheme(text) == HS_FILE) {
        return;
    }
    Brv::CUnicodeString result;
    for (int i = 0; i < text.Length(); i++) {
        // The "%" of an escape is kept and its digits pass as plain characters, so nothing is
        // escaped twice: "a%20b" stays as it is, while "50% off" becomes "50%25%20off".
        if (isEscape(text, i) || (text[i] < 0x80 && !isOneOf(escapedSymbols, text[i]))) {
            result += text[i];
        } else {
            appendEscaped(result, text[i]);
        }
    }
    text = result;
}

} // namespace

THyperlinkScheme GetTargetScheme(const Brv::CUnicodeString& target)
{
    const Brv::CUnicodeString word = target.Mid(0, target.Find(L':'));
    for (const CSchemeName& name : SchemeNames) {
        if (word.CompareNoCase(name.Word) == 0) {
            return name.Scheme;
        }
    }
    return HS_NONE;
}

THyperlinkScheme CTargetCompleter::Complete(Brv::CUnicodeString& target, THyperlinkScheme wantedScheme)
{
    // The steps work on a copy, so the caller's string keeps its old value if one of them throws.
    Brv::CUnicodeString text = target;
    addMissingScheme(text);
    THyperlinkScheme scheme = GetTargetScheme(text);
    if (wantedScheme != HS_NONE && wantedScheme != scheme) {
        if (scheme != HS_NONE) {
            removeScheme(text);
        }
        addScheme(text, wantedScheme);
        scheme = wantedScheme;
    }
    canonicalizeURI(text);
    target = text;
    return scheme;
}

void CTargetCompleter::Release()
{
    for (Brv::CPtr<IRegExpChecker>& pattern : patterns) {
        pattern = nullptr;
    }
}

bool CTargetCompleter::matches(TPattern pattern, const Brv::CUnicodeString& text)
{
    Brv::CPtr<IRegExpChecker>& checker = patterns[pattern];
    if (checker.Ptr() == nullptr) {
        // The texts must stand in the order of TPattern, whose values index this array and the
        // compiled patterns alike.
        const wchar_t* const texts[patternCount] = {
            LR"((www\.|web\.|home\.).*)",
            LR"((ftp\.|gopher\.|news\.|http\.|https\.).*)",
            localPathPattern,
            LR"([a-z0-9_]+([.\-][a-z0-9_]+)*\@(([a-z0-9]|[a-z0-9][a-z0-9\-]*[a-z0-9])\.)+[a-z0-9_][a-z0-9_]([a-z0-9_]|))",
        };
        // The pattern outlives any scratch manager in force at the moment.
        const Brv::CMemoryManagerSwitcher defaultManager(nullptr);
        checker = CreateRegExpChecker(texts[pattern], REF_Standard);
    }
    return checker->Check(text.Ptr(), text.Length()) == IRegExpChecker::WholeTextMatches;
}

// Puts the scheme before a target that tells it by its form.
void CTargetCompleter::addMissingScheme(Brv::CUnicodeString& target)
{
    target.Trim();
    Brv::CUnicodeString lower = target;
    lower.MakeLower();
    if (matches(hostExp, lower)) {
        target = L"http://" + target;
    } else if (matches(schemeWordExp, lower)) {
        target = lower.Mid(0, lower.Find(L'.')) + L"://" + target;
    } else if (matches(localPathExp, lower)) {
        // The two backslashes of a network path become the slashes behind the scheme.
        target = (lower.Mid(0, 2) == L"\\\\" ? L"file:" : L"file://") + target;
    } else if (matches(emailExp, lower)) {
        target = L"mailto:" + target;
    }
}
