/*
 * Answers questions about a Windows language identifier by turning it into an ICU locale and
 * reading the data of that locale. Names, character sets and the search for the nearest language
 * go through localeOf, which decides whether an identifier is known. The sets of letters and
 * punctuation are the locale's exemplar characters, filtered by their Unicode properties. Code
 * pages come from two fixed tables instead, so they do not depend on ICU knowing the language.
 * Nothing is kept between calls.
 */
#include "Languages/Languages.h"

#include "ObjectLibrary/Format.h"

#include <unicode/uchar.h>
#include <unicode/uloc.h>
#include <unicode/ulocdata.h>
#include <unicode/uniset.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <iterator>
#include <memory>
#include <string>

namespace {

constexpr unsigned short noLanguage = 255;
constexpr unsigned short englishOfUS = 0x0409;
constexpr unsigned short primaryMask = 0x3FF;
// Variants start above the 10 bits of the primary language, so this is variant 1: with German,
// 0x07, it gives 0x0407.
constexpr unsigned short mainVariant = 0x400;
constexpr wchar_t softHyphen = 0xAD;

// The locale of a language, empty when the language is unknown. ICU answers many unknown
// identifiers with a locale that is merely near; only a known one leads back to itself.
std::string localeOf(unsigned short id)
{
    char name[ULOC_FULLNAME_CAPACITY] = {};
    UErrorCode error = U_ZERO_ERROR;
    uloc_getLocaleForLCID(id, name, std::size(name), &error);
    return id != 0 && U_SUCCESS(error) && uloc_getLCID(name) == id ? std::string(name) : std::string();
}

struct CLocaleDataCloser {
    void operator()(ULocaleData* data) const { ulocdata_close(data); }
};
using CLocaleData = std::unique_ptr<ULocaleData, CLocaleDataCloser>;

// Null for an unknown language.
CLocaleData openData(unsigned short id)
{
    const std::string locale = localeOf(id);
    UErrorCode error = U_ZERO_ERROR;
    return CLocaleData(locale.empty() ? nullptr : ulocdata_open(locale.c_str(), &error));
}

// The characters that the language uses, of one type and as far as they belong.
template<class TBelongs>
Brv::CUnicodeSet usedCharacters(const CLocaleData& data, ULocaleDataExemplarSetType type, TBelongs belongs)
{
    Brv::CUnicodeSet result;
    if (data == nullptr) {
        return result;
    }
    icu::UnicodeSet characters;
    UErrorCode error = U_ZERO_ERROR;
    // Exemplar sets list letters in lower case; the option adds their capitals. Sequences of
    // several characters that count as one letter are not part of the ranges, so the loop below
    // leaves them out.
    ulocdata_getExemplarSet(data.get(), characters.toUSet(), USET_ADD_CASE_MAPPINGS, type, &error);
    for (int range = 0; range < characters.getRangeCount(); range++) {
        for (UChar32 character = characters.getRangeStart(range); character <= characters.getRangeEnd(range); character++) {
            if (belongs(character)) {
                result.Add(character);
            }
        }
    }
    return result;
}

void addQuotationMark(Brv::CUnicodeSet& set, const CLocaleData& data, ULocaleDataDelimiterType type)
{
    UChar mark[8] = {};
    UErrorCode error = U_ZERO_ERROR;
    // Takes a mark of exactly one UTF-16 unit. A longer one, such as a mark with a space beside
    // it, is left out, since the set holds single characters.
    if (data != nullptr && ulocdata_getDelimiter(data.get(), type, mark, std::size(mark), &error) == 1) {
        set.Add(mark[0]);
    }
}

// Unicode classes these two as neither opening nor closing, so the tests by category miss them.
// They stand on both sides of a word and belong to prefixes and suffixes alike.
bool isStraightQuotationMark(UChar32 character)
{
    return character == '"' || character == '\'';
}

struct CCodePageOfLanguage {
    unsigned short Id;
    unsigned CodePage;
};

// Variants written otherwise than the main variant of their language.
constexpr CCodePageOfLanguage pagesOfVariants[] = {
    { 0x0404, 950 }, { 0x0C04, 950 }, { 0x1404, 950 }, // Chinese in traditional characters
    { 0x0C1A, 1251 }, { 0x1C1A, 1251 }, { 0x201A, 1251 }, { 0x281A, 1251 }, { 0x301A, 1251 }, // Serbian and Bosnian in Cyrillic
    { 0x082C, 1251 }, { 0x0843, 1251 }, // Azerbaijani and Uzbek in Cyrillic
};

// By primary language; the others are written in 1252.
constexpr CCodePageOfLanguage pagesOfLanguages[] = {
    { 0x05, 1250 }, { 0x0E, 1250 }, { 0x15, 1250 }, { 0x18, 1250 }, { 0x1A, 1250 }, { 0x1B, 1250 }, { 0x1C, 1250 }, { 0x24, 1250 },
    { 0x02, 1251 }, { 0x19, 1251 }, { 0x22, 1251 }, { 0x23, 1251 }, { 0x28, 1251 }, { 0x2F, 1251 }, { 0x3F, 1251 }, { 0x40, 1251 },
    { 0x44, 1251 }, { 0x50, 1251 }, { 0x6D, 1251 }, { 0x85, 1251 },
    { 0x08, 1253 },
    { 0x1F, 1254 }, { 0x2C, 1254 }, { 0x43, 1254 },
    { 0x0D, 1255 },
    { 0x01, 1256 }, { 0x20, 1256 }, { 0x29, 1256 },
    { 0x25, 1257 }, { 0x26, 1257 }, { 0x27, 1257 },
    { 0x2A, 1258 },
    { 0x1E, 874 }, { 0x11, 932 }, { 0x04, 936 }, { 0x12, 949 },
};

// The page of the identifier in the table, or 0.
template<std::size_t Count>
unsigned findCodePage(const CCodePageOfLanguage (&table)[Count], unsigned short id)
{
    const auto place = std::find_if(std::begin(table), std::end(table), [=](const auto& entry) { return entry.Id == id; });
    // No entry has page 0, so 0 is free to mean that nothing was found.
    return place == std::end(table) ? 0 : place->CodePage;
}

} // namespace

