// One word of flags whose bits each implementing class defines. A class that reports its
// changes overrides ChangeAttributes and sends its notifications around the inherited one.
#pragma once

#include "BrevoObjects/Object.h"

class IBinaryAttributes : public virtual Brv::IObject {
public:
    virtual unsigned GetAllAttributes() const { return attributes; }
    // Clears the bits of the mask, then sets those of `values`, also the ones outside the mask.
    virtual void ChangeAttributes(unsigned mask, unsigned values) { attributes = (attributes & ~mask) | values; }

private:
    unsigned attributes = 0;
};
