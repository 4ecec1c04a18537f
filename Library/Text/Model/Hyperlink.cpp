#include "Text/Model/Hyperlink.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Languages/Unicode.h"
#include "ObjectLibrary/Archive.h"
#include "ObjectLibrary/Format.h"

#include <algorithm>
#include <string_view>

namespace {

constexpr const wchar_t* unitName = L"Text/Hyperlink";

const Brv::CClassRegistrar<CHyperlink> hyperlinkRegistrar(L"Text::Hyperlink");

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

THyperlinkScheme getScheme(const Brv::CUnicodeString& text)
{
    const Brv::CUnicodeString word = text.Mid(0, text.Find(L':'));
    for (const CSchemeName& name : SchemeNames) {
        if (word.CompareNoCase(name.Word) == 0) {
            return name.Scheme;
        }
    }
    return HS_NONE;
}

// A scheme without a word leaves the text as it is.
void addScheme(Brv::CUnicodeString& text, THyperlinkScheme scheme)
{
    for (const CSchemeName& name : SchemeNames) {
        if (name.Scheme == scheme) {
            const wchar_t* const separator = scheme == HS_NEWS || scheme == HS_MAILTO ? L":" : L"://";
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
    if (getScheme(text) == HS_FILE) {
        return;
    }
    Brv::CUnicodeString result;
    for (int i = 0; i < text.Length(); i++) {
        if (isEscape(text, i) || (text[i] < 0x80 && !isOneOf(escapedSymbols, text[i]))) {
            result += text[i];
        } else {
            appendEscaped(result, text[i]);
        }
    }
    text = result;
}

} // namespace

constinit Brv::CPtr<IRegExpChecker> CHyperlink::patterns[patternCount];

CHyperlink::CHyperlink(const IHyperlink* other)
{
    if (other != nullptr) {
        target = other->GetTarget();
        scheme = other->GetScheme();
        isFromUser = other->IsFromUser();
    }
}

bool CHyperlink::IsEqual(const IHyperlink* other) const
{
    Brv::Require(other != nullptr, unitName);
    return other->GetTarget() == target && other->GetScheme() == scheme;
}

void CHyperlink::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    archive.SerializeSmallValue(scheme);
    archive.Serialize(target);
    if (version >= 1) {
        archive.Serialize(isFromUser);
    } else {
        isFromUser = false;
    }
}

Brv::CArchive& operator<<(Brv::CArchive& archive, const CHyperlink& hyperlink)
{
    Brv::Require(archive.IsStoring(), unitName);
    const_cast<CHyperlink&>(hyperlink).Serialize(archive);
    return archive;
}

Brv::CArchive& operator>>(Brv::CArchive& archive, CHyperlink& hyperlink)
{
    Brv::Require(archive.IsLoading(), unitName);
    hyperlink.Serialize(archive);
    return archive;
}

THyperlinkScheme CHyperlink::ParseTarget(Brv::CUnicodeString& targetText, THyperlinkScheme wantedScheme) const
{
    initRegexps();
    Brv::CUnicodeString text = targetText;
    completeURI(text);
    THyperlinkScheme result = getScheme(text);
    if (wantedScheme != HS_NONE && wantedScheme != result) {
        if (result != HS_NONE) {
            removeScheme(text);
        }
        addScheme(text, wantedScheme);
        result = wantedScheme;
    }
    canonicalizeURI(text);
    targetText = text;
    // A wanted scheme that has no word is not in the text, which may be valid by another one.
    return getScheme(text) == result && checkURL(text) ? result : HS_NONE;
}

void CHyperlink::Deinitialize()
{
    for (Brv::CPtr<IRegExpChecker>& pattern : patterns) {
        pattern = nullptr;
    }
}

// Compiles the patterns that are not compiled yet.
void CHyperlink::initRegexps()
{
    if (std::none_of(patterns, patterns + patternCount, [](const auto& pattern) { return pattern.Ptr() == nullptr; })) {
        return;
    }
    // The patterns outlive any scratch manager in force at the moment.
    const Brv::CMemoryManagerSwitcher defaultManager(nullptr);
    using CText = Brv::CUnicodeString;

    const CText label = LR"([a-zA-Z0-9](([a-zA-Z0-9\-]*[a-zA-Z0-9])|)\.)";
    const CText lastLabel = LR"([a-zA-Z](([a-zA-Z0-9\-]*[a-zA-Z0-9])|))";
    const CText ipAddress = LR"(([0-9]+\.)+[0-9]+)";
    const CText domain = L"((" + label + L")*" + lastLabel + L"|" + ipAddress + L"|)";
    const CText domainAndPort = domain + L"(:[0-9]+|)";
    const CText userAndPassword = LR"([^:\@/]((:[^:\@/])|)\@)";
    const CText server = L"(" + userAndPassword + L"|)" + domainAndPort;

    const CText httpPath = LR"(/(([^;\?/]*/)*[^;\?/]*|)(\?[^;\?/]*|))";
    const CText ftpPath = LR"(/([^;/]+/)*[^;/]+(;type=[aid]|))";
    const CText filePath = LR"((/[^\\/\*\?"<>\:\|]+)*(/|))";
    const CText localHost = LR"([a-zA-Z0-9](([a-zA-Z0-9\.-_]|)[a-zA-Z0-9]|))";
    const CText diskDrive = LR"((/|)[A-Za-z]\:)";
    const CText mailHost = LR"((([a-z0-9]|[a-z0-9][a-z0-9\-]*[a-z0-9])\.)+[a-z0-9_][a-z0-9_]([a-z0-9_]|))";

    const CText texts[patternCount] = {
        LR"((www\.|web\.|home\.).*)",
        LR"((ftp\.|gopher\.|news\.|http\.|https\.).*)",
        LR"((/|\./|\.\./|[a-zA-Z]:[/\\]|\\\\).*)",
        LR"([a-z0-9_]+([.\-][a-z0-9_]+)*\@)" + mailHost,
        L"http://" + domainAndPort + L"(" + httpPath + L"|)",
        L"https://" + server + L"(" + httpPath + L"|)",
        L"ftp://" + server + L"((" + ftpPath + L")|)",
        L"[a-zA-Z]*://" + server + L"(/.*|)",
        LR"(mailto:[^\@]+\@)" + domain,
        L"file://(" + domain + L"|" + localHost + L"|" + diskDrive + L")(" + filePath + L"|)",
    };
    for (int i = 0; i < patternCount; i++) {
        if (patterns[i].Ptr() == nullptr) {
            patterns[i] = CreateRegExpChecker(texts[i], REF_Standard);
        }
    }
}

