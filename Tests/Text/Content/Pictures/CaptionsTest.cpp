/*
 * Checks that the captions of a picture keep up with page elements that leave the storage and come
 * back through undo. The fixture attaches an undo stack to a storage, creates a picture as owner
 * and ties the captions to both. The tests take away the owner or a captioned text, look at the
 * captions in between, then undo and use the same captions again. One test writes caption records
 * by hand to fix how older and newer forms are read.
 */
#include "Text/Content/Pictures/Captions.h"

#include "Support/Bytes.h"
#include "Support/Expect.h"
#include "Support/Styles.h"
#include "Support/UndoStack.h"
#include "Text/Content/PageTexts/IText.h"
#include "Text/Content/PageTexts/ITextsOfTextBlock.h"
#include "Text/Content/TextStorage.h"

#include <gtest/gtest.h>

#include <functional>

using Brv::CPtr;

namespace {

constexpr const wchar_t* unitName = L"Text/Captions";
const auto textId = Testing::MakeId<CPageElementId>(L"{00000001-0000-0000-0000-000000000000}");

class Captions : public testing::Test {
protected:
    // Members are destroyed in reverse order, so the captions and their owner go before the
    // storage, and the stack goes last.
    const CPtr<Testing::CUndoStack> stack{ new Testing::CUndoStack };
    const CPtr<CTextStorage> storage{ new CTextStorage };
    DocumentProcessing::CBlockId block;
    CPtr<IPageElement> owner;
    CPtr<CCaptions> captions;

    Captions()
    {
        block.CreateAsGuid();
        storage->Init(7, nullptr);
        storage->AttachUndoStack(stack);
        owner = storage->CreatePicture(block);
        // The captions are given the owner at construction, so the picture has to be created
        // first.
        captions = new CCaptions(storage, owner);
    }
    ~Captions() override
    {
        // This body runs before the members are destroyed, so storage and stack are both alive
        // while they are separated and the stack is emptied.
        storage->AttachUndoStack(nullptr);
        stack->Clear();
    }
};

} // namespace

TEST_F(Captions, WaitForTheirOwner)
{
    // Deleting the block takes the owner off the page. Until it is back, the captions can be
    // neither changed nor stored.
    storage->DeleteBlock(block);
    EXPECT_INTERNAL_ERROR_IN(captions->DeleteAll(), unitName);
    EXPECT_INTERNAL_ERROR_IN(Testing::StoredBytes(*captions), unitName);
    stack->Undo();
    // Runs without an expected error: the same captions object works again once undo has returned
    // the owner.
    captions->DeleteAll();

    storage->DeleteAll();
    EXPECT_INTERNAL_ERROR_IN(captions->DeleteAll(), unitName);
    stack->Undo();
    captions->DeleteAll();

    // Loading displaces the owner like deleting everything.
    Testing::LoadBytes(Testing::StoredBytes(*CPtr<CTextStorage>(new CTextStorage)), *storage);
    EXPECT_INTERNAL_ERROR_IN(captions->DeleteAll(), unitName);
    stack->Undo();
    captions->DeleteAll();
}

TEST_F(Captions, FollowTheirOwnerHoweverYoungTheyAre)
{
    storage->DeleteBlock(block);
    // These captions are made while the owner is already gone, so they never saw it leave. The
    // undo must reach them all the same.
    const CPtr<CCaptions> younger(new CCaptions(storage, owner));
    stack->Undo();
    younger->DeleteAll();
}

TEST_F(Captions, SurviveARemovalThatFails)
{
    struct CRefusingSink : ITextStorageNotification {
        // The sink is told before the deletion, so an error raised here stops the deletion after
        // it has begun.
        void NotifyBeforeDeleteBlock(ITextStorage*, DocumentProcessing::CBlockId) override { Brv::InternalError(L"Refused"); }
    } refusing;
    DocumentProcessing::CBlockId textBlock;
    textBlock.CreateAsGuid();
    captions->Create(CP_UNKNOWN, storage->CreateText(textBlock)->Item(0));

    storage->Advise(&refusing, -1);
    EXPECT_INTERNAL_ERROR_IN(storage->DeleteBlock(textBlock), L"Refused");
    EXPECT_INTERNAL_ERROR_IN(storage->DeleteBlock(block), L"Refused");
    // The sink is a local object while the storage outlives the test body, so it must be
    // withdrawn. The deletions below also need it gone to succeed.
    storage->Unadvise(&refusing);

    // Storing raises an error when the owner is away, so this passes only if the refused deletion
    // left the captions with their owner.
    Testing::StoredBytes(*captions);
    EXPECT_TRUE(storage->DeleteBlock(textBlock));
    EXPECT_TRUE(storage->DeleteBlock(block));
}

