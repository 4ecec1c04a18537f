// What changes of a table leave on the client's undo stack.
//
// The events name the table and the content of its cells by identifier and look them up in the
// storage: merging and splitting deletes content, which the storage's own events bring back before
// these are undone. Undoing is a change like any other: it leaves the opposite event.
#pragma once

#include "Interfaces/IUndoStack.h"
#include "Text/Content/Tables/TextTable.h"
#include "Text/Content/TextStorage.h"

class CTextTableUndoEvent : public IUndoEvent {
protected:
    explicit CTextTableUndoEvent(CTextTable* table);

    CTextStorage& storage() const { return *tableStorage; }
    // An internal error when the storage doesn't have it.
    CTextTable& table() const;

private:
    const Brv::CPtr<CTextStorage> tableStorage;
    const CPageElementId tableId;
};

class CTextTableSetSeparatorUndo : public CTextTableUndoEvent {
public:
    CTextTableSetSeparatorUndo(CTextTable* table, bool isVertical, int x, int y);

    void Undo() override;

private:
    const bool isVertical;
    const int x;
    const int y;
    const CTextTableSeparator oldSeparator;
};

class CTextTableSetSeparatorPosUndo : public CTextTableUndoEvent {
public:
    CTextTableSetSeparatorPosUndo(CTextTable* table, bool isVertical, int line);

    void Undo() override;

private:
    const bool isVertical;
    const int line;
    const int oldPosition;
};

class CTextTableInsertSeparatorUndo : public CTextTableUndoEvent {
public:
    // The row or column that the new line splits.
    CTextTableInsertSeparatorUndo(CTextTable* table, bool isVertical, int index);

    void Undo() override;

private:
    const bool isVertical;
    const int index;
};

// Keeps the separators of the line, and those of the row or column that goes with it.
class CTextTableDeleteSeparatorUndo : public CTextTableUndoEvent {
public:
    CTextTableDeleteSeparatorUndo(CTextTable* table, bool isVertical, int line);

    void Undo() override;

private:
    const bool isVertical;
    const int line;
    const int oldPosition;
    Brv::CArray<CTextTableSeparator> lineSeparators;
    Brv::CArray<CTextTableSeparator> crossingSeparators;
};

// What merging and splitting take away with a cell, apart from its element.
struct CSavedTableCell {
    Brv::CRect Position;
    CPageElementId ElementId;
    unsigned Color;
    TTableCellVertAlignment Alignment;
    unsigned Attributes;

    explicit CSavedTableCell(CTextTableCell* cell);
};

class CTextTableSplitUndo : public CTextTableUndoEvent {
public:
    CTextTableSplitUndo(CTextTable* table, int cellIndex, unsigned color);

    void Undo() override;

private:
    const CSavedTableCell cell;
    const unsigned color;
};

// Keeps the cells of the rectangle and the separators inside it.
class CTextTableMergeUndo : public CTextTableUndoEvent {
public:
    CTextTableMergeUndo(CTextTable* table, const Brv::CRect& position);

    void Undo() override;

private:
    const Brv::CRect position;
    Brv::CArray<CSavedTableCell> cells;
    CTextTable::CSeparators vSeparators;
    CTextTable::CSeparators hSeparators;
};
