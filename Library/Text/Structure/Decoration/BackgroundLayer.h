/*
 * Keeps a region and its colour. The region object is never exchanged, just its content, so a
 * pointer from GetRegion also shows what SetRegion copies in later.
 */
#pragma once

#include "Text/Structure/Decoration/IBackgroundLayer.h"

class CBackgroundLayer : public IBackgroundLayer {
public:
    const Image::IRegion* GetRegion() const override { return region; }
    void SetRegion(const Image::IRegion* newRegion) override;
    unsigned GetColor() const override { return color; }
    void SetColor(unsigned newColor) override { color = newColor; }

    void Serialize(Brv::CArchive& archive) override;

private:
    const Brv::CPtr<Image::IRegion> region = Image::CreateRegion();
    unsigned color = 0xFEFFFFFF;
};
