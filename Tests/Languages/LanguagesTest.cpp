#include "Languages/Languages.h"

#include "Languages/CodePages.h"
#include "Languages/OldGlossaneSupport.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

using Brv::CUnicodeSet;

TEST(Languages, KnowThemselvesByNumberAndName)
{
    EXPECT_TRUE(Languages::IsValidId(0));
    EXPECT_TRUE(Languages::IsValidId(0x1234));
    EXPECT_FALSE(Languages::IsValidId(255));
    EXPECT_FALSE(Languages::IsValidId(0xFFFF));
    EXPECT_EQ(Languages::GetId(L"English"), 0x0409);
    EXPECT_EQ(Languages::GetId(L"Russian"), 0x0419);
    EXPECT_EQ(Languages::GetId(L"Nonesuch"), 255);
    EXPECT_EQ(Languages::GetPrimaryLanguage(0x0809), 9);
    EXPECT_EQ(Languages::GetDisplayName(0x0419), L"Russian (Russia)");
    EXPECT_EQ(Languages::GetDisplayName(9), L"English");
    EXPECT_EQ(Languages::GetDisplayName(0xF0F0), L"F0F0");
}

TEST(Languages, FindNearestLanguageAndCodePage)
{
    const struct {
        unsigned Locale;
        unsigned short Id;
        unsigned CodePage;
    } cases[] = {
        { 1049, 0x0419, 1251 },
        { 0x10407, 0x0407, 1252 },
        { 0xFC09, 0x0009, 1252 },
        { 0, 0x0409, 1252 },
        { 0x0415, 0x0415, 1250 },
        { 0x0404, 0x0404, 950 },
        { 0x0804, 0x0804, 936 },
    };
    for (const auto& [locale, id, codePage] : cases) {
        EXPECT_EQ(Languages::GetNearestFromLCID(locale), id);
        EXPECT_EQ(Languages::GetCodePage(id, 0), codePage);
    }
}

TEST(Languages, HaveCharactersOfTheirOwn)
{
    for (const unsigned short id : { 0x0409, 0x0809, 0x0407, 0x040C, 0x0419, 0x09, 0x07, 0x0C, 0x19 }) {
        EXPECT_TRUE(Languages::GetPrefixes(id).Contains(L'(')) << id;
        EXPECT_TRUE(Languages::GetSuffixes(id).Contains(L'.')) << id;
        EXPECT_FALSE(Languages::GetSuffixes(id).Contains(L'(')) << id;
        EXPECT_TRUE(Languages::GetInterwordPunctuators(id).Contains(L'-')) << id;
        EXPECT_TRUE(Languages::GetIgnorableSymbols(id).Contains(0xAD)) << id;
        EXPECT_TRUE(Languages::GetAlphabet(id) == Languages::GetAlphabet(Languages::GetPrimaryLanguage(id))) << id;
    }
    EXPECT_EQ(UnicodeStr(Languages::GetAlphabet(0x0409)), L"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz");
    EXPECT_TRUE(Languages::GetAlphabet(0x0419).Contains(0x451));
    EXPECT_TRUE(Languages::GetAlphabet(0x0407).Contains(0xDF));
    EXPECT_TRUE(Languages::GetAlphabet(0x040C).Contains(0x152));
    // The closing mark of German opens a quotation in English.
    EXPECT_TRUE(Languages::GetSuffixes(0x0407).Contains(0x201C));
    EXPECT_FALSE(Languages::GetSuffixes(0x0409).Contains(0x201C));
    for (const unsigned short unknown : { 0, 255, 0xF0F0 }) {
        EXPECT_TRUE(Languages::GetAlphabet(unknown).IsEmpty());
        EXPECT_TRUE(Languages::GetPrefixes(unknown).IsEmpty());
        EXPECT_TRUE(Languages::GetSuffixes(unknown).IsEmpty());
        EXPECT_TRUE(Languages::GetInterwordPunctuators(unknown).IsEmpty());
        EXPECT_TRUE(Languages::GetIgnorableSymbols(unknown).IsEmpty());
    }
}

TEST(Languages, KeepTheirOldNumbers)
{
    for (short number = 0; OldGlossaneSupport::GetLANGIDFromLanguage(number) != 0x0809; number++) {
        EXPECT_EQ(OldGlossaneSupport::GetLanguageIdFromLANGID(OldGlossaneSupport::GetLANGIDFromLanguage(number)), number);
    }
    EXPECT_EQ(OldGlossaneSupport::GetLANGIDFromLanguage(-1), 0);
    EXPECT_EQ(OldGlossaneSupport::GetLANGIDFromLanguage(-2), 0x0409);
    EXPECT_EQ(OldGlossaneSupport::GetLANGIDFromLanguage(30000), 0x0409);
    for (const unsigned short unknown : { 0, 255, 0xF0F0 }) {
        EXPECT_EQ(OldGlossaneSupport::GetLanguageIdFromLANGID(unknown), -1);
    }
}

TEST(CodePages, GiveTheirCharacters)
{
    const CUnicodeSet latin = CodePages::GetSymbols(CodePages::GetId(L"Latin"));
    EXPECT_TRUE(latin.Contains(0x20AC));
    EXPECT_TRUE(latin.Contains(0xFF));
    EXPECT_FALSE(latin.Contains(0x416));
    EXPECT_FALSE(latin.Contains(0xFFFD));
}
