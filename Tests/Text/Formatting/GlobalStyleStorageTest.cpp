/*
 * Checks the storage that owns paragraph styles, their font styles and the lists, and finds them
 * by identifier, role or formatting. The fixture attaches a sink to a new storage and runs Check
 * when a test ends, so each test that uses it also proves that the inner registers still agree.
 * Objects of a second storage serve as sources for copies and as foreign arguments. Archive tests
 * store the storage made by fill or write older records by hand, then load them into a storage and
 * compare what can be found there. A search through all font styles of a paragraph style serves as
 * the measure for the search by formatting.
 */
#include "Interfaces/PropertySetImpl.h"
#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/FailingMemory.h"
#include "Support/Golden.h"
#include "Support/StyleSink.h"
#include "Support/Styles.h"
#include "Text/Formatting/GlobalStyleStorage.h"

#include <gtest/gtest.h>

#include <random>
#include <vector>

using Brv::CPtr;
using Testing::FontStylesOf;

namespace {

constexpr const wchar_t* unitName = L"Text/GlobalStyleStorage";
constexpr auto roleOfHeadings = static_cast<TParagraphRole>(3);
// Archives before version 7 have no entry for this role: the longest of them end with role 12.
constexpr auto lastRole = static_cast<TParagraphRole>(13);

class GlobalStyleStorage : public testing::Test {
protected:
    const CPtr<CGlobalStyleStorage> storage{ new CGlobalStyleStorage };
    Testing::CStyleSink sink;

    GlobalStyleStorage() { storage->Advise(&sink, 0); }
    // A broken register is reported by the test that broke it, even if that test looked at
    // something else.
    ~GlobalStyleStorage() override { storage->Check(); }

    std::vector<const IParagraphStyle*> stylesOf(TParagraphRole role, int level) const
    {
        Brv::CArray<const IParagraphStyle*> styles;
        // The call must clear the array first. If it merely appended, this null would stay in
        // front and no comparison with an expected list would hold.
        styles.Add(nullptr);
        storage->GetAllParagraphStylesByRole(role, level, styles);
        return { styles.begin(), styles.end() };
    }
};

// What the search by formatting must find, by trying one font style after the other.
const IFontStyle* searchLinearly(const IStyleStorage& storage, const IParagraphStyle* style, const IFontFormatting& formatting,
    unsigned fields)
{
    if (fields == 0) {
        fields = formatting.GetDifferences(style->BaseFont()->Formatting(), FMM_ALL);
        if (fields == 0) {
            return style->BaseFont();
        }
    }
    for (const IFontStyle* const fontStyle : FontStylesOf(storage, style)) {
        // Comparing the mask as well matters: a style that overrides more fields could look the
        // same now and still part from it when the base font changes.
        if (fontStyle->GetOverriddenFields() == fields && formatting.IsEqual(fontStyle->Formatting(), fields, FMM_ALL)) {
            return fontStyle;
        }
    }
    return nullptr;
}

// The styles and lists of the archive tests.
void fill(CGlobalStyleStorage& storage)
{
    IParagraphStyle* const heading = storage.CreateParagraphStyle();
    heading->SetName(L"Heading");
    heading->SetParagraphRole(roleOfHeadings, 1);
    // The role and the main style for that role are separate records, so both are set to get both
    // into the archive.
    storage.SetMainParagraphStyleByRole(roleOfHeadings, 1, heading);
    IParagraphStyle* const last = storage.CreateParagraphStyle();
    last->SetParagraphRole(lastRole, 0);
    storage.SetMainParagraphStyleByRole(lastRole, 0, last);
    CFontFormatting italic(heading->BaseFont()->Formatting());
    italic.SetItalic(true);
    // Italic differs from the base font, so this adds a second font style under the heading.
    storage.AddFontStyleByFormatting(heading, &italic, 0);
    IListTemplate* const listTemplate = storage.CreateListTemplate();
    listTemplate->AddLevel();
    storage.CreateListInstance()->SetListTemplate(listTemplate);
}

} // namespace