bool CHyperlink::matches(TPattern pattern, const Brv::CUnicodeString& text)
{
    Brv::Require(patterns[pattern].Ptr() != nullptr, unitName);
    return patterns[pattern]->Check(text.Ptr(), text.Length()) == IRegExpChecker::WholeTextMatches;
}

// Puts the scheme before a target that tells it by its form.
void CHyperlink::completeURI(Brv::CUnicodeString& text)
{
    text.Trim();
    Brv::CUnicodeString lower = text;
    lower.MakeLower();
    if (matches(prefixExp, lower)) {
        text = L"http://" + text;
    } else if (matches(schemeExp, lower)) {
        text = lower.Mid(0, lower.Find(L'.')) + L"://" + text;
    } else if (matches(localPathExp, lower)) {
        // The two backslashes of a network path become the slashes behind the scheme.
        text = (lower.Mid(0, 2) == L"\\\\" ? L"file:" : L"file://") + text;
    } else if (matches(emailExp, lower)) {
        text = L"mailto:" + text;
    }
}

bool CHyperlink::checkURL(const Brv::CUnicodeString& text)
{
    switch (getScheme(text)) {
        case HS_FTP:
            return matches(ftpExp, text);
        case HS_GOPHER:
            return matches(commonShemeExp, text);
        case HS_HTTP:
            return matches(httpExp, text);
        case HS_HTTPS:
            return matches(httpsExp, text);
        case HS_FILE:
            return matches(fileExp, text);
        case HS_NEWS:
            return true;
        case HS_MAILTO:
            return matches(mailtoExp, text);
        default:
            return false;
    }
}
