// A program edits pages of a folder with the examples' undo history, saves, lets go of unused pages, and undoes.
#include "Support/Documents.h"
#include "Text/Content/TextStorage.h"
#include "UndoHistory.h"

#include <gtest/gtest.h>

using Brv::CPtr;
using Testing::CDocument;

namespace {

class UndoHistory : public testing::Test {
protected:
    CDocument document{ { L"one", L"three" } };
    const CPtr<CUndoHistory> history{ new CUndoHistory };
    const CCharParams params;

    void SetUp() override
    {
        for (const unsigned page : { 1, 2 }) {
            document.Load(page);
            history->Add(document.Page(page));
        }
    }
    // A test that calls stored() has ended the history already, so End has to bear a second call.
    void TearDown() override { history->End(); }
    CTextStorage& storage() const { return dynamic_cast<CTextStorage&>(*document.Page(1)->GetTextStorageRW()); }
    void saveAndUnload()
    {
        document.Save();
        document->UnloadUnusedPages();
    }
    // Reads the text from the reopened document, so the result shows what reached the storage and
    // not what was still in memory. It ends the history on the way, so any Undo has to come before
    // this call.
    std::wstring stored()
    {
        document.Save();
        history->End();
        document.Reopen(DSM_AutoLoading);
        return document.Walk();
    }
};

} // namespace

TEST_F(UndoHistory, GivesADeletedPageContentBack)
{
    history->BeginGroup();
    storage().DeleteAll();
    history->EndGroup();
    saveAndUnload();
    history->Undo();
    EXPECT_EQ(document.Walk(), L"one three");
    EXPECT_EQ(stored(), L"one three");
}

TEST_F(UndoHistory, GivesAMovedLetterBack)
{
    history->BeginGroup();
    // The first letter of "one" moves to the front of "three", giving "ne" and "othree". Both
    // edits lie in one group, so the single Undo below has to revert changes on two pages.
    dynamic_cast<ITextParagraph*>(document.MainText()->First()->GetElement())->Delete(0, 1);
    dynamic_cast<ITextParagraph*>(document.MainText()->Last()->GetElement())->Insert(0, L'o', &params);
    history->EndGroup();
    saveAndUnload();
    history->Undo();
    EXPECT_EQ(stored(), L"one three");
}

// It was never saved before the program let go of unused pages.
TEST_F(UndoHistory, ABlockThatWasReadAnewStays)
{
    Brv::CArray<ITextsOfTextBlock*> blocks;
    storage().GetAllTexts(blocks);
    // The new text takes the block id of the existing one, and the expected result has "new" where
    // "one" stood.
    CText* const text = dynamic_cast<CText*>(storage().CreateText(blocks[0]->Item(0)->GetBlockId())->Item(0));
    Testing::Type(*text, L"new\n", &params);
    document.Page(1)->GetStructureRW()->Item(0)->GetMainText()->PageStream()->Add(text);
    document->UnloadUnusedPages();
    EXPECT_EQ(stored(), L"new three");
}

TEST_F(UndoHistory, CanEndInsideACommand)
{
    {
        const CUndoStackGroup command(history);
        storage().DeleteAll();
        // Drops the recorded DeleteAll while the command is still open, so page 1 stays empty to
        // the end of the test.
        history->End();
        EXPECT_FALSE(history->CanUndo());
        history->Add(document.Page(2));
        dynamic_cast<ITextParagraph*>(document.MainText()->Last()->GetElement())->Delete(0, 1);
    }
    {
        // A command without edits leaves no step: the Undo below reaches past it and turns "hree"
        // back into "three".
        const CUndoStackGroup emptyCommand(history);
    }
    history->Undo();
    EXPECT_EQ(document.Walk(), L"three");
    EXPECT_FALSE(history->CanUndo());
}

TEST_F(UndoHistory, UndoesNothingInAPageThatWent)
{
    storage().DeleteAll();
    EXPECT_TRUE(history->CanUndo());
    // The recorded edit goes with the page, and loading the page again doesn't bring it back.
    document.Unload(1);
    document.Load(1);
    EXPECT_FALSE(history->CanUndo());
}
