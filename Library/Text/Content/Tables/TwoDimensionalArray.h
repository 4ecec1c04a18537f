// A grid of plain values, column after column.
//
//   (0, 0) (0, 1) (0, 2) | (1, 0) (1, 1) (1, 2)        width 2, height 3
//
// A grid of one element takes no memory of its own. Indexes are the caller's to keep in range.
#pragma once

#include "BrevoObjects/FastArray.h"

#include <algorithm>
#include <climits>

template<class T>
class CTwoDimensionArray {
public:
    int Width() const { return width; }
    int Height() const { return height; }
    T& At(int x, int y) { return elements[x * height + y]; }
    const T& At(int x, int y) const { return elements[x * height + y]; }
    // Column after column.
    T* begin() { return elements.begin(); }
    T* end() { return elements.end(); }

    // Moves nothing: after a change of the height the elements are the caller's to arrange.
    void SetSize(int newWidth, int newHeight);
    // Growing to this size can't fail afterwards.
    void MakeRoom(int newWidth, int newHeight);

    // Puts a copy of the row or column behind it.
    void DuplicateRow(int y);
    void DuplicateColumn(int x);
    void InsertRow(int y, T value);
    void InsertColumn(int x, T value);
    void DeleteRow(int y);
    void DeleteColumn(int x);

private:
    Brv::CFastArray<T, 1> elements;
    int width = 0;
    int height = 0;

    static int checkedSize(int width, int height);
    T* column(int x) { return elements.begin() + x * height; }
};

template<class T>
int CTwoDimensionArray<T>::checkedSize(int width, int height)
{
    const long long size = static_cast<long long>(width) * height;
    Brv::Require(width >= 0 && height >= 0 && size <= INT_MAX, L"src/TwoDimensionalArray");
    return static_cast<int>(size);
}

template<class T>
void CTwoDimensionArray<T>::SetSize(int newWidth, int newHeight)
{
    elements.SetSize(checkedSize(newWidth, newHeight));
    width = newWidth;
    height = newHeight;
}

template<class T>
void CTwoDimensionArray<T>::MakeRoom(int newWidth, int newHeight)
{
    // By steps that grow with the array, unlike a buffer of exactly this size.
    const int size = elements.Size();
    elements.SetSize(std::max(size, checkedSize(newWidth, newHeight)));
    elements.SetSize(size);
}

template<class T>
void CTwoDimensionArray<T>::DuplicateRow(int y)
{
    InsertRow(y + 1, T());
    for (int x = 0; x < width; x++) {
        At(x, y + 1) = At(x, y);
    }
}

template<class T>
void CTwoDimensionArray<T>::DuplicateColumn(int x)
{
    InsertColumn(x + 1, T());
    std::copy_n(column(x), height, column(x + 1));
}

template<class T>
void CTwoDimensionArray<T>::InsertRow(int y, T value)
{
    const int oldHeight = height;
    SetSize(width, height + 1);
    // From the last column on, since each moves to the right.
    for (int x = width - 1; x >= 0; x--) {
        const T* const old = elements.begin() + x * oldHeight;
        std::copy_backward(old + y, old + oldHeight, column(x) + height);
        std::copy_backward(old, old + y, column(x) + y);
        At(x, y) = value;
    }
}

template<class T>
void CTwoDimensionArray<T>::InsertColumn(int x, T value)
{
    SetSize(width + 1, height);
    std::copy_backward(column(x), column(width - 1), column(width));
    std::fill_n(column(x), height, value);
}

template<class T>
void CTwoDimensionArray<T>::DeleteRow(int y)
{
    const int newHeight = height - 1;
    for (int x = 0; x < width; x++) {
        T* const moved = elements.begin() + x * newHeight;
        std::copy_n(column(x), y, moved);
        std::copy_n(column(x) + y + 1, newHeight - y, moved + y);
    }
    SetSize(width, newHeight);
}

template<class T>
void CTwoDimensionArray<T>::DeleteColumn(int x)
{
    std::copy(column(x + 1), column(width), column(x));
    SetSize(width - 1, height);
}
