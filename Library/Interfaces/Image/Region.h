// Sets of pixels of a page image, of any shape that rectangles can build.
// Class name "Image.Region", of the engine's image module.
//
// Two regions of the same pixels are equal however they came about.
#pragma once

#include "BrevoObjects/Array.h"
#include "ObjectLibrary/ClassRegistry.h"
#include "ObjectLibrary/Geometry.h"

namespace Image {

class IRegion : public virtual Brv::IObject {
public:
    virtual bool IsEmpty() const = 0;
    // True for the empty region too.
    virtual bool IsRectangle() const = 0;
    // All zero for the empty region.
    virtual Brv::CRect GetBoundingRect() const = 0;
    // The pixels as rectangles that don't overlap, in place of the array's content.
    virtual void GetRects(Brv::CArray<Brv::CRect>& rects) const = 0;
    virtual bool IsEqual(const IRegion* other) const = 0;
    virtual bool Contains(const IRegion* other) const = 0;
    virtual Brv::CPtr<IRegion> CreateCopy() const = 0;

    // A rectangle without pixels makes the region empty.
    virtual void SetRect(const Brv::CRect& rect) = 0;
    // The rectangles may overlap, and stand in any order.
    virtual void SetRects(const Brv::CArray<Brv::CRect>& rects) = 0;
    virtual void CopyFrom(const IRegion* other) = 0;
    virtual void Offset(int dx, int dy) = 0;
    virtual void Unite(const IRegion* other) = 0;
    virtual void Intersect(const IRegion* other) = 0;
    virtual void IntersectRect(const Brv::CRect& rect) = 0;

    // Whether the pixels are counted from the page's corner; a new region doesn't say so. Copied
    // and archived with the region, but no part of what IsEqual compares.
    virtual bool IsAbsolute() const = 0;
    virtual void SetAbsolute(bool isAbsolute) = 0;
};

inline Brv::CPtr<IRegion> CreateRegion()
{
    return Brv::CreateObject<IRegion>(L"Image.Region");
}

inline Brv::CPtr<IRegion> CreateRegion(const Brv::CRect& rect)
{
    Brv::CPtr<IRegion> region = CreateRegion();
    region->SetRect(rect);
    return region;
}

// Archives regions that may be absent. Class name "Image.ImageServices".
class IImageServices : public virtual Brv::IObject {
public:
    virtual void WriteRegion(Brv::CArchive& archive, const IRegion* region) = 0;
    // Null when null was written.
    virtual Brv::CPtr<const IRegion> ReadRegion(Brv::CArchive& archive) = 0;
};

} // namespace Image
