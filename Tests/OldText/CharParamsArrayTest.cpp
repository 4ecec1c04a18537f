/*
 * Tests the array that holds character properties by position, with a separate mark for each
 * property the user has set. Marked properties withstand later unmarked changes until the marks
 * are cleaned. Fonts and languages are held through a name table that each array is given, so
 * copying between tables has to translate them. The last test feeds the loader with rectangle
 * counts that do not fit.
 */
#include "OldText/CharParamsArray.h"

#include "OldText/CharParams.h"
#include "OldText/RecognitionVariants.h"
#include "Support/Bytes.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

using namespace OldText;

namespace {

constexpr const wchar_t* unitName = L"OldText/OldTextCharParamsArray";

class OldTextCharParamsArray : public testing::Test {
protected:
    CNameTables names;
    // The array is constructed from names, which must therefore be declared before it.
    CCharParamsArray array{ names };
    CCharParams params;

    OldTextCharParamsArray()
    {
        for (int i = 0; i < 6; i++) {
            // Inserted with true, the positions start without marks, as the first test confirms.
            array.Insert(i, &params, true);
        }
    }
    CCharParams at(int pos) const
    {
        CCharParams result;
        array.Get(pos, &result);
        return result;
    }
};

} // namespace

TEST_F(OldTextCharParamsArray, ProtectsWhatTheUserHasSet)
{
    EXPECT_EQ(at(0).WhatModifiedByUser(), 0u);
    // With false the new position comes out marked instead. It is deleted again below, so that six
    // positions remain.
    array.Insert(0, &params, false);
    EXPECT_EQ(at(0).WhatModifiedByUser(), 0xFFFF7F3FFFFF6EFF) << "variants, rectangles and three attributes have no marks";
    array.Delete(0, 1);

    params.SetFontSize(300);
    params.ChangeAttributes(0, 0x1 | 0x100);
    // Marks the size and the attribute 0x1 at positions 1 and 2. The unmarked change of all six
    // further down then passes these two by: position 0 gets 400 while position 1 keeps 300.
    array.Set(1, 2, &params, CP_FontSize | 0x101, true);
    params.SetFontSize(400);
    params.ChangeAttributes(0x101, 0);
    array.Set(0, 6, &params, CP_FontSize | 0x101, false);
    EXPECT_EQ(at(0).GetFontSize(), 400);
    EXPECT_EQ(at(1).GetFontSize(), 300);
    EXPECT_EQ(at(1).GetAllAttributes(), 0x1u) << "0x100 cannot be protected";
    // Positions 1 and 2 still hold 300, and 3 is the first with 400.
    EXPECT_EQ(array.NextGroup(1, CP_FontSize), 3);

    // With the marks gone, the same kind of unmarked change goes through.
    array.CleanModifiedByUser(1, 2, CP_FontSize | 0x1);
    array.Set(1, 2, &params, CP_FontSize | 0x1, false);
    EXPECT_EQ(at(1).GetFontSize(), 400);
    EXPECT_EQ(at(1).GetAllAttributes(), 0u);
    array.Check();
}

TEST_F(OldTextCharParamsArray, KeepsRectanglesAndGeometryWhereNeeded)
{
    // 70000 does not fit 16 bits and comes back as 70000 - 65536 = 4464.
    params.SetRect({ 1, 2, 3, 70000 });
    CSynthesisCharParams synthesis;
    synthesis.Value1 = 5;
    params.SetSynthesisCharParams(synthesis);
    // The two positions are 4 and 5, and 5 is the paragraph's end. Get returns neither rectangle
    // nor geometry for it, yet GetRect does answer with a rectangle, so the two are not
    // interchangeable there.
    array.Set(4, 2, &params, CP_Rect | CP_Geometry, true);
    EXPECT_EQ(at(4).GetRect(), Brv::CRect(1, 2, 3, 4464)) << "16 bits are kept";
    EXPECT_EQ(at(4).GetSynthesisCharParams().Value1, 5);
    EXPECT_EQ(at(5).GetRect(), Brv::CRect()) << "the paragraph's end has no place";
    EXPECT_EQ(at(5).GetSynthesisCharParams().Value1, 0);
    EXPECT_EQ(array.GetRect(5), Brv::CRect(1, 2, 3, 4464));
    EXPECT_EQ(array.NextGroup(0, CP_Rect), 4);

    // Set alone, without a rectangle, it must not be forgotten.
    array.Discard(CP_Rect | CP_Geometry);
    // The synthesis parameters set above are still in params; the rectangle alone is emptied.
    params.SetRect({});
    array.Set(2, 1, &params, CP_Geometry, true);
    EXPECT_EQ(at(2).GetSynthesisCharParams().Value1, 5);
    array.Check();
}

