// Older layouts hold a text of the older text model in every text block, barcode and cell. It is read
// past, to the exact byte.
#include "Interfaces/IScalarProperty.h"
#include "Interfaces/PropertySetImpl.h"
#include "Layout/BarcodeBlock.h"
#include "Layout/TableBlock.h"
#include "Layout/TextBlock.h"
#include "Support/Bytes.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

using Brv::CPtr;

namespace {

// Makes objects by their registered name, so the tests can store parts whose headers are not
// included here.
CPtr<Brv::IObject> create(const wchar_t* className)
{
    return Brv::CreateObject<Brv::IObject>(className);
}

// The first form of what every block begins with, and the block's own attributes.
void storeCommonPart(Brv::CArchive& archive, int version)
{
    // The first number is the version of the concrete block, which the tests vary. The second
    // belongs to the part that blocks have in common and stays 0.
    archive.SerializeVersion(version);
    archive.SerializeVersion(0);
    archive << CPropertySetImpl() << 0 << *Image::CreateRegion();
    archive.WriteSmallValue(BRS_Recognized);
    archive << 0x10;
}

// Loads the bytes up to the character behind the block.
template<class TBlock, class TStore>
void load(TBlock& block, TStore store)
{
    // The character behind the block shows whether the block took exactly its own bytes: one byte
    // too few or too many, and '!' would not be read back. `behind` starts as 0, so a value that
    // was never read fails too.
    const Testing::CBytes bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
        store(archive);
        archive << L'!';
    });
    wchar_t behind = 0;
    Testing::LoadWith(bytes, [&](Brv::CArchive& archive) { archive >> block >> behind; });
    EXPECT_EQ(behind, L'!');
}

// Writes a table with a single cell in the form of the given version. Version 1 alone has the
// column name, version 3 adds the extended text information, and version 4 adds a flag and a
// property set.
void storeTable(Brv::CArchive& archive, int version)
{
    storeCommonPart(archive, version);
    archive << *create(L"BlockPreprocessingParams");
    // Two horizontal separators, two vertical ones and one cell. The loop below has to write 2 + 2
    // = 4 separators, and the cell follows them.
    for (const int count : { 2, 2, 1 }) {
        archive.WriteSmallValue(count);
    }
    for (int i = 0; i < 4; i++) {
        archive << 0 << 0;
        archive.WriteSmallValue(1);
    }
    if (version == 1) {
        archive << Brv::CUnicodeString(L"Price");
    }
    archive << 0 << Brv::CRect(0, 0, 1, 1) << *create(L"BlockPreprocessingParams") << *create(L"RecognizerParams");
    archive << *create(L"Text");
    // The flag of version 4 stands before the part that version 3 brought and the property set
    // after it, so the two checks for version 4 cannot be joined.
    if (version >= 4) {
        archive << true;
    }
    if (version >= 3) {
        archive << create(L"Vandrel.ExtendedTextInfo");
    }
    if (version >= 4) {
        archive << CPropertySetImpl();
    }
}

} // namespace

TEST(OldTextInLayout, IsReadPastInTextBlocks)
{
    for (const int version : { 0, 3 }) {
        SCOPED_TRACE(version);
        CTextBlock block;
        // Differs from both expected results. Version 0 stores no role and must reset it to 0,
        // version 3 stores 4.
        block.SetBlockRole(TBlockRole(1));
        load(block, [&](Brv::CArchive& archive) {
            storeCommonPart(archive, version);
            archive << *create(L"BlockPreprocessingParams") << *create(L"RecognizerParams") << *create(L"Text");
            if (version == 3) {
                archive.WriteSmallValue(4);
                archive << create(L"Vandrel.ExtendedTextInfo");
            }
        });
        EXPECT_EQ(block.GetBlockRole(), version == 3 ? 4 : 0);
    }
}

TEST(OldTextInLayout, IsReadPastInBarcodes)
{
    for (const int version : { 0, 1 }) {
        SCOPED_TRACE(version);
        CBarcodeBlock block;
        load(block, [&](Brv::CArchive& archive) {
            storeCommonPart(archive, version);
            archive.WriteSmallValue(8);
            if (version == 1) {
                archive.WriteSmallValue(2);
            }
            archive.WriteSmallValue(0);
            archive << *create(L"BlockPreprocessingParams") << *create(L"BarcodeParameters") << *create(L"Text");
        });
        // The stored numbers are translated: 8 is read as type 3, and supplement 2 as 121. Version
        // 0 has no supplement in its bytes and ends up with 120.
        EXPECT_EQ(block.GetBarcodeType(), 3);
        EXPECT_EQ(block.GetBarcodeSupplement(), version == 1 ? 121 : 120);
    }
}

TEST(OldTextInLayout, IsReadPastInCells)
{
    for (const int version : { 0, 1, 3, 4 }) {
        SCOPED_TRACE(version);
        CTableBlock table;
        load(table, [&](Brv::CArchive& archive) { storeTable(archive, version); });
        const auto* const properties = Brv::CheckedCast<IPropertySet>(static_cast<Brv::IObject*>(table.Cells()->Item(0)));
        // The column name of version 1 is not dropped with the old text: it lives on as a property
        // of the cell. In the other versions the property must be absent.
        const Brv::IObject* const name = properties->GetProperty(L"FormsIntegration.TableColumnName");
        ASSERT_EQ(name != nullptr, version == 1);
        if (name != nullptr) {
            EXPECT_TRUE(Brv::CheckedCast<IScalarProperty<Brv::CUnicodeString>>(name)->Get() == L"Price");
        }
    }
    // For version 2 storeTable writes the same bytes as for version 0 apart from the number, so
    // the refusal can only come from the number.
    CTableBlock table;
    EXPECT_CHECK(load(table, [](Brv::CArchive& archive) { storeTable(archive, 2); }), Brv::ERR_BAD_ARCHIVE_VERSION);
}
