/*
 * Tests a page text as a whole: its attributes, bookmarks, pictures, recognized letters and
 * record. The fixture sets up a storage and then a text with the paragraphs one, two and three in
 * it, which is checked after each test. Changes are watched through sinks that count or log the
 * notifications, and through an undo stack attached to the text or to the storage, depending on
 * which of them changes. Stacks and sinks that a test attaches by hand are detached before it
 * ends.
 */
#include "Text/Content/PageTexts/Text.h"

#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Support/Styles.h"
#include "Support/Texts.h"
#include "Support/UndoStack.h"
#include "Text/Content/Recognition/RecognizedCharParams.h"
#include "Text/Content/TextStorage.h"

#include <gtest/gtest.h>

#include <array>
#include <functional>

using Brv::CPtr;
using Testing::ContentOf;

namespace {

constexpr const wchar_t* unitName = L"Text/Text";
const auto blockId = Testing::MakeId<DocumentProcessing::CBlockId>(L"{00000002-0000-0000-0000-000000000000}");
constexpr Brv::CRect place{ 1, 2, 30, 40 };

// Makes a new object each time, so a test that sets the same kind twice shows that orientations
// are compared by what they hold.
CPtr<DocumentProcessing::ITextOrientation> orientationOf(int kind)
{
    const auto orientation = Brv::CreateObject<DocumentProcessing::ITextOrientation>(L"DocumentProcessing.TextOrientation");
    orientation->SetKind(kind);
    orientation->GetOrientation()->SetRotationType(DocumentProcessing::RT_Clockwise);
    return orientation;
}

// Counts the changes of the text as a whole.
struct CAttributesSink : ITextNotification {
    int Before = 0;
    int After = 0;

    void NotifyBeforeTextAttributesChanged(IAbstractText*) override { Before++; }
    void NotifyAfterTextAttributesChanged(IAbstractText*) override { After++; }
};

class PageText : public testing::Test {
protected:
    const CCharParams params;
    // Declared before text, because makeText uses it while text is being initialized. Not const,
    // so that a test can let go of it.
    CPtr<CTextStorage> storage{ new CTextStorage };
    const CPtr<CText> text{ makeText(L"one\ntwo\nthree\n") };

    CPtr<CText> makeText(const std::wstring& content)
    {
        storage->Init(7, nullptr);
        const CPtr<CText> made(new CText(storage, nullptr));
        Testing::Type(*made, content, &params);
        return made;
    }
    // One left indent for each paragraph in order, so a comparison also shows how many paragraphs
    // there are.
    std::vector<int> indents() const
    {
        std::vector<int> found;
        for (int i = 0; i < text->Count(); i++) {
            found.push_back(text->Item(i)->ParagraphParams()->GetLeftIndent());
        }
        return found;
    }
    ~PageText() override { text->Check(); }
};

} // namespace

TEST_F(PageText, StandsUprightInAColumnAndCanBeMoved)
{
    EXPECT_FALSE(text->GetPageElementId().IsNull());
    EXPECT_TRUE(text->GetBlockId().IsNull());
    EXPECT_EQ(text->GetPageId(), 7u);
    EXPECT_EQ(text->GetColumnNum(), 0);
    EXPECT_EQ(text->GetTextRole(), TR_DEFAULT);
    ASSERT_NE(text->GetTextOrientation(), nullptr);
    EXPECT_TRUE(text->GetTextOrientation()->IsDefined());

    const Testing::CAttachedUndoStack stack(text);
    CAttributesSink sink;
    text->Advise(&sink, 0);
    // What is set already changes nothing.
    for (int i = 0; i < 2; i++) {
        text->SetColumnNum(2);
        text->SetTextRole(static_cast<TTextRole>(3));
        text->SetTextOrientation(orientationOf(1));
        // Three attributes, each with one message before, one after and one undo event. The second
        // pass must leave the counts at 3.
        EXPECT_EQ(sink.Before, 3);
        EXPECT_EQ(sink.After, 3);
        EXPECT_EQ(stack->EventCount(), 3);
    }
    stack->UndoAll();
    EXPECT_EQ(text->GetColumnNum(), 0);
    EXPECT_EQ(text->GetTextRole(), TR_DEFAULT);
    EXPECT_EQ(text->GetTextOrientation()->GetKind(), 0);
    stack->Redo();
    EXPECT_EQ(text->GetColumnNum(), 2);
    // The sink lives in this function and the text in the fixture, so the text would be left with
    // a pointer to a dead object.
    text->Unadvise(&sink);

    EXPECT_INTERNAL_ERROR_IN(text->SetTextOrientation(orientationOf(-1)), unitName);
    EXPECT_INTERNAL_ERROR_IN(text->SetTextOrientation(nullptr), unitName);
    EXPECT_INTERNAL_ERROR_IN(text->Find(static_cast<const ITextParagraph*>(nullptr)), unitName);
    EXPECT_INTERNAL_ERROR_IN(CText{ nullptr }, unitName);
}

