/*
 * Checks the reading and writing of texts in UTF-16 of both byte orders, in UTF-8 and in 8-bit
 * code pages, from memory, files and resources. A UTF-16 mark at the start of the bytes wins over
 * the code page that the caller names. Read texts hold one character for each code point, so
 * surrogate pairs are joined on the way in and split again when UTF-16 is written.
 */
#include "Mosswick/TextFiles.h"

#include "BrevoObjects/MemoryFile.h"
#include "BrevoObjects/ModuleInfo.h"
#include "ObjectLibrary/Resources.h"
#include "Support/Expect.h"
#include "Support/TemporaryFolder.h"

#include <string>

using Brv::CMemoryFile;
using Brv::CUnicodeString;

namespace {

CUnicodeString read(const std::string& bytes, unsigned codePage)
{
    return ReadText(bytes.data(), static_cast<int>(bytes.size()), codePage);
}

std::string written(const CUnicodeString& text, unsigned codePage)
{
    CMemoryFile file(1024);
    WriteTextFile(&file, text, codePage);
    return std::string(reinterpret_cast<const char*>(file.GetBuffer()), file.GetLength());
}

TEST(TextFilesTest, MarkTellsTheEncoding)
{
    EXPECT_EQ(DetectTextEncoding("\xFF\xFE", 2, 1252), 1200u);
    EXPECT_EQ(DetectTextEncoding("\xFE\xFF", 2, 1252), 1201u);
    EXPECT_EQ(DetectTextEncoding("\xFF", 1, 1252), 1252u);
    EXPECT_EQ(DetectTextEncoding(nullptr, 0, 1252), 1252u);
    // The UTF-8 mark does not change the answer here; the caller's code page comes back.
    EXPECT_EQ(DetectTextEncoding("\xEF\xBB\xBF", 3, 1252), 1252u);
}

TEST(TextFilesTest, BytesAreDecoded)
{
    // Bytes with zeros among them are given with their length, since a plain literal would end at
    // the first zero. D8 3D DE 00 is one pair: 0x10000 + (0x3D << 10) + 0x200 = 0x1F600. Zero
    // characters inside a text are read as spaces.
    const struct {
        std::string Bytes;
        unsigned CodePage;
        const wchar_t* Text;
    } cases[] = {
        { "", 1200, L"" },
        { { "\xFF\xFE", 2 }, 0, L"" },
        { { "\xFF\xFE\x41\0", 4 }, 65001, L"A" },
        { { "\xFE\xFF\0\x41\xD8\x3D\xDE\0", 8 }, 1252, L"A\U0001F600" },
        { { "\0\x41", 2 }, 1201, L"A" },
        { "\xEF\xBB\xBF\xD0\x96", 65001, L"Ж" },
        { "\xEF\xBB\xBF\x41", 0, L"A" },
        { "\xEF\xBB\xBF\x41", 1252, L"ï»¿A" },
        { "\xC6", 1251, L"Ж" },
        { { "a\0b", 3 }, 1252, L"a b" },
        { { "\xFF\xFE\x41\0\0\0", 6 }, 0, L"A " },
    };
    for (const auto& [bytes, codePage, text] : cases) {
        EXPECT_EQ(read(bytes, codePage), CUnicodeString(text));
    }
}

TEST(TextFilesTest, MalformedUtf16IsRefused)
{
    // The refused inputs are half a unit behind the mark, a high surrogate followed by an ordinary
    // letter, and a single byte.
    EXPECT_CHECK(read("\xFF\xFE\x41", 0), Brv::ERR_BAD_TEXT_FILE);
    EXPECT_CHECK(read(std::string("\x3D\xD8\x41\0", 4), 1200), Brv::ERR_BAD_TEXT_FILE);
    EXPECT_CHECK(read("\x41", 1201), Brv::ERR_BAD_TEXT_FILE);
    EXPECT_INTERNAL_ERROR_IN(ReadText(nullptr, 1, 0), L"TextFiles");
}

TEST(TextFilesTest, TextIsEncodedBehindItsMark)
{
    EXPECT_EQ(written(L"", 1200), "\xFF\xFE");
    EXPECT_EQ(written(L"A\U0001F600", 1200), std::string("\xFF\xFE\x41\0\x3D\xD8\0\xDE", 8));
    EXPECT_EQ(written(L"A\U0001F600", 1201), std::string("\xFE\xFF\0\x41\xD8\x3D\xDE\0", 8));
    EXPECT_EQ(written(L"A\n\xD83D\xDE00", 65001), "\xEF\xBB\xBF\x41\n\xF0\x9F\x98\x80");
    // A surrogate without its partner has no encoding and is written as a question mark, in UTF-16
    // too.
    EXPECT_EQ(written(L"Ж\xD800", 1251), "\xC6?");
    EXPECT_EQ(written(L"\xD800", 1200), std::string("\xFF\xFE?\0", 4));
}

TEST(TextFilesTest, TextIsAppendedWithoutAMark)
{
    CMemoryFile file(16);
    WriteTextFile(&file, L"A", 65001);
    WriteTextFile(&file, L"B", 65001);
    // Only a write at the start of the file puts a mark: 3 bytes of mark, A and B make 5.
    EXPECT_EQ(file.GetLength(), 5);
    file.Seek(4, CMemoryFile::Begin);
    EXPECT_EQ(ReadTextFile(&file, 65001), CUnicodeString(L"B"));
    EXPECT_EQ(ReadTextFile(&file, 65001), CUnicodeString());
}

TEST(TextFilesTest, LongTextsComeBackFromTheDisk)
{
    const Testing::CTemporaryFolder folder;
    // The pairs fall on every border between blocks.
    CUnicodeString text(L"a");
    for (int i = 0; i < 100'000; i++) {
        text += L"\xD83D\xDE00";
    }
    // The text has two characters for each pair, but reading gives one, so the expected text is
    // built separately.
    CUnicodeString whole(L"a");
    for (int i = 0; i < 100'000; i++) {
        whole += L'\U0001F600';
    }
    for (const unsigned codePage : { 1200, 1201, 65001 }) {
        // The file is read with 65001 whatever it was written with; the UTF-16 marks have to
        // correct that.
        WriteTextFile(folder / L"a.txt", text, codePage);
        EXPECT_TRUE(ReadTextFile(folder / L"a.txt", 65001) == whole) << codePage;
    }
}

TEST(TextFilesTest, ResourcesAreReadAsTexts)
{
    // A static initializer runs once, so repeating the test in one process does not add the
    // resources again.
    static const bool isAdded = [] {
        void* const module = Brv::GetCurrentModuleHandle();
        Brv::AddResource(module, L"Text", L"TextFilesTest", "\xD0\x96", 2);
        Brv::AddResource(module, L"Empty", L"TextFilesTest", "", 0);
        return true;
    }();
    EXPECT_TRUE(isAdded);
    EXPECT_EQ(ReadTextResource(L"Text", L"TextFilesTest", 65001, nullptr), CUnicodeString(L"Ж"));
    EXPECT_EQ(ReadTextResource(L"Empty", L"TextFilesTest", 65001, nullptr), CUnicodeString());
}

} // namespace