TEST_F(Captions, TakeBackTextsThatWereJoined)
{
    DocumentProcessing::CBlockId textBlock;
    textBlock.CreateAsGuid();
    ITextsOfTextBlock* const texts = storage->CreateText(textBlock);
    IText* const text = dynamic_cast<IText*>(texts->Item(0));
    text->InsertEmptyParagraph(0);
    text->InsertEmptyParagraph(1);
    texts->SplitText(0, 1);
    // Held by a counted pointer because the merge below takes this element off the page, and the
    // last line still compares against it.
    const CPtr<IPageElement> second = texts->Item(1);
    captions->Create(CP_UNKNOWN, second);

    // The group lets a single Undo reverse both the merge and the deletion. By the time the owner
    // leaves, the captioned text has already been merged away.
    stack->BeginGroup();
    texts->MergeTexts(0);
    storage->DeleteBlock(block);
    stack->EndGroup();
    stack->Undo();
    EXPECT_EQ(captions->Item(0)->GetElement(), second);
}

TEST_F(Captions, AreStoredWithStubsOfTheirTexts)
{
    for (const int version : { 0, 1 }) {
        SCOPED_TRACE(version);
        const auto bytes = Testing::StoreWith([version](Brv::CArchive& archive) {
            // The list has its own version and a count of 1. The caption that follows starts with
            // a second version, and only that one varies here.
            archive.SerializeVersion(0);
            archive << 1;
            archive.SerializeVersion(version);
            archive.WriteSmallValue(3);
            CPageElementStub(textId, PET_TEXT).Serialize(archive);
            if (version >= 1) {
                Image::CreateRegion({ 1, 2, 3, 4 })->Serialize(archive);
            }
        });
        Testing::LoadBytes(bytes, *captions);
        ASSERT_EQ(captions->Count(), 1);
        EXPECT_EQ(captions->Item(0)->GetPosition(), 3);
        EXPECT_EQ(captions->Item(0)->GetElement()->GetPageElementId(), textId);
        EXPECT_EQ(captions->Item(0)->GetRegion()->IsEmpty(), version == 0);
        // Storing uses the newer form, so the bytes match only for version 1. A version 0 record
        // comes back longer, with an empty region.
        EXPECT_EQ(Testing::StoredBytes(*captions) == bytes, version == 1);

        // The page does not have the text.
        EXPECT_TRUE(captions->Load(storage, textId));
        EXPECT_TRUE(captions->Item(0)->GetElement()->IsStub());
        // The result depends on whether a caption has this identifier, not on whether the page has
        // the element: textId is missing from the page and still gave true.
        EXPECT_FALSE(captions->Load(storage, owner->GetPageElementId()));
    }
    // The owner is a picture, and Create refuses it as the element of a caption.
    EXPECT_INTERNAL_ERROR_IN(captions->Create(CP_UNKNOWN, owner), L"BrevoObjects/Inc/Errors");
}

TEST_F(Captions, HaveTheirTextWhileThePageHasIt)
{
    struct CCaptionSink : ICaptionNotification {
        int Changes = 0;

        void NotifyAfterCaptionChange(ICaption*) override { Changes++; }
    };
    DocumentProcessing::CBlockId textBlock;
    textBlock.CreateAsGuid();
    IPageElement* const text = storage->CreateText(textBlock)->Item(0);
    ICaption* const caption = captions->Create(CP_UNKNOWN, text);
    CCaptionSink sink;
    dynamic_cast<CCaption&>(*caption).Advise(&sink, 0);
    // Only the first removal aims at the captioned text alone. The second leaves the text on the
    // page but takes the owner, and the caption must show a stub then too.
    const std::function<void()> removals[] = {
        [&] { storage->DeleteBlock(textBlock); },
        [&] { storage->DeleteBlock(block); },
        [&] { storage->DeleteAll(); },
        [&] { Testing::LoadBytes(Testing::StoredBytes(*CPtr<CTextStorage>(new CTextStorage)), *storage); },
    };
    for (const auto& remove : removals) {
        remove();
        EXPECT_TRUE(caption->GetElement()->IsStub());
        stack->Undo();
        EXPECT_EQ(caption->GetElement(), text);
        // One change comes from the removal and one from the undo. The exchange sets the counter
        // back to 0 so that the next removal starts afresh.
        EXPECT_EQ(std::exchange(sink.Changes, 0), 2);
    }
    // Must come before DeleteAll, which gives up the caption that this plain pointer refers to.
    dynamic_cast<CCaption&>(*caption).Unadvise(&sink);
    captions->DeleteAll();
    // Deleting captions leaves the captioned text itself on the page.
    EXPECT_EQ(storage->GetPageElementByBlock(textBlock), text);
}
