/*
 * Checks CCharParamsArray, which keeps character parameters and font styles for a row of text
 * positions, through edits, grouping, moves between style storages, archives, refused calls and
 * failing memory. Tests build parameters with makeParams or makeItalic, pass them to an array, and
 * read positions back through paramsAt, styleAt or contents. The fixture owns one global storage
 * that its array shares, and its destructor checks both, so damage is found even when a test's own
 * expectations hold. The random test applies each edit to a plain vector of positions as well and
 * compares the two.
 */
#include "Text/Model/CharParamsArray.h"

#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/FailingMemory.h"
#include "Support/Golden.h"
#include "Text/Formatting/GlobalStyleStorage.h"
#include "Text/Formatting/LocalStyleStorage.h"
#include "Text/Model/CharParams.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <random>
#include <string>
#include <vector>

using Brv::CPtr;
using Brv::CUnicodeString;

namespace {

// Internal errors are expected to name this unit. The numbers passed with it pin the very check
// that must refuse, so they have to follow when checks in that unit move.
constexpr const wchar_t* unitName = L"Text/CharParamsArray";

CPtr<CCharParams> makeParams(const IFontStyle* style, unsigned attributes = 0, unsigned short language = UndefinedLanguage,
    const wchar_t* languageName = L"")
{
    const CPtr<CCharParams> params(new CCharParams);
    // The style goes in before any formatting is changed, because SetFontStyle replaces the
    // formatting of the parameters with that of the style.
    params->SetFontStyle(style);
    params->ChangeAttributes(0, attributes);
    params->SetLanguage(language);
    params->SetLanguageName(languageName);
    return params;
}

CPtr<CCharParams> makeItalic(const IFontStyle* style)
{
    const CPtr<CCharParams> params = makeParams(style);
    // Changes only the formatting inside the parameters, not the style they point to. The two now
    // disagree, so an array given these parameters needs another font style than the one passed
    // here.
    params->FontFormatting()->SetItalic(true);
    return params;
}

CPtr<CCharParams> paramsAt(const CCharParamsArray& array, int pos)
{
    // A new object for each call, so parameters read earlier keep their values when the array is
    // edited afterwards.
    const CPtr<CCharParams> params(new CCharParams);
    array.Get(pos, params);
    return params;
}

const IFontStyle* styleAt(const CCharParamsArray& array, int pos)
{
    // The temporary parameters are gone on return and the result owns nothing. It is usable only
    // as long as something else, normally the storage under the array, keeps the style.
    return paramsAt(array, pos)->GetFontStyle();
}

// What a user sees of each position.
std::vector<std::string> contents(const CCharParamsArray& array)
{
    std::vector<std::string> positions;
    for (int i = 0; i < array.Size(); i++) {
        const CPtr<CCharParams> params = paramsAt(array, i);
        // Holds attributes, language, length of the language name, then the flags. "0 255 0" is a
        // position with nothing set, 255 being the undefined language; "1 9 1 styled" has
        // attribute 1, language 9, a name of one character and a font style. Different styles can
        // give the same text, so tests that care which style is used look at styleAt too.
        positions.push_back(std::to_string(params->GetAllAttributes()) + " " + std::to_string(params->GetLanguage()) + " "
            + std::to_string(params->GetLanguageName().Length()) + (params->GetFontStyle() != nullptr ? " styled" : "")
            + (params->FontFormatting()->IsItalic() ? " italic" : ""));
    }
    return positions;
}

// Two paragraph styles with a base font each, and an array over their storage.
class CharParamsArray : public testing::Test {
protected:
    // Declared first because body, heading and array are initialised from it, and members are
    // initialised in order of declaration. The reverse order of destruction lets the array go
    // before its storage.
    const CPtr<CGlobalStyleStorage> storage{ new CGlobalStyleStorage };
    IParagraphStyle* const body = storage->CreateParagraphStyle();
    IParagraphStyle* const heading = storage->CreateParagraphStyle();
    CCharParamsArray array{ storage };

    // Bold in the base font of heading alone lets a test see whether characters carry the
    // formatting of heading or of body.
    CharParamsArray() { heading->BaseFont()->Formatting()->SetBold(true, FMM_ALL); }
    ~CharParamsArray() override
    {
        array.Check();
        storage->Check();
    }
};

} // namespace

