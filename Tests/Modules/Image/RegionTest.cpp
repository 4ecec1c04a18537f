/*
 * Tests regions against a model: random operations run on a region and on a plain bitmap side by
 * side, and the two must agree after each step. The script picks two of its three pairs, changes
 * one, and checks its rectangles, its emptiness, its equality with a region rebuilt from single
 * pixels, and its stored form. Further tests fix particular cases by hand: touching and stepped
 * rectangles, an offset that overflows, empty rectangles, and storage in an archive, with a null
 * region among the data.
 */
#include "Interfaces/Image/Region.h"

#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/Golden.h"

#include <algorithm>
#include <bitset>
#include <climits>
#include <random>

using Brv::CPtr;
using Brv::CRect;
using Image::IRegion;

namespace {

// Pixels have coordinates 0 to 23, while rectangle edges may also be 24, since right and bottom
// are exclusive. The bitmap has no room for anything outside this square.
constexpr int side = 24;

using CBitmap = std::bitset<side * side>;

CBitmap bitmapOf(const CRect& rect)
{
    CBitmap bitmap;
    // A rectangle whose right or bottom does not exceed its left or top sets no bit, so an
    // inverted rectangle counts as empty. The region must treat it the same way.
    for (int y = rect.top; y < rect.bottom; y++) {
        for (int x = rect.left; x < rect.right; x++) {
            bitmap.set(y * side + x);
        }
    }
    return bitmap;
}

// A region beside the plain bitmap that it must equal.
struct CPair {
    CPtr<IRegion> Region = Image::CreateRegion();
    CBitmap Bitmap;
};

class CRegionScript {
public:
    explicit CRegionScript(unsigned seed) : random(seed) {}

    void Step()
    {
        // Both picks can fall on the same pair, so a region is also united with, intersected with
        // and copied from itself.
        CPair& pair = pairs[random() % std::size(pairs)];
        const CPair& other = pairs[random() % std::size(pairs)];
        const CRect rect = anyRect();
        switch (random() % 8) {
            case 0:
                pair.Region->SetRect(rect);
                pair.Bitmap = bitmapOf(rect);
                break;
            case 1:
                pair.Region->Intersect(other.Region);
                pair.Bitmap &= other.Bitmap;
                break;
            case 2:
                pair.Region->IntersectRect(rect);
                pair.Bitmap &= bitmapOf(rect);
                break;
            case 3:
                pair.Region->CopyFrom(other.Region);
                pair.Bitmap = other.Bitmap;
                break;
            case 4:
                pair.Region->Unite(other.Region);
                pair.Bitmap |= other.Bitmap;
                break;
            // Values 5, 6 and 7 all land here, so three steps in eight on average add a rectangle.
            // This offsets the steps that shrink or replace a region.
            default:
                pair.Region->Unite(Image::CreateRegion(rect));
                pair.Bitmap |= bitmapOf(rect);
        }
        check(pair);
        // Containment means that no bit of the other bitmap is missing from this one. An empty
        // region is therefore contained in any region, even an empty one.
        EXPECT_EQ(pair.Region->Contains(other.Region), (other.Bitmap & ~pair.Bitmap).none());
        EXPECT_EQ(pair.Region->IsEqual(other.Region), other.Bitmap == pair.Bitmap);
    }

private:
    std::mt19937 random;
    CPair pairs[3];

    CRect anyRect()
    {
        // The edges are drawn independently and not sorted, so left can exceed right. The modulus
        // is side + 1 to let an edge reach 24.
        const auto coordinate = [&] { return static_cast<int>(random() % (side + 1)); };
        return { coordinate(), coordinate(), coordinate(), coordinate() };
    }

