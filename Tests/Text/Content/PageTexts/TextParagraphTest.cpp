/*
 * Tests one paragraph of a page text: the recognition data kept for each character, splitting and
 * merging, the flags for going on elsewhere, inline elements and bookmarks. The fixture types
 * content into a text that has a storage but no recognized text, and checks that text after each
 * test. The reading tests write records by hand and load them into a paragraph that is already
 * part of a text, so its neighbours are affected too.
 */
#include "Text/Content/PageTexts/TextParagraph.h"

#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Support/Styles.h"
#include "Support/Texts.h"
#include "Support/UndoStack.h"
#include "Text/Content/TextStorage.h"

#include <gtest/gtest.h>

#include <algorithm>

using Brv::CPtr;
using Testing::ContentOf;

namespace {

constexpr const wchar_t* unitName = L"Text/TextParagraph";
const auto recognizedTextId = Testing::MakeId<CRecognizedTextId>(L"{00000003-0000-0000-0000-000000000000}");
const auto pictureId = Testing::MakeId<CPageElementId>(L"{00000004-0000-0000-0000-000000000000}");

class PageTextParagraph : public testing::Test {
protected:
    const CCharParams params;
    const CPtr<CTextStorage> storage{ new CTextStorage };
    const CPtr<CText> text{ new CText(storage, nullptr) };

    // Returns the paragraph that is last after the typing.
    CTextParagraph& type(const std::wstring& content)
    {
        Testing::Type(*text, content, &params);
        return *text->Item(text->Count() - 1);
    }
    ~PageTextParagraph() override { text->Check(); }
};

} // namespace

TEST_F(PageTextParagraph, KnowsWhereItsCharactersWereRecognized)
{
    CTextParagraph& paragraph = type(L"abc\n");
    const Testing::CAttachedUndoStack stack(text);
    paragraph.SetRecognizedTextPosAndTextId(1, 20, recognizedTextId);
    paragraph.SetRecognizedTextPos(2, 10);
    // Positions 0 and 3 have no recognition and hold -1, which the minimum leaves out.
    EXPECT_EQ(paragraph.GetMinRecognizedPos(), 10);
    EXPECT_EQ(paragraph.GetMaxRecognizedPos(), 20);
    // What is typed was not recognized; what returns was.
    paragraph.Insert(1, L'x', &params);
    EXPECT_EQ(paragraph.GetRecognizedTextPos(1), -1);
    // The text is now axbc, with 20 at b and 10 at c. Deleting three characters brings c to 0, and
    // its 10 moves with it.
    paragraph.Delete(0, 3);
    EXPECT_EQ(paragraph.GetRecognizedTextPos(0), 10);
    stack->Undo();
    EXPECT_EQ(paragraph.GetRecognizedTextPos(2), 20);
    EXPECT_EQ(paragraph.GetRecognizedTextId(2), recognizedTextId);
    stack->UndoAll();
    EXPECT_EQ(paragraph.GetMaxRecognizedPos(), -1);
    EXPECT_TRUE(paragraph.GetRecognizedTextId(1).IsNull());

    CPageElementId textId;
    CTextPos place;
    EXPECT_TRUE(paragraph.GetRealTextIdAndRealPosition(2, textId, place));
    EXPECT_EQ(textId, text->GetPageElementId());
    EXPECT_EQ(place, (CTextPos{ 0, 2 }));
    // With its end the paragraph has four positions, 0 to 3, so these are the nearest ones
    // outside.
    for (const int outside : { -1, 4 }) {
        EXPECT_INTERNAL_ERROR_IN(paragraph.GetRecognizedTextPos(outside), unitName);
        EXPECT_INTERNAL_ERROR_IN(paragraph.SetRecognizedTextPosAndTextId(outside, 1, recognizedTextId), unitName);
    }
}

