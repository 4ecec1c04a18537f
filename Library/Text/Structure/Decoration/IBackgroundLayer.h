// A part of the page that has a colour behind its text.
#pragma once

#include "Interfaces/Image/Region.h"

class IBackgroundLayer : public virtual Brv::IObject {
public:
    virtual const Image::IRegion* GetRegion() const = 0;
    // Copies the region.
    virtual void SetRegion(const Image::IRegion* region) = 0;
    virtual unsigned GetColor() const = 0;
    virtual void SetColor(unsigned color) = 0;
};
