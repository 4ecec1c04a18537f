/*
 * Checks the life of a page: blocks with pictures or texts, header and footer are created,
 * replaced, deleted and brought back by undoing. The fixture gives a storage its page and
 * document, then a sink that writes notifications down as a string and a stack that takes the undo
 * events. Taking the string also empties it, so the tests compare what has happened since the last
 * look. On the way out the storage is checked for consistency and parted from its stack.
 */
#include "Text/Content/TextStorage.h"

#include "Support/Expect.h"
#include "Support/FailingMemory.h"
#include "Support/PageSink.h"
#include "Support/UndoStack.h"
#include "Text/Formatting/GlobalStyleStorage.h"

#include <gtest/gtest.h>

using Brv::CPtr;

namespace {

constexpr const wchar_t* unitName = L"Text/TextStorage";
constexpr Brv::CRect somewhere{ 10, 20, 300, 400 };

class TextStorage : public testing::Test {
protected:
    using CBlockId = DocumentProcessing::CBlockId;

    const CPtr<CGlobalStyleStorage> document{ new CGlobalStyleStorage };
    const CPtr<Testing::CUndoStack> stack{ new Testing::CUndoStack };
    Testing::CPageSink sink;
    // Declared after the sink and so destroyed before it, as the storage still notifies the sink
    // of its end.
    CPtr<CTextStorage> storage{ new CTextStorage };
    CBlockId block;

    TextStorage()
    {
        block.CreateAsGuid();
        storage->Init(7, document);
        storage->Advise(&sink, 0);
        storage->AttachUndoStack(stack);
    }
    ~TextStorage() override
    {
        if (storage != nullptr) {
            storage->Check();
            storage->AttachUndoStack(nullptr);
        }
        stack->Clear();
    }
};

} // namespace

TEST_F(TextStorage, StartsEmptyAndWithoutPage)
{
    const CPtr<ITextStorage> created = Brv::CreateObject<ITextStorage>(L"Text.TextStorage");
    EXPECT_EQ(created->GetPageId(), NoPageId);
    EXPECT_EQ(created->GetPageRect(), Brv::CRect());
    EXPECT_EQ(created->GetAllPageElementsCount(), 0);
    EXPECT_EQ(created->GetAllTextsCount(), 0);
    EXPECT_EQ(created->GetPageElement(CPageElementId()), nullptr);
    EXPECT_EQ(created->GetRecognizedText(CRecognizedTextId()), nullptr);
    EXPECT_EQ(created->GetPageElementByBlock(block), nullptr);
    EXPECT_EQ(created->GetTextsOfTextBlock(block), nullptr);
    EXPECT_EQ(created->GetRunningTitle(true), nullptr);
    EXPECT_EQ(created->GetRunningTitle(false), nullptr);
    // Creating and deleting blocks needs a page, but deleting all does not.
    EXPECT_INTERNAL_ERROR_IN(created->CreateText(block), unitName);
    EXPECT_INTERNAL_ERROR_IN(created->CreateTable(block), unitName);
    EXPECT_INTERNAL_ERROR_IN(created->DeleteBlock(block), unitName);
    created->DeleteAll();

    // Styles are there when there is a document to have them in.
    created->SetHasStyles(true);
    // The wish is kept though it does not show yet: after Init there are styles without asking
    // again.
    EXPECT_FALSE(created->HasStyles());
    created->Init(7, document);
    EXPECT_TRUE(created->HasStyles());
}

TEST_F(TextStorage, ABlockIsCreatedReplacedAndDeleted)
{
    const CPtr<IPageElement> first = storage->CreatePicture(block);
    // A sign before the name marks the beginning and one behind it the end, so the element comes
    // within its block.
    EXPECT_EQ(sink.Take(), "+block +element element+ block+ ");
    EXPECT_EQ(first->GetBlockId(), block);
    EXPECT_EQ(first->GetPageId(), 7u);
    EXPECT_EQ(storage->GetPageElementByBlock(block), first.Ptr());
    EXPECT_EQ(storage->GetPageElement(first->GetPageElementId()), first.Ptr());

    const CPtr<IPageElement> second = storage->CreatePicture(block);
    EXPECT_EQ(sink.Take(), "-block -element element- block- +block +element element+ block+ ");
    EXPECT_EQ(storage->GetPageElementByBlock(block), second.Ptr());
    Brv::CArray<IPageElement*> elements;
    // The array already holds an element; the call must replace it, not add to it, or the size
    // would be 2.
    elements.Add(first);
    storage->GetAllPageElements(elements);
    ASSERT_EQ(elements.Size(), 1);
    EXPECT_EQ(elements[0], second.Ptr());

    EXPECT_TRUE(storage->DeleteBlock(block));
    EXPECT_EQ(sink.Take(), "-block -element element- block- ");
    EXPECT_FALSE(storage->DeleteBlock(block));
    EXPECT_EQ(sink.Take(), "");

    // Each event is undone by an edit that leaves its opposite.
    stack->Undo();
    EXPECT_EQ(sink.Take(), "+block +element element+ block+ ");
    EXPECT_EQ(storage->GetPageElementByBlock(block), second.Ptr());
    // Replacing took two steps, deleting the first picture and creating the second. Two undos take
    // back the second and return the first, and one more leaves the page empty.
    stack->Undo();
    stack->Undo();
    EXPECT_EQ(storage->GetPageElementByBlock(block), first.Ptr());
    stack->Undo();
    EXPECT_EQ(storage->GetAllPageElementsCount(), 0);
    stack->Redo();
    EXPECT_EQ(storage->GetPageElementByBlock(block), first.Ptr());
}

