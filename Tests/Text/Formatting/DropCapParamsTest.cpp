/*
 * Checks that drop cap parameters start plain, report each real change once, mark changed
 * formatting as overridden, refuse bad arguments and keep their archive form. The tests put in the
 * same values through fill and listen through CSink, which counts the calls before and after a
 * change. A sink hears nothing from before GenericAdvise, so it is attached ahead of the first
 * change under test.
 */
#include "Text/Formatting/DropCapParams.h"

#include "ObjectLibrary/ClassRegistry.h"
#include "Support/ArchiveForm.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

namespace {

constexpr const wchar_t* unitName = L"Text/DropCapParams";

void fill(IDropCapParams& dropCap)
{
    // Italic comes first because a change through the formatting marks its field as overridden.
    // The next line replaces that mask, so italic ends up set but not overridden.
    dropCap.Formatting()->SetItalic(true);
    dropCap.SetOverriddenFields(FF_BOLD | FF_UNDERLINED);
    dropCap.SetIndent(-70);
    dropCap.SetLineNum(3);
    dropCap.SetOutside(true);
}

// Counts the changes and keeps the overridden fields as they were before the last one.
struct CSink : IGenericNotifySink {
    int Before = 0;
    int After = 0;
    unsigned OldFields = 0;

    void NotifyBeforeChange(Brv::IObject* object) override
    {
        Before++;
        OldFields = Brv::CheckedCast<IDropCapParams>(object)->GetOverriddenFields();
    }
    void NotifyAfterChange(Brv::IObject*) override { After++; }
};

} // namespace

TEST(DropCapParams, StartsPlain)
{
    const Brv::CPtr<IDropCapParams> dropCap = Brv::CreateObject<IDropCapParams>(L"Text::DropCapParams");
    const CFontFormatting plain;
    EXPECT_TRUE(plain.IsEqual(dropCap->Formatting(), FF_ALL, FMM_ALL));
    EXPECT_EQ(dropCap->GetOverriddenFields(), 0u);
    EXPECT_EQ(dropCap->GetIndent(), 0);
    EXPECT_EQ(dropCap->GetLineNum(), 0);
    EXPECT_FALSE(dropCap->IsOutside());
}

TEST(DropCapParams, ReportsChangesOnce)
{
    const Brv::CPtr<CDropCapParamsWithNotify> dropCap(new CDropCapParamsWithNotify);
    CSink sink;
    dropCap->GenericAdvise(&sink, 0);
    const auto expectReports = [&](int count) {
        EXPECT_EQ(sink.Before, count);
        EXPECT_EQ(sink.After, count);
        sink.Before = sink.After = 0;
    };
    fill(*dropCap);
    // Five setters give five reports: italic and the overriding that comes with it count as one
    // change.
    expectReports(5);
    dropCap->SetIndent(dropCap->GetIndent());
    dropCap->SetLineNum(dropCap->GetLineNum());
    dropCap->SetOutside(dropCap->IsOutside());
    dropCap->SetOverriddenFields(dropCap->GetOverriddenFields());
    expectReports(0);

    const Brv::CPtr<CDropCapParams> other(new CDropCapParams);
    // Both sides are equal after this, so copying back finds nothing to report.
    other->CopyFrom(dropCap);
    dropCap->CopyFrom(other);
    expectReports(0);
    other->SetIndent(1);
    dropCap->CopyFrom(other);
    expectReports(1);
    other->SetIndent(2);
    dropCap->CopyFromWithoutNotify(other);
    expectReports(0);
    EXPECT_EQ(dropCap->GetIndent(), 2);
}

TEST(DropCapParams, ChangedFormattingBecomesOverridden)
{
    const Brv::CPtr<CDropCapParamsWithNotify> dropCap(new CDropCapParamsWithNotify);
    CSink sink;
    dropCap->GenericAdvise(&sink, 0);
    dropCap->Formatting()->SetItalic(true);
    dropCap->Formatting()->SetBold(true, FMM_ALL);
    // The last change was to bold, and before it just italic was overridden.
    EXPECT_EQ(sink.OldFields, FF_ITALIC);
    EXPECT_EQ(dropCap->GetOverriddenFields(), FF_ITALIC | FF_BOLD);

    const Brv::CPtr<CDropCapParams> copy(new CDropCapParams);
    dropCap->SetOverriddenFields(FF_COLOR);
    copy->CopyFrom(dropCap);
    EXPECT_EQ(copy->GetOverriddenFields(), FF_COLOR);
    // The copy takes the whole formatting, even the italic that the mask no longer names.
    EXPECT_TRUE(copy->Formatting()->IsItalic());
}

TEST(DropCapParams, RefusesBadArguments)
{
    const Brv::CPtr<CDropCapParamsWithNotify> dropCap(new CDropCapParamsWithNotify);
    CSink sink;
    dropCap->GenericAdvise(&sink, 0);
    CFontFormatting foreign;
    // Zero is the starting value, yet it can't be set.
    EXPECT_INTERNAL_ERROR_IN(dropCap->SetLineNum(0), unitName);
    EXPECT_INTERNAL_ERROR_IN(dropCap->CopyFrom(nullptr), unitName);
    EXPECT_INTERNAL_ERROR_IN(dropCap->CopyFromWithoutNotify(nullptr), unitName);
    // Changes of a formatting that isn't the drop cap's own are refused, so they can't mark fields
    // as overridden here.
    EXPECT_INTERNAL_ERROR_IN(dropCap->NotifyBeforeChange(&foreign, FF_BOLD), unitName);
    EXPECT_INTERNAL_ERROR_IN(dropCap->NotifyAfterChange(&foreign, FF_BOLD), unitName);
    EXPECT_EQ(sink.Before + sink.After, 0);
    EXPECT_EQ(dropCap->GetOverriddenFields(), 0u);
}

TEST(DropCapParams, KeepsItsArchiveForm)
{
    const Brv::CPtr<CDropCapParams> dropCap(new CDropCapParams);
    fill(*dropCap);
    const Testing::CBytes bytes = Testing::ExpectArchiveForm("DropCapParams", *dropCap,
        [] { return Brv::CPtr<CDropCapParams>(new CDropCapParams); });

    const Brv::CPtr<CDropCapParamsWithNotify> loaded(new CDropCapParamsWithNotify);
    CSink sink;
    loaded->GenericAdvise(&sink, 0);
    Testing::LoadBytes(bytes, *loaded);
    // A load counts as one change, however many values it brings.
    EXPECT_EQ(sink.Before, 1);
    EXPECT_EQ(sink.After, 1);

    // After a load that fails changes are heard as ever.
    EXPECT_CHECK(Testing::LoadBytes({ 1 }, *loaded), Brv::ERR_BAD_ARCHIVE_VERSION);
    loaded->Formatting()->SetBold(true, FMM_ALL);
    // One report is from the good load and one from bold, so the failed load added none after a
    // change.
    EXPECT_EQ(sink.After, 2);
}
