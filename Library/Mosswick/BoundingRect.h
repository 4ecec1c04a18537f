// The smallest rectangle around others. Empty ones do not count; without any other it is (0, 0, 0, 0).
#pragma once

#include "BrevoObjects/Array.h"
#include "ObjectLibrary/Geometry.h"

template<class TRect>
TRect GetBoundingRect(const Brv::CArray<TRect>& rects)
{
    Brv::CRect result;
    for (const TRect& rect : rects) {
        result = Brv::CRect::UnionRect(result, rect);
    }
    return TRect(result);
}
