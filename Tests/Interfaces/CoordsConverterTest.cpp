/*
 * Checks how points, rectangles and sizes are converted between a page and text that is turned or
 * mirrored on it, and how turns add up. Orientations are built from plain integers, so that
 * undefined values can be passed as well as valid ones. Expected points are spelled out for a size
 * of 10 by 7, whose unequal sides expose a mix-up of width and height. A round trip through a
 * converter and its inverse then covers all sixteen combinations.
 */
#include "Interfaces/CoordsConverter.h"

#include "ObjectLibrary/ClassRegistry.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

using namespace DocumentProcessing;
using Brv::CPoint;
using Brv::CPtr;
using Brv::CRect;
using Brv::CSize;

namespace {

constexpr const wchar_t* rotationSource = L"DocumentProcessing/Inc/DocumentProcessing.CommonConstants";

CPtr<ITextOrientation> makeOrientation(int kind, int rotationType, bool isMirrored)
{
    const auto orientation = Brv::CreateObject<ITextOrientation>(L"DocumentProcessing.TextOrientation");
    orientation->SetKind(kind);
    // The cast lets a number such as -1 through, which the tests of undefined orientations need.
    orientation->GetOrientation()->SetRotationType(static_cast<TRotationType>(rotationType));
    orientation->GetOrientation()->SetMirrored(isMirrored);
    return orientation;
}

CPoint convert(int kind, int rotationType, bool isMirrored, CPoint point)
{
    return CCoordsConverter(makeOrientation(kind, rotationType, isMirrored), false, { 10, 7 }).ConvertPoint(point);
}

} // namespace

TEST(CoordsConverter, TurnsAndMirrorsPoints)
{
    // For the point (2, 3), type 1 gives (y, 10 - x) = (3, 8), type 2 gives (7 - y, x) = (4, 2)
    // and type 3 gives (10 - x, 7 - y) = (8, 4). Mirroring follows that turn, across the turned
    // width: for type 1, x becomes 7 - 3 = 4. The quarter turn of kind 1 comes last: mirrored (8,
    // 3) becomes (3, 10 - 8) = (3, 2).
    const struct {
        int Kind;
        int RotationType;
        bool IsMirrored;
        CPoint Expected;
    } cases[] = {
        { 0, 0, false, { 2, 3 } },
        { 0, 1, false, { 3, 8 } },
        { 0, 2, false, { 4, 2 } },
        { 0, 3, false, { 8, 4 } },
        { 0, 0, true, { 8, 3 } },
        { 0, 1, true, { 4, 8 } },
        { 0, 2, true, { 3, 2 } },
        { 0, 3, true, { 2, 4 } },
        // One quarter turn more.
        { 1, 0, false, { 3, 8 } },
        { 1, 2, false, { 2, 3 } },
        { 1, 0, true, { 3, 2 } },
    };
    for (const auto& [kind, rotationType, isMirrored, expected] : cases) {
        EXPECT_EQ(convert(kind, rotationType, isMirrored, { 2, 3 }), expected)
            << kind << ", " << rotationType << ", " << isMirrored;
    }
}

TEST(CoordsConverter, TakesEveryOrientationBack)
{
    const CRect rect(1, 2, 9, 4);
    for (int i = 0; i < 16; i++) {
        // The index encodes the case: 13 gives kind 1, type 1, mirrored.
        const auto orientation = makeOrientation(i / 8, i % 4, i / 4 % 2 != 0);
        const CCoordsConverter toText(orientation, false, { 10, 7 });
        // The inverse takes the same size as the forward converter, even where the turned area is
        // 7 by 10.
        const CCoordsConverter toPage(orientation, true, { 10, 7 });
        const CRect inText = toText.ConvertRect(rect);
        EXPECT_EQ(toPage.ConvertRect(inText), rect) << i;
        EXPECT_EQ(toText.ConvertSize({ 8, 2 }), (CSize{ inText.Width(), inText.Height() })) << i;
        EXPECT_TRUE(orientation->IsEqual(makeOrientation(i / 8, i % 4, i / 4 % 2 != 0))) << "the orientation was changed";
    }
    // Without a turn, corners keep their order even if left exceeds right.
    const CRect turnedOver(5, 5, 1, 1);
    EXPECT_EQ(CCoordsConverter(makeOrientation(0, 0, false), false, { 10, 7 }).ConvertRect(turnedOver), turnedOver);
    EXPECT_EQ(CCoordsConverter(makeOrientation(0, 1, false), false, { 10, 7 }).ConvertRect({ 0, 0, 10, 7 }), CRect(0, 0, 7, 10));
}

