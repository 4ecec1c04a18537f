/*
 * Keeps the characters of one reading in two parallel arrays, runs of small records and a list of
 * variants, both with one entry for each character. Language names go into a table that the owner
 * shares and archives.
 */
#include "Text/Content/Recognition/RecognizedCharParamsArrayForWordVariant.h"

#include "Text/Content/Recognition/RecognizedCharParams.h"
#include "Text/Content/Recognition/RunsArchive.h"

namespace {

constexpr const wchar_t* unitName = L"Text/RecognizedCharParamsArrayForWordVariant";

} // namespace

void CRecCharParamsForWordVariant::Serialize(Brv::CArchive& archive)
{
    archive.Serialize(Attributes);
    archive.Serialize(Language);
    archive.Serialize(LanguageName);
    archive.Serialize(BaseLine);
}

// Not const, because a new language name is added to the shared table.
CRecCharParamsForWordVariant CRecognizedCharParamsArrayForWordVariant::makeParams(const CRecognizedCharParams& character)
{
    return {
        .Attributes = character.GetAllAttributes(),
        .Language = character.GetLanguage(),
        .LanguageName = languageNames.IndexOf(character.GetLanguageName()),
        .BaseLine = static_cast<short>(character.GetBaseLine()),
    };
}

// Rectangle, colors, tab information and other values that are not kept here stay as they were in
// the object.
void CRecognizedCharParamsArrayForWordVariant::Get(int index, CRecognizedCharParams* character) const
{
    const CRecCharParamsForWordVariant& found = params.GetAt(index);
    // The masks are complementary, so no bit of an earlier character survives: Attributes of 5
    // give exactly 5.
    character->ChangeAttributes(~found.Attributes, found.Attributes);
    character->SetLanguage(found.Language);
    character->SetLanguageName(languageNames.NameAt(found.LanguageName));
    character->SetBaseLine(found.BaseLine);
    // Removes the region, word variants and italic parameters of an earlier character before the
    // variants are set.
    character->Aux().Clean();
    character->Aux().DataRW().Variants = variants[index];
}

void CRecognizedCharParamsArrayForWordVariant::Add(const CRecognizedCharParams* character)
{
    // Room is made first, so that params does not grow and variants then fail to follow.
    variants.Reserve(1);
    params.Add(makeParams(*character), 1);
    variants.Add(character->Aux().LoadedData().Variants);
}

void CRecognizedCharParamsArrayForWordVariant::Set(int index, const CRecognizedCharParams* character)
{
    params.SetAt(makeParams(*character), index);
    variants[index] = character->Aux().LoadedData().Variants;
}

void CRecognizedCharParamsArrayForWordVariant::Serialize(Brv::CArchive& archive, int version)
{
    Brv::Require(version >= 7, unitName);
    if (!archive.IsLoading()) {
        archive << params.Groups();
        for (const CRecVariantsWithIndex& characterVariants : variants) {
            archive << characterVariants;
        }
        return;
    }
    LoadRuns(archive, params, [&](CRecCharParamsForWordVariant& value) {
        archive >> value;
        // The owner must load the names before this, or good indexes would be taken for bad ones
        // and lost.
        if (!languageNames.Contains(value.LanguageName)) {
            value.LanguageName = CLanguageNames::NoName;
        }
    });
    variants.DeleteAll();
    // The number of variants is not stored but follows from the runs: runs of 3 and 2 characters
    // mean 5 entries.
    for (int i = 0; i < params.Size(); i++) {
        CRecVariantsWithIndex characterVariants;
        archive >> characterVariants;
        variants.Add(characterVariants);
    }
}
