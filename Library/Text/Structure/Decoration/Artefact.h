/*
 * Keeps a region and a page stream together. Both pointers are const: their content may change,
 * but the objects stay the same for the artefact's life.
 */
#pragma once

#include "Text/Structure/Decoration/IArtefact.h"
#include "Text/Structure/PageStream.h"

class CArtefact : public IArtefact {
public:
    explicit CArtefact(CPageStructure& structure);

    Image::IRegion* GetRegion() override { return region; }
    CPageStream* PageStream() override { return stream; }

    void Serialize(Brv::CArchive& archive) override;

private:
    const Brv::CPtr<Image::IRegion> region;
    const Brv::CPtr<CPageStream> stream;
};
