/*
 * Checks font styles, which take their look from the base font of a paragraph style except in the
 * fields they override. The fixture builds a storage, a paragraph style and an underlined font
 * style, and the tests change the style or its base font and look at the resulting format, the
 * mask and the texts gathered by the sink. They also cover what a style refuses once its storage
 * has let it go, and its archive form with the older one.
 */
#include "Support/Expect.h"
#include "Support/Golden.h"
#include "Support/StyleSink.h"
#include "Support/Styles.h"
#include "Text/Formatting/GlobalStyleStorage.h"

#include <gtest/gtest.h>

using Brv::CPtr;

namespace {

constexpr const wchar_t* unitName = L"Text/FontStyle";

// A storage with a paragraph style and, beside its base font, an underlined font style.
class FontStyle : public testing::Test {
protected:
    CPtr<CGlobalStyleStorage> storage{ new CGlobalStyleStorage };
    IParagraphStyle* const paragraphStyle = storage->CreateParagraphStyle();
    IFontStyle* const baseFont = paragraphStyle->BaseFont();
    IFontStyle* const style = add([](IFontFormatting& formatting) { formatting.SetUnderlined(true); });
    Testing::CStyleSink sink;

    // Attached after the members are set up, so the sink starts without reports of their creation.
    FontStyle() { storage->Advise(&sink, 0); }

    template<class TFormat>
    IFontStyle* add(TFormat format)
    {
        // Starting from the base font means that only what format changes will differ. The mask 0
        // below makes the storage override just those differing fields; if format changed nothing,
        // the base font itself would come back.
        CFontFormatting formatting(baseFont->Formatting());
        format(formatting);
        return storage->GetFontStyleRW(storage->AddFontStyleByFormatting(paragraphStyle, &formatting, 0));
    }
};

} // namespace

TEST_F(FontStyle, FollowsTheBaseFontWhereItOverridesNothing)
{
    EXPECT_EQ(style->GetOverriddenFields(), FF_UNDERLINED);
    EXPECT_EQ(style->ParagraphStyle(), paragraphStyle);
    EXPECT_FALSE(style->IsBaseFont());
    // Italic isn't overridden and reaches the style; underlined is, so the style keeps its own
    // value.
    baseFont->Formatting()->SetItalic(true);
    baseFont->Formatting()->SetUnderlined(false);
    EXPECT_TRUE(style->Formatting()->IsItalic() && style->Formatting()->IsUnderlined());

    EXPECT_TRUE(baseFont->IsBaseFont());
    // The base font has nothing to follow, so changes to it never count as overriding.
    EXPECT_EQ(baseFont->GetOverriddenFields(), 0u);
}

TEST_F(FontStyle, OverridesWhatIsSetThroughItsFormatting)
{
    style->Formatting()->SetItalic(true);
    EXPECT_EQ(sink.Take(), "font change 2 2; ");
    EXPECT_EQ(style->GetOverriddenFields(), FF_UNDERLINED | FF_ITALIC);
    baseFont->Formatting()->SetItalic(false);
    EXPECT_TRUE(style->Formatting()->IsItalic());
    sink.Take();

    // What comes to be overridden keeps its value, what is released follows again.
    style->SetOverriddenFields(FF_UNDERLINED | FF_ITALIC | FF_COLOR);
    // No field is named because overriding the colour leaves its value as it was.
    EXPECT_EQ(sink.Take(), "font change 0 all; ");
    style->SetOverriddenFields(0);
    // The first number has three bits set, one for each released field.
    EXPECT_EQ(sink.Take(), "font change 1048582 all; ");
    EXPECT_FALSE(style->Formatting()->IsItalic() || style->Formatting()->IsUnderlined());
}

TEST_F(FontStyle, CopiesTheLookOfAnother)
{
    IFontStyle* const other = add([](IFontFormatting& formatting) { formatting.SetFontSize(300, FMM_ALL); });
    sink.Take();
    const CFontStyleId id = style->GetId();
    style->CopyFrom(other);
    // Two steps: the underline that is no longer overridden is released first, then the whole look
    // is taken over.
    EXPECT_EQ(sink.Take(), "font change 4 all; font change all all; ");
    EXPECT_EQ(style->GetId(), id);
    EXPECT_EQ(style->GetOverriddenFields(), FF_FONT_SIZE);
    EXPECT_TRUE(style->Formatting()->IsEqual(other->Formatting(), FF_ALL, FMM_ALL));

    style->CopyFrom(baseFont);
    EXPECT_EQ(style->GetOverriddenFields(), 0u);
    EXPECT_INTERNAL_ERROR_IN(style->CopyFrom(nullptr), unitName);
}

