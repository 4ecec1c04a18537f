/*
 * Checks the archive form of a page's texts, pictures, header and footer, from version 0 to 6. The
 * fixture writes old versions by hand in three steps, the head, the elements and the tail, since
 * storing by the class gives the newest form. The bytes are loaded into a second storage with the
 * same page and document, whose contents are then compared or stored again. Further tests cover
 * undoing a load, documents that come after loading, and archives with impossible or damaged
 * contents.
 */
#include "Text/Content/TextStorage.h"

#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/PageSink.h"
#include "Support/PageTexts.h"
#include "Support/Styles.h"
#include "Support/UndoStack.h"
#include "Text/Content/Pictures/TextPicture.h"
#include "Text/Formatting/GlobalStyleStorage.h"

#include <gtest/gtest.h>

using Brv::CPtr;

namespace {

constexpr const wchar_t* unitName = L"Text/TextStorageArchive";
constexpr Brv::CRect pageRect{ 0, 0, 2480, 3508 };
const auto textBlockId = Testing::MakeId<DocumentProcessing::CBlockId>(L"{00000003-0000-0000-0000-000000000000}");
const auto blockId = Testing::MakeId<DocumentProcessing::CBlockId>(L"{00000002-0000-0000-0000-000000000000}");

class TextStorageArchive : public testing::Test {
protected:
    const CPtr<CGlobalStyleStorage> document{ new CGlobalStyleStorage };
    const CPtr<CTextStorage> storage{ makeStorage() };
    const CPtr<CTextStorage> loaded{ makeStorage() };

    CPtr<CTextStorage> makeStorage() const
    {
        const CPtr<CTextStorage> made(new CTextStorage);
        made->Init(7, document);
        return made;
    }
    // The parts before the elements, and those behind them. The texts may be null.
    static void storeHead(Brv::CArchive& archive, int version, ITextsOfTextBlock* texts = nullptr)
    {
        archive.SerializeVersion(version);
        // Before version 2 a number stood ahead of the page rectangle. Nothing is expected of its
        // value after loading.
        if (version < 2) {
            archive << 12345;
        }
        archive << pageRect;
        // Since version 3 the page says whether it has styles; older pages load as having none.
        if (version >= 3) {
            archive << true;
        }
        CLocalStyleStorage().Serialize(archive);
        // The number of recognized texts, here none or one. They come before the elements, whose
        // texts refer to them.
        archive << (texts != nullptr ? 1 : 0);
        if (texts != nullptr) {
            texts->GetRecognizedText()->Serialize(archive);
        }
    }
    static void storeTail(Brv::CArchive& archive, int version, bool hasHeader, ITextsOfTextBlock* texts = nullptr)
    {
        // Version 0 has no list of texts by block, so for it the loader must build the list from
        // what came before.
        if (version >= 1) {
            archive << (texts != nullptr ? 1 : 0);
        }
        if (version >= 1 && texts != nullptr) {
            texts->Serialize(archive);
        }
        // One flag for the header and one for the footer, which is always absent here.
        if (version >= 4) {
            archive << hasHeader << false;
        }
    }
    static void storeElement(Brv::CArchive& archive, IPageElement* element)
    {
        // The type goes first, as the loader must know which class to create before it can read
        // the rest.
        archive.WriteSmallValue(element->GetPageElementType());
        element->Serialize(archive);
    }
};

} // namespace

TEST_F(TextStorageArchive, ReadsAllVersions)
{
    const CPtr<CTextPicture> picture(new CTextPicture(storage, blockId));
    for (int version = 0; version <= 6; version++) {
        SCOPED_TRACE(version);
        const auto bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
            storeHead(archive, version);
            archive << 1;
            storeElement(archive, picture);
            storeTail(archive, version, false);
        });
        Testing::LoadBytes(bytes, *loaded);
        loaded->Check();
        EXPECT_EQ(loaded->GetPageId(), 7u);
        EXPECT_EQ(loaded->GetPageRect(), pageRect);
        EXPECT_EQ(loaded->HasStyles(), version >= 3);
        ASSERT_NE(loaded->GetPageElementByBlock(blockId), nullptr);
        EXPECT_EQ(loaded->GetPageElementByBlock(blockId)->GetPageElementId(), picture->GetPageElementId());
        // Storing writes version 6, so bytes of an older version can't come back the same.
        EXPECT_EQ(Testing::StoredBytes(*loaded) == bytes, version == 6);
    }
}

