/*
 * Checks the recognized characters of a barcode and the records it is read from. The fixture's
 * recordOf writes the layout of versions 2 to 6 by hand, and the tests load those bytes into a
 * barcode and compare its fields. Version 0 has a layout of its own, built inside the last test,
 * because there the block has to be looked up through a text on the page.
 */
#include "Text/Content/Pictures/TextBarcode.h"

#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Support/Styles.h"
#include "Support/Texts.h"
#include "Text/Content/TextStorage.h"

#include <gtest/gtest.h>

using Brv::CPtr;

namespace {

constexpr const wchar_t* unitName = L"Text/TextBarcode";
const auto elementId = Testing::MakeId<CPageElementId>(L"{00000001-0000-0000-0000-000000000000}");
const auto blockId = Testing::MakeId<DocumentProcessing::CBlockId>(L"{00000002-0000-0000-0000-000000000000}");
constexpr Brv::CRect place{ 1, 2, 30, 40 };

class TextBarcode : public testing::Test {
protected:
    const CPtr<CTextStorage> storage{ new CTextStorage };
    // Declared after the storage because its initializer uses it.
    const CPtr<CTextBarcode> barcode{ new CTextBarcode(storage) };

    // What each version from 2 on holds, as it was written.
    static Testing::CBytes recordOf(int version, int rectCount = 2)
    {
        return Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.SerializeVersion(version);
            if (version >= 3) {
                Image::CreateRegion(place)->Serialize(archive);
            }
            // This field of version 6 stands between two fields of version 3, which is why version
            // 3 is tested twice. The order of writing is the format, so the blocks can't be
            // joined.
            if (version >= 6) {
                Image::CreateRegion({ 3, 4, 5, 6 })->Serialize(archive);
            }
            if (version >= 3) {
                CStreamElementParams params;
                params.SetSpaceBefore(9);
                params.Serialize(archive);
            }
            archive << elementId << blockId << 5;
            if (version >= 4) {
                Testing::MakeText(L"12\n")->SerializeParagraphs(archive);
            } else {
                // Before version 4 a recognized text identifier, positions and a string stood
                // here. The reader has to get past them, and the barcode's text stays empty.
                Brv::CArray<short> positions;
                positions.Add(7, 3);
                archive << CRecognizedTextId() << positions << Brv::CUnicodeString(L"old");
            }
            if (version >= 5) {
                Brv::CArray<unsigned char> data;
                data.Add(0xAB, 3);
                Brv::CArray<Brv::CRect> rects;
                // The string before holds two characters, so two rectangles make a valid record.
                // Another rectCount makes a record that contradicts itself.
                rects.Add(place, rectCount);
                archive << data << Brv::CUnicodeString(L"12") << rects;
            }
        });
    }
};

} // namespace

TEST_F(TextBarcode, HasARectangleForEachRecognizedCharacter)
{
    Brv::CUnicodeString text(L"12345");
    barcode->SetRecognizedText(text);
    EXPECT_EQ(barcode->GetRecognizedLength(), 5);
    barcode->SetRecognizedRect(4, place);
    EXPECT_EQ(barcode->GetRecognizedRect(4), place);
    // Five characters allow the indexes 0 to 4, so these are the nearest ones outside on either
    // side.
    for (const int outside : { -1, 5 }) {
        EXPECT_INTERNAL_ERROR_IN(barcode->GetRecognizedRect(outside), unitName);
        EXPECT_INTERNAL_ERROR_IN(barcode->SetRecognizedRect(outside, place), unitName);
    }
    // Setting a text starts its rectangles anew, even when the text is the same as before: the one
    // at index 4 is empty again.
    barcode->SetRecognizedText(text);
    EXPECT_EQ(barcode->GetRecognizedRect(4), Brv::CRect());
}

TEST_F(TextBarcode, ReadsAllVersions)
{
    for (int version = 2; version <= 6; version++) {
        SCOPED_TRACE(version);
        Testing::LoadBytes(recordOf(version), *barcode);
        EXPECT_EQ(barcode->GetPageElementId(), elementId);
        EXPECT_EQ(barcode->GetBlockId(), blockId);
        EXPECT_EQ(barcode->GetColumnNum(), 5);
        EXPECT_EQ(barcode->GetRegion()->GetBoundingRect(), version >= 3 ? place : Brv::CRect());
        // Records before version 6 have no exact region, and the ordinary one takes its place. In
        // version 2 both are empty.
        EXPECT_EQ(barcode->GetExactRegion()->IsEqual(barcode->GetRegion()), version < 6);
        EXPECT_EQ(barcode->StreamElementParams()->GetSpaceBefore(), version >= 3 ? 9 : 0);
        EXPECT_EQ(Testing::ContentOf(*barcode->GetText()), version >= 4 ? L"12\n" : L"");
        EXPECT_EQ(barcode->GetBinaryDataLenght(), version >= 5 ? 3 : 0);
        EXPECT_EQ(barcode->GetRecognizedLength(), version >= 5 ? 2 : 0);
    }
    // Three rectangles for the two characters of "12" must be refused.
    EXPECT_INTERNAL_ERROR_IN(Testing::LoadBytes(recordOf(6, 3), *barcode), unitName);
}

TEST_F(TextBarcode, SurvivesArchives)
{
    // A loaded record of the newest version fills the fields, so the archive check below has real
    // values to carry rather than defaults.
    Testing::LoadBytes(recordOf(6), *barcode);
    Testing::ExpectArchiveForm("Barcode", *barcode, [this] { return CPtr(new CTextBarcode(storage)); });
}

// Its block was known only to the recognized text that it had.
TEST_F(TextBarcode, TakesTheBlockOfTheOldestRecords)
{
    storage->Init(1, nullptr);
    // The page gets a recognized text in blockId, and its identifier is the only link to that
    // block that the record will contain.
    const CRecognizedTextId known = storage->CreateText(blockId)->GetRecognizedText()->GetId();
    // Hides the fixture's function of the same name, which starts at version 2.
    const auto recordOf = [](const GUID& recognizedTextId) {
        // A GUID in braces takes 38 characters and a terminating zero, so 40 are enough.
        wchar_t id[40];
        StringFromGUID2(recognizedTextId, id, 40);
        return Testing::StoreWith([&](Brv::CArchive& archive) {
            const Brv::CUnicodeString other(L"{00000001-0000-0000-0000-000000000000}");
            archive.SerializeVersion(0);
            // Both leading strings differ from blockId, so a barcode that reports blockId can only
            // have found it through the recognized text.
            archive << other << other << Brv::CUnicodeString(id) << Brv::CArray<short>() << Brv::CUnicodeString();
        });
    };
    Testing::LoadBytes(recordOf(known.GetGuid()), *barcode);
    EXPECT_EQ(barcode->GetBlockId(), blockId);
    // The record has no column number, which reads as 0.
    EXPECT_EQ(barcode->GetColumnNum(), 0);
    // No text on the page has this identifier, so no block can be found and loading fails.
    EXPECT_INTERNAL_ERROR_IN(Testing::LoadBytes(recordOf(elementId.GetGuid()), *barcode), unitName);
}
