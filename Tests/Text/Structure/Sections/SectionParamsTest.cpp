// The parameters of main texts, footnotes and incuts, which pages and documents share.
#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Text/Document/Archived/FootnoteSeries.h"
#include "Text/Structure/Sections/FootnoteParams.h"
#include "Text/Structure/Sections/IncutParams.h"
#include "Text/Structure/Sections/MainTextParams.h"

using namespace Brv;
using Testing::Hex;

TEST(MainTextParams, ArchiveForm)
{
    CMainTextParams params;
    EXPECT_EQ(Testing::StoredBytes(params), Hex("02 00 00 00 00 00 00 00 00 00 00 00 00"));
    params.SetRtl(true);
    params.SetSeparatorBefore(true);
    params.SetSeparatorsBetweenColumns(true);
    params.SetFirstOnPage(true);
    params.SetWhiteGapBefore(25);
    CColumnsBounds bounds;
    // Only the first and the last of the four columns get bounds, so the two between them are
    // stored with their defaults.
    bounds.SetSize(4);
    bounds[0] = { 1, 2 };
    bounds[3] = { 7, 8 };
    params.SetColumnsBounds(bounds);
    // Clears one flag among several that are set, and the others have to stay.
    params.SetSeparatorBefore(false);
    Testing::ExpectArchiveForm("MainTextParams", params, [] { return CPtr<CMainTextParams>(new CMainTextParams); });
    EXPECT_EQ(params.GetColumnBounds(3), (CColumnBounds{ 7, 8 }));
    // Valid indexes are 0 to 3 here, and the one just past the end is an internal error.
    EXPECT_INTERNAL_ERROR_IN(params.GetColumnBounds(4), L"Text/MainTextParams");
}

TEST(MainTextParams, ReadsOldRecords)
{
    CMainTextParams params;
    // A version 0 record has no white gap, so this 25 must become zero on loading and not stay
    // from before.
    params.SetWhiteGapBefore(25);
    Testing::LoadBytes(Hex("00 01 00 00 00 00"), params);
    EXPECT_EQ(Testing::StoredBytes(params), Hex("02 01 00 00 00 00 00 00 00 00 00 00 00"));
    // Flags that nobody knows stay.
    Testing::LoadBytes(Hex("01 08 00 00 80 01 00 00 00 05 00 00 00 06 00 00 00"), params);
    // The old record ends after its single column, 5 to 6. The white gap follows the columns in
    // version 2, which adds the four zero bytes at the end.
    EXPECT_EQ(Testing::StoredBytes(params), Hex("02 08 00 00 80 01 00 00 00 05 00 00 00 06 00 00 00 00 00 00 00"));
    // The number of columns is read as -1 and must be refused before anything is allocated for it.
    EXPECT_CHECK(Testing::LoadBytes(Hex("02 00 00 00 00 FF FF FF FF"), params), ERR_BAD_ARCHIVE);
}

TEST(FootnoteParams, FindsItsSeriesAgain)
{
    const CPtr<CFootnoteSeriesArray> array(new CFootnoteSeriesArray);
    const CPtr<IFootnoteSeries> series(array->Create());
    CFootnoteParams params;
    // Binds the parameters to an array in which the series is looked up by its identifier. With no
    // identifier set there is nothing to find.
    params.Load(array);
    EXPECT_EQ(params.GetSeries(), nullptr);
    params.SetSeries(series);
    // Loading again with the same array is allowed; only a different one needs Unload() first.
    params.Load(array);
    params.Unload();
    EXPECT_EQ(params.GetSeries(), nullptr);
    // Unloading lets go of the series but keeps its identifier, and by that the next Load() finds
    // it again.
    EXPECT_EQ(params.GetSeriesId(), series->GetId());
    params.Load(array);
    EXPECT_EQ(params.GetSeries(), series);

    // Another document has other series, but not while this one is bound.
    const CPtr<CFootnoteSeriesArray> other(new CFootnoteSeriesArray);
    EXPECT_INTERNAL_ERROR_IN(params.Load(other), L"Text/FootnoteParams");
    params.Unload();
    params.Load(other);
    // The identifier is still there, but the other array has no series with it, so the result is
    // null and not an error.
    EXPECT_EQ(params.GetSeries(), nullptr);
    // Setting null also clears the identifier, unlike unloading.
    params.SetSeries(nullptr);
    EXPECT_TRUE(params.GetSeriesId().IsNull());
}