TEST_F(CharParamsArray, CharactersWithoutStyleTakeNoFormatting)
{
    array.Insert(0, makeItalic(nullptr), 3);
    array.Set(0, 2, makeItalic(nullptr), 0, FF_ALL);
    // Italic was offered twice, by the insertion and by FF_ALL, and dropped both times: formatting
    // lives in a font style, and these positions have none.
    EXPECT_EQ(contents(array), std::vector<std::string>(3, "0 255 0"));
    // Here the parameters do have a style, but the fields do not select it, so the position would
    // stay without one while being given italic. That mix is refused, not ignored as above.
    EXPECT_INTERNAL_ERROR(array.Set(0, 1, makeItalic(body->BaseFont()), 0, FF_ITALIC), unitName, 358);
}

TEST_F(CharParamsArray, FormattingGivesEachRunAStyleOfItsOwnParagraphStyle)
{
    array.Insert(0, makeParams(body->BaseFont()), 3);
    array.Insert(3, makeParams(heading->BaseFont()), 3);
    array.Insert(6, makeItalic(heading->BaseFont()), 1);
    const IFontStyle* const italicHeading = styleAt(array, 6);
    // Covers positions 2 to 6, across all three runs. The parameters name body, but CPF_FontStyle
    // is not among the fields, so each position keeps its own paragraph style and takes only
    // italic: 2 becomes italic body, 3 to 6 italic heading.
    array.Set(2, 5, makeItalic(body->BaseFont()), 0, FF_ITALIC);

    EXPECT_EQ(styleAt(array, 1), body->BaseFont());
    EXPECT_EQ(styleAt(array, 2)->ParagraphStyle(), body);
    EXPECT_EQ(styleAt(array, 2)->GetOverriddenFields(), FF_ITALIC);
    for (int i = 3; i < 7; i++) {
        // Comparing pointers shows that 3 to 5 share the style that position 6 already had,
        // instead of getting a second one with equal formatting.
        EXPECT_EQ(styleAt(array, i), italicHeading);
    }
    // Bold comes from the base font of heading and stays, although the parameters given to Set
    // were not bold: only FF_ITALIC was copied.
    EXPECT_TRUE(paramsAt(array, 3)->FontFormatting()->IsBold(FMM_ALL));
}

TEST_F(CharParamsArray, AdoptsStylesOfOtherStorages)
{
    const CPtr<CGlobalStyleStorage> other(new CGlobalStyleStorage);
    const IParagraphStyle* const strange = other->CreateParagraphStyle();
    // The style belongs to a storage the array does not use. The paragraph style must turn up in
    // the array's own storage under the same identifier, and the position must point there, not
    // into the other storage.
    array.Insert(0, makeParams(strange->BaseFont()), 1);
    const IParagraphStyle* const adopted = storage->GetParagraphStyleById(strange->GetId());
    ASSERT_NE(adopted, nullptr);
    EXPECT_EQ(styleAt(array, 0), adopted->BaseFont());

    // A copy of the storage has the same identifiers.
    array.Insert(1, makeItalic(body->BaseFont()), 1);
    const IFontStyle* const italic = styleAt(array, 1);
    Testing::LoadBytes(Testing::StoredBytes(*storage), *other);
    // The counterpart of italic inside the copied storage, writable so that it can be made to
    // differ later.
    IFontStyle* const copy = other->GetFontStyleRW(italic);
    CCharParamsArray source(other);
    // Both positions share the one copied style, so changing it below also changes what position 1
    // of source offers.
    source.Insert(0, makeParams(copy), 2);
    array.Insert(2, source, 0, 1);
    // Identifier and formatting both match, so the style already present is used and no duplicate
    // is made.
    EXPECT_EQ(styleAt(array, 2), italic);
    // Under the same identifier, but no longer the same.
    copy->Formatting()->SetColor(5);
    array.Insert(3, source, 1, 1);
    // A matching identifier is not enough: the formatting has to be compared too. Reusing italic
    // here would lose the colour, so the array needs another style under the same paragraph style.
    EXPECT_NE(styleAt(array, 3), italic);
    EXPECT_EQ(styleAt(array, 3)->ParagraphStyle(), body);
    EXPECT_EQ(paramsAt(array, 3)->FontFormatting()->GetColor(), 5u);
}