TEST_F(PageText, KeepsItsLastEndUnlessItGoesOn)
{
    text->Delete({ 0, 0 }, { 5, 0 });
    EXPECT_EQ(ContentOf(*text->GetAsAbstract()), L"\n");
    const CPtr<CText> continued = makeText(L"one\ntwo\n");
    continued->SetOverflowedTail(true);
    // Deletes w, o and the end of the paragraph. The end may go because the tail of the text goes
    // on elsewhere.
    continued->Item(1)->Delete(1, 3);
    EXPECT_EQ(ContentOf(*continued->GetAsAbstract()), L"one\nt");
}

TEST_F(PageText, HasEachBookmarkOnce)
{
    text->Item(0)->SetBookmark(L"name", 1, 2);
    // Setting the name here takes it away from paragraph 0, which is left without bookmarks.
    text->Item(2)->SetBookmark(L"name", 2, 1);
    text->Item(2)->SetBookmark(L"other", 0, 5);
    EXPECT_EQ(text->Item(0)->GetBookmarkCount(), 0);
    EXPECT_EQ(text->FindParagraphWithBookmark(L"name"), 2);

    const auto placeOf = [this](const wchar_t* name) {
        int position = -1;
        int length = -1;
        const int paragraph = text->FindParagraphWithBookmark(name);
        return paragraph != -1 && text->Item(paragraph)->FindBookmarkPos(name, position, length)
            ? std::array{ paragraph, position, length } : std::array{ -1, -1, -1 };
    };
    const Testing::CAttachedUndoStack stack(text);
    // Behind the paragraph before, and at the start of the text.
    text->DeleteParagraph(2);
    // Paragraph 1 is two and its end, four characters, so position 4 is behind them, with length
    // 0.
    EXPECT_EQ(placeOf(L"name"), (std::array{ 1, 4, 0 }));
    // Puts the bookmark at the end of paragraph 0, the only one left. When that is deleted too
    // there is no paragraph before it, and the bookmark goes to the start of the empty one that
    // follows.
    text->DeleteParagraph(1);
    text->InsertEmptyParagraph(1);
    text->DeleteParagraph(0);
    EXPECT_EQ(placeOf(L"name"), (std::array{ 0, 0, 0 }));
    // The text had one paragraph left and now has none. The bookmark can't be found meanwhile, but
    // it isn't lost: it turns up in the next paragraph that is inserted.
    text->DeleteParagraphImpl(0);
    EXPECT_EQ(text->FindParagraphWithBookmark(L"name"), -1);
    text->InsertEmptyParagraph(0);
    EXPECT_EQ(placeOf(L"name"), (std::array{ 0, 0, 0 }));
    stack->UndoAll();
    EXPECT_EQ(placeOf(L"name"), (std::array{ 2, 2, 1 }));
    EXPECT_EQ(placeOf(L"other"), (std::array{ 2, 0, 5 }));

    text->Clean();
    EXPECT_EQ(text->Count(), 1);
    EXPECT_EQ(text->Item(0)->GetBookmarkCount(), 0);
    text->Item(0)->SetBookmark(L"name", 0, 0);
    text->Item(0)->DeleteBookmark(L"name");
    text->Item(0)->SetBookmark(L"name", 0, 0);
    text->Item(0)->DeleteAllBookmarks();
    EXPECT_EQ(text->FindParagraphWithBookmark(L"name"), -1);
}

