/*
 * Checks a list of tab stops, both the plain one and the one that reports its changes. CSink turns
 * each report into text, and Take hands the text over and empties it, so each comparison covers
 * just the calls since the one before. Stops keep the order in which they were added, which is why
 * searches and reports speak of indexes and not of sorted positions.
 */
#include "Text/Formatting/TabPositions.h"

#include "Support/ArchiveForm.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

#include <string>

using Brv::CPtr;

namespace {

// The unit that the expected internal errors have to name.
constexpr const wchar_t* unitName = L"Text/TabPositions";

// Writes down each report with its index and the number of stops at that moment.
struct CSink : ITabPositionsNotification {
    std::string Reports;

    void NotifyBeforeAdd(ITabPositions* tabs, int index) override { write("add", tabs, index); }
    void NotifyAfterAdd(ITabPositions* tabs, int index) override { write("added", tabs, index); }
    void NotifyBeforeDeleteAt(ITabPositions* tabs, int index) override { write("delete", tabs, index); }
    void NotifyAfterDeleteAt(ITabPositions* tabs, int index) override { write("deleted", tabs, index); }
    // The -1 stands for a report without an index, and write then leaves the number out.
    void NotifyBeforeChangeAll(ITabPositions* tabs) override { write("change all", tabs, -1); }
    void NotifyAfterChangeAll(ITabPositions* tabs) override { write("changed all", tabs, -1); }
    void NotifyBeforeChange(ITabPositions* tabs, int index) override { write("change", tabs, index); }
    void NotifyAfterChange(ITabPositions* tabs, int index) override { write("changed", tabs, index); }

    std::string Take() { return std::exchange(Reports, {}); }

private:
    void write(const char* event, ITabPositions* tabs, int index)
    {
        Reports += event;
        if (index >= 0) {
            Reports += ' ' + std::to_string(index);
        }
        Reports += " of " + std::to_string(tabs->Count()) + "; ";
    }
};

void add(ITabPositions& tabs, std::initializer_list<int> positions)
{
    for (const int position : positions) {
        // The 1 and 2 are the same for each stop, so that tests differ by position alone and can
        // compare a whole stop, as with { 1, 2, 30 }.
        tabs.Add({ 1, 2, position });
    }
}

} // namespace

TEST(TabPositions, FindTheNearestStopBehindAPosition)
{
    CTabPositions tabs;
    EXPECT_EQ(tabs.FindTabIndexByStartPosition(0), -1);
    // Unsorted and with a repeated position on purpose. The search takes the smallest position
    // that is not below the given one: 51 leads to 100 at index 0, 40 to the first of the two 50s
    // at index 1, and 201 finds nothing.
    add(tabs, { 100, 50, 50, 200 });
    const struct {
        int Position;
        int Index;
    } cases[] = { { 40, 1 }, { 50, 1 }, { 51, 0 }, { 150, 3 }, { 200, 3 }, { 201, -1 } };
    for (const auto& [position, index] : cases) {
        EXPECT_EQ(tabs.FindTabIndexByStartPosition(position), index) << position;
    }
}

TEST(TabPositions, ReportEachChange)
{
    const CPtr<CTabPositionsWithNotify> tabs(new CTabPositionsWithNotify);
    CSink sink;
    tabs->Advise(&sink, 0);
    // Deleting from an empty list changes nothing and is not reported.
    tabs->DeleteAll();
    EXPECT_EQ(sink.Take(), "");
    add(*tabs, { 10, 20, 30 });
    EXPECT_EQ(sink.Take(), "add 0 of 0; added 0 of 1; add 1 of 1; added 1 of 2; add 2 of 2; added 2 of 3; ");
    tabs->DeleteAt(1);
    EXPECT_EQ(sink.Take(), "delete 1 of 3; deleted 1 of 2; ");
    EXPECT_EQ(tabs->Get(1), (CTabPos{ 1, 2, 30 }));
    // The first call turns 30 into 10, the second writes the value that is already there. Both are
    // reported, unlike a copy of equal content below.
    tabs->Set(tabs->Get(0), 1);
    tabs->Set(tabs->Get(0), 1);
    EXPECT_EQ(sink.Take(), "change 1 of 2; changed 1 of 2; change 1 of 2; changed 1 of 2; ");

    CTabPositions other;
    // The list holds 10, 10 by now, so copying this one makes no difference and stays silent. The
    // third stop added later makes it report.
    add(other, { 10, 10 });
    tabs->CopyFrom(&other);
    EXPECT_EQ(sink.Take(), "");
    add(other, { 5 });
    tabs->CopyFrom(&other);
    EXPECT_EQ(sink.Take(), "change all of 2; changed all of 3; ");
    EXPECT_EQ(tabs->Get(2).Position, 5);
    tabs->DeleteAll();
    EXPECT_EQ(sink.Take(), "change all of 3; changed all of 0; ");
}

TEST(TabPositions, RefuseBadArguments)
{
    const CPtr<CTabPositionsWithNotify> tabs(new CTabPositionsWithNotify);
    add(*tabs, { 10 });
    CSink sink;
    // Advised after the stop was added, so the sink would hear only of the refused calls. It must
    // hear nothing: arguments are checked before the reports.
    tabs->Advise(&sink, 0);
    EXPECT_INTERNAL_ERROR_IN(tabs->CopyFrom(nullptr), unitName);
    EXPECT_INTERNAL_ERROR_IN(tabs->CopyFromWithoutNotify(nullptr), unitName);
    EXPECT_INTERNAL_ERROR_IN(tabs->Get(1), unitName);
    EXPECT_INTERNAL_ERROR_IN(tabs->Set(CTabPos(), -1), unitName);
    EXPECT_INTERNAL_ERROR_IN(tabs->DeleteAt(1), unitName);
    EXPECT_EQ(sink.Take(), "");
}

TEST(TabPositions, KeepTheirArchiveForm)
{
    CTabPositions tabs;
    add(tabs, { 300, -1 });
    const Testing::CBytes bytes = Testing::ExpectArchiveForm("TabPositions", tabs, [] { return CTabPositions(); });

    const CPtr<CTabPositionsWithNotify> loaded(new CTabPositionsWithNotify);
    // Five stops that the two loaded ones have to replace, without any report to the sink.
    add(*loaded, { 1, 2, 3, 4, 5 });
    CSink sink;
    loaded->Advise(&sink, 0);
    Testing::LoadBytes(bytes, *loaded);
    EXPECT_EQ(Testing::StoredBytes(*loaded), bytes);
    EXPECT_EQ(sink.Take(), "");

    // The first record has a version that is accepted, followed by a count with all bits set. The
    // second fails at the version already, with an error of its own.
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("00 FF FF FF FF"), tabs), Brv::ERR_BAD_ARCHIVE);
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("01"), tabs), Brv::ERR_BAD_ARCHIVE_VERSION);
}
