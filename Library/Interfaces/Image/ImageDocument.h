// The image of a page, which the client hands in.
#pragma once

#include "ObjectLibrary/Geometry.h"

namespace Image {

enum TImageColorType : int {
    // The type of a new picture; the image module gives the values their meaning.
    ICT_Default = 2
};

class IImageDocument : public virtual Brv::IObject {
public:
    virtual int GetResolution() const = 0;
    // An image is kept in several forms; this is the size in one of them.
    virtual Brv::CSize GetSize(int form) const = 0;
    virtual bool IsPhotoImage() const = 0;
    virtual bool IsSourceSynthetic() const = 0;
    virtual bool WasSourceStretchedTwice() const = 0;
};

} // namespace Image
