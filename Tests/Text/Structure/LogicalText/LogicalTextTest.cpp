/*
 * Loads the texts of three pages into a COverflowedText and checks that a paragraph cut by the
 * page ends is read, searched, formatted and edited as one. Edits of the logical text land in the
 * page texts that hold the pieces, and edits of a page text show in the logical texts that have
 * loaded it. The flags for an overflowed head and tail on neighbouring paragraphs decide what is
 * joined, together with the direction of the texts. Testing::CTextMirror listens to the
 * notifications, and its content is compared with that of the text.
 */
#include "Support/Expect.h"
#include "Support/Texts.h"
#include "Text/Content/TextStorage.h"
#include "Text/Formatting/GlobalStyleStorage.h"
#include "Text/Structure/LogicalText/OverflowedText.h"

#include <gtest/gtest.h>

using Brv::CPtr;
using Testing::ContentOf;

namespace {

using CLog = std::vector<std::string>;

// Texts of three pages. Each text but the last ends with a paragraph that goes on in the next one.
//
//   one¶ ab | cd¶ | ef¶ two¶       read as   one¶ abcd⏎ef¶ two¶
class LogicalText : public testing::Test {
protected:
    const CPtr<CGlobalStyleStorage> styles{ new CGlobalStyleStorage };
    std::vector<CPtr<CTextStorage>> pages;
    std::vector<CPtr<CText>> texts;
    const CPtr<COverflowedText> text{ new COverflowedText(styles) };
    CCharParams params;

    LogicalText()
    {
        for (const wchar_t* const content : { L"one\nab", L"cd\n", L"ef\ntwo\n" }) {
            pages.emplace_back(new CTextStorage);
            pages.back()->Init(static_cast<unsigned>(pages.size()), styles);
            texts.emplace_back(new CText(pages.back(), nullptr));
            Testing::Type(*texts.back(), content, &params);
        }
        // Both sides of each page end are marked before loading. The only paragraph of the second
        // text gets a head and a tail, which makes it the middle piece.
        for (std::size_t i = 0; i + 1 < texts.size(); i++) {
            last(i)->SetOverflowedTail(true);
            texts[i + 1]->Item(0)->SetOverflowedHead(true);
        }
        for (const CPtr<CText>& pageText : texts) {
            text->LoadTextOnTail(pageText);
        }
    }

    CTextParagraph* last(std::size_t index) const { return texts[index]->Item(texts[index]->Count() - 1); }
    std::wstring content() const { return ContentOf(static_cast<const IAbstractText&>(*text)); }
    // The paragraph of three pieces.
    COverflowedTextParagraph& joined() const { return *text->Item(1); }
};

} // namespace

TEST_F(LogicalText, ParagraphCutByBlocksIsReadAsOne)
{
    // The literal is cut behind \x2028 because e and f are hexadecimal digits too and would be
    // read as part of the escape.
    EXPECT_EQ(content(), L"one\nabcd\x2028" L"ef\ntwo\n");
    // Positions count through the pieces: ab is 0 and 1, cd is 2 and 3, the line break 4, ef 5 and
    // 6. The break is the paragraph end of the second page's text, so it belongs to that page.
    EXPECT_EQ(joined().Lines()->Count(), 2);
    EXPECT_EQ(joined().Lines()->Item(0)->GetCharactersCount(), 5);
    EXPECT_EQ(joined().GetPageId(1), 1u);
    EXPECT_EQ(joined().GetPageId(2), 2u);
    EXPECT_EQ(joined().GetPageId(4), 2u);
    EXPECT_EQ(joined().GetPageId(5), 3u);

    CPageElementId id;
    CTextPos position;
    // Position 6 is the f, the character at 1 in the third text's first paragraph; FindPosition
    // goes the other way.
    ASSERT_TRUE(joined().GetRealTextIdAndRealPosition(6, id, position));
    EXPECT_TRUE(id == texts[2]->GetPageElementId());
    EXPECT_EQ(position, (CTextPos{ 0, 1 }));
    CTextPos found;
    EXPECT_TRUE(text->FindPosition(id, position, found));
    EXPECT_EQ(found, (CTextPos{ 1, 6 }));
    EXPECT_TRUE(text->FindPosition(id, { 1, 3 }, found));
    EXPECT_EQ(found, (CTextPos{ 2, 3 }));
    EXPECT_FALSE(text->FindPosition(id, { 0, 4 }, found));
    EXPECT_FALSE(text->FindPosition(id, { 2, 0 }, found));
    EXPECT_FALSE(text->FindPosition(CPageElementId(), { 0, 0 }, found));
    EXPECT_EQ(text->FindFirstParagraphOnPage(3), 1);
    EXPECT_EQ(text->FindFirstParagraphOnPage(4), -1);
}

