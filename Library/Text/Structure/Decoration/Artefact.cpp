/*
 * Creates an artefact's region and stream and archives them, the stream first; reading depends on
 * the same order.
 */
#include "Text/Structure/Decoration/Artefact.h"

#include "Text/Structure/PageStructure.h"

CArtefact::CArtefact(CPageStructure& structure) :
    region(Image::CreateRegion()),
    stream(new CPageStream(&structure, ST_ARTEFACT))
{
}

void CArtefact::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    stream->Serialize(archive);
    // Has to be read past, or the region would start at the wrong place.
    if (version == 0) {
        // Of a part that artefacts had once.
        archive.SerializeVersion(0);
    }
    region->Serialize(archive);
}
