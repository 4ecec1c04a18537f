/*
 * Tests the grid of a table block: separators, cells, and the rules for editing them. The main
 * test runs random edits on a CTableBlock and on a plain matrix side by side; an edit that the
 * matrix model rules out must raise an internal error in the table. After each step the two are
 * compared place by place, and the table is stored and loaded again. The remaining tests pin
 * single rules with fixed positions, such as which region changes are refused and what the lists
 * can do once their table is gone.
 */
#include "Layout/TableBlock.h"

#include "Support/Bytes.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <random>
#include <set>
#include <vector>

using Brv::CPtr;
using Brv::CRect;

namespace {

// The unit that the expected internal errors must name, so that an error raised elsewhere does not
// pass for a refusal by the table.
constexpr const wchar_t* unitName = L"Layout/DATableBlock";
constexpr int side = 1000;

// Takes inner positions only, as the borders come from the region: { 300 } gives lines at 0, 300
// and 1000 and thus two rows. Two empty lists give a single cell.
CPtr<CTableBlock> createTable(const std::vector<int>& hPositions, const std::vector<int>& vPositions)
{
    const CPtr<CTableBlock> table(new CTableBlock);
    table->SetRegion(Image::CreateRegion({ 0, 0, side, side }));
    Brv::CArray<int> h;
    Brv::CArray<int> v;
    std::for_each(hPositions.begin(), hPositions.end(), [&](int position) { h.Add(position); });
    std::for_each(vPositions.begin(), vPositions.end(), [&](int position) { v.Add(position); });
    table->InitializeGrid(h, v);
    return table;
}

// The same table as a plain matrix that names the cell at every place.
class CPlainTable {
public:
    using CRow = std::vector<int>;
    // Rows[y][x] is the name of the cell at that place. A merged cell has its name at several
    // places. The table starts as one cell named 0.
    std::vector<CRow> Rows{ { 0 } };

    int ColumnCount() const { return static_cast<int>(Rows[0].size()); }
    int RowCount() const { return static_cast<int>(Rows.size()); }

    // Lets the row edits below serve for columns too: transpose, edit, transpose back.
    void Transpose()
    {
        std::vector<CRow> columns(Rows[0].size(), CRow(Rows.size()));
        for (std::size_t y = 0; y < Rows.size(); y++) {
            for (std::size_t x = 0; x < Rows[y].size(); x++) {
                columns[x][y] = Rows[y][x];
            }
        }
        Rows = columns;
    }

    // Cuts each cell of the row in two. The upper part keeps its name, and the lower part, with
    // whatever the cell covers further down, gets a new one. With newCell at 3, dividing row 0 of
    // [0 1], [2 1] gives [0 1], [3 4], [2 4].
    void DivideRow(int row)
    {
        // A copy and not a reference, because the insertion below moves the rows while the names
        // are still needed.
        const CRow divided = Rows[row];
        Rows.insert(Rows.begin() + row, divided);
        std::map<int, int> secondHalves;
        for (const int cell : divided) {
            secondHalves.emplace(cell, 0);
        }
        for (auto& half : secondHalves) {
            half.second = newCell++;
        }
        // Runs to the end and not just over the new row: a cell that reached below the divided row
        // would otherwise keep its old name there.
        for (auto place = Rows.begin() + row + 1; place != Rows.end(); ++place) {
            rename(*place, secondHalves);
        }
    }

    // Joins the row with the one before it.
    void DeleteRow(int row)
    {
        // Only a cell that covers exactly the same columns as the one above it is taken over.
        // Deleting row 1 of [0 1], [2 3], [2 4] maps 2 to 0 and 3 to 1 and leaves [0 1], [0 4].
        // Cells of other widths just lose the row, and vanish if they had no other. The row must
        // be at least 1.
        std::map<int, int> takenOver;
        for (int x = 0; x < ColumnCount(); x++) {
            const int above = Rows[row - 1][x];
            const int below = Rows[row][x];
            if (above != below && placesIn(row - 1, above) == placesIn(row, below)) {
                takenOver[below] = above;
            }
        }
        Rows.erase(Rows.begin() + row);
        // Goes over the whole table, as a cell that was taken over may reach further down.
        for (CRow& place : Rows) {
            rename(place, takenOver);
        }
    }