TEST_F(LogicalText, TextsComeAndGoAtBothEnds)
{
    text->UnloadTextOnTail(1);
    // It goes on behind a line break, on the page that went.
    EXPECT_EQ(content(), L"one\nabcd\x2028");
    EXPECT_TRUE(joined().HasOverflowedTail());
    text->UnloadTextOnHead(1);
    EXPECT_EQ(content(), L"cd\x2028");
    text->LoadTextOnTail(texts[2]);
    text->LoadTextOnHead(texts[0]);
    EXPECT_EQ(content(), L"one\nabcd\x2028" L"ef\ntwo\n");
    text->Check();

    text->UnloadTextOnTail(3);
    EXPECT_EQ(text->Count(), 0);
    // Who goes on where nothing follows ends there.
    text->LoadTextOnTail(texts[0]);
    texts[2]->Item(0)->SetOverflowedHead(false);
    text->LoadTextOnTail(texts[2]);
    EXPECT_EQ(content(), L"one\nabef\ntwo\n");
    EXPECT_FALSE(text->Item(1)->HasOverflowedTail());
    // Neither do texts that are written in different directions.
    text->UnloadTextOnTail(1);
    // Set again, so that nothing but the direction keeps ab and cd apart: one, ab and cd make
    // three paragraphs.
    last(0)->SetOverflowedTail(true);
    const CPtr<DocumentProcessing::ITextOrientation> turned = texts[1]->GetTextOrientation()->CreateCopy();
    turned->SetKind(1);
    texts[1]->SetTextOrientation(turned);
    text->LoadTextOnTail(texts[1]);
    EXPECT_EQ(text->Count(), 3);
    text->Check();
    texts[1]->SetTextOrientation(texts[0]->GetTextOrientation());
    EXPECT_EQ(content(), L"one\nabcd\x2028");
    EXPECT_INTERNAL_ERROR_IN(text->UnloadTextOnHead(3), L"Text/OverflowedText");
}

// As a vertical block between horizontal ones.
TEST_F(LogicalText, AParagraphInAnotherDirectionJoinsNoNeighbour)
{
    const CPtr<DocumentProcessing::ITextOrientation> turned = texts[1]->GetTextOrientation()->CreateCopy();
    turned->SetKind(1);
    text->UnloadTextOnTail(2);
    texts[1]->SetTextOrientation(turned);
    text->LoadTextOnTail(texts[1]);
    text->LoadTextOnTail(texts[2]);
    EXPECT_EQ(content(), L"one\nabcd\nef\ntwo\n");
    Testing::CTextMirror mirror(*text);
    EXPECT_FALSE(text->Item(2)->MergeParagraphWithNext());
    // Deletes d and would delete the paragraph's end as well, which would join cd with ef; the end
    // stays because the directions differ.
    text->Item(2)->Delete(1, 2);
    EXPECT_EQ(content(), L"one\nabc\nef\ntwo\n");
    text->Item(2)->Delete(0, 2);
    EXPECT_EQ(content(), L"one\nabef\ntwo\n");
    // The emptied paragraph stays in its text between ab and ef, so there are still five.
    EXPECT_EQ(text->Count(), 5);
    EXPECT_EQ(mirror.Content(), content());
    text->Check();
    // Undefined as well.
    texts[1]->ClearTextOrientation();
    EXPECT_FALSE(text->Item(1)->MergeParagraphWithNext());
}

