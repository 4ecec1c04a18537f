/*
 * Loads page records from hand-written bytes, reads them through their getters and stores them
 * again, so both directions are checked against the same form. The array tests then add several
 * records, some for the same page, and look them up by page before and after a load.
 */
#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Text/Structure/PageRecords/PageInfo.h"
#include "Text/Structure/PageRecords/PageInfoArray.h"

using namespace Brv;
using Testing::Hex;

namespace {

// Integers have their low byte first: the last four bytes, 2C 01 00 00, make 0x012C, the
// resolution of 300 read below.
const std::string head = "07 00 00 00 05 00 00 00 02 2C 01 00 00 ";
const std::string size = "64 00 00 00 C8 00 00 00 ";
const std::string rect = "01 00 00 00 02 00 00 00 03 00 00 00 04 00 00 00";

} // namespace

TEST(PageInfo, ArchiveForm)
{
    const CPtr<IPageInfo> info = CreateObject<IPageInfo>(L"Vandrel.PageInfo");
    EXPECT_EQ(info->GetId(), NoPageId);
    EXPECT_EQ(info->GetNumber(), -1);
    // Flags that nobody knows stay.
    const Testing::CBytes bytes = Hex("02 " + head + "05 00 00 80 " + size + rect);
    // The first byte is the version. In version 2 the flags take four bytes, here 0x80000005, and
    // the high bit must survive storing.
    Testing::LoadBytes(bytes, *info);
    EXPECT_TRUE(info->IsPhotoImage());
    EXPECT_FALSE(info->IsImageSynthetic());
    EXPECT_TRUE(info->WasImageStretchedTwice());
    EXPECT_EQ(Testing::StoredBytes(*info), bytes);

    const CPtr<IPageInfo> other(new CPageInfo(8));
    // Only the image's data is taken over: the record keeps its own id 8 and number -1.
    other->SetImageInfo(info.Ptr());
    EXPECT_EQ(other->GetId(), 8);
    EXPECT_EQ(other->GetNumber(), -1);
    EXPECT_EQ(other->GetImageResolution(), 300);
    EXPECT_EQ(other->GetImageSize(), (CSize{ 100, 200 }));
    EXPECT_EQ(other->GetBlocksRect(), CRect(1, 2, 3, 4));
    EXPECT_TRUE(other->WasImageStretchedTwice());
}

TEST(PageInfo, ReadsOldRecords)
{
    const CPtr<CPageInfo> info(new CPageInfo);
    Testing::LoadBytes(Hex("01 " + head + "01 " + size + rect), *info);
    // The single flag byte of version 1 becomes four bytes, and the version is stored as 2.
    EXPECT_EQ(Testing::StoredBytes(*info), Hex("02 " + head + "01 00 00 00 " + size + rect));
    const CPtr<CPageInfo> older(new CPageInfo);
    Testing::LoadBytes(Hex("00 " + head + "00 " + size), *older);
    // A version 0 record ends after the size, so the rectangle stays empty.
    EXPECT_EQ(older->GetBlocksRect(), CRect());
}

TEST(PageInfoArray, FindsTheLatestRecordOfAPage)
{
    CPageInfoArray array;
    array.Add(new CPageInfo(0));
    array.Add(new CPageInfo(5));
    array.Add(new CPageInfo(0));
    // Page 0 has records at 0 and 2, and the later one is found.
    EXPECT_EQ(array.GetIndexByPageId(0), 2);
    EXPECT_EQ(array.ItemByPageId(5), array.Item(1));
    EXPECT_EQ(array.GetIndexByPageId(6), -1);
    EXPECT_EQ(array.ItemByPageId(6), nullptr);
    EXPECT_INTERNAL_ERROR_IN(array.Add(CPtr<IPageInfo>(new CPageInfo)), L"Text/PageInfoArray");
    Testing::ExpectArchiveForm("PageInfoArray", array, [] { return CPtr<CPageInfoArray>(new CPageInfoArray); });

    CPageInfoArray loaded;
    loaded.Add(new CPageInfo(9));
    Testing::LoadBytes(Testing::StoredBytes(array), loaded);
    EXPECT_EQ(loaded.GetIndexByPageId(0), 2);
    // Loading replaces what the array held, so page 9 is gone.
    EXPECT_EQ(loaded.GetIndexByPageId(9), -1);
    loaded.DeleteAll();
    EXPECT_EQ(loaded.GetIndexByPageId(0), -1);
}