TEST_F(GlobalStyleStorage, HasTheFakeStyle)
{
    // Run on a new storage, after storing a cleaned one and after a load, since the same single
    // style with the same fixed identifiers must be there each time.
    const auto expectFakeStyle = [&] {
        ASSERT_EQ(storage->GetParagraphStyleCount(), 1);
        const IParagraphStyle* const fake = storage->GetParagraphStyle(0);
        EXPECT_EQ(storage->GetParagraphStyleById(storage->GetIdForFakeStyle()), fake);
        EXPECT_EQ(stylesOf(PR_FIRST, -1), (std::vector{ fake }));
        EXPECT_TRUE(stylesOf(PR_DEFAULT, -1).empty());
        EXPECT_EQ(FontStylesOf(*storage, fake), (std::vector{ fake->BaseFont() }));
        GUID expected;
        Brv::Value(L"{FFFFFFFF-FFFF-FFFF-FFFF-FFFFFFFFFFFF}", expected);
        EXPECT_EQ(fake->GetId().GetGuid(), expected);
        Brv::Value(L"{FFFFFFFF-FFFF-FFFF-FFFF-FFFFFFFFFFFE}", expected);
        EXPECT_EQ(fake->BaseFont()->GetId().GetGuid(), expected);
    };
    expectFakeStyle();
    const Testing::CBytes bytes = Testing::StoredBytes(*storage);
    Testing::ExpectGolden("GlobalStyleStorage", bytes);
    storage->Clean();
    // Cleaning removes even this style, so an empty storage is possible for a while.
    EXPECT_EQ(storage->GetParagraphStyleCount(), 0);
    // Called for its effect on the storage: storing puts the missing style back, and the bytes are
    // not needed.
    Testing::StoredBytes(*storage);
    expectFakeStyle();
    Testing::LoadBytes(bytes, *storage);
    expectFakeStyle();
}

TEST_F(GlobalStyleStorage, AddsCopiesOfParagraphStyles)
{
    const CPtr<CGlobalStyleStorage> other(new CGlobalStyleStorage);
    IParagraphStyle* const source = other->CreateParagraphStyle();
    source->SetParagraphRole(roleOfHeadings, 1);
    source->SetName(L"Heading");
    source->BaseFont()->Formatting()->SetItalic(true);
    source->Params()->SetLeftIndent(7);

    const IParagraphStyle* const style = storage->AddParagraphStyle(source);
    // The copy is complete before it is announced, so its name, role and formatting cause no
    // reports of their own.
    EXPECT_EQ(sink.Take(), "add; ");
    EXPECT_EQ(style->GetId(), source->GetId());
    EXPECT_EQ(stylesOf(roleOfHeadings, 1), (std::vector{ style }));
    EXPECT_EQ(style->GetName(), L"Heading");
    EXPECT_TRUE(style->BaseFont()->Formatting()->IsItalic());
    // The paragraph style keeps its identifier, but the base font of the copy gets a new one. That
    // is why the lookup by the foreign base font at the end finds nothing.
    EXPECT_NE(style->BaseFont()->GetId(), source->BaseFont()->GetId());
    EXPECT_EQ(style->Params()->GetLeftIndent(), 7);

    source->SetName(L"Other");
    // A style whose identifier is known is not copied again. The existing one comes back
    // unchanged, without the new name and without a report.
    EXPECT_EQ(storage->AddParagraphStyle(source), style);
    EXPECT_EQ(style->GetName(), L"Heading");
    EXPECT_EQ(sink.Take(), "");
    EXPECT_EQ(storage->GetParagraphStyleRW(source), style);
    EXPECT_EQ(storage->GetFontStyleRW(source->BaseFont()), nullptr);
}

