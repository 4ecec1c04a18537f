/*
 * Checks a record of which paragraph and font styles stand on which pages, asked from both sides:
 * the pages of a style and the styles of a page. The helpers turn identifier strings into sets,
 * store them under a page number and read the answers back as vectors that gtest can compare.
 * Further tests drop pages, compare stored bytes and load a stored record over an existing one.
 * The last test feeds raw bytes to CSmallSet on its own, to show which sequences it accepts.
 */
#include "Text/Formatting/StylesPlacementInfo.h"

#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Support/Styles.h"

#include <gtest/gtest.h>

#include <vector>

using Testing::MakeId;

namespace {

// The same two texts serve as paragraph and as font style identifiers, so a test also notices when
// the two kinds get mixed up.
const wchar_t* const textA = L"{0000000A-0000-0000-0000-000000000000}";
const wchar_t* const textB = L"{0000000B-0000-0000-0000-000000000000}";

// Styles that have nothing but an identifier.
class CParagraphStyleWithId : public IParagraphStyle {
public:
    explicit CParagraphStyleWithId(const wchar_t* text) : id(MakeId<CParagraphStyleId>(text)) {}

    const CParagraphStyleId& GetId() const override { return id; }
    void CopyFrom(const IParagraphStyle*) override {}
    IParagraphParams* Params() override { return nullptr; }
    IFontStyle* BaseFont() override { return nullptr; }
    IListStyleParams* ListStyleParams() override { return nullptr; }
    TParagraphRole GetParagraphRole() const override { return PR_DEFAULT; }
    int GetRoleLevel() const override { return -1; }
    void SetParagraphRole(TParagraphRole, int) override {}
    Brv::CUnicodeString GetName() const override { return L""; }
    void SetName(Brv::CUnicodeString) override {}

private:
    CParagraphStyleId id;
};

class CFontStyleWithId : public IFontStyle {
public:
    explicit CFontStyleWithId(const wchar_t* text) : id(MakeId<CFontStyleId>(text)) {}

    CFontStyleId GetId() const override { return id; }
    const IParagraphStyle* ParagraphStyle() const override { return nullptr; }
    bool IsBaseFont() const override { return false; }
    void CopyFrom(const IFontStyle*) override {}
    IFontFormatting* Formatting() override { return nullptr; }
    unsigned GetOverriddenFields() const override { return 0; }
    void SetOverriddenFields(unsigned) override {}

private:
    CFontStyleId id;
};

template<class TId>
Brv::CHashTable<TId> setOf(std::initializer_list<const wchar_t*> texts)
{
    Brv::CHashTable<TId> styles;
    for (const wchar_t* const text : texts) {
        styles.Set(MakeId<TId>(text));
    }
    return styles;
}

Brv::CArray<unsigned> arrayOf(std::initializer_list<unsigned> values)
{
    Brv::CArray<unsigned> array;
    for (const unsigned value : values) {
        array.Add(value);
    }
    return array;
}

using TPages = std::vector<unsigned>;

TPages paragraphPages(const CStylesPlacementInfo& info, const wchar_t* style)
{
    // The 77 is stale content. No expected result has it, so a getter that appended to the array
    // instead of replacing it would fail each comparison.
    Brv::CArray<unsigned> pages = arrayOf({ 77 });
    const CParagraphStyleWithId withId(style);
    info.GetParagraphStylePlacement(&withId, pages);
    return TPages(pages.begin(), pages.end());
}

TPages fontPages(const CStylesPlacementInfo& info, const wchar_t* style)
{
    // Starts with a stale 77 for the same reason as in paragraphPages.
    Brv::CArray<unsigned> pages = arrayOf({ 77 });
    const CFontStyleWithId withId(style);
    info.GetFontStylePlacement(&withId, pages);
    return TPages(pages.begin(), pages.end());
}

// Sets both kinds of styles of a page in one call. An empty list means that the page has no styles
// of that kind, which also removes those it had before.
void set(CStylesPlacementInfo& info, unsigned page, std::initializer_list<const wchar_t*> paragraphStyles,
    std::initializer_list<const wchar_t*> fontStyles)
{
    info.SetPageStyles(page, setOf<CParagraphStyleId>(paragraphStyles), setOf<CFontStyleId>(fontStyles));
}

} // namespace

TEST(StylesPlacementInfo, TellsThePagesOfAStyle)
{
    // The pages are recorded as 3, 0xFFFFFFFF, 1 but expected in ascending unsigned order. The
    // largest unsigned value is a page like the others, not a marker.
    CStylesPlacementInfo info;
    set(info, 3, { textA }, { textB });
    set(info, 0xFFFFFFFF, { textA }, {});
    set(info, 1, { textA, textB }, { textA, textB });
    EXPECT_EQ(paragraphPages(info, textA), (TPages{ 1, 3, 0xFFFFFFFF }));
    EXPECT_EQ(paragraphPages(info, textB), (TPages{ 1 }));
    EXPECT_EQ(fontPages(info, textA), (TPages{ 1 }));
    EXPECT_EQ(fontPages(info, textB), (TPages{ 1, 3 }));

    // A page replaces what it recorded before.
    set(info, 1, { textB }, {});
    EXPECT_EQ(paragraphPages(info, textA), (TPages{ 3, 0xFFFFFFFF }));
    EXPECT_EQ(fontPages(info, textA), (TPages{}));

    info.Clean();
    EXPECT_EQ(paragraphPages(info, textB), (TPages{}));
    // A missing style is an internal error for both getters, not an empty answer.
    Brv::CArray<unsigned> pages;
    EXPECT_INTERNAL_ERROR_IN(info.GetParagraphStylePlacement(nullptr, pages), L"Text/StylesPlacementInfo");
    EXPECT_INTERNAL_ERROR_IN(info.GetFontStylePlacement(nullptr, pages), L"Text/StylesPlacementInfo");
}