    // A merge may not cut through a cell, so no name may occur both inside and outside the
    // rectangle. In [0 0] the left place alone cannot be merged.
    bool CanMerge(const CRect& rect) const
    {
        std::set<int> inside;
        std::set<int> outside;
        forAll([&](int x, int y, int cell) { (isIn(rect, x, y) ? inside : outside).insert(cell); });
        return std::none_of(inside.begin(), inside.end(), [&](int cell) { return outside.count(cell) != 0; });
    }
    // Needs CanMerge() to hold. The cell at the top left gives its name, so check() demands that
    // the table keeps that cell's object as well.
    void Merge(const CRect& rect)
    {
        const int cell = Rows[rect.top][rect.left];
        forAll([&](int x, int y, int) {
            if (isIn(rect, x, y)) {
                Rows[y][x] = cell;
            }
        });
    }
    // Breaks up each cell that the rectangle touches, including its places outside the rectangle.
    // The first place met keeps the name: [0 0], [0 0] becomes [0 1], [2 3] whichever place was
    // touched. The names are collected beforehand, since the second pass changes the matrix as it
    // goes.
    void Split(const CRect& rect)
    {
        std::set<int> split;
        forAll([&](int x, int y, int cell) {
            if (isIn(rect, x, y)) {
                split.insert(cell);
            }
        });
        std::set<int> met;
        forAll([&](int x, int y, int cell) {
            if (split.count(cell) != 0 && !met.insert(cell).second) {
                Rows[y][x] = newCell++;
            }
        });
    }

private:
    // Starts behind the first cell's 0 and only grows. A name given twice would make check() take
    // a new cell for one that stayed.
    int newCell = 1;

    // Right and bottom are excluded, as in the cell positions of the table.
    static bool isIn(const CRect& rect, int x, int y)
    {
        return x >= rect.left && x < rect.right && y >= rect.top && y < rect.bottom;
    }
    static void rename(CRow& row, const std::map<int, int>& names)
    {
        for (int& cell : row) {
            const auto name = names.find(cell);
            cell = name == names.end() ? cell : name->second;
        }
    }
    // Gives the columns that a cell covers in one row: cell 0 in [0 0 1] gives true, true, false.
    std::vector<bool> placesIn(int row, int cell) const
    {
        std::vector<bool> places;
        std::for_each(Rows[row].begin(), Rows[row].end(), [&](int other) { places.push_back(other == cell); });
        return places;
    }
    // Goes row by row from the top left. Split() depends on this order, since the first place it
    // meets keeps the name.
    template<class TAction>
    void forAll(TAction action) const
    {
        for (int y = 0; y < RowCount(); y++) {
            for (int x = 0; x < ColumnCount(); x++) {
                action(x, y, Rows[y][x]);
            }
        }
    }
};

// Drives the table and its matrix model with one random sequence. The sequence depends on the seed
// alone, so a failing seed can be run again. `table` and `plain` start as a single cell and must
// get the same edits from then on.
class CTableScript {
public:
    explicit CTableScript(unsigned seed) : random(seed) {}

    void Step()
    {
        switch (random() % 6) {
            case 0:
            case 1:
                addSeparator();
                break;
            case 2:
                deleteSeparator();
                break;
            case 3: {
                const CRect rect = anyRect();
                table->Cells()->Split(rect);
                // A rectangle of one place leaves the table as it is, even if a merged cell lies
                // there, so the matrix is not split either.
                if (rect.Width() > 1 || rect.Height() > 1) {
                    plain.Split(rect);
                }
                break;
            }
            default:
                merge();
        }
        check();
    }

private:
    std::mt19937 random;
    CPtr<CTableBlock> table = createTable({}, {});
    CPlainTable plain;
    std::map<int, const IDATableCell*> cellObjects;

    int below(int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); }
    CRect anyRect()
    {
        const int left = below(plain.ColumnCount());
        const int top = below(plain.RowCount());
        // Never empty and never outside: with 3 columns and left = 2, below(1) is 0 and the right
        // side is 3. Braces evaluate their values from left to right, so the order of the random
        // numbers is fixed.
        return { left, top, left + 1 + below(plain.ColumnCount() - left), top + 1 + below(plain.RowCount() - top) };
    }

