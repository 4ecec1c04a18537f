// Merging and splitting the cells of a table. Both put new cells in the place of others, and so does
// undoing them, with the cells that were there before.
#include "Text/Content/Tables/TextTable.h"

#include "Text/Content/PageTexts/IText.h"
#include "Text/Content/PageTexts/ITextsOfTextBlock.h"
#include "Text/Content/Tables/TextTableUndoEvents.h"
#include "Text/Content/TextStorage.h"
#include "Text/Model/CharParams.h"

#include <algorithm>

namespace {

constexpr Brv::CErrorUnit unitName(L"Text/TextTable", 1);

// Null when the cell has no text.
IText* textOf(CTextTableCell& cell)
{
    IPageElement* const element = cell.GetElement();
    return element != nullptr && element->GetPageElementType() == PET_TEXT ? Brv::CheckedCast<IText>(element) : nullptr;
}

} // namespace

void CTextTable::MergeCells(const Brv::CRect& position, CBlockId block)
{
    // The cell in the corner must begin right there, or cellsOf raises an error, so it is the
    // first one found. It alone decides the kind of content, the style and the colour of the
    // merged cell.
    CTextTableCell& first = *cellsOf(position)[0];
    requireUnused(block);
    const Brv::CPtr<CTextTableCell> merged(new CTextTableCell(this, position));
    if (const IText* const text = textOf(first)) {
        // SetElement would record an event of its own, as the new cell already knows its table.
        // Undoing the merge takes the whole cell out instead.
        merged->SetElementWithoutUndo(createText(block, text));
        merged->SetBackgroundColor(first.GetBackgroundColor());
    } else {
        merged->SetElementWithoutUndo(Storage().CreatePicture(block));
        merged->SetBackgroundColor(MergedColor);
    }
    DoMergeCells(merged);
}

// Serves MergeCells with a new cell, and the undo of a split with the very cell that was split.
void CTextTable::DoMergeCells(CTextTableCell* merged)
{
    const Brv::CRect& position = merged->GetPosition();
    CCells replaced = cellsOf(position);
    CCells replacements;
    replacements.Add(merged);
    makeRoomForCells(1);

    notifySinks(&ITextTableNotification::NotifyBeforeTextTableStructureChange, this);
    // The event copies the separators inside the rectangle and the list of cells, so it has to
    // come before both change.
    Storage().Record<CTextTableMergeUndo>(this, position, replaced);
    replaceCells(replaced, replacements);
    setInsideCell(position);
    deleteContent(replaced);
    notifySinks(&ITextTableNotification::NotifyAfterTextTableStructureChange, this);
}

// The cells that cover the rectangle without reaching out of it, the one in its corner first.
CTextTable::CCells CTextTable::cellsOf(const Brv::CRect& position) const
{
    requireInside(position);
    CCells found;
    for (int x = position.left; x < position.right; x++) {
        for (int y = position.top; y < position.bottom; y++) {
            CTextTableCell* const cell = grid.At(x, y);
            Brv::Require(cell != nullptr, unitName);
            const Brv::CRect& part = cell->GetPosition();
            // A cell that reaches out would lose part of its places. For columns 0 to 2, a cell
            // from 1 to 3 fails because its right end 3 is beyond 2.
            Brv::Require(part.left >= position.left && part.top >= position.top, unitName);
            Brv::Require(part.right <= position.right && part.bottom <= position.bottom, unitName);
            // A cell turns up at each place it covers, but is added at its upper left corner
            // alone: one of 2 x 2 places is met four times and added once.
            if (x == part.left && y == part.top) {
                found.Add(cell);
            }
        }
    }
    return found;
}

