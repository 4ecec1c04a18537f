/*
 * Checks how a command line is split into arguments, how an argument is divided into a switch name
 * and a value, and how response files are expanded. Most tests go through a helper that parses a
 * line and returns the texts of its arguments. The response file tests write real files into a
 * temporary folder and put their paths into the line. The last test changes a parsed list and
 * copies it.
 */
#include "Mosswick/CommandLineArguments.h"

#include "Support/Expect.h"
#include "Support/TemporaryFolder.h"

#include <vector>

using Brv::CUnicodeString;

namespace {

using CTexts = std::vector<CUnicodeString>;

// Without flags, response files are not expanded, and an argument such as @name stays as it is.
CTexts textsOf(const CUnicodeString& commandLine, unsigned flags = 0)
{
    const CCommandLineArguments arguments(commandLine, flags);
    CTexts texts;
    for (int i = 0; i < arguments.Count(); i++) {
        texts.push_back(arguments.Item(i).text);
    }
    return texts;
}

TEST(CommandLineArgumentsTest, QuotesJoinWhatWhiteSpaceSeparates)
{
    EXPECT_EQ(textsOf(L""), CTexts());
    EXPECT_EQ(textsOf(L" \t\n "), CTexts());
    EXPECT_EQ(textsOf(L" a\n\"b c\"  d"), CTexts({ L"a", L"b c", L"d" }));
    // Quotes in the middle of a word join its parts: p"q r"s becomes pq rs. A doubled quote inside
    // quotes stands for one quote, but outside them it is an empty piece, so a""b becomes ab, and
    // "" alone is an empty argument. A backslash does not escape the quote after it, and an
    // unclosed quote runs to the end of the line.
    EXPECT_EQ(textsOf(L"p\"q r\"s \"a\"\"b\" a\"\"b \"\" \\\"x y"), CTexts({ L"pq rs", L"a\"b", L"ab", L"", L"\\x y" }));
}

TEST(CommandLineArgumentsTest, SwitchesHaveNamesAndValues)
{
    // The name ends at the first colon after its first character, so /a:b:c has the value b:c,
    // while in /:x the colon belongs to the name. An equals sign does not separate anything. A
    // lone hyphen, or a text without a leading / or -, is all value and has no name.
    const struct {
        const wchar_t* Text;
        const wchar_t* Name;
        const wchar_t* Value;
    } cases[] = {
        { L"/out:a.txt", L"out", L"a.txt" },
        { L"-v", L"v", L"" },
        { L"/a:b:c", L"a", L"b:c" },
        { L"/a:", L"a", L"" },
        { L"/:x", L":x", L"" },
        { L"/a=b", L"a=b", L"" },
        { L"-", L"", L"-" },
        { L"a:b", L"", L"a:b" },
    };
    for (const auto& [text, name, value] : cases) {
        const CCommandLineArgument argument(text);
        EXPECT_EQ(argument.text, CUnicodeString(text));
        EXPECT_EQ(argument.name, CUnicodeString(name));
        EXPECT_EQ(argument.value, CUnicodeString(value));
    }
}

TEST(CommandLineArgumentsTest, KeywordsCanBeShortened)
{
    // Case is ignored, and any beginning of the keyword that is at least as long as the short form
    // is accepted: o, out and output all fit between O and Output.
    for (const wchar_t* text : { L"o", L"OUT", L"output" }) {
        EXPECT_TRUE(CCommandLineArgument::StringIs(text, L"Output", L"O"));
    }
    for (const wchar_t* text : { L"", L"x", L"ox", L"outputs" }) {
        EXPECT_FALSE(CCommandLineArgument::StringIs(text, L"Output", L"O"));
    }
    // An empty short form means that the keyword cannot be shortened, so /out is not enough here.
    EXPECT_TRUE(CCommandLineArgument(L"/OUTPUT").NameIs(L"Output", L""));
    EXPECT_FALSE(CCommandLineArgument(L"/out").NameIs(L"Output", L""));
    // The short form must itself be a beginning of the keyword, and the keyword must not be empty;
    // both count as errors of the caller.
    EXPECT_INTERNAL_ERROR_IN(CCommandLineArgument::StringIs(L"o", L"Output", L"p"), L"CommandLineArguments");
    EXPECT_INTERNAL_ERROR_IN(CCommandLineArgument::StringIs(L"o", L"", L""), L"CommandLineArguments");
}

TEST(CommandLineArgumentsTest, ResponseFilesStandForTheirArguments)
{
    const Testing::CTemporaryFolder folder;
    Testing::WriteBytes(folder / L"inner", "c\n\"d e\"\n");
    const Brv::CString inner(folder / L"inner", 0);
    // The path is quoted in case the folder's name contains spaces. The inner file's arguments
    // take the place of its token, so c and d e come between b and @f. A doubled @ gives a literal
    // one, and a single @ without a name stays an argument.
    Testing::WriteBytes(folder / L"outer", std::string("b \"@") + inner.Ptr() + "\"\r\n@@f");
    const CUnicodeString outer = L"@" + (folder / L"outer");
    EXPECT_EQ(textsOf(L"a " + outer + L" g @", CLF_ExpandResponseFiles), CTexts({ L"a", L"b", L"c", L"d e", L"@f", L"g", L"@" }));
    // The same token without the flag comes back unchanged, and its file is not opened.
    EXPECT_EQ(textsOf(outer), CTexts({ outer }));
    EXPECT_FILE_ERROR(textsOf(L"@" + (folder / L"none"), CLF_ExpandResponseFiles), Brv::CFileException::OpenFailed);
}

TEST(CommandLineArgumentsTest, ResponseFileThatNamesItselfIsRefused)
{
    const Testing::CTemporaryFolder folder;
    const CUnicodeString token = L"@" + (folder / L"a");
    // The file names itself twice, so unlimited expansion would never end and would double at each
    // level. The nesting limit must stop it with an error.
    Testing::WriteBytes(folder / L"a", Brv::CString(token + L" " + token, 0).Ptr());
    EXPECT_CHECK(textsOf(token, CLF_ExpandResponseFiles), Brv::CMessage(L"ERR_MW_COMMAND_LINE_FILES_NESTED_TOO_DEEPLY"));
}

TEST(CommandLineArgumentsTest, ArgumentsAreAddedAndTakenAway)
{
    CCommandLineArguments arguments(L"a b", 0);
    arguments.ParseCommandLine(L"c", 0);
    // The list is a, b, c at this point, and an index equal to the count appends. Deleting item 0
    // then leaves b, c, d.
    arguments.InsertAt(CCommandLineArgument(L"d"), 3);
    arguments.Delete(0);
    CCommandLineArguments copy;
    arguments.CopyTo(copy);
    ASSERT_EQ(copy.Count(), 3);
    EXPECT_EQ(copy.Item(0).text, CUnicodeString(L"b"));
    EXPECT_EQ(copy.Item(2).text, CUnicodeString(L"d"));
    // The valid indexes are 0 to 2, so 3 is just past the end. Unlike insertion, reading does not
    // accept the count as an index.
    EXPECT_INTERNAL_ERROR_IN(copy.Item(3), L"CommandLineArguments");
    EXPECT_INTERNAL_ERROR_IN(copy.Delete(-1), L"CommandLineArguments");
}

} // namespace
