/*
 * Turns a recognizer's alternatives for characters and words into objects that a text keeps, and
 * stores and loads them. Creating walks the recognizer's list and appends one element for each
 * entry. A word's list passes itself as owner to its variants, whose character formatting is built
 * on that owner. Storing and loading share one path, in which the text version decides which
 * fields the archive holds.
 */
#include "OldText/RecognitionVariants.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/RecordHelpers.h"
#include "Interfaces/Recognizer/RecognizedWord.h"
#include "OldText/CharParams.h"
#include "OldText/CharParamsArray.h"

namespace OldText {

namespace {

constexpr const wchar_t* unitName = L"OldText/OldTextRecVariants";

const Brv::CClassRegistrar<CTextCharacterVariants> textCharVarsRegistrar(L"TextCharVariants");
const Brv::CClassRegistrar<CWordRecognitionVariants> wordVarsRegistrar(L"WordVariants");

// Sound archives nest once.
constexpr int mostNestedVariants = 16;

// Which attribute of a character follows which flag of the recognizer's.
constexpr struct {
    unsigned Flag;
    unsigned Attribute;
} CharacterFlags[] = {
    { 0x100, 0x1 },
    { 0x1, 0x2 },
    { 0x2, 0x4 },
    { 0x4, 0x8 },
    { 0x8, 0x10 },
    { 0x10, 0x20 },
    { 0x20, 0x40 },
};

// Flags without a pair in the table are dropped. Flags of 0x101, for example, match the first two
// pairs and give 0x1 | 0x2 = 0x3. All seven pairs together give 0x7F, which is the mask that the
// caller replaces.
unsigned attributesOf(const CRecognizerTextCharacter& character)
{
    unsigned attributes = 0;
    for (const auto& pair : CharacterFlags) {
        attributes |= (character.Flags & pair.Flag) != 0 ? pair.Attribute : 0;
    }
    return attributes;
}

} // namespace

void CTextCharacterVariants::Create(const ICharacterRecognitionVariants* source)
{
    Brv::Require(source != nullptr, unitName);
    for (int i = 0; i < source->Count(); i++) {
        variants.Add(*source->Item(i));
    }
}

void CTextCharacterVariants::Serialize(Brv::CArchive& archive)
{
    Brv::Require(archive.IsLoading(), unitName);
    // The fixed 16 selects the branch that reads a value with each variant, whatever the version
    // of the text around it.
    Serialize(archive, 16);
}

void CTextCharacterVariants::Serialize(Brv::CArchive& archive, int textVersion)
{
    int count = variants.Size();
    archive.Serialize(count);
    if (archive.IsLoading()) {
        // A count of zero or less that comes from an archive adds nothing and is no error.
        if (count < 1) {
            return;
        }
        archive.CheckCount(count, sizeof(CCharacterRecognitionVariant));
        variants.SetSize(variants.Size() + count);
    }
    // When storing, the size equals the count and the loop begins at 0. When loading, the array
    // has already grown, so only new elements are read: with 3 there and 2 loaded, i runs from 3
    // to 4.
    for (int i = variants.Size() - count; i < variants.Size(); i++) {
        if (textVersion >= 16) {
            variants[i].Serialize(archive);
        } else {
            variants[i].SerializeWithoutValue(archive);
            variants[i].Value = 0xFFFF;
        }
    }
}

CWordRecognitionVariant::CWordRecognitionVariant(const CWordRecognitionVariants* owner) :
    owner(owner)
{
}

CWordRecognitionVariant::CWordRecognitionVariant(const CWordRecognitionVariants* owner, const IRecognizerTextWordVariant* source) :
    owner(owner),
    reading(*source)
{
    // The first argument limits the change to bit 0x1; the recognizer's 0x10 decides its value.
    ChangeAttributes(0x1, (source->GetAttributes() & 0x10) != 0 ? 0x1 : 0);
}

// Every character starts with the formatting that the word has in its text.
CWordRecognitionVariant::CWordRecognitionVariant(const CWordRecognitionVariants* owner, const IRecognizerTextWordVariant* source,
    const ICharParams* params, const IWordRecognitionVariants::CCharacterVariantsMap& characterVariants) :
    CWordRecognitionVariant(owner, source)
{
    charParams = std::make_unique<CCharParamsArray>(owner);
    CCharParams character;
    const IRecognizerTextCharacters* const characters = source->GetCharacters();
    for (int i = 0; i < characters->Count(); i++) {
        const CRecognizerTextCharacter& recognized = *characters->Item(i);
        // The same object serves all characters, so this copy also wipes out what the previous
        // character left in it.
        character.CopyFrom(params);
        character.SetLanguage(recognized.Language);
        // The mask covers all seven mapped bits, so those that the recognizer did not set are
        // cleared even if the word's formatting has them.
        character.ChangeAttributes(0x7F, attributesOf(recognized));
        character.SetCharacterRecognitionVariants(characterVariants.Get(recognized.Variants), recognized.ChosenVariant);
        charParams->Insert(i, &character, true);
    }
    // The word variants of these characters are their owner.
    charParams->Discard(CP_WordVariants);
}

CWordRecognitionVariant::~CWordRecognitionVariant() = default;

void CWordRecognitionVariant::GetCharParams(int index, ICharParams* target) const
{
    if (charParams != nullptr) {
        charParams->Get(index, target);
    } else {
        const CCharParams defaultParams;
        target->CopyFrom(&defaultParams);
    }
}

void CWordRecognitionVariant::Serialize(Brv::CArchive& archive, int textVersion)
{
    if (textVersion >= 26) {
        SerializeAttributes(archive, *this);
    }
    reading.Serialize(archive);

    // Before version 16 the archive has no flag and the formatting follows in any case, so loading
    // starts from true. From 16 on, the value read takes its place.
    bool hasCharParams = archive.IsLoading() || charParams != nullptr;
    if (textVersion >= 16) {
        archive.Serialize(hasCharParams);
    }
    if (!hasCharParams) {
        return;
    }
    if (archive.IsLoading()) {
        charParams = std::make_unique<CCharParamsArray>(owner);
    }
    charParams->Serialize(archive, textVersion);
}

void CWordRecognitionVariants::Create(const IRecognizerTextWord* word)
{
    const IRecognizerTextWordVariants* const source = word->GetVariants();
    Brv::Require(source != nullptr, unitName);
    for (int i = 0; i < source->Count(); i++) {
        variants.Add(new CWordRecognitionVariant(this, source->Item(i)));
    }
}

void CWordRecognitionVariants::Create(const IRecognizerTextWord* word, const ICharParams* params,
    const CCharacterVariantsMap& characterVariants)
{
    const IRecognizerTextWordVariants* const source = word->GetVariants();
    Brv::Require(source != nullptr, unitName);
    for (int i = 0; i < source->Count(); i++) {
        variants.Add(new CWordRecognitionVariant(this, source->Item(i), params, characterVariants));
    }
}

// Nothing around it means depth 0. Depth 16 is still accepted, 17 raises the error.
void CWordRecognitionVariants::NestIn(const Brv::CArchive& archive, const CWordRecognitionVariants* outer)
{
    depth = outer != nullptr ? outer->depth + 1 : 0;
    if (depth > mostNestedVariants) {
        archive.RaiseBadArchive();
    }
}

void CWordRecognitionVariants::Serialize(Brv::CArchive& archive, int textVersion)
{
    // The names come before the variants, whose formatting refers to them.
    names.Serialize(archive);
    int count = variants.Size();
    archive.Serialize(count);
    if (archive.IsStoring()) {
        for (const Brv::CPtr<CWordRecognitionVariant>& variant : variants) {
            variant->Serialize(archive, textVersion);
        }
        return;
    }
    // A negative count is checked as 0, and the loop below then does not run.
    archive.CheckCount(std::max(count, 0));
    for (int i = 0; i < count; i++) {
        variants.Add(new CWordRecognitionVariant(this));
        variants.Last()->Serialize(archive, textVersion);
    }
}

} // namespace OldText
