/*
 * Copies, resets, checks and archives the values of one character. Copying and cleaning assign the
 * whole object at once, and one Serialize serves both directions, with branches for older
 * versions.
 */
#include "Text/Content/Recognition/RecognizedCharParams.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Languages/Languages.h"

namespace {

constexpr const wchar_t* unitName = L"Text/RecognizedCharParams";
constexpr unsigned short noLanguage = 255;

const Brv::CClassRegistrar<CRecognizedCharParams> registrar(L"Text.RecognizedCharParams");

} // namespace

void CRecognizedTabInfo::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    archive.SerializeSmallValue(Value1);
    archive.SerializeSmallValue(Value2);
    archive.Serialize(Value3);
    archive.Serialize(Value4);
}

// Clean assigns a new object, so it too ends with the system's default language and not with 255.
CRecognizedCharParams::CRecognizedCharParams() :
    language(Languages::GetSystemDefaultLanguage())
{
}

void CRecognizedCharParams::CopyFrom(const IRecognizedCharParams* source)
{
    // With its bond to a recognized text, from which nothing is fetched for this.
    *this = *Brv::CheckedCast<CRecognizedCharParams>(source);
}

void CRecognizedCharParams::Clean()
{
    *this = {};
}

void CRecognizedCharParams::SetLanguage(unsigned short newLanguage)
{
    Brv::Require(newLanguage == noLanguage || Languages::IsValidId(newLanguage), unitName);
    language = newLanguage;
}

void CRecognizedCharParams::SetCharacterRecognitionVariants(const ITextCharacterVariants* variants, int index)
{
    // No variants go only with -1. A list of 3 takes 0 to 2, and an empty list takes no index at
    // all.
    Brv::Require(variants == nullptr ? index == -1 : index >= 0 && index < variants->Count(), unitName);
    aux.DataRW().Variants = { variants, index };
}

void CRecognizedCharParams::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(2);
    archive.Serialize(language);
    archive.Serialize(languageName);
    unsigned short shape = static_cast<unsigned short>(shapeCode);
    if (version >= 2) {
        archive.Serialize(shape);
    }
    archive.Serialize(baseLine);
    archive.Serialize(color);
    archive.Serialize(clusteredColor);
    if (version >= 1) {
        archive.Serialize(preFontSize);
    } else {
        // The object may be refilled, so a size from its last use must not survive an archive that
        // has none.
        preFontSize = 0;
    }
    archive.Serialize(rect);
    archive.Serialize(tabInfo);
    archive.Serialize(synthesisParams);
    archive.Serialize(aux);
    if (archive.IsLoading()) {
        // Only when loading: shape is a 16-bit copy, and writing it back after storing would cut a
        // wider code, such as 0x1F600 to 0xF600.
        shapeCode = version >= 2 ? shape : 0;
    }
}
