#include "Mosswick/ConsoleApplet.h"

#include "Mosswick/MultiappletConsoleApplication.h"

CConsoleApplet::CConsoleApplet(CMultiappletConsoleApplication& application, const CCommandLineArguments& arguments) :
    application(application),
    arguments(arguments)
{
}

void CConsoleApplet::AnalyzeCommandLine()
{
    for (int i = 0; i < arguments.Count(); i++) {
        AnalyzeArgument(arguments.Item(i));
    }
}

Brv::CUnicodeString CConsoleApplet::GetCommandLineHelpText() const
{
    return application.GetApplicationCommandLineHelpText();
}

void CConsoleApplet::AnalyzeArgument(const CCommandLineArgument& argument)
{
    application.AnalyzeArgument(argument);
}

Brv::CUnicodeString CConsoleApplet::GetCommonCommandLineArgumentsHelpText() const
{
    return application.GetSharedCommandLineArgumentsHelpText();
}

int CConsoleApplet::GetExitCode() const
{
    return application.exitCode;
}

void CConsoleApplet::SetExitCode(int code)
{
    application.exitCode = code;
}