TEST_F(GlobalStyleStorage, FilesStylesByRole)
{
    IParagraphStyle* const first = storage->CreateParagraphStyle();
    IParagraphStyle* const second = storage->CreateParagraphStyle();
    first->SetParagraphRole(roleOfHeadings, 1);
    second->SetParagraphRole(roleOfHeadings, 1);
    EXPECT_EQ(stylesOf(roleOfHeadings, 1), (std::vector<const IParagraphStyle*>{ first, second }));
    // Changing the level must move the style out of its old list, not just add it to the new one.
    second->SetParagraphRole(roleOfHeadings, 2);
    EXPECT_EQ(stylesOf(roleOfHeadings, 1), (std::vector<const IParagraphStyle*>{ first }));
    Brv::CArray<const IParagraphStyle*> all;
    storage->GetAllParagraphStylesByRole(roleOfHeadings, all);
    EXPECT_EQ(all.Size(), 2);

    storage->SetMainParagraphStyleByRole(roleOfHeadings, 1, second);
    // A later call replaces the main style set before.
    storage->SetMainParagraphStyleByRole(roleOfHeadings, 1, first);
    storage->SetMainParagraphStyleByRole(roleOfHeadings, 2, second);
    EXPECT_EQ(storage->GetMainParagraphStyleByRole(roleOfHeadings, 1), first);
    // A style that leaves the role also stops being its main style, or the lookup would return one
    // that no longer has that role.
    first->SetParagraphRole(PR_FIRST, 1);
    EXPECT_EQ(storage->GetMainParagraphStyleByRole(roleOfHeadings, 1), nullptr);
    storage->SetMainParagraphStyleByRole(roleOfHeadings, 2, nullptr);
    EXPECT_EQ(storage->GetMainParagraphStyleByRole(roleOfHeadings, 2), nullptr);
    // The two values just outside the range of roles, one below and one above.
    for (const auto role : { static_cast<TParagraphRole>(-1), PR_COUNT }) {
        EXPECT_INTERNAL_ERROR_IN(stylesOf(role, 0), L"Text/RoleRegister");
        EXPECT_INTERNAL_ERROR_IN(storage->GetMainParagraphStyleByRole(role, 0), L"Text/RoleRegister");
    }
}

TEST_F(GlobalStyleStorage, AddsFontStylesByFormattingOnce)
{
    const IParagraphStyle* const style = storage->CreateParagraphStyle();
    sink.Take();
    CFontFormatting formatting(style->BaseFont()->Formatting());
    // Nothing differs from the base font, so the base font is returned and no style is added.
    EXPECT_EQ(storage->AddFontStyleByFormatting(style, &formatting, 0), style->BaseFont());
    // A difference in a single mode is enough to need a font style of its own.
    formatting.SetBold(true, FMM_PDF);
    EXPECT_EQ(storage->GetFontStyleByFormatting(style, &formatting, 0), nullptr);
    const IFontStyle* const bold = storage->AddFontStyleByFormatting(style, &formatting, 0);
    // One report for two calls to add, as the first of them had nothing to create.
    EXPECT_EQ(sink.Take(), "font add; ");
    EXPECT_EQ(bold->GetOverriddenFields(), FF_BOLD);
    EXPECT_TRUE(bold->Formatting()->IsEqual(&formatting, FF_ALL, FMM_ALL));
    EXPECT_EQ(storage->AddFontStyleByFormatting(style, &formatting, 0), bold);
    EXPECT_EQ(storage->GetFontStyleById(bold->GetId()), bold);
    EXPECT_EQ(sink.Take(), "");

    // Fields can be overridden with the values of the base font.
    const IFontStyle* const sameSize = storage->AddFontStyleByFormatting(style, style->BaseFont()->Formatting(), FF_FONT_SIZE);
    EXPECT_EQ(sameSize->GetOverriddenFields(), FF_FONT_SIZE);
    EXPECT_EQ(FontStylesOf(*storage, style), (std::vector{ style->BaseFont(), bold, sameSize }));
}

