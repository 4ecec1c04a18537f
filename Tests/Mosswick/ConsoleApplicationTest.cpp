// Runs the program that stands in Tests/ConsoleProgram.

#include "Mosswick/ConsoleApplication.h"

#include "Mosswick/TextFiles.h"
#include "ObjectLibrary/Application.h"
#include "Support/Expect.h"
#include "Support/TemporaryFolder.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <termios.h>
#include <unistd.h>

#include <string>
#include <vector>

using Brv::CUnicodeString;

namespace {

using CArguments = std::vector<std::string>;

// The exit code expected below when a run ends in an error message or a help text.
constexpr int failure = 255;
// Comes before the rest of the output unless a NoLogo option is given, so the tests put it in
// front of what they expect wherever that option is absent.
const std::string logo = "\r\nConsoleProgram - for tests, version 1.2.3.4 (x64)\r\nNobody's\r\n\r\n\r\n";

// The exit code of the program, which writes to the descriptor.
int run(int output, const CArguments& arguments, std::vector<std::string> addedVariables = {})
{
    const Brv::CString program(Brv::FileSystem::Merge(
        Brv::FileSystem::GetDrivePath(Brv::FileSystem::GetEXEFileName()), L"ConsoleProgram"), 0);
    // The arrays only borrow their characters from the program path, the arguments, the
    // environment and the copied variables, which must therefore stay unchanged until posix_spawn
    // returns.
    std::vector<char*> texts = { const_cast<char*>(program.Ptr()) };
    for (const std::string& argument : arguments) {
        texts.push_back(const_cast<char*>(argument.c_str()));
    }
    texts.push_back(nullptr);
    std::vector<char*> variables;
    for (char** variable = environ; *variable != nullptr; variable++) {
        variables.push_back(*variable);
    }
    // An added variable does not replace an inherited one of the same name; both would then stand
    // in the list.
    for (std::string& variable : addedVariables) {
        variables.push_back(variable.data());
    }
    variables.push_back(nullptr);

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, output, STDOUT_FILENO);
    pid_t process = 0;
    EXPECT_EQ(posix_spawn(&process, program.Ptr(), &actions, nullptr, texts.data(), variables.data()), 0);
    posix_spawn_file_actions_destroy(&actions);
    int status = 0;
    EXPECT_EQ(waitpid(process, &status, 0), process);
    // An exit status has eight bits, so a program that returns -1 arrives here as 255. The -1
    // given here means an end by a signal and cannot be mistaken for an exit code.
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

// Reads until nothing more comes and closes the descriptor, which the caller must not use again. A
// pipe ends with 0 once its writing ends are closed; a terminal whose other side is closed gives
// an error on Linux, which ends the loop too.
std::string readAll(int descriptor)
{
    std::string text;
    char buffer[4096];
    for (ssize_t count = 0; (count = read(descriptor, buffer, sizeof(buffer))) > 0;) {
        text.append(buffer, count);
    }
    close(descriptor);
    return text;
}

struct CResult {
    int ExitCode;
    std::string Output;

