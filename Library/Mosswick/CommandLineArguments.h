// What a program was called with: switches with a name and maybe a value, and plain values.
//
//   /out:a.txt       name "out", value "a.txt"        -v      name "v"
//   a.txt            value "a.txt"                    /a/b    name "a/b": a full path can only be a value
//
// White space separates arguments, except between double quotes; two double quotes there stand for
// one. Where asked for, @file stands for the arguments in a text file, and @@ for one @.
#pragma once

#include "BrevoObjects/Array.h"
#include "ObjectLibrary/UnicodeString.h"

struct CCommandLineArgument {
    // As it stood on the command line, without its quotes.
    Brv::CUnicodeString text;
    // Empty for a plain value.
    Brv::CUnicodeString name;
    Brv::CUnicodeString value;

    CCommandLineArgument() = default;
    CCommandLineArgument(const Brv::CUnicodeString& text);

    // Whether the string is the keyword, or its beginning that holds at least the shortest form.
    // Letter case does not matter. Without a shortest form, only the whole keyword counts.
    static bool StringIs(
        const Brv::CUnicodeString& string, const Brv::CUnicodeString& keyword, const Brv::CUnicodeString& shortestForm);
    bool NameIs(const Brv::CUnicodeString& keyword, const Brv::CUnicodeString& shortestForm) const;
    bool ValueIs(const Brv::CUnicodeString& keyword, const Brv::CUnicodeString& shortestForm) const;
    bool TextIs(const Brv::CUnicodeString& keyword, const Brv::CUnicodeString& shortestForm) const;
};

enum TCommandLineFlags : unsigned {
    CLF_ExpandResponseFiles = 1
};

class CCommandLineArguments {
public:
    CCommandLineArguments() = default;
    CCommandLineArguments(const Brv::CUnicodeString& commandLine, unsigned flags) { ParseCommandLine(commandLine, flags); }

    // Adds to the arguments that are there.
    void ParseCommandLine(const Brv::CUnicodeString& commandLine, unsigned flags) { parse(commandLine, flags, 0); }

    int Count() const { return arguments.Size(); }
    const CCommandLineArgument& Item(int index) const;
    void Add(const CCommandLineArgument& argument) { arguments.Add(argument); }
    void InsertAt(const CCommandLineArgument& argument, int index);
    void Delete(int index);
    void DeleteAll() { arguments.DeleteAll(); }
    void CopyTo(CCommandLineArguments& destination) const { arguments.CopyTo(destination.arguments); }

private:
    Brv::CArray<CCommandLineArgument> arguments;

    void parse(const Brv::CUnicodeString& commandLine, unsigned flags, int fileDepth);
    void parseFile(const Brv::CUnicodeString& fileName, unsigned flags, int fileDepth);
};
