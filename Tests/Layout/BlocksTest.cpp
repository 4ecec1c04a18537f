// What the kinds of blocks do beyond keeping their values, and how they read older archives.
#include "Interfaces/RecordHelpers.h"
#include "Layout/BarcodeBlock.h"
#include "Layout/CheckmarkBlock.h"
#include "Layout/GroupCheckmarkBlock.h"
#include "Layout/PictureBlock.h"
#include "Layout/RasterPicture.h"
#include "Layout/TextBlock.h"
#include "Layout/VectorPicture.h"
#include "Support/Bytes.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

using Brv::CPtr;

namespace {

constexpr const wchar_t* guidText = L"{00112233-4455-6677-8899-AABBCCDDEEFF}";

class CThresholds : public IAutoCheckmarkSerializableData {
public:
    bool IsAdvancedKind = true;
    int Black = 10;
    int Distance = 20;

    bool IsAdvanced() const override { return IsAdvancedKind; }
    int GetBlackThreshold() const override { return Black; }
    void SetBlackThreshold(int threshold) override { Black = threshold; }
    int GetSuspiciousDistance() const override { return Distance; }
    void SetSuspiciousDistance(int distance) override { Distance = distance; }
};

// The record that every block begins with.
void storeBase(Brv::CArchive& archive, int version)
{
    archive.SerializeVersion(version);
    archive << CPropertySetImpl() << 0x30 << *Image::CreateRegion({ 1, 2, 3, 4 });
    archive.WriteSmallValue(BRS_PartlyRecognized);
    if (version >= 1) {
        archive << Brv::CreateObject<Brv::IObject>(L"Vandrel.ExtendedBlockInfo");
    }
    if (version >= 2) {
        archive << Brv::CUnicodeString(guidText);
    }
}

} // namespace

TEST(LayoutBlocks, ReadTheOlderFormsOfTheirCommonPart)
{
    for (const int version : { 0, 1, 2 }) {
        SCOPED_TRACE(version);
        // A picture's first version has little but the common part.
        const Testing::CBytes bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.SerializeVersion(0);
            storeBase(archive, version);
            archive << 0x40;
        });
        CPictureBlock block;
        DocumentProcessing::CBlockId id;
        id.CreateAsGuid();
        block.SetId(id);
        Testing::LoadBytes(bytes, block);
        id.CreateFromString(version == 2 ? guidText : L"");
        EXPECT_TRUE(block.GetId() == id);
        EXPECT_EQ(block.GetRecognitionStatus(), BRS_PartlyRecognized);
        EXPECT_EQ(block.GetRegion()->GetBoundingRect(), Brv::CRect(1, 2, 3, 4));
        EXPECT_EQ(static_cast<IDABlock&>(block).GetAllAttributes(), 0x30u);
        EXPECT_EQ(static_cast<IDAPictureBlock&>(block).GetAllAttributes(), 0x40u);
    }
}

TEST(LayoutBlocks, ReadPastTheTextIdentifiersThatTheyHad)
{
    const Testing::CBytes bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
        archive.SerializeVersion(4);
        storeBase(archive, 2);
        archive << 0x40;
        for (const wchar_t* const part : { L"BlockPreprocessingParams", L"RecognizerParams", L"Text::TextIdentifiers" }) {
            archive << *Brv::CreateObject<Brv::IObject>(part);
        }
        archive.WriteSmallValue(6);
        archive << Brv::CreateObject<Brv::IObject>(L"Vandrel.ExtendedTextInfo");
    });
    CTextBlock block;
    Testing::LoadBytes(bytes, block);
    EXPECT_EQ(block.GetBlockRole(), 6);
}

TEST(BarcodeBlock, ConvertsTheFlagsOfOlderArchives)
{
    constexpr int unknown = -1;
    struct {
        unsigned OldType;
        int OldSupplement;
        int Type;
        int Supplement;
    } const cases[] = {
        { 0, 0, 127, 120 },
        { 0x10, 4, 4, 122 },
        { 0x80000000, 1, 31, 120 },
        { 3, 0, unknown, 0 },
        { 1, 8, unknown, 0 },
    };
    for (const auto& test : cases) {
        const Testing::CBytes bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.SerializeVersion(2);
            storeBase(archive, 2);
            archive << 0;
            archive.WriteSmallValue(static_cast<int>(test.OldType));
            archive.WriteSmallValue(test.OldSupplement);
            archive.WriteSmallValue(8);
            archive << *Brv::CreateObject<Brv::IObject>(L"BlockPreprocessingParams");
            archive << *Brv::CreateObject<Brv::IObject>(L"BarcodeParameters");
            archive << Brv::CUnicodeString(guidText);
        });
        CBarcodeBlock block;
        if (test.Type == unknown) {
            EXPECT_INTERNAL_ERROR_IN(Testing::LoadBytes(bytes, block), L"Barcodes/Inc/BarcodesVersion12Support");
            continue;
        }
        Testing::LoadBytes(bytes, block);
        EXPECT_EQ(block.GetBarcodeType(), test.Type);
        EXPECT_EQ(block.GetBarcodeSupplement(), test.Supplement);
        EXPECT_EQ(block.GetBarcodeOrientation(), 8);
        EXPECT_FALSE(block.GetTextBarcodeId().IsNull());
    }
}

