/*
 * Checks footnote series and the array that makes them: the defaults, which positions go together,
 * the search by identifier, the lifetime and the archive form. A series points back to its array
 * without keeping it alive, and the pointer turns null when the array goes. Loading replaces what
 * the array held, and storing it again must give the same bytes.
 */
#include "Text/Document/Archived/FootnoteSeries.h"

#include "Support/ArchiveForm.h"
#include "Support/Expect.h"

using namespace Brv;

static CPtr<CFootnoteSeriesArray> makeArray()
{
    return new CFootnoteSeriesArray;
}

TEST(FootnoteSeries, NewSeriesHasItsDefaults)
{
    const CPtr<CFootnoteSeriesArray> array = makeArray();
    const IFootnoteSeries* const series = array->Create();
    EXPECT_EQ(series->GetSeriesArray(), array);
    EXPECT_FALSE(series->GetId().IsNull());
    EXPECT_EQ(series->GetNumberType(), 0);
    EXPECT_EQ(series->GetPosition(), 1);
    EXPECT_EQ(series->GetColumnPosition(), 2);
    EXPECT_TRUE(series->HasSeparator());
    EXPECT_FALSE(series->IsContinuousNumbering());
    EXPECT_FALSE(series->AreSuperscriptNumbers());
}

TEST(FootnoteSeries, SomePositionsGoOnlyTogether)
{
    const CPtr<CFootnoteSeriesArray> array = makeArray();
    IFootnoteSeries* const series = array->Create();
    const auto setPosition = [&](int position, int columnPosition) {
        series->SetPosition(TFootnotePosition(position), TFootnoteColumnPosition(columnPosition));
    };
    setPosition(3, 2);
    // These pairs are refused, while 3 with 2 and 0 with 1 pass. A refused call leaves the
    // position as it was, hence the 3 checked after the loop.
    for (const auto& [position, columnPosition] : { std::pair(1, 1), std::pair(3, 1), std::pair(3, 0) }) {
        EXPECT_INTERNAL_ERROR_IN(setPosition(position, columnPosition), L"Text/FootnoteSeries");
    }
    EXPECT_EQ(series->GetPosition(), 3);
    setPosition(0, 1);
    EXPECT_EQ(series->GetColumnPosition(), 1);
}

TEST(FootnoteSeries, ArrayFindsSeriesByIdentifier)
{
    const CPtr<CFootnoteSeriesArray> array = makeArray();
    // Held by a CPtr because its identifier is still needed after DeleteAll, whereas second is a
    // plain pointer and is not touched after that.
    const CPtr<IFootnoteSeries> first(array->Create());
    IFootnoteSeries* const second = array->Create();
    EXPECT_EQ(array->ItemById(first->GetId()), first);
    EXPECT_EQ(array->ItemById(second->GetId()), second);
    // New series without any footnote don't count as empty here, so both stay.
    array->DeleteEmptySeries();
    EXPECT_EQ(array->Count(), 2);

    array->DeleteAll();
    EXPECT_EQ(array->Count(), 0);
    EXPECT_EQ(array->ItemById(first->GetId()), nullptr);
}

// A footnote keeps its series when the document goes.
TEST(FootnoteSeries, OutlivesItsArray)
{
    CPtr<CFootnoteSeriesArray> array = makeArray();
    const CPtr<IFootnoteSeries> series(array->Create());
    array = nullptr;
    EXPECT_EQ(series->GetSeriesArray(), nullptr);
}

TEST(FootnoteSeries, ArchiveForm)
{
    // Version, count; version, identifier, number type, position, column position and flags of each.
    const Testing::CBytes bytes = Testing::Hex(
        "00 02 00 00 00 "
        "00 00 01 02 03 04 05 06 07 08 09 0A 0B 0C 0D 0E 0F 10 07 03 02 06 00 00 80 "
        "00 00 11 02 03 04 05 06 07 08 09 0A 0B 0C 0D 0E 0F 10 00 01 02 01 00 00 00");
    const CPtr<CFootnoteSeriesArray> array = makeArray();
    // With this series there before the load, a count of 2 shows that loading replaces the
    // content, as adding to it would give 3.
    array->Create();
    Testing::LoadBytes(bytes, *array);
    ASSERT_EQ(array->Count(), 2);
    EXPECT_EQ(array->Item(0)->GetNumberType(), 7);
    EXPECT_TRUE(array->Item(0)->IsContinuousNumbering());
    EXPECT_TRUE(array->Item(0)->AreSuperscriptNumbers());
    EXPECT_FALSE(array->Item(0)->HasSeparator());
    // The search by identifier has to work for loaded series as well as for those from Create.
    EXPECT_EQ(array->ItemById(array->Item(1)->GetId()), array->Item(1));
    // The whole flags value must survive, including the 80 in its last byte for the first series.
    EXPECT_EQ(Testing::StoredBytes(*array), bytes);
    Testing::ExpectSurvivesDamage(bytes, [](CArchive& archive) { makeArray()->Serialize(archive); });
    // A count of -1 must be refused.
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("00 FF FF FF FF"), *array), ERR_BAD_ARCHIVE);
}