// An undo event may be older than the save of its page.
TEST_F(CharParamsArray, CopiesOutliveTheSaveOfTheirPage)
{
    const CPtr<CLocalStyleStorage> page(new CLocalStyleStorage(storage));
    CCharParamsArray text(page);
    text.Insert(0, makeItalic(body->BaseFont()), 2);
    CCharParamsArray saved(page);
    saved.Insert(0, text, 0, 2);
    // Read before the save, like the copy in saved, so both refer to styles as the page had them
    // then.
    const CPtr<CCharParams> params = paramsAt(text, 0);
    page->SaveLocalStylesChangesToGlobalStorage(storage);

    // Puts the base font on both positions first; otherwise the Replace below would change nothing
    // and prove nothing.
    text.Set(0, 2, makeParams(body->BaseFont()), CPF_FontStyle, 0);
    text.Insert(2, params, 1);
    text.Replace(0, saved);
    EXPECT_EQ(contents(text), std::vector<std::string>(3, "0 255 0 styled italic"));
    // A single group over all three positions means one font style number for the inserted
    // parameters and the replaced run alike, not merely formatting that looks the same.
    EXPECT_EQ(text.NextGroup(0, CPF_FontStyle, 0), 3);
    // After the save the old styles have to be found in the global storage. Making them on the
    // page again would leave it with local styles.
    EXPECT_TRUE(page->IsEmpty());
}

// Remembered formatting outlives the page that it was taken from, saved or not, and even the document.
TEST_F(CharParamsArray, TakesFormattingWhoseStorageIsGone)
{
    // The first element spells out std::pair because the type of the list is deduced from it; the
    // bare braces after it cannot supply one. The cases are an unsaved page with another document,
    // an unsaved page with the same document, and a saved page.
    for (const auto& [isSaved, isSameDocument] : { std::pair(false, false), { false, true }, { true, true } }) {
        // Lives outside the block below, so it outlasts both the page and the array that filled
        // it.
        CCharParams taken;
        {
            const CPtr<CLocalStyleStorage> page(new CLocalStyleStorage(storage));
            CCharParamsArray source(page);
            source.Insert(0, makeItalic(body->BaseFont()), 1);
            source.Get(0, &taken);
            if (isSaved) {
                page->SaveLocalStylesChangesToGlobalStorage(storage);
            }
        }
        const CPtr<CGlobalStyleStorage> document(isSameDocument ? storage : CPtr(new CGlobalStyleStorage));
        CCharParamsArray target(CPtr(new CLocalStyleStorage(document)));
        target.Insert(0, &taken, 1);
        EXPECT_TRUE(paramsAt(target, 0)->FontFormatting()->IsItalic());
        // The same document still has body, so its identifier is kept. Another document has no
        // such paragraph style, and the text goes under the one that GetIdForFakeStyle names;
        // italic survives either way.
        EXPECT_EQ(styleAt(target, 0)->ParagraphStyle()->GetId(), isSameDocument ? body->GetId() : document->GetIdForFakeStyle());
        // Set with CPF_FontStyle has to cope with the vanished storage just as Insert did.
        target.Set(0, 1, &taken, CPF_FontStyle, 0);
        EXPECT_TRUE(paramsAt(target, 0)->FontFormatting()->IsItalic());
        target.Check();
    }
}

