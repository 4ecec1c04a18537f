/*
 * Drives paragraph parameters through defaults, setters, notifications, copying, refused arguments
 * and archive records. One table holds a change for each group of fields, and most tests are built
 * on it: all its rows together fill an object, a row run twice shows what is reported, and a row
 * run alone gives the expected result of copying that group. The sink collects the reported masks,
 * and taking them empties it, so each check sees just what happened since the one before. A
 * changed value in the table must also be changed in the tests that repeat it as a literal.
 */
#include "Text/Formatting/ParagraphParams.h"

#include "ObjectLibrary/ClassRegistry.h"
#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Support/MaskSink.h"

#include <gtest/gtest.h>

#include <functional>
#include <vector>

using Brv::CPtr;

namespace {

constexpr const wchar_t* unitName = L"Text/ParagraphParams";

// Group is both the mask handed to CopyFrom and the mask the sink must receive. Make must touch no
// field outside that group and must have no further effect when run again, since the tests rely on
// both.
struct CChange {
    unsigned Group;
    std::function<void(IParagraphParams&)> Make;
};

// One change for each group of fields; none of the values is that of new parameters.
const CChange changes[] = {
    { PPF_ALIGNMENT, [](IParagraphParams& params) { params.SetAlignment(static_cast<TParagraphAlignment>(3)); } },
    { PPF_RTL, [](IParagraphParams& params) { params.SetRTL(true); } },
    { PPF_SPACE_BEFORE, [](IParagraphParams& params) { params.SetSpaceBefore(1); } },
    { PPF_SPACE_AFTER, [](IParagraphParams& params) { params.SetSpaceAfter(-2); } },
    { PPF_FIRST_LINE_INDENT, [](IParagraphParams& params) { params.SetFirstLineIndent(3); } },
    { PPF_LEFT_INDENT, [](IParagraphParams& params) { params.SetLeftIndent(4); } },
    { PPF_RIGHT_INDENT, [](IParagraphParams& params) { params.SetRightIndent(5); } },
    { PPF_LINE_SPACING, [](IParagraphParams& params) { params.SetLineSpacing(6, { 3, 2 }, true); } },
    { PPF_BACKGROUND_COLOR, [](IParagraphParams& params) { params.SetBackgroundColor(0x112233); } },
    { PPF_DROP_CAP, [](IParagraphParams& params) { params.DropCap()->SetIndent(7); } },
    { PPF_BORDERS, [](IParagraphParams& params) { params.SetBorderFlags(0x15); } },
    { PPF_COLOR_INDENTS, [](IParagraphParams& params) { params.SetColorIndents(8, 9, 10, 1000); } },
};

// Builds a new object at each call, so a test may alter its result without disturbing another
// test.
CPtr<CParagraphParams> makeFilled()
{
    const CPtr<CParagraphParams> params(new CParagraphParams);
    for (const CChange& change : changes) {
        change.Make(*params);
    }
    return params;
}

using CSink = Testing::CMaskSink<IParagraphParamsNotification, IParagraphParams>;

} // namespace

TEST(ParagraphParams, StartsPlain)
{
    // Created by its registered name, so this also checks the registration; the other tests
    // construct the classes directly.
    const CPtr<IParagraphParams> params = Brv::CreateObject<IParagraphParams>(L"Text::ParagraphParams");
    EXPECT_EQ(params->GetAlignment(), PA_DEFAULT);
    EXPECT_EQ(params->GetLineSpacing(), -1);
    EXPECT_EQ(params->GetLineSpacingRatio().numerator, 1);
    EXPECT_EQ(params->GetLineSpacingRatio().denominator, 1);
    EXPECT_FALSE(params->IsFixedLineSpacing() || params->IsRTL());
    EXPECT_EQ(params->GetBorderFlags(), 0u);
    EXPECT_EQ(params->GetBackgroundColor(), 0xFFFFFFu);
    // The values are joined bit by bit, so the result is 0 only if each of the nine is 0; a
    // negative value would show as well.
    EXPECT_EQ(params->GetSpaceBefore() | params->GetSpaceAfter() | params->GetFirstLineIndent() | params->GetLeftIndent()
            | params->GetRightIndent() | params->GetLeftColorIndent() | params->GetTopColorIndent()
            | params->GetRightColorIndent() | params->GetBottomColorIndent(), 0);
    EXPECT_EQ(params->DropCap()->GetLineNum(), 0);
}

