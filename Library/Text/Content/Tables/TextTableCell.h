// A cell, made, moved and archived by its table.
//
// Clients and undo events can hold a cell longer than the table has it. Such a cell keeps its data;
// changing its element then leaves no event for undo.
#pragma once

#include "Interfaces/IUndoStack.h"
#include "Interfaces/NotifySource.h"
#include "Interfaces/OwnerLink.h"
#include "Text/Content/ITextStorage.h"
#include "Text/Content/Tables/ITextTable.h"

class CTextTable;

class CTextTableCell : public ITextTableCell, public CNotifySourceImpl<INotifySource<ITextTableCellNotification>> {
public:
    static constexpr unsigned DefaultColor = 0xFFFFFFFF;

    CTextTableCell(CTextTable* table, const Brv::CRect& position);

    const Brv::CRect& GetPosition() const override { return position; }
    IPageElement* GetElement() override { return element; }
    void SetElement(IPageElement* newElement) override;
    TTableCellVertAlignment GetVertAlignment() const override { return alignment; }
    void SetVertAlignment(TTableCellVertAlignment newAlignment) override { alignment = newAlignment; }
    unsigned GetBackgroundColor() const override { return backgroundColor; }
    void SetBackgroundColor(unsigned color) override { backgroundColor = color; }

    // The position is the table's to store.
    void Serialize(Brv::CArchive& archive) override;

    // For the table.
    void SetElementWithoutUndo(IPageElement* newElement);
    // Takes the element from the storage in the place of its stub.
    void Load(ITextStorage* storage);
    // A line was put into the row or column, or taken away; it must not bound this cell.
    void InsertHSeparator(int row);
    void InsertVSeparator(int column);
    void DeleteHSeparator(int line);
    void DeleteVSeparator(int line);
    // Null when the table has gone.
    CTextTable* FindTable() const { return table.Find(); }

private:
    const COwnerLink<CTextTable> table;
    Brv::CRect position;
    Brv::CPtr<IPageElement> element;
    TTableCellVertAlignment alignment = TCVA_DEFAULT;
    unsigned backgroundColor = DefaultColor;
};

// Merging cells and undoing it makes new cells. When this event's cell is no longer in its table, the
// event is undone in the one that has its place.
class CTextTableCellSetElementUndoEvent : public IUndoEvent {
public:
    explicit CTextTableCellSetElementUndoEvent(CTextTableCell* cell);

    void Undo() override;

private:
    const Brv::CPtr<CTextTableCell> cell;
    const Brv::CPtr<IPageElement> oldElement;
};
