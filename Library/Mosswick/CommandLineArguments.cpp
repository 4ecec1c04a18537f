#include "Mosswick/CommandLineArguments.h"

#include "Mosswick/TextFiles.h"
#include "ObjectLibrary/Errors.h"

#include <cwctype>
#include <string>

using Brv::CUnicodeString;
using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"CommandLineArguments";
constexpr Brv::CMessage ERR_MW_COMMAND_LINE_FILES_NESTED_TOO_DEEPLY(L"ERR_MW_COMMAND_LINE_FILES_NESTED_TOO_DEEPLY");

// The token that begins at `place`, which moves behind it.
CUnicodeString readToken(const wchar_t*& place)
{
    std::wstring token;
    bool isQuoted = false;
    for (; *place != 0 && (isQuoted || !std::iswspace(*place)); place++) {
        if (*place != L'"') {
            token += *place;
        } else if (isQuoted && place[1] == L'"') {
            token += *place++;
        } else {
            isQuoted = !isQuoted;
        }
    }
    return CUnicodeString(token.data(), static_cast<int>(token.size()));
}

} // namespace

CCommandLineArgument::CCommandLineArgument(const CUnicodeString& text) :
    text(text)
{
    const bool isSwitch = text.Length() >= 2 && (text[0] == L'-' || text[0] == L'/');
    if (!isSwitch) {
        value = text;
        return;
    }
    // The name has at least one character.
    const int colon = text.Find(L':', 2);
    if (colon < 0) {
        name = text.Mid(1, text.Length());
        return;
    }
    name = text.Mid(1, colon - 1);
    value = text.Mid(colon + 1, text.Length());
}

bool CCommandLineArgument::StringIs(const CUnicodeString& string, const CUnicodeString& keyword, const CUnicodeString& shortestForm)
{
    if (shortestForm.IsEmpty()) {
        Require(!keyword.IsEmpty(), unitName);
        return string.CompareNoCase(keyword) == 0;
    }
    const auto keywordBeginsWith = [&](const CUnicodeString& prefix) {
        return prefix.Length() <= keyword.Length() && keyword.CompareSubstrNoCase(0, prefix.Ptr(), 0);
    };
    Require(keywordBeginsWith(shortestForm), unitName);
    return string.Length() >= shortestForm.Length() && keywordBeginsWith(string);
}

bool CCommandLineArgument::NameIs(const CUnicodeString& keyword, const CUnicodeString& shortestForm) const
{
    return StringIs(name, keyword, shortestForm);
}

bool CCommandLineArgument::ValueIs(const CUnicodeString& keyword, const CUnicodeString& shortestForm) const
{
    return StringIs(value, keyword, shortestForm);
}

bool CCommandLineArgument::TextIs(const CUnicodeString& keyword, const CUnicodeString& shortestForm) const
{
    return StringIs(text, keyword, shortestForm);
}

const CCommandLineArgument& CCommandLineArguments::Item(int index) const
{
    Require(index >= 0 && index < Count(), unitName);
    return arguments[index];
}

void CCommandLineArguments::InsertAt(const CCommandLineArgument& argument, int index)
{
    Require(index >= 0 && index <= Count(), unitName);
    arguments.InsertAt(argument, index);
}

void CCommandLineArguments::Delete(int index)
{
    Require(index >= 0 && index < Count(), unitName);
    arguments.DeleteAt(index);
}

void CCommandLineArguments::parse(const CUnicodeString& commandLine, unsigned flags, int fileDepth)
{
    const wchar_t* place = commandLine.Ptr();
    while (true) {
        while (std::iswspace(*place)) {
            place++;
        }
        if (*place == 0) {
            return;
        }
        const CUnicodeString token = readToken(place);
        const bool isExpanded = (flags & CLF_ExpandResponseFiles) != 0 && token.Length() >= 2 && token[0] == L'@';
        if (!isExpanded) {
            Add(token);
        } else if (token[1] == L'@') {
            Add(token.Mid(1, token.Length()));
        } else {
            parseFile(token.Mid(1, token.Length()), flags, fileDepth + 1);
        }
    }
}

void CCommandLineArguments::parseFile(const CUnicodeString& fileName, unsigned flags, int fileDepth)
{
    // Files that name each other would never end.
    constexpr int maximumDepth = 16;
    if (fileDepth > maximumDepth) {
        Brv::GenerateCheck(ERR_MW_COMMAND_LINE_FILES_NESTED_TOO_DEEPLY, fileName, CUnicodeString(), CUnicodeString());
    }
    constexpr unsigned systemCodePage = 0;
    parse(ReadTextFile(fileName, systemCodePage), flags, fileDepth);
}
