// A line drawn on the page.
#pragma once

#include "BrevoObjects/Object.h"
#include "ObjectLibrary/Geometry.h"

// The engine gives the values of both their meaning.
enum TPageBlackSeparatorType : int {};
enum TPageBlackSeparatorRole : int {};

class IPageBlackSeparator : public virtual Brv::IObject {
public:
    virtual TPageBlackSeparatorType GetType() const = 0;
    virtual void SetType(TPageBlackSeparatorType type) = 0;
    virtual Brv::CPoint GetStartPoint() const = 0;
    virtual void SetStartPoint(const Brv::CPoint& point) = 0;
    virtual Brv::CPoint GetEndPoint() const = 0;
    virtual void SetEndPoint(const Brv::CPoint& point) = 0;
    // -1 when it is not known.
    virtual int GetThickness() const = 0;
    virtual void SetThickness(int thickness) = 0;
    virtual TPageBlackSeparatorRole GetRole() const = 0;
    virtual void SetRole(TPageBlackSeparatorRole role) = 0;
};