TEST(CoordsConverter, StaysInTheRangeOfCoordinates)
{
    // 10 - INT_MIN doesn't fit an int and is held at INT_MAX, while 7 - INT_MAX fits and stays
    // exact.
    EXPECT_EQ(convert(0, RT_UpsideDown, false, { INT_MIN, INT_MAX }), (CPoint{ INT_MAX, 7 - INT_MAX }));
}

TEST(CoordsConverter, RefusesUndefinedOrientations)
{
    // Construction accepts the undefined value; the error comes with each conversion.
    const CCoordsConverter withoutRotation(makeOrientation(0, -1, false), false, { 10, 7 });
    EXPECT_INTERNAL_ERROR(withoutRotation.ConvertPoint({}), L"src/CoordsConverter", 56);
    EXPECT_INTERNAL_ERROR(withoutRotation.ConvertRect({}), L"src/CoordsConverter", 109);
    EXPECT_INTERNAL_ERROR(withoutRotation.ConvertSize({}), L"src/CoordsConverter", 128);
    const CCoordsConverter withoutKind(makeOrientation(-1, 0, false), true, { 10, 7 });
    EXPECT_INTERNAL_ERROR(withoutKind.ConvertPoint({}), L"src/CoordsConverter", 57);
    EXPECT_INTERNAL_ERROR(withoutKind.ConvertRect({}), L"src/CoordsConverter", 110);
    EXPECT_INTERNAL_ERROR(withoutKind.ConvertSize({}), L"src/CoordsConverter", 129);
}

TEST(Orientation, SumsTurnsAsAGroup)
{
    // The turns counterclockwise of each rotation type.
    const int quarters[] = { 0, 1, 3, 2 };
    for (int first = 0; first < 4; first++) {
        for (int second = 0; second < 4; second++) {
            // Types 2 and 3 aren't in order of angle, so sums are compared in quarters: types 2
            // and 3 make 3 + 2 = 5 quarters, which leaves 1.
            const TRotationType sum = SumRotationTypes(static_cast<TRotationType>(first), static_cast<TRotationType>(second));
            EXPECT_EQ(quarters[sum], (quarters[first] + quarters[second]) % 4);
        }
    }
    EXPECT_INTERNAL_ERROR(SumRotationTypes(RT_Undefined, RT_NoRotation), rotationSource, 95);
    EXPECT_INTERNAL_ERROR(SumRotationTypes(RT_NoRotation, RT_Undefined), rotationSource, 49);
    EXPECT_INTERNAL_ERROR(SumRotationTypes(RT_UpsideDown, static_cast<TRotationType>(4)), rotationSource, 91);
}

TEST(Orientation, AddsToMirroredOnesAsTheEngineDoes)
{
    const auto mirrored = makeOrientation(0, 1, true);
    // A mirrored orientation has its own turn reversed before the sum: one quarter becomes three,
    // which is type 2, although nothing is added. Each later step starts from the result before
    // it.
    mirrored->GetOrientation()->Add(makeOrientation(0, 0, false)->GetOrientation());
    EXPECT_TRUE(mirrored->IsEqual(makeOrientation(0, 2, true)));
    mirrored->GetOrientation()->Add(makeOrientation(0, 0, true)->GetOrientation());
    EXPECT_TRUE(mirrored->IsEqual(makeOrientation(0, 1, false)));
    mirrored->GetOrientation()->Add(makeOrientation(0, 3, true)->GetOrientation());
    EXPECT_TRUE(mirrored->IsEqual(makeOrientation(0, 2, true)));
    // A turn combined with mirroring undoes itself when repeated, so the complement is the same
    // orientation.
    mirrored->GetOrientation()->Complement();
    EXPECT_TRUE(mirrored->IsEqual(makeOrientation(0, 2, true)));
}
