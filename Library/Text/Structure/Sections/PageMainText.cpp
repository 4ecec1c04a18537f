#include "Text/Structure/Sections/PageSection.h"

CPageMainText::CPageMainText(CPageSection& section) :
    stream(new CPageStream(&section, ST_MAIN_TEXT))
{
}

void CPageMainText::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    stream->Serialize(archive);
    params->Serialize(archive);
}