TEST_F(PageText, PastedParagraphsBringTheirFormattingToAnEmptyLine)
{
    text->Item(1)->Delete(0, 3);
    const CPtr<CAbstractText> pasted = Testing::MakeText(L"a\nb\n");
    for (int i = 0; i < 2; i++) {
        pasted->Item(i)->ParagraphParams()->SetLeftIndent(7);
    }
    const Testing::CAttachedUndoStack stack(text);
    text->Item(1)->InsertText(0, pasted);
    // The empty line becomes a, b and its own old end: a and b have the pasted 7, the end keeps 0,
    // and three moves to the last place.
    EXPECT_EQ(indents(), (std::vector{ 0, 7, 7, 0, 0 }));
    stack->UndoAll();
    // What began in another text looks as it does there.
    text->Item(1)->SetOverflowedHead(true);
    text->Item(1)->InsertText(0, pasted);
    // Only b brings its indent. The a joins a paragraph whose beginning is elsewhere, so that
    // paragraph keeps its own 0.
    EXPECT_EQ(indents(), (std::vector{ 0, 0, 7, 0, 0 }));
}

TEST_F(PageText, WhatGoesOnBehindItKeepsItsFormatting)
{
    text->Item(2)->SetOverflowedTail(true);
    text->Item(2)->ParagraphParams()->SetLeftIndent(7);
    text->InsertEmptyParagraph(3);
    EXPECT_TRUE(text->Item(3)->HasOverflowedTail());
    text->InsertEmptyParagraph(3);
    // The second empty paragraph was put before the continued one, which moves from 3 to 4 and
    // keeps the 7; the new one has 0.
    EXPECT_EQ(indents(), (std::vector{ 0, 0, 7, 0, 7 }));
}

TEST_F(PageText, TakesParagraphsWithAllTheyHold)
{
    const CPtr<CText> other = makeText(L"zero\n");
    other->Item(0)->SetBookmark(L"name", 0, 1);
    text->Item(1)->SetRecognizedTextPos(2, 30);
    text->Item(1)->SetBookmark(L"name", 1, 1);
    const Testing::CAttachedUndoStack stack(text);
    // The move changes both texts, so both record into one stack and UndoAll brings both back.
    other->AttachUndoStack(stack);

    other->MoveParagraphsFrom(text, 1);
    other->Check();
    EXPECT_EQ(ContentOf(*text->GetAsAbstract()), L"one\n");
    EXPECT_EQ(ContentOf(*other->GetAsAbstract()), L"zero\ntwo\nthree\n");
    EXPECT_EQ(other->Item(1)->GetRecognizedTextPos(2), 30);
    EXPECT_EQ(other->FindParagraphWithBookmark(L"name"), 1);
    EXPECT_EQ(text->FindParagraphWithBookmark(L"name"), -1);

    stack->UndoAll();
    other->Check();
    EXPECT_EQ(ContentOf(*other->GetAsAbstract()), L"zero\n");
    EXPECT_EQ(text->Item(1)->GetRecognizedTextPos(2), 30);
    EXPECT_EQ(text->FindParagraphWithBookmark(L"name"), 1);
    EXPECT_EQ(other->FindParagraphWithBookmark(L"name"), 0);
    // This text was made before the stack and outlives it, so it has to be detached by hand.
    other->AttachUndoStack(nullptr);

    EXPECT_INTERNAL_ERROR_IN(other->MoveParagraphsFrom(text, 3), unitName);
}

