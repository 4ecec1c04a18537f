// How a text lies on its page: quarter turns, a mirror image and a kind of writing.
//
// Class names "DocumentProcessing.Orientation" and "DocumentProcessing.TextOrientation". The objects
// come from the engine; how turns are summed and taken back is written here.
#pragma once

#include "BrevoObjects/Object.h"

namespace DocumentProcessing {

enum TRotationType : int {
    RT_Undefined = -1,
    RT_NoRotation = 0,
    // The two quarter turns take each other back.
    RT_Counterclockwise = 1,
    RT_Clockwise = 2,
    RT_UpsideDown = 3
};

// Turning by `first` and then by `second`; only defined turns can be summed.
TRotationType SumRotationTypes(TRotationType first, TRotationType second);

class IOrientation : public virtual Brv::IObject {
public:
    virtual TRotationType GetRotationType() const = 0;
    virtual void SetRotationType(TRotationType type) = 0;
    virtual bool IsMirrored() const = 0;
    virtual void SetMirrored(bool isMirrored) = 0;

    // Turns this orientation further by the other one.
    void Add(const IOrientation* other);
    // Makes this orientation its inverse; a mirrored one is its own.
    void Complement();
};

class ITextOrientation : public virtual Brv::IObject {
public:
    // -1 is undefined, 1 a text turned by one more quarter.
    virtual int GetKind() const = 0;
    virtual void SetKind(int kind) = 0;
    // Part of this object, and writable through the pointer.
    virtual IOrientation* GetOrientation() const = 0;
    virtual Brv::CPtr<ITextOrientation> CreateCopy() const = 0;
    virtual bool IsEqual(const ITextOrientation* other) const = 0;

    bool IsDefined() const { return GetKind() != -1 && GetOrientation()->GetRotationType() != RT_Undefined; }
};

} // namespace DocumentProcessing