void CTextTable::SplitCellByHor(int cellIndex, int line, CBlockId upperBlock, CBlockId lowerBlock)
{
    const Brv::CRect whole = Cell(cellIndex)->GetPosition();
    // The line must exist already and run strictly inside the cell. Rows 1 to 4 split at 2 give 1
    // to 2 and 2 to 4, while a cell of a single row has no such line until one is inserted.
    Brv::Require(whole.top < line && line < whole.bottom, unitName);
    const Brv::CRect upper(whole.left, whole.top, whole.right, line);
    const Brv::CRect lower(whole.left, line, whole.right, whole.bottom);
    splitCell(cellIndex, upper, upperBlock, lower, lowerBlock);
}

void CTextTable::SplitCellByVert(int cellIndex, int line, CBlockId leftBlock, CBlockId rightBlock)
{
    const Brv::CRect whole = Cell(cellIndex)->GetPosition();
    Brv::Require(whole.left < line && line < whole.right, unitName);
    const Brv::CRect left(whole.left, whole.top, line, whole.bottom);
    const Brv::CRect right(line, whole.top, whole.right, whole.bottom);
    splitCell(cellIndex, left, leftBlock, right, rightBlock);
}

void CTextTable::splitCell(int cellIndex, const Brv::CRect& first, const CBlockId& firstBlock, const Brv::CRect& second,
    const CBlockId& secondBlock)
{
    // Keeps the cell alive while it is taken out of the table.
    const Brv::CPtr<CTextTableCell> cell = Cell(cellIndex);
    CCells parts;
    parts.Add(new CTextTableCell(this, first));
    parts.Add(new CTextTableCell(this, second));
    // All checks come before createContent, which already changes the storage.
    requireParts(cell, parts);
    requireUnused(firstBlock);
    requireUnused(secondBlock);
    // The checks above pass for one unused block given twice, but the second content would then
    // take the place of the first.
    Brv::Require(!(firstBlock == secondBlock), unitName);

    parts[0]->SetElementWithoutUndo(createContent(firstBlock, *cell));
    parts[1]->SetElementWithoutUndo(createContent(secondBlock, *cell));
    for (const Brv::CPtr<CTextTableCell>& part : parts) {
        part->SetBackgroundColor(cell->GetBackgroundColor());
    }
    DoSplitCell(cell, parts);
}

void CTextTable::DoSplitCell(CTextTableCell* cell, const CCells& parts)
{
    // Checked here as well, since the undo of a merge comes in without passing splitCell.
    requireParts(cell, parts);
    CCells replaced;
    replaced.Add(cell);
    makeRoomForCells(parts.Size());

    notifySinks(&ITextTableNotification::NotifyBeforeTextTableStructureChange, this);
    // Recorded while the separators inside the cell are still as they were, because the event
    // copies them for its undo.
    Storage().Record<CTextTableSplitUndo>(this, cell);
    replaceCells(replaced, parts);
    forEachNewBorder(cell, parts, [](CTextTableSeparator& separator) { separator.Type = CTextTableSeparator::Border; });
    deleteContent(replaced);
    notifySinks(&ITextTableNotification::NotifyAfterTextTableStructureChange, this);
}

// The separators at the upper and left ends of the parts, where they lie inside the cell.
template<class TAction>
void CTextTable::forEachNewBorder(const CTextTableCell* cell, const CCells& parts, TAction action)
{
    const Brv::CRect& whole = cell->GetPosition();
    for (const Brv::CPtr<CTextTableCell>& part : parts) {
        const Brv::CRect& position = part->GetPosition();
        for (int x = position.left; position.top > whole.top && x < position.right; x++) {
            action(hSeparators.At(x, position.top));
        }
        for (int y = position.top; position.left > whole.left && y < position.bottom; y++) {
            action(vSeparators.At(position.left, y));
        }
    }
}

void CTextTable::requireParts(const CTextTableCell* cell, const CCells& parts)
{
    // The union equals the whole just when the part doesn't reach out of it. The parts also have
    // to fill the cell without overlap, as the halves from splitCell and the recorded cells of a
    // merge do.
    const Brv::CRect& whole = cell->GetPosition();
    for (const Brv::CPtr<CTextTableCell>& part : parts) {
        Brv::Require(Brv::CRect::UnionRect(whole, part->GetPosition()) == whole, unitName);
    }
    forEachNewBorder(cell, parts, [](const CTextTableSeparator& separator) {
        Brv::Require(separator.Type == CTextTableSeparator::InsideCell, unitName);
    });
}

