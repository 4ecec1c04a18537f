#include "Mosswick/TextFiles.h"

#include "Mosswick/ResourceFile.h"
#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/Errors.h"
#include "ObjectLibrary/File.h"
#include "ObjectLibrary/LastError.h"
#include "ObjectLibrary/WideText.h"

#include <algorithm>
#include <climits>
#include <memory>
#include <string>
#include <string_view>

using Brv::BigEndianUtf16CodePage;
using Brv::CBaseFile;
using Brv::CFile;
using Brv::CUnicodeString;
using Brv::Require;
using Brv::Utf16CodePage;

namespace {

constexpr const wchar_t* unitName = L"TextFiles";

constexpr std::string_view markOf(unsigned codePage)
{
    switch (codePage) {
    case Utf16CodePage:
        return "\xFF\xFE";
    case BigEndianUtf16CodePage:
        return "\xFE\xFF";
    case Brv::Utf8CodePage:
        return "\xEF\xBB\xBF";
    default:
        return {};
    }
}

std::string_view bytesOf(const void* data, int size)
{
    Require(size >= 0 && (data != nullptr || size == 0), unitName);
    return { static_cast<const char*>(data), static_cast<std::size_t>(size) };
}

std::string withSwappedBytes(std::string_view units)
{
    std::string result(units);
    for (std::size_t i = 0; i + 1 < result.size(); i += 2) {
        std::swap(result[i], result[i + 1]);
    }
    return result;
}

CUnicodeString decodeUtf16(std::string_view units)
{
    if (units.empty()) {
        return CUnicodeString();
    }
    const int size = static_cast<int>(units.size());
    const int length = MultiByteToWideChar(CP_UTF16, MB_ERR_INVALID_CHARS, units.data(), size, nullptr, 0);
    if (length == 0) {
        Require(GetLastError() == ERROR_NO_UNICODE_TRANSLATION, unitName);
        Brv::GenerateCheck(Brv::ERR_BAD_TEXT_FILE, CUnicodeString(), CUnicodeString(), CUnicodeString());
    }
    CUnicodeString text;
    wchar_t* const buffer = text.GetBuffer(length);
    Require(MultiByteToWideChar(CP_UTF16, MB_ERR_INVALID_CHARS, units.data(), size, buffer, length) == length, unitName);
    text.ReleaseBuffer(length);
    return text;
}

CUnicodeString decode(std::string_view bytes, unsigned codePage)
{
    switch (codePage) {
    case Utf16CodePage:
        return decodeUtf16(bytes);
    case BigEndianUtf16CodePage:
        return decodeUtf16(withSwappedBytes(bytes));
    default:
        return CUnicodeString(bytes.data(), static_cast<int>(bytes.size()), codePage);
    }
}

void replaceZeros(CUnicodeString& text)
{
    if (text.Find(0) >= 0) {
        const int length = text.Length();
        wchar_t* const buffer = text.GetBuffer(length);
        std::replace(buffer, buffer + length, L'\0', L' ');
        text.ReleaseBuffer(length);
    }
}

// The length of the text's next block. A character held as a surrogate pair stays whole.
int nextBlockLength(const CUnicodeString& text, int first)
{
    constexpr int maximum = 65536;
    if (text.Length() - first <= maximum) {
        return text.Length() - first;
    }
    const wchar_t last = text[first + maximum - 1];
    return last >= 0xD800 && last < 0xDC00 ? maximum - 1 : maximum;
}

} // namespace

unsigned DetectTextEncoding(const void* data, int size, unsigned defaultCodePage)
{
    const std::string_view bytes = bytesOf(data, size);
    for (const unsigned codePage : { Utf16CodePage, BigEndianUtf16CodePage }) {
        if (bytes.starts_with(markOf(codePage))) {
            return codePage;
        }
    }
    return defaultCodePage;
}

CUnicodeString ReadText(const void* data, int size, unsigned codePage)
{
    std::string_view bytes = bytesOf(data, size);
    codePage = DetectTextEncoding(data, size, codePage);
    // The system's own code page is UTF-8 too.
    const std::string_view mark = markOf(codePage == Brv::LosslessCodePage ? Brv::Utf8CodePage : codePage);
    if (bytes.starts_with(mark)) {
        bytes.remove_prefix(mark.size());
    }
    CUnicodeString text = decode(bytes, codePage);
    replaceZeros(text);
    return text;
}

CUnicodeString ReadTextFile(CBaseFile* file, unsigned codePage)
{
    Require(file != nullptr, unitName);
    Require(file->GetLength() <= INT_MAX, unitName);
    const int restLength = static_cast<int>(std::max(0LL, file->GetLength() - file->GetPosition()));
    const auto bytes = std::make_unique_for_overwrite<char[]>(restLength);
    // Not every file can be read at its end.
    const int size = restLength == 0 ? 0 : file->Read(bytes.get(), restLength);
    return ReadText(bytes.get(), size, codePage);
}

CUnicodeString ReadTextFile(const CUnicodeString& fileName, unsigned codePage)
{
    CFile file(fileName, CFile::ReadExisting);
    return ReadTextFile(&file, codePage);
}

CUnicodeString ReadTextResource(const wchar_t* name, const wchar_t* type, unsigned codePage, void* module)
{
    CResourceFile file(name, type, module);
    return ReadTextFile(&file, codePage);
}

void WriteTextFile(CBaseFile* file, const CUnicodeString& text, unsigned codePage)
{
    Require(file != nullptr, unitName);
    if (file->GetPosition() == 0) {
        const std::string_view mark = markOf(codePage);
        file->Write(mark.data(), static_cast<int>(mark.size()));
    }
    int blockLength = 0;
    for (int first = 0; first < text.Length(); first += blockLength) {
        blockLength = nextBlockLength(text, first);
        const std::string bytes = Brv::EncodeCodePage(text.Ptr() + first, blockLength, codePage);
        file->Write(bytes.data(), static_cast<int>(bytes.size()));
    }
}

void WriteTextFile(const CUnicodeString& fileName, const CUnicodeString& text, unsigned codePage)
{
    CFile file(fileName, CFile::WriteEmptied);
    WriteTextFile(&file, text, codePage);
    file.Close();
}