TEST_F(GlobalStyleStorage, FindsFontStylesWhileTheyAreEdited)
{
    // The fixed seed lets a failing step be reached again in the same build.
    std::mt19937 random(7);
    const auto randomize = [&](IFontFormatting& formatting) {
        switch (random() % 4) {
            case 0: return formatting.SetBold(random() % 2 == 0, static_cast<TFontMatchingMode>(random() % 4));
            case 1: return formatting.SetItalic(random() % 2 == 0);
            case 2: return formatting.SetFontSize(200 + 10 * (random() % 3), FMM_ALL);
            default: return formatting.SetFont(random() % 2 == 0 ? L"Arial" : L"Courier", FFAM_SERIF, CDM_DEFAULT, FMM_ALL);
        }
    };
    const IParagraphStyle* const style = storage->CreateParagraphStyle();
    // Half of the choices are 0, which leaves the fields to be worked out from the differences.
    const unsigned fieldChoices[] = { 0, 0, 0, FF_BOLD, FF_ITALIC | FF_FONT, FF_ALL };
    int found = 0;
    for (int i = 0; i < 3000; i++) {
        const std::vector<const IFontStyle*> all = FontStylesOf(*storage, style);
        // The base font can be drawn too. Changing it changes the look of the styles that follow
        // it, so the search must notice edits made to another style than the one it finds.
        IFontStyle* const edited = storage->GetFontStyleRW(all[random() % all.size()]);
        // About half of the steps edit something: 1/3 change the formatting, 2/15 the mask and
        // 8/135 copy another style.
        if (random() % 3 == 0) {
            randomize(*edited->Formatting());
        } else if (random() % 5 == 0) {
            edited->SetOverriddenFields(fieldChoices[random() % std::size(fieldChoices)]);
        } else if (random() % 9 == 0) {
            edited->CopyFrom(all[random() % all.size()]);
        }
        // Starting from the look of an existing style with one random change keeps matches
        // frequent; wholly random values would seldom hit.
        CFontFormatting formatting(all[random() % all.size()]->Formatting());
        randomize(formatting);
        const unsigned fields = fieldChoices[random() % std::size(fieldChoices)];
        const IFontStyle* const expected = searchLinearly(*storage, style, formatting, fields);
        ASSERT_EQ(storage->GetFontStyleByFormatting(style, &formatting, fields), expected) << "step " << i;
        found += expected != nullptr ? 1 : 0;
        // What wasn't found is added, so the number of styles grows and later searches have more
        // to choose from.
        if (expected == nullptr) {
            storage->AddFontStyleByFormatting(style, &formatting, fields);
        }
        storage->Check();
    }
    // Without these lower limits the test could pass while finding next to nothing or working on a
    // handful of styles.
    EXPECT_GT(found, 500);
    EXPECT_GT(FontStylesOf(*storage, style).size(), 100u);
}

TEST_F(GlobalStyleStorage, KeepsLists)
{
    const CPtr<CGlobalStyleStorage> other(new CGlobalStyleStorage);
    IListInstance* const source = other->CreateListInstance();
    // A list without a template is copied as it is.
    EXPECT_EQ(storage->AddListInstance(source)->GetListTemplate(), nullptr);
    // Unlike a paragraph style, a list whose identifier is already present is refused and not
    // returned.
    EXPECT_INTERNAL_ERROR_IN(storage->AddListInstance(source), unitName);
    EXPECT_TRUE(storage->DeleteListInstance(storage->GetListInstanceById(source->GetId())));
    // The list is gone by now, and source belongs to the other storage.
    EXPECT_FALSE(storage->DeleteListInstance(source));

    source->SetListTemplate(other->CreateListTemplate());
    // The template comes along with the list: the storage makes its own copy under the same
    // identifier and points the new list to it.
    const IListInstance* const instance = storage->AddListInstance(source);
    const IListTemplate* const listTemplate = storage->GetListTemplateById(source->GetListTemplate()->GetId());
    EXPECT_EQ(instance->GetListTemplate(), listTemplate);
    EXPECT_NE(listTemplate, source->GetListTemplate());
    EXPECT_EQ(storage->GetListInstanceRW(source), instance);
    EXPECT_EQ(storage->GetListTemplateRW(source->GetListTemplate()), listTemplate);
    // Deleting goes by the object and not by its identifier. The storage has a template of this
    // identifier, but the one passed in is the other storage's.
    EXPECT_FALSE(storage->DeleteListTemplate(source->GetListTemplate()));

    // A document is opened again although its list has lost the template.
    EXPECT_TRUE(storage->DeleteListTemplate(listTemplate));
    Testing::LoadBytes(Testing::StoredBytes(*storage), *storage);
    EXPECT_EQ(storage->GetListInstanceRW(source)->GetListTemplate(), nullptr);
}