TEST_F(TextStorage, ATextBlockComesAndGoesWhole)
{
    const CPtr<ITextsOfTextBlock> texts = storage->CreateText(block);
    EXPECT_EQ(sink.Take(), "+block +element element+ block+ ");
    // The block, its recognized text and its first text come in a single event.
    EXPECT_EQ(stack->EventCount(), 1);
    IRecognizedText* const recognizedText = texts->GetRecognizedText();
    EXPECT_EQ(storage->GetRecognizedText(recognizedText->GetId()), recognizedText);
    EXPECT_EQ(storage->GetTextsOfTextBlock(block), texts.Ptr());
    EXPECT_EQ(storage->GetPageElementByBlock(block), texts->Item(0));

    const CPtr<CText> second = storage->AddText(block);
    // With two texts in the block there is no one element to give.
    EXPECT_EQ(storage->GetPageElementByBlock(block), nullptr);
    EXPECT_TRUE(storage->DeleteText(second->GetPageElementId()));
    EXPECT_FALSE(storage->DeleteText(second->GetPageElementId()));
    EXPECT_EQ(sink.Take(), "+element element+ -element element- ");
    storage->ReturnText(second);
    sink.Take();

    const CPtr<IPageElement> picture = storage->CreatePicture(block);
    // The two texts of the block go together: both deletions are announced before either is
    // finished.
    EXPECT_EQ(sink.Take(), "-block -element -element element- element- block- +block +element element+ block+ ");
    EXPECT_EQ(storage->GetTextsOfTextBlock(block), nullptr);
    EXPECT_EQ(storage->GetRecognizedText(recognizedText->GetId()), nullptr);

    // What returns records on the stack that its storage has by then.
    const CPtr<Testing::CUndoStack> later(new Testing::CUndoStack);
    // The old stack is parted from the storage but keeps its events, which can still be undone.
    // The first undo takes the picture away and the second brings the texts back, recorded on the
    // new stack.
    storage->AttachUndoStack(nullptr);
    storage->AttachUndoStack(later);
    stack->Undo();
    stack->Undo();
    EXPECT_EQ(storage->GetTextsOfTextBlock(block), texts.Ptr());
    EXPECT_EQ(storage->GetRecognizedText(recognizedText->GetId()), recognizedText);
    EXPECT_EQ(storage->GetPageElement(second->GetPageElementId()), second.Ptr());
    EXPECT_EQ(second->GetUndoStack(), later.Ptr());

    // Its events hold what is deleted, which must not hold it in turn.
    storage->DeleteBlock(block);
    storage->AttachUndoStack(nullptr);
    // Only the pointer in this test is left; the deleted texts must have let the stack go, or the
    // two would keep each other alive.
    EXPECT_EQ(later->ReferenceCount(), 1);
}

TEST_F(TextStorage, HasAHeaderAndAFooter)
{
    const CPtr<IRunningTitleText> header = storage->CreateRunningTitle(true);
    // A second call gives the header that is there, without a new notification.
    EXPECT_EQ(storage->CreateRunningTitle(true), header.Ptr());
    EXPECT_EQ(storage->GetRunningTitle(false), nullptr);
    EXPECT_EQ(sink.Take(), "+header header+ ");
    header->Create()->Rect() = somewhere;
    header->Create();
    EXPECT_EQ(header->Item(0)->Rect(), somewhere);
    EXPECT_NE(header->Item(0)->Text(), header->Item(1)->Text());
    // What is in the header does not count among the elements of the page.
    EXPECT_EQ(storage->GetAllPageElementsCount(), 0);

    storage->DeleteAll();
    EXPECT_EQ(storage->GetRunningTitle(true), nullptr);
    stack->Undo();
    EXPECT_EQ(storage->GetRunningTitle(true), header.Ptr());
    sink.Take();
    storage->DeleteRunningTitle(true);
    EXPECT_EQ(sink.Take(), "-element element- -element element- -header header- ");
    EXPECT_EQ(storage->GetRunningTitle(true), nullptr);
    storage->DeleteRunningTitle(true);
    EXPECT_EQ(sink.Take(), "");
}