TEST_F(PageTextParagraph, IsSplitAtLinesAndMerged)
{
    CTextParagraph& paragraph = type(L"ab\x2028" L"cd\n");
    const Testing::CAttachedUndoStack stack(text);
    const CTextParagraph* const next = paragraph.SplitParagraphByLine(1);
    EXPECT_EQ(next, text->Item(1));
    EXPECT_EQ(ContentOf(*text->GetAsAbstract()), L"ab\ncd\n");
    EXPECT_TRUE(paragraph.MergeParagraphWithNext());
    EXPECT_EQ(ContentOf(*text->GetAsAbstract()), L"ab\x2028" L"cd\n");
    EXPECT_FALSE(paragraph.MergeParagraphWithNext());
    for (const int line : { 0, 2 }) {
        EXPECT_INTERNAL_ERROR_IN(paragraph.SplitParagraphByLine(line), unitName);
    }
    stack->UndoAll();
    EXPECT_EQ(ContentOf(*text->GetAsAbstract()), L"ab\x2028" L"cd\n");
}

// A line that was only broken to fit ends with a letter, which must stay.
TEST_F(PageTextParagraph, LosesNoLetterWhenSplitAtALineWithoutBreak)
{
    CTextParagraph& paragraph = type(L"abcd\n");
    auto bytes = Testing::StoredBytes(paragraph);
    // The count of lines and then the length of each, as little-endian 32-bit numbers. One line of
    // 4 becomes two of 2, which puts a line end inside abcd without a separator there.
    const auto oneLine = Testing::Hex("01 00 00 00 04 00 00 00");
    const auto twoLines = Testing::Hex("02 00 00 00 02 00 00 00 02 00 00 00");
    const auto lines = std::ranges::search(bytes, oneLine);
    ASSERT_FALSE(lines.empty());
    bytes.insert(bytes.erase(lines.begin(), lines.end()), twoLines.begin(), twoLines.end());
    Testing::LoadBytes(bytes, paragraph);
    ASSERT_EQ(paragraph.Lines()->Count(), 2);
    paragraph.SplitParagraphByLine(1);
    EXPECT_EQ(ContentOf(*text->GetAsAbstract()), L"ab\ncd\n");
}

TEST_F(PageTextParagraph, TellsWhetherItGoesOnOnAnotherPage)
{
    CTextParagraph& paragraph = type(L"abc\n");
    const Testing::CAttachedUndoStack stack(text);
    paragraph.SetOverflowedHead(false);
    // The flag was false already, so nothing is recorded. The two changes after it make one event
    // each, and the first undo takes back the tail.
    EXPECT_EQ(stack->EventCount(), 0);
    paragraph.SetOverflowedHead(true);
    paragraph.SetOverflowedTail(true);
    stack->Undo();
    EXPECT_TRUE(paragraph.HasOverflowedHead());
    EXPECT_FALSE(paragraph.HasOverflowedTail());
    EXPECT_TRUE(paragraph.IsClosed());
    stack->Undo();
    EXPECT_FALSE(paragraph.HasOverflowedHead());
}