TEST_F(CharParamsArray, GroupsEndWhereSelectedParametersChange)
{
    array.Insert(0, makeParams(body->BaseFont(), 1, 2), 2);
    array.Insert(2, makeItalic(body->BaseFont()), 2);
    // Changes attributes and language but not the italic style. The runs are then 0-1 with
    // attributes 1, language 2 and the base font; 2-3 with 3, 2 and italic; 4-5 with 3, 4, name
    // "x" and the base font; 6-7 the same without a style.
    array.Set(2, 2, makeParams(nullptr, 3, 2), CPF_Attributes | CPF_Language, 0);
    array.Insert(4, makeParams(body->BaseFont(), 3, 4, L"x"), 2);
    array.Insert(6, makeParams(nullptr, 3, 4, L"x"), 2);
    // End is the first position that differs from Pos in a selected parameter, or the size, 8.
    // From 0, attribute bit 1 is set everywhere and gives 8, while bit 2 begins at position 2 and
    // gives 2. FF_BOLD gives 6, since a position without a style differs from a styled one under
    // any font field, even if neither is bold. With nothing selected the rest is one group.
    const struct {
        int Pos;
        unsigned Fields;
        unsigned FontFields;
        int End;
    } cases[] = {
        { 0, 0, 0, 8 }, { 5, 0, 0, 8 }, { 0, 1, 0, 8 }, { 0, 2, 0, 2 }, { 3, CPF_Attributes, 0, 8 },
        { 0, CPF_FontStyle, 0, 2 }, { 2, CPF_FontStyle, 0, 4 }, { 4, CPF_FontStyle, 0, 6 }, { 7, CPF_FontStyle, 0, 8 },
        { 0, CPF_Language, 0, 4 }, { 1, CPF_LanguageName, 0, 4 }, { 4, CPF_LanguageName, 0, 6 }, { 0, CPF_Language | 2, 0, 2 },
        { 0, 0, FF_ITALIC, 2 }, { 0, 0, FF_BOLD, 6 }, { 2, 0, FF_ALL, 4 }, { 6, 0, FF_ALL, 8 }
    };
    for (const auto& [pos, fields, fontFields, end] : cases) {
        EXPECT_EQ(array.NextGroup(pos, fields, fontFields), end) << pos << " " << fields << " " << fontFields;
    }
}

TEST_F(CharParamsArray, CharactersFollowTheParagraphStyle)
{
    array.Insert(0, makeParams(body->BaseFont()), 1);
    array.Insert(1, makeItalic(body->BaseFont()), 1);
    array.Insert(2, makeParams(heading->BaseFont()), 1);
    const std::vector<std::string> before = contents(array);
    array.ChangeParagraphStyle(body, heading);
    // Changing the paragraph style must not be visible: the characters move under heading but keep
    // their looks.
    EXPECT_EQ(contents(array), before);
    for (int i = 0; i < 3; i++) {
        EXPECT_EQ(styleAt(array, i)->ParagraphStyle(), heading);
        // Positions 0 and 1 came from body and must not pick up bold from heading's base font.
        // Position 2 was bold before and stays so.
        EXPECT_EQ(paramsAt(array, i)->FontFormatting()->IsBold(FMM_ALL), i == 2);
    }
    array.CleanAllStyles();
    EXPECT_EQ(contents(array), std::vector<std::string>(3, "0 255 0"));
    // Compares all parameters at once, so the cleaned positions must agree in every one of them,
    // not only in those that contents shows.
    EXPECT_EQ(array.NextGroup(0, CPF_CharParams, FF_ALL), 3);
}

