/*
 * Checks how arguments are joined into one command line and how the line of the process is read
 * and replaced.
 */
#include "ObjectLibrary/CommandLine.h"

#include "Support/Expect.h"

#include <gtest/gtest.h>

TEST(CommandLine, QuotesEveryArgument)
{
    const wchar_t* const arguments[] = { L"tool", L"two words", L"", L"a\"b" };
    EXPECT_EQ(Brv::BuildCommandLine(4, arguments), L"\"tool\" \"two words\" \"\" \"a\"\"b\"");
    EXPECT_EQ(Brv::BuildCommandLine(0, nullptr), L"");
}

TEST(CommandLine, IsTheSystemsUntilSet)
{
    const Brv::CUnicodeString systemText = GetCommandLineW();
    EXPECT_GT(systemText.Find(L'U'), 0);
    EXPECT_TRUE(systemText[0] == L'"' && systemText[systemText.Length() - 1] == L'"');
    SetCommandLineW(L"tool -v");
    EXPECT_EQ(Brv::CUnicodeString(GetCommandLineW()), L"tool -v");
    // The line belongs to the whole process, so the saved text is put back for the tests that
    // follow.
    SetCommandLineW(systemText.Ptr());
}
