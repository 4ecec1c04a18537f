#include "DocumentData/DocumentFootNotes.h"

namespace OldText {

void CDocumentFootNoteImpl::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    archive.SerializeSmallValue(number);
    archive.Serialize(anchorsIds);
    archive.Serialize(contentsIds);
}

void CDocumentFootNoteSeriesImpl::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    archive.SerializeSmallValue(numberFormat);
    SerializeObjectArray(items, archive);
}

void CDocumentFootNoteSeriesArrayImpl::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    SerializeObjectArray(items, archive);
}

} // namespace OldText
