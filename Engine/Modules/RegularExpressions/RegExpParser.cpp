/*
 * Translates the expression in one left-to-right pass that runs entirely inside the constructor,
 * so a finished object already holds either the whole pattern or an error. Each step of the loop
 * reads one part at the shared position, moves past it and leaves in lastPart what a following '*'
 * or '+' would apply to. The first failure makes IsValid false, which ends the loop; the pattern
 * built so far is then only a fragment.
 */
#include "Modules/RegularExpressions/RegExpParser.h"

#include <algorithm>
#include <cstdio>

wchar_t EncodableCharacter(wchar_t character)
{
    constexpr wchar_t replacement = 0xFFFD;
    // The code points from 0xD800 to 0xDFFF are halves of UTF-16 pairs and no characters of their
    // own. The test below zero matters where wchar_t is signed.
    const bool isSurrogate = character >= 0xD800 && character <= 0xDFFF;
    return isSurrogate || character < 0 || character > 0x10FFFF ? replacement : character;
}

CRegExpParser::CRegExpParser(const Brv::CUnicodeString& expression, IRegExpCompilerCallback* callback) :
    expression(expression),
    callback(callback)
{
    while (IsValid() && !isAtEnd()) {
        parsePart();
    }
    if (IsValid() && !openGroups.IsEmpty()) {
        // Last() is the innermost group still open, so "(a(b" reports position 2.
        fail(openGroups.Last(), L"The group is not closed");
    }
}

void CRegExpParser::fail(int where, const wchar_t* description)
{
    errorPosition = where;
    errorDescription = description;
}

void CRegExpParser::parsePart()
{
    const wchar_t sign = expression[position];
    switch (sign) {
        case L'(':
            openGroups.Add(position);
            position++;
            pattern += "(?:";
            lastPart = Nothing;
            return;
        case L')':
            parseGroupEnd();
            return;
        case L'|':
            position++;
            pattern += '|';
            lastPart = Nothing;
            return;
        case L'*':
        case L'+':
            parseRepetition(sign);
            return;
        case L'[':
            parseSet();
            return;
        case L'.':
            position++;
            pattern += '.';
            lastPart = Atom;
            return;
        default:
            break;
    }
    if (callback != nullptr && sign == L'@' && position + 1 < expression.Length() && expression[position + 1] == L'(') {
        parseReference();
        return;
    }
    // Whatever has no case above is literal here, '?', '{' and '$' included. An escaped sign
    // arrives here too: "\(" is written as \x{28}.
    const wchar_t character = takeCharacter();
    appendCharacter(character);
    namedCharacters.Add(character);
    lastPart = Atom;
}

void CRegExpParser::parseGroupEnd()
{
    if (openGroups.IsEmpty()) {
        fail(position, L"There is no group to close");
        return;
    }
    openGroups.DeleteAt(openGroups.Size() - 1);
    position++;
    pattern += ')';
    lastPart = Atom;
}

void CRegExpParser::parseRepetition(wchar_t sign)
{
    if (lastPart == Nothing) {
        fail(position, L"There is nothing to repeat");
        return;
    }
    position++;
    // Stacked signs fold into one: "a+*" and "a*+" both end as '*', while "a++" keeps its single
    // '+'. The replacement below may touch pattern.back() because after a Repetition that
    // character is the sign itself.
    if (lastPart == Atom) {
        pattern += static_cast<char>(sign);
    } else if (sign == L'*') {
        // RE2 takes one sign only; together they mean '*' when either does.
        pattern.back() = '*';
    }
    lastPart = Repetition;
}

void CRegExpParser::parseReference()
{
    const int nameStart = position + 2;
    // The name ends at the first ')', so it cannot contain one.
    const int nameEnd = expression.Find(L')', nameStart);
    if (nameEnd < 0) {
        fail(position, L"The dictionary reference is not closed");
        return;
    }
    callback->ResolveDictionaryReference(expression.Mid(nameStart, nameEnd - nameStart), 0, 0);
    position = nameEnd + 1;
    lastPart = Atom;
}

void CRegExpParser::parseSet()
{
    const int start = position;
    position++;
    const bool isExcluded = isNext(L'^');
    if (isExcluded) {
        position++;
    }
    // A ']' directly after the opening is not taken as a member: "[]" and "[^]" are both errors. A
    // literal one needs a backslash.
    if (isNext(L']')) {
        fail(start, L"The set is empty");
        return;
    }
    pattern += isExcluded ? "[^" : "[";
    while (IsValid() && !isAtEnd() && !isNext(L']')) {
        parseSetMember(isExcluded);
    }
    // The IsValid test keeps an error raised by a member, such as a trailing backslash, from being
    // overwritten by this one.
    if (IsValid() && isAtEnd()) {
        fail(start, L"The set is not closed");
    }
    position++;
    pattern += ']';
    lastPart = Atom;
}

void CRegExpParser::parseSetMember(bool isExcluded)
{
    // Only plain characters make a range: in "\.-_" the hyphen stands for itself.
    const int start = position;
    const bool isPlain = !isNext(L'\\');
    const wchar_t first = takeCharacter();
    wchar_t last = first;
    // A hyphen just before ']' or a backslash is a member of its own, so "[a-]" holds 'a' and '-'.
    const bool isRange = isPlain && isNext(L'-') && position + 1 < expression.Length() && expression[position + 1] != L']'
        && expression[position + 1] != L'\\';
    if (isRange) {
        position++;
        last = takeCharacter();
    }
    if (last < first) {
        fail(start, L"The range is in the wrong order");
        return;
    }
    appendCharacter(first);
    if (isRange) {
        pattern += '-';
        appendCharacter(last);
    }
    // "[a-c]" names a, b and c. The bound 0xFFFF limits the walk through a very wide range, and an
    // int counter can step past that bound and end the loop.
    for (int character = first; !isExcluded && character <= std::min<int>(last, 0xFFFF); character++) {
        namedCharacters.Add(character);
    }
}

wchar_t CRegExpParser::takeCharacter()
{
    if (isNext(L'\\')) {
        position++;
        if (isAtEnd()) {
            fail(position - 1, L"A character is missing behind the backslash");
            return 0;
        }
    }
    return expression[position++];
}

void CRegExpParser::appendCharacter(wchar_t character)
{
    char code[16];
    // The longest code, \x{10FFFF}, takes ten characters and the closing zero, which fits the
    // buffer.
    std::snprintf(code, sizeof(code), "\\x{%X}", static_cast<unsigned>(EncodableCharacter(character)));
    pattern += code;
}
