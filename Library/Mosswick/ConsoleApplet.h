// One command of a program that has several.
#pragma once

#include "Mosswick/CommandLineArguments.h"

class CMultiappletConsoleApplication;

class CConsoleApplet {
public:
    // The arguments are those behind the command's name.
    CConsoleApplet(CMultiappletConsoleApplication& application, const CCommandLineArguments& arguments);
    CConsoleApplet(const CConsoleApplet&) = delete;
    CConsoleApplet& operator=(const CConsoleApplet&) = delete;
    virtual ~CConsoleApplet() = default;

    virtual void AnalyzeCommandLine();
    virtual void Run() {}
    virtual Brv::CUnicodeString GetCommandLineHelpText() const;
    // Knows the switches of every program; an applet takes its own arguments first.
    virtual void AnalyzeArgument(const CCommandLineArgument& argument);

    Brv::CUnicodeString GetCommonCommandLineArgumentsHelpText() const;
    // Of the whole program.
    int GetExitCode() const;
    void SetExitCode(int code);

protected:
    CMultiappletConsoleApplication& application;
    CCommandLineArguments arguments;
};
