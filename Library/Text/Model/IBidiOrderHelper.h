// The visual order of mixed left-to-right and right-to-left text. Class name "Vandrel.BidiOrderHelpper".
#pragma once

#include "BrevoObjects/Array.h"

class IBidiOrderHelper : public virtual Brv::IObject {
public:
    // Sets order[i] to the visual position of the character at i, and replaces the characters
    // displayed right to left by their mirrored forms.
    virtual void GetVisualOrder(Brv::CUnicodeString& text, bool isRtl, Brv::CArray<int>& order) const = 0;
    virtual void GetBidiLevels(const Brv::CUnicodeString& text, bool isRtl, Brv::CArray<unsigned char>& levels) const = 0;
    virtual void GetVisualOrderByBidiLevels(const Brv::CArray<unsigned char>& levels, Brv::CArray<int>& order) const = 0;
};