TEST_F(TextStorage, DeletesAllAndBringsItBack)
{
    storage->SetPageRect(somewhere);
    storage->SetHasStyles(true);
    IStyleStorage* const styles = storage->GetStyleStorage();
    const IPageElement* const picture = storage->CreatePicture(block);
    sink.Take();

    storage->DeleteAll();
    // One pair stands for everything, with none for the block or its picture.
    EXPECT_EQ(sink.Take(), "-all all- ");
    EXPECT_EQ(storage->GetAllPageElementsCount(), 0);
    EXPECT_EQ(storage->GetPageId(), 7u);
    EXPECT_EQ(storage->GetPageRect(), Brv::CRect());
    EXPECT_FALSE(storage->HasStyles());
    // The old style storage is not emptied but exchanged for a new one of the same document, so
    // undoing can return the very same object.
    EXPECT_NE(storage->GetStyleStorage(), styles);
    EXPECT_EQ(storage->GetStyleStorage()->GetGlobalStyleStorage(), document.Ptr());

    stack->Undo();
    // Bringing everything back is told as a load.
    EXPECT_EQ(sink.Take(), "+load load+ ");
    EXPECT_EQ(storage->GetPageRect(), somewhere);
    EXPECT_TRUE(storage->HasStyles());
    EXPECT_EQ(storage->GetStyleStorage(), styles);
    EXPECT_EQ(storage->GetPageElementByBlock(block), picture);

    stack->Redo();
    EXPECT_EQ(storage->GetPageRect(), Brv::CRect());
}

TEST_F(TextStorage, DeletionsOfAllMergeIntoTheFirst)
{
    stack->MergeEvents(1);
    storage->SetPageRect(somewhere);
    storage->DeleteAll();
    storage->DeleteAll();
    EXPECT_EQ(stack->EventCount(), 1);
    stack->Undo();
    // The second deletion found the rectangle already empty. Had the merged event taken its state,
    // undoing would leave it empty.
    EXPECT_EQ(storage->GetPageRect(), somewhere);
}

TEST_F(TextStorage, TellsItsEndWhileItIsWhole)
{
    struct CLastLook : ITextStorageNotification {
        unsigned PageId = NoPageId;

        void NotifyBeforeDeleteStorage(ITextStorage* sender) override
        {
            // A counted pointer must not delete it twice.
            const CPtr<ITextStorage> counted(sender);
            PageId = counted->GetPageId();
            // Leaves the list of listeners while they are being notified; the sink behind it must
            // still be told.
            dynamic_cast<CTextStorage&>(*counted).Unadvise(this);
        }
    };
    CLastLook first;
    storage->Unadvise(&sink);
    storage->Advise(&first, 0);
    storage->Advise(&sink, 0);
    storage->AttachUndoStack(nullptr);
    // The link does not keep the storage alive, so it finds nothing once the last pointer is gone.
    const COwnerLink<CTextStorage> link = storage->Link();
    storage = nullptr;
    EXPECT_EQ(first.PageId, 7u);
    EXPECT_EQ(sink.Take(), "end ");
    EXPECT_EQ(link.Find(), nullptr);
}

TEST_F(TextStorage, StaysSoundWhenMemoryFails)
{
    Testing::ExpectSurvivesFailingMemory([this](const Testing::TAttempt& attempt) {
        const CPtr<CTextStorage> page(new CTextStorage);
        const CPtr<CTextStorage> target(new CTextStorage);
        page->Init(8, document);
        for (int i = 0; i < 3; i++) {
            // The block is the same each time, so once a picture is there the next round replaces
            // it, and memory can fail between deletion and creation.
            attempt([&] { page->CreatePicture(block); });
            page->Check();
        }
        // A move that breaks off must leave both storages consistent, whichever of them has the
        // elements by then.
        attempt([&] { page->MoveTo(*target); });
        page->Check();
        target->Check();
        attempt([&] { target->DeleteAll(); });
        target->Check();
    });
}
