// A program for the command line: its main part makes one of these and returns what Execute gives.
//
//   class CMyProgram : public CConsoleApplication {
//       void AnalyzeArgument(const CCommandLineArgument& argument) override;   its own arguments first
//       void Run() override;
//   };
//
// Execute starts the object library, analyses the command line and runs. Messages to the user become
// output and questions get their default answers. An exception of the object library ends the run: it
// is shown, and the exit code is -1.
#pragma once

#include "Mosswick/CommandLineArguments.h"
#include "ObjectLibrary/MessageBox.h"

namespace Brv {
class CException;
}

// The program's name, version and copyright as it gives them itself; see VerInfo.h.
Brv::CUnicodeString GetDefaultConsoleLogo();
void WriteDefaultConsoleLogo();

class CConsoleApplication : public Brv::CMessageHandler {
public:
    // The exit code; a library that cannot be started gives -1 as well.
    int Execute();

    int ShowMessage(void* window, const wchar_t* text, const wchar_t* caption, unsigned type) override;

    // The steps of a run, in this order.
    virtual void Initialize() {}
    virtual void ParseCommandLine();
    virtual void AnalyzeCommandLine();
    // Knows the switches of every program: NoLogo, UiLanguage and Help. All else is an error.
    virtual void AnalyzeArgument(const CCommandLineArgument& argument);
    virtual void Run();
    // Frees the exception.
    virtual void HandleTopLevelException(Brv::CException* exception);
    virtual void Deinitialize() {}

    virtual Brv::CUnicodeString GetTitle() const { return GetExecutableName(); }
    virtual Brv::CUnicodeString GetRegistryPath() const;
    virtual Brv::CUnicodeString GetLogoText() const { return GetDefaultConsoleLogo(); }
    virtual Brv::CUnicodeString GetCommandLineHelpText() const;

    Brv::CUnicodeString GetExecutableName() const;
    Brv::CUnicodeString GetCommonCommandLineArgumentsHelpText() const;
    // Shows the logo unless it was shown or switched off, and tells whether it did.
    bool DisplayLogo();
    void DisplayCommandLineHelp();

protected:
    CCommandLineArguments arguments;
    int exitCode = 0;
    bool showLogo = true;

private:
    void runSteps();
};
