/*
 * Checks the editing of tables: lines, separators, merging and splitting of cells, with
 * notifications and undo. The fixture holds a table of three rows and columns in a storage, and
 * compares the stored bytes of the whole page to see that an edit, its undoing or its refusal left
 * exactly the right state. Tables are compared as drawings, with a digit for the cell at each
 * place, "-" where there is none and "/" between rows. Random edits and failing memory then try
 * combinations that the single tests don't list.
 */
#include "Text/Content/Tables/TextTable.h"

#include "Support/Bytes.h"
#include "Support/Expect.h"
#include "Support/FailingMemory.h"
#include "Support/PageTables.h"
#include "Support/UndoStack.h"

#include <gtest/gtest.h>

#include <random>

using Brv::CPtr;
using Testing::Drawing;
using Testing::NewBlock;

namespace {

constexpr const wchar_t* unitName = L"Text/TextTable";
constexpr CTextTableSeparator border{ CTextTableSeparator::Border, 0 };
constexpr CTextTableSeparator inside{ CTextTableSeparator::InsideCell, 0 };
// Its value of 5 tells it from the two above, which have 0, so a test sees whether it was kept or
// replaced.
constexpr CTextTableSeparator own{ 2, 5 };

struct CTableSink : ITextTableNotification {
    std::string Log;

    // Returns the log and empties it, so each check sees only what came after the previous one.
    std::string Take() { return std::exchange(Log, {}); }
    void NotifyBeforeTextTableStructureChange(ITextTable*) override { Log += "+structure "; }
    void NotifyAfterTextTableStructureChange(ITextTable*) override { Log += "structure+ "; }
    void NotifyBeforeTextTableAttributesChange(ITextTable*) override { Log += "+attributes "; }
    void NotifyAfterTextTableAttributesChange(ITextTable*) override { Log += "attributes+ "; }
};

// An empty cell gives an id that was never set, so callers need not check for an element.
DocumentProcessing::CBlockId blockOf(CTextTableCell& cell)
{
    return cell.GetElement() != nullptr ? cell.GetElement()->GetBlockId() : DocumentProcessing::CBlockId();
}

class TextTable : public testing::Test {
protected:
    const CPtr<Testing::CUndoStack> stack{ new Testing::CUndoStack };
    const CPtr<CTextStorage> storage{ new CTextStorage };
    CPtr<CTextTable> table;
    CTableSink sink;