TEST(ParagraphParams, KeepsWhatIsSet)
{
    const CPtr<CParagraphParams> params = makeFilled();
    EXPECT_EQ(params->GetAlignment(), 3);
    EXPECT_TRUE(params->IsRTL() && params->IsFixedLineSpacing());
    EXPECT_EQ(params->GetSpaceBefore(), 1);
    EXPECT_EQ(params->GetSpaceAfter(), -2);
    EXPECT_EQ(params->GetFirstLineIndent(), 3);
    EXPECT_EQ(params->GetLeftIndent(), 4);
    EXPECT_EQ(params->GetRightIndent(), 5);
    EXPECT_EQ(params->GetLineSpacing(), 6);
    EXPECT_EQ(params->GetLineSpacingRatio(), Brv::rational(3, 2));
    EXPECT_EQ(params->GetBackgroundColor(), 0x112233u);
    EXPECT_EQ(params->GetBorderFlags(), 0x15u);
    EXPECT_EQ(params->GetLeftColorIndent(), 8);
    EXPECT_EQ(params->GetTopColorIndent(), 9);
    EXPECT_EQ(params->GetRightColorIndent(), 10);
    EXPECT_EQ(params->GetBottomColorIndent(), 1000);
    // Bits above the border flags must be dropped: 0xFFFFFF02 is kept as 2. Neither this call nor
    // clearing RTL may disturb the fixed line spacing, which is checked last.
    params->SetBorderFlags(0xFFFFFF02);
    params->SetRTL(false);
    EXPECT_EQ(params->GetBorderFlags(), 2u);
    EXPECT_TRUE(params->IsFixedLineSpacing());
}

TEST(ParagraphParams, ReportsTheGroupThatChanges)
{
    const CPtr<CParagraphParamsWithNotify> params(new CParagraphParamsWithNotify);
    CSink sink;
    params->Advise(&sink, 0);
    for (const CChange& change : changes) {
        change.Make(*params);
        change.Make(*params);
        // Make ran twice, yet one mask is expected: setting a value that is already there reports
        // nothing.
        EXPECT_EQ(sink.Take(), (std::vector{ change.Group }));
    }
    // The ratio is compared in reduced form. 6/4 becomes 3/2, which the table has already set with
    // the same spacing and flag, so there is no change to report.
    params->SetLineSpacing(6, { 6, 4 }, true);
    EXPECT_EQ(params->GetLineSpacingRatio().numerator, 3);
    EXPECT_TRUE(sink.Take().empty());
    // A change two levels down, in the formatting of the drop cap, must still arrive as a change
    // of the drop cap group.
    params->DropCap()->Formatting()->SetItalic(true);
    EXPECT_EQ(sink.Take(), (std::vector<unsigned>{ PPF_DROP_CAP }));
}

TEST(ParagraphParams, CopiesGroupByGroup)
{
    const CPtr<CParagraphParams> source = makeFilled();
    const CPtr<CParagraphParamsWithNotify> all(new CParagraphParamsWithNotify);
    CSink sink;
    all->Advise(&sink, 0);
    for (const CChange& change : changes) {
        const CPtr<CParagraphParams> copy(new CParagraphParams);
        const CPtr<CParagraphParams> expected(new CParagraphParams);
        // The source differs from a new object in every group. Comparing stored bytes therefore
        // catches both a field of this group that was not copied and a field of another group that
        // was.
        copy->CopyFrom(source, change.Group);
        change.Make(*expected);
        EXPECT_EQ(Testing::StoredBytes(*copy), Testing::StoredBytes(*expected)) << std::hex << change.Group;

        // This target gathers the groups one after another and must report just the one copied
        // each time.
        all->CopyFrom(source, change.Group);
        EXPECT_EQ(sink.Take(), (std::vector{ change.Group }));
    }
    // With each group copied once nothing may differ, so the groups in the table together cover
    // all that is stored.
    EXPECT_EQ(Testing::StoredBytes(*all), Testing::StoredBytes(*source));
    // Three copies that must stay silent, for different reasons: the first finds everything equal,
    // the second has an empty mask although RTL now differs, and the third does copy RTL but
    // without notifying.
    all->CopyFrom(source, PPF_ALL);
    source->SetRTL(false);
    all->CopyFrom(source, 0);
    all->CopyFromWithoutNotify(source, PPF_ALL);
    EXPECT_TRUE(sink.Take().empty());
    EXPECT_FALSE(all->IsRTL());
}

