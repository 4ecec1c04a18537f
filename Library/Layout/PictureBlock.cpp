#include "Layout/PictureBlock.h"

#include "Interfaces/RecordHelpers.h"

CPictureBlock::CPictureBlock() :
    CBlock(BRS_NotRecognized),
    rasterPicture(Brv::CreateObject<IDARasterPicture>(L"DARasterPicture")),
    vectorPicture(Brv::CreateObject<IDAVectorPicture>(L"DAVectorPicture"))
{
}

void CPictureBlock::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(5);
    CBlock::Serialize(archive);
    SerializeAttributes<IDAPictureBlock>(archive, *this);
    if (version >= 2) {
        rasterPicture->Serialize(archive);
    }
    if (version >= 3) {
        vectorPicture->Serialize(archive);
    }
    SerializeIdentifier(archive, textPictureId, version, 4, 5);
}
