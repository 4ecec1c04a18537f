/*
 * Checks a registry of keys and values that is kept in memory or, while a CTemporarySettings
 * object lives, in a text file. One shared function goes through the interface and is run against
 * both stores. It removes the keys it made, so the file must be empty at the end. The remaining
 * tests look at the file itself: its format, changes made to it by hand, damage, and several
 * processes writing at once.
 */
#include "ObjectLibrary/LastError.h"
#include "ObjectLibrary/Registry.h"
#include "ObjectLibrary/UnicodeString.h"
#include "Support/Expect.h"
#include "Support/TemporarySettings.h"

#include <gtest/gtest.h>

#include <sys/wait.h>
#include <unistd.h>

#include <string>
#include <vector>

using Brv::CUnicodeString;

namespace {

constexpr unsigned readAndWrite = 0x2001F;
constexpr unsigned typeText = 1;
constexpr unsigned typeBinary = 3;
// The file shows this number before the colon, as in 4:010000FF.
constexpr unsigned typeNumber = 4;

// Creates the missing keys along the path as well. The caller has to close the result.
void* createKey(void* parent, const wchar_t* name)
{
    void* key = nullptr;
    EXPECT_EQ(RegCreateKeyExW(parent, name, 0, nullptr, 0, readAndWrite, nullptr, &key, nullptr), 0u);
    return key;
}

unsigned openKey(void* parent, const wchar_t* name)
{
    void* key = nullptr;
    const unsigned result = RegOpenKeyExW(parent, name, 0, readAndWrite, &key);
    if (result == ERROR_SUCCESS) {
        RegCloseKey(key);
    }
    return result;
}

// The count of names found so far is the index of the next one. Any result but success ends the
// list, so names must fit into 20 characters with their terminator.
std::vector<std::wstring> subkeys(void* key)
{
    std::vector<std::wstring> names;
    wchar_t name[20];
    while (RegEnumKeyW(key, static_cast<unsigned>(names.size()), name, 20) == ERROR_SUCCESS) {
        names.push_back(name);
    }
    return names;
}

std::string readValue(void* key, const wchar_t* name, unsigned expectedType)
{
    unsigned type = 0;
    unsigned size = 0;
    // Without a buffer the call reports just type and size, from which the buffer for the second
    // call is made.
    EXPECT_EQ(RegQueryValueExW(key, name, nullptr, &type, nullptr, &size), 0u);
    EXPECT_EQ(type, expectedType);
    std::string data(size, '\0');
    EXPECT_EQ(RegQueryValueExW(key, name, nullptr, nullptr, data.data(), &size), 0u);
    return data;
}

// All that the interface promises, for a store in memory and one in a file alike.
void expectKeepsKeysAndValues()
{
    void* const tools = createKey(HKEY_CURRENT_USER, L"Software\\Tools");
    RegCloseKey(createKey(tools, L"B c"));
    // Creates "b" on the way to "Inner". The names with a space, a quote, a bracket and a percent
    // sign could be mistaken for parts of the file format.
    RegCloseKey(createKey(tools, L"b\\Inner"));
    RegCloseKey(createKey(tools, L"\x416\"]%"));
    EXPECT_EQ(openKey(HKEY_CURRENT_USER, L"SOFTWARE\\tools\\B\\inner"), ERROR_SUCCESS);
    EXPECT_EQ(openKey(HKEY_CURRENT_USER, L"Tools"), ERROR_FILE_NOT_FOUND);
    // Sorted without regard to case, not in order of creation, and spelled as first created.
    EXPECT_EQ(subkeys(tools), (std::vector<std::wstring>{ L"b", L"B c", L"\x416\"]%" }));

    // Holds what a text file could lose: quotes, a line break, a backslash and a lone surrogate.
    // The size includes the terminator, which has to come back too.
    const wchar_t text[] = L"C:\\x \"%\"\n\xD800\x1F600";
    const unsigned number = 0x80000001;
    EXPECT_EQ(RegSetValueExW(tools, L"Text", 0, typeText, text, sizeof(text)), 0u);
    EXPECT_EQ(RegSetValueExW(tools, L"a\"=\"b", 0, typeNumber, &number, sizeof(number)), 0u);
    // A null name and an empty one mean the same value, as the reading with "" below shows.
    EXPECT_EQ(RegSetValueExW(tools, nullptr, 0, typeBinary, nullptr, 0), 0u);
    // Text without its terminator is kept as it came.
    EXPECT_EQ(RegSetValueExW(tools, L"odd", 0, typeText, "abc", 3), 0u);
    EXPECT_EQ(readValue(tools, L"TEXT", typeText), std::string(reinterpret_cast<const char*>(text), sizeof(text)));
    // The bytes are stored in memory order, lowest first.
    EXPECT_EQ(readValue(tools, L"a\"=\"b", typeNumber), std::string("\x01\0\0\x80", 4));
    EXPECT_EQ(readValue(tools, L"", typeBinary), "");
    EXPECT_EQ(readValue(tools, L"odd", typeText), "abc");
    char small[2];
    unsigned size = sizeof(small);
    EXPECT_EQ(RegQueryValueExW(tools, L"odd", nullptr, nullptr, small, &size), ERROR_MORE_DATA);

    unsigned keyCount = 0;
    unsigned longest = 0;
    unsigned valueCount = 0;
    EXPECT_EQ(RegQueryInfoKeyW(tools, nullptr, nullptr, nullptr, &keyCount, &longest, nullptr, &valueCount, nullptr, nullptr,
                  nullptr, nullptr),
        0u);
    EXPECT_EQ(keyCount, 3u);
    // The longest name is the one with the quote, with 4 characters. The four values include the
    // one without a name.
    EXPECT_EQ(longest, 4u);
    EXPECT_EQ(valueCount, 4u);

    EXPECT_EQ(RegDeleteValueW(tools, nullptr), ERROR_SUCCESS);
    EXPECT_EQ(RegDeleteValueW(tools, nullptr), ERROR_FILE_NOT_FOUND);
    // A key that has subkeys cannot be deleted, so "Inner" has to go first.
    EXPECT_EQ(RegDeleteKeyW(tools, L"B"), ERROR_ACCESS_DENIED);
    EXPECT_EQ(RegDeleteKeyW(tools, L"b\\Inner"), ERROR_SUCCESS);
    EXPECT_EQ(RegDeleteKeyW(tools, L"B"), ERROR_SUCCESS);
    EXPECT_EQ(RegDeleteKeyW(tools, L"B"), ERROR_FILE_NOT_FOUND);
    // The names are collected before the loop starts, because deleting during the enumeration
    // would shift the indexes.
    for (const std::wstring& name : subkeys(tools)) {
        EXPECT_EQ(RegDeleteKeyW(tools, name.c_str()), ERROR_SUCCESS);
    }

    // Values do not prevent the deletion. The open handle remains valid for closing, but a write
    // through it reports the deleted key.
    EXPECT_EQ(RegDeleteKeyW(HKEY_CURRENT_USER, L"Software\\Tools"), ERROR_SUCCESS);
    EXPECT_EQ(RegSetValueExW(tools, L"late", 0, typeText, nullptr, 0), ERROR_KEY_DELETED);
    EXPECT_EQ(RegCloseKey(tools), ERROR_SUCCESS);
    EXPECT_EQ(RegCloseKey(tools), ERROR_INVALID_HANDLE);
    EXPECT_EQ(RegDeleteValueW(tools, L"Text"), ERROR_INVALID_HANDLE);
    EXPECT_EQ(RegDeleteKeyW(HKEY_CURRENT_USER, L"Software"), ERROR_SUCCESS);
}

} // namespace

