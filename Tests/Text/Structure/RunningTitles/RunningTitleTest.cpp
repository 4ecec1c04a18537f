/*
 * Checks the running title of a page: which elements it accepts, how it follows their deletion and
 * return in the storage, how it finds the series of its page, and which archive records it reads.
 * The fixture makes a page with a header on its structure for each test. The header is held by a
 * counted pointer, so it can still be questioned after the structure has dropped or unloaded it.
 */
#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Support/StructuredPage.h"
#include "Support/UndoStack.h"

using Brv::CPtr;
using Testing::Hex;

namespace {

constexpr const wchar_t* unitName = L"Text/RunningTitle";
const std::string rect = "01 00 00 00 02 00 00 00 03 00 00 00 04 00 00 00 ";
const std::string oneStub = "01 00 00 00 01 00 01 02 03 04 05 06 07 08 09 0A 0B 0C 0D 0E 0F 10 00 ";

class RunningTitle : public testing::Test {
protected:
    const Testing::CStructuredPage page;
    // Must be declared after the page, because members are initialized in the order of declaration
    // and this one uses the page.
    const CPtr<CRunningTitle> header{ Brv::CheckedCast<CRunningTitle>(page.Structure->CreateRunningTitle(true)) };

    IPageElement* newText() const { return page.Storage->CreateText(Testing::NewBlock())->Item(0); }
};

} // namespace

TEST_F(RunningTitle, FollowsTheTextsOfItsPage)
{
    // Held here so that the element outlives the deletion of its block and can be compared after
    // undoing.
    const CPtr<IPageElement> text = newText();
    header->AddElement(text);
    // A repeated element is ignored, which is why two are counted after three calls.
    header->AddElement(text);
    header->AddElement(newText());
    EXPECT_EQ(header->Count(), 2);
    EXPECT_INTERNAL_ERROR_IN(header->AddElement(page.NewPicture()), unitName);
    page.Structure->Reload();
    {
        const Testing::CAttachedUndoStack stack(page.Storage);
        page.Storage->DeleteBlock(text->GetBlockId());
        EXPECT_TRUE(header->Item(0)->IsStub());
        // The stub keeps the identifier of the deleted element, so the title still refers to the
        // same one until undoing brings it back.
        EXPECT_EQ(header->Item(0)->GetPageElementId(), text->GetPageElementId());
        EXPECT_FALSE(header->Item(1)->IsStub());
        stack->Undo();
        EXPECT_EQ(header->Item(0), text);
        page.Storage->DeleteAll();
        EXPECT_TRUE(header->Item(0)->IsStub() && header->Item(1)->IsStub());
        stack->Undo();
        stack->Clear();
    }
    // The storage had no header for a moment, and a page without one needs no title.
    EXPECT_EQ(page.Structure->GetHeader(), nullptr);
}

TEST_F(RunningTitle, FindsTheSeriesOfItsPage)
{
    EXPECT_EQ(header->GetPageId(), page.PageId);
    // On a loaded page a missing series is an internal error, while after unloading the same call
    // just returns null.
    EXPECT_INTERNAL_ERROR_IN(header->GetSeries(), unitName);
    const IRunningTitleSeries* const series = page.TitleSeries->Create();
    series->AddPage(page.PageId);
    EXPECT_EQ(header->GetSeries(), series);
    EXPECT_FALSE(header->IsComplexRunningTitle());
    header->GetText()->Create();
    header->GetText()->Create();
    EXPECT_TRUE(header->IsComplexRunningTitle());

    page.Structure->Unload();
    EXPECT_EQ(header->GetSeries(), nullptr);
    EXPECT_EQ(header->GetText(), nullptr);
    EXPECT_FALSE(header->IsComplexRunningTitle());
    EXPECT_EQ(header->GetPageId(), NoPageId);
}

TEST_F(RunningTitle, ArchiveForm)
{
    const auto make = [this] { return CPtr<CRunningTitle>(new CRunningTitle(page.Structure, true)); };
    Testing::LoadBytes(Hex("03 " + rect + oneStub + "01 00 00 80"), *header);
    EXPECT_EQ(header->GetRect(), Brv::CRect(1, 2, 3, 4));
    Testing::ExpectArchiveForm("RunningTitle", *header, make);

    // Old records are read into new titles and written back in version 3, both with the same
    // ending that neither of them had.
    for (const std::string& old : { "02 " + rect, "00 01 00 " + rect + "00 00 00 00 " }) {
        const auto loaded = make();
        Testing::LoadBytes(Hex(old + oneStub), *loaded);
        EXPECT_EQ(Testing::StoredBytes(*loaded), Hex("03 " + rect + oneStub + "01 00 00 00"));
    }
    // Version 1 is refused as such, although versions 0 and 2 on either side of it are read.
    EXPECT_CHECK(Testing::LoadBytes(Hex("01"), *header), Brv::ERR_BAD_ARCHIVE_VERSION);
    // Differs from the record loaded at the start only in its last number, and zero there makes
    // the archive bad.
    EXPECT_CHECK(Testing::LoadBytes(Hex("03 " + rect + oneStub + "00 00 00 00"), *header), Brv::ERR_BAD_ARCHIVE);
}
