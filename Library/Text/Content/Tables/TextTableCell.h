// A cell, made, moved and archived by its table.
//
// Undo events and clients hold cells that merging and splitting took out of their table: undoing it puts
// these very cells back. A cell can outlive its table, too. It keeps its data then; changing its element
// leaves no event for undo.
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

    // For the table, whose cells stand in the order of these numbers.
    int Number() const { return number; }
    void SetElementWithoutUndo(IPageElement* newElement);
    // Takes the element from the storage in the place of its stub.
    void Load(ITextStorage* storage);
    // A line was put into the row or column, or taken away; it must not bound this cell.
    void InsertHSeparator(int row);
    void InsertVSeparator(int column);
    void DeleteHSeparator(int line);
    void DeleteVSeparator(int line);

private:
    const COwnerLink<CTextTable> table;
    const int number;
    Brv::CRect position;
    Brv::CPtr<IPageElement> element;
    TTableCellVertAlignment alignment = TCVA_DEFAULT;
    unsigned backgroundColor = DefaultColor;
};

class CTextTableCellSetElementUndoEvent : public IUndoEvent {
public:
    explicit CTextTableCellSetElementUndoEvent(CTextTableCell* cell);

    void Undo() override { cell->SetElement(oldElement); }

private:
    const Brv::CPtr<CTextTableCell> cell;
    const Brv::CPtr<IPageElement> oldElement;
};
