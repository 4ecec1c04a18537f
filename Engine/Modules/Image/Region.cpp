// The image module's objects: regions, and the services that archive them.

#include "Interfaces/Image/Region.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Modules/Image/RectangleSet.h"

using Brv::CPtr;
using Brv::CRect;
using Image::IRegion;

namespace {

// The pixels live in one CRectangleSet, whose single form lets IsEqual compare plain rectangle
// lists. The absolute mark stands apart from them: comparing, uniting, intersecting and offsetting
// don't look at it or change it.
class CRegion : public IRegion {
public:
    bool IsEmpty() const override { return pixels.GetRects().IsEmpty(); }
    // An empty region counts as a rectangle too: it has 0 rectangles, and a plain one has 1.
    // Callers that need some pixels must also ask IsEmpty.
    bool IsRectangle() const override { return pixels.GetRects().Size() <= 1; }
    CRect GetBoundingRect() const override { return pixels.GetBoundingRect(); }
    void GetRects(Brv::CArray<CRect>& rects) const override { rects = pixels.GetRects(); }
    bool IsEqual(const IRegion* other) const override { return pixels == pixelsOf(other); }
    bool Contains(const IRegion* other) const override { return pixels.Contains(pixelsOf(other)); }
    CPtr<IRegion> CreateCopy() const override { return new CRegion(*this); }

    void SetRect(const CRect& rect) override { pixels = CRectangleSet(rect); }
    void SetRects(const Brv::CArray<CRect>& rects) override { pixels = CRectangleSet(rects); }
    void CopyFrom(const IRegion* other) override;
    void Offset(int dx, int dy) override { pixels.Offset(dx, dy); }
    void Unite(const IRegion* other) override { pixels.Unite(pixelsOf(other)); }
    void Intersect(const IRegion* other) override { pixels.Intersect(pixelsOf(other)); }
    void IntersectRect(const CRect& rect) override { pixels.Intersect(CRectangleSet(rect)); }

    bool IsAbsolute() const override { return isAbsolute; }
    void SetAbsolute(bool newIsAbsolute) override { isAbsolute = newIsAbsolute; }

    void Serialize(Brv::CArchive& archive) override;

private:
    CRectangleSet pixels;
    bool isAbsolute = false;

    // The binary operations reach the other region's rectangles directly, so each region passed in
    // must be a CRegion and not another implementation of IRegion.
    static const CRectangleSet& pixelsOf(const IRegion* region) { return Brv::CheckedCast<CRegion>(region)->pixels; }
};

// Takes over the absolute mark as well as the pixels, unlike SetRect and SetRects, which leave the
// mark as it was.
void CRegion::CopyFrom(const IRegion* other)
{
    pixels = pixelsOf(other);
    isAbsolute = other->IsAbsolute();
}

void CRegion::Serialize(Brv::CArchive& archive)
{
    // The same calls serve storing and loading, so their order is the archived form: version,
    // mark, pixels. A new field needs a new version, or older archives would be read out of step.
    archive.SerializeVersion(0);
    archive.Serialize(isAbsolute);
    pixels.Serialize(archive);
}

class CImageServices : public Image::IImageServices {
public:
    void WriteRegion(Brv::CArchive& archive, const IRegion* region) override;
    CPtr<const IRegion> ReadRegion(Brv::CArchive& archive) override;
};

void CImageServices::WriteRegion(Brv::CArchive& archive, const IRegion* region)
{
    // The flag goes first, so that a null region takes up just the flag and ReadRegion knows
    // whether a region follows.
    archive << (region != nullptr);
    if (region != nullptr) {
        archive << *region;
    }
}

CPtr<const IRegion> CImageServices::ReadRegion(Brv::CArchive& archive)
{
    bool isPresent = false;
    archive >> isPresent;
    if (!isPresent) {
        return nullptr;
    }
    // The archive isn't asked for a class: the record is read into a CRegion made here, and it
    // goes out as const.
    const CPtr<CRegion> region(new CRegion);
    region->Serialize(archive);
    return region;
}

const Brv::CClassRegistrar<CRegion> regionRegistrar(L"Image.Region");
const Brv::CClassRegistrar<CImageServices> servicesRegistrar(L"Image.ImageServices");

} // namespace
