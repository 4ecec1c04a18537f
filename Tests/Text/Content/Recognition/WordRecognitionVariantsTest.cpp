/*
 * Checks how the readings of a word are taken over from the recognizer, kept and archived. The
 * fixture describes a word with two readings, "lo" and "1", and a map from the recognizer's
 * alternatives to the variants object that stands for them. Create appends the readings of a word
 * to those already held, and each reading then gives the parameters of its characters by index.
 * The archive tests store and load the same object, or write the oldest form by hand.
 */
#include "Text/Content/Recognition/WordRecognitionVariants.h"

#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Support/RecognizedWord.h"
#include "Text/Content/Recognition/AuxRecognizedCharParamsArray.h"
#include "Text/Content/Recognition/RecognizedCharParams.h"
#include "Text/Content/Recognition/TextCharacterVariants.h"

#include <gtest/gtest.h>

using Brv::CPtr;

namespace {

constexpr const wchar_t* unitName = L"Text/WordRecognitionVariants";

class WordRecognitionVariants : public testing::Test {
protected:
    const Testing::CAlternatives alternatives = Testing::MakeAlternatives();
    const CPtr<ITextCharacterVariants> characterVariants{ new CTextCharacterVariants };
    IWordRecognitionVariants::CCharacterVariantsMap map;
    Testing::CWord word;
    const CPtr<CWordRecognitionVariants> variants{ new CWordRecognitionVariants };
    const CPtr<CRecognizedCharParams> params{ new CRecognizedCharParams };

    WordRecognitionVariants()
    {
        characterVariants->Create(&alternatives);
        // The key is the address of the alternatives, the same one that the characters below
        // carry, so Create can find the object for them.
        map.Set(&alternatives, characterVariants);
        word.Readings.resize(2);
        // Only the first character has alternatives. The second has an index of 5 with nothing to
        // choose from, which the first test needs.
        word.Readings[0].Characters.Items = { { L'l', 0x409, 0x50101, 1, &alternatives }, { L'o', 0x407, 0x20, 5, nullptr } };
        word.Readings[0].Attributes = 0x10;
        word.Readings[0].Baseline = -9;
        word.Readings[0].LanguageName = L"English";
        word.Readings[1].Characters.Items = { { L'1', 0x409, 0, 0, &alternatives } };
        word.Readings[1].LanguageName = L"English";
    }
};

} // namespace

TEST_F(WordRecognitionVariants, TakeReadingsFromTheRecognizer)
{
    variants->Create(&word, map);
    ASSERT_EQ(variants->Count(), 2);
    const IWordRecognitionVariant& reading = *variants->Item(0);
    EXPECT_EQ(reading.Text(), L"lo");
    // The recognizer's flags are translated, not copied: 0x10 on the reading comes back as 1, and
    // 0x50101 on its first character as 0x801005.
    EXPECT_EQ(reading.GetAllAttributes(), 1u);
    EXPECT_EQ(reading.GetMeanStrokeWidth(), 3.5);
    EXPECT_EQ(reading.GetModelType(), 4);
    reading.GetCharParams(0, params);
    EXPECT_EQ(params->GetAllAttributes(), 0x801005u);
    EXPECT_EQ(params->GetLanguageName(), L"English");
    // The baseline and the language name belong to the whole reading in the recognizer's word, but
    // are given with each character.
    EXPECT_EQ(params->GetBaseLine(), -9);
    // It is the very object from the map, so readings share it and do not make their own.
    EXPECT_EQ(params->GetCharacterRecognitionVariants(), characterVariants.Ptr());
    EXPECT_EQ(params->GetRecognitionVariantsIndex(), 1);
    // A character without alternatives has no choice among them, whatever the recognizer says.
    reading.GetCharParams(1, params);
    // The flag 0x20 of the second character is translated to 0x100.
    EXPECT_EQ(params->GetAllAttributes(), 0x100u);
    EXPECT_EQ(params->GetLanguage(), 0x407);
    EXPECT_EQ(params->GetRecognitionVariantsIndex(), -1);
    // The reading has two characters, so 2 is the first index out of range.
    EXPECT_INTERNAL_ERROR_IN(reading.GetCharParams(2, params), L"BrevoObjects/Inc/RleArray");

    // Those without parameters of their characters give clean ones.
    variants->Create(&word);
    // Create adds to what is there: readings 0 and 1 came with the map, 2 and 3 without it.
    ASSERT_EQ(variants->Count(), 4);
    variants->Item(2)->GetCharParams(0, params);
    // The word has -9 here; without the map it is not taken over.
    EXPECT_EQ(params->GetBaseLine(), 0);

    // An empty map is not the same as no map: the alternatives are looked up in it and not found.
    EXPECT_INTERNAL_ERROR_IN(variants->Create(&word, {}), L"BrevoObjects/Inc/Map");
    const Testing::CWordWithoutVariants nothing;
    EXPECT_INTERNAL_ERROR_IN(variants->Create(&nothing), unitName);
    // Neither of the refused calls has added a reading or removed one.
    EXPECT_EQ(variants->Count(), 4);
}