    TextTable()
    {
        storage->Init(7, nullptr);
        // The table is made before the stack and the sink are attached, so making it leaves no
        // step to undo and no entry in the log.
        table = Testing::CreateTable(*storage, 3, 3);
        storage->AttachUndoStack(stack);
        table->Advise(&sink, 0);
    }
    ~TextTable() override
    {
        // The sink is declared after the table and so is destroyed before it; it must be taken off
        // first.
        table->Unadvise(&sink);
        // Every test ends with a check of the whole page, whatever it did to it.
        storage->Check();
        storage->AttachUndoStack(nullptr);
        stack->Clear();
    }
    // The edit, undone and done again, with the whole page as it was each time.
    template<class TEdit>
    void expectUndo(TEdit edit)
    {
        const Testing::CBytes before = Testing::StoredBytes(*storage);
        // An edit may take several steps; the group lets one Undo take them all back.
        stack->BeginGroup();
        edit();
        stack->EndGroup();
        const Testing::CBytes after = Testing::StoredBytes(*storage);
        stack->Undo();
        EXPECT_EQ(Testing::StoredBytes(*storage), before);
        stack->Redo();
        EXPECT_EQ(Testing::StoredBytes(*storage), after);
        // The page is left with the edit done, as after Redo, and only the notifications are
        // dropped.
        sink.Take();
    }
    void editAtRandom(std::mt19937& random);
};

// Some edits are refused: they must leave all as it was.
void TextTable::editAtRandom(std::mt19937& random)
{
    const auto below = [&](int limit) { return static_cast<int>(random() % limit); };
    const auto anyCell = [&] { return table->Cell(below(table->CellCount())); };
    const bool isVertical = below(2) == 0;
    const Brv::CRect position = anyCell()->GetPosition();
    // The line at which the chosen cell begins, so that the edits below mostly aim at places that
    // exist.
    const int line = isVertical ? position.left : position.top;
    const int across = isVertical ? position.top : position.left;
    // Cells are known by their place here, and the number is looked up because merging and
    // splitting change the numbers.
    const int index = table->FindCellIndex({ position.left, position.top });
    // Nothing in the list runs until one entry is called, so a step makes a single edit.
    const std::function<void()> edits[] = {
        [&] { table->InsertLine(isVertical, line, table->GetLinePosition(isVertical, line) + 1 + below(3)); },
        [&] { table->DeleteLine(isVertical, line + 1); },
        [&] { table->SetLinePosition(isVertical, line, table->GetLinePosition(isVertical, line) - 1); },
        [&] { table->SetSeparator(isVertical, line + below(2), across, { below(2), below(10) }); },
        [&] { table->MergeCells(Brv::CRect::UnionRect(position, anyCell()->GetPosition()), NewBlock()); },
        [&] { table->SplitCellByVert(index, position.left + 1, NewBlock(), NewBlock()); },
        [&] { table->SplitCellByHor(index, position.top + 1, NewBlock(), NewBlock()); },
        [&] { table->Cell(index)->SetElement(below(2) == 0 ? nullptr : storage->CreatePicture(NewBlock())); },
        [&] { storage->DeleteBlock(blockOf(*table->Cell(index))); },
    };
    try {
        edits[below(std::size(edits))]();
    } catch (Brv::CInternalException* refusal) {
        // The exception is thrown by pointer, so the one who catches it has to delete it.
        refusal->Delete();
    }
}

} // namespace

TEST_F(TextTable, IsMadeOfAGridAndCells)
{
    const CPtr<CTextTable> made = Brv::CheckedCast<CTextTable>(storage->CreateTable(NewBlock()));
    EXPECT_EQ(made->GetTableSize(), Brv::CSize());
    // Without a grid there is no place for a cell.
    EXPECT_INTERNAL_ERROR_IN(made->CreateCell({ 0, 0, 1, 1 }), unitName);

    Brv::CArray<int> widths;
    widths.Add(10);
    widths.Add(20);
    Brv::CArray<int> heights;
    heights.Add(5);
    // Sizes are given and positions kept: columns of 10 and 20 put the lines at 0, 10 and 30.
    made->InitializeGrid(widths, heights);
    EXPECT_EQ(made->GetTableSize(), (Brv::CSize{ 2, 1 }));
    EXPECT_EQ(made->GetVSeparatorPos(1), 10);
    EXPECT_EQ(made->GetVSeparatorPos(2), 30);
    EXPECT_EQ(made->GetHSeparatorPos(1), 5);
    EXPECT_EQ(Drawing(*made), "--");

    // Rectangles are left, top, right, bottom, with the last two not included: this cell takes
    // columns 0 and 1 of row 0.
    made->CreateCell({ 0, 0, 2, 1 });
    EXPECT_EQ(Drawing(*made), "00");
    EXPECT_EQ(made->GetVSeparator(0, 0), border);
    // Making the cell marked its edges as borders and the line that runs through it as inside.
    EXPECT_EQ(made->GetVSeparator(1, 0), inside);
    EXPECT_INTERNAL_ERROR_IN(made->CreateCell({ 1, 0, 2, 1 }), unitName);
    EXPECT_EQ(made->CellCount(), 1);

    // With the arrays swapped the grid has one column and two rows, and the old cell is dropped
    // with the old grid.
    made->InitializeGrid(heights, widths);
    EXPECT_EQ(Drawing(*made), "-/-");
    EXPECT_EQ(made->CellCount(), 0);
}

