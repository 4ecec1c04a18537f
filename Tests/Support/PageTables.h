// Tables of a page and what tests see of them.
//
//   const CPtr<CTextTable> table = Testing::CreateTable(storage, 3, 2);     a picture in each cell
//   EXPECT_EQ(Testing::Drawing(*table), "012/345");                        the index of the cell at each place
#pragma once

#include "Text/Content/Tables/TextTable.h"
#include "Text/Content/TextStorage.h"

#include <string>

namespace Testing {

inline DocumentProcessing::CBlockId NewBlock()
{
    DocumentProcessing::CBlockId block;
    block.CreateAsGuid();
    return block;
}

// Lines are 10 apart, cells are made row by row.
inline Brv::CPtr<CTextTable> CreateTable(CTextStorage& storage, int columns, int rows)
{
    const Brv::CPtr<CTextTable> table = Brv::CheckedCast<CTextTable>(storage.CreateTable(NewBlock()));
    Brv::CArray<int> widths;
    widths.Add(10, columns);
    Brv::CArray<int> heights;
    heights.Add(10, rows);
    table->InitializeGrid(widths, heights);
    for (int y = 0; y < rows; y++) {
        for (int x = 0; x < columns; x++) {
            table->CreateCell({ x, y, x + 1, y + 1 })->SetElement(storage.CreatePicture(NewBlock()));
        }
    }
    return table;
}

inline std::string Drawing(CTextTable& table)
{
    std::string drawing;
    for (int y = 0; y < table.GetRowCount(); y++) {
        drawing += y > 0 ? "/" : "";
        for (int x = 0; x < table.GetColumnCount(); x++) {
            drawing += table.GetCellByPos({ x, y }) != nullptr ? std::to_string(table.FindCellIndex({ x, y })) : "-";
        }
    }
    return drawing;
}

} // namespace Testing
