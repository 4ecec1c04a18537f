/*
 * Checks the parameters of a recognized character as a value: copying, cleaning, refusing bad
 * input, and reading and writing archives. makeFilled supplies an object with its fields set, and
 * the tests compare it with copies, with fresh objects and with what older records leave in it.
 * Comparing stored bytes covers many fields at once, and single getters cover the rest.
 */
#include "Text/Content/Recognition/RecognizedCharParams.h"

#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Support/RecognizedWord.h"
#include "Text/Content/Recognition/TextCharacterVariants.h"
#include "Text/Content/Recognition/WordRecognitionVariants.h"

#include <gtest/gtest.h>

using Brv::CPtr;

namespace {

constexpr const wchar_t* unitName = L"Text/RecognizedCharParams";

// The values mostly differ from one another and from the defaults, so a field that is lost or
// exchanged with its neighbour shows up in a comparison.
CPtr<CRecognizedCharParams> makeFilled()
{
    const Testing::CAlternatives alternatives = Testing::MakeAlternatives();
    const CPtr<CTextCharacterVariants> variants(new CTextCharacterVariants);
    variants->Create(&alternatives);
    const CPtr<CRecognizedCharParams> params(new CRecognizedCharParams);
    params->ChangeAttributes(0, RecognizedRedactedAttribute);
    params->SetLanguage(0x407);
    params->SetLanguageName(L"German");
    // Needs more than 16 bits, as does the 70000 in the rectangle below, so storing either in a
    // short would be noticed.
    params->SetShapeCode(0x1F600);
    params->SetBaseLine(1);
    params->SetColor(2);
    params->SetClusteredColor(3);
    params->SetPreFontSize(4);
    params->SetRect({ 5, 6, 70000, 8 });
    params->SetTabInfo({ 9, 10, 11, 12 });
    params->SetSynthesisCharParams({ 13, 14, 15, 16, 17, 18, 19, 20, 21, 22 });
    params->SetRegion(Image::CreateRegion({ 1, 2, 3, 4 }));
    // There are two variants, so 1 is the last valid index.
    params->SetCharacterRecognitionVariants(variants, 1);
    params->SetWordRecognitionVariants(CPtr<CWordRecognitionVariants>(new CWordRecognitionVariants));
    params->SetItalicParams({ { 23, 24 }, { 25, 26 }, 27, false });
    return params;
}

} // namespace

TEST(RecognizedCharParams, AreCopiedAndCleaned)
{
    const CPtr<CRecognizedCharParams> filled = makeFilled();
    const CPtr<CRecognizedCharParams> copy(new CRecognizedCharParams);
    // Taken from a fresh object before anything is copied into it, as the measure for Clean below.
    const Testing::CBytes clean = Testing::StoredBytes(*copy);
    copy->CopyFrom(filled);
    EXPECT_EQ(Testing::StoredBytes(*copy), Testing::StoredBytes(*filled));
    EXPECT_EQ(copy->GetAllAttributes(), RecognizedRedactedAttribute);
    // The copy refers to the same variants object as the source.
    EXPECT_EQ(copy->GetCharacterRecognitionVariants(), filled->GetCharacterRecognitionVariants());
    copy->Clean();
    EXPECT_EQ(Testing::StoredBytes(*copy), clean);
    EXPECT_EQ(copy->GetAllAttributes(), 0u);
    EXPECT_INTERNAL_ERROR_IN(copy->CopyFrom(nullptr), L"BrevoObjects/Inc/Errors");
}

TEST(RecognizedCharParams, RefuseWhatDoesNotExist)
{
    const CPtr<CRecognizedCharParams> params = makeFilled();
    const CPtr<const ITextCharacterVariants> variants = params->GetCharacterRecognitionVariants();
    // With variants the index must name one of them, here 0 or 1. Without variants only -1 is
    // accepted, as the end of this test shows, and 0 is refused.
    EXPECT_INTERNAL_ERROR_IN(params->SetCharacterRecognitionVariants(variants, -1), unitName);
    EXPECT_INTERNAL_ERROR_IN(params->SetCharacterRecognitionVariants(variants, 2), unitName);
    EXPECT_INTERNAL_ERROR_IN(params->SetCharacterRecognitionVariants(nullptr, 0), unitName);
    EXPECT_INTERNAL_ERROR_IN(params->SetLanguage(0xFFFF), unitName);
    // The refused calls must leave the earlier values in place, both the language and the index.
    EXPECT_EQ(params->GetLanguage(), 0x407);
    EXPECT_EQ(params->GetRecognitionVariantsIndex(), 1);
    params->SetLanguage(255);
    params->SetCharacterRecognitionVariants(nullptr, -1);
    EXPECT_EQ(params->GetRecognitionVariantsIndex(), -1);
}

TEST(RecognizedCharParams, KeepTheirForm)
{
    const auto make = [] { return CPtr<CRecognizedCharParams>(new CRecognizedCharParams); };
    Testing::ExpectArchiveForm("RecognizedCharParams", *makeFilled(), make);
    // A new object is checked as well, since it has no region and no variants to store. It goes by
    // a name of its own, apart from the filled one.
    Testing::ExpectArchiveForm("RecognizedCharParamsNew", *make(), make);
}

TEST(RecognizedCharParams, ReadTheirOlderForms)
{
    for (const int version : { 0, 1 }) {
        const Testing::CBytes bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.SerializeVersion(version);
            // The language is a short here, followed by its name and three numbers. Version 1 adds
            // a fourth, the font size checked below.
            archive << short(0x407) << Brv::CUnicodeString(L"German") << 1 << 2 << 3;
            if (version >= 1) {
                archive << 4;
            }
            archive << Brv::CRect(5, 6, 7, 8) << CRecognizedTabInfo{ 9, 10, 11, 12 };
            // Synthesis parameters from before there were PDF styles.
            archive.SerializeVersion(0);
            // Nine values, some of them only a char wide. The types must stay as they are, because
            // they decide how many bytes are written.
            archive << 13 << 14 << char(15) << char(16) << 17 << char(18) << 19 << 20 << 21;
            archive << CAuxRecCharParams();
        });
        // Loading goes into a filled object on purpose: what the record lacks must be reset, not
        // left over. The shape code falls from 0x1F600 to 0 and the region becomes null.
        const CPtr<CRecognizedCharParams> loaded = makeFilled();
        Testing::LoadBytes(bytes, *loaded);
        EXPECT_EQ(loaded->GetShapeCode(), 0);
        // The object held 4 before loading. Version 0 has no such field and must bring it to 0,
        // while version 1 stores a 4.
        EXPECT_EQ(loaded->GetPreFontSize(), version == 0 ? 0 : 4);
        EXPECT_EQ(loaded->GetTabInfo(), (CRecognizedTabInfo{ 9, 10, 11, 12 }));
        // The tenth value was 22 in the filled object and is missing in this form, so it becomes
        // -1.
        EXPECT_EQ(loaded->GetSynthesisCharParams(), (CSynthesisCharParams{ 13, 14, 15, 16, 17, 18, 19, 20, 21, -1 }));
        EXPECT_EQ(loaded->GetRegion(), nullptr);
    }
}
