// A grid of plain values, column after column.
//
//   (0, 0) (0, 1) (0, 2) | (1, 0) (1, 1) (1, 2)        width 2, height 3
//
// A grid of one element takes no memory of its own. Indexes are the caller's to keep in range.
#pragma once

#include "BrevoObjects/FastArray.h"

#include <climits>

template<class T>
class CTwoDimensionArray {
public:
    int Width() const { return width; }
    int Height() const { return height; }
    T& At(int x, int y) { return elements[x * height + y]; }
    const T& At(int x, int y) const { return elements[x * height + y]; }

    // Moves nothing: after a change of the height the elements are the caller's to arrange.
    void SetSize(int newWidth, int newHeight);
    // Puts a copy of the row behind it.
    void DuplicateRow(int y);
    void InsertRow(int y, const T& value);

private:
    Brv::CFastArray<T, 1> elements;
    int width = 0;
    int height = 0;
};

template<class T>
void CTwoDimensionArray<T>::SetSize(int newWidth, int newHeight)
{
    const long long size = static_cast<long long>(newWidth) * newHeight;
    Brv::Require(newWidth >= 0 && newHeight >= 0 && size <= INT_MAX, L"src/TwoDimensionalArray");
    elements.SetSize(static_cast<int>(size));
    width = newWidth;
    height = newHeight;
}
