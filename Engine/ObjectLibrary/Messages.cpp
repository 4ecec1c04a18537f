/*
 * Finds the text of a message in one constant table and fills in its parameters. Plain reading and
 * parameter filling start with the same search, and both fall back to the identifier when there is
 * no entry, so an unknown message still shows something. The code keeps no changing state, so
 * calls need no order and no lock.
 */
#include "ObjectLibrary/Messages.h"

#include <string>

namespace Brv {

namespace {

struct CMessageText {
    const wchar_t* Identifier;
    const wchar_t* Text;
};

// The digit after % picks the parameter, whatever its place in the text: the logo templates show
// %5 before %4. If an identifier stood here twice, the first entry would win.
constexpr CMessageText messageTexts[] = {
    { L"ERR_BAD_ARCHIVE", L"The data of \"%1\" is damaged." },
    { L"ERR_BAD_ARCHIVE_VERSION", L"\"%1\" was written by a newer version of the program." },
    { L"ERR_BAD_TEXT_FILE", L"The text file is damaged." },
    { L"ERR_NO_GDI_RESOURCE", L"The system has no graphics resources left." },
    { L"MSG_MEMORY_FILE", L"Memory file" },

    { L"ERR_EN_LANGUAGE_NOT_FOUND", L"The language \"%1\" was not found." },
    { L"ERR_EN_CANT_COMPILE_REGULAR_EXPRESSION", L"The regular expression cannot be read: %1" },
    { L"ERR_EN_CANT_OPEN_LANGUAGE_DATABASE", L"The language database cannot be opened." },
    { L"MSG_EN_PROHIBITING_DICTIONARY_NAME", L"Prohibited words of %1" },
    { L"MSG_EN_LANG_ID_MISMATCH", L"The user dictionary belongs to another language. Create it anew?" },
    { L"ERR_EN_DICTIONARY_REFERENCES_NOT_SUPPORTED", L"Dictionaries that refer to others are not supported." },
    { L"ERR_EN_REGEXP_DIC_NOT_FOUND", L"The regular-expression dictionary \"%1\" was not found." },
    { L"ERR_EN_INVALID_REGEXP_DIC", L"The regular-expression dictionary \"%1\" is not valid." },
    { L"ERR_EN_DICTIONARY_TYPE_NOT_SUPPORTED", L"The language \"%1\" has a dictionary of an unsupported type." },

    { L"ERR_MW_COMMAND_LINE_FILES_NESTED_TOO_DEEPLY", L"The argument files lead back to themselves at \"%1\"." },
    { L"ERR_MW_CONSOLE_APPLICATION_INVALID_ARGUMENT", L"Invalid argument: %1" },
    { L"ERR_MW_CONSOLE_APPLICATION_INVALID_LANGUAGE_CODE", L"Invalid language code: %1" },
    { L"ERR_MW_CONSOLE_APPLICATION_NO_APPLET_SPECIFIED", L"No command was given." },
    { L"ERR_MW_CONSOLE_APPLICATION_INVALID_APPLET_NAME", L"Unknown command: %1" },
    { L"MSG_MW_CONSOLE_APPLICATION_LOGO_TEMPLATE", L"%1 - %2, version %3 (%5)\n%4\n" },
    { L"MSG_MW_CONSOLE_APPLICATION_LOGO_TEMPLATE_PRIVATE", L"%1 - %2, version %3 (%5), private build %6\n%4\n" },
    { L"MSG_MW_CONSOLE_APPLICATION_DEFAULT_COMMAND_LINE_HELP", L"Usage: %1 [options]\n%2" },
    { L"MSG_MW_CONSOLE_APPLICATION_DEFAULT_MULTIAPPLET_HELP", L"Usage: %1 command [options]\n%2" },
    { L"MSG_MW_CONSOLE_APPLICATION_COMMON_COMMAND_LINE_ARGUMENTS_HELP", 
        L"  /NoLogo           does not show the program's name and version\n"
        L"  /UiLanguage:CODE  shows messages in another language\n"
        L"  /?, /Help         shows this help\n"
        L"  @FILE             reads further arguments from a text file\n"
        L"Whatever begins with / or - is an option: write a full path as the value of one." },

    { L"MSG_MW_SYSTEM_INFO_PROCESSOR_ARCHITECTURE_INTEL", L"x86" },
    { L"MSG_MW_SYSTEM_INFO_PROCESSOR_ARCHITECTURE_AMD64", L"x64" },
    { L"MSG_MW_SYSTEM_INFO_PROCESSOR_ARCHITECTURE_IA64", L"Itanium" },
    { L"MSG_MW_SYSTEM_INFO_PROCESSOR_ARCHITECTURE_ARM", L"ARM" },
    { L"MSG_MW_DIAGNOSTIC_TOOLS_MEMORY_LEAK", L"Memory leak in heap %1 at %2" },
};

// Compares case-sensitively from the top. Null means no entry, which keeps a missing text apart
// from an empty one. The identifier must not be null, since wcscmp reads it.
const wchar_t* findText(const wchar_t* identifier)
{
    for (const CMessageText& message : messageTexts) {
        if (std::wcscmp(message.Identifier, identifier) == 0) {
            return message.Text;
        }
    }
    return nullptr;
}

} // namespace

// Places such as %1 stay in the text as they are; SubstParam fills them.
CUnicodeString CMessage::UnicodeStr() const
{
    const wchar_t* const text = findText(identifier);
    return text != nullptr ? text : identifier;
}

CUnicodeString CMessage::SubstParam(const CUnicodeString& p1, const CUnicodeString& p2, const CUnicodeString& p3,
    const CUnicodeString& p4, const CUnicodeString& p5, const CUnicodeString& p6) const
{
    const CUnicodeString* const parameters[] = { &p1, &p2, &p3, &p4, &p5, &p6 };
    CUnicodeString result;
    const wchar_t* const text = findText(identifier);
    if (text == nullptr) {
        result = identifier;
        // Without a text the parameters are appended, so that their content is not lost: ERR_X
        // with "a", an empty second one and "b" gives "ERR_X a b".
        for (const CUnicodeString* parameter : parameters) {
            if (!parameter->IsEmpty()) {
                result += L' ';
                result += *parameter;
            }
        }
        return result;
    }
    // Goes through the text once and does not scan what it inserts, so a file name that contains
    // %2 appears unchanged.
    for (const wchar_t* place = text; *place != 0; place++) {
        // The second character is read only after a %, where at worst it is the closing zero. A
        // lone % or a %7 is copied as it stands.
        if (place[0] == L'%' && place[1] >= L'1' && place[1] <= L'6') {
            // Moves to the digit, which the loop's own step then passes. For %3, '3' - '1' is 2,
            // the index of p3. One digit counts: %12 gives p1 followed by 2.
            place++;
            result += *parameters[*place - L'1'];
        } else {
            result += *place;
        }
    }
    return result;
}

} // namespace Brv