TEST_F(CharParamsArray, RefusedEditsChangeNothing)
{
    const CPtr<CGlobalStyleStorage> shortLived(new CGlobalStyleStorage);
    // Source for the refused insertions and replacements below. Its two positions are valid in
    // themselves, so only the place or the count can be at fault.
    CCharParamsArray stale(shortLived);
    stale.Insert(0, makeParams(nullptr), 2);
    // Without a storage there is nowhere to keep font styles, so inserting styled text must fail
    // until InitStyleStorage provides one.
    CCharParamsArray homeless(nullptr);

    array.Insert(0, makeParams(body->BaseFont(), 1), 2);
    // Four positions in all, two styled and two not. The ranges below are measured against this 4,
    // and the unstyled pair makes the FF_ITALIC case fail halfway.
    array.Insert(2, makeParams(nullptr, 2), 2);
    const std::vector<std::string> before = contents(array);
    const CPtr<CCharParams> params = makeItalic(body->BaseFont());
    // Each edit breaks one rule. For Get and NextGroup a position must be below the size, so 4 is
    // refused; Delete(1, 4) would end at 5. Set(1, INT_MAX) has an end that does not fit an int,
    // so a bounds check that simply added the two would overflow.
    const struct {
        std::function<void()> Edit;
        int Line;
    } cases[] = {
        { [&] { array.Get(0, nullptr); }, 86 },
        { [&] { array.Get(4, params); }, 87 },
        { [&] { array.Get(-1, params); }, 87 },
        { [&] { array.Set(0, 1, nullptr, 0, 0); }, 107 },
        { [&] { array.Set(3, 2, params, 0, 0); }, 108 },
        { [&] { array.Set(1, INT_MAX, params, 0, 0); }, 108 },
        // The last position is refused only after the first ones were looked at.
        { [&] { array.Set(0, 4, params, CPF_Attributes, FF_ITALIC); }, 358 },
        { [&] { array.Insert(0, nullptr, 1); }, 170 },
        { [&] { array.Insert(5, stale, 0, 1); }, 179 },
        { [&] { array.Insert(0, stale, 0, -1); }, 179 },
        { [&] { array.Delete(1, 4); }, 242 },
        { [&] { array.NextGroup(4, 0, 0); }, 252 },
        { [&] { homeless.Insert(0, params, 1); }, 320 },
        { [&] { array.InitStyleStorage(shortLived); }, 405 },
        { [&] { homeless.ChangeParagraphStyle(body, heading); }, 429 }
    };
    for (const auto& [edit, line] : cases) {
        EXPECT_INTERNAL_ERROR(edit(), unitName, line);
        array.Check();
        // Compared after each case, so an edit that worked on some positions before it was refused
        // shows up under its own number.
        EXPECT_EQ(contents(array), before) << line;
    }
    // These three fix only the unit, not the place of the check. Position 5 lies beyond the end at
    // 4, the count would push the size past INT_MAX, and two positions replaced from 3 would end
    // at 5.
    EXPECT_INTERNAL_ERROR_IN(array.Insert(5, params, 1), unitName);
    EXPECT_INTERNAL_ERROR_IN(array.Insert(0, params, INT_MAX), unitName);
    EXPECT_INTERNAL_ERROR_IN(array.Replace(3, stale), unitName);
    EXPECT_EQ(contents(array), before);
    EXPECT_TRUE(homeless.IsEmpty());
    homeless.InitStyleStorage(storage);
    homeless.Insert(0, params, 1);
    // Taking the storage away is allowed even with text present, unlike swapping in another one,
    // which was refused above. The position remains but has no font style any more.
    homeless.InitStyleStorage(nullptr);
    EXPECT_EQ(styleAt(homeless, 0), nullptr);
}

namespace {

// The same parameters, kept for each position alone.
struct CPosition {
    unsigned Attributes;
    unsigned short Language;
    std::wstring LanguageName;
    // Null for a position without a font style. The font style itself is not kept, because which
    // style object serves a given formatting is the array's own choice; paragraph style and
    // formatting together decide what must match.
    const IParagraphStyle* ParagraphStyle;
    CFontFormatting Formatting;
};

using CPositions = std::vector<CPosition>;

CPosition positionOf(const ICharParams& params)
{
    // Without a style the default formatting is used, whatever the parameters hold, so leftover
    // formatting cannot make two unstyled positions differ.
    const IFontStyle* const style = params.GetFontStyle();
    return { params.GetAllAttributes() & CPF_Attributes, params.GetLanguage(), params.GetLanguageName().Ptr(),
        style != nullptr ? style->ParagraphStyle() : nullptr,
        style != nullptr ? CFontFormatting(params.FontFormatting()) : CFontFormatting() };
}

bool areEqual(const CPosition& a, const CPosition& b, unsigned fields, unsigned fontFields)
{
    // The exclusive or leaves the bits that differ: 0x101 and 0x100 leave 0x1, which counts only
    // if fields contains it. As soon as any font field is asked for, a styled and an unstyled
    // position differ regardless of their formatting.
    return ((a.Attributes ^ b.Attributes) & fields & CPF_Attributes) == 0
        && ((fields & CPF_Language) == 0 || a.Language == b.Language)
        && ((fields & CPF_LanguageName) == 0 || a.LanguageName == b.LanguageName)
        && ((fields & CPF_FontStyle) == 0 || a.ParagraphStyle == b.ParagraphStyle)
        && (fontFields == 0 || ((a.ParagraphStyle == nullptr) == (b.ParagraphStyle == nullptr)
            && a.Formatting.IsEqual(&b.Formatting, fontFields, FMM_ALL)));
}

void setPosition(CPosition& position, const ICharParams& params, unsigned fields, unsigned fontFields)
{
    const CPosition source = positionOf(params);
    // Clears the selected bits and takes them from the source. With position 0x505, source 0x202
    // and 0x3 selected, 0x504 remains, 0x2 is added, and the result is 0x506.
    position.Attributes = (position.Attributes & ~(fields & CPF_Attributes)) | (source.Attributes & fields);
    if ((fields & CPF_Language) != 0) {
        position.Language = source.Language;
    }
    if ((fields & CPF_LanguageName) != 0) {
        position.LanguageName = source.LanguageName;
    }
    if ((fields & CPF_FontStyle) != 0) {
        position.ParagraphStyle = source.ParagraphStyle;
        const IFontStyle* const style = params.GetFontStyle();
        // Takes the formatting of the style, not the parameters' own, which may have been changed
        // since. Those changes count only through fontFields, so that copy has to come afterwards.
        position.Formatting = style != nullptr ? CFontFormatting(style->Formatting()) : CFontFormatting();
    }
    if (position.ParagraphStyle != nullptr) {
        position.Formatting.CopyFrom(params.FontFormatting(), fontFields);
    }
}

void expectSame(const CCharParamsArray& array, const CPositions& expected)
{
    // A failed ASSERT leaves only this function, so the caller has to ask HasFatalFailure. The
    // sizes are checked first because the loop would otherwise index past the end of expected.
    ASSERT_EQ(array.Size(), static_cast<int>(expected.size()));
    for (int i = 0; i < array.Size(); i++) {
        ASSERT_TRUE(areEqual(positionOf(*paramsAt(array, i)), expected[i], CPF_CharParams, FF_ALL)) << i;
    }
}

} // namespace