TEST_F(TextTable, ChangesItsSeparatorsAndLines)
{
    table->SetHSeparator(0, 3, own);
    table->SetVSeparatorPos(1, 11);
    EXPECT_EQ(sink.Take(), "+attributes attributes+ +attributes attributes+ ");
    EXPECT_EQ(table->GetHSeparator(0, 3), own);
    EXPECT_EQ(table->GetVSeparatorPos(1), 11);
    stack->Undo();
    EXPECT_EQ(table->GetVSeparatorPos(1), 10);
    stack->Undo();
    EXPECT_EQ(table->GetHSeparator(0, 3), border);
    sink.Take();

    table->SetVSeparator(0, 1, own);
    // Divides row 1, from 10 to 20, at 15. Its cells then take two rows, and later rows move down
    // by one.
    table->InsertHSeparator(1, 15);
    EXPECT_EQ(Drawing(*table), "012/345/345/678");
    EXPECT_EQ(table->GetHSeparatorPos(2), 15);
    EXPECT_EQ(table->GetHSeparator(0, 2), inside);
    // Row 2 was cut from row 1, so it has the vertical separators of that row too.
    EXPECT_EQ(table->GetVSeparator(0, 2), own);
    table->InsertVSeparator(2, 21);
    EXPECT_EQ(Drawing(*table), "0122/3455/3455/6788");
    // Two lines were inserted before the end of this cell: it now stands in row 3 and takes
    // columns 2 and 3.
    EXPECT_EQ(table->Cell(8)->GetPosition(), Brv::CRect(2, 3, 4, 4));
    EXPECT_FALSE(table->DeleteHSeparator(1));
    EXPECT_EQ(sink.Take(), "+attributes attributes+ +structure structure+ +structure structure+ ");
    EXPECT_TRUE(table->DeleteHSeparator(2));
    EXPECT_TRUE(table->DeleteVSeparator(3));
    EXPECT_EQ(Drawing(*table), "012/345/678");
    table->Check();
}

TEST_F(TextTable, ADeletedLineReturnsWithItsSeparators)
{
    table->InsertHSeparator(1, 15);
    // The type stays InsideCell, so the line can still be deleted, but the 7 would be lost if
    // undoing only made a new line.
    table->SetHSeparator(1, 2, { CTextTableSeparator::InsideCell, 7 });
    table->SetVSeparator(2, 2, own);
    expectUndo([this] { table->DeleteHSeparator(2); });
    table->InsertVSeparator(0, 5);
    table->SetHSeparator(1, 0, own);
    expectUndo([this] { table->DeleteVSeparator(1); });

    table->DeleteVSeparator(1);
    Brv::CArray<int> sizes;
    sizes.Add(10, 9);
    table->InitializeGrid(sizes, sizes);
    // Another grid has no place for the line.
    EXPECT_INTERNAL_ERROR_IN(stack->Undo(), unitName);
}

TEST_F(TextTable, CellsAreMerged)
{
    const int elements = storage->GetAllPageElementsCount();
    table->Cell(5)->ChangeAttributes(0, 3);
    table->Cell(5)->SetVertAlignment(static_cast<TTableCellVertAlignment>(2));
    // Held to find out later whether undoing returns this object or makes a similar one.
    const CPtr<CTextTableCell> merged = table->Cell(5);
    const auto block = NewBlock();
    table->SetVSeparator(2, 1, own);
    sink.Take();
    expectUndo([&] {
        table->MergeCells({ 1, 1, 3, 3 }, block);
        // Taken inside the edit, before Undo and Redo add their own: one pair for the whole merge.
        EXPECT_EQ(sink.Take(), "+structure structure+ ");
    });
    // Cells 4, 5, 7 and 8 are gone, so 6 moves up to 4, and the merged cell is added at the end as
    // 5.
    EXPECT_EQ(Drawing(*table), "012/355/455");
    ITextTableCell* const cell = table->GetCellByPos({ 2, 2 });
    EXPECT_EQ(cell->GetElement(), storage->GetPageElementByBlock(block));
    EXPECT_EQ(cell->GetElement()->GetPageElementType(), PET_PICTURE);
    EXPECT_EQ(cell->GetBackgroundColor(), CTextTable::MergedColor);
    // The separator is now inside a cell, so its type changes, but its value of 5 is kept.
    EXPECT_EQ(table->GetVSeparator(2, 1), (CTextTableSeparator{ CTextTableSeparator::InsideCell, own.Value }));
    EXPECT_EQ(table->GetVSeparator(1, 1), border);
    // Four elements went with their cells and one was made for the new cell.
    EXPECT_EQ(storage->GetAllPageElementsCount(), elements - 3);

    // The very cells return.
    stack->Undo();
    EXPECT_EQ(table->GetCellByPos({ 2, 1 }), merged.Ptr());
}

