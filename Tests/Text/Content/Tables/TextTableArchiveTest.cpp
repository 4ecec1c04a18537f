/*
 * Checks how tables are read from archives, alone and as part of a page. For a single table,
 * recordOf writes the record by hand in any version from 0 to 5, with the cells left to a function
 * that a test can replace to make them wrong. The page tests instead store a whole storage and
 * load it into a new one, where the elements in cells must be found again. Records that break the
 * rules of the grid, or tables that contain themselves, must be refused.
 */
#include "Text/Content/Tables/TextTable.h"

#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/PageTables.h"
#include "Support/Styles.h"

#include <gtest/gtest.h>

#include <functional>

using Brv::CPtr;

namespace {

constexpr const wchar_t* unitName = L"Text/TextTable";
const auto elementId = Testing::MakeId<CPageElementId>(L"{00000001-0000-0000-0000-000000000000}");
const auto blockId = Testing::MakeId<DocumentProcessing::CBlockId>(L"{00000002-0000-0000-0000-000000000000}");
constexpr Brv::CRect place{ 1, 2, 30, 40 };

class TextTableArchive : public testing::Test {
protected:
    const CPtr<CTextStorage> storage{ new CTextStorage };
    const CPtr<CTextTable> table{ new CTextTable(storage) };

    // A table of two columns and one row, with a cell in each.
    static Testing::CBytes recordOf(int version, const std::function<void(Brv::CArchive&)>& storeCells = storeTwoCells)
    {
        // The order of the writes is the form itself. Later versions put their new parts before
        // the older ones, so the conditions below can't be reordered.
        return Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.SerializeVersion(version);
            if (version >= 4) {
                Image::CreateRegion(place)->Serialize(archive);
            }
            if (version >= 5) {
                Image::CreateRegion({ 3, 4, 5, 6 })->Serialize(archive);
            }
            if (version >= 4) {
                CStreamElementParams().Serialize(archive);
            }
            if (version >= 3) {
                archive << elementId << blockId;
            } else {
                // Before version 3 the ids were written as text; they are the same ids as
                // elementId and blockId, so one check serves all versions.
                archive << Brv::CUnicodeString(L"{00000001-0000-0000-0000-000000000000}")
                        << Brv::CUnicodeString(L"{00000002-0000-0000-0000-000000000000}");
            }
            if (version >= 2) {
                archive << 4;
            }
            if (version >= 1) {
                // From version 1 on, positions of the lines are kept, with their count before
                // them: 0 and 5 for the rows, then 0, 10 and 30 for the columns.
                archive << 2 << 0 << 5 << 3 << 0 << 10 << 30;
            } else {
                // Version 0 keeps sizes instead: one row of 5 and two columns of 10 and 20. Added
                // up they give the same lines, as 10 + 20 = 30.
                archive << 1 << 5 << 2 << 10 << 20;
            }
            storeCells(archive);
            // Two columns have 1 + 1 horizontal separators each, which makes 4; the one row has 2
            // + 1 vertical ones, which makes 3.
            for (int i = 0; i < 4 + 3; i++) {
                archive.SerializeVersion(0);
                archive.WriteSmallValue(1);
                // The value is the number of the separator in the record, so a test can tell in
                // what order they were read.
                archive.WriteSmallValue(i);
            }
            archive << false;
        });
    }
    static void storeTwoCells(Brv::CArchive& archive)
    {
        archive << 2;
        // The right cell goes first, so that the numbers of cells follow the record and not their
        // places: the table is drawn as "10".
        storeCell(archive, { 1, 0, 2, 1 });
        storeCell(archive, { 0, 0, 1, 1 });
    }
    static void storeCell(Brv::CArchive& archive, const Brv::CRect& position)
    {
        archive << position;
        archive.SerializeVersion(0);
        // No element follows, so the cell is empty.
        archive << false;
    }
};

} // namespace

TEST_F(TextTableArchive, ReadsAllVersions)
{
    for (int version = 0; version <= 5; version++) {
        SCOPED_TRACE(version);
        // The same table is loaded each time, so a load must also reset what its version does not
        // hold.
        Testing::LoadBytes(recordOf(version), *table);
        table->Check();
        EXPECT_EQ(table->GetPageElementId(), elementId);
        EXPECT_EQ(table->GetBlockId(), blockId);
        EXPECT_EQ(table->GetRegion()->GetBoundingRect(), version >= 4 ? place : Brv::CRect());
        // Without an exact region of its own, which came with version 5, a table gives its region
        // for it.
        EXPECT_EQ(table->GetExactRegion()->IsEqual(table->GetRegion()), version < 5);
        EXPECT_EQ(table->GetColumnNum(), version >= 2 ? 4 : 0);
        EXPECT_EQ(table->GetHSeparatorPos(1), 5);
        EXPECT_EQ(table->GetVSeparatorPos(2), 30);
        EXPECT_EQ(Testing::Drawing(*table), "10");
        // Those of the first column, then of the second; then the vertical ones.
        EXPECT_EQ(table->GetHSeparator(1, 0).Value, 2);
        EXPECT_EQ(table->GetVSeparator(2, 0).Value, 6);
    }
    // The table now holds the record of version 5. What it stores must give the same bytes again
    // after a load.
    const auto bytes = Testing::StoredBytes(*table);
    const CPtr<CTextTable> loaded(new CTextTable(storage));
    Testing::LoadBytes(bytes, *loaded);
    EXPECT_EQ(Testing::StoredBytes(*loaded), bytes);
}

