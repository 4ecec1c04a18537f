// The small functions around the object library.

#include "Mosswick/BoundingRect.h"
#include "Mosswick/CharacterTools.h"
#include "Mosswick/EnumNames.h"
#include "Mosswick/HeapDiagnostics.h"
#include "Mosswick/SharedFiles.h"
#include "Mosswick/UserInterfaceSettings.h"
#include "Mosswick/VersionInfoExtras.h"

#include "BrevoObjects/ModuleInfo.h"
#include "ObjectLibrary/MessageBox.h"
#include "ObjectLibrary/VerInfo.h"
#include "ObjectLibrary/WideText.h"
#include "Support/Expect.h"
#include "Support/TemporaryFolder.h"

#include <string>

using Brv::CUnicodeString;

namespace {

// Takes the place of the message handler while it lives, gives a fixed answer and remembers the
// text. The switcher is the last member, so it is destroyed first and the handler is withdrawn
// while the other members still exist.
class CAnswer : public Brv::CMessageHandler {
public:
    explicit CAnswer(int answer) : answer(answer), switcher(this, true, false) {}
    int ShowMessage(void*, const wchar_t* text, const wchar_t*, unsigned type) override
    {
        EXPECT_EQ(type, 17u);
        question = text;
        return answer;
    }
    bool WasAsked() const { return !question.empty(); }

private:
    int answer;
    std::wstring question;
    Brv::CMessageHandlerSwitcher switcher;
};

TEST(HeapDiagnosticsTest, LeakIsReportedAndDestroyedWhenWanted)
{
    constexpr int ok = 1;
    constexpr int cancel = 2;
    // A heap without leaks is destroyed without a question. With a leak, the answer ok keeps the
    // heap unless force is set, and cancel destroys it.
    const struct {
        bool Leaks;
        bool Force;
        int Answer;
        bool IsDestroyed;
    } cases[] = { { false, false, ok, true }, { true, false, ok, false }, { true, true, ok, true }, { true, false, cancel, true } };
    for (const auto& [leaks, force, answer, isDestroyed] : cases) {
        Brv::CHeapManager heap;
        if (leaks) {
            EXPECT_NE(heap.Alloc(10), nullptr);
        }
        const CAnswer handler(answer);
        // The report takes nothing from the heap itself.
        const Brv::CMemoryManagerSwitcher current(&heap);
        internalHeapDestroyWithCheck(heap, force);
        EXPECT_EQ(handler.WasAsked(), leaks);
        // A heap that has been destroyed no longer has a handle.
        EXPECT_EQ(heap.GetHeapHandle() == nullptr, isDestroyed);
    }
}

TEST(BoundingRectTest, EmptyRectanglesDoNotCount)
{
    Brv::CArray<CSRect> small;
    EXPECT_EQ(GetBoundingRect(small), CSRect());
    // This rectangle has no width. If it counted, the result below would begin at 0, 0 and not at
    // 2, 3.
    small.Add(CSRect(0, 0, 0, 5));
    small.Add(CSRect(2, 3, 4, 6));
    EXPECT_EQ(GetBoundingRect(small), CSRect(2, 3, 4, 6));
    small.Add(CSRect(-5, 4, 3, 9));
    // Each side comes from the rectangle that reaches farthest: left -5 and bottom 9 from the new
    // one, top 3 and right 4 from the old one.
    EXPECT_EQ(GetBoundingRect(small), CSRect(-5, 3, 4, 9));
    Brv::CArray<Brv::CRect> large;
    large.Add(Brv::CRect(100'000, 1, 200'000, 2));
    EXPECT_EQ(GetBoundingRect(large), Brv::CRect(100'000, 1, 200'000, 2));
}

TEST(EnumNamesTest, FirstNameOfAValueIsFound)
{
    constexpr Brv::CEnumItem items[] = { { 1, L"one" }, { 2, L"two" }, { 2, L"zwei" }, { 0, nullptr } };
    // Pointers are compared here, so it must be the very name of the first entry with the value 2.
    EXPECT_EQ(EnumStr(2, items), items[1].name);
    // The entry with the null name ends the list; its 0 is not a value that can be found.
    EXPECT_EQ(EnumStr(0, items), nullptr);
}

TEST(SharedFilesTest, FoldersAreNamedByTheFile)
{
    const Testing::CTemporaryFolder folder;
    Brv::FileSystem::SetResourcesDir(folder.Path());
    // Without the ini file, the second argument names the folder, relative to the resources
    // folder.
    EXPECT_FALSE(HasSharedFilesFolder(L"Patterns"));
    EXPECT_EQ(GetSharedFilesFolder(L"Patterns", L"x"), folder / L"x");
    // The file appears only after the first questions, so the earlier answers must not be kept. A
    // relative folder is joined to the resources folder, an absolute one is taken as it is, and a
    // missing entry leads back to the second argument.
    Testing::WriteBytes(folder / L"SharedFiles.ini", "[Folders]\nPatterns=patterns\nWords=/words\n");
    EXPECT_TRUE(HasSharedFilesFolder(L"Patterns"));
    EXPECT_EQ(GetSharedFilesFolder(L"Patterns", L"x"), folder / L"patterns");
    EXPECT_EQ(GetSharedFilesFolder(L"Words", L"x"), CUnicodeString(L"/words"));
    EXPECT_EQ(GetSharedFilesFolder(L"None", L""), Brv::FileSystem::GetResourcesDir());
    Brv::FileSystem::SetResourcesDir(L"");
}

TEST(UserInterfaceSettingsTest, SystemAnswers)
{
    EXPECT_EQ(GetWheelScrollLines(), 3);
    LOGFONTW font = {};
    GetGUILogFont(font);
    EXPECT_NE(font.lfFaceName[0], 0);
}

TEST(CharacterToolsTest, BytesAreEscaped)
{
    // The literal is split after \x01 because the A would otherwise be read as another hexadecimal
    // digit. Control characters without a short form become three octal digits, as \b becomes
    // \010, while 7F and FF stay unchanged.
    EXPECT_EQ(EscapeString("\t\"\x01" "A\x7F\xFF\b?\\"), Brv::CString("\\t\\\"\\001A\x7F\xFF\\010\\?\\\\"));
    EXPECT_EQ(EscapeChar(0), Brv::CString("\\000"));
}

TEST(CharacterToolsTest, CodePointBecomesUtf16)
{
    EXPECT_EQ(CharacterToString(0x416), CUnicodeString(L"Ж"));
    // 0x1F600 - 0x10000 is 0xF600. Its upper ten bits, 0x3D, give D83D and its lower ten, 0x200,
    // give DE00.
    EXPECT_EQ(CharacterToString(0x1F600), CUnicodeString(L"\xD83D\xDE00"));
    EXPECT_INTERNAL_ERROR_IN(CharacterToString(0x110000), L"CharacterTools");
}

TEST(CharacterToolsTest, SortKeysAreInTheOrderOfTheLanguage)
{
    constexpr unsigned german = 0x407;
    // Keys are compared byte by byte. The character codes alone would put B before a and ä after
    // both.
    const auto keyOf = [](const wchar_t* text, unsigned flags = 0) {
        return std::string(CStringSortKey(text, german, flags).key.Ptr());
    };
    EXPECT_LT(keyOf(L"a"), keyOf(L"ä"));
    EXPECT_LT(keyOf(L"ä"), keyOf(L"B"));
    EXPECT_EQ(keyOf(L"b", NORM_IGNORECASE), keyOf(L"B", NORM_IGNORECASE));
}

TEST(VersionInfoExtrasTest, ModuleTellsItsProduct)
{
    EXPECT_EQ(UnicodeStr(Brv::CVersion(1, 2, 3, 4)), CUnicodeString(L"1.2.3.4"));
    const CUnicodeString file = Brv::FileSystem::GetCurrentModuleFileName();
    // Without version information the version is empty and the file name serves as the product
    // name.
    EXPECT_EQ(GetCurrentProductVersion(), Brv::CVersion());
    EXPECT_EQ(GetCurrentProductName(), Brv::FileSystem::GetName(file));
    Brv::CVersionInfo info;
    info.ProductVersion = Brv::CVersion(5, 6);
    info.ProductName = L"Engine";
    Brv::SetVersionInfo(file, info);
    EXPECT_EQ(GetCurrentProductVersion(), Brv::CVersion(5, 6));
    EXPECT_EQ(GetCurrentProductName(), CUnicodeString(L"Engine"));
    // Nobody else looks at the test's own version.
    Brv::SetVersionInfo(file, Brv::CVersionInfo());
    EXPECT_INTERNAL_ERROR_IN(GetPrivateBuildDescription(), L"VersionInfoExtras");
}

} // namespace
