#include "ObjectLibrary/CommandLine.h"

#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/ProcessWide.h"

#include <fstream>
#include <iterator>
#include <string>
#include <vector>

namespace {

Brv::CUnicodeString systemCommandLine()
{
    std::ifstream file("/proc/self/cmdline", std::ios::binary);
    const std::string bytes((std::istreambuf_iterator<char>(file)), std::istreambuf_iterator<char>());
    std::vector<Brv::CUnicodeString> texts;
    // Each argument ends with a zero byte.
    for (std::size_t i = 0; i < bytes.size(); i += std::char_traits<char>::length(&bytes[i]) + 1) {
        texts.emplace_back(&bytes[i], Brv::LosslessCodePage);
    }
    std::vector<const wchar_t*> arguments;
    for (const Brv::CUnicodeString& text : texts) {
        arguments.push_back(text.Ptr());
    }
    return Brv::BuildCommandLine(static_cast<int>(arguments.size()), arguments.data());
}

struct CCommandLine {
    Brv::CUnicodeString Text = systemCommandLine();
};

Brv::CUnicodeString& commandLine()
{
    return Brv::ProcessWide<CCommandLine>().Text;
}

} // namespace

Brv::CUnicodeString Brv::BuildCommandLine(int argumentCount, const wchar_t* const* arguments)
{
    CUnicodeString text;
    for (int i = 0; i < argumentCount; i++) {
        text += i == 0 ? L"\"" : L" \"";
        for (const wchar_t* character = arguments[i]; *character != L'\0'; character++) {
            if (*character == L'"') {
                text += L'"';
            }
            text += *character;
        }
        text += L'"';
    }
    return text;
}

const wchar_t* GetCommandLineW()
{
    return commandLine().Ptr();
}

void SetCommandLineW(const wchar_t* text)
{
    const Brv::CMemoryManagerSwitcher defaultManager(nullptr);
    commandLine() = text;
}
