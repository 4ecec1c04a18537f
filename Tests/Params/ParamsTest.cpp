/*
 * Streams are written by hand in the layouts of format versions 0 to 2 and loaded into current
 * parameter objects. StoreWith produces the bytes and LoadWith reads them back, after which the
 * getters are compared with what each version should yield. Each stream ends with the character
 * '!', so a reader that takes one field too many or too few is caught by the value read behind the
 * object.
 */
#include "Params/BlockPreprocessingParams.h"
#include "Params/PageProcessingParams.h"

#include "Interfaces/DocumentProcessing/TextureRegionDescription.h"
#include "Interfaces/Image/Region.h"
#include "Support/Bytes.h"
#include "Support/Expect.h"
#include "Support/Properties.h"

#include <gtest/gtest.h>

TEST(BlockPreprocessingParams, ReadTheirFormerImageProcessingParams)
{
    // Old attributes are translated, not copied. With 0x4 the garbage size is the stored 3 in
    // version 1, but -1 in version 0, which stores none; without 0x4 it is 0. Bit 0x2 gives
    // BIT_Inverted, unless 0x20 is there too.
    struct {
        int Version;
        unsigned OldAttributes;
        TBlockInvertionType Inversion;
        int BlackGarbage;
        unsigned Attributes;
    } const cases[] = {
        { 0, 0x0, BIT_Normal, 0, 0x8 },
        { 0, 0x4, BIT_Normal, -1, 0x8 },
        { 1, 0x4 | 0x2 | 0x1, BIT_Inverted, 3, 0x9 },
        { 2, 0x20 | 0x2, BIT_Automatic, 0, 0x8 },
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(testing::Message() << test.Version << ' ' << test.OldAttributes);
        const Testing::CBytes bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
            CPropertySetImpl properties;
            // Stored so that the check of HasAnyProperty() can show that the old properties are
            // dropped.
            properties.SetProperty(L"old", Testing::NewInt(1));
            archive.SerializeVersion(test.Version);
            archive << properties << test.OldAttributes;
            archive.WriteSmallValue(RT_Clockwise);
            if (test.Version >= 1) {
                archive.WriteSmallValue(3);
                archive.WriteSmallValue(4);
            }
            if (test.Version >= 2) {
                archive << 1 << Brv::CPtr<ITextureRegionDescription>();
                archive.WriteSmallValue(1);
                archive << true << false << *Image::CreateRegion({ 0, 0, 5, 5 });
                archive.WriteSmallValue(-1);
            }
            archive << L'!';
        });
        CBlockPreprocessingParams params;
        // Set beforehand, so that values left over from before the load would show in the
        // comparison of the attributes.
        params.ChangeAttributes(0, 0x8 | BPP_Mirrored);
        wchar_t behind = 0;
        Testing::LoadWith(bytes, [&](Brv::CArchive& archive) { archive >> params >> behind; });
        EXPECT_EQ(behind, L'!');
        EXPECT_EQ(params.GetRotation(), RT_Clockwise);
        EXPECT_EQ(params.GetBlockInversionType(), test.Inversion);
        EXPECT_EQ(params.GetRemoveBlackGarbageSize(), test.BlackGarbage);
        EXPECT_EQ(params.GetSkewCorrectionMode(), test.Version == 2 ? 1 : 0);
        EXPECT_EQ(params.GetAllAttributes(), test.Attributes);
        EXPECT_FALSE(params.HasAnyProperty());
    }
}

TEST(PageProcessingParams, ReadPastWhatOlderVersionsHeld)
{
    for (const int version : { 0, 1, 2 }) {
        SCOPED_TRACE(version);
        const Testing::CBytes bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.SerializeVersion(version);
            // The first version of the page analysis parameters had a value more.
            archive.SerializeVersion(0);
            archive << CPropertySetImpl() << 0x55;
            archive.WriteSmallValue(9);
            archive << CTableAnalysisParams();
            archive << *Brv::CreateObject<Brv::IObject>(L"RecognizerParams");
            archive << *Brv::CreateObject<Brv::IObject>(L"BarcodeParameters");
            // Version 0 writes this string twice, version 1 once and version 2 not at all.
            for (int i = version; i < 2; i++) {
                archive << Brv::CUnicodeString(L"a");
            }
            if (version < 2) {
                archive << Brv::CUnicodeString(L"b") << Brv::CUnicodeString();
            }
            if (version == 0) {
                archive.WriteSmallValue(1000);
            }
            archive << L'!';
        });
        const auto params = Brv::CreateObject<IPageProcessingParams>(L"{62096102-C646-11D2-9690-008048D53AE3}");
        // Differs from the stored 0x55, so the same getter proves after the load that the value
        // came from the stream.
        EXPECT_EQ(params->PageAnalysisParams()->GetAllAttributes(), 0x00F00018u);
        wchar_t behind = 0;
        Testing::LoadWith(bytes, [&](Brv::CArchive& archive) { archive >> *params >> behind; });
        EXPECT_EQ(behind, L'!');
        EXPECT_EQ(params->PageAnalysisParams()->GetAllAttributes(), 0x55u);
    }
}
