/*
 * Checks the search that turns an element's identifier, and optionally a place in its text, into a
 * path through the page structure. The tests put elements into each kind of part, beside others
 * that must not be found, and compare the whole resulting record, so an index set by mistake fails
 * as much as a missing one. Texts inside cells, captions and logical texts need a further step, as
 * the element found isn't the stream's own item.
 */
#include "Support/StructuredPage.h"
#include "Text/Model/CharParams.h"

#include <gtest/gtest.h>

using Brv::CPtr;

namespace {

// Asks for the element alone, with no place in its text.
constexpr CTextPos anywhere{ -1, -1 };

class PageStructurePositionFinder : public testing::Test {
protected:
    const Testing::CStructuredPage page;
    CPageStructure* const structure = page.Structure;

    // Puts a break at the start of the first paragraph, which gives it an end and makes position 0
    // in it one that can be found.
    static void closeParagraph(CText& text)
    {
        CCharParams params;
        text.Item(0)->GetCharParamsForInsert(0, &params);
        text.Item(0)->InsertParagraphBreak(0, &params);
    }
    // The record when the answer is yes.
    std::optional<CPageStructurePosition> find(const IPageElement* element, const CTextPos& position = anywhere) const
    {
        CPageStructurePosition found;
        // A value from an earlier search must not survive: if the finder left the 100 in place,
        // the comparisons below would fail.
        found.CellIndex = 100;
        const bool isFound = structure->FindPosition(element->GetPageElementId(), position, found);
        return isFound ? std::optional(found) : std::nullopt;
    }
};

} // namespace

TEST_F(PageStructurePositionFinder, FindsElementsInEveryPart)
{
    const auto newPictureIn = [this](IPageStream* stream) {
        stream->Add(page.NewPicture());
        stream->Add(page.NewPicture());
        // The second picture is returned, so a right answer has element index 1 and can't be
        // mistaken for a first element.
        return stream->Item(1);
    };
    // An empty section goes first, so that the one under test has index 1. The extra groups,
    // incuts, footnotes and artefacts below serve the same end.
    structure->Add();
    page.NewMainText();
    IPageSection* const section = structure->Item(1);
    IIncutsGroups* const groups = section->IncutsGroups();
    groups->AddGroup();
    groups->AddGroup()->AddIncut();
    groups->Item(1)->AddIncut();
    section->Footnotes()->AddFootnote();
    structure->AddArtefact();

    EXPECT_EQ(find(newPictureIn(structure->AddArtefact()->PageStream())),
        (CPageStructurePosition{ .ArtefactIndex = 1, .ElementIndex = 1 }));
    EXPECT_EQ(find(newPictureIn(section->GetMainText()->PageStream())),
        (CPageStructurePosition{ .SectionIndex = 1, .IsInMainText = true, .ElementIndex = 1 }));
    EXPECT_EQ(find(newPictureIn(groups->Item(1)->Item(1)->PageStream())),
        (CPageStructurePosition{ .SectionIndex = 1, .IncutsGroupIndex = 1, .IncutIndex = 1, .ElementIndex = 1 }));
    IPageElement* const inFootnote = newPictureIn(section->Footnotes()->AddFootnote()->PageStream());
    EXPECT_EQ(find(inFootnote), (CPageStructurePosition{ .SectionIndex = 1, .FootnoteIndex = 1, .ElementIndex = 1 }));
    // A picture has no text positions, so asking for one fails though the element itself is there.
    EXPECT_EQ(find(inFootnote, { 0, 0 }), std::nullopt);
    // This picture is in the storage but in no part of the structure.
    EXPECT_EQ(find(page.NewPicture()), std::nullopt);
    CPageStructurePosition position;
    EXPECT_FALSE(structure->FindPosition({}, anywhere, position));
    EXPECT_EQ(position, CPageStructurePosition());

    // The position isn't looked for there.
    const auto text = page.NewText();
    structure->CreateRunningTitle(false)->AddElement(text);
    EXPECT_EQ(find(text, { 3, 7 }),
        (CPageStructurePosition{ .IsInFooter = true, .RunningTitleElementIndex = 0, .TextPosition = { 3, 7 } }));
}

TEST_F(PageStructurePositionFinder, FindsPositionsInCellsAndCaptions)
{
    CPageStream* const stream = page.NewMainText();
    const auto table = Testing::CreateTable(*page.Storage, 2, 1);
    const auto inCell = page.NewText();
    const auto inCaption = page.NewText();
    // The stream's own item is the table. The text must be found through its second cell, and the
    // other one through the caption.
    table->Cell(1)->SetElement(inCell);
    table->GetOrCreateCaptions()->Create(CP_UNKNOWN, inCaption);
    stream->Add(table);

    const CPageStructurePosition cell{ .SectionIndex = 0, .IsInMainText = true, .ElementIndex = 0, .CellIndex = 1 };
    const CPageStructurePosition caption{ .SectionIndex = 0, .IsInMainText = true, .ElementIndex = 0, .CaptionIndex = 0 };
    for (auto [text, expected] : { std::pair(inCell, cell), std::pair(inCaption, caption) }) {
        EXPECT_EQ(find(text), expected);
        // An open paragraph has no end yet.
        EXPECT_EQ(find(text, { 0, 0 }), std::nullopt);
        closeParagraph(*text);
        expected.TextPosition = { 0, 0 };
        EXPECT_EQ(find(text, { 0, 0 }), expected);
        // The closed paragraph offers position 0 and nothing after it, and there is no paragraph
        // 5.
        EXPECT_EQ(find(text, { 0, 1 }), std::nullopt);
        EXPECT_EQ(find(text, { 5, 0 }), std::nullopt);
    }
}

TEST_F(PageStructurePositionFinder, FindsPositionsInLogicalTexts)
{
    CPageStream* const stream = page.NewMainText();
    const auto first = page.NewText();
    const auto second = page.NewText();
    closeParagraph(*first);
    closeParagraph(*second);
    stream->Add(page.NewPicture());
    stream->Add(first);
    stream->Add(second);
    CPageStructurePosition expected{ .SectionIndex = 0, .IsInMainText = true, .ElementIndex = 1 };
    // Both texts make up the item behind the picture, so without a position the second text has
    // the same path as the first.
    EXPECT_EQ(find(second), expected);
    const int paragraphsBefore = first->Count();
    // Paragraphs are counted through the whole logical text: with n paragraphs in the first text,
    // paragraph 0 of the second is number n.
    expected.TextPosition = { paragraphsBefore, 0 };
    EXPECT_EQ(find(second, { 0, 0 }), expected);
    // The position is checked against the second text before it is converted.
    EXPECT_EQ(find(second, { 0, 2 }), std::nullopt);
}
