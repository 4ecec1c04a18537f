#include "Interfaces/CoordsConverter.h"

#include "ObjectLibrary/ClassRegistry.h"

#include <algorithm>
#include <utility>

using namespace DocumentProcessing;

namespace {

constexpr const wchar_t* unitName = L"src/CoordsConverter";
constexpr int undefinedKind = -1;
// A text of this kind lies one quarter turn further than its orientation says.
constexpr int turnedKind = 1;

} // namespace

CCoordsConverter::CCoordsConverter(const ITextOrientation* orientation, bool isInverse, Brv::CSize size) :
    width(size.cx),
    height(size.cy)
{
    Brv::Require(orientation != nullptr, unitName);
    read(orientation);
    const bool isUndefined = kind == undefinedKind || rotationType == RT_Undefined;
    if (isUndefined || (kind != turnedKind && !isInverse)) {
        return;
    }
    const Brv::CPtr<ITextOrientation> copy = orientation->CreateCopy();
    if (kind == turnedKind) {
        const auto quarterTurn = Brv::CreateObject<IOrientation>(L"DocumentProcessing.Orientation");
        quarterTurn->SetRotationType(RT_Counterclockwise);
        copy->GetOrientation()->Add(quarterTurn);
        read(copy);
    }
    if (isInverse) {
        // The way back starts in the text's frame.
        if (isQuarterTurn()) {
            std::swap(width, height);
        }
        copy->GetOrientation()->Complement();
        read(copy);
    }
}

void CCoordsConverter::read(const ITextOrientation* orientation)
{
    kind = orientation->GetKind();
    rotationType = orientation->GetOrientation()->GetRotationType();
    isMirrored = orientation->GetOrientation()->IsMirrored();
}

bool CCoordsConverter::isQuarterTurn() const
{
    return rotationType == RT_Counterclockwise || rotationType == RT_Clockwise;
}

void CCoordsConverter::checkDefined(int rotationLine, int kindLine) const
{
    Brv::Require(rotationType != RT_Undefined, unitName, rotationLine);
    Brv::Require(kind != undefinedKind, unitName, kindLine);
}

Brv::CPoint CCoordsConverter::ConvertPoint(const Brv::CPoint& point) const
{
    checkDefined(56, 57);
    const auto [x, y] = point;
    const int fromRight = Brv::ToCoordinate(0LL + width - x);
    const int fromBottom = Brv::ToCoordinate(0LL + height - y);
    switch (rotationType) {
        case RT_NoRotation:
            return { isMirrored ? fromRight : x, y };
        case RT_Counterclockwise:
            return { isMirrored ? fromBottom : y, fromRight };
        case RT_Clockwise:
            return { isMirrored ? y : fromBottom, x };
        case RT_UpsideDown:
            return { isMirrored ? x : fromRight, fromBottom };
        default:
            Brv::InternalError(unitName, 102);
    }
}

Brv::CSize CCoordsConverter::ConvertSize(const Brv::CSize& size) const
{
    checkDefined(128, 129);
    return isQuarterTurn() ? Brv::CSize{ size.cy, size.cx } : size;
}

Brv::CRect CCoordsConverter::ConvertRect(const Brv::CRect& rect) const
{
    checkDefined(109, 110);
    if (rotationType == RT_NoRotation && !isMirrored) {
        return rect;
    }
    const Brv::CPoint a = ConvertPoint({ rect.left, rect.top });
    const Brv::CPoint b = ConvertPoint({ rect.right, rect.bottom });
    return { std::min(a.x, b.x), std::min(a.y, b.y), std::max(a.x, b.x), std::max(a.y, b.y) };
}