TEST_F(TextStorageArchive, TextsFindTheirRecognizedTextInAllVersions)
{
    CText& text = Testing::Recognize(*storage, blockId, L"one\ntwo\n");
    ITextsOfTextBlock* const texts = storage->GetTextsOfTextBlock(blockId);
    for (int version = 0; version <= 6; version++) {
        SCOPED_TRACE(version);
        const auto bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
            storeHead(archive, version, texts);
            archive << 1;
            storeElement(archive, &text);
            storeTail(archive, version, false, texts);
        });
        Testing::LoadBytes(bytes, *loaded);
        loaded->Check();
        ITextsOfTextBlock* const loadedTexts = loaded->GetTextsOfTextBlock(blockId);
        ASSERT_EQ(loadedTexts->Count(), 1);
        EXPECT_EQ(loadedTexts->GetRecognizedText()->Text(), L"one\ntwo\n");
        const CText& loadedText = dynamic_cast<CText&>(*loadedTexts->Item(0));
        // It must be the very object that the block has, not a second one with the same contents.
        EXPECT_EQ(loadedText.GetRecognizedText(), loadedTexts->GetRecognizedText());
        EXPECT_EQ(Testing::ContentOf(loadedText), L"one\ntwo\n");
    }
    // The oldest pages can't have two texts in a block.
    const auto bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
        storeHead(archive, 0, texts);
        archive << 2;
        storeElement(archive, &text);
        storeElement(archive, storage->AddText(blockId));
    });
    EXPECT_INTERNAL_ERROR_IN(Testing::LoadBytes(bytes, *loaded), unitName);
}

TEST_F(TextStorageArchive, KeepsTheHeader)
{
    IRunningTitleTextElement* const element = storage->CreateRunningTitle(true)->Create();
    element->Text()->InsertEmptyParagraph(0);
    element->Rect() = pageRect;
    const auto bytes = Testing::StoredBytes(*storage);
    Testing::LoadBytes(bytes, *loaded);
    EXPECT_EQ(Testing::StoredBytes(*loaded), bytes);
    EXPECT_EQ(loaded->GetRunningTitle(true)->Item(0)->Rect(), pageRect);
    EXPECT_EQ(loaded->GetRunningTitle(false), nullptr);

    // Once it was a single text.
    const auto oldBytes = Testing::StoreWith([&](Brv::CArchive& archive) {
        storeHead(archive, 5);
        // No elements, no lists of texts, then a header: in version 5 its flag is followed by the
        // text itself, without a count or a rectangle.
        archive << 0 << 0 << true;
        element->Text()->Serialize(archive);
        archive << false;
    });
    Testing::LoadBytes(oldBytes, *loaded);
    ASSERT_EQ(loaded->GetRunningTitle(true)->Count(), 1);
    EXPECT_EQ(loaded->GetRunningTitle(true)->Item(0)->Text()->Count(), 1);
    // The old form has no rectangle to load, so it stays empty.
    EXPECT_EQ(loaded->GetRunningTitle(true)->Item(0)->Rect(), Brv::CRect());
}

