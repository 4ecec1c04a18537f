/*
 * Checks the other readings that recognition offers for characters and for words. Variants are
 * built from recognition results, stored and loaded again, and must then give the same texts,
 * attributes and links. Word variants come in two kinds: plain ones without formatting, and
 * formatted ones that combine the settings of a starting character with those of each recognized
 * one. The last test feeds in endlessly nested data.
 */
#include "OldText/RecognitionVariants.h"

#include "OldText/CharParams.h"
#include "Support/Bytes.h"
#include "Support/Expect.h"
#include "Support/RecognizedWord.h"

#include <gtest/gtest.h>

using namespace OldText;
using Testing::CAlternatives;
using Testing::CWord;
using Testing::CWordWithoutVariants;
using Testing::MakeAlternatives;

namespace {

constexpr const wchar_t* unitName = L"OldText/OldTextRecVariants";

} // namespace

TEST(OldTextRecognitionVariants, KeepAlternativesOfCharacters)
{
    const CAlternatives alternatives = MakeAlternatives();
    CTextCharacterVariants variants;
    EXPECT_INTERNAL_ERROR_IN(variants.Create(nullptr), unitName);
    variants.Create(&alternatives);
    // The version has to be handed over, since variants are stored as part of a text and do not
    // keep a version themselves. The call without one at the end is refused.
    const auto bytes = Testing::StoreWith([&](Brv::CArchive& archive) { variants.Serialize(archive, 26); });
    CTextCharacterVariants loaded;
    Testing::LoadWith(bytes, [&](Brv::CArchive& archive) { loaded.Serialize(archive, 26); });
    ASSERT_EQ(loaded.Count(), 2);
    const CCharacterRecognitionVariant& first = *loaded.Item(0);
    EXPECT_EQ(first.Text, L"l");
    EXPECT_EQ(first.FirstByte, 1);
    EXPECT_EQ(first.Value, 2);
    EXPECT_EQ(first.SecondByte, 3);
    EXPECT_EQ(first.Number, 44) << "the low byte of 300";
    EXPECT_INTERNAL_ERROR_IN(Testing::StoreWith([&](Brv::CArchive& archive) { variants.Serialize(archive); }), unitName);
}

TEST(OldTextRecognitionVariants, KeepReadingsOfWords)
{
    const CAlternatives alternatives = MakeAlternatives();
    CWord word;
    word.Readings.resize(3);
    // Both letters point to the same alternatives and differ in the index of the one chosen, 0 and
    // 1. The third reading stays empty and is still counted.
    word.Readings[0].Characters.Items = { { L'l', 0x409, 0x101, 0, &alternatives }, { L'o', 0x407, 0x20, 1, &alternatives } };
    word.Readings[1].Characters.Items = { { L'1', 0x409, 0, 1, &alternatives } };
    word.Readings[0].Attributes = 0x10;
    word.Readings[1].Attributes = 0x0F;

    const Brv::CPtr<CWordRecognitionVariants> plain(new CWordRecognitionVariants);
    plain->Create(&word);
    ASSERT_EQ(plain->Count(), 3);
    const IWordRecognitionVariant& first = *plain->Item(0);
    EXPECT_EQ(first.Text(), L"lo");
    EXPECT_EQ(first.GetMeanStrokeWidth(), 3.5);
    // Of the attributes of a reading only 0x10 arrives here, as 1; the bits of 0x0F in the second
    // reading leave nothing.
    EXPECT_EQ(first.GetAllAttributes(), 1u);
    EXPECT_EQ(plain->Item(1)->GetAllAttributes(), 0u);
    CCharParams character;
    // A plain reading has no formatting by position, so even 100 is answered, with default values.
    first.GetCharParams(100, &character);
    EXPECT_EQ(character.GetFontSize(), 200);

    const Brv::CPtr<ITextCharacterVariants> characterVariants(new CTextCharacterVariants);
    characterVariants->Create(&alternatives);
    IWordRecognitionVariants::CCharacterVariantsMap map;
    const Brv::CPtr<CWordRecognitionVariants> formatted(new CWordRecognitionVariants);
    CCharParams start;
    start.SetFont(L"Arial", {});
    start.ChangeAttributes(0, 0x1 | 0x100);
    start.SetWordRecognitionVariants(plain);
    // The alternatives of each character must have their variants in the map beforehand. The error
    // comes from the map's own lookup, and the object can still be filled afterwards.
    EXPECT_INTERNAL_ERROR_IN(formatted->Create(&word, &start, map), L"BrevoObjects/Inc/Map");
    map.Set(&alternatives, characterVariants);
    formatted->Create(&word, &start, map);
    ASSERT_EQ(formatted->Count(), 3);

    // Run on the built and on the loaded variants, which must not differ in any of this.
    const auto check = [&](const CWordRecognitionVariants& variants) {
        const IWordRecognitionVariant& reading = *const_cast<CWordRecognitionVariants&>(variants).Item(0);
        CCharParams params;
        reading.GetCharParams(0, &params);
        // The 0x100 of the starting character shows in both letters. Its 0x1 is not passed on: the
        // second letter has 0x140 without it.
        EXPECT_EQ(params.GetAllAttributes(), 0x103u);
        EXPECT_EQ(params.GetFontName(), L"Arial");
        // The starting character pointed to the plain variants. Characters inside a word point to
        // the variants that contain them instead, and after loading to the loaded object.
        EXPECT_EQ(params.GetWordRecognitionVariants(), &variants);
        reading.GetCharParams(1, &params);
        EXPECT_EQ(params.GetAllAttributes(), 0x140u);
        EXPECT_EQ(params.GetLanguage(), 0x407);
        EXPECT_EQ(params.GetRecognitionVariantsIndex(), 1);
        EXPECT_EQ(params.GetCharacterRecognitionVariants()->Item(1)->Text, L"1");
    };
    check(*formatted);
    const auto bytes = Testing::StoreWith([&](Brv::CArchive& archive) { formatted->Serialize(archive, 26); });
    const Brv::CPtr<CWordRecognitionVariants> loaded(new CWordRecognitionVariants);
    Testing::LoadWith(bytes, [&](Brv::CArchive& archive) { loaded->Serialize(archive, 26); });
    ASSERT_EQ(loaded->Count(), 3);
    check(*loaded);

    CWordWithoutVariants nothing;
    // A word that offers no variants cannot be used as a source.
    EXPECT_INTERNAL_ERROR_IN(plain->Create(&nothing), unitName);
}

// Words whose characters have words whose characters have words: a small file could go on for ever.
TEST(OldTextRecognitionVariants, DoNotNestWithoutEnd)
{
    // Each turn writes one level up to the point where the word variants of the next begin.
    // Reading them by plain recursion would use up the stack, so the loader has to stop with an
    // archive error.
    const auto bytes = Testing::StoreWith([](Brv::CArchive& archive) {
        for (int i = 0; i < 100000; i++) {
            // No names; one reading without text; formatting of one position with word variants.
            archive << 0 << 0 << 1 << 0u << Brv::CUnicodeString() << 0 << 0 << 0 << 0 << 0.0 << true;
            archive << 0 << 0 << 0 << 0 << 0 << 1 << 1 << 0;
        }
    });
    const Brv::CPtr<CWordRecognitionVariants> variants(new CWordRecognitionVariants);
    EXPECT_CHECK(Testing::LoadWith(bytes, [&](Brv::CArchive& archive) { variants->Serialize(archive, 26); }), Brv::ERR_BAD_ARCHIVE);
}
