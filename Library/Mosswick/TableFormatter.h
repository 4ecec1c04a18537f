// Tables for output of one character width:
//
//   CTableFormatter table;                                        Name    Size
//   table.AddCell(L"Name", TCellAlignment::Left, 1);              ============
//   table.AddCell(L"Size", TCellAlignment::Right, 1);             a.txt    120
//   table.AddSeparatorRow(L'=');
//
// Columns are as wide as their contents and two characters apart. A cell may span several columns. No
// line has blanks at its end.
#pragma once

#include "BrevoObjects/Array.h"
#include "ObjectLibrary/UnicodeString.h"

enum class TCellAlignment : int {
    Left = 0,
    Right = 1,
    Center = 2
};

class CTableFormatter {
public:
    void Reset();

    // Adds to the last row, or to a new one behind a separator.
    void AddCell(const Brv::CUnicodeString& text, TCellAlignment alignment, int span);
    void AddRow();
    // A row that is filled with the character.
    void AddSeparatorRow(wchar_t character) { SetSeparatorRow(rows.Size(), character); }

    // Rows and cells that are missing are added. Only a row without cells can become a separator, and 0
    // makes it a row of cells again.
    void SetSeparatorRow(int row, wchar_t character);
    void SetCellContent(int row, int column, const Brv::CUnicodeString& text, TCellAlignment alignment);
    // The cell takes the place of the `count` - 1 behind it, whose texts go.
    void MergeCells(int row, int column, int count);

    Brv::CUnicodeString GetFormattedRow(int row) const;
    // Each row with the line end behind it.
    Brv::CUnicodeString GetFormattedTable(const Brv::CUnicodeString& lineEnd) const;

private:
    struct CCell {
        Brv::CUnicodeString text;
        TCellAlignment alignment = TCellAlignment::Left;
        // Covered by a cell before it.
        bool merged = false;
    };

    struct CRow {
        Brv::CArray<CCell> cells;
        // 0 for a row of cells.
        wchar_t separator = 0;
    };

    Brv::CArray<CRow> rows;
    // Where each column begins, and one more for the end of the last.
    mutable Brv::CArray<int> columnPositions;
    mutable bool columnsDirty = true;

    void ensureHasCells(int row, int count);
    void recalcColumns() const;
    int getAlignPadding(const CRow& row, int column) const;
};
