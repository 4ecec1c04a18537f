#include "DocumentData/FontFormattingStyles.h"
#include "DocumentData/ParagraphFormattingStyles.h"

#include "ObjectLibrary/ClassRegistry.h"
#include "Support/Damaged.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

#include <climits>

using namespace OldText;

TEST(FormattingStyles, HaveNumbersOfTheirOwn)
{
    const wchar_t* const unitName = L"DocumentData/FontFormattingStylesImpl";
    CFontFormattingStylesImpl styles;
    EXPECT_EQ(styles.GetFreeIdSpace(), 0);
    styles.AddNewStyle(5);
    styles.AddNewStyle(2);
    EXPECT_EQ(styles.GetFreeIdSpace(), 6);
    EXPECT_EQ(styles.Item(0)->GetId(), 5);
    EXPECT_EQ(styles.FindItemById(3), nullptr);
    for (const int id : { 2, INT_MAX }) {
        EXPECT_INTERNAL_ERROR_IN(styles.AddNewStyle(id), unitName);
    }

    const auto style = Brv::CreateObject<IFontFormattingStyle>(L"Vandrel::FontFormattingStyle");
    EXPECT_EQ(style->GetAllAttributes(), 0x80000000u);
    EXPECT_INTERNAL_ERROR_IN(style->SetId(-1), unitName);
    style->SetId(7);
    EXPECT_INTERNAL_ERROR_IN(style->SetId(8), unitName);
    styles.AddStyle(style);
    EXPECT_EQ(styles.FindItemById(7), style.Ptr());
    EXPECT_INTERNAL_ERROR_IN(styles.AddStyle(style), unitName);
    EXPECT_INTERNAL_ERROR_IN(styles.AddStyle(nullptr), unitName);
    EXPECT_EQ(styles.Count(), 3);
}

TEST(FormattingStyles, AreArchived)
{
    CFontFormattingStylesImpl fonts;
    fonts.AddNewStyle(3)->SetFont(L"Arial", static_cast<TFontFamily>(4));
    fonts.AddNewStyle(9)->SetName(L"name");
    const Testing::CBytes bytes = Testing::StoredBytes(fonts);
    CFontFormattingStylesImpl loaded;
    Testing::LoadBytes(bytes, loaded);
    EXPECT_EQ(loaded.GetFreeIdSpace(), 10);
    EXPECT_EQ(loaded.Item(0)->GetFontFamily(), 4);
    EXPECT_EQ(Testing::StoredBytes(loaded), bytes);
    Testing::LoadBytes(Testing::StoredBytes(CFontFormattingStylesImpl()), loaded);
    EXPECT_EQ(loaded.Count(), 0);
    EXPECT_EQ(loaded.GetFreeIdSpace(), 10) << "numbers are never given twice";
    Testing::ExpectSurvivesDamage(bytes, [](Brv::CArchive& archive) {
        CFontFormattingStylesImpl styles;
        archive >> styles;
    });

    // The first form had no font family, which ends the present one.
    Testing::CBytes first = Testing::StoredBytes(CFontFormattingStyleImpl(3));
    first.front() = 0;
    first.pop_back();
    CFontFormattingStyleImpl oldStyle;
    Testing::LoadBytes(first, oldStyle);
    EXPECT_EQ(oldStyle.GetId(), 3);

    CParagraphFormattingStylesImpl paragraphs;
    IParagraphFormattingStyle* const style = paragraphs.AddParagraphStyle(1);
    EXPECT_EQ(style->GetParagraphRole(), 11);
    EXPECT_EQ(style->GetWidth(), -1);
    style->SetLineSpacing(1000);
    style->SetAlignment(static_cast<TParagraphAlignment>(2));
    CParagraphFormattingStylesImpl loadedParagraphs;
    Testing::LoadBytes(Testing::StoredBytes(paragraphs), loadedParagraphs);
    EXPECT_EQ(loadedParagraphs.Item(0)->GetLineSpacing(), 1000);
    EXPECT_EQ(loadedParagraphs.Item(0)->GetAlignment(), 2);
    EXPECT_INTERNAL_ERROR_IN(style->GetListParams(), L"DocumentData/ParagraphFormattingStylesImpl");
}
