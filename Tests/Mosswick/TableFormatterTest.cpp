/*
 * Checks how cells, rows and separator rows become lines of text. Cells go into the last row from
 * left to right, and a cell added behind a separator starts a new row. Columns are as wide as
 * their contents with two spaces between them, and spaces at the end of a line are dropped. The
 * argument of GetFormattedTable ends each line.
 */
#include "Mosswick/TableFormatter.h"

#include "Support/Expect.h"

using Brv::CUnicodeString;

namespace {

constexpr auto Left = TCellAlignment::Left;
constexpr auto Right = TCellAlignment::Right;
constexpr auto Center = TCellAlignment::Center;

TEST(TableFormatterTest, ColumnsAreAsWideAsTheirContents)
{
    CTableFormatter table;
    EXPECT_EQ(table.GetFormattedTable(L"\n"), CUnicodeString());
    table.AddCell(L"a", Left, 1);
    table.AddCell(L"bb", Left, 1);
    table.AddRow();
    table.AddCell(L"ccc", Left, 1);
    table.AddCell(L"d", Left, 1);
    table.AddSeparatorRow(L'=');
    table.AddCell(L"", Left, 1);
    table.AddCell(L"e", Right, 1);
    EXPECT_EQ(table.GetFormattedTable(L"|\n"), CUnicodeString(L"a    bb|\nccc  d|\n=======|\n      e|\n"));
    // Row 5 lies past the end, so the missing row 4 appears as an empty line. The new column
    // lengthens the separator from 3 + 2 + 2 = 7 characters to 7 + 2 + 1 = 10.
    table.SetCellContent(5, 2, L"f", Left);
    EXPECT_EQ(table.GetFormattedTable(L"|\n"),
        CUnicodeString(L"a    bb|\nccc  d|\n==========|\n      e|\n|\n         f|\n"));
    table.Reset();
    EXPECT_EQ(table.GetFormattedTable(L"\n"), CUnicodeString());
}

TEST(TableFormatterTest, CellsAreAlignedInTheirColumns)
{
    CTableFormatter table;
    table.AddCell(L"12345", Right, 1);
    table.AddCell(L"12345", Center, 1);
    table.AddRow();
    table.AddCell(L"1", Right, 1);
    table.AddCell(L"12", Center, 1);
    EXPECT_EQ(table.GetFormattedTable(L"\n"), CUnicodeString(L"12345  12345\n    1   12\n"));
}

TEST(TableFormatterTest, SpanningCellWidensOnlyWhereItEnds)
{
    CTableFormatter table;
    table.AddCell(L"1234567890", Left, 2);
    table.AddCell(L"x", Left, 1);
    table.AddRow();
    table.AddCell(L"a", Left, 1);
    table.AddCell(L"b", Right, 1);
    table.AddCell(L"y", Left, 1);
    table.AddRow();
    table.AddCell(L"12", Center, 3);
    // Column 0 stays 1 wide and column 1 gets the rest of the spanning cell, 10 - 1 - 2 = 7. The
    // last cell is centered over 10 + 2 + 1 = 13 places, and 5 of the 11 spare ones go to the
    // left.
    EXPECT_EQ(table.GetFormattedTable(L"\n"), CUnicodeString(L"1234567890  x\na        b  y\n     12\n"));
    // The cell that takes the place of others takes their texts away.
    table.MergeCells(1, 0, 3);
    EXPECT_EQ(table.GetFormattedRow(1), CUnicodeString(L"a"));
}

TEST(TableFormatterTest, SeparatorsAndCellsDoNotMix)
{
    CTableFormatter table;
    table.AddSeparatorRow(L'-');
    EXPECT_EQ(table.GetFormattedTable(L"\n"), CUnicodeString(L"\n"));
    EXPECT_INTERNAL_ERROR_IN(table.SetCellContent(0, 0, L"a", Left), L"TableFormatter");
    // The character 0 makes the separator an ordinary row again, which then takes cells.
    table.SetSeparatorRow(0, 0);
    table.SetCellContent(0, 0, L"a", Left);
    EXPECT_INTERNAL_ERROR_IN(table.SetSeparatorRow(0, L'-'), L"TableFormatter");
    EXPECT_INTERNAL_ERROR_IN(table.GetFormattedRow(1), L"TableFormatter");
    EXPECT_INTERNAL_ERROR_IN(table.MergeCells(0, 0, 0), L"TableFormatter");
}

} // namespace