TEST_F(OldTextCharParamsArray, KeepsTheChosenVariants)
{
    const Brv::CPtr<CTextCharacterVariants> variants(new CTextCharacterVariants);
    // The variants are filled by loading a hand-made archive: the count, then a text, two numbers
    // and a character for each.
    Testing::LoadWith(Testing::StoreWith([](Brv::CArchive& archive) {
        archive << 3;
        for (int i = 0; i < 3; i++) {
            archive << Brv::CUnicodeString(L"a") << 0 << 0 << '\0';
        }
    }), [&](Brv::CArchive& archive) { variants->Serialize(archive, 26); });
    ASSERT_EQ(variants->Count(), 3);
    for (int i = 0; i < 3; i++) {
        // All three positions refer to the same object, each with its own index. Groups go by the
        // object, so the index has to be kept apart from them and must survive the archive too.
        params.SetCharacterRecognitionVariants(variants, i);
        array.Set(i, 1, &params, CP_CharacterVariants, false);
    }
    EXPECT_EQ(array.NextGroup(0, CP_CharacterVariants), 3) << "one object is one group";
    CCharParamsArray loaded(names);
    Testing::LoadWith(Testing::StoreWith([&](Brv::CArchive& archive) { array.Serialize(archive, 26); }),
        [&](Brv::CArchive& archive) { loaded.Serialize(archive, 26); });
    loaded.Check();
    for (int i = 0; i < 3; i++) {
        loaded.Get(i, &params);
        EXPECT_EQ(params.GetRecognitionVariantsIndex(), i);
    }
    loaded.Get(3, &params);
    EXPECT_EQ(params.GetCharacterRecognitionVariants(), nullptr);
}

TEST_F(OldTextCharParamsArray, TranslatesNamesBetweenOwners)
{
    params.SetFont(L"Arial", {});
    params.SetLanguageName(L"Latin");
    array.Set(0, 1, &params, CP_Font | CP_LanguageName, true);
    CNameTables otherNames;
    // Takes index 0 in the second table, so that an index copied without translation would name
    // the wrong font. Arial then gets 1 and the default font of the other positions 2. Names are
    // told apart by case, which gives "arial" 3.
    otherNames.GetFontIndex(L"Symbol");
    CCharParamsArray other(otherNames, array);
    other.Get(0, &params);
    EXPECT_EQ(params.GetFontName(), L"Arial");
    EXPECT_EQ(params.GetLanguageName(), L"Latin");
    EXPECT_EQ(otherNames.GetFontIndex(L"Arial"), 1);
    EXPECT_EQ(otherNames.GetFontIndex(L"arial"), 3) << "behind the default font of the others";

    // Four fonts are in the table already, and 32764 more make 32768. That uses up the indexes 0
    // to 32767, the range of a signed 16-bit number, and the next name is refused.
    for (int i = 0; i < 32764; i++) {
        otherNames.GetFontIndex(std::to_wstring(i).c_str());
    }
    EXPECT_INTERNAL_ERROR_IN(otherNames.GetFontIndex(L"one too many"), L"OldText/NameTables");
    EXPECT_EQ(otherNames.GetFont(-1), L"");
    // The valid positions are 0 to 5. Setting two from 5 on would reach 6 and is refused as well.
    EXPECT_INTERNAL_ERROR_IN(array.Get(6, &params), L"BrevoObjects/Inc/RleArray");
    EXPECT_INTERNAL_ERROR_IN(array.Set(5, 2, &params, CP_Rect, true), unitName);
}

// Rectangles of old texts may lack the one of the paragraph's end; a damaged one may lack more, or
// tell of more positions than it has.
TEST(OldTextCharParamsArrayLoading, MendsStoresOfOtherLengths)
{
    const CNameTables names;
    // Three rectangles fit the three positions; 2 lacks the one of the end, 0 has none and 5 has
    // two too many.
    for (const int rectCount : { 0, 2, 3, 5 }) {
        const auto bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
            archive << 3 << 1 << 3;
            CRLECharParams().Serialize(archive);
            archive << rectCount;
            for (int i = 0; i < rectCount; i++) {
                archive << CSRect(1, 2, 3, 4);
            }
            archive << 0 << 0 << 0 << 3 << 0 << short{ 0 };
        });
        CCharParamsArray array(names);
        Testing::LoadWith(bytes, [&](Brv::CArchive& archive) {
            array.Serialize(archive, 26);
            // Surplus rectangles must be read too, or the fields behind them would be taken from
            // the wrong place.
            EXPECT_EQ(archive.GetUnreadLength(), 0);
        });
        array.Check();
        CCharParams params;
        array.Get(1, &params);
        EXPECT_EQ(params.GetRect(), rectCount == 0 ? Brv::CRect() : Brv::CRect(1, 2, 3, 4));
    }
}
