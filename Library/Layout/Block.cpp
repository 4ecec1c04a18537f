/*
 * Implements what the kinds of blocks share: the rule for the recognition status, the extended
 * information and the first part of the record.
 */
#include "Layout/Block.h"

#include "Interfaces/RecordHelpers.h"

namespace {

constexpr const wchar_t* unitName = L"Layout/DABlockBase";

} // namespace

CBlock::CBlock(TDABlockRecognitionStatus status) :
    recognitionStatus(status),
    region(Image::CreateRegion()),
    extendedInfo(Brv::CreateObject<Brv::IObject>(L"Vandrel.ExtendedBlockInfo"))
{
}

void CBlock::SetRecognitionStatus(TDABlockRecognitionStatus status)
{
    // A kind that is always complete can have no status but BRS_Recognized.
    Brv::Require(status == BRS_Recognized || !IsBlockCompleteAlways(), unitName);
    recognitionStatus = status;
}

void CBlock::SetExtendedBlockInfo(Brv::CPtr<Brv::IObject> info)
{
    Brv::Require(info != nullptr, unitName);
    extendedInfo = info;
}

void CBlock::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(3);
    CPropertySetImpl::Serialize(archive);
    SerializeAttributes<IDABlock>(archive, *this);
    region->Serialize(archive);
    archive.SerializeSmallValue(recognitionStatus);
    // Whatever the record said, a kind that is always complete ends up recognized, as
    // SetRecognitionStatus demands.
    if (IsBlockCompleteAlways()) {
        recognitionStatus = BRS_Recognized;
    }
    // Records of version 0 lack this object; the one from the constructor stays.
    if (version >= 1) {
        SerializeRequiredObject(archive, extendedInfo, unitName);
    }
    SerializeIdentifier(archive, id, version, 2, 3);
}