TEST_F(CharParamsArray, RandomEditsGiveWhatEachPositionShouldHave)
{
    std::mt19937 random(4105);
    // Gives 0 to end - 1, so end must be above 0. The seed is fixed, so a failing step comes back
    // on the next run.
    const auto below = [&](int end) { return static_cast<int>(random() % end); };
    const IParagraphStyle* const paragraphStyles[] = { body, heading };
    const auto chanceParams = [&] {
        // Multiplying by 0x101 repeats three random bits in the two lowest bytes: 5 becomes 0x505.
        // That gives attribute choices covering different bits something to find.
        const CPtr<CCharParams> params = makeParams(paragraphStyles[below(2)]->BaseFont(), below(8) * 0x101,
            static_cast<unsigned short>(below(3)), below(2) == 0 ? L"" : L"Sorbian");
        if (below(2) == 0) {
            // More styles than a table searches one by one.
            params->FontFormatting()->SetFontSize(below(60), FMM_ALL);
        }
        return params;
    };
    const unsigned fieldChoices[] = { 0, CPF_Redacted, CPF_Attributes, CPF_Language, CPF_LanguageName | 0x3, CPF_FontStyle,
        CPF_CharParams };
    const unsigned fontFieldChoices[] = { 0, FF_BOLD, FF_FONT_SIZE, FF_ALL };

    CPositions expected;
    CCharParamsArray saved(storage);
    CPositions savedPositions;
    for (int step = 0; step < 4000; step++) {
        const int size = static_cast<int>(expected.size());
        const int pos = below(size + 1);
        // May be 0, and is when pos is at the end, so empty ranges are exercised too. Clipping to
        // size - pos keeps each range valid, as refusals are tested elsewhere.
        const int count = std::min(below(12), size - pos);
        const auto place = expected.begin() + pos;
        const CPtr<CCharParams> params = chanceParams();
        const unsigned fields = fieldChoices[below(std::size(fieldChoices))];
        const unsigned fontFields = fontFieldChoices[below(std::size(fontFieldChoices))];
        switch (below(6)) {
            case 0:
                // One more than count, so that something is inserted even at the end or into an
                // empty array.
                array.Insert(pos, params, count + 1);
                expected.insert(place, count + 1, positionOf(*params));
                break;
            case 1:
                array.Set(pos, count, params, fields, fontFields);
                std::for_each(place, place + count,
                    [&](CPosition& position) { setPosition(position, *params, fields, fontFields); });
                break;
            case 2:
                // Deleting only above 40 positions keeps enough text for the other edits to work
                // on.
                if (size > 40) {
                    array.Delete(pos, count);
                    expected.erase(place, place + count);
                }
                break;
            case 3:
                saved = CCharParamsArray(storage);
                saved.Insert(0, array, pos, count);
                savedPositions.assign(place, place + count);
                saved.Check();
                break;
            case 4:
                // A replacement must fit completely, or the array would refuse it. An empty saved
                // array fits anywhere and changes nothing.
                if (pos + saved.Size() <= size) {
                    array.Replace(pos, saved);
                    std::copy(savedPositions.begin(), savedPositions.end(), place);
                }
                break;
            default: {
                // Of the array itself.
                const CPositions copied(place, place + count);
                array.Insert(size / 2, array, pos, count);
                expected.insert(expected.begin() + size / 2, copied.begin(), copied.end());
                break;
            }
        }
        array.Check();
        // Reading back every position is much slower than one edit, so it is done on each
        // twentieth step, while Check runs on all of them.
        if (step % 20 == 0) {
            expectSame(array, expected);
        }
        if (HasFatalFailure()) {
            FAIL() << "after step " << step;
        }
        if (pos < array.Size()) {
            // Font styles are compared by their number, so only together with the whole formatting.
            const unsigned groupFontFields = (fields & CPF_FontStyle) != 0 ? FF_ALL : fontFields;
            const CPosition first = expected[pos];
            // The group has to be as long as possible: neighbouring runs that differ only in
            // parameters not selected must be joined, not reported one by one.
            const auto end = std::find_if(expected.begin() + pos, expected.end(),
                [&](const CPosition& position) { return !areEqual(position, first, fields, groupFontFields); });
            ASSERT_EQ(array.NextGroup(pos, fields, fontFields), end - expected.begin()) << "after step " << step;
        }
    }
    expectSame(array, expected);

    CCharParamsArray loaded(storage);
    Testing::LoadBytes(Testing::StoredBytes(array), loaded);
    loaded.Check();
    expectSame(loaded, expected);
}

