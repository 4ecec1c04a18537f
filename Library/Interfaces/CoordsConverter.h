// Carries points, sizes and rectangles between a page region and the frame of a turned text.
//
//   const CCoordsConverter toText(orientation, false, regionSize);
//   const CCoordsConverter toPage(orientation, true, regionSize);     // takes it back exactly
//
// Coordinates are those of edges: x = width is the right edge, and mirrors to 0.
#pragma once

#include "Interfaces/DocumentProcessing/Orientation.h"
#include "ObjectLibrary/Geometry.h"

class CCoordsConverter {
public:
    // `size` is that of the region on the page, in both directions. An undefined orientation
    // gives a converter whose every conversion is an internal error.
    CCoordsConverter(const DocumentProcessing::ITextOrientation* orientation, bool isInverse, Brv::CSize size);

    Brv::CPoint ConvertPoint(const Brv::CPoint& point) const;
    Brv::CSize ConvertSize(const Brv::CSize& size) const;
    Brv::CRect ConvertRect(const Brv::CRect& rect) const;

private:
    int kind = -1;
    DocumentProcessing::TRotationType rotationType = DocumentProcessing::RT_Undefined;
    bool isMirrored = false;
    int width;
    int height;

    void read(const DocumentProcessing::ITextOrientation* orientation);
    bool isQuarterTurn() const;
    void checkDefined(int rotationLine, int kindLine) const;
};