TEST_F(TextTable, CellsAreSplit)
{
    table->MergeCells({ 0, 0, 2, 3 }, NewBlock());
    // A merged cell is the last one. The colour is set to see whether the parts take it over.
    table->Cell(table->CellCount() - 1)->SetBackgroundColor(1);
    EXPECT_EQ(Drawing(*table), "330/331/332");
    // In row 0 only, so it is not in the way of the vertical split below, which divides rows 1 and
    // 2.
    table->SetVSeparator(1, 0, own);
    sink.Take();
    expectUndo([this] {
        table->SplitCellByHor(3, 1, NewBlock(), NewBlock());
        EXPECT_EQ(sink.Take(), "+structure structure+ ");
    });
    // The split cell 3 is removed and its two parts are added at the end: the upper is 3 and the
    // lower 4.
    EXPECT_EQ(Drawing(*table), "330/441/442");
    EXPECT_EQ(table->GetHSeparator(1, 1), border);
    // Only the line of the split becomes a border; the next one still runs inside the lower part.
    EXPECT_EQ(table->GetHSeparator(1, 2), inside);
    expectUndo([this] { table->SplitCellByVert(4, 1, NewBlock(), NewBlock()); });
    EXPECT_EQ(Drawing(*table), "330/451/452");
    // The colour has passed through both splits.
    EXPECT_EQ(table->Cell(5)->GetBackgroundColor(), 1u);
    EXPECT_EQ(table->Cell(5)->GetElement()->GetPageElementType(), PET_PICTURE);
}

TEST_F(TextTable, RefusesBeforeItChangesAnything)
{
    const auto used = table->Cell(8)->GetElement()->GetBlockId();
    const auto unused = NewBlock();
    table->MergeCells({ 0, 0, 2, 2 }, NewBlock());
    table->MergeCells({ 2, 0, 3, 2 }, NewBlock());
    // Looked up by place, as the two merges have renumbered the cells.
    const int mergedCell = table->FindCellIndex({ 0, 0 });
    const int cellOfTable = table->FindCellIndex({ 2, 0 });
    table->Cell(cellOfTable)->SetElement(storage->CreateTable(NewBlock()));
    // From here on, a step on the stack or an entry in the log can only come from the edits below.
    stack->Clear();
    sink.Take();
    const Testing::CBytes before = Testing::StoredBytes(*storage);
    const std::function<void()> edits[] = {
        [&] { table->MergeCells({ 1, 1, 3, 3 }, unused); },
        [&] { table->MergeCells({ 0, 0, 0, 2 }, unused); },
        [&] { table->MergeCells({ 0, 0, 4, 2 }, unused); },
        [&] { table->MergeCells({ 1, 2, 3, 3 }, used); },
        [&] { table->MergeCells({ 1, 2, 3, 3 }, table->GetBlockId()); },
        [&] { table->SplitCellByHor(mergedCell, 2, unused, NewBlock()); },
        [&] { table->SplitCellByVert(mergedCell, 0, unused, NewBlock()); },
        [&] { table->SplitCellByVert(mergedCell, 1, unused, unused); },
        [&] { table->SplitCellByVert(mergedCell, 1, unused, used); },
        [&] { table->SplitCellByHor(cellOfTable, 1, unused, NewBlock()); },
        [&] { table->SplitCellByHor(99, 1, unused, NewBlock()); },
        [&] { table->SetVSeparator(0, 3, own); },
        [&] { table->SetHSeparator(0, 4, own); },
        [&] { table->SetVSeparatorPos(0, 0); },
        [&] { table->SetVSeparatorPos(1, 20); },
        [&] { table->InsertHSeparator(3, 31); },
        [&] { table->InsertHSeparator(0, 10); },
        [&] { table->DeleteVSeparator(0); },
        [&] { table->GetCellByPos({ 3, 0 }); },
        [&] { table->Cell(-1); },
        [&] { table->GetHSeparatorPos(4); },
    };
    for (const auto& edit : edits) {
        // Shows the number of the edit in the list when one fails.
        SCOPED_TRACE(&edit - edits);
        EXPECT_INTERNAL_ERROR_IN(edit(), unitName);
    }
    // Clients can draw a separator inside a cell.
    table->SetVSeparator(1, 0, own);
    // The split would run along the separator just drawn, and is refused although the same cell
    // could be split here before.
    EXPECT_INTERNAL_ERROR_IN(table->SplitCellByVert(mergedCell, 1, unused, NewBlock()), unitName);
    stack->Undo();
    EXPECT_EQ(Testing::StoredBytes(*storage), before);
    EXPECT_FALSE(stack->CanUndo());
    // One pair for the separator and one for undoing it; the refused edits gave none.
    EXPECT_EQ(sink.Take(), "+attributes attributes+ +attributes attributes+ ");
}