TEST_F(TextTableArchive, RefusesCellsThatDoNotFit)
{
    const auto load = [this](auto storeCells) { Testing::LoadBytes(recordOf(5, storeCells), *table); };
    EXPECT_INTERNAL_ERROR_IN(load([](Brv::CArchive& archive) { archive << -1; }), unitName);
    // The grid has two places, so three cells can't fit. The count is refused by itself, as no
    // cell follows it.
    EXPECT_INTERNAL_ERROR_IN(load([](Brv::CArchive& archive) { archive << 3; }), unitName);
    // The right edge of 3 is past the last line of a table with two columns.
    EXPECT_INTERNAL_ERROR_IN(load([](Brv::CArchive& archive) { archive << 1; storeCell(archive, { 1, 0, 3, 1 }); }), unitName);
    const auto storeOverlap = [](Brv::CArchive& archive) {
        archive << 2;
        // This cell takes both columns, so the next one overlaps it in the second.
        storeCell(archive, { 0, 0, 2, 1 });
        storeCell(archive, { 1, 0, 2, 1 });
    };
    EXPECT_INTERNAL_ERROR_IN(load(storeOverlap), unitName);
}

TEST_F(TextTableArchive, APageKeepsItsTables)
{
    storage->Init(7, nullptr);
    const CPtr<CTextTable> filled = Testing::CreateTable(*storage, 2, 2);
    // This table gets no InitializeGrid call, so it is stored without lines and cells.
    const CPageElementId empty = storage->CreateTable(Testing::NewBlock())->GetPageElementId();
    const auto bytes = Testing::StoredBytes(*storage);

    const CPtr<CTextStorage> loaded(new CTextStorage);
    Testing::LoadBytes(bytes, *loaded);
    loaded->Check();
    EXPECT_EQ(Testing::StoredBytes(*loaded), bytes);
    // A table that was not given a grid yet has none.
    EXPECT_EQ(dynamic_cast<ITextTable&>(*loaded->GetPageElement(empty)).GetTableSize(), Brv::CSize());
    ITextTableCell* const cell = dynamic_cast<ITextTable&>(*loaded->GetPageElement(filled->GetPageElementId())).Cell(3);
    // The cell must hold the element of the loaded page itself, not a copy or a stub for it.
    EXPECT_EQ(cell->GetElement(), loaded->GetPageElement(filled->Cell(3)->GetElement()->GetPageElementId()));
}

// A table can stand in a cell of another one; but in itself it would be kept for ever.
TEST_F(TextTableArchive, RefusesATableInItself)
{
    storage->Init(7, nullptr);
    const CPtr<CTextTable> outer = Testing::CreateTable(*storage, 2, 1);
    const CPtr<CTextTable> inner = Testing::CreateTable(*storage, 1, 1);
    // Loads into a storage of its own, so a refusal leaves the one under test as it was.
    const auto load = [this] { Testing::LoadBytes(Testing::StoredBytes(*storage), *CPtr<CTextStorage>(new CTextStorage)); };
    outer->Cell(0)->SetElement(inner);
    // The same table in two cells is no loop, so the check must not refuse a table just because it
    // meets it twice.
    outer->Cell(1)->SetElement(inner);
    load();
    // First a loop through two tables, inner to outer and back, then a table directly in its own
    // cell. SetElement accepts both; it is the load that refuses them.
    for (CTextTable* const content : { outer.Ptr(), inner.Ptr() }) {
        inner->Cell(0)->SetElement(content);
        EXPECT_CHECK(load(), Brv::ERR_BAD_ARCHIVE);
    }
    // Breaks the loop, or the counted pointers would keep the table alive after the test.
    inner->Cell(0)->SetElement(nullptr);
}

TEST_F(TextTableArchive, SurvivesDamage)
{
    // Version 5 has the most parts, so damage can fall on more of them than in older records.
    Testing::ExpectSurvivesDamage(recordOf(5), [this](Brv::CArchive& archive) { Testing::LoadChecked(archive, *table); });
}