TEST(StylesPlacementInfo, TellsTheStylesOfAPage)
{
    CStylesPlacementInfo info;
    set(info, 5, { textA, textB }, { textB });
    set(info, 6, { textA }, {});
    // Both sets start with textA. Page 5 has just textB as a font style, so a size of 1 with textB
    // in it proves that the old content was replaced and not merged.
    auto paragraphStyles = setOf<CParagraphStyleId>({ textA });
    auto fontStyles = setOf<CFontStyleId>({ textA });
    info.GetPageStyles(5, paragraphStyles, fontStyles);
    EXPECT_EQ(paragraphStyles.Size(), 2);
    EXPECT_EQ(fontStyles.Size(), 1);
    EXPECT_NE(fontStyles.GetPosition(MakeId<CFontStyleId>(textB)), Brv::NotFound);
    // Nothing was recorded for page 7, and the sets still filled from page 5 have to come back
    // empty.
    info.GetPageStyles(7, paragraphStyles, fontStyles);
    EXPECT_TRUE(paragraphStyles.IsEmpty() && fontStyles.IsEmpty());
}

TEST(StylesPlacementInfo, KeepsOnlyTheGivenPages)
{
    CStylesPlacementInfo info;
    set(info, 1, { textA }, { textA });
    set(info, 2, { textA, textB }, { textA });
    set(info, 3, { textA }, {});
    // The pages to keep may be unsorted and repeated. Page 2 is not among them, and as textB stood
    // nowhere else, it ends up with no pages.
    info.AdjustPlacementInfo(arrayOf({ 3, 1, 3 }));
    EXPECT_EQ(paragraphPages(info, textA), (TPages{ 1, 3 }));
    EXPECT_EQ(paragraphPages(info, textB), (TPages{}));
    EXPECT_EQ(fontPages(info, textA), (TPages{ 1 }));

    // The entry that was left without pages goes with the next page.
    set(info, 1, { textA }, { textA });
    // Built directly from the two pages that remain. If an entry for textB were still kept without
    // pages, the stored bytes would differ.
    CStylesPlacementInfo expected;
    set(expected, 1, { textA }, { textA });
    set(expected, 3, { textA }, {});
    EXPECT_EQ(Testing::StoredBytes(info), Testing::StoredBytes(expected));
}

TEST(StylesPlacementInfo, KeepsItsArchiveForm)
{
    CStylesPlacementInfo info;
    set(info, 3, { textA, textB }, { textB });
    set(info, 1, { textA }, {});
    const Testing::CBytes bytes = Testing::ExpectArchiveForm("StylesPlacementInfo", info, [] { return CStylesPlacementInfo(); });

    // Page 9 is there before loading and must be gone afterwards, otherwise the bytes stored again
    // would not match.
    CStylesPlacementInfo loaded;
    set(loaded, 9, { textA }, { textA });
    Testing::LoadBytes(bytes, loaded);
    EXPECT_EQ(Testing::StoredBytes(loaded), bytes);
    EXPECT_CHECK(Testing::LoadBytes({ 1 }, loaded), Brv::ERR_BAD_ARCHIVE_VERSION);
}

TEST(SmallSet, StoresAscendingValuesOnly)
{
    // The bytes are a little-endian count followed by the values, four bytes each. The first
    // record holds 4, 2 and the second 4, 4, so values have to rise strictly: a repeated one is
    // refused just like a descending one.
    CSmallSet<unsigned> values;
    EXPECT_INTERNAL_ERROR_IN(Testing::LoadBytes(Testing::Hex("02 00 00 00 04 00 00 00 02 00 00 00"), values), L"Text/SmallSet");
    EXPECT_INTERNAL_ERROR_IN(Testing::LoadBytes(Testing::Hex("02 00 00 00 04 00 00 00 04 00 00 00"), values), L"Text/SmallSet");
    // A count with all bits set can't be met by the data, and is reported as a bad archive instead
    // of an internal error.
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("FF FF FF FF"), values), Brv::ERR_BAD_ARCHIVE);
    const Testing::CBytes sound = Testing::Hex("02 00 00 00 02 00 00 00 04 00 00 00");
    Testing::LoadBytes(sound, values);
    EXPECT_TRUE(values.Has(2) && values.Has(4) && !values.Has(3));
    // A set that can't be loaded leaves the old one, which can still be stored.
    EXPECT_INTERNAL_ERROR_IN(Testing::LoadBytes(Testing::Hex("02 00 00 00 04 00 00 00 02 00 00 00"), values), L"Text/SmallSet");
    EXPECT_EQ(Testing::StoredBytes(values), sound);
}
