// What changes of a table leave on the client's undo stack.
//
// Merging and splitting deletes the content of cells, which the storage's own events bring back before
// these are undone. Undoing is a change like any other: it leaves the opposite event.
#pragma once

#include "Interfaces/IUndoStack.h"
#include "Text/Content/Tables/TextTable.h"
#include "Text/Content/TextStorage.h"

class CTextTableUndoEvent : public IUndoEvent {
protected:
    explicit CTextTableUndoEvent(const CTextTable* table);

    // An internal error when the storage doesn't have it.
    CTextTable& table() const;

private:
    const Brv::CPtr<CTextStorage> storage;
    const CPageElementId tableId;
};

class CTextTableSetSeparatorUndo : public CTextTableUndoEvent {
public:
    CTextTableSetSeparatorUndo(const CTextTable* table, bool isVertical, int line, int across);

    void Undo() override;

private:
    const bool isVertical;
    const int line;
    const int across;
    const CTextTableSeparator oldSeparator;
};

class CTextTableSetSeparatorPosUndo : public CTextTableUndoEvent {
public:
    CTextTableSetSeparatorPosUndo(const CTextTable* table, bool isVertical, int line);

    void Undo() override;

private:
    const bool isVertical;
    const int line;
    const int oldPosition;
};

class CTextTableInsertSeparatorUndo : public CTextTableUndoEvent {
public:
    // The row or column that the new line splits.
    CTextTableInsertSeparatorUndo(const CTextTable* table, bool isVertical, int index);

    void Undo() override;

private:
    const bool isVertical;
    const int index;
};

// Keeps the separators of the line, and those of the row or column that goes with it.
class CTextTableDeleteSeparatorUndo : public CTextTableUndoEvent {
public:
    CTextTableDeleteSeparatorUndo(const CTextTable* table, bool isVertical, int line);

    void Undo() override;

private:
    const bool isVertical;
    const int line;
    const int oldPosition;
    Brv::CArray<CTextTableSeparator> separators;

    // The separators on the line.
    int acrossCount(const CTextTable& table) const;
    template<class TAction>
    void forEachSeparator(const CTextTable& table, TAction action) const;
};

// Other cells come into a rectangle. Keeps the separators inside it.
class CTextTableReplaceCellsUndo : public CTextTableUndoEvent {
protected:
    CTextTableReplaceCellsUndo(const CTextTable* table, const Brv::CRect& position);

    const Brv::CRect position;

    void restoreSeparators(CTextTable& table) const;

private:
    Brv::CArray<CTextTableSeparator> separators;
};

// Keeps the cell.
class CTextTableSplitUndo : public CTextTableReplaceCellsUndo {
public:
    CTextTableSplitUndo(const CTextTable* table, CTextTableCell* cell);

    void Undo() override;

private:
    const Brv::CPtr<CTextTableCell> cell;
};

// Keeps the cells of the rectangle.
class CTextTableMergeUndo : public CTextTableReplaceCellsUndo {
public:
    CTextTableMergeUndo(const CTextTable* table, const Brv::CRect& position, const CTextTable::CCells& cells);

    void Undo() override;

private:
    const CTextTable::CCells cells;
};
