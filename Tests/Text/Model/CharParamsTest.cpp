/*
 * Checks a single set of character parameters, mostly through the ICharParams interface of an
 * object created by its registered name. It covers the plain state after creation and cleaning,
 * formatting that follows the font style, and copying and comparing by selected fields. The
 * comparison cases make one change each and look at it from both sides: with the fields that cover
 * it, and with what is left when they are taken out.
 */
#include "Text/Model/CharParams.h"

#include "ObjectLibrary/ClassRegistry.h"
#include "Support/Bytes.h"
#include "Support/Expect.h"
#include "Text/Formatting/GlobalStyleStorage.h"

#include <gtest/gtest.h>

using Brv::CPtr;
using Brv::CUnicodeString;

namespace {

constexpr const wchar_t* unitName = L"Text/CharParams";

CPtr<ICharParams> create()
{
    return Brv::CreateObject<ICharParams>(L"Text::CharParams");
}

void expectPlain(const ICharParams& params)
{
    EXPECT_EQ(params.GetAllAttributes(), 0u);
    EXPECT_TRUE(CFontFormatting().IsEqual(params.FontFormatting(), FF_ALL, FMM_ALL));
    EXPECT_EQ(params.GetFontStyle(), nullptr);
    EXPECT_EQ(params.GetLanguage(), 255);
    EXPECT_EQ(params.GetLanguageName(), CUnicodeString());
}

} // namespace

TEST(CharParams, AreCreatedByNameAndCleaned)
{
    const CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    const CPtr<ICharParams> params = create();
    expectPlain(*params);
    // Parameters are not archived on their own. The refusal comes from the common object unit, not
    // from the one named above.
    EXPECT_INTERNAL_ERROR(Testing::StoredBytes(*params), L"BrevoObjects/Inc/Object", 23);

    params->SetFontStyle(storage->CreateParagraphStyle()->BaseFont());
    params->FontFormatting()->SetItalic(true);
    params->ChangeAttributes(0, 5);
    params->SetLanguage(7);
    params->SetLanguageName(L"Sorbian");
    params->Clean();
    expectPlain(*params);
}

TEST(CharParams, FormattingFollowsTheFontStyle)
{
    const CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    IFontStyle* const style = storage->CreateParagraphStyle()->BaseFont();
    style->Formatting()->SetBold(true, FMM_ALL);
    const CPtr<ICharParams> params = create();
    // Set before the style on purpose: SetFontStyle has to discard it, or the comparison with the
    // style below fails.
    params->FontFormatting()->SetItalic(true);
    params->SetFontStyle(style);
    EXPECT_TRUE(params->FontFormatting()->IsEqual(style->Formatting(), FF_ALL, FMM_ALL));
    params->FontFormatting()->SetItalic(true);
    // The parameters work on a copy of the formatting, so editing them must not reach the shared
    // style and the other text that uses it.
    EXPECT_FALSE(style->Formatting()->IsItalic());
    // Removing the style also resets the formatting; otherwise the italic just set would remain.
    params->SetFontStyle(nullptr);
    expectPlain(*params);
}

TEST(CharParams, CompareBySelectedParameters)
{
    const CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    IParagraphStyle* const style = storage->CreateParagraphStyle();
    // Change makes the difference, and Fields and FontFields must be enough to notice it.
    const struct {
        void (*Change)(ICharParams&, const IFontStyle*);
        unsigned Fields;
        unsigned FontFields;
    } cases[] = {
        { [](ICharParams& params, const IFontStyle*) { params.ChangeAttributes(0, 0x404); }, 0x4, 0 },
        { [](ICharParams& params, const IFontStyle*) { params.ChangeAttributes(0, 0x404); }, CPF_Redacted, 0 },
        { [](ICharParams& params, const IFontStyle* font) { params.SetFontStyle(font); }, CPF_FontStyle, 0 },
        { [](ICharParams& params, const IFontStyle*) { params.SetLanguage(1); }, CPF_Language, 0 },
        { [](ICharParams& params, const IFontStyle*) { params.SetLanguageName(L"x"); }, CPF_LanguageName, 0 },
        { [](ICharParams& params, const IFontStyle*) { params.FontFormatting()->SetSpacing(1, FMM_PDF); }, 0, FF_SPACING }
    };
    for (const auto& [change, fields, fontFields] : cases) {
        SCOPED_TRACE(fields);
        const CPtr<ICharParams> plain = create();
        const CPtr<ICharParams> changed = create();
        EXPECT_TRUE(plain->IsEqual(changed, CPF_CharParams, FF_ALL));
        change(*changed, style->BaseFont());
        EXPECT_FALSE(plain->IsEqual(changed, fields, fontFields));
        // The first two cases set both bits of 0x404 but select only part of the attributes. The
        // other bit would still differ, so both are left out of this comparison.
        EXPECT_TRUE(plain->IsEqual(changed, CPF_CharParams & ~fields & ~0x404, FF_ALL & ~fontFields));
        const CPtr<ICharParams> copy = create();
        copy->CopyFrom(changed);
        EXPECT_TRUE(copy->IsEqual(changed, CPF_CharParams, FF_ALL));
    }
    EXPECT_INTERNAL_ERROR(create()->CopyFrom(nullptr), unitName, 33);
    // Null is refused even when no field is selected and nothing would have to be read from it.
    EXPECT_INTERNAL_ERROR(create()->IsEqual(nullptr, 0, 0), unitName, 92);
}