TEST(FootnoteParams, ArchiveForm)
{
    const std::string id = "00 01 02 03 04 05 06 07 08 09 0A 0B 0C 0D 0E 0F 10 ";
    const std::string number = "05 00 00 00 ";
    const std::string column = "01 00 00 00 0A 00 00 00 14 00 00 00 ";
    const std::string noColumn = "FF FF FF FF FF FF FF FF FF FF FF FF ";
    const std::string noTargets = "00 00 00 00";
    CFootnoteParams params;
    // The tail isn't part of the record, so it must outlast all the loads below, which is checked
    // at the end.
    params.SetTail(true);
    Testing::LoadBytes(Hex("03 " + number + id + column + noTargets), params);
    params.GetTargets().Set(L"target");
    Testing::ExpectArchiveForm("FootnoteParams", params, [] { return CPtr<CFootnoteParams>(new CFootnoteParams); });

    // What older records lack doesn't stay from before.
    Testing::LoadBytes(Hex("02 " + number + id + column), params);
    EXPECT_EQ(Testing::StoredBytes(params), Hex("03 " + number + id + column + noTargets));
    // Version 1 has no series identifier either, and the one loaded before must become null. The
    // column bytes 0A and 14 are 10 and 20.
    Testing::LoadBytes(Hex("01 " + number + column), params);
    EXPECT_TRUE(params.GetSeriesId().IsNull());
    EXPECT_EQ(params.GetColumnBounds(), (CColumnBounds{ 10, 20 }));
    Testing::LoadBytes(Hex("00 " + number), params);
    // Version 0 has nothing but the number, so the column must fall back to its default too.
    // Comparing with new parameters that have only this number covers all stored fields at once.
    EXPECT_EQ(Testing::StoredBytes(params), Testing::StoredBytes([&] {
        CFootnoteParams fresh;
        fresh.SetNumber(5);
        return fresh;
    }()));
    EXPECT_TRUE(params.HasTail());
    EXPECT_FALSE(params.HasHead());
}

namespace {

// The least that group parameters ask of their section: its margins and the parameters of its main
// text. The returned pointer leads into this object and is good only while it lives; clearing
// HasMainText imitates a section without a main text.
class CSection : public IIncutsSection {
public:
    CMainTextParams MainText;
    bool HasMainText = true;

    CRect GetMargins() const override { return { 10, 20, 30, 40 }; }
    const IMainTextParams* FindMainTextParams() const override { return HasMainText ? &MainText : nullptr; }
    COwnerLink<const IIncutsSection> Link() const { return anchor.Link(); }

private:
    COwnerAnchor<const IIncutsSection> anchor{ this };
};

} // namespace

TEST(IncutsGroupParams, MeasureFromTheSectionOfADocument)
{
    CSection section;
    CColumnsBounds bounds;
    bounds.SetSize(1);
    bounds[0] = { 50, 90 };
    section.MainText.SetColumnsBounds(bounds);
    const CPtr<CDocumentSerializableIncutsGroupParams> params(new CDocumentSerializableIncutsGroupParams(section.Link()));
    params->GetRegion()->SetRect({ 100, 200, 300, 400 });
    // Region offsets count from the margins, so the page offset adds the top margin: 200 + 20 =
    // 220.
    EXPECT_EQ(params->GetVerticalOffset(IGVR_Page), 220);
    EXPECT_EQ(params->GetVerticalOffset(IGVR_Margin), 200);
    // The offset from the section can't be derived from the region and stays undefined until it is
    // set.
    EXPECT_EQ(params->GetVerticalOffset(IGVR_Section), UndefinedIncutOffset);
    params->SetVerticalOffsetFromSectionTop(3);
    params->SetVerticalOffsetFromParagraph(4);
    EXPECT_EQ(params->GetVerticalOffset(IGVR_Section), 3);
    EXPECT_EQ(params->GetVerticalOffset(IGVR_Paragraph), 4);
    EXPECT_EQ(params->GetHorizontalOffset(IGHR_Margin), 100);
    EXPECT_EQ(params->GetHorizontalOffset(IGHR_Page), 110);
    params->SetMarginsMirrored(true);
    // With mirrored margins the right one takes the place of the left: 100 + 30 = 130 instead of
    // 100 + 10 = 110.
    EXPECT_EQ(params->GetHorizontalOffset(IGHR_Page), 130);

    // The only column starts at 50, so column 0 gives 100 - 50 = 50. An index of -1 means no
    // column and 1 is past the end; both give an undefined offset, not an error.
    for (const auto& [column, offset] :
        { std::pair(-1, UndefinedIncutOffset), std::pair(0, 50), std::pair(1, UndefinedIncutOffset) }) {
        params->SetColumnIndexToBind(column);
        EXPECT_EQ(params->GetHorizontalOffset(IGHR_Column), offset);
    }
    params->SetColumnIndexToBind(0);
    // The bound column index is valid again, but without a main text there are no columns to
    // measure from.
    section.HasMainText = false;
    EXPECT_EQ(params->GetHorizontalOffset(IGHR_Column), UndefinedIncutOffset);
    EXPECT_INTERNAL_ERROR_IN(params->GetVerticalOffset(TIncutGroupVerticalReference(4)), L"Text/IncutsGroupParams");
}