TEST_F(TextTable, AnyEditsCanBeUndone)
{
    // The seed is fixed, so a failure can be repeated.
    std::mt19937 random(20261225);
    // The page after each step on the stack.
    std::vector<Testing::CBytes> states{ Testing::StoredBytes(*storage) };
    for (int i = 0; i < 600 && !HasFailure(); i++) {
        stack->BeginGroup();
        editAtRandom(random);
        stack->EndGroup();
        table->Check();
        // Keeps states[n] as the page after n steps. An edit that adds no step leaves the size as
        // it was, and the last state is just written again.
        states.resize(stack->UndoSteps().size() + 1);
        states.back() = Testing::StoredBytes(*storage);
    }
    // Makes sure that enough of the 600 edits were accepted for the test to mean something.
    EXPECT_GT(states.size(), 300u);
    // Goes back through all the states to the first, and the loop after it goes forward again, so
    // each step is tried in both directions.
    for (std::size_t i = states.size() - 1; i > 0 && !HasFailure(); i--) {
        stack->Undo();
        table->Check();
        EXPECT_EQ(Testing::StoredBytes(*storage), states[i - 1]) << i;
    }
    for (std::size_t i = 1; i < states.size() && !HasFailure(); i++) {
        stack->Redo();
        EXPECT_EQ(Testing::StoredBytes(*storage), states[i]) << i;
    }
}

TEST_F(TextTable, StaysSoundWhenMemoryFails)
{
    Testing::ExpectSurvivesFailingMemory([](const Testing::TAttempt& attempt) {
        // The page is made anew for each run, so that what a failure left behind in one does not
        // reach the next.
        const CPtr<CTextStorage> page(new CTextStorage);
        page->Init(8, nullptr);
        const CPtr<CTextTable> made = Testing::CreateTable(*page, 2, 2);
        const auto check = [&](const std::function<void()>& edit) {
            attempt(edit);
            // The page is checked after each edit whether it succeeded or not; the next edit goes
            // on from that state.
            page->Check();
        };
        check([&] { made->InsertHSeparator(0, 5); });
        check([&] { made->InsertVSeparator(0, 5); });
        // The size is asked for and not written as 3 by 3, since either insertion above may have
        // failed.
        check([&] { made->MergeCells({ 0, 0, made->GetColumnCount(), made->GetRowCount() }, NewBlock()); });
        check([&] { made->SplitCellByHor(0, 1, NewBlock(), NewBlock()); });
        check([&] { made->DeleteVSeparator(1); });
    });
}
