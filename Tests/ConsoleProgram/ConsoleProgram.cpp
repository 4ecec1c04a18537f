// A program with several commands, as the engine has them. With the environment variable PLAIN it
// is one without any.

#include "Mosswick/Console.h"
#include "Mosswick/MultiappletConsoleApplication.h"
#include "ObjectLibrary/Errors.h"
#include "ObjectLibrary/FileSystem.h"
#include "ObjectLibrary/VerInfo.h"
#include "Platform/ExecutableEntry.h"

#include <cstdlib>

using Brv::CUnicodeString;

namespace {

// Shows its arguments, each in a line.
class CEchoApplet : public CConsoleApplet {
public:
    using CConsoleApplet::CConsoleApplet;

    void AnalyzeArgument(const CCommandLineArgument& argument) override
    {
        if (argument.NameIs(L"ExitCode", L"Exit")) {
            int code = 0;
            argument.value.Value(code, 10);
            SetExitCode(code);
        } else if (argument.name.IsEmpty()) {
            text += argument.value + L"\n";
        } else {
            CConsoleApplet::AnalyzeArgument(argument);
        }
    }
    void Run() override { Console.Write(text); }
    CUnicodeString GetCommandLineHelpText() const override { return L"echo TEXT..."; }

private:
    CUnicodeString text;
};

class CAskApplet : public CConsoleApplet {
public:
    using CConsoleApplet::CConsoleApplet;

    void Run() override
    {
        constexpr unsigned yesOrNo = 4;
        Console.PrintfLine(L"answer %d", Brv::MessageBoxW(L"Erase everything?", yesOrNo));
    }
};

class CFailApplet : public CConsoleApplet {
public:
    using CConsoleApplet::CConsoleApplet;

    void Run() override { Brv::InternalError(L"Fail", 7); }
};

class CProgram : public CMultiappletConsoleApplication {
public:
    CConsoleApplet* CreateApplet(const CUnicodeString& name, const CCommandLineArguments& appletArguments) override
    {
        if (name == L"echo") {
            return new CEchoApplet(*this, appletArguments);
        }
        if (name == L"ask") {
            return new CAskApplet(*this, appletArguments);
        }
        if (name == L"fail") {
            return new CFailApplet(*this, appletArguments);
        }
        return CMultiappletConsoleApplication::CreateApplet(name, appletArguments);
    }
};

} // namespace

int BrevoMain(int, wchar_t**)
{
    Brv::SetVersionInfo(Brv::FileSystem::GetEXEFileName(),
        {
            .FileVersion = Brv::CVersion(3, 2),
            .ProductVersion = Brv::CVersion(1, 2, 3, 4),
            .InternalName = L"ConsoleProgram",
            .FileDescription = L"for tests",
            .LegalCopyright = L"Nobody's",
            .PrivateBuild = L"",
            .ProductName = L"",
        });
    if (std::getenv("PLAIN") != nullptr) {
        return CConsoleApplication().Execute();
    }
    return CProgram().Execute();
}
