/*
 * Exercises the morphology engine with the standard dictionaries and with user dictionaries
 * written to a temporary folder. The first test maps language identifiers to the dictionary that
 * serves them. The others write a dictionary, read it back, and then replace or damage its bytes,
 * expecting either the same words or an exception.
 */
#include "Support/Expect.h"
#include "Support/TemporaryFolder.h"
#include "Support/Words.h"

#include <gtest/gtest.h>

using Brv::CPtr;
using Brv::CUnicodeString;
using Morphology::CDictionaryLanguage;
using Morphology::IEngine;
using Testing::AllWords;
using Testing::ReadDictionary;
using Testing::TWords;
using Testing::WriteBytes;
using Testing::WriteDictionary;

namespace {

CPtr<IEngine> createEngine()
{
    return Brv::CreateObject<IEngine>(L"MorphologyEngine.5");
}

} // namespace

TEST(Morphology, OneStandardDictionaryServesAllVariants)
{
    const CPtr<IEngine> engine = createEngine();
    // Three identifiers that share the low byte 0x09 lead to the one dictionary 0x0409. In the
    // last case 0 means that no dictionary is found.
    const struct {
        unsigned short Language;
        unsigned short Dictionary;
    } cases[] = { { 0x0409, 0x0409 }, { 0x0809, 0x0409 }, { 0x0009, 0x0409 }, { 0x0407, 0x0407 },
        { 0x0419, 0x0419 }, { 0x042D, 0 } };
    for (const auto& test : cases) {
        // Both fields start at 7, so the test notices if the call leaves one untouched, above all
        // in the case where nothing is found and zeros are expected.
        CDictionaryLanguage found = { 7, 7 };
        engine->FindStandardDictionary(test.Language, found);
        EXPECT_EQ(found.Language, test.Dictionary);
        EXPECT_EQ(found.IsFound != 0, test.Dictionary != 0);
    }
    EXPECT_FALSE(AllWords(*engine->OpenStandardDictionary(0x0409)->EnumStandardDictionary()).empty());
}

TEST(Morphology, UserDictionariesAreFiles)
{
    const Testing::CTemporaryFolder folder;
    const CUnicodeString path = folder / L"0.qlx";
    const TWords words = { L"one", L"\x444\x1F600", L"" };
    // The longer list is written first, so words left over from it would show if the second write
    // did not replace the file completely.
    WriteDictionary(path, 0x0419, { L"old", L"longer", L"list", L"of", L"words" });
    WriteDictionary(path, 0x0419, words);
    EXPECT_EQ(ReadDictionary(path), words);
    CDictionaryLanguage language;
    createEngine()->OpenUserDictionary(0, L"", L"", path)->GetDictionaryLanguage(language);
    EXPECT_EQ(language.Language, 0x0419);

    const CPtr<Testing::CWordSource> noWords(new Testing::CWordSource({}));
    EXPECT_EQ(createEngine()->CreateDictionary(0x0409, noWords, 1, path, nullptr, 2), 2);
    EXPECT_EQ(ReadDictionary(path), TWords());
    // A file of zero bytes counts as a dictionary without words, not as a damaged one.
    WriteBytes(path, "");
    EXPECT_EQ(ReadDictionary(path), TWords());
}

TEST(Morphology, RefusesDamagedDictionaries)
{
    const Testing::CTemporaryFolder folder;
    const CUnicodeString path = folder / L"0.qlx";
    WriteDictionary(path, 0x0409, { L"first", L"second" });
    const std::string bytes = Testing::ReadBytes(path);
    const auto isRefused = [&](const std::string& damaged) {
        WriteBytes(path, damaged);
        try {
            ReadDictionary(path);
            return false;
        } catch (Brv::CException* exception) {
            // The exception is thrown as a pointer, so the handler has to release it through
            // Delete.
            exception->Delete();
            return true;
        }
    };
    for (std::size_t i = 0; i < bytes.size(); i++) {
        std::string flipped = bytes;
        // One bit is changed in one byte at a time, which requires the format to notice a change
        // at any position.
        flipped[i] ^= 1;
        EXPECT_TRUE(isRefused(flipped)) << "a flipped bit in byte " << i;
        // Cutting to 0 bytes is left out because an empty file is accepted as an empty dictionary.
        EXPECT_TRUE(i == 0 || isRefused(bytes.substr(0, i))) << "cut to " << i << " bytes";
    }
    EXPECT_TRUE(isRefused(bytes + "x"));
    // The untouched bytes go through the same helper, which shows that the refusals above come
    // from the damage and not from the way the file is written.
    EXPECT_FALSE(isRefused(bytes));
}