TEST_F(GlobalStyleStorage, ComesBackFromItsArchive)
{
    fill(*storage);
    const Testing::CBytes bytes = Testing::StoredBytes(*storage);
    const CPtr<CGlobalStyleStorage> loaded(new CGlobalStyleStorage);
    // The target has content of its own with other identifiers, so equal bytes show that a load
    // replaces what was there and adds nothing to it.
    fill(*loaded);
    Testing::LoadBytes(bytes, *loaded);
    loaded->Check();
    EXPECT_EQ(Testing::StoredBytes(*loaded), bytes);
    EXPECT_EQ(loaded->GetMainParagraphStyleByRole(roleOfHeadings, 1)->GetName(), L"Heading");

    Testing::ExpectSurvivesDamage(bytes, [](Brv::CArchive& archive) {
        // A new storage for each damaged archive keeps what one load left behind out of the next.
        const CPtr<CGlobalStyleStorage> damaged(new CGlobalStyleStorage);
        Testing::LoadChecked(archive, *damaged);
    });
}

TEST_F(GlobalStyleStorage, ReadsOlderVersions)
{
    fill(*storage);
    // Writes a record in the layout of the given version, with roles as the number of maps for
    // main styles, and loads it into a new storage. Each part below is written just for the
    // versions that have it, so the order of the writes is the layout itself.
    const auto load = [&](int version, int roles) {
        const CPtr<CGlobalStyleStorage> loaded(new CGlobalStyleStorage);
        Testing::LoadBytes(Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.WriteSmallValue(version);
            // Versions 4 and 5 alone have a property set here, which must be read past to reach
            // the styles.
            if (version == 4 || version == 5) {
                CPropertySetImpl properties;
                properties.SetProperty(L"Old", new CFontFormatting);
                archive << properties;
            }
            const int count = storage->GetParagraphStyleCount();
            archive << count;
            for (int i = 0; i < count; i++) {
                const IParagraphStyle* const style = storage->GetParagraphStyle(i);
                archive << *style << static_cast<int>(FontStylesOf(*storage, style).size());
                for (const IFontStyle* const fontStyle : FontStylesOf(*storage, style)) {
                    archive << *fontStyle;
                }
            }
            for (int role = 0; role < roles; role++) {
                Brv::CMap<int, CParagraphStyleId> main;
                // The role number also serves as the level, so each map has another key. If the
                // maps were read one place off, the lookup by role and level below would miss.
                main.Set(role, storage->GetIdForFakeStyle());
                archive << main;
            }
            if (version >= 1) {
                // One list template, then a count of zero.
                archive << 1;
                CPtr<CListTemplate>(new CListTemplate)->Serialize(archive);
                archive << 0;
            }
            if (version >= 5) {
                archive << CStylesPlacementInfo();
            }
        }), *loaded);
        loaded->Check();
        // The style that a new storage has, and the two from fill.
        EXPECT_EQ(loaded->GetParagraphStyleCount(), 3);
        for (int role = 0; role < PR_COUNT; role++) {
            // Roles beyond those in the record must have no main style; with version 2, for
            // instance, roles 0 to 11 have one and 12 and 13 don't.
            EXPECT_EQ(loaded->GetMainParagraphStyleByRole(static_cast<TParagraphRole>(role), role) != nullptr, role < roles)
                << "version " << version << ", role " << role;
        }
    };
    // Versions 0 and 1 have no maps of main styles at all, version 2 has 12, versions 3 to 6 have
    // 13 and version 7 has 14.
    load(0, 0);
    load(1, 0);
    load(2, 12);
    load(3, 13);
    load(4, 13);
    load(5, 13);
    load(6, 13);
    load(7, 14);
    EXPECT_CHECK(load(8, 14), Brv::ERR_BAD_ARCHIVE_VERSION);
}