void CTextTable::makeRoomForCells(int count)
{
    // Growing and shrinking back leaves the contents alone and relies on the array keeping its
    // buffer, so that the later insertions need no memory.
    const int size = cells.Size();
    cells.SetSize(size + count);
    cells.SetSize(size);
}

// With room for the new ones this doesn't fail, so that the recorded change is made.
void CTextTable::replaceCells(CCells& replaced, const CCells& replacements)
{
    // From the end, so that what goes is not moved before.
    std::sort(replaced.begin(), replaced.end(),
        [](const CTextTableCell* a, const CTextTableCell* b) { return a->Number() > b->Number(); });
    for (const Brv::CPtr<CTextTableCell>& cell : replaced) {
        cells.DeleteAt(indexOf(cell));
    }
    for (const Brv::CPtr<CTextTableCell>& cell : replacements) {
        // The number decides the place in the list. Merging the cells 1 and 2 of 0, 1, 2, 3 into a
        // new cell 4 leaves 0, 3, 4; undoing it removes 4 and puts 1 and 2 back between 0 and 3.
        cells.InsertAt(cell, indexOfNumber(cell->Number()));
        // The grid holds plain pointers. The replacements cover the same rectangle as the cells
        // that went, so no place goes on pointing to one of those.
        coverPlaces(cell);
    }
}

void CTextTable::deleteContent(const CCells& replaced)
{
    CTextStorage& storage = Storage();
    for (const Brv::CPtr<CTextTableCell>& cell : replaced) {
        // The cell keeps its element although the block goes, so a cell that undo brings back
        // still refers to it.
        IPageElement* const element = cell->GetElement();
        // Its block may have got other content since.
        if (element != nullptr && storage.GetPageElement(element->GetPageElementId()) == element) {
            storage.DeleteBlock(element->GetBlockId());
        }
    }
}

// New content would take the place of what the block has, be it this table.
void CTextTable::requireUnused(const CBlockId& block) const
{
    CTextStorage& storage = Storage();
    Brv::Require(storage.GetTextsOfTextBlock(block) == nullptr && storage.GetPageElementByBlock(block) == nullptr, unitName);
}

// For a part of the cell: an element of the same kind.
IPageElement* CTextTable::createContent(const CBlockId& block, CTextTableCell& model)
{
    const IPageElement* const element = model.GetElement();
    if (element != nullptr && element->GetPageElementType() == PET_PICTURE) {
        return Storage().CreatePicture(block);
    }
    // A cell without an element gets text with the default role. Any other kind fails here, for
    // the first part already and so before anything is created.
    Brv::Require(element == nullptr || element->GetPageElementType() == PET_TEXT, unitName);
    return createText(block, textOf(model));
}

// One empty paragraph, with the role and the style of the model, if there is one.
IPageElement* CTextTable::createText(const CBlockId& block, const IText* model)
{
    IPageElement* const element = Storage().CreateText(block)->Item(0);
    IText* const text = Brv::CheckedCast<IText>(element);
    text->SetTextRole(model != nullptr ? model->GetTextRole() : TR_DEFAULT);
    ITextParagraph* const paragraph = text->InsertEmptyParagraph(text->Count());
    if (model != nullptr && model->Count() > 0) {
        paragraph->SetParagraphStyle(model->Item(0)->GetParagraphStyle());
    }
    // Asked for after the style is set, so that the break gets the parameters which the paragraph
    // itself names for its start.
    CCharParams params;
    paragraph->GetCharParamsForInsert(0, &params);
    paragraph->InsertParagraphBreak(0, &params);
    return element;
}
