/*
 * Starts the program and turns its outcome into an exit code. main widens its arguments and sets
 * the command line, wmain gets them wide already, and both go on to runProgram, which calls
 * BrevoMain and has its errors reported. Before that, both refuse to start after an error in
 * static initialisation. A CProgramPart lives around the run and marks where the static part ends
 * and begins again.
 */
#include "Platform/ExecutableEntry.h"

#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/CommandLine.h"
#include "ObjectLibrary/Errors.h"
#include "ObjectLibrary/ModuleStartup.h"

#include <vector>

namespace {

constexpr int failure = -1;

// Static initialisation is over while the program runs, and termination follows.
class CProgramPart {
public:
    CProgramPart() { Brv::EndStaticPart(); }
    ~CProgramPart() { Brv::BeginStaticPart(); }
    CProgramPart(const CProgramPart&) = delete;
    CProgramPart& operator=(const CProgramPart&) = delete;
};

int runProgram(int argumentCount, wchar_t** arguments)
{
    // Remains -1 when BrevoMain leaves by an exception, since the assignment is then never
    // reached.
    int result = failure;
    Brv::WarnOnError([&] { result = BrevoMain(argumentCount, arguments); });
    return result;
}

} // namespace

int main(int argumentCount, char** arguments)
{
    // Checked before CProgramPart exists, so a refused start leaves the static part as it is.
    if (Brv::HasStaticPartError()) {
        return failure;
    }
    const CProgramPart programPart;
    // Owns the buffers to which wideArguments points, so it has to live until the program has run.
    std::vector<Brv::CUnicodeString> texts;
    std::vector<wchar_t*> wideArguments;
    for (int i = 0; i < argumentCount; i++) {
        wideArguments.push_back(texts.emplace_back(arguments[i], Brv::LosslessCodePage).GetBuffer(0));
    }
    // The closing null is not counted: two arguments make three entries.
    if (argumentCount > 0) {
        wideArguments.push_back(nullptr);
    }
    SetCommandLineW(Brv::BuildCommandLine(argumentCount, wideArguments.data()).Ptr());
    return runProgram(argumentCount, wideArguments.data());
}

int wmain(int argumentCount, wchar_t** arguments)
{
    if (Brv::HasStaticPartError()) {
        return failure;
    }
    const CProgramPart programPart;
    return runProgram(argumentCount, arguments);
}

// Stands in for a program that defines none.
[[gnu::weak]] int BrevoMain(int, wchar_t**)
{
    Brv::InternalError(L"../Platform/posix/Src/BrevoMainUnix", 13);
}

void _com_raise_error(int result, IErrorInfo* info)
{
    Brv::ThrowCOMException(result, info, false);
}