// Pages are loaded before they get their document.
TEST_F(TextStorageArchive, TextsFindTheirListsInTheDocument)
{
    const IListInstance* const list = document->CreateListInstance();
    for (CText* const text : { &Testing::Recognize(*storage, textBlockId, L"a\n"),
             dynamic_cast<CText*>(storage->CreateRunningTitle(true)->Create()->Text()) }) {
        text->InsertEmptyParagraph(0)->ListParams()->SetListInstance(list);
    }
    const CPtr<CTextStorage> opened(new CTextStorage);
    // There is no document yet, so the paragraphs can't find their list. They must keep what names
    // it until Init, both in the block and in the header.
    Testing::LoadBytes(Testing::StoredBytes(*storage), *opened);
    opened->Init(7, document);
    EXPECT_EQ(dynamic_cast<CText&>(*opened->GetPageElementByBlock(textBlockId)).Item(0)->ListParams()->GetListInstance(), list);
    EXPECT_EQ(opened->GetRunningTitle(true)->Item(0)->Text()->Item(0)->ListParams()->GetListInstance(), list);
}

TEST_F(TextStorageArchive, OrderOfCreationDoesNotShow)
{
    for (int i = 0; i < 20; i++) {
        DocumentProcessing::CBlockId block;
        // With random identifiers, the order of creation is unrelated to any order by identifier.
        block.CreateAsGuid();
        storage->CreatePicture(block);
    }
    const auto bytes = Testing::StoredBytes(*storage);
    Testing::CPageSink sink;
    loaded->Advise(&sink, 0);
    Testing::LoadBytes(bytes, *loaded);
    loaded->Unadvise(&sink);
    // One pair of notifications covers the whole load, with none for the twenty pictures.
    EXPECT_EQ(sink.Take(), "+load load+ ");
    EXPECT_EQ(Testing::StoredBytes(*loaded), bytes);
}

TEST_F(TextStorageArchive, LoadingCanBeUndone)
{
    const CPtr<Testing::CUndoStack> stack(new Testing::CUndoStack);
    loaded->AttachUndoStack(stack);
    loaded->CreatePicture(blockId);
    const auto before = Testing::StoredBytes(*loaded);
    // The stored page is empty, so loading it removes the picture as part of one step that can be
    // undone.
    Testing::LoadBytes(Testing::StoredBytes(*storage), *loaded);
    EXPECT_EQ(loaded->GetAllPageElementsCount(), 0);
    stack->Undo();
    EXPECT_EQ(Testing::StoredBytes(*loaded), before);
    loaded->AttachUndoStack(nullptr);
    stack->Clear();
}

TEST_F(TextStorageArchive, RefusesWhatNoPageHas)
{
    const auto load = [this](int version, auto storeElements, bool hasHeader) {
        const auto bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
            storeHead(archive, version);
            storeElements(archive);
            storeTail(archive, version, hasHeader);
        });
        Testing::LoadBytes(bytes, *loaded);
    };
    // A negative count of elements, then an element whose type the loader does not know.
    EXPECT_INTERNAL_ERROR_IN(load(6, [](Brv::CArchive& archive) { archive << -1; }, false), unitName);
    EXPECT_INTERNAL_ERROR_IN(load(6, [](Brv::CArchive& archive) { archive << 1; archive.WriteSmallValue(4); }, false), unitName);
    // The header is announced, but what follows is a single flag, too little for a text.
    EXPECT_CHECK(load(4, [](Brv::CArchive& archive) { archive << 0; }, true), Brv::ERR_BAD_ARCHIVE);

    // The same element twice is one element.
    const CPtr<CTextPicture> picture(new CTextPicture(storage, blockId));
    const auto storeTwice = [&](Brv::CArchive& archive) {
        archive << 2;
        storeElement(archive, picture);
        storeElement(archive, picture);
    };
    load(6, storeTwice, false);
    EXPECT_EQ(loaded->GetAllPageElementsCount(), 1);
    loaded->Check();
}

TEST_F(TextStorageArchive, SurvivesDamage)
{
    storage->CreatePicture(blockId);
    Testing::Recognize(*storage, textBlockId, L"a\n");
    // Without a document, which would not have the styles that damaged identifiers name.
    const CPtr<CTextStorage> damaged(new CTextStorage);
    // All loads share one storage, so a load also has to cope with what the one before it left
    // there.
    Testing::ExpectSurvivesDamage(Testing::StoredBytes(*storage), [&](Brv::CArchive& archive) {
        Testing::LoadChecked(archive, *damaged);
    });
}
