// The targets of links as users type them and as they are kept, for the links of both text models.
//
//   "www.example.com/my page"    ->    "http://www.example.com/my%20page", HS_HTTP
#pragma once

#include "Interfaces/RegularExpressions.h"
#include "Text/Model/IHyperlink.h"

// HS_NONE without a known word before the first colon.
THyperlinkScheme GetTargetScheme(const Brv::CUnicodeString& target);

// Tells the scheme of a target without one by its form. The patterns are compiled on their first
// use and may be released at any time.
class CTargetCompleter {
public:
    // `localPathPattern` says what a path to a file looks like: the text models differ there.
    constexpr explicit CTargetCompleter(const wchar_t* localPathPattern) : localPathPattern(localPathPattern) {}

    // Completes the target, gives it the wanted scheme unless that is HS_NONE, and writes it in
    // canonical form. Gives the scheme that it has then.
    THyperlinkScheme Complete(Brv::CUnicodeString& target, THyperlinkScheme wantedScheme);
    void Release();

private:
    enum TPattern {
        hostExp,
        schemeWordExp,
        localPathExp,
        emailExp,
        patternCount
    };

    const wchar_t* localPathPattern;
    Brv::CPtr<IRegExpChecker> patterns[patternCount];

    bool matches(TPattern pattern, const Brv::CUnicodeString& text);
    void addMissingScheme(Brv::CUnicodeString& target);
};