TEST_F(LogicalText, EditIsToldOnceWhateverItTouches)
{
    // The cases run in order on the same text, and each starts from the content the one before
    // left. Ranges are half open: in a...d, a line break and ef, deleting 6 characters from 1
    // removes [1, 7) and leaves af. A break at 1 is told as an inserted paragraph 2 and then as
    // paragraph 1 losing its f: [1, 3) shrinks to [1, 2), the end alone.
    const struct {
        const char* What;
        std::function<void()> Edit;
        CLog Log;
        std::wstring Content;
    } cases[] = {
        { "typing where a block begins", [&] { joined().Insert(2, L'x', &params); },
            { "before replace 1 [2, 2)", "after replace 1 [2, 3) was [2, 2)" }, L"one\nabxcd\x2028" L"ef\ntwo\n" },
        { "a link over all blocks", [&] { joined().SetHyperlink(0, 8, nullptr); },
            { "before change 1 [0, 8)", "after change 1 [0, 8)" }, L"one\nabxcd\x2028" L"ef\ntwo\n" },
        { "blackening", [&] { joined().MakeRedaction(1, 3); },
            { "before replace 1 [1, 4)", "after replace 1 [1, 4) was [1, 4)" }, L"one\na...d\x2028" L"ef\ntwo\n" },
        { "deleting a block's whole text", [&] { joined().Delete(1, 6); },
            { "before replace 1 [1, 7)", "after replace 1 [1, 1) was [1, 7)" }, L"one\naf\ntwo\n" },
        { "a break where a block begins", [&] { joined().InsertParagraphBreak(1, &params); },
            { "before insert 2", "after insert 2", "before replace 1 [1, 3)", "after replace 1 [1, 2) was [1, 3)" },
            L"one\na\nf\ntwo\n" },
        { "a style", [&] { text->Item(2)->SetParagraphStyle(styles->CreateParagraphStyle()); },
            { "before params 2", "after params 2" }, L"one\na\nf\ntwo\n" },
        { "deleting a paragraph", [&] { text->Item(2)->Delete(0, 2); }, { "before delete 2", "after delete 2" },
            L"one\na\ntwo\n" },
        { "joining paragraphs", [&] { EXPECT_TRUE(text->Item(0)->MergeParagraphWithNext()); }, {}, L"one\x2028" L"a\ntwo\n" },
    };
    Testing::CTextMirror mirror(*text);
    for (const auto& example : cases) {
        example.Edit();
        const CLog log = mirror.TakeLog();
        // An empty Log means that the notifications aren't compared, just the content.
        EXPECT_TRUE(example.Log.empty() || log == example.Log) << example.What << testing::PrintToString(log);
        EXPECT_EQ(content(), example.Content) << example.What;
        EXPECT_EQ(mirror.Content(), example.Content) << example.What;
    }
}

TEST_F(LogicalText, FailedEditDoesNotDeafenTheText)
{
    EXPECT_INTERNAL_ERROR_IN(joined().Insert(1, L'\n', &params), L"Text/AbstractTextParagraph");
    // The range would end at 5 + 4 = 9, but the paragraph has 8 characters with its end.
    EXPECT_INTERNAL_ERROR_IN(joined().SetHyperlink(5, 4, nullptr), L"Text/OverflowedTextParagraph");
    // Edits the page text itself; the logical text can show the x only if it still listens after
    // both failures.
    texts[1]->Item(0)->Insert(0, L'x', &params);
    EXPECT_EQ(content(), L"one\nabxcd\x2028" L"ef\ntwo\n");
    text->Check();
}

TEST_F(LogicalText, BookmarkMovesFromOneBlockToAnother)
{
    joined().SetBookmark(L"name", 0, 1);
    // Position 0 is in the first page's piece and 6 in the third's, so setting the name again must
    // also remove it from another text.
    joined().SetBookmark(L"name", 6, 1);
    int position = -1;
    int length = -1;
    EXPECT_TRUE(joined().FindBookmarkPos(L"name", position, length));
    EXPECT_EQ(position, 6);
    EXPECT_EQ(joined().GetBookmarkCount(), 1);
}

