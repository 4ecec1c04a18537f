/*
 * Undoes the edits of a table by running the opposite edit on it, which leaves an event for redo
 * in turn. An event keeps the storage and the id of the table, and looks the table up when it is
 * undone. The constructors copy what the edit is about to change or drop, so an event must be made
 * before its edit. Separators are saved and put back by the same traversal, whose order is all
 * that links a saved value to its place.
 */
#include "Text/Content/Tables/TextTableUndoEvents.h"

namespace {

constexpr Brv::CErrorUnit unitName(L"Text/TextTable", 2);

// A change only where there is one: each leaves an event for redo.
void restoreSeparator(CTextTable& table, bool isVertical, int line, int across, const CTextTableSeparator& separator)
{
    if (!(table.GetSeparator(isVertical, line, across) == separator)) {
        table.SetSeparator(isVertical, line, across, separator);
    }
}

} // namespace

CTextTableUndoEvent::CTextTableUndoEvent(const CTextTable* table) :
    storage(&table->Storage()),
    tableId(table->GetPageElementId())
{
}

CTextTable& CTextTableUndoEvent::table() const
{
    // The cast gives null both when no element has the id and when it belongs to another kind.
    auto* const found = dynamic_cast<CTextTable*>(storage->GetPageElement(tableId));
    Brv::Require(found != nullptr, unitName);
    return *found;
}

CTextTableSetSeparatorUndo::CTextTableSetSeparatorUndo(const CTextTable* table, bool isVertical, int line, int across) :
    CTextTableUndoEvent(table),
    isVertical(isVertical),
    line(line),
    across(across),
    oldSeparator(table->GetSeparator(isVertical, line, across))
{
}

void CTextTableSetSeparatorUndo::Undo()
{
    table().SetSeparator(isVertical, line, across, oldSeparator);
}

CTextTableSetSeparatorPosUndo::CTextTableSetSeparatorPosUndo(const CTextTable* table, bool isVertical, int line) :
    CTextTableUndoEvent(table),
    isVertical(isVertical),
    line(line),
    oldPosition(table->GetLinePosition(isVertical, line))
{
}

void CTextTableSetSeparatorPosUndo::Undo()
{
    table().SetLinePosition(isVertical, line, oldPosition);
}

CTextTableInsertSeparatorUndo::CTextTableInsertSeparatorUndo(const CTextTable* table, bool isVertical, int index) :
    CTextTableUndoEvent(table),
    isVertical(isVertical),
    index(index)
{
}

void CTextTableInsertSeparatorUndo::Undo()
{
    Brv::Require(table().DeleteLine(isVertical, index + 1), unitName);
}

CTextTableDeleteSeparatorUndo::CTextTableDeleteSeparatorUndo(const CTextTable* table, bool isVertical, int line) :
    CTextTableUndoEvent(table),
    isVertical(isVertical),
    line(line),
    oldPosition(table->GetLinePosition(isVertical, line))
{
    forEachSeparator(*table, [&](bool isVerticalOne, int ofLine, int across) {
        separators.Add(table->GetSeparator(isVerticalOne, ofLine, across));
    });
}

void CTextTableDeleteSeparatorUndo::Undo()
{
    CTextTable& changed = table();
    // The table may have got another grid since.
    Brv::Require(separators.Size() == 2 * acrossCount(changed) + 1, unitName);
    changed.InsertLine(isVertical, line - 1, oldPosition);
    int next = 0;
    forEachSeparator(changed, [&](bool isVerticalOne, int ofLine, int across) {
        restoreSeparator(changed, isVerticalOne, ofLine, across, separators[next++]);
    });
}

int CTextTableDeleteSeparatorUndo::acrossCount(const CTextTable& table) const
{
    return isVertical ? table.GetRowCount() : table.GetColumnCount();
}

// Those of the line, and of all lines that it crosses those behind it.
template<class TAction>
void CTextTableDeleteSeparatorUndo::forEachSeparator(const CTextTable& table, TAction action) const
{
    const int count = acrossCount(table);
    for (int i = 0; i < count; i++) {
        action(isVertical, line, i);
    }
    for (int i = 0; i <= count; i++) {
        // Reads the row or column with the number of the line, so the line must not be the last
        // one, which has none behind it.
        action(!isVertical, i, line);
    }
}

CTextTableReplaceCellsUndo::CTextTableReplaceCellsUndo(const CTextTable* table, const Brv::CRect& position) :
    CTextTableUndoEvent(table),
    position(position)
{
    // Merging and splitting leave the outer edges alone. A rectangle of 2 x 2 places saves four
    // separators, two vertical and two horizontal.
    ForEachSeparatorInside(position, [&](bool isVertical, int line, int across) {
        separators.Add(table->GetSeparator(isVertical, line, across));
    });
}

void CTextTableReplaceCellsUndo::restoreSeparators(CTextTable& table) const
{
    int next = 0;
    ForEachSeparatorInside(position, [&](bool isVertical, int line, int across) {
        restoreSeparator(table, isVertical, line, across, separators[next++]);
    });
}

CTextTableSplitUndo::CTextTableSplitUndo(const CTextTable* table, CTextTableCell* cell) :
    CTextTableReplaceCellsUndo(table, cell->GetPosition()),
    cell(cell)
{
}

void CTextTableSplitUndo::Undo()
{
    CTextTable& changed = table();
    // Puts back the original cell with its old number, in place of whatever cells now fill its
    // rectangle.
    changed.DoMergeCells(cell);
    restoreSeparators(changed);
}

CTextTableMergeUndo::CTextTableMergeUndo(const CTextTable* table, const Brv::CRect& position, const CTextTable::CCells& cells) :
    CTextTableReplaceCellsUndo(table, position),
    cells(cells)
{
}

void CTextTableMergeUndo::Undo()
{
    CTextTable& changed = table();
    CTextTableCell* const merged = changed.GetCellByPos({ position.left, position.top });
    // The merged cell is looked up by its corner and must still have the recorded rectangle, or
    // the old cells wouldn't fit into it.
    Brv::Require(merged != nullptr && merged->GetPosition() == position, unitName);
    changed.DoSplitCell(merged, cells);
    // Has to come last: DoSplitCell demands separators of the type InsideCell between the parts
    // and then turns them all into borders.
    restoreSeparators(changed);
}
