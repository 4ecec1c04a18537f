/*
 * Checks the lookup in an INI file, which ignores case and falls back to the caller's default.
 */
#include "ObjectLibrary/IniFile.h"
#include "Support/Expect.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

using Brv::CUnicodeString;

TEST(IniFile, FindsValuesBySectionAndKey)
{
    const Testing::CTemporaryFolder folder;
    const CUnicodeString path = folder / L"a.ini";
    Testing::WriteBytes(path,
        "early=0\r\n[Folders]\r\n; patterns=comment\r\n Patterns = /a = b\xFF \r\nPATTERNS=late\nnothing=\nno value\n"
        "[ Other ]\npatterns=other");
    const Brv::CIniFile file(path);
    const struct {
        const wchar_t *Section, *Key, *Value;
    } cases[] = {
        { L"folders", L"patterns", L"/a = b\xDCFF" },
        { L"Other", L"Patterns", L"other" },
        { L"", L"early", L"0" },
        { L"Folders", L"nothing", L"" },
        { L"Folders", L"no value", L"default" },
        { L"Folders", L"early", L"default" },
    };
    // The first of two equal keys wins, and its value starts after the first '=', so "/a = b"
    // stays whole. "nothing=" yields an empty text, but a line without '=' yields the default.
    for (const auto& testCase : cases) {
        EXPECT_EQ(file.GetString(testCase.Section, testCase.Key, L"default"), CUnicodeString(testCase.Value));
    }
    EXPECT_EQ(Brv::CIniFile(folder / L"missing").GetString(L"a", L"b", L"default"), CUnicodeString(L"default"));
}