TEST(Registry, KeepsKeysAndValuesInMemory)
{
    expectKeepsKeysAndValues();
}

TEST(Registry, KeepsKeysAndValuesInAFile)
{
    const Testing::CTemporarySettings settings;
    expectKeepsKeysAndValues();
    EXPECT_EQ(Testing::ReadBytes(settings.File()), "");
}

TEST(Registry, WritesAFileThatPeopleCanEdit)
{
    const Testing::CTemporarySettings settings;
    void* const key = createKey(HKEY_CURRENT_USER, L"Engine\\Options");
    // Eleven characters and the terminator make 12.
    RegSetValueExW(key, L"Font", 0, typeText, L"Arial \x416 \"x\"", 12 * sizeof(wchar_t));
    RegSetValueExW(key, L"Level", 0, typeNumber, "\x01\x00\x00\xFF", 4);
    // The parent key has a section of its own although it is empty. Quotes inside a text become
    // %22; and the bytes of a number appear as two hex digits each.
    EXPECT_EQ(Testing::ReadBytes(settings.File()),
        "[HKCU\\Engine]\n\n"
        "[HKCU\\Engine\\Options]\n\"Font\"=\"Arial \xD0\x96 %22;x%22;\"\n\"Level\"=4:010000FF\n\n");

    Testing::WriteBytes(settings.File(), "[HKCU\\Engine\\Options]\r\n\"Font\"=\"Times\"");
    // The handle was opened before the edit, so the value must be read anew from the file. "Times"
    // and its terminator make 6 characters. Windows line ends and a missing last line break are
    // accepted.
    EXPECT_EQ(readValue(key, L"Font", typeText).size(), 6 * sizeof(wchar_t));
    RegCloseKey(key);
}

TEST(Registry, RefusesADamagedFileAndLeavesItAlone)
{
    const Testing::CTemporarySettings settings;
    // In turn: a value before the first section, a line that is no value, half a byte, an invalid
    // escape and a quote that is not closed.
    for (const char* const damaged : { "\"a\"=\"b\"", "[HKCU\\A]\nx", "[HKCU\\A]\n\"a\"=4:0", "[HKCU\\A]\n\"a\"=\"%zz;\"",
             "[HKCU\\A]\n\"" }) {
        Testing::WriteBytes(settings.File(), damaged);
        EXPECT_EQ(openKey(HKEY_CURRENT_USER, L"A"), ERROR_BADDB) << damaged;
        // A write would have to replace the whole damaged text, and with it whatever a person
        // could still repair, so it is refused as well.
        EXPECT_EQ(RegSetValueExW(HKEY_CURRENT_USER, L"x", 0, typeText, nullptr, 0), ERROR_BADDB) << damaged;
        EXPECT_EQ(Testing::ReadBytes(settings.File()), damaged);
    }
}

TEST(Registry, LosesNoChangeBetweenProcesses)
{
    constexpr int processes = 4;
    constexpr int changes = 10;
    const Testing::CTemporarySettings settings;
    for (int process = 0; process < processes; process++) {
        if (fork() == 0) {
            for (int i = 0; i < changes; i++) {
                // Gives the names 0 to 39 without overlap, for instance 23 for process 2 and i =
                // 3. If two processes changed the same old state, one value would be missing from
                // the count.
                const std::wstring name = std::to_wstring(process * changes + i);
                RegSetValueExW(HKEY_CURRENT_USER, name.c_str(), 0, typeBinary, nullptr, 0);
            }
            _exit(0);
        }
    }
    for (int process = 0; process < processes; process++) {
        wait(nullptr);
    }
    unsigned valueCount = 0;
    RegQueryInfoKeyW(HKEY_CURRENT_USER, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, &valueCount, nullptr, nullptr,
        nullptr, nullptr);
    EXPECT_EQ(valueCount, static_cast<unsigned>(processes * changes));
}