TEST_F(WordRecognitionVariants, AReadingOutlivesTheOthers)
{
    variants->Create(&word, map);
    // The pointer keeps the reading alive when its owner lets it go.
    const CPtr<IWordRecognitionVariant> held = variants->Item(0);
    // An object without readings is stored and loaded over this one, which empties it.
    Testing::LoadBytes(Testing::StoredBytes(CWordRecognitionVariants()), *variants);
    EXPECT_EQ(variants->Count(), 0);
    held->GetCharParams(0, params);
    // The name must still be reachable from the reading alone, with its former owner empty.
    EXPECT_EQ(params->GetLanguageName(), L"English");
}

TEST_F(WordRecognitionVariants, KeepTheirForm)
{
    variants->Create(&word, map);
    // The form is checked with both kinds of readings, those with parameters of their characters
    // and those without.
    variants->Create(&word);
    Testing::ExpectArchiveForm("WordRecognitionVariants", *variants, [] {
        return CPtr<CWordRecognitionVariants>(new CWordRecognitionVariants);
    });
    Testing::CBytes bytes = Testing::StoredBytes(*variants);
    // The form begins with its version, so this makes it one that the loader does not know.
    bytes[0] = 6;
    EXPECT_CHECK(Testing::LoadBytes(bytes, *variants), Brv::ERR_BAD_ARCHIVE);
}

TEST_F(WordRecognitionVariants, ReadTheOldestForm)
{
    const Testing::CBytes bytes = Testing::StoreWith([](Brv::CArchive& archive) {
        archive.SerializeVersion(0);
        // The language name is written here once, ahead of the reading, and the character at the
        // end gets "English" from it.
        archive << 1 << Brv::CUnicodeString(L"English") << 1;
        archive << 1u << Brv::CUnicodeString(L"a") << 4 << 1 << 2 << 3 << 3.5 << true;
        // One character in the form of old recognized texts, without tab information.
        archive.SerializeVersion(5);
        // The types are part of the form, as they choose how each value is written; a plain int in
        // place of a short would shift all that follows. Of these values 5, 0x407 and 15 return as
        // the attributes, the language and the baseline.
        archive << 1 << 5u << short(0x407) << short(0) << short(15) << 0 << 0 << 0 << 0 << 0 << 0;
        archive << char(0) << char(0) << 0 << CSRect();
        CAuxRecognizedCharParamsArray::StoreDataRegion(archive, nullptr);
        archive << 0;
    });
    Testing::LoadBytes(bytes, *variants);
    variants->Item(0)->GetCharParams(0, params);
    EXPECT_EQ(params->GetAllAttributes(), 5u);
    EXPECT_EQ(params->GetLanguage(), 0x407);
    EXPECT_EQ(params->GetLanguageName(), L"English");
    EXPECT_EQ(params->GetBaseLine(), 15);
}
