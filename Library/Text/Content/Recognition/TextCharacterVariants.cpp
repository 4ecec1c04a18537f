/*
 * Keeps copies of a character's recognition variants and archives them as a version, a count and
 * the records. Filling from a source and loading both append, so neither replaces earlier
 * variants.
 */
#include "Text/Content/Recognition/TextCharacterVariants.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/Recognizer/RecognizedWord.h"

namespace {

constexpr const wchar_t* unitName = L"Text/TextCharacterVariants";

const Brv::CClassRegistrar<CTextCharacterVariants> registrar(L"Text.TextCharacterVariants");

} // namespace

int SerializeRecParamsVersion(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(CurrentRecParamsVersion);
    if (version >= 1 && version <= 6) {
        archive.RaiseBadArchive();
    }
    return version;
}

void CTextCharacterVariants::Create(const ICharacterRecognitionVariants* source)
{
    Brv::Require(source != nullptr, unitName);
    // Room for the old and the new items together, since the copies go behind what is already
    // there.
    variants.SetBufferSize(variants.Size() + source->Count());
    for (int i = 0; i < source->Count(); i++) {
        variants.Add(*source->Item(i));
    }
}

void CTextCharacterVariants::Serialize(Brv::CArchive& archive)
{
    // Called for its check of the version; the number isn't passed on, as the list is read alike
    // for each accepted one.
    SerializeRecParamsVersion(archive);
    if (!archive.IsLoading()) {
        archive << variants.Size();
        for (CCharacterRecognitionVariant& variant : variants) {
            variant.Serialize(archive);
        }
        return;
    }
    const int count = archive.ReadCount(sizeof(CCharacterRecognitionVariant));
    for (int i = 0; i < count; i++) {
        CCharacterRecognitionVariant variant;
        variant.Serialize(archive);
        variants.Add(variant);
    }
}
