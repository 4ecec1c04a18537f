// Reads a regular expression in the engine's syntax and writes it as one for RE2.
//
// Each character goes over as its code, \x{41}: nothing that the engine takes literally can
// mean something to RE2.
#pragma once

#include "BrevoObjects/Array.h"
#include "BrevoObjects/UnicodeSet.h"
#include "Interfaces/RegularExpressions.h"

#include <string>

class CRegExpParser {
public:
    // Dictionary references are told to `callback`; without one, '@' is an ordinary character.
    CRegExpParser(const Brv::CUnicodeString& expression, IRegExpCompilerCallback* callback);

    bool IsValid() const { return errorDescription.IsEmpty(); }
    int ErrorPosition() const { return errorPosition; }
    const Brv::CUnicodeString& ErrorDescription() const { return errorDescription; }
    const std::string& Pattern() const { return pattern; }
    // The characters that stand in the expression or in a range of it, excluding sets aside.
    const Brv::CUnicodeSet& NamedCharacters() const { return namedCharacters; }

private:
    enum TLastPart {
        Nothing,
        Atom,
        Repetition
    };

    Brv::CUnicodeString expression;
    IRegExpCompilerCallback* callback;
    int position = 0;
    TLastPart lastPart = Nothing;
    // The positions of the groups that are open here.
    Brv::CArray<int> openGroups;

    std::string pattern;
    Brv::CUnicodeSet namedCharacters;
    int errorPosition = -1;
    Brv::CUnicodeString errorDescription;

    bool isAtEnd() const { return position >= expression.Length(); }
    bool isNext(wchar_t character) const { return !isAtEnd() && expression[position] == character; }
    void fail(int where, const wchar_t* description);
    void parsePart();
    void parseGroupEnd();
    void parseRepetition(wchar_t sign);
    void parseReference();
    void parseSet();
    void parseSetMember(bool isExcluded);
    // The next character, without the backslash that may stand before it.
    wchar_t takeCharacter();
    void appendCharacter(wchar_t character);
};

// A character that UTF-8 cannot hold counts as U+FFFD, in expressions and in texts.
wchar_t EncodableCharacter(wchar_t character);
