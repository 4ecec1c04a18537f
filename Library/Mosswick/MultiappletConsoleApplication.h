// A program with several commands, each an applet:
//
//   program /NoLogo copy a.txt b.txt       the applet "copy" gets the last two arguments
#pragma once

#include "Mosswick/ConsoleApplet.h"
#include "Mosswick/ConsoleApplication.h"

#include <memory>

class CMultiappletConsoleApplication : public CConsoleApplication {
public:
    void AnalyzeCommandLine() override;
    void Run() override;
    void Deinitialize() override { applet.reset(); }
    Brv::CUnicodeString GetCommandLineHelpText() const override;

    // A new applet, which the caller owns. A program makes its own and leaves other names to this
    // one, which refuses them.
    virtual CConsoleApplet* CreateApplet(const Brv::CUnicodeString& name, const CCommandLineArguments& appletArguments);
    virtual Brv::CUnicodeString GetApplicationCommandLineHelpText() const;
    virtual Brv::CUnicodeString GetSharedCommandLineArgumentsHelpText() const;

private:
    std::unique_ptr<CConsoleApplet> applet;

    void startApplet(int nameIndex);

    friend class CConsoleApplet;
};