TEST_F(GlobalStyleStorage, RefusesBadArguments)
{
    const CPtr<CGlobalStyleStorage> other(new CGlobalStyleStorage);
    const IParagraphStyle* const foreign = other->CreateParagraphStyle();
    const CFontFormatting formatting;
    Brv::CArray<const IFontStyle*> found;
    // A style unknown to this storage must be refused just as null is, since both would otherwise
    // lead to a lookup without a result.
    for (const IParagraphStyle* const style : { static_cast<const IParagraphStyle*>(nullptr), foreign }) {
        EXPECT_INTERNAL_ERROR_IN(storage->GetParagraphStyleRW(style), unitName);
        EXPECT_INTERNAL_ERROR_IN(storage->AddFontStyleByFormatting(style, &formatting, 0), unitName);
        EXPECT_INTERNAL_ERROR_IN(storage->GetAllFontStylesByParagraphStyle(style, found), unitName);
        EXPECT_INTERNAL_ERROR_IN(storage->RegisterStyleRole(const_cast<IParagraphStyle*>(style)), unitName);
    }
    EXPECT_INTERNAL_ERROR_IN(storage->AddFontStyleByFormatting(storage->GetParagraphStyle(0), nullptr, 0), unitName);
    EXPECT_INTERNAL_ERROR_IN(storage->AddParagraphStyle(nullptr), unitName);
    EXPECT_INTERNAL_ERROR_IN(storage->GetFontStyleRW(nullptr), unitName);
    EXPECT_INTERNAL_ERROR_IN(storage->UnregisterStyleRole(nullptr), unitName);
    EXPECT_INTERNAL_ERROR_IN(storage->AddListInstance(nullptr), unitName);
    // The storage has one style, so 1 is the first index past the end.
    EXPECT_INTERNAL_ERROR_IN(storage->GetParagraphStyle(1), unitName);
    EXPECT_INTERNAL_ERROR_IN(storage->GetParagraphStyle(-1), unitName);
    // Null is an allowed argument here and gives null back, in contrast to the lookup of font
    // styles above.
    EXPECT_EQ(storage->GetListInstanceRW(nullptr), nullptr);

    // A style that can't be copied leaves nothing behind, and the storage goes on reporting.
    const CPtr<CParagraphStyle> incomplete(new CParagraphStyle(other, CParagraphStyleId(foreign->GetId())));
    EXPECT_INTERNAL_ERROR_IN(storage->AddParagraphStyle(incomplete), L"Text/StyleRegister");
    storage->CreateParagraphStyle();
    // The single report belongs to the style created last, so the failed copy was not announced.
    EXPECT_EQ(sink.Take(), "add; ");
}

TEST(GlobalStyleStorageMemory, StaysSoundWhenItEnds)
{
    const CPtr<CGlobalStyleStorage> source(new CGlobalStyleStorage);
    fill(*source);
    const IParagraphStyle* const heading = source->GetMainParagraphStyleByRole(roleOfHeadings, 1);
    CFontFormatting formatting(heading->BaseFont()->Formatting());
    // Differs from the heading's base font, so the attempt has to create a font style and doesn't
    // get the base font back.
    formatting.SetItalic(true);
    Testing::ExpectSurvivesFailingMemory([&](const Testing::TAttempt& attempt) {
        // Made before the attempt and checked after it, so the storage must be consistent wherever
        // the attempt stopped, including between the steps for styles and lists.
        const CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
        attempt([&] {
            const IParagraphStyle* const style = storage->AddParagraphStyle(heading);
            storage->AddFontStyleByFormatting(style, &formatting, 0);
            storage->CreateListInstance()->SetListTemplate(storage->CreateListTemplate());
        });
        storage->Check();
    });
}

