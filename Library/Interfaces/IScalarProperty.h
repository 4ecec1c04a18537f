// A single named value of a property set, as clients see it: T is int, bool or Brv::CUnicodeString.
//
// Class names "Properties.IntProperty", "Properties.BoolProperty" and "Properties.StringProperty".
#pragma once

#include "BrevoObjects/Object.h"

template<class T>
class IScalarProperty : public virtual Brv::IObject {
public:
    virtual T Get() const = 0;
    virtual void Set(T value) = 0;
};