    bool operator==(const CResult&) const = default;
};

// GoogleTest finds this function through the namespace of its argument. Printing the text as a
// literal keeps line breaks and odd bytes visible when a comparison fails.
void PrintTo(const CResult& result, std::ostream* out)
{
    *out << result.ExitCode << ' ' << testing::PrintToString(result.Output);
}

CResult runInPipe(const CArguments& arguments, const std::vector<std::string>& addedVariables = {})
{
    int ends[2];
    EXPECT_EQ(pipe(ends), 0);
    // Nothing reads while the program runs, so its output has to fit in the pipe's buffer.
    const int exitCode = run(ends[1], arguments, addedVariables);
    // Without this, readAll would wait forever, as the test itself would still hold a writing end.
    close(ends[1]);
    return { exitCode, readAll(ends[0]) };
}

TEST(ConsoleApplicationTest, AppletGetsItsArguments)
{
    const Testing::CTemporaryFolder folder;
    Testing::WriteBytes(folder / L"more", "c\n@@d \"/e f\"");
    const std::string more = std::string("@") + Brv::CString(folder / L"more", 0).Ptr();
    EXPECT_EQ(runInPipe({ "/nologo", "echo", "a b", "\xD0\x96\"", "" }), (CResult{ 0, "a b\r\n\xD0\x96\"\r\n\r\n" }));
    EXPECT_EQ(runInPipe({ "-NoLogo", "echo", "/exit:7", "a" }), (CResult{ 7, "a\r\n" }));
    EXPECT_EQ(runInPipe({ "echo", "a", "/UiLanguage:1033" }), (CResult{ 0, logo + "a\r\n" }));
    // Blanks and line breaks separate the arguments in such a file, and quotes hold "e f"
    // together. A doubled @ stands for a plain one, so @@d is echoed as @d and not opened as
    // another file. The option in the file hides the logo as it would on the command line.
    Testing::WriteBytes(folder / L"more", "c\n@@d \"e f\" /NoLogo");
    EXPECT_EQ(runInPipe({ "echo", more }), (CResult{ 0, "c\r\n@d\r\ne f\r\n" }));
    // The name of a file can be any bytes.
    Testing::WriteBytes(folder / CUnicodeString("more\xE9", 0), "g /NoLogo");
    EXPECT_EQ(runInPipe({ "echo", more + "\xE9" }), (CResult{ 0, "g\r\n" }));
}

TEST(ConsoleApplicationTest, ErrorsEndTheRun)
{
    const struct {
        CArguments Arguments;
        std::string Output;
    } cases[] = {
        { {}, logo + "No command was given.\r\n\r\n" },
        { { "x" }, logo + "Unknown command: x\r\n\r\n" },
        { { "/x", "echo" }, logo + "Invalid argument: /x\r\n\r\n" },
        { { "/NoLogo", "echo", "/x" }, "\r\nInvalid argument: /x\r\n\r\n" },
        { { "/UiLanguage:abc", "echo" }, logo + "Invalid language code: abc\r\n\r\n" },
        { { "/UiLanguage:1", "echo" }, logo + "Invalid language code: 1\r\n\r\n" },
        { { "fail" }, logo + "\r\nInternal error: Fail, 7\r\n\r\n" },
        { { "echo", "/Help" }, logo + "echo TEXT...\r\n\r\n" },
    };
    // The whole output is compared, so nothing may follow the message.
    for (const auto& [arguments, output] : cases) {
        EXPECT_EQ(runInPipe(arguments), (CResult{ failure, output }));
    }
    const CResult help = runInPipe({ "/?" });
    EXPECT_EQ(help.ExitCode, failure);
    EXPECT_TRUE(help.Output.starts_with(logo + "Usage: ConsoleProgram command [options]\r\n"));
}

TEST(ConsoleApplicationTest, QuestionsGetTheirDefaultAnswer)
{
    EXPECT_EQ(runInPipe({ "/NoLogo", "ask" }), (CResult{ 0, "Erase everything?\r\nanswer 7\r\n" }));
}

TEST(ConsoleApplicationTest, ProgramWithoutCommandsShowsItsLogo)
{
    // With this variable the program takes no command: an empty command line is no error, and a
    // lone word is an invalid argument instead of an unknown command.
    EXPECT_EQ(runInPipe({}, { "PLAIN=1" }), (CResult{ 0, logo }));
    EXPECT_EQ(runInPipe({ "/NoLogo:x" }, { "PLAIN=1" }), (CResult{ 0, "" }));
    EXPECT_EQ(runInPipe({ "x" }, { "PLAIN=1" }), (CResult{ failure, logo + "Invalid argument: x\r\n\r\n" }));
}

TEST(ConsoleApplicationTest, NewFileIsUtf16AndOldOneIsContinued)
{
    const Testing::CTemporaryFolder folder;
    const CUnicodeString path = folder / L"out";
    const int file = open(Brv::FileSystem::NativePath(path).Ptr(), O_CREAT | O_WRONLY | O_APPEND, 0600);
    EXPECT_EQ(run(file, { "/NoLogo", "echo", "" , "/NoLogo" }), 0);
    // The length is given because the text contains zeros: the mark FF FE, then 0D 00 and 0A 00
    // for the empty line.
    EXPECT_EQ(Testing::ReadBytes(path), std::string("\xFF\xFE\r\0\n\0", 6));
    close(file);

    Testing::WriteBytes(path, "a");
    const int oldFile = open(Brv::FileSystem::NativePath(path).Ptr(), O_WRONLY | O_APPEND);
    EXPECT_EQ(run(oldFile, { "/NoLogo", "echo", "\xD0\x96" }), 0);
    EXPECT_EQ(Testing::ReadBytes(path), "a\xD0\x96\r\n");
    close(oldFile);

    // Echo without texts writes nothing, and then the file does not get a byte order mark either.
    const int emptyFile = open(Brv::FileSystem::NativePath(path).Ptr(), O_WRONLY | O_TRUNC);
    EXPECT_EQ(run(emptyFile, { "/NoLogo", "echo" }), 0);
    EXPECT_EQ(Testing::ReadBytes(path), "");
    close(emptyFile);
}

TEST(ConsoleApplicationTest, TerminalKeepsLoneCarriageReturns)
{
    const int terminal = posix_openpt(O_RDWR | O_NOCTTY);
    ASSERT_TRUE(terminal >= 0 && grantpt(terminal) == 0 && unlockpt(terminal) == 0);
    const int otherSide = open(ptsname(terminal), O_RDWR | O_NOCTTY);
    termios settings = {};
    tcgetattr(otherSide, &settings);
    // Raw mode keeps the terminal driver from changing line ends, so the bytes read are those the
    // program wrote.
    cfmakeraw(&settings);
    tcsetattr(otherSide, TCSANOW, &settings);
    // E2 80 A8 is the line separator U+2028. It comes out as a line break, while the lone carriage
    // return stays as it is; in the pipe below that becomes a line break too.
    EXPECT_EQ(run(otherSide, { "/NoLogo", "echo", "1%\r2%\xE2\x80\xA8\xD0\x96" }), 0);
    close(otherSide);
    EXPECT_EQ(readAll(terminal), "1%\r2%\r\n\xD0\x96\r\n");

    EXPECT_EQ(runInPipe({ "/NoLogo", "echo", "1%\r2%" }).Output, "1%\r\n2%\r\n");
}

TEST(ConsoleApplicationTest, LibraryThatIsInUseEndsTheRun)
{
    // This case runs inside the test's own process, where the library is already initialized, so
    // Execute has to give up with -1.
    ASSERT_TRUE(Brv::Initialize(L"", L""));
    EXPECT_EQ(CConsoleApplication().Execute(), -1);
    Brv::Clean();
}

} // namespace
