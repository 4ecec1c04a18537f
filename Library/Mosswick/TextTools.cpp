#include "Mosswick/TextTools.h"

#include "ObjectLibrary/Errors.h"

#include <algorithm>
#include <string>
#include <string_view>

using Brv::CArray;
using Brv::CUnicodeString;
using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"TextTools";

bool isLineBreak(wchar_t character)
{
    constexpr wchar_t lineSeparator = 0x2028;
    constexpr wchar_t paragraphSeparator = 0x2029;
    return (character >= L'\n' && character <= L'\r') || character == lineSeparator || character == paragraphSeparator;
}

CUnicodeString toString(std::wstring_view text)
{
    return CUnicodeString(text.data(), static_cast<int>(text.size()));
}

// Calls action(line, lineBreak) for each line; only the last one can be without a line break.
template<class TAction>
void forEachLine(const wchar_t* text, TAction action)
{
    int start = 0;
    int end = 0;
    for (int next = FindNextLine(text, start, end); next >= 0; next = FindNextLine(text, start, end)) {
        action(std::wstring_view(text + start, end - start), std::wstring_view(text + end, next - end));
        start = next;
    }
    if (text[start] != 0) {
        action(std::wstring_view(text + start), std::wstring_view());
    }
}

// Where the first piece of a line ends that is no longer than `width`.
std::size_t findCut(std::wstring_view line, std::size_t width)
{
    if (line.size() <= width || Brv::IsSpace(line[width])) {
        return std::min(line.size(), width);
    }
    const std::wstring_view piece = line.substr(0, width);
    const auto lastSpace = std::find_if(piece.rbegin(), piece.rend(), Brv::IsSpace);
    return lastSpace == piece.rend() ? width : piece.rend() - lastSpace;
}

std::wstring_view trimLeft(std::wstring_view text)
{
    return { std::find_if_not(text.begin(), text.end(), Brv::IsSpace), text.end() };
}

std::wstring_view trimRight(std::wstring_view text)
{
    return { text.begin(), std::find_if_not(text.rbegin(), text.rend(), Brv::IsSpace).base() };
}

} // namespace

int FindNextLine(const wchar_t* text, int position, int& lineEnd)
{
    Require(text != nullptr, unitName);
    while (text[position] != 0 && !isLineBreak(text[position])) {
        position++;
    }
    if (text[position] == 0) {
        return -1;
    }
    lineEnd = position;
    return position + (text[position] == L'\r' && text[position + 1] == L'\n' ? 2 : 1);
}

int FindPrevLine(const wchar_t* text, int position, int& lineStart)
{
    Require(text != nullptr, unitName);
    do {
        position--;
    } while (position >= 0 && !isLineBreak(text[position]));
    if (position < 0) {
        return -1;
    }
    lineStart = position + 1;
    return position > 0 && text[position] == L'\n' && text[position - 1] == L'\r' ? position - 1 : position;
}

void SplitIntoLines(const wchar_t* text, CArray<CUnicodeString>& lines)
{
    // The text may stand in the array.
    CArray<CUnicodeString> result;
    forEachLine(text, [&](std::wstring_view line, std::wstring_view) { result.Add(toString(line)); });
    result.MoveTo(lines);
}

CUnicodeString Indent(const wchar_t* text, const wchar_t* indent)
{
    Require(indent != nullptr, unitName);
    std::wstring result;
    forEachLine(text, [&](std::wstring_view line, std::wstring_view lineBreak) {
        result.append(indent).append(line).append(lineBreak);
    });
    return toString(result);
}

CUnicodeString Wrap(const wchar_t* text, const wchar_t* lineBreak, int width)
{
    Require(lineBreak != nullptr, unitName);
    Require(width >= 1, unitName);
    std::wstring result;
    forEachLine(text, [&](std::wstring_view line, std::wstring_view oldLineBreak) {
        while (true) {
            const std::size_t cut = findCut(line, width);
            result.append(trimRight(line.substr(0, cut)));
            line = trimLeft(line.substr(cut));
            if (line.empty()) {
                break;
            }
            result.append(lineBreak);
        }
        if (!oldLineBreak.empty()) {
            result.append(lineBreak);
        }
    });
    return toString(result);
}

void Split(const wchar_t* text, const wchar_t* separator, CArray<CUnicodeString>& parts, unsigned flags)
{
    Require(text != nullptr, unitName);
    Require(separator != nullptr && separator[0] != 0, unitName);
    const auto separatorLength = std::wcslen(separator);
    CArray<CUnicodeString> result;
    const auto addPart = [&](std::wstring_view part) {
        if ((flags & SF_TrimParts) != 0) {
            part = trimLeft(trimRight(part));
        }
        if (!part.empty() || (flags & SF_SkipEmptyParts) == 0) {
            result.Add(toString(part));
        }
    };
    for (const wchar_t* end = std::wcsstr(text, separator); end != nullptr; end = std::wcsstr(text, separator)) {
        addPart({ text, end });
        text = end + separatorLength;
    }
    addPart(text);
    result.MoveTo(parts);
}

CUnicodeString Join(const CArray<CUnicodeString>& strings, const wchar_t* separator)
{
    Require(separator != nullptr, unitName);
    std::wstring result;
    for (const CUnicodeString& string : strings) {
        if (&string != strings.begin()) {
            result.append(separator);
        }
        result.append(string.Ptr(), string.Length());
    }
    return toString(result);
}

CUnicodeString Trim(const CUnicodeString& text)
{
    CUnicodeString result(text);
    result.Trim();
    return result;
}
