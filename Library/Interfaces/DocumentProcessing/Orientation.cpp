#include "Interfaces/DocumentProcessing/Orientation.h"

namespace DocumentProcessing {

namespace {

constexpr const wchar_t* unitName = L"DocumentProcessing/Inc/DocumentProcessing.CommonConstants";

bool isTurn(TRotationType type)
{
    return type >= RT_NoRotation && type <= RT_UpsideDown;
}

TRotationType inverse(TRotationType type)
{
    Brv::Require(type == RT_Undefined || isTurn(type), unitName, 30);
    switch (type) {
        case RT_Counterclockwise:
            return RT_Clockwise;
        case RT_Clockwise:
            return RT_Counterclockwise;
        default:
            return type;
    }
}

} // namespace

TRotationType SumRotationTypes(TRotationType first, TRotationType second)
{
    constexpr int linesOfSecond[] = { 49, 63, 77, 91 };
    constexpr TRotationType sums[4][4] = {
        { RT_NoRotation, RT_Counterclockwise, RT_Clockwise, RT_UpsideDown },
        { RT_Counterclockwise, RT_UpsideDown, RT_NoRotation, RT_Clockwise },
        { RT_Clockwise, RT_NoRotation, RT_UpsideDown, RT_Counterclockwise },
        { RT_UpsideDown, RT_Clockwise, RT_Counterclockwise, RT_NoRotation },
    };
    Brv::Require(isTurn(first), unitName, 95);
    Brv::Require(isTurn(second), unitName, linesOfSecond[first]);
    return sums[first][second];
}

void IOrientation::Add(const IOrientation* other)
{
    const TRotationType sum = SumRotationTypes(GetRotationType(), other->GetRotationType());
    if (!IsMirrored()) {
        SetRotationType(sum);
        SetMirrored(other->IsMirrored());
        return;
    }
    // Adding no rotation to a mirrored quarter turn thus reverses it. The engine's modules
    // compute it the same way, and a converter and its inverse rely on that.
    SetRotationType(inverse(sum));
    if (other->IsMirrored()) {
        SetMirrored(false);
    }
}

void IOrientation::Complement()
{
    if (!IsMirrored()) {
        SetRotationType(inverse(GetRotationType()));
    }
}

} // namespace DocumentProcessing
