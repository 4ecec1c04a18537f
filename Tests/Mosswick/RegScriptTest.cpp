/*
 * Runs registry scripts against a temporary settings file and compares the text of that file
 * afterwards. A script names keys with nested blocks and values in them; the same script can
 * register its contents or take them away again. Words in front of a key or value change what is
 * replaced, deleted or kept. Macros are defined before the run and replaced in the script text.
 * Faults in a script are internal errors of the interpreter, while a failing registry raises its
 * own exception.
 */
#include "Mosswick/RegScriptInterpreter.h"

#include "ObjectLibrary/Registry.h"
#include "Support/Expect.h"
#include "Support/TemporarySettings.h"

#include <string>

using Brv::CUnicodeString;

namespace {

constexpr const wchar_t* unitName = L"RegScriptInterpreter";

void run(const CUnicodeString& script, bool registers)
{
    CRegScriptInterpreter interpreter;
    // The value contains %engine%, which is no macro. It has to arrive unchanged, so replaced text
    // is not searched again.
    interpreter.AddMacro(L"Folder", L"/opt/%engine%");
    interpreter.RunScript(script, registers);
}

void expectFault(const CUnicodeString& script)
{
    EXPECT_INTERNAL_ERROR_IN(run(script, true), unitName);
}

TEST(RegScriptTest, ScriptIsRegistered)
{
    const Testing::CTemporarySettings settings;
    // The percent sign in the comment is doubled because macros are looked for in comments too; a
    // single one is a fault, as in the last script of the faulty ones below.
    run(LR"(
        // A comment with a %%
        hkey_current_user = s 'root''s' {
            Engine = s %folder% {
                val Number = d 0x1F   val Small = D 7
                val 'It''s' = s ''    /* between / * and */ val Bytes = b ' 01 a2FF '
                val Empty = b ''
                val JustNamed
                a/b//c { }
                Plain
            }
        }
        HKLM { }
    )", true);
    // The settings file writes a percent sign as %25; and numbers with the lowest byte first, so
    // 0x1F becomes 1F000000. JustNamed has no value and leaves no trace.
    EXPECT_EQ(Testing::ReadBytes(settings.File()),
        "[HKCU]\n\"\"=\"root's\"\n\n"
        "[HKCU\\Engine]\n\"\"=\"/opt/%25;engine%25;\"\n\"Bytes\"=3:01A2FF\n\"Empty\"=3:\n\"It's\"=\"\"\n\"Number\"=4:1F000000\n"
        "\"Small\"=4:07000000\n\n"
        "[HKCU\\Engine\\a/b//c]\n\n[HKCU\\Engine\\Plain]\n\n");
}

TEST(RegScriptTest, FlagsDecideWhatIsReplacedAndKept)
{
    const Testing::CTemporarySettings settings;
    const char* const before = "[HKCU\\A]\n\"Old\"=\"1\"\n\n[HKCU\\A\\Sub]\n\n[HKCU\\A\\Sub\\Deep]\n\n";
    const struct {
        bool Registers;
        const wchar_t* Script;
        const char* After;
    } cases[] = {
        { true, L"A { val New = s 2 }",
            "[HKCU\\A]\n\"New\"=\"2\"\n\"Old\"=\"1\"\n\n[HKCU\\A\\Sub]\n\n[HKCU\\A\\Sub\\Deep]\n\n" },
        { true, L"ForceRemove NoRemove A { val New = s 2 }", "[HKCU\\A]\n\"New\"=\"2\"\n\n" },
        { true, L"Delete A { val New = s 2 } B { }", "[HKCU\\B]\n\n" },
        { true, L"A { Delete val Old = s 2 ForceRemove val None Delete Sub Delete None }", "[HKCU\\A]\n\n" },
        { false, L"A { val Old }", "[HKCU\\A]\n\n[HKCU\\A\\Sub]\n\n[HKCU\\A\\Sub\\Deep]\n\n" },
        { false, L"A { val Old val None = s 1 Sub { Deep { } } }", "" },
        { false, L"A { NoRemove val Old Sub { NoRemove Deep } }", before },
        { false, L"NoRemove ForceRemove A { val Old Sub { ForceRemove Deep } }", "[HKCU\\A]\n\n" },
        { false, L"None { A { } } ForceRemove A { }", "" },
    };
    // Registering keeps what is already there unless ForceRemove empties the key first, and the
    // block of a deleted key is not carried out. Unregistering removes a key only when no subkey
    // is left in it: with Deep kept, Sub and A stay as well. ForceRemove removes the subkeys too.
    for (const auto& [registers, script, after] : cases) {
        Testing::WriteBytes(settings.File(), before);
        run(CUnicodeString(L"HKCU { ") + script + L" }", registers);
        EXPECT_EQ(Testing::ReadBytes(settings.File()), after) << testing::PrintToString(script);
    }
}

TEST(RegScriptTest, FaultyScriptChangesNothing)
{
    const Testing::CTemporarySettings settings;
    Testing::WriteBytes(settings.File(), "");
    for (const wchar_t* const script : {
             L"HKCU", L"HKCU{ }", L"HKXX { }", L"HKCU { A }  }", L"HKCU { A", L"HKCU { 'A }", L"HKCU { /* }", L"HKCU { A\\B }",
             L"HKCU { '' }", L"HKCU { val A = x 1 }", L"HKCU { val A = d 0x }", L"HKCU { val A = d 4294967296 }",
             L"HKCU { val A = b 123 }", L"HKCU { val A = b '1 2' }", L"HKCU { %None% }", L"HKCU { } // 100%" }) {
        // The valid block in front would create the key B if the script were carried out before it
        // had been read to its end.
        expectFault(CUnicodeString(L"HKCU { B { } } ") + script);
    }
    CUnicodeString deep(L"HKCU { ");
    // Such deep nesting has to end in the same error and must not exhaust the stack.
    for (int i = 0; i < 100'000; i++) {
        deep += L"a { ";
    }
    expectFault(deep);
    EXPECT_EQ(Testing::ReadBytes(settings.File()), "");
    run(L" /* nothing */ // to do", true);
}

TEST(RegScriptTest, ErrorOfTheRegistryIsRaised)
{
    const Testing::CTemporarySettings settings;
    Testing::WriteBytes(settings.File(), "no settings\n");
    // The settings file is not readable as settings, so this must not be reported as a fault of
    // the script.
    Testing::ExpectException<Brv::CLastErrorException>(
        "a damaged registry", [] { run(L"HKCU { A { } }", true); }, [](const Brv::CLastErrorException&) {});
}

TEST(RegScriptTest, MacrosAreDefinedOnce)
{
    CRegScriptInterpreter interpreter;
    interpreter.AddMacro(L"Name", L"a");
    // Names of macros are compared without regard to case, so NAME is already taken.
    EXPECT_INTERNAL_ERROR_IN(interpreter.AddMacro(L"NAME", L"b"), unitName);
    EXPECT_INTERNAL_ERROR_IN(interpreter.AddMacro(L"", L"b"), unitName);
}

} // namespace