TEST_F(PageText, TellsWhenItsPicturesComeAndGo)
{
    const CPtr<IPageElement> picture = storage->CreatePicture(blockId);
    ITextInlineElement* const element = text->Item(1)->InsertInlineElement(1, TIE_PICTURE, &params);
    element->SetPicturePageElementId(picture->GetPageElementId());
    EXPECT_EQ(element->GetPictureElement(), picture.Ptr());
    const CPtr<CAbstractText> copy = text->Item(1)->GetRealRange(0, 4);

    Testing::CTextMirror mirror(*text);
    Testing::CTextMirror copyMirror(*copy);
    // The character at 1 in paragraph 1 stands for the picture, so just that range is reported.
    const std::vector<std::string> change{ "before change 1 [1, 2)", "after change 1 [1, 2)" };
    // Attached to the storage, because deleting the block is its change, not one of the text.
    const Testing::CAttachedUndoStack stack(storage);
    storage->DeleteBlock(blockId);
    EXPECT_EQ(mirror.TakeLog(), change);
    stack->Undo();
    EXPECT_EQ(mirror.TakeLog(), change);
    EXPECT_EQ(text->Item(1)->GetInlineElement(1), element);
    stack->Redo();
    EXPECT_EQ(mirror.TakeLog(), change);
    EXPECT_TRUE(copyMirror.TakeLog().empty());
    // Without its picture the element isn't given out, but its character stays in the text, so
    // positions behind it don't move.
    EXPECT_EQ(text->Item(1)->GetInlineElement(1), nullptr);
    EXPECT_EQ(ContentOf(*text->Item(1)->GetAsAbstract()), L"t\xFFFCwo\n");
    storage->CreatePicture(blockId);
    EXPECT_TRUE(mirror.TakeLog().empty()) << "another picture";
    stack->Clear();
}

TEST_F(PageText, APictureGoesWithTheCharacterThatStandsForIt)
{
    const CPtr<IPageElement> picture = storage->CreatePicture(blockId);
    CTextParagraph& paragraph = *text->Item(0);
    ITextInlineElement* const element = paragraph.InsertInlineElement(1, TIE_PICTURE, &params);
    element->SetPicturePageElementId(picture->GetPageElementId());
    const Testing::CAttachedUndoStack stack(text);
    // Both overwrite the character at 1. Undoing must bring back the very same element, not an
    // equal one.
    const std::function<void()> edits[] = { [&] { paragraph.ReplaceSymbol(1, L'x'); }, [&] { paragraph.MakeRedaction(0, 3); } };
    for (const auto& edit : edits) {
        edit();
        EXPECT_EQ(paragraph.GetInlineElement(1), nullptr);
        stack->UndoAll();
        EXPECT_EQ(paragraph.GetInlineElement(1), element);
    }
}

