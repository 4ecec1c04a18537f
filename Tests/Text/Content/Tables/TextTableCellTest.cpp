/*
 * Checks a single cell, taken from a table of one row and one column. Changing the element of the
 * cell notifies its sink and can be undone, while changing its colour or alignment notifies
 * nobody. An archived cell holds only a stub for its element, so reading takes two steps: first
 * the bytes, then Load, which finds the element in the storage. The cell must also stay usable
 * when its table and storage are gone.
 */
#include "Text/Content/Tables/TextTableCell.h"

#include "Support/Bytes.h"
#include "Support/Expect.h"
#include "Support/PageTables.h"
#include "Support/UndoStack.h"

#include <gtest/gtest.h>

using Brv::CPtr;
using Testing::NewBlock;

namespace {

constexpr const wchar_t* unitName = L"Text/TextTableCell";
constexpr auto someAlignment = static_cast<TTableCellVertAlignment>(3);

// Writes "+" before a change and "-" after it, so a complete change leaves "+-" and a missing or
// misplaced call shows in the log.
struct CCellSink : ITextTableCellNotification {
    std::string Log;

    void NotifyBeforeTextTableCellChange(ITextTableCell*) override { Log += "+"; }
    void NotifyAfterTextTableCellChange(ITextTableCell*) override { Log += "-"; }
};

// The pointers are not const, since a test drops them one by one to see what the cell can do
// without them.
class TextTableCell : public testing::Test {
protected:
    CPtr<CTextStorage> storage{ new CTextStorage };
    CPtr<CTextTable> table;
    CPtr<CTextTableCell> cell;

    TextTableCell()
    {
        storage->Init(7, nullptr);
        table = Testing::CreateTable(*storage, 1, 1);
        cell = table->Cell(0);
    }
};

} // namespace

TEST_F(TextTableCell, ChangesItsElement)
{
    const CPtr<Testing::CUndoStack> stack(new Testing::CUndoStack);
    storage->AttachUndoStack(stack);
    CCellSink sink;
    cell->Advise(&sink, 0);
    const IPageElement* const element = cell->GetElement();
    cell->SetVertAlignment(someAlignment);
    cell->SetBackgroundColor(5);
    EXPECT_EQ(sink.Log, "");
    cell->SetElement(nullptr);
    EXPECT_EQ(sink.Log, "+-");
    stack->Undo();
    EXPECT_EQ(cell->GetElement(), element);
    stack->Redo();
    EXPECT_EQ(cell->GetElement(), nullptr);
    // Undo and Redo notify just as the first change did: three changes, three pairs.
    EXPECT_EQ(sink.Log, "+-+-+-");
    // The sink is local to the test, so it must be taken off the cell before it goes out of scope.
    cell->Unadvise(&sink);
    storage->AttachUndoStack(nullptr);
}

TEST_F(TextTableCell, CanOutliveItsTableAndStorage)
{
    const CPtr<Testing::CUndoStack> stack(new Testing::CUndoStack);
    storage->AttachUndoStack(stack);
    storage->DeleteBlock(table->GetBlockId());
    storage->AttachUndoStack(nullptr);
    // The deletion was recorded, and its steps could keep the table alive; the stack is emptied so
    // that dropping the pointer below counts.
    stack->Clear();
    table = nullptr;
    // The element is set once without the table and once without the storage, as the cell must
    // reach for neither when they are gone.
    cell->SetElement(nullptr);
    storage = nullptr;
    cell->SetElement(nullptr);
    EXPECT_EQ(cell->GetPosition(), Brv::CRect(0, 0, 1, 1));
}

TEST_F(TextTableCell, ReadsAllVersions)
{
    // Held here because loading puts a stub in its place in the cell.
    const CPtr<IPageElement> element = cell->GetElement();
    for (int version = 0; version <= 2; version++) {
        SCOPED_TRACE(version);
        const auto bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.SerializeVersion(version);
            if (version >= 1) {
                archive << 5u;
            }
            if (version >= 2) {
                archive.WriteSmallValue(someAlignment);
            }
            archive << true;
            // The element itself is not written in the cell, only what is needed to find it in the
            // page.
            CPageElementStub(element).Serialize(archive);
        });
        Testing::LoadBytes(bytes, *cell);
        EXPECT_EQ(cell->GetBackgroundColor(), version >= 1 ? 5 : CTextTableCell::DefaultColor);
        EXPECT_EQ(cell->GetVertAlignment(), version >= 2 ? someAlignment : TCVA_DEFAULT);
        EXPECT_TRUE(cell->GetElement()->IsStub());
        // Cells are stored in the form of version 2, so only that record comes back byte for byte.
        EXPECT_EQ(Testing::StoredBytes(*cell) == bytes, version == 2);
        cell->Load(storage);
        EXPECT_EQ(cell->GetElement(), element.Ptr());
        // The first Load has replaced the stub, and a second one has nothing to resolve. The next
        // pass can call it again because LoadBytes brings a new stub.
        EXPECT_INTERNAL_ERROR_IN(cell->Load(storage), unitName);
    }
    // The page lost the element.
    Testing::LoadBytes(Testing::StoredBytes(*cell), *cell);
    // The element object still exists, held by the pointer above, but the page no longer has it;
    // Load then leaves the cell empty and does not fail.
    storage->DeleteBlock(element->GetBlockId());
    cell->Load(storage);
    EXPECT_EQ(cell->GetElement(), nullptr);
}
