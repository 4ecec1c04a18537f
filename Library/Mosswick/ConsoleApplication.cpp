/*
 * Runs a command-line program from its start to its exit code. Execute starts the library, then
 * runSteps goes through the virtual steps up to Run; a library exception out of one of them goes
 * to HandleTopLevelException, which prints it and sets exitCode. Meanwhile the application is the
 * message handler, so that messages end up on the console. Arguments act one by one on shared
 * state such as showLogo, which DisplayLogo clears so that a later caller does not print the logo
 * again.
 */
#include "Mosswick/ConsoleApplication.h"

#include "Mosswick/Console.h"
#include "Mosswick/SystemInfo.h"
#include "ObjectLibrary/Application.h"
#include "ObjectLibrary/CommandLine.h"
#include "ObjectLibrary/FileSystem.h"
#include "ObjectLibrary/Format.h"
#include "ObjectLibrary/VerInfo.h"

using Brv::CMessage;
using Brv::CUnicodeString;

namespace {

constexpr int failure = -1;

constexpr CMessage ERR_INVALID_ARGUMENT(L"ERR_MW_CONSOLE_APPLICATION_INVALID_ARGUMENT");
constexpr CMessage ERR_INVALID_LANGUAGE_CODE(L"ERR_MW_CONSOLE_APPLICATION_INVALID_LANGUAGE_CODE");
constexpr CMessage MSG_LOGO(L"MSG_MW_CONSOLE_APPLICATION_LOGO_TEMPLATE");
constexpr CMessage MSG_PRIVATE_LOGO(L"MSG_MW_CONSOLE_APPLICATION_LOGO_TEMPLATE_PRIVATE");
constexpr CMessage MSG_HELP(L"MSG_MW_CONSOLE_APPLICATION_DEFAULT_COMMAND_LINE_HELP");
constexpr CMessage MSG_COMMON_ARGUMENTS_HELP(L"MSG_MW_CONSOLE_APPLICATION_COMMON_COMMAND_LINE_ARGUMENTS_HELP");

[[noreturn]] void raiseCheck(const CMessage& message, const CUnicodeString& parameter)
{
    Brv::GenerateCheck(message, parameter, CUnicodeString(), CUnicodeString());
}

// The text must be a decimal number and the code of a language that FindLanguageIndex finds.
// Otherwise the error carries the text as it was given, and the current language stays.
void setUserInterfaceLanguage(const CUnicodeString& value)
{
    int code = 0;
    if (!value.Value(code, 10) || Brv::FindLanguageIndex(code) < 0) {
        raiseCheck(ERR_INVALID_LANGUAGE_CODE, value);
    }
    Brv::SetCurrentLanguageCode(code);
}

} // namespace

// Empty when the executable has no fixed version information.
CUnicodeString GetDefaultConsoleLogo()
{
    const Brv::CVerInfo info(Brv::FileSystem::GetEXEFileName());
    Brv::CFixedFileInfo fixedInfo;
    if (!info.GetFixedFileInfo(fixedInfo)) {
        return CUnicodeString();
    }
    // Each half holds two 16-bit parts of the version: 0x00030001 and 0x0004000A give 3.1.4.10.
    const unsigned high = fixedInfo.ProductVersionHigh;
    const unsigned low = fixedInfo.ProductVersionLow;
    const CUnicodeString privateBuild = info.GetString(L"PrivateBuild");
    return (privateBuild.IsEmpty() ? MSG_LOGO : MSG_PRIVATE_LOGO)
        .SubstParam(info.GetString(L"InternalName"), info.GetString(L"FileDescription"),
            Brv::Format(L"%d.%d.%d.%d", high >> 16, high & 0xFFFF, low >> 16, low & 0xFFFF), info.GetString(L"LegalCopyright"),
            GetProcessorArchitectureName(GetProcessorArchitecture()), privateBuild);
}

void WriteDefaultConsoleLogo()
{
}

int CConsoleApplication::Execute()
{
    // Asked for before the library is started, so an override of GetRegistryPath cannot count on
    // it.
    const CUnicodeString registryPath = GetRegistryPath();
    if (!Brv::Initialize(registryPath, registryPath)) {
        // After a failed start neither Deinitialize nor Clean runs. An exit code that is already
        // set wins over -1.
        return exitCode != 0 ? exitCode : failure;
    }
    const Brv::CMessageHandlerSwitcher messagesToConsole(this, true, false);
    try {
        runSteps();
    } catch (Brv::CException* exception) {
        HandleTopLevelException(exception);
    }
    // Reached after a handled exception too, so an override of Deinitialize has to cope with an
    // Initialize that stopped halfway.
    Deinitialize();
    Brv::Clean();
    return exitCode;
}

