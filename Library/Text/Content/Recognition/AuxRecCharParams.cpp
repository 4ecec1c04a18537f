/*
 * Gives one character's auxiliary data on demand. An object bound to a loader copies the data from
 * the loader's array at the first call of Data, DataRW or a storing Serialize, and works on that
 * copy from then on. An unbound one starts from defaults. Loading from an archive drops the
 * binding and replaces the data, with the chosen variant checked on the way.
 */
#include "Text/Content/Recognition/AuxRecCharParams.h"

#include "Text/Content/Recognition/AuxRecognizedCharParamsLoader.h"
#include "Text/Content/Recognition/TextCharacterVariants.h"

namespace {

constexpr const wchar_t* unitName = L"Text/AuxRecCharParams";

} // namespace

void CItalicParams::Serialize(Brv::CArchive& archive)
{
    archive.Serialize(Ratio);
    archive.Serialize(Pair);
    archive.Serialize(Value);
    archive.Serialize(Flag);
}

CRecVariantsWithIndex::CRecVariantsWithIndex(const ITextCharacterVariants* variants, int index) :
    variants(variants),
    index(index)
{
    // Index -1 stands for no variants, so a null pointer with 0 or a real one with -1 is refused.
    Brv::Require((variants != nullptr) == (index != -1), unitName);
}

void CRecVariantsWithIndex::Serialize(Brv::CArchive& archive)
{
    bool hasVariants = variants != nullptr;
    archive.Serialize(hasVariants);
    if (!archive.IsLoading()) {
        if (hasVariants) {
            archive << *variants << index;
        }
        return;
    }
    *this = {};
    if (hasVariants) {
        const Brv::CPtr<CTextCharacterVariants> loaded(new CTextCharacterVariants);
        archive >> *loaded;
        int loadedIndex = -1;
        archive >> loadedIndex;
        *this = Loaded(archive, loaded, loadedIndex);
    }
}

CRecVariantsWithIndex CRecVariantsWithIndex::Loaded(const Brv::CArchive& archive, const ITextCharacterVariants* variants, int index)
{
    // With three variants the indexes 0 to 2 pass, while 3 and -1 are bad data. Without variants
    // just -1 passes.
    if (variants == nullptr ? index != -1 : index < 0 || index >= variants->Count()) {
        archive.RaiseBadArchive();
    }
    return { variants, index };
}

// Defined here, where the loader's type is complete; the header only declares it.
CAuxRecCharParams::CAuxRecCharParams() = default;
CAuxRecCharParams::CAuxRecCharParams(const CAuxRecCharParams& other) = default;
CAuxRecCharParams& CAuxRecCharParams::operator=(const CAuxRecCharParams& other) = default;
CAuxRecCharParams::~CAuxRecCharParams() = default;

CAuxRecCharParams::CAuxRecCharParams(CAuxRecognizedCharParamsLoader* loader, int index) :
    loader(loader),
    index(index)
{
    Brv::Require((loader != nullptr) == (index != -1), unitName);
}

const CAuxCharData& CAuxRecCharParams::Data() const
{
    // The flag is set after the fetch, so a fetch that throws is tried again at the next call.
    // Without a loader the defaults count as loaded.
    if (!isLoaded) {
        if (loader != nullptr) {
            data = loader->GetAuxData().Get(index);
        }
        isLoaded = true;
    }
    return data;
}

CAuxCharData& CAuxRecCharParams::DataRW()
{
    // Fetches first; otherwise a later Data would overwrite the caller's changes with those of the
    // text.
    Data();
    return data;
}

void CAuxRecCharParams::Clean()
{
    *this = {};
}

void CAuxRecCharParams::Serialize(Brv::CArchive& archive)
{
    if (!archive.IsLoading()) {
        // Data that equals the defaults is stored as version 0 with nothing after it. The call
        // also fetches the data, which the lines below use directly.
        const int version = Data() == CAuxCharData() ? 0 : 1;
        archive.SerializeVersion(version);
        if (version >= 1) {
            archive << Brv::CPtr<const ITextCharacterVariants>(data.Variants.Variants()) << data.Variants.Index();
            archive << data.WordVariants << data.Region << data.Italic;
        }
        return;
    }
    Clean();
    const int version = archive.SerializeVersion(1);
    if (version >= 1) {
        Brv::CPtr<const ITextCharacterVariants> variants;
        int variantsIndex = -1;
        // Filled aside, so that a bad archive leaves this object clean and not half loaded.
        CAuxCharData loaded;
        archive >> variants >> variantsIndex;
        loaded.Variants = CRecVariantsWithIndex::Loaded(archive, variants, variantsIndex);
        archive >> loaded.WordVariants >> loaded.Region >> loaded.Italic;
        data = loaded;
    }
    // Version 0 counts as loaded too: its defaults are data to hand over.
    isLoaded = true;
}