TEST_F(LogicalText, LinksFieldsAndGroupsGoOnOverBlocks)
{
    CHyperlink link;
    link.SetTarget(L"target");
    joined().SetHyperlink(1, 5, &link);
    joined().SetTextField(3, 2, TF_HYPERLINK, L"a");
    joined().SetTextField(5, 1, TF_HYPERLINK, L"b");
    for (int position = 1; position < 6; position++) {
        int start = 0;
        int length = 0;
        joined().GetHyperlinkRange(position, start, length);
        EXPECT_EQ(std::pair(start, length), std::pair(1, 5)) << position;
    }
    int start = 0;
    int length = 0;
    // The fields [3, 5) and [5, 6) differ in their last argument but are given as one range, [3,
    // 6).
    joined().GetTextFieldRange(4, start, length);
    EXPECT_EQ(std::pair(start, length), std::pair(3, 3));

    // Each End is where the run that starts at From first differs in one of the Fields. With no
    // fields nothing differs, and the run goes to 8, behind the paragraph's end. The line break at
    // 4 is a run of its own. A new page ends a run for CPF_Page at 2, but not for CPF_Column.
    const struct {
        int From;
        unsigned Fields;
        int End;
    } groups[] = { { 0, 0, 8 }, { 0, CPF_CharParams, 8 }, { 0, CPF_Hyperlink, 1 }, { 1, CPF_Hyperlink, 6 }, { 1, CPF_TextField, 3 },
        { 0, CPF_LineBreakChar, 4 }, { 4, CPF_LineBreakChar, 5 }, { 0, CPF_Page, 2 }, { 2, CPF_Page, 5 }, { 0, CPF_PageText, 2 },
        { 0, CPF_Column, 8 }, { 0, CPF_IsRecognized, 8 } };
    for (const auto& [from, fields, end] : groups) {
        EXPECT_EQ(joined().NextGroup(from, fields, 0), end) << from << ' ' << fields;
    }
}

TEST_F(LogicalText, AllPiecesHaveTheSameParameters)
{
    const IParagraphStyle* const style = styles->CreateParagraphStyle();
    joined().SetParagraphStyle(style);
    joined().SetDropCapLength(2);
    joined().ParagraphParams()->SetLeftIndent(7);
    joined().TabPositions()->Add({ 0, 0, 30 });
    // A page text is edited by itself.
    texts[2]->Item(0)->ParagraphParams()->SetRightIndent(5);
    for (int i = 0; i < joined().PieceCount(); i++) {
        CTextParagraph& piece = *joined().Piece(i);
        EXPECT_EQ(piece.GetParagraphStyle(), style) << i;
        // A drop cap belongs to the beginning, so the later pieces have none.
        EXPECT_EQ(piece.GetDropCapLength(), i == 0 ? 2 : 0) << i;
        EXPECT_EQ(piece.ParagraphParams()->GetLeftIndent(), 7) << i;
        EXPECT_EQ(piece.ParagraphParams()->GetRightIndent(), 5) << i;
        EXPECT_EQ(piece.TabPositions()->Count(), 1) << i;
    }
    EXPECT_EQ(joined().ParagraphParams()->GetRightIndent(), 5);

    // A paragraph that is deleted with its blocks leaves the next one as it is.
    IParagraphParams* const next = text->Item(2)->ParagraphParams();
    next->SetLeftIndent(1);
    // Four characters are one and its end, so the paragraph goes and the joined one becomes
    // Item(0).
    text->Item(0)->Delete(0, 4);
    text->Item(0)->Delete(0, text->Item(0)->End());
    EXPECT_EQ(content(), L"two\n");
    EXPECT_EQ(text->Item(0)->ParagraphParams()->GetLeftIndent(), 1);
}

// As that of a document, and that of a page in it.
TEST_F(LogicalText, CopiedParametersReachOtherLogicalTexts)
{
    const CPtr<COverflowedText> other(new COverflowedText(styles));
    // Holds just the middle piece of the paragraph that text joins from three.
    other->LoadTextOnTail(texts[1]);
    const CPtr<CAbstractText> source = Testing::MakeText(L"x", styles);
    source->Paragraph(0)->SetParagraphStyle(styles->CreateParagraphStyle());
    const IListInstance* const list = styles->CreateListInstance();
    source->Paragraph(0)->ListParams()->SetListInstance(list);
    joined().SetParagraphStyle(styles->CreateParagraphStyle());
    // Kept over the change below, so the same object must show the new list without being asked
    // for again.
    IListParams* const shown = static_cast<IAbstractTextParagraph*>(other->Item(0))->ListParams();
    EXPECT_EQ(shown->GetListInstance(), nullptr);
    joined().CopyParamsFrom(source->Paragraph(0));
    EXPECT_EQ(shown->GetListInstance(), list);
    // What one has beyond the other changes with it.
    other->Item(0)->CopyParamsFrom(Testing::MakeText(L"x", styles)->Paragraph(0));
    EXPECT_EQ(texts[2]->Item(0)->ListParams()->GetListInstance(), nullptr);
}

