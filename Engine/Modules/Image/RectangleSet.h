// A set of pixels in the one form that its pixels have, so that equal sets hold equal rectangles:
//
//   +----------+           the rows are cut into bands wherever their pixels change;
//   |    0     |           a band holds its runs of pixels from left to right, as
//   +---+---+--+--+        rectangles of the band's height that don't touch each other;
//   | 1 |   |  2  |        two bands that touch differ in their runs
//   +---+   +-----+
//
// The rectangles stand in reading order. Every operation goes once through those that it concerns.
#pragma once

#include "BrevoObjects/Array.h"
#include "ObjectLibrary/Geometry.h"

class CRectangleSet {
public:
    CRectangleSet() = default;
    explicit CRectangleSet(const Brv::CRect& rect);
    // The rectangles may be empty or overlap, and stand in any order.
    explicit CRectangleSet(const Brv::CArray<Brv::CRect>& rects);

    const Brv::CArray<Brv::CRect>& GetRects() const { return rects; }
    Brv::CRect GetBoundingRect() const;
    bool Contains(const CRectangleSet& other) const;
    friend bool operator==(const CRectangleSet& first, const CRectangleSet& second);

    // Costs as much as the rows that `other` has, however many lie above and below.
    void Unite(const CRectangleSet& other);
    void Intersect(const CRectangleSet& other);
    void Offset(int dx, int dy);

    // Refuses rectangles that no set would write.
    void Serialize(Brv::CArchive& archive);

private:
    Brv::CArray<Brv::CRect> rects;

    bool isWellFormed() const;
};
