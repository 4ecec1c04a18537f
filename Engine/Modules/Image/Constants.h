// Fixed measures that everyone who handles images shares.
#pragma once

#include "ObjectLibrary/Geometry.h"
#include "ObjectLibrary/Rational.h"

struct CStroke {
    short Begin;
    short End;
};

// Ends a row of strokes: it begins behind every other and is empty.
inline constexpr CStroke SENTINEL_STROKE = { 32767, -1 };

namespace Image {

inline constexpr Brv::rational SmInInches(254, 100);
inline constexpr Brv::rational InchesPerMeter(3937, 100);

// Page sizes in millimetres.
inline constexpr Brv::CSize pageSizeA3 = { 297, 420 };
inline constexpr Brv::CSize pageSizeA4 = { 210, 297 };
inline constexpr Brv::CSize pageSizeA5 = { 148, 210 };
inline constexpr Brv::CSize pageSizeLegal = { 216, 356 };
inline constexpr Brv::CSize pageSizeLetter = { 216, 279 };
inline constexpr Brv::CSize pageSizeExecutive = { 184, 267 };

} // namespace Image
