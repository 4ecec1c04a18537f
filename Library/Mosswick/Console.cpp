#include "Mosswick/Console.h"

#include "Mosswick/SystemCalls.h"
#include "Mosswick/TextTools.h"
#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/Console.h"
#include "ObjectLibrary/Format.h"
#include "ObjectLibrary/Handles.h"

#include <algorithm>
#include <string>
#include <string_view>

using Brv::CUnicodeString;
using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"Console";
constexpr const wchar_t* lineEnd = L"\r\n";

void* openStandardStream(unsigned number)
{
    void* const handle = GetStdHandle(number);
    CheckSystemCall(handle != INVALID_HANDLE_VALUE);
    return handle;
}

// Makes every line break CR LF. On a terminal a lone CR leads back to the start of its line.
CUnicodeString preprocessNewlines(const CUnicodeString& text, bool keepLoneCarriageReturns)
{
    int start = 0;
    int end = 0;
    int next = FindNextLine(text.Ptr(), start, end);
    if (next < 0) {
        return text;
    }
    std::wstring result;
    for (; next >= 0; next = FindNextLine(text.Ptr(), start, end)) {
        const bool isKept = keepLoneCarriageReturns && text[end] == L'\r' && next == end + 1;
        result.append(text.Ptr() + start, end - start).append(isKept ? L"\r" : lineEnd);
        start = next;
    }
    result.append(text.Ptr() + start, text.Length() - start);
    return CUnicodeString(result.data(), static_cast<int>(result.size()));
}

CUnicodeString formatted(const wchar_t* format, std::va_list arguments)
{
    Require(format != nullptr, unitName);
    return Brv::Vsprintf(format, arguments);
}

} // namespace

constinit CConsole Console;

CConsole::CWriteStream::CWriteStream(unsigned standardHandle) :
    handle(openStandardStream(standardHandle)),
    fileType(GetFileType(handle)),
    codePage(GetConsoleOutputCP())
{
    long long position = 0;
    if (fileType == FILE_TYPE_DISK && SetFilePointerEx(handle, 0, &position, FILE_CURRENT) && position == 0) {
        codePage = Brv::Utf16CodePage;
        constexpr std::string_view mark = "\xFF\xFE";
        writeFile(mark.data(), static_cast<int>(mark.size()));
    }
}

void CConsole::CWriteStream::Write(const CUnicodeString& text)
{
    // Not every character device is a terminal.
    if (fileType == FILE_TYPE_CHAR && writeToTerminal(text)) {
        return;
    }
    const CUnicodeString lines = preprocessNewlines(text, false);
    const std::string bytes = Brv::EncodeCodePage(lines.Ptr(), lines.Length(), codePage);
    writeFile(bytes.data(), static_cast<int>(bytes.size()));
}

bool CConsole::CWriteStream::writeToTerminal(const CUnicodeString& text)
{
    const CUnicodeString lines = preprocessNewlines(text, true);
    unsigned written = 0;
    return WriteConsoleW(handle, lines.Ptr(), static_cast<unsigned>(lines.Length()), &written, nullptr);
}

void CConsole::CWriteStream::writeFile(const void* data, int size)
{
    constexpr int maximumChunk = 4096;
    Require(size >= 0 && (data != nullptr || size == 0), unitName);
    const auto* const bytes = static_cast<const char*>(data);
    for (int first = 0; first < size; first += maximumChunk) {
        const auto chunk = static_cast<unsigned>(std::min(size - first, maximumChunk));
        unsigned written = 0;
        CheckSystemCall(WriteFile(handle, bytes + first, chunk, &written, nullptr));
        Require(written == chunk, unitName);
    }
}

void CConsole::Write(const CUnicodeString& text)
{
    if (text.IsEmpty()) {
        return;
    }
    const std::lock_guard guard(lock);
    if (!stream.has_value()) {
        stream.emplace(STD_OUTPUT_HANDLE);
    }
    stream->Write(text);
}

void CConsole::WriteLine(const CUnicodeString& text)
{
    Write(text);
    Write(lineEnd);
}

void CConsole::Printf(const wchar_t* format, ...)
{
    std::va_list arguments;
    va_start(arguments, format);
    const CUnicodeString text = formatted(format, arguments);
    va_end(arguments);
    Write(text);
}

void CConsole::PrintfLine(const wchar_t* format, ...)
{
    std::va_list arguments;
    va_start(arguments, format);
    const CUnicodeString text = formatted(format, arguments);
    va_end(arguments);
    WriteLine(text);
}