TEST_F(CharParamsArray, KeepsItsArchiveForm)
{
    // Its identifiers are the same in every storage.
    const IFontStyle* const fixedStyle = storage->GetParagraphStyleById(storage->GetIdForFakeStyle())->BaseFont();
    array.Insert(0, makeParams(fixedStyle, 0x401, 9, L"Sorbian"), 3);
    array.Insert(3, makeParams(nullptr), 2);
    const Testing::CBytes bytes = Testing::StoredBytes(array);
    Testing::ExpectGolden("CharParamsArray", bytes);
    CCharParamsArray loaded(storage);
    // Nine positions are there beforehand, so loading must replace the old text and not add to it.
    loaded.Insert(0, makeParams(nullptr), 9);
    Testing::LoadBytes(bytes, loaded);
    EXPECT_EQ(contents(loaded), contents(array));
    EXPECT_EQ(Testing::StoredBytes(loaded), bytes);

    // Without a document, which would not have the styles that damaged identifiers name.
    const Brv::CPtr<CLocalStyleStorage> unbound(new CLocalStyleStorage);
    Testing::ExpectSurvivesDamage(bytes, [&](Brv::CArchive& archive) {
        CCharParamsArray damaged(unbound);
        Testing::LoadChecked(archive, damaged);
        // Visits each group once, reading its parameters so that a damaged style reference is
        // actually followed. The loop ends only because NextGroup returns a position beyond the
        // one given.
        for (int pos = 0; pos < damaged.Size(); pos = damaged.NextGroup(pos, CPF_CharParams, FF_ALL)) {
            paramsAt(damaged, pos);
        }
    });
}

TEST_F(CharParamsArray, ReadsOlderVersions)
{
    const std::string runsOfVersion0 = "04 00 00 00 02 00 00 00 "
        "03 00 00 00 00 09 00 00 00 00 00 77 77 "
        "01 00 00 00 00 09 00 05 00 07 00 77 77 ";
    const std::string attributesAndNames = "04 00 00 00 01 00 00 00 04 00 00 00 01 00 00 00 01 00 00 00 01 4B ";
    const std::string fakeBaseFont = "26 7B 46 46 46 46 46 46 46 46 2D 46 46 46 46 2D 46 46 46 46 2D 46 46 46 46 2D "
        "46 46 46 46 46 46 46 46 46 46 46 45 7D ";
    const struct {
        std::string Bytes;
        std::vector<std::string> Contents;
    } cases[] = {
        { "00 " + runsOfVersion0 + attributesAndNames, { "1 9 1", "1 9 1", "1 9 1", "1 9 0" } },
        { "01 " + runsOfVersion0 + attributesAndNames + "01 00 00 00 " + fakeBaseFont,
            { "1 9 1 styled", "1 9 1 styled", "1 9 1 styled", "1 9 0" } },
        { "01 " + runsOfVersion0 + attributesAndNames + "01 00 00 00 01 58 ", { "1 9 1", "1 9 1", "1 9 1", "1 9 0" } }
    };
    for (const auto& [bytes, expected] : cases) {
        // All cases load into the same array, so each load must also remove what the one before it
        // left. The last case loads as text without a style, not as an error.
        Testing::LoadBytes(Testing::Hex(bytes), array);
        array.Check();
        EXPECT_EQ(contents(array), expected);
        // Can be copied, as every undo event does.
        CCharParamsArray copy(storage);
        copy.Insert(0, array, 0, array.Size());
        EXPECT_EQ(contents(copy), expected);
    }
}