TEST_F(GlobalStyleStorage, TellsTheBaseFontFromItsFormerCopies)
{
    // They came into older documents whenever a page was saved again.
    const IParagraphStyle* const style = storage->GetParagraphStyle(0);
    const IFontStyle* const baseFont = style->BaseFont();
    const Testing::CBytes bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
        archive.WriteSmallValue(0);
        // One paragraph style with three font styles, all of them its base font under the same
        // identifier. Version 0 has nothing after the styles, so the record ends here.
        archive << 1 << *style << 3 << *baseFont << *baseFont << *baseFont;
    });
    Testing::LoadBytes(bytes, *storage);
    IParagraphStyle* const loaded = storage->GetParagraphStyleRW(storage->GetParagraphStyle(0));
    // The identifier must lead to the base font of the loaded style and not to one of the copies,
    // which are dropped.
    EXPECT_EQ(storage->GetFontStyleRW(loaded->BaseFont()), loaded->BaseFont());
    EXPECT_EQ(FontStylesOf(*storage, loaded).size(), 1u);
}

TEST_F(GlobalStyleStorage, StyleThatItLetGoTakesNoRole)
{
    // The reference keeps the object alive while the load replaces it in the storage by another
    // one with the same identifier.
    const CPtr<IParagraphStyle> old(storage->CreateParagraphStyle());
    Testing::LoadBytes(Testing::StoredBytes(*storage), *storage);
    const IParagraphStyle* const style = storage->GetParagraphStyleById(old->GetId());
    EXPECT_NE(style, old.Ptr());
    // If the old object could still take a role, it would be filed beside its successor, and the
    // storage would list a style that it no longer owns.
    EXPECT_INTERNAL_ERROR_IN(old->SetParagraphRole(PR_DEFAULT, -1), L"Text/ParagraphStyle");
    EXPECT_EQ(stylesOf(PR_DEFAULT, -1), (std::vector{ style }));
}

// Older documents have font styles of one identifier under several paragraph styles. When one of these comes
// again without it, those of the others are still found.
TEST_F(GlobalStyleStorage, KeepsAFontStyleWhoseIdentifierAnotherLoses)
{
    const IParagraphStyle* const styles[] = { storage->CreateParagraphStyle(), storage->CreateParagraphStyle() };
    CFontFormatting italic(styles[0]->BaseFont()->Formatting());
    italic.SetItalic(true);
    const CPtr<const IFontStyle> shared = storage->AddFontStyleByFormatting(styles[0], &italic, 0);
    // Each of the two loses the shared font style once, so the result can't depend on which of
    // them was read first.
    for (const IParagraphStyle* const losing : styles) {
        const IParagraphStyle* const keeping = losing == styles[0] ? styles[1] : styles[0];
        const Testing::CBytes bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.WriteSmallValue(0);
            // Three records for two paragraph styles: both with the base font and the shared
            // style, then the losing one again with its base font alone, which replaces its
            // earlier record.
            archive << 3;
            for (const IParagraphStyle* const style : styles) {
                archive << *style << 2 << *style->BaseFont() << *shared;
            }
            archive << *losing << 1 << *losing->BaseFont();
        });
        const CPtr<CGlobalStyleStorage> loaded(new CGlobalStyleStorage);
        Testing::LoadBytes(bytes, *loaded);
        loaded->Check();
        const IFontStyle* const found = loaded->GetFontStyleById(shared->GetId());
        ASSERT_NE(found, nullptr);
        // Finding some style isn't enough: it must be the one under the paragraph style that still
        // has it, not a leftover of the replaced record.
        EXPECT_EQ(found->ParagraphStyle()->GetId(), keeping->GetId());
    }
}
