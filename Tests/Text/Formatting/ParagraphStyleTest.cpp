/*
 * Checks paragraph styles made in a global style storage: what they report, how they copy, how
 * they guard their base font and how they are archived. The styles report through their storage,
 * so one sink attached there hears every style of that storage, including sources of a copy and
 * styles being loaded. Tests therefore empty the sink's log before the step they want to observe.
 */
#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/Golden.h"
#include "Support/StyleSink.h"
#include "Support/Styles.h"
#include "Text/Formatting/GlobalStyleStorage.h"

#include <gtest/gtest.h>

using Brv::CPtr;

namespace {

constexpr const wchar_t* unitName = L"Text/ParagraphStyle";

// Members are initialised in the order of declaration, so the storage must stay ahead of the style
// it creates. The sink is attached in the constructor body, after that, so creating the style
// leaves no entry in the log.
class ParagraphStyle : public testing::Test {
protected:
    const CPtr<CGlobalStyleStorage> storage{ new CGlobalStyleStorage };
    IParagraphStyle* const style = storage->CreateParagraphStyle();
    Testing::CStyleSink sink;

    ParagraphStyle() { storage->Advise(&sink, 0); }
};

} // namespace

TEST_F(ParagraphStyle, ReportsItsChanges)
{
    EXPECT_EQ(style->GetParagraphRole(), PR_DEFAULT);
    EXPECT_EQ(style->GetRoleLevel(), -1);
    style->SetParagraphRole(static_cast<TParagraphRole>(3), 1);
    style->SetParagraphRole(static_cast<TParagraphRole>(3), 1);
    // Unlike the parameters below, role and name are reported even when the same value is set
    // again.
    EXPECT_EQ(sink.Take(), "before role; after role; before role; after role; ");
    style->SetName(L"Heading");
    style->SetName(L"Heading");
    EXPECT_EQ(sink.Take(), "name; name; ");
    style->Params()->SetLeftIndent(100);
    style->Params()->SetLeftIndent(100);
    EXPECT_EQ(sink.Take(), "change 64; ");

    // PR_COUNT is not a usable role. It must be refused before anything is sent, or listeners
    // would get a "before role" with no "after role".
    EXPECT_INTERNAL_ERROR_IN(style->SetParagraphRole(PR_COUNT, 0), unitName);
    EXPECT_EQ(sink.Take(), "");
}

TEST_F(ParagraphStyle, CopiesAnother)
{
    IParagraphStyle* const source = storage->CreateParagraphStyle();
    source->SetParagraphRole(PR_FIRST, 2);
    source->SetName(L"Heading");
    source->BaseFont()->Formatting()->SetItalic(true);
    source->Params()->SetSpaceAfter(5);
    // Drops what the source reported while it was being set up, since it shares the storage and
    // thus the sink.
    sink.Take();
    const CParagraphStyleId id = style->GetId();
    style->CopyFrom(source);
    // The order is fixed: role, name, font, parameters. Font and parameters are reported as
    // changed in full, although just one property of each was set in the source.
    EXPECT_EQ(sink.Take(), "before role; after role; name; font change all all; change all; ");
    // Copying takes over the content but not the identity.
    EXPECT_EQ(style->GetId(), id);
    EXPECT_EQ(style->GetRoleLevel(), 2);
    EXPECT_EQ(style->GetName(), L"Heading");
    EXPECT_TRUE(style->BaseFont()->Formatting()->IsItalic());
    EXPECT_EQ(style->Params()->GetSpaceAfter(), 5);
    EXPECT_INTERNAL_ERROR_IN(style->CopyFrom(nullptr), unitName);
}

TEST_F(ParagraphStyle, GetsItsBaseFontOnce)
{
    auto* const own = Brv::CheckedCast<CParagraphStyle>(style);
    // A style created by the storage already has its base font, so even setting the same one again
    // is refused.
    EXPECT_INTERNAL_ERROR_IN(own->SetBaseFont(own->BaseFont()), unitName);
    // Built directly instead of by the storage, this style must refuse null, a font that belongs
    // to another style, and a copy from a complete style.
    const CPtr<CParagraphStyle> other(new CParagraphStyle(storage));
    EXPECT_INTERNAL_ERROR_IN(other->SetBaseFont(nullptr), unitName);
    EXPECT_INTERNAL_ERROR_IN(other->SetBaseFont(own->BaseFont()), unitName);
    EXPECT_INTERNAL_ERROR_IN(other->CopyFrom(own), unitName);
    EXPECT_INTERNAL_ERROR_IN(CParagraphStyle(nullptr), unitName);
    // The cast picks the constructor that takes a source style; a bare null would not say which
    // overload is meant.
    EXPECT_INTERNAL_ERROR_IN(CParagraphStyle(storage, static_cast<const IParagraphStyle*>(nullptr)), unitName);
}

TEST_F(ParagraphStyle, KeepsItsArchiveForm)
{
    const wchar_t* const idText = L"{00112233-4455-6677-8899-AABBCCDDEEFF}";
    // The identifier is fixed because it is part of the stored bytes, which must be the same in
    // every run to match the golden form.
    const CPtr<CParagraphStyle> stored(new CParagraphStyle(storage, Testing::MakeId<CParagraphStyleId>(idText)));
    stored->Params()->SetLeftIndent(100);
    stored->SetName(L"Überschrift");
    const Testing::CBytes bytes = Testing::StoredBytes(*stored);
    Testing::ExpectGolden("ParagraphStyle", bytes);
    sink.Take();

    const auto load = [&](const Testing::CBytes& record) {
        const CPtr<CParagraphStyle> loaded(new CParagraphStyle(storage));
        Testing::LoadBytes(record, *loaded);
        // Storing again must give the current form, whichever version was read, so an old record
        // has to be converted without loss.
        EXPECT_EQ(Testing::StoredBytes(*loaded), bytes);
    };
    load(bytes);
    // Loading reports the parameters alone, with no entry for role or name.
    EXPECT_EQ(sink.Take(), "change all; ");
    // Version 0 has the identifier as a text.
    const auto storeOld = [&](int role) {
        return Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.WriteSmallValue(0);
            archive << *stored->Params() << Brv::CUnicodeString(idText);
            archive.WriteSmallValue(role);
            archive << -1 << stored->GetName();
        });
    };
    load(storeOld(PR_DEFAULT));
    // Values below and above the valid roles must both be refused.
    for (const int role : { -1, 14 }) {
        EXPECT_CHECK(load(storeOld(role)), Brv::ERR_BAD_ARCHIVE);
    }
    Testing::ExpectSurvivesDamage(bytes, [&](Brv::CArchive& archive) {
        // Each call reads into a new style, so nothing left by one damaged record can affect the
        // next.
        CPtr<CParagraphStyle>(new CParagraphStyle(storage))->Serialize(archive);
    });
}
