#include "Mosswick/TableFormatter.h"

#include "ObjectLibrary/Errors.h"

#include <algorithm>
#include <string>

using Brv::CUnicodeString;
using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"TableFormatter";
constexpr int columnGap = 2;

} // namespace

void CTableFormatter::Reset()
{
    rows.DeleteAll();
    columnsDirty = true;
}

void CTableFormatter::AddRow()
{
    rows.Add(CRow());
    columnsDirty = true;
}

void CTableFormatter::AddCell(const CUnicodeString& text, TCellAlignment alignment, int span)
{
    Require(span >= 1, unitName);
    if (rows.IsEmpty() || rows.Last().separator != 0) {
        AddRow();
    }
    const int row = rows.Size() - 1;
    const int column = rows.Last().cells.Size();
    SetCellContent(row, column, text, alignment);
    MergeCells(row, column, span);
}

void CTableFormatter::SetSeparatorRow(int row, wchar_t character)
{
    Require(row >= 0, unitName);
    if (row >= rows.Size()) {
        rows.SetSize(row + 1);
    }
    Require(character == 0 || rows[row].cells.IsEmpty(), unitName);
    rows[row].separator = character;
    columnsDirty = true;
}

void CTableFormatter::SetCellContent(int row, int column, const CUnicodeString& text, TCellAlignment alignment)
{
    Require(column >= 0, unitName);
    ensureHasCells(row, column + 1);
    rows[row].cells[column] = { text, alignment, false };
}

void CTableFormatter::MergeCells(int row, int column, int count)
{
    Require(column >= 0 && count >= 1, unitName);
    ensureHasCells(row, column + count);
    for (int i = column + 1; i < column + count; i++) {
        rows[row].cells[i].text = CUnicodeString();
        rows[row].cells[i].merged = true;
    }
}

void CTableFormatter::ensureHasCells(int row, int count)
{
    Require(row >= 0, unitName);
    if (row >= rows.Size()) {
        rows.SetSize(row + 1);
    }
    Require(rows[row].separator == 0, unitName);
    if (count > rows[row].cells.Size()) {
        rows[row].cells.SetSize(count);
    }
    columnsDirty = true;
}

CUnicodeString CTableFormatter::GetFormattedRow(int row) const
{
    Require(row >= 0 && row < rows.Size(), unitName);
    if (columnsDirty) {
        recalcColumns();
        columnsDirty = false;
    }
    std::wstring line;
    if (rows[row].separator != 0) {
        line.assign(std::max(0, columnPositions.Last() - columnGap), rows[row].separator);
    }
    for (int column = 0; column < rows[row].cells.Size(); column++) {
        const CCell& cell = rows[row].cells[column];
        if (!cell.merged && !cell.text.IsEmpty()) {
            line.resize(columnPositions[column] + getAlignPadding(rows[row], column), L' ');
            line.append(cell.text.Ptr(), cell.text.Length());
        }
    }
    return CUnicodeString(line.data(), static_cast<int>(line.size()));
}

CUnicodeString CTableFormatter::GetFormattedTable(const CUnicodeString& lineEnd) const
{
    CUnicodeString table;
    for (int row = 0; row < rows.Size(); row++) {
        table += GetFormattedRow(row);
        table += lineEnd;
    }
    return table;
}

void CTableFormatter::recalcColumns() const
{
    int columnCount = 0;
    for (const CRow& row : rows) {
        columnCount = std::max(columnCount, row.cells.Size());
    }
    columnPositions.SetSize(columnCount + 1);
    for (int i = 0; i <= columnCount; i++) {
        columnPositions[i] = i * columnGap;
    }
    // From left to right, so that each position is final when the ones behind it need it.
    for (int end = 1; end <= columnCount; end++) {
        for (const CRow& row : rows) {
            const bool isCellEnd = row.cells.Size() == end || (row.cells.Size() > end && !row.cells[end].merged);
            if (!isCellEnd) {
                continue;
            }
            int start = end - 1;
            while (start > 0 && row.cells[start].merged) {
                start--;
            }
            const int cellEnd = columnPositions[start] + row.cells[start].text.Length() + columnGap;
            columnPositions[end] = std::max(columnPositions[end], cellEnd);
        }
    }
}

int CTableFormatter::getAlignPadding(const CRow& row, int column) const
{
    const CCell& cell = row.cells[column];
    if (cell.alignment == TCellAlignment::Left) {
        return 0;
    }
    int end = column + 1;
    while (end < row.cells.Size() && row.cells[end].merged) {
        end++;
    }
    const int freeWidth = columnPositions[end] - columnGap - columnPositions[column] - cell.text.Length();
    Require(freeWidth >= 0, unitName);
    Require(cell.alignment == TCellAlignment::Right || cell.alignment == TCellAlignment::Center, unitName);
    return cell.alignment == TCellAlignment::Right ? freeWidth : freeWidth / 2;
}