TEST_F(PageText, KnowsItsRecognizedLetters)
{
    IRecognizedText* const recognized = storage->CreateText(blockId)->GetRecognizedText();
    const CPtr<CRecognizedCharParams> letter(new CRecognizedCharParams);
    for (int i = 0; i < 4; i++) {
        letter->SetBaseLine(10 * i);
        recognized->AddLetter(L'a', letter);
    }
    const CPtr<CText> made(new CText(storage, recognized));
    EXPECT_EQ(made->GetBlockId(), blockId);
    EXPECT_EQ(made->GetTextOrientation(), recognized->GetTextOrientation());
    Testing::Type(*made, L"abcd\n", &params);
    CTextParagraph& paragraph = *made->Item(0);
    // Starts at 1: character 0 stays without a letter, and the checks below rely on that.
    for (int i = 1; i < 4; i++) {
        paragraph.SetRecognizedTextPos(i, i);
    }
    EXPECT_TRUE(paragraph.GetRecognizedCharParams(2, letter));
    EXPECT_EQ(letter->GetBaseLine(), 20);
    EXPECT_FALSE(paragraph.GetRecognizedCharParams(0, letter));
    // The failed call doesn't leave the 20 from before; the base line is back at 0.
    EXPECT_EQ(letter->GetBaseLine(), 0);
    EXPECT_EQ(paragraph.GetRecognizedTextId(0), recognized->GetId());

    const Testing::CAttachedUndoStack stack(made);
    const auto redacted = [recognized] {
        std::string marks;
        for (int i = 0; i < recognized->Length(); i++) {
            marks += recognized->GetRedaction(i) ? 'x' : '-';
        }
        return marks;
    };
    paragraph.MakeRedaction(0, 3);
    EXPECT_EQ(ContentOf(*paragraph.GetAsAbstract()), L"...d\n");
    // Characters 0 to 2 become dots, but only 1 and 2 have letters, so letter 0 stays as it was.
    EXPECT_EQ(redacted(), "-xx-");
    stack->BeginGroup();
    paragraph.MakeRedaction(2, 2);
    stack->EndGroup();
    // Characters 2 and 3 were asked for. Letter 2 was redacted already, so only letter 3 belongs
    // to this step, and undoing it must leave letter 2 alone.
    EXPECT_EQ(redacted(), "-xxx");
    stack->Undo();
    EXPECT_EQ(redacted(), "-xx-") << "the first redaction stays";
    stack->UndoAll();
    EXPECT_EQ(ContentOf(*paragraph.GetAsAbstract()), L"abcd\n");
    EXPECT_EQ(redacted(), "----");

    // Letters keep their places among the texts of a block, and elsewhere only name their text.
    text->MoveParagraphsFrom(made, 0);
    EXPECT_EQ(text->Item(3)->GetRecognizedTextPos(2), -1);
    EXPECT_EQ(text->Item(3)->GetRecognizedText(2), recognized);
    stack->UndoAll();
    const CPtr<CText> second(new CText(storage, recognized));
    second->MoveParagraphsFrom(made, 0);
    EXPECT_EQ(second->Item(0)->GetRecognizedTextPos(2), 2);
}

TEST_F(PageText, IsSilentWhileItsBlockIsDeleted)
{
    const auto pictureBlock = Testing::MakeId<DocumentProcessing::CBlockId>(L"{00000005-0000-0000-0000-000000000000}");
    const CPtr<Testing::CUndoStack> stack(new Testing::CUndoStack);
    const CPtr<CText> made(dynamic_cast<CText*>(storage->CreateText(blockId)->Item(0)));
    Testing::Type(*made, L"a\n", &params);
    ITextInlineElement* const element = made->Item(0)->InsertInlineElement(1, TIE_PICTURE, &params);
    storage->AttachUndoStack(stack);
    Testing::CTextMirror mirror(*made);
    // Gives the element a new picture and deletes it again. While the text listens, the deletion
    // is reported once before and once after, which makes 2 entries.
    const auto changesByPicture = [&] {
        element->SetPicturePageElementId(storage->CreatePicture(pictureBlock)->GetPageElementId());
        storage->DeleteBlock(pictureBlock);
        return mirror.TakeLog().size();
    };
    EXPECT_EQ(changesByPicture(), 2u);
    storage->DeleteBlock(blockId);
    EXPECT_EQ(made->GetRecognizedText()->GetBlockId(), blockId);
    EXPECT_EQ(changesByPicture(), 0u);
    // The second call of changesByPicture left two steps, a picture created and its block deleted.
    // The third undo is the one that brings back the text's own block.
    stack->Undo();
    stack->Undo();
    stack->Undo();
    EXPECT_EQ(changesByPicture(), 2u);
    storage->AttachUndoStack(nullptr);
    stack->Clear();
}

TEST_F(PageText, CanOutliveItsStorage)
{
    text->Item(1)->InsertInlineElement(1, TIE_PICTURE, &params);
    const CPtr<Testing::CUndoStack> stack(new Testing::CUndoStack);
    text->AttachUndoStack(stack);
    // The text doesn't keep its storage alive. From here on it has no page, no recognized text and
    // nowhere to look up pictures, yet it can still be edited and undone.
    storage = nullptr;
    EXPECT_EQ(text->GetPageId(), NoPageId);
    EXPECT_EQ(text->GetRecognizedText(), nullptr);
    EXPECT_EQ(text->Item(1)->GetRecognizedText(0), nullptr);
    EXPECT_EQ(text->Item(1)->GetInlineElement(1), nullptr);
    text->Item(1)->Delete(0, 2);
    text->Item(1)->InsertInlineElement(1, TIE_PICTURE, &params);
    stack->UndoAll();
    EXPECT_EQ(ContentOf(*text->Item(1)->GetAsAbstract()), L"t\xFFFCwo\n");
    text->AttachUndoStack(nullptr);
}

