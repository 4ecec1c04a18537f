/*
 * Holds the parameters of one character as plain fields and can take them all over from another
 * ICharParams. Most setters just store; those for the language and the character variants check
 * first, and the spacing is the sum of two stored parts. The extended recognition attributes
 * aren't stored: GetExtendedRecAttributes packs them from the character and word variants on each
 * call, and their setter can only clear the variants.
 */
#include "OldText/CharParams.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "BrevoObjects/Setup.h"
#include "Languages/Languages.h"
#include "Languages/OldGlossaneSupport.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>

namespace OldText {

namespace {

constexpr const wchar_t* unitName = L"OldText/OldTextCharParams";

const Brv::CClassRegistrar<CCharParams> charParamsRegistrar(L"CharParams");

Brv::CCacheSetup<Brv::CUnicodeString> DefaultFontName(L"Engine\\DebugOptions", L"DefaultFontName", L"Times New Roman",
    Brv::UserSetup, Brv::DefaultRegistryView);

constexpr bool isOneOf(unsigned number, std::initializer_list<unsigned> numbers)
{
    return std::find(numbers.begin(), numbers.end(), number) != numbers.end();
}

// The low 16 bits, at most 32767; a damaged archive may hold any number.
CExtendedRecAttributes toField(double value)
{
    // Casting NaN or a number out of range to int is undefined, hence the tests before the cast.
    // 300.7 gives 300, 40000 gives 32767 and -5 wraps to 65531.
    if (std::isnan(value)) {
        return 0;
    }
    if (value >= 32768) {
        return 32767;
    }
    return value <= -2147483648.0 ? 0 : static_cast<unsigned short>(static_cast<int>(value));
}

CExtendedRecAttributes flagsOfWord(const IWordRecognitionVariant& word)
{
    const unsigned modelType = static_cast<unsigned>(word.GetModelType());
    CExtendedRecAttributes flags = (word.GetAllAttributes() & 0x1) != 0 ? 0x4 : 0;
    flags |= modelType < 2 ? 0x8 : 0;
    // Types 5, 8, 11 and 16 are in both lists and get 0x30, while 4 gets only 0x10 and 9 gets
    // neither.
    flags |= isOneOf(modelType, { 4, 5, 8, 11, 16 }) ? 0x10 : 0;
    flags |= isOneOf(modelType, { 2, 3, 5, 6, 7, 8, 10, 11, 14, 15, 16 }) ? 0x20 : 0;
    return flags;
}

} // namespace

CCharParams::CCharParams() :
    fontName(DefaultFontName.Get()),
    language(Languages::GetSystemDefaultLanguage())
{
}

// Writes the fields directly, so the checks of SetLanguage and SetCharacterRecognitionVariants
// don't run, and the source's user marks replace those held here.
void CCharParams::CopyFrom(const ICharParams* source)
{
    modifiedByUser = source->WhatModifiedByUser();
    IBinaryAttributes::ChangeAttributes(~0u, source->GetAllAttributes());
    languageName = source->GetLanguageName();
    fontName = source->GetFontName();
    fontFamily = source->GetFontFamily();
    fontSize = source->GetFontSize();
    horizontalScale = source->GetHorizontalScale();
    baseSpacing = source->GetBaseSpacing();
    deltaSpacing = source->GetDeltaSpacing();
    characterHeight = source->GetCharacterHeight();
    baseLine = source->GetBaseLine();
    color = source->GetColor();
    language = source->GetLanguage();
    rect = source->GetRect();
    synthesisParams = source->GetSynthesisCharParams();
    fontStyleId = source->GetFontStyleId();
    characterVariants = source->GetCharacterRecognitionVariants();
    variantIndex = source->GetRecognitionVariantsIndex();
    wordVariants = source->GetWordRecognitionVariants();
}

short CCharParams::GetLanguageId() const
{
    return OldGlossaneSupport::GetLanguageIdFromLANGID(GetLanguage());
}

void CCharParams::SetLanguageId(short id)
{
    language = OldGlossaneSupport::GetLANGIDFromLanguage(id);
}

void CCharParams::SetLanguage(unsigned short newLanguage)
{
    Brv::Require(newLanguage == NoLanguage || Languages::IsValidId(newLanguage), unitName);
    language = newLanguage;
}

void CCharParams::SetFont(const Brv::CUnicodeString& name, TFontFamily family)
{
    fontName = name;
    fontFamily = family;
}

// Adds as unsigned, where overflow wraps: 2147483647 and 1 give -2147483648 instead of undefined
// behaviour.
int CCharParams::GetSpacing() const
{
    // Any two numbers may come from an archive.
    return static_cast<int>(static_cast<unsigned>(baseSpacing) + static_cast<unsigned>(deltaSpacing));
}

void CCharParams::SetSpacing(int base, int delta)
{
    baseSpacing = base;
    deltaSpacing = delta;
}

void CCharParams::SetCharacterRecognitionVariants(const ITextCharacterVariants* variants, int index)
{
    // The index is -1 exactly when there are no variants; GetExtendedRecAttributes uses it without
    // a check of its own.
    Brv::Require(variants == nullptr ? index == -1 : index >= 0 && index < variants->Count(), unitName);
    characterVariants = variants;
    variantIndex = index;
}

CExtendedRecAttributes CCharParams::GetExtendedRecAttributes() const
{
    if (characterVariants == nullptr || wordVariants == nullptr || wordVariants->Count() == 0) {
        return NULL_EXT_REC_ATTRIBUTES;
    }
    const CCharacterRecognitionVariant& variant = *characterVariants->Item(variantIndex);
    const IWordRecognitionVariant& word = *wordVariants->Item(0);

    // Bit 0 says that there is something here. The flags take bits 0 to 5, the variant's two
    // numbers start at bits 16 and 24, the two word fields at 32 and 48. Each is widened to 64
    // bits before its shift, which would otherwise lose the high bits.
    CExtendedRecAttributes attributes = 1 | flagsOfWord(word);
    attributes |= (GetAllAttributes() & 0x8000) != 0 ? 0x2 : 0;
    attributes |= static_cast<CExtendedRecAttributes>(variant.Value & 0xFF) << 16;
    attributes |= static_cast<CExtendedRecAttributes>(variant.SecondByte) << 24;
    // The cast comes before the minus sign, so that the smallest integer can be negated too. A
    // quality of -7 is stored as 7.
    attributes |= toField(-static_cast<double>(word.GetAdditionalQuality())) << 32;
    attributes |= toField(std::round(word.GetMeanStrokeWidth())) << 48;
    return attributes;
}

void CCharParams::SetExtendedRecAttributes(CExtendedRecAttributes attributes)
{
    // Takes only values with bit 0 clear, as a packed value doesn't hold enough to rebuild the
    // variants it came from.
    Brv::Require((attributes & 1) == 0, unitName);
    SetCharacterRecognitionVariants(nullptr, -1);
    SetWordRecognitionVariants(nullptr);
}

} // namespace OldText
