/*
 * Checks how list numbers become the text in front of a paragraph: first one number in one style,
 * then the template of a level, then the list parameters of a paragraph. Each step rests on the
 * one before, since a template names levels by position and each named level writes its number in
 * its own style. Misuse must end in an internal error of the unit, while a paragraph without a
 * list, or a list without a template, gives an empty text.
 */
#include "ObjectLibrary/ClassRegistry.h"
#include "Support/Expect.h"
#include "Text/Formatting/GlobalStyleStorage.h"
#include "Text/Formatting/ListHelper.h"
#include "Text/Formatting/ListParams.h"

#include <gtest/gtest.h>

namespace {

constexpr const wchar_t* unitName = L"Text/ListHelper";

void addLevel(IListTemplate& listTemplate, TNumberingStyle style, const wchar_t* text)
{
    IListLevel* const level = listTemplate.AddLevel();
    level->SetNumberingStyle(style);
    level->SetTemplateText(text);
}

Brv::CArray<int> numbers(std::initializer_list<int> values)
{
    Brv::CArray<int> result;
    for (const int value : values) {
        result.Add(value);
    }
    return result;
}

} // namespace

TEST(ListHelper, WritesNumbersInEachStyle)
{
    const Brv::CPtr<IListHelper> helper = Brv::CreateObject<IListHelper>(L"Text.ListHelper");
    // Both calls must hand out one shared object, not a new one each time.
    EXPECT_EQ(helper.Ptr(), Brv::CreateObject<IListHelper>(L"Text.ListHelper").Ptr());
    const struct {
        int Style;
        int Number;
        const wchar_t* Text;
    } cases[] = {
        { -2, 1, L"" }, { -1, 1, L"" }, { 0, 27, L"27" }, { 0, -5, L"-5" }, { 1, 1994, L"MCMXCIV" }, { 1, 4000, L"MMMM" },
        { 1, 0, L"" }, { 2, 4, L"iv" }, { 3, 26, L"Z" }, { 3, 27, L"" }, { 3, 0, L"" }, { 3, -1, L"" }, { 4, 1, L"a" },
        { 5, 1, L"" }, { 10, 4, L"四" }, { 16, 1, L"壱" }, { 18, 10, L"⑩" }, { 18, 11, L"" }, { 23, -7, L"•" },
        { 34, 9, L"玖" }, { 45, 9, L"ט" }, { 59, 1, L"" }, { 60, 1, L"" },
    };
    // The second round runs after Deinitialize, so the helper obtained before it must still give
    // the same texts.
    for (int round = 0; round < 2; round++) {
        for (const auto& [style, number, text] : cases) {
            EXPECT_EQ(helper->FormatNumber(static_cast<TNumberingStyle>(style), number), text) << "style " << style;
        }
        CListHelper::Deinitialize();
    }
}

TEST(ListHelper, FillsTheTemplateOfTheLastLevel)
{
    const CListHelper helper;
    CListTemplate listTemplate;
    addLevel(listTemplate, NS_DECIMAL, L"100%%");
    addLevel(listTemplate, NS_LOWER_LETTER, L"%0.%1.");
    addLevel(listTemplate, NS_BULLET, L"%2 %0");
    listTemplate.Item(2)->SetBulletSymbol(L'-');
    EXPECT_EQ(helper.FormatTemplate(&listTemplate, numbers({ 2 })), L"100%");
    EXPECT_EQ(helper.FormatTemplate(&listTemplate, numbers({ 2, 3 })), L"2.c.");
    // The last level is a bullet, so %2 gives its symbol and the 4 is not written, while %0 still
    // writes 2 in the decimal style of level 0.
    EXPECT_EQ(helper.FormatTemplate(&listTemplate, numbers({ 2, 3, 4 })), L"- 2");

    EXPECT_INTERNAL_ERROR_IN(helper.FormatTemplate(nullptr, numbers({ 1 })), unitName);
    EXPECT_INTERNAL_ERROR_IN(helper.FormatTemplate(&listTemplate, numbers({})), unitName);
    EXPECT_INTERNAL_ERROR_IN(helper.FormatTemplate(&listTemplate, numbers({ 1, 1, 1, 1 })), unitName);
    // A percent sign at the end, one without a digit, and %1 when only the number of level 0 is
    // given.
    for (const wchar_t* const malformed : { L"5%", L"%x", L"%1" }) {
        listTemplate.Item(0)->SetTemplateText(malformed);
        EXPECT_INTERNAL_ERROR_IN(helper.FormatTemplate(&listTemplate, numbers({ 1 })), unitName);
    }
}

TEST(ListHelper, NumbersParagraphs)
{
    const CListHelper helper;
    const Brv::CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    IListTemplate* const listTemplate = storage->CreateListTemplate();
    addLevel(*listTemplate, NS_DECIMAL, L"%0.");
    addLevel(*listTemplate, NS_UPPER_ROMAN, L"%0.%1");
    IListInstance* const instance = storage->CreateListInstance();

    CListParams params(storage);
    EXPECT_EQ(helper.FormatListParams(&params), L"");
    params.SetListInstance(instance);
    EXPECT_INTERNAL_ERROR_IN(helper.FormatListParams(&params), unitName);
    params.SetLevelIndex(1);
    params.SetRealListNumber(0, 3);
    params.SetRealListNumber(1, 4);
    // A list without a template is legal and has no text, unlike the missing level above.
    EXPECT_EQ(helper.FormatListParams(&params), L"");
    instance->SetListTemplate(listTemplate);
    EXPECT_EQ(helper.FormatListParams(&params), L"3.IV");
    EXPECT_INTERNAL_ERROR_IN(helper.FormatListParams(nullptr), unitName);
}
