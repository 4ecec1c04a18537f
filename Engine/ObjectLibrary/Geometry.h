// Integer geometry. Rectangles are archived as their four fields in declared order.
#pragma once

#include "BrevoObjects/BitwiseMovable.h"
#include "ObjectLibrary/Archive.h"

#include <algorithm>
#include <climits>

namespace Brv {

// What was calculated from coordinates, as a coordinate. What lies beyond their range stays at its end.
constexpr int ToCoordinate(long long value)
{
    return static_cast<int>(std::clamp<long long>(value, INT_MIN, INT_MAX));
}

struct CPoint {
    int x = 0;
    int y = 0;

    bool operator==(const CPoint&) const = default;
};

struct CSize {
    int cx = 0;
    int cy = 0;

    bool operator==(const CSize&) const = default;
};

// Right and bottom lie outside; empty when right <= left or bottom <= top.
struct CRect {
    int left = 0;
    int top = 0;
    int right = 0;
    int bottom = 0;

    constexpr CRect() = default;
    constexpr CRect(int left, int top, int right, int bottom) : left(left), top(top), right(right), bottom(bottom) {}

    bool operator==(const CRect&) const = default;
    int Width() const { return ToCoordinate(0LL + right - left); }
    int Height() const { return ToCoordinate(0LL + bottom - top); }
    bool IsEmpty() const { return right <= left || bottom <= top; }

    // The smallest rectangle around both; an empty one contributes nothing.
    static CRect UnionRect(const CRect& a, const CRect& b)
    {
        if (a.IsEmpty()) {
            return b.IsEmpty() ? CRect() : b;
        }
        if (b.IsEmpty()) {
            return a;
        }
        return { std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right), std::max(a.bottom, b.bottom) };
    }
};

inline CArchive& operator<<(CArchive& archive, const CPoint& point) { return archive << point.x << point.y; }
inline CArchive& operator>>(CArchive& archive, CPoint& point) { return archive >> point.x >> point.y; }
inline CArchive& operator<<(CArchive& archive, const CSize& size) { return archive << size.cx << size.cy; }
inline CArchive& operator>>(CArchive& archive, CSize& size) { return archive >> size.cx >> size.cy; }
inline CArchive& operator<<(CArchive& archive, const CRect& rect)
{
    return archive << rect.left << rect.top << rect.right << rect.bottom;
}
inline CArchive& operator>>(CArchive& archive, CRect& rect)
{
    return archive >> rect.left >> rect.top >> rect.right >> rect.bottom;
}

} // namespace Brv

// The 16-bit rectangle of recognized characters; narrowing keeps the low 16 bits.
struct CSRect {
    short left = 0;
    short top = 0;
    short right = 0;
    short bottom = 0;

    constexpr CSRect() = default;
    constexpr CSRect(short left, short top, short right, short bottom) : left(left), top(top), right(right), bottom(bottom) {}
    explicit CSRect(const Brv::CRect& rect) :
        left(static_cast<short>(rect.left)),
        top(static_cast<short>(rect.top)),
        right(static_cast<short>(rect.right)),
        bottom(static_cast<short>(rect.bottom))
    {
    }
    operator Brv::CRect() const { return { left, top, right, bottom }; }

    bool operator==(const CSRect&) const = default;
};

template<>
struct Brv::CIsBitwiseMovable<CSRect> : std::true_type {};

inline Brv::CArchive& operator<<(Brv::CArchive& archive, const CSRect& rect)
{
    return archive << rect.left << rect.top << rect.right << rect.bottom;
}
inline Brv::CArchive& operator>>(Brv::CArchive& archive, CSRect& rect)
{
    return archive >> rect.left >> rect.top >> rect.right >> rect.bottom;
}
