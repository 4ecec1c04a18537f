#include "Layout/ForAnalysisBlock.h"

#include "Interfaces/RecordHelpers.h"

CForAnalysisBlock::CForAnalysisBlock() :
    CBlock(BRS_NotRecognized),
    pageProcessingParams(Brv::CreateObject<IPageProcessingParams>(L"PageProcessingParams"))
{
}

void CForAnalysisBlock::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    CBlock::Serialize(archive);
    SerializeAttributes<IDAForAnalysisBlock>(archive, *this);
    pageProcessingParams->Serialize(archive);
}