// Another text can begin in the middle of a paragraph.
TEST_F(LogicalText, EditsOfAnEndReachTheBeginning)
{
    // Ends the paragraph after cd, so ef becomes one of its own; cd still continues ab.
    texts[1]->Item(0)->SetOverflowedTail(false);
    ASSERT_EQ(content(), L"one\nabcd\nef\ntwo\n");
    const CPtr<COverflowedText> end(new COverflowedText(styles));
    end->LoadTextOnTail(texts[1]);
    end->LoadTextOnTail(texts[2]);
    // end hasn't loaded the text with ab, yet the indent must reach it, since ab and cd are one
    // paragraph.
    static_cast<IAbstractTextParagraph*>(end->Item(0))->ParagraphParams()->SetLeftIndent(7);
    EXPECT_EQ(last(0)->ParagraphParams()->GetLeftIndent(), 7);
    // When the end goes, the next paragraph stands alone.
    end->Delete({ 0, 0 }, { 0, end->Item(0)->End() });
    EXPECT_EQ(joined().Text(), L"ab");
    EXPECT_EQ(text->Item(2)->Text(), L"ef");
}

TEST_F(LogicalText, AGroupEndsBeforeOtherCharactersBehindAnEmptyPiece)
{
    params.SetLanguage(2);
    joined().SetCharParams(5, 3, &params, CPF_Language, 0, false);
    // Removes cd and the line break. The middle piece is empty but still counted, and the run of
    // ab must end at 2, where ef has another language.
    joined().Delete(2, 3);
    ASSERT_EQ(joined().PieceCount(), 3);
    EXPECT_EQ(joined().NextGroup(0, CPF_Language, 0), 2);
}

TEST_F(LogicalText, NobodyHearsOfAParagraphThatIsGone)
{
    const CPtr<COverflowedTextParagraph> gone(&joined());
    text->Delete({ 1, 0 }, { 2, 0 });
    // Attached after the deletion, so the log stays empty unless one of the failing calls
    // notifies.
    Testing::CTextMirror mirror(*text);
    IAbstractTextParagraph& paragraph = *gone;
    EXPECT_INTERNAL_ERROR_IN(paragraph.ParagraphParams()->SetLeftIndent(1), L"Text/OverflowedTextParagraph");
    EXPECT_INTERNAL_ERROR_IN(paragraph.SetParagraphStyle(nullptr), L"Text/OverflowedTextParagraph");
    EXPECT_EQ(mirror.TakeLog(), CLog());
}

TEST_F(LogicalText, WhatClientsHoldOutlivesTheText)
{
    const CPtr<COverflowedTextParagraph> first(text->Item(0));
    const CPtr<COverflowedTextParagraph> second(text->Item(1));
    // End() lies behind the paragraph's end, so this takes the whole paragraph out; the object
    // lives on through first.
    first->Delete(0, first->End());
    EXPECT_EQ(text->Find(first.Ptr()), -1);
    EXPECT_EQ(first->Length(), 0);
    EXPECT_EQ(text->Find(second.Ptr()), 0);
    EXPECT_EQ(second->Next(), text->Item(1));
    EXPECT_EQ(second->Prev(), nullptr);

    // Runs from the b of the joined paragraph, now the first, to before the o of two.
    const CPtr<IAbstractText> copy = text->GetRange({ 0, 1 }, { 1, 2 });
    CPtr<COverflowedText> other(new COverflowedText(styles));
    other->LoadTextOnTail(texts[0]);
    const CPtr<COverflowedTextParagraph> orphan(other->Item(0));
    other = nullptr;
    EXPECT_INTERNAL_ERROR_IN(orphan->Insert(0, L'x', &params), L"Text/OverflowedTextParagraph");
    // Drops the fixture's references. The copy must have its own characters, and text must keep
    // what second reads.
    texts.clear();
    pages.clear();
    EXPECT_EQ(ContentOf(*copy), L"bcd\x2028" L"ef\ntw");
    EXPECT_EQ(second->Length(), 7);
}
