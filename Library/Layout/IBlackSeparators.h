// The dark lines of a page image that separate its content and belong to no block. Class names
// "BlackSeparators" and "BlackSeparator".
#pragma once

#include "Interfaces/IArray.h"
#include "Interfaces/IBinaryAttributes.h"
#include "ObjectLibrary/Geometry.h"

enum TBlackSeparatorDirection : int {
    BSD_Vertical = 0,
    BSD_Horizontal = 1
};

// 0 or 1, as in the engine's layout.
enum TBlackSeparatorType : int {};

class IBlackSeparator : public IBinaryAttributes {
public:
    virtual TBlackSeparatorDirection GetDirection() const = 0;
    virtual void SetDirection(TBlackSeparatorDirection direction) = 0;
    virtual TBlackSeparatorType GetType() const = 0;
    virtual void SetType(TBlackSeparatorType type) = 0;
    virtual Brv::CRect GetRect() const = 0;
    virtual void SetRect(const Brv::CRect& rect) = 0;
    virtual int GetWidth() const = 0;
    virtual void SetWidth(int width) = 0;
};

class IBlackSeparators : public IArray<IBlackSeparator> {
public:
    // The index of a new separator at the end.
    virtual int AddNew() = 0;
    virtual void Delete(int index) = 0;
    virtual void DeleteAll() = 0;
};
