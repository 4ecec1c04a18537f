/*
 * Keeps the two ends of a line, its thickness, type and role as plain values. The setters store
 * what they are given and tell nobody, so sensible ranges are up to the caller. Points are
 * returned by value: to move an end, set it again. A new separator has type and role zero.
 */
#pragma once

#include "Text/Structure/Decoration/IPageBlackSeparator.h"

class CPageBlackSeparator : public IPageBlackSeparator {
public:
    TPageBlackSeparatorType GetType() const override { return type; }
    void SetType(TPageBlackSeparatorType newType) override { type = newType; }
    Brv::CPoint GetStartPoint() const override { return startPoint; }
    void SetStartPoint(const Brv::CPoint& point) override { startPoint = point; }
    Brv::CPoint GetEndPoint() const override { return endPoint; }
    void SetEndPoint(const Brv::CPoint& point) override { endPoint = point; }
    int GetThickness() const override { return thickness; }
    void SetThickness(int newThickness) override { thickness = newThickness; }
    TPageBlackSeparatorRole GetRole() const override { return role; }
    void SetRole(TPageBlackSeparatorRole newRole) override { role = newRole; }

    void Serialize(Brv::CArchive& archive) override;

private:
    TPageBlackSeparatorType type = {};
    Brv::CPoint startPoint;
    Brv::CPoint endPoint;
    int thickness = -1;
    TPageBlackSeparatorRole role = {};
};
