/*
 * Splits the command line between the program and one of its applets. Switches before the first
 * argument without a name are the program's; that argument names the applet, and the rest is
 * handed over to it. AnalyzeCommandLine creates the applet, and Run needs it to be there.
 */
#include "Mosswick/MultiappletConsoleApplication.h"

#include "ObjectLibrary/Errors.h"

using Brv::CMessage;
using Brv::CUnicodeString;
using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"MultiappletConsoleApplication";

constexpr CMessage ERR_NO_APPLET_SPECIFIED(L"ERR_MW_CONSOLE_APPLICATION_NO_APPLET_SPECIFIED");
constexpr CMessage ERR_INVALID_APPLET_NAME(L"ERR_MW_CONSOLE_APPLICATION_INVALID_APPLET_NAME");
constexpr CMessage MSG_HELP(L"MSG_MW_CONSOLE_APPLICATION_DEFAULT_MULTIAPPLET_HELP");

} // namespace

void CMultiappletConsoleApplication::AnalyzeCommandLine()
{
    for (int i = 1; i < arguments.Count(); i++) {
        if (arguments.Item(i).name.IsEmpty()) {
            startApplet(i);
            return;
        }
        AnalyzeArgument(arguments.Item(i));
    }
    // Reached when the arguments were all switches or there were none.
    if (applet == nullptr) {
        Brv::GenerateCheck(ERR_NO_APPLET_SPECIFIED, CUnicodeString(), CUnicodeString(), CUnicodeString());
    }
}

void CMultiappletConsoleApplication::startApplet(int nameIndex)
{
    Require(applet == nullptr, unitName);
    CCommandLineArguments appletArguments;
    // The applet's list begins with its own first argument: it holds neither the program nor the
    // applet's name.
    for (int i = nameIndex + 1; i < arguments.Count(); i++) {
        appletArguments.Add(arguments.Item(i));
    }
    applet.reset(CreateApplet(arguments.Item(nameIndex).text, appletArguments));
    Require(applet != nullptr, unitName);
    // The applet is stored by now, so help asked for during this call is the applet's.
    applet->AnalyzeCommandLine();
}

void CMultiappletConsoleApplication::Run()
{
    Require(applet != nullptr, unitName);
    DisplayLogo();
    applet->Run();
}

CUnicodeString CMultiappletConsoleApplication::GetCommandLineHelpText() const
{
    return applet != nullptr ? applet->GetCommandLineHelpText() : GetApplicationCommandLineHelpText();
}

// Knows no applet. An override creates its own and can leave other names to this error, which does
// not return.
CConsoleApplet* CMultiappletConsoleApplication::CreateApplet(const CUnicodeString& name, const CCommandLineArguments&)
{
    Brv::GenerateCheck(ERR_INVALID_APPLET_NAME, name, CUnicodeString(), CUnicodeString());
}

CUnicodeString CMultiappletConsoleApplication::GetApplicationCommandLineHelpText() const
{
    return MSG_HELP.SubstParam(GetExecutableName(), GetSharedCommandLineArgumentsHelpText());
}

CUnicodeString CMultiappletConsoleApplication::GetSharedCommandLineArgumentsHelpText() const
{
    return GetCommonCommandLineArgumentsHelpText();
}
