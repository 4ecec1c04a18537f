/*
 * Checks how a picture is read from its records of versions 0 to 6, what it needs in order to be
 * stored, and what is left of it when its storage goes away. recordOf writes the layouts by hand,
 * and one picture loads them in turn. The last test uses a storage of its own instead of the
 * fixture's, because it has to release it.
 */
#include "Text/Content/Pictures/TextPicture.h"

#include "Support/Bytes.h"
#include "Support/Expect.h"
#include "Support/Styles.h"
#include "Text/Content/TextStorage.h"

#include <gtest/gtest.h>

using Brv::CPtr;

namespace {

const auto elementId = Testing::MakeId<CPageElementId>(L"{00000001-0000-0000-0000-000000000000}");
const auto blockId = Testing::MakeId<DocumentProcessing::CBlockId>(L"{00000002-0000-0000-0000-000000000000}");
constexpr Brv::CRect place{ 1, 2, 30, 40 };

class TextPicture : public testing::Test {
protected:
    const CPtr<CTextStorage> storage{ new CTextStorage };
    const CPtr<CTextPicture> picture{ new CTextPicture(storage) };

    // What each version holds, as it was written.
    static Testing::CBytes recordOf(int version)
    {
        return Testing::StoreWith([version](Brv::CArchive& archive) {
            // The fields below stand in the order of the format, not in the order of the versions
            // that added them, so a new field goes where its version puts it.
            archive.SerializeVersion(version);
            if (version >= 4) {
                Image::CreateRegion(place)->Serialize(archive);
            }
            if (version >= 6) {
                Image::CreateRegion({ 3, 4, 5, 6 })->Serialize(archive);
            }
            if (version >= 4) {
                CStreamElementParams params;
                params.SetSpaceBefore(9);
                params.Serialize(archive);
            }
            if (version >= 3) {
                // Identifiers are binary from version 3 on. Earlier versions held the same two as
                // strings, so the loaded picture must be equal either way.
                archive << elementId << blockId;
            } else {
                archive << Brv::CUnicodeString(L"{00000001-0000-0000-0000-000000000000}")
                        << Brv::CUnicodeString(L"{00000002-0000-0000-0000-000000000000}");
            }
            if (version >= 1) {
                archive << 5;
            }
            if (version >= 5) {
                // From version 5 a word of flags replaces the single bool of versions 2 to 4. Two
                // bits are set here, which lets the test below change one flag and watch the
                // other.
                archive << 0x102u;
            } else if (version >= 2) {
                archive << true;
            }
            // The record ends with false, and a picture loaded from it has no captions.
            archive << false;
        });
    }
};

} // namespace

TEST_F(TextPicture, ReadsAllVersions)
{
    for (int version = 0; version <= 6; version++) {
        SCOPED_TRACE(version);
        // Gives the picture captions before each load, so that the null at the end of the loop
        // proves that loading removed them.
        picture->GetOrCreateCaptions();
        Testing::LoadBytes(recordOf(version), *picture);
        EXPECT_EQ(picture->GetPageElementId(), elementId);
        EXPECT_EQ(picture->GetBlockId(), blockId);
        EXPECT_EQ(picture->GetRegion()->GetBoundingRect(), version >= 4 ? place : Brv::CRect());
        EXPECT_EQ(picture->GetExactRegion()->IsEqual(picture->GetRegion()), version < 6);
        EXPECT_EQ(picture->StreamElementParams()->GetSpaceBefore(), version >= 4 ? 9 : 0);
        EXPECT_EQ(picture->GetColumnNum(), version >= 1 ? 5 : 0);
        // The bool of versions 2 to 4 reads as inline. The flags of versions 5 and 6 do not, they
        // make it a stub background picture.
        EXPECT_EQ(picture->IsInlinePicture(), version >= 2 && version <= 4);
        EXPECT_EQ(picture->IsStubBackgroundPicture(), version >= 5);
        EXPECT_EQ(picture->GetCaptions(), nullptr);
    }
    // Flags that nobody knows here are kept.
    EXPECT_EQ(Testing::StoredBytes(*picture), recordOf(6));
    // The picture still holds the version 6 record from the last round. Clearing this flag and
    // setting it again must give the same bytes, so the other bit has to survive both calls.
    picture->SetStubBackgroundPicture(false);
    EXPECT_NE(Testing::StoredBytes(*picture), recordOf(6));
    picture->SetStubBackgroundPicture(true);
    EXPECT_EQ(Testing::StoredBytes(*picture), recordOf(6));
}

TEST_F(TextPicture, NeedsIdentifiersInItsRecord)
{
    // A new picture has no identifiers yet, and storing it is refused.
    EXPECT_INTERNAL_ERROR_IN(Testing::StoredBytes(*picture), L"Text/PageElement");
    EXPECT_INTERNAL_ERROR_IN(CTextPicture(nullptr), L"Text/PageElement");
}

TEST_F(TextPicture, CanOutliveItsStorage)
{
    CPtr<CTextStorage> page(new CTextStorage);
    page->Init(3, nullptr);
    const CPtr<IPageElement> kept = page->CreatePicture(blockId);
    // A cast to a reference throws if the element is of another kind, so no null check is needed.
    auto& keptPicture = dynamic_cast<ITextPicture&>(*kept);
    const CPtr<ICaptions> captions = keptPicture.GetOrCreateCaptions();
    // The second call returns the captions that exist and makes no others.
    EXPECT_EQ(keptPicture.GetOrCreateCaptions(), captions.Ptr());
    // Gives up the test's pointer to the storage while the picture and its captions are still
    // held.
    page = nullptr;
    EXPECT_EQ(kept->GetPageId(), NoPageId);
    EXPECT_EQ(captions->Count(), 0);
    // With the captions deleted, the next call would have to create new ones, and that needs a
    // storage. Reading and deleting the old ones did not.
    keptPicture.DeleteCaptions();
    EXPECT_INTERNAL_ERROR_IN(keptPicture.GetOrCreateCaptions(), L"Text/PageElement");
}
