// Levels and visual order by the Unicode Bidirectional Algorithm (UAX #9), reduced to what
// recognized texts need:
// - the caller gives the direction of the paragraph, and explicit formatting characters are
//   ordinary neutral ones, so that levels are 0, 1 or 2;
// - lines end at U+000A and U+2028. Types are resolved over the whole text, only trailing
//   spaces and the order itself go line by line. The character that ends a line stays there;
// - of several number terminators before a number only the last belongs to it.
#pragma once

#include "Text/Model/IBidiOrderHelper.h"

class CBidiOrderHelperImpl : public IBidiOrderHelper {
public:
    void GetVisualOrder(Brv::CUnicodeString& text, bool isRtl, Brv::CArray<int>& order) const override;
    void GetBidiLevels(const Brv::CUnicodeString& text, bool isRtl, Brv::CArray<unsigned char>& levels) const override;
    void GetVisualOrderByBidiLevels(const Brv::CArray<unsigned char>& levels, Brv::CArray<int>& order) const override;
};
