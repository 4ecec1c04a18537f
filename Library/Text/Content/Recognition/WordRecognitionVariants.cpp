/*
 * Turns the recognizer's variants of a word into objects that can be kept and archived. Each
 * variant copies its reading and, when a map of character variants is given, builds an array with
 * the parameters of its characters. The variants of one word share a table of language names,
 * which is therefore archived before them and handed to each one on construction. The version is
 * read once for the whole list and passed down, as it decides how the characters are loaded.
 */
#include "Text/Content/Recognition/WordRecognitionVariants.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/RecordHelpers.h"
#include "Interfaces/Recognizer/RecognizedWord.h"
#include "Text/Content/Recognition/RecognizedCharParams.h"
#include "Text/Content/Recognition/RecognizedCharParamsStorage.h"
#include "Text/Content/Recognition/TextCharacterVariants.h"

namespace {

constexpr const wchar_t* unitName = L"Text/WordRecognitionVariants";

const Brv::CClassRegistrar<CWordRecognitionVariants> registrar(L"Text.WordRecognitionVariants");

struct CFlagPair {
    unsigned Recognizer;
    unsigned Attribute;
};

// The recognizer and the attributes use different bits for the same property, so flags are
// translated pair by pair and never copied as a whole.
constexpr CFlagPair wordFlags{ 0x10, 0x1 };
// Character flags 0x101, for example, hold 0x100 and 0x1 and so set the attributes 0x1 and 0x4.
// Flags without a pair here are dropped.
constexpr CFlagPair characterFlags[] = {
    { 0x100, 0x1 },
    { 0x200, 0x2 },
    { 0x1, 0x4 },
    { 0x400, 0x8 },
    { 0x2, 0x10 },
    { 0x4, 0x20 },
    { 0x8, 0x40 },
    { 0x10, 0x80 },
    { 0x20, 0x100 },
    { 0x40, 0x200 },
    { 0x40000, 0x1000 },
    { 0x2000, 0x4000 },
    { 0x8000, 0x8000 },
    { 0x10000, 0x800000 },
};

void setAttribute(IBinaryAttributes& target, const CFlagPair& flag, unsigned recognizerFlags)
{
    // The first argument selects the bit, the second gives its new value. A missing flag thus
    // clears the attribute, which matters because one parameters object serves a whole word.
    target.ChangeAttributes(flag.Attribute, (recognizerFlags & flag.Recognizer) != 0 ? flag.Attribute : 0);
}

void setVariants(CRecognizedCharParams& params, const CRecognizerTextCharacter& character,
    const IWordRecognitionVariants::CCharacterVariantsMap& characterVariants)
{
    // The object still has the variants of the previous character, so their absence must be set
    // too, with -1 as the choice.
    if (character.Variants == nullptr) {
        params.SetCharacterRecognitionVariants(nullptr, -1);
    } else {
        // The map leads from the recognizer's variants to the object that is kept in their place;
        // the chosen index is carried over as it is.
        params.SetCharacterRecognitionVariants(characterVariants.Get(character.Variants), character.ChosenVariant);
    }
}

} // namespace

CWordRecognitionVariant::CWordRecognitionVariant(CSharedLanguageNames* languageNames) :
    languageNames(languageNames)
{
}

// The source is read while the members are initialized, so it must not be null. The map may be
// null: then no array is made, and GetCharParams gives cleaned parameters.
CWordRecognitionVariant::CWordRecognitionVariant(const IRecognizerTextWordVariant* source,
    const CCharacterVariantsMap* characterVariants, CSharedLanguageNames* languageNames) :
    languageNames(languageNames),
    reading(*source)
{
    setAttribute(*this, wordFlags, source->GetAttributes());
    if (characterVariants != nullptr) {
        readCharParams(source, *characterVariants);
    }
}

void CWordRecognitionVariant::readCharParams(
    const IRecognizerTextWordVariant* source, const CCharacterVariantsMap& characterVariants)
{
    charParams = std::make_unique<CRecognizedCharParamsArrayForWordVariant>(*languageNames);
    // One object is refilled for each character. Language name and base line belong to the word
    // and are set once; whatever differs between characters must be set in every round of the
    // loop.
    const Brv::CPtr<CRecognizedCharParams> params(new CRecognizedCharParams);
    params->SetLanguageName(source->GetLanguageName());
    params->SetBaseLine(source->GetBaseline());
    const IRecognizerTextCharacters* const characters = source->GetCharacters();
    for (int i = 0; i < characters->Count(); i++) {
        const CRecognizerTextCharacter& character = *characters->Item(i);
        params->SetLanguage(character.Language);
        for (const CFlagPair& flag : characterFlags) {
            setAttribute(*params, flag, character.Flags);
        }
        setVariants(*params, character, characterVariants);
        charParams->Add(params);
    }
}

