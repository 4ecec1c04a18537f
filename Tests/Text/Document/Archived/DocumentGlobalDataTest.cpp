/*
 * Checks how the global data of a document begins, how it is stored and what loading makes of it,
 * with archives of the current form, of versions 4 to 6 and of versions that must be refused.
 * makeFilledData builds data whose titles lack rectangles, storeVersion lays such data out as an
 * older version has it, and the tests load the bytes into another object. Series and sections hang
 * together: loading the section structure alone also changes what the data hands out as its title
 * and footnote series.
 */
#include "Text/Document/Archived/DocumentGlobalData.h"

#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Text/Structure/PageRecords/PageInfo.h"

using namespace Brv;

namespace {

using CData = CPtr<CDocumentGlobalData>;

CData makeData()
{
    return CData(new CDocumentGlobalData);
}

// Two pages in a section each and in one series, whose header and footer have no place yet.
CData makeFilledData()
{
    const CData data = makeData();
    IRunningTitleSeries* const series = data->GetRunningTitles()->Create();
    // One header serves odd and even pages alike: the tests read it back through GetHeaderOnOdd as
    // well as GetHeaderOnEven.
    series->CreateHeader()->CreateText();
    series->CreateFooterOnEven()->CreateText();
    data->GetFootnotes()->Create();
    for (const unsigned pageId : { 1u, 2u }) {
        data->PageInfos()->Add(new CPageInfo(pageId));
        series->AddPage(pageId);
        CDocumentSerializableSection* const section = data->GetDocumentSerializableStructure()->AddNewSection();
        // The smaller width, 1800, belongs to page 2 and the smaller height, 3000, to page 1, so
        // the expected rectangles show that each is taken by itself.
        section->Geometry.PageSize = pageId == 1 ? CSize{ 2000, 3000 } : CSize{ 1800, 3200 };
        section->AddPageSection(pageId, {});
    }
    return data;
}

Testing::CBytes storeVersion(const CDocumentGlobalData& data, int version)
{
    return Testing::StoreWith([&](CArchive& archive) {
        archive.WriteSmallValue(version);
        const CDocumentSerializableStructure& structure = *data.GetDocumentSerializableStructure();
        // In version 5 the structure stands ahead of the page records, from version 6 on behind
        // the styles. Version 4 takes neither branch and so ends after the styles.
        if (version == 5) {
            archive << structure;
        }
        archive << *data.PageInfos() << *const_cast<CDocumentGlobalData&>(data).GetStyleStorage();
        if (version >= 6) {
            archive << structure;
        }
    });
}

} // namespace

TEST(DocumentGlobalData, BeginsEmpty)
{
    const CPtr<IDocumentGlobalData> data = CreateObject<IDocumentGlobalData>(L"Text.DocumentGlobalData");
    EXPECT_EQ(data->GetRunningTitles()->Count(), 0);
    EXPECT_EQ(data->GetFootnotes()->Count(), 0);
    EXPECT_EQ(data->GetPageInfo(0), nullptr);
    EXPECT_FALSE(data->GetSynthesisPrivateStorage()->HasAnyProperty());
    EXPECT_TRUE(data->IsDocumentDataUptodate());
}

TEST(DocumentGlobalData, GivesPlacesToHeadersAndFootersWithout)
{
    const CData data = makeData();
    const CData source = makeFilledData();
    // The target gets no property of its own, so finding one there after the load shows that the
    // private storage travels with the current form.
    source->GetSynthesisPrivateStorage()->SetProperty(L"own", CPtr<IObject>(new CPageInfo(9)));
    const Testing::CBytes bytes = Testing::StoredBytes(*source);
    Testing::LoadBytes(bytes, *data);
    // Loading worked out rectangles that the archive lacked, so the data now differs from what was
    // stored.
    EXPECT_FALSE(data->IsDocumentDataUptodate());
    IRunningTitleSeries* const series = data->GetRunningTitles()->Item(0);
    // 1200 is two fifths of the smaller height 3000. The header takes 0 to 1200, and the footer
    // begins at 3000 - 1200 = 1800.
    EXPECT_EQ(series->GetHeaderOnOdd()->GetRect(), CRect(0, 0, 1800, 1200));
    EXPECT_EQ(series->GetHeaderOnEven()->Item(0)->GetRect(), CRect(0, 0, 1800, 1200));
    EXPECT_EQ(series->GetFooterOnEven()->GetRect(), CRect(0, 1800, 1800, 3000));
    // A text is placed relative to its title: the footer starts at 1800 on the page, its text at
    // 0.
    EXPECT_EQ(series->GetFooterOnEven()->Item(0)->GetRect(), CRect(0, 0, 1800, 1200));
    EXPECT_TRUE(data->GetSynthesisPrivateStorage()->HasAnyProperty());

    // Stored again, there is nothing left to do.
    const CData again = makeData();
    Testing::LoadBytes(Testing::StoredBytes(*data), *again);
    EXPECT_TRUE(again->IsDocumentDataUptodate());
    Testing::ExpectSurvivesDamage(bytes, [](CArchive& archive) { makeData()->Serialize(archive); });
}

TEST(DocumentGlobalData, ReadsOldVersions)
{
    const CData source = makeFilledData();
    for (const int version : { 5, 6 }) {
        const CData data = makeData();
        // Neither version written by storeVersion holds a private storage, so a property set
        // before the load has to outlast it.
        data->GetSynthesisPrivateStorage()->SetProperty(L"own", CPtr<IObject>(new CPageInfo(9)));
        Testing::LoadBytes(storeVersion(*source, version), *data);
        EXPECT_EQ(data->GetDocumentSerializableStructure()->Count(), 2);
        // The pages keep their series, although in version 5 their records come behind it.
        EXPECT_EQ(data->GetRunningTitles()->Item(0)->GetPageCount(), 2);
        EXPECT_EQ(data->GetRunningTitles()->Item(0)->GetHeaderOnOdd()->GetRect(), CRect(0, 0, 1800, 1200));
        EXPECT_TRUE(data->GetSynthesisPrivateStorage()->HasAnyProperty());
    }

    // Version 4 knows pages and styles alone.
    const CData data = makeFilledData();
    // The target is filled this time, so the zeros below come from the load clearing it.
    Testing::LoadBytes(storeVersion(*makeData(), 4), *data);
    EXPECT_EQ(data->GetDocumentSerializableStructure()->Count(), 0);
    EXPECT_EQ(data->GetRunningTitles()->Count(), 0);
    EXPECT_EQ(data->GetFootnotes()->Count(), 0);
    EXPECT_EQ(data->GetPageInfo(1), nullptr);

    // The version is refused before anything is replaced: source still has its two pages
    // afterwards.
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("03"), *source), ERR_BAD_ARCHIVE_VERSION);
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("08"), *source), ERR_BAD_ARCHIVE_VERSION);
    EXPECT_EQ(source->PageInfos()->Count(), 2);
}

TEST(DocumentSerializableStructure, OldOnesHaveNoSeries)
{
    const CData data = makeFilledData();
    // Holding the old array keeps its address in use, so a different pointer after the load proves
    // that a new array was made.
    const CPtr<IFootnoteSeriesArray> before(data->GetFootnotes());
    Testing::LoadBytes(Testing::Hex("00 00 00 00 00"), *data->GetDocumentSerializableStructure());
    EXPECT_NE(data->GetFootnotes(), before);
    EXPECT_EQ(data->GetFootnotes()->Count(), 0);
    EXPECT_EQ(data->GetRunningTitles()->Count(), 0);
    EXPECT_EQ(data->GetDocumentSerializableStructure()->Count(), 0);
}
