/*
 * Keeps a cell's rectangle, element and look in step with the table that owns it. Changing the
 * element notifies before and after and records an undo event in between, as long as the table and
 * its storage can still be found. The table passes inserted and deleted lines on to its cells,
 * which shift their bounds. Reading an archive leaves a stub as the element, so Load has to follow
 * before the real element is there.
 */
#include "Text/Content/Tables/TextTableCell.h"

#include "Text/Content/Tables/TextTable.h"
#include "Text/Content/TextStorage.h"

namespace {

constexpr const wchar_t* unitName = L"Text/TextTableCell";

// The bounds of a cell along one direction, while a new line splits the row or column with the index,
void insertLine(int& start, int& end, int index)
{
    // With index 1, a cell from 1 to 2 grows to 1 to 3, and one from 2 to 4 moves to 3 to 5.
    start += start > index;
    end += end > index;
}

// and while a line goes.
void deleteLine(int& start, int& end, int line)
{
    Brv::Require(line != start && line != end, unitName);
    start -= start > line;
    end -= end > line;
}

} // namespace

CTextTableCell::CTextTableCell(CTextTable* table, const Brv::CRect& position) :
    table(LinkTo(table, unitName)),
    number(table->NewCellNumber()),
    position(position)
{
}

void CTextTableCell::SetElement(IPageElement* newElement)
{
    const Brv::CPtr<IPageElement> replacement(newElement);
    notifySinks(&ITextTableCellNotification::NotifyBeforeTextTableCellChange, this);
    const CTextTable* const owner = table.Find();
    if (const CTextStorage* const storage = owner != nullptr ? owner->FindStorage() : nullptr) {
        // The event reads the old element from the cell, so it is recorded before the assignment.
        storage->Record<CTextTableCellSetElementUndoEvent>(this);
    }
    element = replacement;
    notifySinks(&ITextTableCellNotification::NotifyAfterTextTableCellChange, this);
}

void CTextTableCell::SetElementWithoutUndo(IPageElement* newElement)
{
    const Brv::CPtr<IPageElement> replacement(newElement);
    notifySinks(&ITextTableCellNotification::NotifyBeforeTextTableCellChange, this);
    element = replacement;
    notifySinks(&ITextTableCellNotification::NotifyAfterTextTableCellChange, this);
}

void CTextTableCell::Load(ITextStorage* storage)
{
    if (element != nullptr) {
        Brv::Require(element->IsStub(), unitName);
        element = storage->GetPageElement(element->GetPageElementId());
    }
}

void CTextTableCell::InsertHSeparator(int row)
{
    insertLine(position.top, position.bottom, row);
}

void CTextTableCell::InsertVSeparator(int column)
{
    insertLine(position.left, position.right, column);
}

void CTextTableCell::DeleteHSeparator(int line)
{
    deleteLine(position.top, position.bottom, line);
}

void CTextTableCell::DeleteVSeparator(int line)
{
    deleteLine(position.left, position.right, line);
}

void CTextTableCell::Serialize(Brv::CArchive& archive)
{
    // Version 0 has neither colour nor alignment, version 1 has the colour alone.
    const int version = archive.SerializeVersion(2);
    if (version >= 1) {
        archive.Serialize(backgroundColor);
    } else {
        backgroundColor = DefaultColor;
    }
    if (version >= 2) {
        archive.SerializeSmallValue(alignment);
    } else {
        alignment = TCVA_DEFAULT;
    }
    bool hasElement = element != nullptr;
    archive.Serialize(hasElement);
    if (!archive.IsLoading()) {
        if (hasElement) {
            CPageElementStub(element).Serialize(archive);
        }
        return;
    }
    element = nullptr;
    if (hasElement) {
        element = new CPageElementStub;
        element->Serialize(archive);
    }
}

CTextTableCellSetElementUndoEvent::CTextTableCellSetElementUndoEvent(CTextTableCell* cell) :
    cell(cell),
    oldElement(this->cell->GetElement())
{
}
