/*
 * Holds link targets and judges whether a typed one is valid. ParseTarget has the completer
 * rewrite the text, reads the scheme back from the result and accepts it when checkURL matches it
 * against that scheme's pattern. The completer and the patterns are static and shared by all
 * links, so matches works only between a call of initRegexps and the next Deinitialize.
 */
#include "Text/Model/Hyperlink.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "ObjectLibrary/Archive.h"
#include "Text/Model/LinkTargets.h"

#include <algorithm>

namespace {

constexpr const wchar_t* unitName = L"Text/Hyperlink";

const Brv::CClassRegistrar<CHyperlink> hyperlinkRegistrar(L"Text::Hyperlink");

// The expression fits text that begins like a path: /a, ./a, ../a, C:\a, C:/a or \\a.
constinit CTargetCompleter targetCompleter(LR"((/|\./|\.\./|[a-zA-Z]:[/\\]|\\\\).*)");

} // namespace

// Null before any dynamic initializer runs; initRegexps takes null as "still to compile".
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
        // Version 0 has no such flag, and the object loaded into may hold an old one.
        isFromUser = false;
    }
}

Brv::CArchive& operator<<(Brv::CArchive& archive, const CHyperlink& hyperlink)
{
    Brv::Require(archive.IsStoring(), unitName);
    // Serialize serves both directions, hence the cast; storing, which is required above, only
    // reads the fields.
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
    const THyperlinkScheme result = targetCompleter.Complete(targetText, wantedScheme);
    // A wanted scheme that has no word is not in the text, which may be valid by another one.
    return GetTargetScheme(targetText) == result && checkURL(targetText) ? result : HS_NONE;
}

void CHyperlink::Deinitialize()
{
    targetCompleter.Release();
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

    // /a/b?x=1 is read as /, a/, b and ?x=1. A semicolon fits nowhere, nor does a slash behind the
    // question mark.
    const CText httpPath = LR"(/(([^;\?/]*/)*[^;\?/]*|)(\?[^;\?/]*|))";
    const CText ftpPath = LR"(/([^;/]+/)*[^;/]+(;type=[aid]|))";
    const CText filePath = LR"((/[^\\/\*\?"<>\:\|]+)*(/|))";
    const CText localHost = LR"([a-zA-Z0-9](([a-zA-Z0-9\.-_]|)[a-zA-Z0-9]|))";
    const CText diskDrive = LR"((/|)[A-Za-z]\:)";

    // Indexed by TPattern: the order here must be that of the enumeration.
    const CText texts[patternCount] = {
        L"http://" + domainAndPort + L"(" + httpPath + L"|)",
        L"https://" + server + L"(" + httpPath + L"|)",
        L"ftp://" + server + L"((" + ftpPath + L")|)",
        L"[a-zA-Z]*://" + server + L"(/.*|)",
        LR"(mailto:[^\@]+\@)" + domain,
        L"file://(" + domain + L"|" + localHost + L"|" + diskDrive + L")(" + filePath + L"|)",
    };
    for (int i = 0; i < patternCount; i++) {
        // If a compilation fails midway, the next call makes only those still missing.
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

bool CHyperlink::checkURL(const Brv::CUnicodeString& text)
{
    switch (GetTargetScheme(text)) {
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
            // Has no pattern: the scheme alone decides.
            return true;
        case HS_MAILTO:
            return matches(mailtoExp, text);
        // HS_NONE and HS_OTHER end here, so ParseTarget gives HS_NONE for both.
        default:
            return false;
    }
}
