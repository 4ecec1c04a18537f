/*
 * Copies a region into the layer's own, refusing null, and archives the region before the colour.
 */
#include "Text/Structure/Decoration/BackgroundLayer.h"

void CBackgroundLayer::SetRegion(const Image::IRegion* newRegion)
{
    Brv::Require(newRegion != nullptr, L"Text/BackgroundLayer");
    region->CopyFrom(newRegion);
}

void CBackgroundLayer::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    region->Serialize(archive);
    archive.Serialize(color);
}
