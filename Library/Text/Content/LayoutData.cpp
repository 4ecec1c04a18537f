/*
 * Both objects write a version first, so that records of an older layout can still be told apart
 * and read.
 */
#include "Text/Content/LayoutData.h"

#include "BrevoObjects/ClassRegistrar.h"

namespace {

const Brv::CClassRegistrar<CLayoutData> layoutRegistrar(L"Text.LayoutData");
const Brv::CClassRegistrar<CBlockData> blockRegistrar(L"Text.BlockData");

} // namespace

void CLayoutData::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    storage->Serialize(archive);
}

void CBlockData::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    if (version >= 1) {
        archive.Serialize(blockId);
        archive.Serialize(recognizedTextId);
        archive.Serialize(elementIds);
        return;
    }
    // The oldest records hold identifiers as text.
    blockId.ReadFromArchiveAsString(archive);
    recognizedTextId.ReadFromArchiveAsString(archive);
    const int count = archive.ReadCount(sizeof(CPageElementId));
    // Emptying the array first makes loading replace what the object held: reading 2 identifiers
    // into an array of 3 leaves 2, not 5.
    elementIds.DeleteAll();
    for (int i = 0; i < count; i++) {
        CPageElementId id;
        id.ReadFromArchiveAsString(archive);
        elementIds.Add(id);
    }
}
