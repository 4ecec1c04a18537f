#include "Layout/ExtendedInfo.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/RecordHelpers.h"
#include "Layout/ObsoletePageStructure.h"

void CExtendedLayoutInfoImpl::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    archive.Serialize(doublePagesSplitPosition);
    archive.Serialize(imagePreprocessingData);
    archive.Serialize(synthesisStyleInfo);
    if (version == 0) {
        LoadV6Garbage(archive);
    }
}

void CExtendedBlockInfoImpl::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(2);
    if (version < 2) {
        SkipValue<int>(archive);
    }
    if (version >= 1) {
        archive.Serialize(inBlockFontStyleData);
    }
}

void CExtendedTextInfoImpl::Serialize(Brv::CArchive& archive)
{
    if (archive.SerializeVersion(1) == 0) {
        archive.ReadObject();
    }
}

void CExtendedParagraphInfoImpl::Serialize(Brv::CArchive& archive)
{
    if (archive.SerializeVersion(1) == 0) {
        SkipValue<int>(archive);
    }
}

static const Brv::CClassRegistrar<CExtendedLayoutInfoImpl> layoutRegistrar(L"Vandrel.ExtendedLayoutInfo");
static const Brv::CClassRegistrar<CExtendedBlockInfoImpl> blockRegistrar(L"Vandrel.ExtendedBlockInfo");
static const Brv::CClassRegistrar<CExtendedTextInfoImpl> textRegistrar(L"Vandrel.ExtendedTextInfo");
static const Brv::CClassRegistrar<CExtendedParagraphInfoImpl> paragraphRegistrar(L"Vandrel.ExtendedParagraphInfo");