    // Edits rows; columns are the rows of the transposed table.
    template<class TEdit>
    void editPlain(bool isHorizontal, TEdit edit)
    {
        if (!isHorizontal) {
            plain.Transpose();
        }
        edit();
        if (!isHorizontal) {
            plain.Transpose();
        }
    }
    void addSeparator()
    {
        const bool isHorizontal = below(2) == 0;
        IDATableSeparators* const separators = isHorizontal ? table->HSeparators() : table->VSeparators();
        // Gives -1..1000, so that positions outside the table and on its borders are tried as
        // well.
        const int position = below(side + 2) - 1;
        bool isFree = position > 0 && position < side;
        // Becomes the index of the row to divide, which is the number of lines before the
        // position, less one. With lines at 0, 300 and 1000, position 500 has two before it: part
        // is 1, and the new line gets index 2.
        int part = -1;
        for (int i = 0; i < separators->Count(); i++) {
            isFree = isFree && separators->Item(i)->GetPosition() != position;
            part += separators->Item(i)->GetPosition() < position ? 1 : 0;
        }
        // A free position is skipped once there are 11 lines, which keeps the table small. A taken
        // one is still tried, because its refusal adds nothing.
        if (!isFree || separators->Count() > 10) {
            if (!isFree) {
                EXPECT_INTERNAL_ERROR_IN(separators->Add(position), unitName);
            }
            return;
        }
        EXPECT_EQ(separators->Add(position), part + 1);
        editPlain(isHorizontal, [&] { plain.DivideRow(part); });
    }
    void deleteSeparator()
    {
        const bool isHorizontal = below(2) == 0;
        IDATableSeparators* const separators = isHorizontal ? table->HSeparators() : table->VSeparators();
        const int index = below(separators->Count());
        // The first and the last line are the borders of the table and cannot be removed.
        if (index == 0 || index == separators->Count() - 1) {
            EXPECT_INTERNAL_ERROR_IN(separators->Remove(index), unitName);
            return;
        }
        separators->Remove(index);
        // Line i lies between rows i - 1 and i, so its index is also that of the row to be joined
        // with the one before it.
        editPlain(isHorizontal, [&] { plain.DeleteRow(index); });
    }
    void merge()
    {
        const CRect rect = anyRect();
        if (plain.CanMerge(rect)) {
            table->Cells()->Merge(rect);
            plain.Merge(rect);
        } else {
            EXPECT_INTERNAL_ERROR_IN(table->Cells()->Merge(rect), unitName);
        }
    }

    void check()
    {
        table->Check();
        ASSERT_EQ(table->HSeparators()->Count(), plain.RowCount() + 1);
        ASSERT_EQ(table->VSeparators()->Count(), plain.ColumnCount() + 1);
        std::map<int, const IDATableCell*> present;
        for (int y = 0; y < plain.RowCount(); y++) {
            for (int x = 0; x < plain.ColumnCount(); x++) {
                const int name = plain.Rows[y][x];
                const IDATableCell* const cell = table->Cells()->Item(table->Cells()->FindCellIndex({ x, y }));
                // emplace leaves an entry that is already there, so each further place of a name
                // is compared with the cell found at its first place.
                ASSERT_EQ(present.emplace(name, cell).first->second, cell);
                // Lines stand where two cells meet, and only there.
                if (x > 0) {
                    ASSERT_EQ(table->VSeparators()->Item(x)->GetType(y), plain.Rows[y][x - 1] == name ? 0 : 1);
                }
                if (y > 0) {
                    ASSERT_EQ(table->HSeparators()->Item(y)->GetType(x), plain.Rows[y - 1][x] == name ? 0 : 1);
                }
            }
        }
        // Catches cells that the table still lists although no place belongs to them.
        ASSERT_EQ(static_cast<int>(present.size()), table->Cells()->Count());
        // A cell that stays is the same object.
        for (const auto& [name, cell] : present) {
            const auto old = cellObjects.find(name);
            ASSERT_TRUE(old == cellObjects.end() || old->second == cell);
        }
        // Names that have disappeared are forgotten here. Only the cells of the step just checked
        // are compared next time.
        cellObjects = present;
        const Testing::CBytes bytes = Testing::StoredBytes(*table);
        const CPtr<CTableBlock> loaded(new CTableBlock);
        Testing::LoadBytes(bytes, *loaded);
        loaded->Check();
        ASSERT_EQ(Testing::StoredBytes(*loaded), bytes);
    }
};

} // namespace

TEST(TableBlock, IsEditedLikeAPlainMatrixOfCells)
{
    // A failed ASSERT leaves only check(), so both loops ask for failures themselves. Going on
    // would compare a table and a matrix that have already drifted apart.
    for (unsigned seed = 0; seed < 20 && !testing::Test::HasFailure(); seed++) {
        CTableScript script(seed);
        for (int i = 0; i < 60 && !testing::Test::HasFailure(); i++) {
            script.Step();
        }
    }
}

TEST(TableBlock, CopiesItsFirstCellIntoANewGrid)
{
    const CPtr<CTableBlock> table = createTable({}, {});
    IDATableCell* const first = table->Cells()->Item(0);
    first->ChangeAttributes(0, 6);
    first->BlockPreprocessingParams()->SetRotation(RT_UpsideDown);
    DocumentProcessing::CBlockId id;
    id.CreateAsGuid();
    first->SetBlockId(id);
    Brv::CArray<int> positions;
    positions.Add(300);
    positions.Add(600);
    table->InitializeGrid(positions, {});
    EXPECT_EQ(table->Cells()->Count(), 3);
    // The old first cell stays as the same object, and the new cells take over its attributes and
    // preprocessing parameters. Its block id is not copied, as the null id of the last cell shows.
    EXPECT_EQ(table->Cells()->Item(0), first);
    IDATableCell* const last = table->Cells()->Item(2);
    EXPECT_EQ(last->GetPosition(), CRect(0, 2, 1, 3));
    EXPECT_EQ(last->GetAllAttributes(), 6u);
    EXPECT_EQ(last->BlockPreprocessingParams()->GetRotation(), RT_UpsideDown);
    EXPECT_TRUE(last->GetBlockId().IsNull());

    // The list is now 300, 600, 600. Equal positions are refused, and the old grid with its three
    // cells stays.
    positions.Add(600);
    EXPECT_INTERNAL_ERROR_IN(table->InitializeGrid(positions, {}), unitName);
    EXPECT_EQ(table->Cells()->Count(), 3);
}