void CWordRecognitionVariant::GetCharParams(int index, IRecognizedCharParams* params) const
{
    if (charParams != nullptr) {
        charParams->Get(index, Brv::CheckedCast<CRecognizedCharParams>(params));
    } else {
        // Without an array the caller's object is cleaned, so that it doesn't keep values from an
        // earlier call. The index isn't checked in this case.
        params->Clean();
    }
}

void CWordRecognitionVariant::Serialize(Brv::CArchive& archive, int version)
{
    SerializeAttributes(archive, *this);
    reading.Serialize(archive);
    // When storing, this tells whether an array follows; when loading, the archive overwrites it.
    bool hasCharParams = charParams != nullptr;
    archive.Serialize(hasCharParams);
    if (archive.IsLoading()) {
        // The old array goes even if the archive has none, so a loaded variant never mixes its new
        // reading with old characters.
        charParams.reset();
        if (hasCharParams) {
            charParams = std::make_unique<CRecognizedCharParamsArrayForWordVariant>(*languageNames);
        }
    }
    if (!hasCharParams) {
        return;
    }
    if (version == 0) {
        loadOldCharParams(archive);
    } else {
        charParams->Serialize(archive, version);
    }
}

// They were kept like those of a recognized text.
void CWordRecognitionVariant::loadOldCharParams(Brv::CArchive& archive)
{
    CRecognizedCharParamsArray oldParams(*languageNames);
    // The old array has a version of its own in the archive, apart from the version of the word's
    // variants. It must be read before the array itself.
    const int version = archive.SerializeVersion(6);
    oldParams.Serialize(archive, version);
    const Brv::CPtr<CRecognizedCharParams> character(new CRecognizedCharParams);
    for (int i = 0; i < oldParams.Size(); i++) {
        // The characters are moved over one at a time through a single object, as the two arrays
        // are of different types.
        oldParams.Get(i, character);
        charParams->Add(character);
    }
}

void CWordRecognitionVariants::Create(const IRecognizerTextWord* word)
{
    create(word, nullptr);
}

void CWordRecognitionVariants::Create(const IRecognizerTextWord* word, const CCharacterVariantsMap& characterVariants)
{
    create(word, &characterVariants);
}

// Appends to the variants that are there. The new ones are first gathered in an array of their
// own, so a failure halfway through the source leaves this object as it was.
void CWordRecognitionVariants::create(const IRecognizerTextWord* word, const CCharacterVariantsMap* characterVariants)
{
    const IRecognizerTextWordVariants* const source = word->GetVariants();
    Brv::Require(source != nullptr, unitName);
    Brv::CObjectArray<CWordRecognitionVariant> created;
    created.SetBufferSize(source->Count());
    for (int i = 0; i < source->Count(); i++) {
        created.Add(new CWordRecognitionVariant(source->Item(i), characterVariants, languageNames));
    }
    // Room is made for both lists before the insertion: with 2 variants kept and 3 created, for 5.
    variants.SetBufferSize(variants.Size() + created.Size());
    variants.InsertAt(created, variants.Size());
}

void CWordRecognitionVariants::Serialize(Brv::CArchive& archive)
{
    const int version = SerializeRecParamsVersion(archive);
    if (archive.IsLoading()) {
        // Variants that someone still holds keep the old names.
        variants.DeleteAll();
        languageNames = new CSharedLanguageNames;
    }
    // The names come before the variants, whose characters refer to them.
    languageNames->Serialize(archive);
    if (!archive.IsLoading()) {
        archive << variants.Size();
        for (CWordRecognitionVariant* const variant : variants) {
            variant->Serialize(archive, version);
        }
        return;
    }
    const int count = archive.ReadCount(sizeof(void*));
    for (int i = 0; i < count; i++) {
        const Brv::CPtr<CWordRecognitionVariant> variant(new CWordRecognitionVariant(languageNames));
        variant->Serialize(archive, version);
        variants.Add(variant);
    }
}
