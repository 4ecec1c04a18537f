/*
 * Turns list numbers into the text in front of a paragraph. FormatListParams gathers the numbers
 * of an item's levels and hands them to FormatTemplate, which fills the placeholders in the text
 * of the innermost level and calls FormatNumber for each one that is not a bullet. FormatNumber
 * works out decimal and Roman numbers directly and takes symbol styles from a static table that
 * all helpers share. That table is filled by initIfNeed on first use and emptied by Deinitialize.
 */
#include "Text/Formatting/ListHelper.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/RomeNumberHelper.h"
#include "Languages/Unicode.h"
#include "ObjectLibrary/Format.h"

#include <string_view>

namespace {

constexpr const wchar_t* unitName = L"Text/ListHelper";

const Brv::CSingletonClassRegistrar<CListHelper> registrar(L"Text.ListHelper");

// The styles that number with one symbol each, from 1 on.
constexpr struct {
    TNumberingStyle Style;
    std::wstring_view Symbols;
} symbolLists[] = {
    { NS_UPPER_LETTER, L"ABCDEFGHIJKLMNOPQRSTUVWXYZ" },
    { NS_LOWER_LETTER, L"abcdefghijklmnopqrstuvwxyz" },
    { NS_HEBREW, L"\u05D0\u05D1\u05D2\u05D3\u05D4\u05D5\u05D6\u05D7\u05D8" },
    { NS_IDEOGRAPH_DIGIT, L"\u4E00\u4E8C\u4E09\u56DB\u4E94\u516D\u4E03\u516B\u4E5D" },
    { NS_CHINESE_FINANCIAL, L"\u58F9\u8CB3\u53C3\u8086\u4F0D\u9678\u67D2\u634C\u7396" },
    { NS_JAPANESE_LEGAL, L"\u58F1\u5F10\u53C2\u56DB\u4F0D\u516D\u4E03\u516B\u4E5D" },
    { NS_CIRCLED, L"\u2460\u2461\u2462\u2463\u2464\u2465\u2466\u2467\u2468\u2469" },
};

Brv::CUnicodeString romanNumber(int number, CRomeNumberHelper::TCase letterCase)
{
    CRomeNumberHelper helper;
    helper.Case = letterCase;
    return helper.GetString(number);
}

bool isDigit(wchar_t character)
{
    return character >= L'0' && character <= L'9';
}

} // namespace

constinit Brv::CArray<Brv::CUnicodeString, Brv::RuntimeHeap> CListHelper::numberTextByStyle[numberingStyleCount];
constinit bool CListHelper::isInitialized = false;

void CListHelper::Deinitialize()
{
    for (auto& texts : numberTextByStyle) {
        texts.FreeBuffer();
    }
    // With the flag cleared, the next lookup fills the table again; left set, symbol styles would
    // find empty arrays and give empty texts.
    isInitialized = false;
}

void CListHelper::initIfNeed()
{
    if (isInitialized) {
        return;
    }
    // The texts outlive any scratch manager in force at the moment.
    const Brv::CMemoryManagerSwitcher defaultManager(nullptr);
    for (const auto& [style, symbols] : symbolLists) {
        Brv::CArray<Brv::CUnicodeString, Brv::RuntimeHeap> texts;
        // The empty text takes index 0, so that a number is its own index: 1 finds the first
        // symbol, 3 in NS_UPPER_LETTER finds "C", and 0 shows nothing.
        texts.Add(Brv::CUnicodeString());
        for (const wchar_t symbol : symbols) {
            texts.Add(Brv::CUnicodeString(&symbol, 1));
        }
        numberTextByStyle[style] = std::move(texts);
    }
    // Set only after every style is filled, so a failure on the way makes the next call start
    // over.
    isInitialized = true;
}

Brv::CUnicodeString CListHelper::FormatNumber(TNumberingStyle style, int number) const
{
    switch (style) {
    case NS_DECIMAL:
        return Brv::UnicodeStr(number, 10);
    case NS_UPPER_ROMAN:
        return romanNumber(number, CRomeNumberHelper::RC_Upper);
    case NS_LOWER_ROMAN:
        return romanNumber(number, CRomeNumberHelper::RC_Lower);
    case NS_BULLET:
        return Unicode::CreateStringFromNames(L"blt");
    default:
        break;
    }
    // The style is an index into the table below, so it must be in range first. A style in range
    // that has no symbols finds an empty array and ends with an empty text too.
    if (style < 0 || style >= numberingStyleCount) {
        return Brv::CUnicodeString();
    }
    initIfNeed();
    const auto& texts = numberTextByStyle[style];
    // NS_UPPER_LETTER has 27 entries, 0 to 26: 26 gives "Z", while 27 gives an empty text and does
    // not go on to "AA". The -1 of a level not yet numbered is empty here as well.
    return number >= 0 && number < texts.Size() ? texts[number] : Brv::CUnicodeString();
}

// A percent sign and one digit stand for the number of that level, counted from 0, and a doubled
// percent sign for the sign itself. With decimal levels and the numbers 2 and 3, the text "%0.%1)"
// becomes "2.3)".
Brv::CUnicodeString CListHelper::FormatTemplate(const IListTemplate* listTemplate, const Brv::CArray<int>& numbers) const
{
    Brv::Require(listTemplate != nullptr && !numbers.IsEmpty(), unitName);
    // The count of numbers picks the level whose text is used: three numbers mean level 2.
    const int lastLevel = numbers.Size() - 1;
    Brv::Require(lastLevel < listTemplate->Count(), unitName);
    const Brv::CUnicodeString text = listTemplate->Item(lastLevel)->GetTemplateText();
    Brv::CUnicodeString result;
    for (int i = 0; i < text.Length(); i++) {
        if (text[i] != L'%') {
            result += text[i];
            continue;
        }
        // At the end of the text this reads its terminator, which is no digit.
        i++;
        if (text[i] == L'%') {
            result += L'%';
            continue;
        }
        Brv::Require(isDigit(text[i]), unitName);
        const int levelIndex = text[i] - L'0';
        // A text can refer to its own level and the outer ones only, as there are no numbers for
        // deeper ones. With two numbers, "%2" fails here.
        Brv::Require(levelIndex <= lastLevel, unitName);
        const IListLevel* const level = listTemplate->Item(levelIndex);
        // The level has its own bullet symbol; FormatNumber knows the style alone and would give
        // the general one.
        if (level->GetNumberingStyle() == NS_BULLET) {
            result += level->GetBulletSymbol();
        } else {
            result += FormatNumber(level->GetNumberingStyle(), numbers[levelIndex]);
        }
    }
    return result;
}

Brv::CUnicodeString CListHelper::FormatListParams(const IListParams* params) const
{
    Brv::Require(params != nullptr, unitName);
    if (params->IsEmpty()) {
        return Brv::CUnicodeString();
    }
    const int level = params->GetLevelIndex();
    // Parameters can name a list before a level is set. Their level is then -1, which would leave
    // no numbers for FormatTemplate.
    Brv::Require(level >= 0, unitName);
    const IListTemplate* const listTemplate = params->GetListInstance()->GetListTemplate();
    if (listTemplate == nullptr) {
        return Brv::CUnicodeString();
    }
    Brv::CArray<int> numbers;
    for (int i = 0; i <= level; i++) {
        numbers.Add(params->GetRealListNumber(i));
    }
    return FormatTemplate(listTemplate, numbers);
}