TEST_F(CharParamsArray, RefusesBadArchives)
{
    array.Insert(0, makeParams(nullptr), 1);
    const std::string run = "01 00 00 00 01 FF 00 FF FF FF FF ";
    const std::string end = "00 00 00 00 00 00 00 00 ";
    const struct {
        std::string Bytes;
        const Brv::CMessage& Expected;
    } cases[] = {
        { "03 ", Brv::ERR_BAD_ARCHIVE_VERSION },
        // Negative total; fewer positions than the total; unequal totals.
        { "02 FF FF FF FF ", Brv::ERR_BAD_ARCHIVE },
        { "02 02 00 00 00 01 00 00 00 " + run + "02 00 00 00 01 00 00 00 02 00 00 00 00 00 00 00 " + end, Brv::ERR_BAD_ARCHIVE },
        { "02 01 00 00 00 01 00 00 00 " + run + "02 00 00 00 01 00 00 00 02 00 00 00 00 00 00 00 " + end, Brv::ERR_BAD_ARCHIVE }
    };
    for (const auto& [bytes, expected] : cases) {
        EXPECT_CHECK(Testing::LoadBytes(Testing::Hex(bytes), array), expected);
        // The position inserted at the start has to outlive each refusal: a load that fails
        // halfway must not leave part of the archive behind.
        EXPECT_EQ(contents(array), std::vector<std::string>{ "0 255 0" });
    }
}

// Each edit happens whole or not at all.
TEST(CharParamsArrayMemory, SurvivesFailingMemory)
{
    Testing::ExpectSurvivesFailingMemory([](const Testing::TAttempt& attempt) {
        // Everything is created inside the lambda, so each call of it starts from the same state.
        const CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
        const CPtr<CCharParams> plain = makeParams(storage->CreateParagraphStyle()->BaseFont(), 1, 2, L"x");
        const CPtr<CCharParams> other = makeItalic(plain->GetFontStyle());
        CCharParamsArray array(storage);
        CCharParamsArray source(storage);
        source.Insert(0, plain, 2);
        // Splits the run of two, so source reads plain, other, plain.
        source.Insert(1, other, 1);
        // The order matters, as each edit works on the result of the one before. The array grows
        // from 0 to 4, has positions 1 and 2 set, grows to 7, has 1 to 3 replaced, grows to 8 and
        // is cleaned at last.
        const std::function<void(CCharParamsArray&)> edits[] = {
            [&](CCharParamsArray& target) { target.Insert(0, plain, 4); },
            [&](CCharParamsArray& target) { target.Set(1, 2, other, CPF_Attributes | CPF_Language, FF_ITALIC); },
            [&](CCharParamsArray& target) { target.Insert(2, source, 0, 3); },
            [&](CCharParamsArray& target) { target.Replace(1, source); },
            [&](CCharParamsArray& target) { target.Insert(1, other, 1); },
            [&](CCharParamsArray& target) { target.CleanAllStyles(); }
        };
        for (const auto& edit : edits) {
            const std::vector<std::string> before = contents(array);
            CCharParamsArray edited = array;
            // Done outside attempt to give the finished result that the tried edit is compared
            // with.
            edit(edited);
            CCharParamsArray tried = array;
            attempt([&] { edit(tried); });
            tried.Check();
            const std::vector<std::string> after = contents(tried);
            EXPECT_TRUE(after == before || after == contents(edited));
            // Goes on from the finished edit, whether or not the attempt succeeded, so the ranges
            // of the next edit are valid.
            array = std::move(edited);
        }
    });
}
