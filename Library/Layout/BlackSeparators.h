/*
 * Keeps the black separators of a layout as a list of plain records. A separator is made empty by
 * AddNew, reached with Item through the index returned, and then filled by its setters. No setter
 * looks at the other values, so direction, rectangle and width agree only if the caller makes them
 * agree.
 */
#pragma once

#include "BrevoObjects/Array.h"
#include "Layout/IBlackSeparators.h"

class CBlackSeparator : public IBlackSeparator {
public:
    TBlackSeparatorDirection GetDirection() const override { return direction; }
    void SetDirection(TBlackSeparatorDirection newDirection) override { direction = newDirection; }
    TBlackSeparatorType GetType() const override { return type; }
    void SetType(TBlackSeparatorType newType) override { type = newType; }
    // A copy; a change has to go back through SetRect.
    Brv::CRect GetRect() const override { return rect; }
    void SetRect(const Brv::CRect& newRect) override { rect = newRect; }
    int GetWidth() const override { return width; }
    void SetWidth(int newWidth) override { width = newWidth; }

    // Without the attributes.
    void Serialize(Brv::CArchive& archive) override;

private:
    TBlackSeparatorDirection direction = BSD_Vertical;
    TBlackSeparatorType type = {};
    Brv::CRect rect;
    int width = 0;
};

class CBlackSeparators : public IBlackSeparators {
public:
    int Count() const override { return separators.Size(); }
    // The index goes to the array as it is.
    IBlackSeparator* Item(int index) override { return separators[index]; }
    int AddNew() override;
    void Delete(int index) override { separators.DeleteAt(index); }
    void DeleteAll() override { separators.DeleteAll(); }

    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CObjectArray<CBlackSeparator> separators;
};
