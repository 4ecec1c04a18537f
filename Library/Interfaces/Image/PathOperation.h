// One step in drawing a vector path. What the kinds do with the points is the image module's.
#pragma once

#include "ObjectLibrary/Rational.h"

namespace Image {

struct CRationalPoint {
    Brv::rational x;
    Brv::rational y;

    bool operator==(const CRationalPoint&) const = default;
};

enum TPathOperationKind : int {};

struct CPathOperation {
    TPathOperationKind Kind = {};
    CRationalPoint First;
    CRationalPoint Second;
    CRationalPoint Third;

    bool operator==(const CPathOperation&) const = default;
};

} // namespace Image