TEST(ParagraphParams, RefusesBadArguments)
{
    const CPtr<CParagraphParamsWithNotify> params(new CParagraphParamsWithNotify);
    CSink sink;
    params->Advise(&sink, 0);
    EXPECT_INTERNAL_ERROR_IN(params->CopyFrom(nullptr, PPF_ALL), unitName);
    EXPECT_INTERNAL_ERROR_IN(params->CopyFromWithoutNotify(nullptr, PPF_ALL), unitName);
    // The notification methods refuse the parameters themselves and null as their argument, and a
    // refused call must not reach the sink.
    EXPECT_INTERNAL_ERROR_IN(params->NotifyBeforeChange(params.Ptr()), unitName);
    EXPECT_INTERNAL_ERROR_IN(params->NotifyAfterChange(nullptr), unitName);
    EXPECT_TRUE(sink.Take().empty());
}

TEST(ParagraphParams, KeepsTheirArchiveForm)
{
    // The temporary from makeFilled lives until the whole call ends, so the reference passed here
    // stays valid throughout.
    const Testing::CBytes bytes = Testing::ExpectArchiveForm("ParagraphParams", *makeFilled(),
        [] { return CPtr<CParagraphParams>(new CParagraphParams); });

    const CPtr<CParagraphParamsWithNotify> loaded(new CParagraphParamsWithNotify);
    CSink sink;
    loaded->Advise(&sink, 0);
    Testing::LoadBytes(bytes, *loaded);
    // A load is reported once with the full mask, not group by group.
    EXPECT_EQ(sink.Take(), (std::vector<unsigned>{ PPF_ALL }));
    // Detached during the failing load, so that the last check sees nothing but the change of the
    // drop cap.
    loaded->Unadvise(&sink);

    // After a load that fails the drop cap is heard as ever.
    EXPECT_CHECK(Testing::LoadBytes({ 3 }, *loaded), Brv::ERR_BAD_ARCHIVE_VERSION);
    loaded->Advise(&sink, 0);
    // 12 differs from the indent of 7 that the first load brought, so this is a real change and
    // has to be reported.
    loaded->DropCap()->SetIndent(12);
    EXPECT_EQ(sink.Take(), (std::vector<unsigned>{ PPF_DROP_CAP }));
}

TEST(ParagraphParams, ReadOlderVersions)
{
    const CPtr<CParagraphParams> params = makeFilled();
    // Writes a record in the layout of the older versions and loads it into the same object each
    // time, so fields missing from the record keep their earlier values. The numbers are all
    // different, so a misplaced field shows: 15, the fifth of them, must become the right indent.
    const auto load = [&](int version, unsigned flags) {
        Testing::LoadWith(Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.WriteSmallValue(version);
            CPtr<CDropCapParams>(new CDropCapParams)->Serialize(archive);
            archive << flags;
            archive.WriteSmallValue(2);
            archive << 11 << 12 << 13 << 14 << 15 << 16 << Brv::rational(1, 3) << 17u;
        }), [&](Brv::CArchive& archive) { params->Serialize(archive); });
    };
    // 0x20011 is 0x20000 plus 0x11. The low part gives the border flags, and RTL is expected with
    // fixed line spacing off, although the filled object had it on.
    load(1, 0x20011);
    EXPECT_EQ(params->GetBorderFlags(), 0x11u);
    EXPECT_TRUE(params->IsRTL());
    EXPECT_FALSE(params->IsFixedLineSpacing());
    EXPECT_EQ(params->GetRightIndent(), 15);
    EXPECT_EQ(params->GetBackgroundColor(), 17u);
    // The old record has no colour indents, so the 1000 set by makeFilled must survive the load.
    EXPECT_EQ(params->GetBottomColorIndent(), 1000);

    // Version 0 reads the flags differently: 1 means fixed line spacing and 2 means RTL, and
    // neither may turn up as a border flag. A value of 4 is refused as a bad archive.
    load(0, 1);
    EXPECT_EQ(params->GetBorderFlags(), 0u);
    EXPECT_TRUE(params->IsFixedLineSpacing());
    EXPECT_FALSE(params->IsRTL());
    load(0, 2);
    EXPECT_TRUE(params->IsRTL());
    EXPECT_CHECK(load(0, 4), Brv::ERR_BAD_ARCHIVE);
}
