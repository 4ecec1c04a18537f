// The program's standard output, for all of its threads.
//
// A terminal gets wide text; a new file becomes UTF-16 with its mark; a pipe, or a file that has
// contents already, gets the system's code page. Every line ends with CR LF.
#pragma once

#include "ObjectLibrary/UnicodeString.h"

#include <mutex>
#include <optional>

class CConsole {
public:
    class CWriteStream {
    public:
        // By its number, such as STD_OUTPUT_HANDLE.
        explicit CWriteStream(unsigned standardHandle);

        void Write(const Brv::CUnicodeString& text);

    private:
        void* handle;
        unsigned fileType;
        unsigned codePage;

        bool writeToTerminal(const Brv::CUnicodeString& text);
        void writeFile(const void* data, int size);
    };

    constexpr CConsole() = default;

    void Write(const Brv::CUnicodeString& text);
    // Output of another thread can come between the text and the end of its line.
    void WriteLine(const Brv::CUnicodeString& text);
    void Printf(const wchar_t* format, ...);
    void PrintfLine(const wchar_t* format, ...);

private:
    std::mutex lock;
    // Opened by the first text that is not empty.
    std::optional<CWriteStream> stream;
};

extern CConsole Console;