namespace Languages {

bool IsValidId(unsigned short id) { return id != noLanguage && id != 0xFFFF; }
unsigned short GetSystemDefaultLanguage() { return englishOfUS; }
unsigned short GetUserDefaultLanguage() { return englishOfUS; }
unsigned short GetPrimaryLanguage(unsigned short id) { return id & primaryMask; }

unsigned short GetId(const wchar_t* name)
{
    for (unsigned short primary = 1; primary < primaryMask; primary++) {
        // The test for a known language comes first because GetDisplayName answers an unknown one
        // with its number, which could equal the name sought. "German" is found at 7 and returned
        // as 0x0407.
        if (!localeOf(primary).empty() && GetDisplayName(primary) == name) {
            return mainVariant | primary;
        }
    }
    return noLanguage;
}

Brv::CUnicodeString GetDisplayName(unsigned short id)
{
    const std::string locale = localeOf(id);
    if (locale.empty()) {
        return Brv::UnicodeStr(static_cast<unsigned>(id), 16);
    }
    UChar name[256] = {};
    UErrorCode error = U_ZERO_ERROR;
    const int length = uloc_getDisplayName(locale.c_str(), "en", name, std::size(name), &error);
    Brv::CUnicodeString result;
    for (int i = 0; i < length; i++) {
        result += static_cast<wchar_t>(name[i]);
    }
    return result;
}

unsigned short GetNearestFromLCID(unsigned locale)
{
    // Keeps the language and drops the sort order in the upper half: 0x10407, German in phone book
    // order, becomes 0x0407.
    const auto id = static_cast<unsigned short>(locale);
    if (!localeOf(id).empty()) {
        return id;
    }
    // An unknown variant falls back to its language alone: 0xFC07 gives 0x07, without a variant.
    const unsigned short primary = GetPrimaryLanguage(id);
    return localeOf(primary).empty() ? englishOfUS : primary;
}

unsigned GetCodePage(unsigned short id, int)
{
    constexpr unsigned latinPage = 1252;
    // The variant must win over the language: 0x0C1A is listed with 1251, while its primary
    // language 0x1A would give 1250. 0x041A is not a listed variant and gets 1250; 0x0409 is in
    // neither table and gets 1252.
    const unsigned ofVariant = findCodePage(pagesOfVariants, id);
    const unsigned ofLanguage = findCodePage(pagesOfLanguages, GetPrimaryLanguage(id));
    return ofVariant != 0 ? ofVariant : ofLanguage != 0 ? ofLanguage : latinPage;
}

Brv::CUnicodeSet GetAlphabet(unsigned short id)
{
    return usedCharacters(openData(id), ULOCDATA_ES_STANDARD, [](UChar32) { return true; });
}

Brv::CUnicodeSet GetPrefixes(unsigned short id)
{
    const CLocaleData data = openData(id);
    Brv::CUnicodeSet result = usedCharacters(data, ULOCDATA_ES_PUNCTUATION, [](UChar32 character) {
        return (U_GET_GC_MASK(character) & (U_GC_PS_MASK | U_GC_PI_MASK)) != 0 || isStraightQuotationMark(character);
    });
    // The category alone is not enough: Swedish opens a quotation with U+201D, which Unicode
    // classes as a closing mark.
    addQuotationMark(result, data, ULOCDATA_QUOTATION_START);
    addQuotationMark(result, data, ULOCDATA_ALT_QUOTATION_START);
    return result;
}

Brv::CUnicodeSet GetSuffixes(unsigned short id)
{
    const CLocaleData data = openData(id);
    Brv::CUnicodeSet result = usedCharacters(data, ULOCDATA_ES_PUNCTUATION, [](UChar32 character) {
        // Full stops, commas and question marks have no closing category; the property for
        // terminal punctuation brings them in.
        return (U_GET_GC_MASK(character) & (U_GC_PE_MASK | U_GC_PF_MASK)) != 0 || isStraightQuotationMark(character)
            || u_hasBinaryProperty(character, UCHAR_TERMINAL_PUNCTUATION);
    });
    // German closes a quotation with U+201C, an opening mark by category, so it gets in only as a
    // delimiter of the locale.
    addQuotationMark(result, data, ULOCDATA_QUOTATION_END);
    addQuotationMark(result, data, ULOCDATA_ALT_QUOTATION_END);
    return result;
}

Brv::CUnicodeSet GetInterwordPunctuators(unsigned short id)
{
    return usedCharacters(openData(id), ULOCDATA_ES_PUNCTUATION,
        [](UChar32 character) { return character == '/' || u_hasBinaryProperty(character, UCHAR_DASH); });
}

Brv::CUnicodeSet GetIgnorableSymbols(unsigned short id)
{
    Brv::CUnicodeSet result;
    // The soft hyphen suits every known language; an unknown one gets an empty set, as in the
    // other functions.
    if (!localeOf(id).empty()) {
        result.Add(softHyphen);
    }
    return result;
}

} // namespace Languages