TEST_F(PageText, ReadsParagraphsThatGoOnInTheNextTextAlone)
{
    for (int i = 0; i < text->Count(); i++) {
        text->Item(i)->SetOverflowedHead(true);
        text->Item(i)->SetOverflowedTail(true);
    }
    const CPtr<CText> loaded(new CText(storage));
    Testing::LoadBytes(Testing::StoredBytes(*text), *loaded);
    std::string flags;
    for (int i = 0; i < loaded->Count(); i++) {
        flags += loaded->Item(i)->HasOverflowedHead() ? '<' : ' ';
        flags += loaded->Item(i)->HasOverflowedTail() ? '>' : ' ';
    }
    // Two signs for each paragraph. Only the first can begin before the text and only the last can
    // go on behind it, so the flags between them are dropped in reading.
    EXPECT_EQ(flags, "<    >");
}

TEST_F(PageText, ReadsAllVersions)
{
    const auto id = Testing::MakeId<CPageElementId>(L"{00000001-0000-0000-0000-000000000000}");
    const auto recordOf = [&](int version) {
        return Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.SerializeVersion(version);
            if (version >= 4) {
                // The loaded text is read-only and modified by the user from this version on, so
                // both come out of this number. It must also be written back whole.
                archive << 0x8000000Cu;
                Image::CreateRegion(place)->Serialize(archive);
            }
            if (version >= 7) {
                Image::CreateRegion({ 3, 4, 5, 6 })->Serialize(archive);
            }
            if (version >= 3) {
                archive << id;
            } else {
                archive << Brv::CUnicodeString(L"{00000001-0000-0000-0000-000000000000}");
            }
            if (version < 5) {
                // Two values that only versions before 5 have; the reader must step over them, or
                // everything behind is misread.
                archive.WriteSmallValue(1000);
                archive << true;
            }
            if (version >= 2) {
                archive.WriteSmallValue(3);
            }
            if (version >= 1) {
                archive << 5;
            }
            if (version >= 3) {
                archive << CRecognizedTextId();
            } else {
                archive << Brv::CUnicodeString();
            }
            text->SerializeParagraphs(archive);
        });
    };
    const CPtr<CText> loaded(new CText(storage));
    for (int version = 0; version <= 7; version++) {
        SCOPED_TRACE(version);
        Testing::LoadBytes(recordOf(version), *loaded);
        loaded->Check();
        EXPECT_EQ(loaded->GetPageElementId(), id);
        EXPECT_EQ(loaded->IsReadOnly(), version >= 4);
        EXPECT_EQ(loaded->IsModifiedByUser(), version >= 4);
        EXPECT_EQ(loaded->GetRegion()->GetBoundingRect(), version >= 4 ? place : Brv::CRect());
        EXPECT_EQ(loaded->GetExactRegion()->IsEqual(loaded->GetRegion()), version < 7);
        EXPECT_EQ(loaded->GetTextRole(), version >= 2 ? 3 : TR_DEFAULT);
        EXPECT_EQ(loaded->GetColumnNum(), version >= 1 ? 5 : 0);
        EXPECT_EQ(loaded->GetTextOrientation()->GetKind(), 0);
        EXPECT_EQ(ContentOf(*loaded->GetAsAbstract()), L"one\ntwo\nthree\n");
    }
    EXPECT_EQ(Testing::StoredBytes(*loaded), recordOf(7)) << "with the flags that nobody knows";
    // Clearing the mark leaves read-only as it is, while setting it also ends read-only.
    loaded->SetModifiedByUser(false);
    EXPECT_TRUE(loaded->IsReadOnly());
    loaded->SetModifiedByUser(true);
    EXPECT_FALSE(loaded->IsReadOnly());
}