TEST(CheckmarkBlock, SharesItsThresholds)
{
    CCheckmarkBlock first;
    EXPECT_FALSE(first.IsAdvancedAutoCheckmark());
    EXPECT_INTERNAL_ERROR_IN(first.GetBlackThreshold(), L"BrevoObjects/Inc/Errors");
    const CPtr<CThresholds> thresholds(new CThresholds);
    CCheckmarkBlock second;
    first.SetAutoCheckMarkProperties(CPtr<const Brv::IObject>(thresholds));
    second.SetAutoCheckMarkProperties(CPtr<const Brv::IObject>(thresholds));
    first.SetBlackThreshold(30);
    EXPECT_EQ(second.GetBlackThreshold(), 30);
    thresholds->IsAdvancedKind = false;
    EXPECT_INTERNAL_ERROR_IN(first.SetSuspiciousDistance(1), L"Layout/DACheckmarkBlock");
    EXPECT_EQ(thresholds->Distance, 20);
}

TEST(GroupCheckmarkBlock, IsValidWithAlikeCheckmarksAndReachableLimits)
{
    CGroupCheckmarkBlock group;
    EXPECT_TRUE(group.IsValid());
    group.SetMaximumSelectedCheckmarks(1);
    EXPECT_FALSE(group.IsValid());
    const CPtr<CCheckmarkBlock> checkmark(new CCheckmarkBlock);
    group.AddCheckmarkBlock(checkmark);
    EXPECT_TRUE(group.IsValid());
    group.SetMinimumSelectedCheckmarks(2);
    EXPECT_FALSE(group.IsValid());
    group.SetMinimumSelectedCheckmarks(1);
    group.AddCheckmarkBlock(new CCheckmarkBlock);
    EXPECT_TRUE(group.IsValid());
    checkmark->SetCorrectionEnabled(true);
    EXPECT_FALSE(group.IsValid());
}

TEST(RasterPicture, KeepsBlackBelowWhite)
{
    constexpr const wchar_t* unitName = L"Layout/DARasterPictureImpl";
    CDARasterPicture picture;
    EXPECT_EQ(picture.GetAllAttributes(), 0x1Fu);
    picture.SetBlackDynRangeBrightness(40);
    picture.SetWhiteDynRangeBrightness(200);
    EXPECT_INTERNAL_ERROR_IN(picture.SetBlackDynRangeBrightness(201), unitName);
    EXPECT_INTERNAL_ERROR_IN(picture.SetWhiteDynRangeBrightness(39), unitName);
    EXPECT_INTERNAL_ERROR_IN(picture.SetWhiteDynRangeBrightness(256), unitName);
    EXPECT_INTERNAL_ERROR_IN(picture.SetBlackDynRangeBrightness(-1), unitName);
    EXPECT_EQ(picture.GetBlackDynRangeBrightness(), 40);
    EXPECT_EQ(picture.GetWhiteDynRangeBrightness(), 200);
    picture.SetColorType(Image::TImageColorType(1));
    picture.SetColorVariety(TEnhancedImageColorVariety(1));
    EXPECT_EQ(picture.GetAllAttributes(), 0x18u);
}

TEST(VectorPath, StoresAnOperationPointsFirst)
{
    const Image::CPathOperation operation = { Image::TPathOperationKind(5), { 1, 2 }, { { 3, 4 }, 5 }, { 6, 7 } };
    const Testing::CBytes bytes = Testing::StoredBytes(operation);
    EXPECT_EQ(bytes.size(), 12 * sizeof(int) + 1);
    EXPECT_EQ(bytes.back(), 5);
    Image::CPathOperation loaded;
    Testing::LoadBytes(bytes, loaded);
    EXPECT_EQ(loaded, operation);
    // Nothing gives a path the graphic state that its record ends with.
    EXPECT_INTERNAL_ERROR_IN(Testing::StoredBytes(CVectorPath()), L"Layout/VectorPath");
}