    void check(const CPair& pair)
    {
        Brv::CArray<CRect> rects;
        pair.Region->GetRects(rects);
        CBitmap covered;
        for (const CRect& rect : rects) {
            // A failed assertion returns from check only, not from Step. The loops in the test
            // look at HasFailure to stop the script.
            ASSERT_TRUE((covered & bitmapOf(rect)).none()) << "the rectangles overlap";
            covered |= bitmapOf(rect);
        }
        ASSERT_EQ(covered, pair.Bitmap);
        ASSERT_EQ(pair.Region->IsEmpty(), pair.Bitmap.none());
        // The same pixels, put together in another way.
        Brv::CArray<CRect> pixels;
        for (int i = 0; i < side * side; i++) {
            if (pair.Bitmap[i]) {
                // Bit i stands for the pixel at column i % 24 and row i / 24: bit 50 gives the
                // rectangle (2, 2, 3, 3).
                pixels.Add({ i % side, i / side, i % side + 1, i / side + 1 });
            }
        }
        // The shuffle draws from the script's own generator, so it too depends on the seed, and
        // adding or removing a draw changes all later steps.
        std::shuffle(pixels.begin(), pixels.end(), random);
        const CPtr<IRegion> same = Image::CreateRegion();
        same->SetRects(pixels);
        ASSERT_TRUE(same->IsEqual(pair.Region));
        ASSERT_EQ(same->GetBoundingRect(), pair.Region->GetBoundingRect());
        Testing::LoadBytes(Testing::StoredBytes(*pair.Region), *same);
        ASSERT_TRUE(same->IsEqual(pair.Region));
    }
};

} // namespace

TEST(Region, HoldsWhatABitmapHolds)
{
    // The seeds are fixed, so a failing script can be run again. At most 20 scripts of 150 steps
    // run, and the first failure ends both loops, because later steps would start from a region
    // already known to be wrong.
    for (unsigned seed = 0; seed < 20 && !testing::Test::HasFailure(); seed++) {
        CRegionScript script(seed);
        for (int i = 0; i < 150 && !testing::Test::HasFailure(); i++) {
            script.Step();
        }
    }
}

TEST(Region, IsARectangleOnlyWithoutSteps)
{
    const CPtr<IRegion> region = Image::CreateRegion({ 0, 0, 10, 10 });
    // The two rectangles share the edge at x = 10 and have the same height, so their union is the
    // single rectangle (0, 0, 20, 10).
    region->Unite(Image::CreateRegion({ 10, 0, 20, 10 }));
    EXPECT_TRUE(region->IsRectangle());
    region->Offset(5, -5);
    EXPECT_EQ(region->GetBoundingRect(), CRect(5, -5, 25, 5));
    // This row lies directly below the region but ends at 24 instead of 25, and that one missing
    // pixel makes a step.
    region->Unite(Image::CreateRegion({ 5, 5, 24, 6 }));
    EXPECT_FALSE(region->IsRectangle());
    // The right edge is at 25, so the shift would take it to INT_MAX + 5. The region must report
    // this instead of wrapping around.
    EXPECT_INTERNAL_ERROR_IN(region->Offset(INT_MAX - 20, 0), L"Image/RectangleSet");
    // Left equals right, so no pixel is covered although the height is 6. The bounding rectangle
    // must then be the default one and not keep the 3s.
    region->SetRect({ 3, 3, 3, 9 });
    EXPECT_TRUE(region->IsEmpty());
    EXPECT_EQ(region->GetBoundingRect(), CRect());
}

TEST(Region, IsStoredInPlaceAndThroughTheServices)
{
    const CPtr<IRegion> region = Image::CreateRegion({ 0, 0, 10, 10 });
    // The rectangles overlap between 5 and 10, and their union has steps, so the stored form has
    // to carry more than one rectangle.
    region->Unite(Image::CreateRegion({ 5, 5, 20, 20 }));
    region->SetAbsolute(true);
    const auto services = Brv::CreateObject<Image::IImageServices>(L"Image.ImageServices");
    const Testing::CBytes bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
        services->WriteRegion(archive, region);
        // A null region takes part in the format: it must come back as null, and reading it must
        // begin exactly where the first region ended.
        services->WriteRegion(archive, nullptr);
    });
    Testing::ExpectGolden("Region", bytes);
    Testing::LoadWith(bytes, [&](Brv::CArchive& archive) {
        const CPtr<const IRegion> loaded = services->ReadRegion(archive);
        EXPECT_TRUE(loaded->IsEqual(region));
        EXPECT_TRUE(loaded->IsAbsolute());
        EXPECT_EQ(services->ReadRegion(archive).Ptr(), nullptr);
    });
    Testing::ExpectSurvivesDamage(bytes, [&](Brv::CArchive& archive) {
        const CPtr<const IRegion> loaded = services->ReadRegion(archive);
        // Any form that was accepted is the one form of its pixels.
        Brv::CArray<CRect> rects;
        loaded->GetRects(rects);
        const CPtr<IRegion> same = Image::CreateRegion();
        same->SetRects(rects);
        EXPECT_TRUE(same->IsEqual(loaded));
    });
}
