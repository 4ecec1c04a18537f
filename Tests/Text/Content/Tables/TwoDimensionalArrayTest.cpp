/*
 * Checks how a two-dimensional array inserts, duplicates and deletes rows and columns, and what a
 * new size does to its cells. The cases of the first test start from a fresh grid, apply one
 * change and compare the cells, read back column by column as a string. Sizes that are refused
 * must leave the grid as it was.
 */
#include "Text/Content/Tables/TwoDimensionalArray.h"

#include "Support/Expect.h"

#include <gtest/gtest.h>

#include <string>

namespace {

using CGrid = CTwoDimensionArray<char>;

// Two columns of three.
CGrid makeGrid()
{
    CGrid grid;
    grid.SetSize(2, 3);
    // The cells lie column by column, so the first three letters fill column 0 and the rest column
    // 1.
    std::copy_n("abcABC", 6, grid.begin());
    return grid;
}

std::string columnsOf(CGrid& grid)
{
    std::string columns;
    for (int x = 0; x < grid.Width(); x++) {
        for (int y = 0; y < grid.Height(); y++) {
            columns += grid.At(x, y);
        }
        columns += ' ';
    }
    return columns;
}

} // namespace

TEST(TwoDimensionalArray, RowsAndColumnsComeAndGo)
{
    const struct {
        void (*Change)(CGrid&);
        const char* Columns;
    } cases[] = {
        { [](CGrid& grid) { grid.DuplicateRow(1); }, "abbc ABBC " },
        { [](CGrid& grid) { grid.InsertRow(0, 'x'); }, "xabc xABC " },
        { [](CGrid& grid) { grid.InsertRow(3, 'x'); }, "abcx ABCx " },
        { [](CGrid& grid) { grid.DeleteRow(0); }, "bc BC " },
        { [](CGrid& grid) { grid.DeleteRow(2); }, "ab AB " },
        { [](CGrid& grid) { grid.DuplicateColumn(0); }, "abc abc ABC " },
        { [](CGrid& grid) { grid.DuplicateColumn(1); }, "abc ABC ABC " },
        { [](CGrid& grid) { grid.InsertColumn(1, 'x'); }, "abc xxx ABC " },
        { [](CGrid& grid) { grid.DeleteColumn(0); }, "ABC " },
        { [](CGrid& grid) { grid.DeleteColumn(1); }, "abc " },
    };
    for (const auto& [change, columns] : cases) {
        CGrid grid = makeGrid();
        change(grid);
        EXPECT_EQ(columnsOf(grid), columns);
    }
}

TEST(TwoDimensionalArray, SizesMoveNothing)
{
    CGrid grid = makeGrid();
    grid.SetSize(3, 2);
    // The six cells keep their order and are cut anew: columns of two make ab, cA and BC out of
    // abcABC.
    EXPECT_EQ(columnsOf(grid), "ab cA BC ");
    EXPECT_INTERNAL_ERROR_IN(grid.SetSize(-1, 2), L"src/TwoDimensionalArray");
    // The product is 2 to the power of 32, more than a 32-bit size can hold.
    EXPECT_INTERNAL_ERROR_IN(grid.SetSize(65536, 65536), L"src/TwoDimensionalArray");
    EXPECT_EQ(columnsOf(grid), "ab cA BC ");
}