TEST(TableBlock, KeepsItsSeparatorsInsideItsRegion)
{
    const CPtr<CTableBlock> table = createTable({ 300 }, { 400, 500 });
    // A point on a line belongs to the cell behind it, so y = 300 is already row 1. Outside the
    // table the result is -1 before the first cell and the number of cells behind the last: y =
    // 1000 gives 2 with two rows.
    EXPECT_EQ(table->FindBaseCellFromPoint({ 450, 300 }), (Brv::CPoint{ 1, 1 }));
    EXPECT_EQ(table->FindBaseCellFromPoint({ -1, 1000 }), (Brv::CPoint{ -1, 2 }));
    // The left border would fall on the inner line at 400. A region starting at 399 leaves one
    // unit between them and is accepted.
    EXPECT_INTERNAL_ERROR_IN(table->SetRegion(Image::CreateRegion({ 400, 0, 900, 900 })), unitName);
    EXPECT_EQ(table->GetRegion()->GetBoundingRect(), CRect(0, 0, side, side));
    table->SetRegion(Image::CreateRegion({ 399, 0, 900, 900 }));
    table->Move({ 5, -3 });
    EXPECT_EQ(table->GetRegion()->GetBoundingRect(), CRect(404, -3, 905, 897));
    // The border lines follow the region and the inner lines move along: 399 + 5 = 404, 400 + 5 =
    // 405 and 300 - 3 = 297.
    EXPECT_EQ(table->VSeparators()->Item(0)->GetPosition(), 404);
    EXPECT_EQ(table->VSeparators()->Item(1)->GetPosition(), 405);
    EXPECT_EQ(table->HSeparators()->Item(1)->GetPosition(), 297);
}

TEST(TableBlock, RefusesToLoseAClientsLineWithoutATrace)
{
    // Below the separator to be deleted the right column's cell has two rows.
    const CPtr<CTableBlock> table = createTable({ 300, 600 }, { 500 });
    table->Cells()->Merge({ 0, 0, 2, 1 });
    table->Cells()->Merge({ 1, 1, 2, 3 });
    table->HSeparators()->Item(2)->SetType(TTableSeparatorType(2), 1, 1);
    const Testing::CBytes before = Testing::StoredBytes(*table);
    EXPECT_INTERNAL_ERROR_IN(table->HSeparators()->Remove(1), unitName);
    EXPECT_EQ(Testing::StoredBytes(*table), before);
}

TEST(TableBlock, LeavesReadableListsBehind)
{
    CPtr<CTableBlock> table = createTable({ 300 }, {});
    // The lists are held by counted pointers of their own, so they outlive the table. They can
    // still be read then, but edits are refused.
    const CPtr<IDATableSeparators> separators = table->HSeparators();
    const CPtr<IDATableCells> cells = table->Cells();
    table = nullptr;
    EXPECT_EQ(separators->Count(), 3);
    EXPECT_EQ(cells->FindCellIndex({ 0, 1 }), 1);
    EXPECT_INTERNAL_ERROR_IN(separators->Add(500), unitName);
    EXPECT_INTERNAL_ERROR_IN(cells->Merge({ 0, 0, 1, 2 }), unitName);
}

TEST(TableBlock, RefusesCellsThatLieOnEachOther)
{
    Testing::CBytes bytes = Testing::StoredBytes(*createTable({ 300 }, {}));
    const auto bytesOf = [](const CRect& place) { return Testing::StoreWith([&](Brv::CArchive& archive) { archive << place; }); };
    const Testing::CBytes lower = bytesOf({ 0, 1, 1, 2 });
    const auto stored = std::search(bytes.begin(), bytes.end(), lower.begin(), lower.end());
    ASSERT_NE(stored, bytes.end());
    // Overwrites the place of the lower cell so that it covers both rows and thus the upper cell
    // too. Both places must take the same number of bytes, as nothing behind them may move.
    std::ranges::copy(bytesOf({ 0, 0, 1, 2 }), stored);
    EXPECT_CHECK(Testing::LoadBytes(bytes, *CPtr<CTableBlock>(new CTableBlock)), Brv::ERR_BAD_ARCHIVE);
}