void CConsoleApplication::runSteps()
{
    Brv::SetAppTitle(GetTitle());
    Initialize();
    ParseCommandLine();
    AnalyzeCommandLine();
    Run();
}

int CConsoleApplication::ShowMessage(void*, const wchar_t* text, const wchar_t*, unsigned type)
{
    // Nobody is asked: the answer follows from the type alone, and the run does not stop at a
    // question.
    Console.WriteLine(text);
    return GetDefaultReturnValue(type);
}

void CConsoleApplication::ParseCommandLine()
{
    arguments.ParseCommandLine(GetCommandLineW(), CLF_ExpandResponseFiles);
}

void CConsoleApplication::AnalyzeCommandLine()
{
    // The first one is the program.
    for (int i = 1; i < arguments.Count(); i++) {
        AnalyzeArgument(arguments.Item(i));
    }
}

void CConsoleApplication::AnalyzeArgument(const CCommandLineArgument& argument)
{
    // Arguments act at once and in their order: NoLogo keeps the logo off the help only when it
    // comes before Help.
    if (argument.NameIs(L"NoLogo", L"")) {
        showLogo = false;
    } else if (argument.NameIs(L"UiLanguage", L"")) {
        setUserInterfaceLanguage(argument.value);
    } else if (argument.NameIs(L"Help", L"") || argument.NameIs(L"?", L"")) {
        DisplayCommandLineHelp();
        // The exception skips the remaining arguments and Run.
        Brv::ThrowUserException();
    } else {
        raiseCheck(ERR_INVALID_ARGUMENT, argument.text);
    }
}

void CConsoleApplication::Run()
{
    DisplayLogo();
}

void CConsoleApplication::HandleTopLevelException(Brv::CException* exception)
{
    Brv::Require(exception != nullptr, L"ConsoleApplication");
    exitCode = failure;
    // Who cancelled knows it already.
    const bool isCancelled = dynamic_cast<Brv::CUserException*>(exception) != nullptr;
    // Taken before Delete, after which the exception can no longer be asked.
    const CUnicodeString message = exception->MessageText();
    exception->Delete();
    if (isCancelled) {
        return;
    }
    // The logo ends with an empty line. Without a logo, the line that sets the message apart is
    // written here.
    if (!DisplayLogo()) {
        Console.WriteLine(L"");
    }
    Console.WriteLine(message);
    Console.WriteLine(L"");
}

CUnicodeString CConsoleApplication::GetRegistryPath() const
{
    CUnicodeString path = L"Software\\Talvo\\" + GetExecutableName();
    Brv::CVersion version;
    if (Brv::CVerInfo::GetFileVersion(Brv::FileSystem::GetEXEFileName(), version)) {
        // Version 2.5 adds \2.05. Without a version the path ends with the executable's name.
        path += Brv::Format(L"\\%d.%02d", version.Major, version.Minor);
    }
    return path;
}

CUnicodeString CConsoleApplication::GetCommandLineHelpText() const
{
    return MSG_HELP.SubstParam(GetExecutableName(), GetCommonCommandLineArgumentsHelpText());
}

CUnicodeString CConsoleApplication::GetExecutableName() const
{
    return Brv::FileSystem::GetNameExt(Brv::FileSystem::GetEXEFileName());
}

CUnicodeString CConsoleApplication::GetCommonCommandLineArgumentsHelpText() const
{
    return MSG_COMMON_ARGUMENTS_HELP.UnicodeStr();
}

bool CConsoleApplication::DisplayLogo()
{
    if (!showLogo) {
        return false;
    }
    // Cleared before the text is fetched: if GetLogoText throws, the exception handler's own call
    // does not try it again.
    showLogo = false;
    Console.WriteLine(L"");
    Console.WriteLine(GetLogoText());
    Console.WriteLine(L"");
    return true;
}

void CConsoleApplication::DisplayCommandLineHelp()
{
    if (!DisplayLogo()) {
        Console.WriteLine(L"");
    }
    Console.WriteLine(GetCommandLineHelpText());
    Console.WriteLine(L"");
}
