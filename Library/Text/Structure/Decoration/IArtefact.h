// A part of the page that belongs to no section, such as a stamp, with the elements it consists of.
#pragma once

#include "Interfaces/Image/Region.h"

class IPageStream;

class IArtefact : public virtual Brv::IObject {
public:
    // The artefact's own, writable in place.
    virtual Image::IRegion* GetRegion() = 0;
    virtual IPageStream* PageStream() = 0;
};