TEST_F(PageTextParagraph, ReadsAllVersions)
{
    CTextParagraph& paragraph = type(L"ab\xFFFC" L"d\n");
    const auto recordOf = [&](int version) {
        return Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.SerializeVersion(version);
            if (version >= 2) {
                archive << 0x103u;
            }
            // Five positions for the five characters, the paragraph end included. Before version 3
            // they were short, and 700 fits in that.
            archive << 5;
            for (const int position : { 0, 1, -1, 700, -1 }) {
                if (version >= 3) {
                    archive << position;
                } else {
                    archive << static_cast<short>(position);
                }
            }
            if (version >= 4) {
                archive << 5 << 1 << 5 << recognizedTextId;
            }
            const CPtr<CTextInlineElement> picture(new CTextInlineElement);
            picture->SetPicturePageElementId(pictureId);
            if (version >= 5) {
                // Runs again, as with the ids above: 5 characters in 3 runs of 2, 1 and 2, so only
                // the placeholder at 2 has an element.
                archive << 5 << 3 << 2 << CPtr<CTextInlineElement>() << 1 << picture << 2 << CPtr<CTextInlineElement>();
            } else {
                // One picture, though its run is longer.
                archive << 5 << 2 << 2 << CPageElementId() << 3 << pictureId;
            }
            if (version >= 1) {
                CBookmarks bookmarks;
                bookmarks.AddBookmark(L"name", 1, 2);
                archive << bookmarks;
            }
            // Named with its class so that only the base part is written behind the paragraph's
            // own data.
            paragraph.CAbstractTextParagraph::Serialize(archive);
        });
    };
    type(L"before\n");
    for (int version = 0; version <= 5; version++) {
        SCOPED_TRACE(version);
        // From version 1 the record brings the name into paragraph 0, which takes it away from
        // paragraph 1. Version 0 has no bookmarks, so it stays at 1.
        text->Item(1)->SetBookmark(L"name", 0, 0);
        Testing::LoadBytes(recordOf(version), paragraph);
        text->Check();
        EXPECT_EQ(paragraph.HasOverflowedHead(), version >= 2);
        EXPECT_EQ(paragraph.GetRecognizedTextPos(2), -1);
        EXPECT_EQ(paragraph.GetRecognizedTextPos(3), 700);
        EXPECT_EQ(paragraph.GetRecognizedTextId(4), version >= 4 ? recognizedTextId : CRecognizedTextId());
        EXPECT_EQ(text->FindParagraphWithBookmark(L"name"), version >= 1 ? 0 : 1);
    }
    EXPECT_EQ(Testing::StoredBytes(paragraph), recordOf(5));
    // An older record is written anew as version 5, so the run of 3 with one picture id must have
    // become one element at 2.
    Testing::LoadBytes(recordOf(4), paragraph);
    EXPECT_EQ(Testing::StoredBytes(paragraph), recordOf(5));
}

// Recognition and inline elements for more or fewer positions than there are.
TEST_F(PageTextParagraph, MatchesWhatIsStoredBesideTheText)
{
    CTextParagraph& paragraph = type(L"abc\n");
    for (const int count : { 0, 3, 6 }) {
        const auto bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.SerializeVersion(5);
            Brv::CArray<int> positions;
            // The paragraph has 4 characters. With 0 or 3 positions the missing ones read as -1,
            // and 6 are two more than it can use.
            positions.Add(8, count);
            archive << 0u << positions << 0 << 0 << 0 << 0 << CBookmarks();
            paragraph.CAbstractTextParagraph::Serialize(archive);
        });
        Testing::LoadBytes(bytes, paragraph);
        text->Check();
        EXPECT_EQ(paragraph.GetRecognizedTextPos(3), count > 3 ? 8 : -1);
    }
}

TEST_F(PageTextParagraph, SurvivesDamage)
{
    CTextParagraph& paragraph = type(L"a\xFFFC" L"c\n");
    paragraph.SetRecognizedTextPosAndTextId(0, 5, recognizedTextId);
    paragraph.InsertInlineElement(1, TIE_PICTURE, &params)->SetPicturePageElementId(pictureId);
    paragraph.SetBookmark(L"name", 0, 2);
    paragraph.SetOverflowedTail(true);
    Testing::CBytes bytes = Testing::StoreWith([&](Brv::CArchive& archive) { text->SerializeParagraphs(archive); });
    Testing::ExpectGolden("PageTextParagraph", bytes);
    // Each damaged record goes into a text of its own, so nothing is left over from the one
    // before. Whatever could be read must still pass the check.
    Testing::ExpectSurvivesDamage(bytes, [&](Brv::CArchive& archive) {
        const CPtr<CText> damaged(new CText(storage, nullptr));
        damaged->SerializeParagraphs(archive);
        damaged->Check();
    });
}
