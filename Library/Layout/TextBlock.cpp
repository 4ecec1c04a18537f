#include "Layout/TextBlock.h"

#include "Interfaces/RecordHelpers.h"

namespace {

constexpr const wchar_t* unitName = L"Layout/DATextBlock";

} // namespace

CTextBlock::CTextBlock() :
    CBlock(BRS_NotRecognized),
    blockPreprocessingParams(Brv::CreateObject<IBlockPreprocessingParams>(L"BlockPreprocessingParams")),
    recognizerParams(Brv::CreateObject<IRecognizerParams>(L"RecognizerParams")),
    extendedTextInfo(Brv::CreateObject<Brv::IObject>(L"Vandrel.ExtendedTextInfo"))
{
}

void CTextBlock::SetExtendedTextInfo(Brv::CPtr<Brv::IObject> info)
{
    Brv::Require(info != nullptr, unitName);
    extendedTextInfo = info;
}

void CTextBlock::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(5);
    CBlock::Serialize(archive);
    SerializeAttributes<IDATextBlock>(archive, *this);
    blockPreprocessingParams->Serialize(archive);
    recognizerParams->Serialize(archive);
    if (version == 1 || version == 2) {
        archive.RaiseBadVersion();
    }
    // The block's text stands in the page's content now.
    if (version == 0 || version == 3) {
        SkipRecord(archive, L"Text");
    } else if (version == 4) {
        SkipRecord(archive, L"Text::TextIdentifiers");
    }
    if (version < 3) {
        role = {};
        return;
    }
    archive.SerializeSmallValue(role);
    SerializeRequiredObject(archive, extendedTextInfo, unitName);
}