TEST(IncutParams, ArchiveForms)
{
    const CSection section;
    const auto makeGroup = [&] {
        return CPtr<CDocumentSerializableIncutsGroupParams>(new CDocumentSerializableIncutsGroupParams(section.Link()));
    };
    const auto group = makeGroup();
    // The margins, offsets and column index get different values, so that two fields swapped in
    // the archive would be noticed.
    group->GetRegion()->SetRect({ 100, 200, 300, 400 });
    group->SetStreamline(TTextStreamline(2));
    group->SetLeftMargin(1);
    group->SetTopMargin(2);
    group->SetRightMargin(3);
    group->SetBottomMargin(4);
    group->SetVerticalOffsetFromParagraph(5);
    group->SetVerticalOffsetFromSectionTop(6);
    group->SetColumnIndexToBind(7);
    group->SetMarginsMirrored(true);
    group->SetReferenceParagraphBookmark(L"here");
    group->SetIsAfterReferenceParagraph(true);
    Testing::ExpectArchiveForm("IncutsGroupParams", *group, makeGroup);

    const CPtr<CIncutParams> incut(new CIncutParams(group));
    EXPECT_EQ(incut->GetBackgroundColor(), 0xFEFFFFFF);
    incut->GetRegion()->SetRect({ 5, 5, 15, 15 });
    incut->SetBorderFlags(8);
    incut->SetBackgroundColor(9);
    // The region of an incut counts from the corner of its group: 5 + 100 = 105 across and 5 + 200
    // = 205 down.
    EXPECT_EQ(incut->GetRegionFromPage()->GetBoundingRect(), CRect(105, 205, 115, 215));
    Testing::ExpectArchiveForm("IncutParams", *incut, [&] { return CPtr<CIncutParams>(new CIncutParams(group)); });
}

// One record for the only incut of a group and for the group, in all its versions.
TEST(IncutParams, ReadsOldRecords)
{
    const CSection section;
    for (int version = 0; version <= 7; version++) {
        const Testing::CBytes bytes = Testing::StoreWith([&](CArchive& archive) {
            archive.WriteSmallValue(version);
            archive << *Image::CreateRegion({ 100, 200, 300, 400 });
            if (version >= 1) {
                archive << CUnicodeString(L"here");
            }
            if (version >= 6) {
                // From version 6 on the offset from the paragraph comes before that from the
                // section, and both are written in full.
                archive << 11 << 12;
                archive.WriteSmallValue(13);
                archive << 1;
            } else if (version >= 1) {
                // Versions 1 to 5 have seven small values, with the two offsets last and in
                // reverse order. Both layouts must give 11 from the paragraph and 12 from the
                // section, but a column index comes only from version 6 on.
                for (const int value : { 1, 2, 3, 4, 5, 12, 11 }) {
                    archive.WriteSmallValue(value);
                }
            }
            if (version >= 2) {
                archive.WriteSmallValue(2);
            }
            if (version >= 3) {
                archive << 8u;
            }
            if (version >= 4) {
                archive << 9u;
            }
            if (version >= 5) {
                archive << CRect(1, 2, 3, 4);
            }
            if (version >= 7) {
                archive << *Image::CreateRegion();
            }
        });
        const CPtr<CDocumentSerializableIncutsGroupParams> group(new CDocumentSerializableIncutsGroupParams(section.Link()));
        const CPtr<CIncutParams> incut(new CIncutParams(group));
        // Set before loading, because records below version 5 have no margins and must make this
        // undefined again.
        group->SetLeftMargin(77);
        Testing::LoadWith(bytes, [&](CArchive& archive) {
            incut->SerializeOldParams(archive);
            // Reading must stop exactly at the end of the record in each version; a field left
            // unread would shift whatever follows it in an archive.
            EXPECT_EQ(archive.GetUnreadLength(), 0);
        });
        // The stored region counts from the margins and becomes that of the group. The incut fills
        // the group, so its own region starts at zero and keeps the size: 300 - 100 and 400 - 200.
        EXPECT_EQ(incut->GetRegion()->GetBoundingRect(), CRect(0, 0, 200, 200));
        EXPECT_TRUE(incut->GetRegionFromPage()->IsEqual(group->GetRegion()));
        EXPECT_EQ(group->GetReferenceParagraphBookmark(), version >= 1 ? L"here" : L"");
        EXPECT_EQ(group->GetVerticalOffset(IGVR_Paragraph), version >= 1 ? 11 : UndefinedIncutOffset);
        EXPECT_EQ(group->GetVerticalOffset(IGVR_Section), version >= 1 ? 12 : UndefinedIncutOffset);
        EXPECT_EQ(group->GetColumnIndexToBind(), version >= 6 ? 13 : -1);
        EXPECT_EQ(group->GetStreamline(), version >= 2 ? 2 : TS_Undefined);
        EXPECT_EQ(incut->GetBorderFlags(), version >= 3 ? 8 : 0);
        EXPECT_EQ(incut->GetBackgroundColor(), version >= 4 ? 9 : 0xFEFFFFFF);
        EXPECT_EQ(group->GetLeftMargin(), version >= 5 ? 1 : UndefinedIncutOffset);
        EXPECT_EQ(group->GetBottomMargin(), version >= 5 ? 4 : UndefinedIncutOffset);
    }
}
