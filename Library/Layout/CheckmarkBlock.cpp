/*
 * Creates and stores checkmark blocks and gives access to their automatic properties when these
 * are advanced.
 */
#include "Layout/CheckmarkBlock.h"

#include "Interfaces/RecordHelpers.h"

CCheckmarkBlock::CCheckmarkBlock() :
    CBlock(BRS_NotRecognized),
    blockPreprocessingParams(Brv::CreateObject<IBlockPreprocessingParams>(L"BlockPreprocessingParams"))
{
}

bool CCheckmarkBlock::IsAdvancedAutoCheckmark() const
{
    // The cast gives null both for missing properties and for those of another type, so either
    // case answers false.
    const auto* const data = dynamic_cast<const IAutoCheckmarkSerializableData*>(autoProperties.Ptr());
    return data != nullptr && data->IsAdvanced();
}

IAutoCheckmarkSerializableData* CCheckmarkBlock::advancedProperties() const
{
    const auto* const data = Brv::CheckedCast<IAutoCheckmarkSerializableData>(autoProperties.Ptr());
    Brv::Require(data->IsAdvanced(), L"Layout/DACheckmarkBlock");
    // The block holds the properties as const, yet the threshold setters have to write to them.
    return const_cast<IAutoCheckmarkSerializableData*>(data);
}

void CCheckmarkBlock::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    CBlock::Serialize(archive);
    SerializeAttributes<IDACheckmarkBlock>(archive, *this);
    archive.Serialize(isSuspicious);
    archive.SerializeSmallValue(checkState);
    archive.Serialize(rect);
    archive.Serialize(amountOfBlack);
    archive.Serialize(autoProperties);
    // Records of version 0 end here. The type, the correction flag and the preprocessing
    // parameters then keep what they had.
    if (version >= 1) {
        archive.SerializeSmallValue(type);
        archive.Serialize(isCorrectionEnabled);
        blockPreprocessingParams->Serialize(archive);
    }
}