TEST_F(FontStyle, CanOutliveItsStorage)
{
    // These references keep the objects alive when the storage drops them. Staying alive is not
    // enough to be usable: each must refuse work instead of reaching for a storage that is gone.
    const CPtr<IFontStyle> kept(style);
    const CPtr<IFontFormatting> formatting(style->Formatting());
    const CPtr<IParagraphStyle> keptParagraphStyle(paragraphStyle);
    // The storage still exists here, so being dropped by it is already enough for a refusal.
    storage->DeleteAllStyles();
    EXPECT_INTERNAL_ERROR_IN(kept->Formatting(), unitName);

    storage = nullptr;
    EXPECT_INTERNAL_ERROR_IN(kept->Formatting(), unitName);
    EXPECT_INTERNAL_ERROR_IN(kept->IsBaseFont(), unitName);
    EXPECT_INTERNAL_ERROR_IN(formatting->SetItalic(true), unitName);
    EXPECT_INTERNAL_ERROR_IN(keptParagraphStyle->BaseFont()->Formatting(), unitName);
    // A paragraph style refuses under the name of its own unit.
    EXPECT_INTERNAL_ERROR_IN(keptParagraphStyle->SetName(L"x"), L"Text/ParagraphStyle");
}

TEST_F(FontStyle, NeedsAParagraphStyleToBeFormatted)
{
    // A style may be made without a paragraph style, but never without a storage. It can then be
    // asked for its place, while formatting needs a base font and is refused.
    const CPtr<CFontStyle> orphan(new CFontStyle(storage, nullptr));
    EXPECT_EQ(orphan->ParagraphStyle(), nullptr);
    EXPECT_FALSE(orphan->IsBaseFont());
    EXPECT_INTERNAL_ERROR_IN(orphan->Formatting(), unitName);
    EXPECT_INTERNAL_ERROR_IN(orphan->SetOverriddenFields(0), unitName);
    EXPECT_INTERNAL_ERROR_IN(CFontStyle(nullptr, paragraphStyle), unitName);
    EXPECT_INTERNAL_ERROR_IN(CFontStyle(storage, paragraphStyle, CFontStyleId()), unitName);
    // The cast picks the copying constructor among the overloads.
    EXPECT_INTERNAL_ERROR_IN(CFontStyle(storage, paragraphStyle, static_cast<const CFontStyle*>(nullptr)), unitName);
}

TEST_F(FontStyle, KeepsItsArchiveForm)
{
    const wchar_t* const idText = L"{00112233-4455-6677-8899-AABBCCDDEEFF}";
    // The identifier is fixed because a fresh one would change the golden bytes with each run.
    const CPtr<CFontStyle> stored(new CFontStyle(storage, paragraphStyle, Testing::MakeId<CFontStyleId>(idText)));
    stored->Formatting()->SetItalic(true);
    const Testing::CBytes bytes = Testing::StoredBytes(*stored);
    Testing::ExpectGolden("FontStyle", bytes);

    const auto expectLoads = [&](const Testing::CBytes& record) {
        // The new style has an identifier of its own, so equal bytes also prove that the load
        // replaced it.
        const CPtr<CFontStyle> loaded(new CFontStyle(storage, paragraphStyle));
        Testing::LoadBytes(record, *loaded);
        EXPECT_EQ(Testing::StoredBytes(*loaded), bytes);
    };
    expectLoads(bytes);
    // Version 0 has the identifier as a text.
    expectLoads(Testing::StoreWith([&](Brv::CArchive& archive) {
        archive.WriteSmallValue(0);
        archive << Brv::CUnicodeString(idText) << *stored->Formatting() << stored->GetOverriddenFields();
    }));

    // Versions of the record and of the identifier, then its value.
    Testing::CBytes withoutId = bytes;
    // The two versions take a byte each, so the 16 bytes of the identifier start at index 2.
    std::fill_n(withoutId.begin() + 2, sizeof(GUID), 0);
    EXPECT_CHECK(Testing::LoadBytes(withoutId, *stored), Brv::ERR_BAD_ARCHIVE);
}
