/*
 * Checks a paragraph of the earlier text model through its edits: tab records, pictures, lines,
 * the initial, font styles, undo and the marks of user formatting. Most tests build a small text
 * from a string, edit its paragraph and compare line lengths, base lines or single values.
 * Positions count from 0, and the position behind the last character has formatting too. Texts are
 * compared as state strings where undo and redo must restore everything.
 */
#include "OldText/Paragraph.h"

#include "DocumentData/FontFormattingStyles.h"
#include "OldText/OldTextState.h"
#include "OldText/ParagraphUndoEvents.h"
#include "Support/Expect.h"
#include "Support/UndoStack.h"

#include <gtest/gtest.h>

#include <vector>

using namespace OldText;
using Testing::MakeOldText;

namespace {

constexpr const wchar_t* unitName = L"OldText/OldTextParagraph";

std::vector<int> lineCounts(CParagraph& paragraph)
{
    std::vector<int> counts;
    for (int i = 0; i < paragraph.Lines()->Count(); i++) {
        counts.push_back(paragraph.Lines()->Item(i)->GetCharactersCount());
    }
    return counts;
}

// Gives the lines base lines of 100, 101 and so on as names, by which baseLines can tell after an
// edit which line objects are left.
void nameLines(CParagraph& paragraph)
{
    for (int i = 0; i < paragraph.Lines()->Count(); i++) {
        paragraph.Lines()->Item(i)->SetBaseLine(100 + i);
    }
}

std::vector<int> baseLines(CParagraph& paragraph)
{
    std::vector<int> result;
    for (int i = 0; i < paragraph.Lines()->Count(); i++) {
        result.push_back(paragraph.Lines()->Item(i)->GetBaseLine());
    }
    return result;
}

} // namespace

TEST(OldTextParagraph, KeepsRecordsOfTabs)
{
    const auto text = MakeOldText(L"a\t/");
    CParagraph& paragraph = *text->Paragraphs()->Item(0);
    const CCharParams params;
    EXPECT_EQ(paragraph.TabCharInfo(1).Character, L' ');
    EXPECT_EQ(paragraph.TabCharInfo(1).Value4, 1);
    paragraph.InsertTab(0, { 5, 7, L' ', 1 }, &params);
    paragraph.InsertTab(1, { 9, 9, L' ', 1 }, &params);
    // The second tab stands directly behind the first. Its record differs from that one only in
    // the first two values, which do not count in the comparison, so it reads 5 and not 9.
    EXPECT_EQ(paragraph.TabCharInfo(1).Value1, 5) << "equal records share the first two values";
    // The paragraph has four characters by now, so 4 is the end position, which has no tab record.
    EXPECT_INTERNAL_ERROR_IN(paragraph.TabCharInfo(4), unitName);
    // The mark of a picture cannot be typed as a character, since a picture object has to come
    // with it. A zero character is refused as well.
    EXPECT_INTERNAL_ERROR_IN(paragraph.Insert(0, SC_Picture, &params, nullptr), unitName);
    EXPECT_INTERNAL_ERROR_IN(paragraph.Insert(0, 0, &params, nullptr), unitName);
    paragraph.Check();
}

TEST(OldTextParagraph, HoldsPictures)
{
    const auto text = MakeOldText(L"ab/");
    CParagraph& paragraph = *text->Paragraphs()->Item(0);
    const auto picture = Brv::CreateObject<IDARasterPicture>(L"DARasterPicture");
    picture->PictureRegion()->SetRect({ 1, 2, 30, 40 });
    paragraph.InsertPicture(1, picture);
    paragraph.InsertPicture(1, picture);
    // The text is now a, picture, picture, b. Both places hold the same object, and GetPictures
    // names it once.
    EXPECT_EQ(paragraph.GetPicture(2), picture.Ptr());
    EXPECT_INTERNAL_ERROR_IN(paragraph.GetPicture(0), unitName);
    Brv::CArray<IDARasterPicture*> pictures;
    paragraph.GetPictures(pictures);
    EXPECT_EQ(pictures.Size(), 1);
    CCharParams params;
    paragraph.GetCharParams(1, &params, nullptr);
    // The rectangle of the character is taken from the region of the picture.
    EXPECT_EQ(params.GetRect(), Brv::CRect(1, 2, 30, 40));

    paragraph.ChangeLetterCode(0, L'c');
    EXPECT_EQ(paragraph.Text()[0], L'c');
    // Only a letter may be changed, and only into another letter: neither the place of a picture
    // nor the code of one is accepted, nor is zero.
    EXPECT_INTERNAL_ERROR_IN(paragraph.ChangeLetterCode(1, L'c'), unitName);
    EXPECT_INTERNAL_ERROR_IN(paragraph.ChangeLetterCode(0, SC_Picture), unitName);
    EXPECT_INTERNAL_ERROR_IN(paragraph.ChangeLetterCode(0, 0), unitName);
    paragraph.Check();
}

TEST(OldTextParagraph, KeepsItsLines)
{
    const auto text = MakeOldText(L"ab\x2028" L"cd\x2028" L"ef\x2028gh/");
    CParagraph& paragraph = *text->Paragraphs()->Item(0);
    // A line break belongs to the line it ends, so three lines count 3 and the last one 2.
    EXPECT_EQ(lineCounts(paragraph), (std::vector<int>{ 3, 3, 3, 2 }));
    nameLines(paragraph);
    // Without its break the first line stays itself; another takes the place of the next.
    paragraph.Delete(2, 1);
    // With the break at 2 gone the first line holds a, b, c, d and the next break, 5 in all. The
    // line named 101 has been dropped.
    EXPECT_EQ(lineCounts(paragraph), (std::vector<int>{ 5, 3, 2 }));
    EXPECT_EQ(baseLines(paragraph), (std::vector<int>{ 100, 102, 103 }));
    // The text is abcd, break, ef, break, gh, so 7 is the second break. Here the earlier of the
    // two joined lines goes, 102, and 103 stays.
    paragraph.Delete(7, 1);
    EXPECT_EQ(baseLines(paragraph), (std::vector<int>{ 100, 103 }));
    const CCharParams params;
    paragraph.Insert(5, L'x', &params, nullptr);
    EXPECT_EQ(lineCounts(paragraph), (std::vector<int>{ 5, 5 })) << "the first position of a line is its own";
    EXPECT_EQ(paragraph.Lines()->Item(1)->GetFirstCharIndex(), 5);
    // Nothing lies before the start or behind the end, so neither call may cost a line.
    paragraph.Remove(0, true);
    paragraph.Remove(paragraph.Length(), false);
    EXPECT_EQ(baseLines(paragraph), (std::vector<int>{ 100, 103 }));

    // A copy of a whole line brings its break along.
    const CParagraph copy(text, &paragraph, 0, 5);
    // Behind a break at the end there is always one more line, here with no characters.
    EXPECT_EQ(lineCounts(const_cast<CParagraph&>(copy)), (std::vector<int>{ 5, 0 }));
    const CParagraph emptyCopy(text, &paragraph, 3, 0);
    EXPECT_EQ(emptyCopy.Length(), 0);
    paragraph.Check();

    // This pointer keeps the line alive beyond its paragraph. The block lets go of the removed
    // paragraph, after which the line can no longer tell its place and the reference above must
    // not be used.
    const Brv::CPtr<IParagraphLine> kept(paragraph.Lines()->Item(0));
    {
        Brv::CObjectArray<CParagraph> removed;
        text->Paragraphs()->Delete(0, 1, removed);
    }
    EXPECT_INTERNAL_ERROR_IN(kept->GetFirstCharIndex(), L"OldText/OldTextParagraphLine");
}

TEST(OldTextParagraph, CopiesItsInitialWithTheFirstLine)
{
    const auto text = MakeOldText(L"ab\x2028" L"cd/xy/");
    CParagraph& source = *text->Paragraphs()->Item(0);
    CParagraph& target = *text->Paragraphs()->Item(1);
    source.GetDropCapInfo()->SetCharsCount(2);
    // Two characters are not the whole first line, as its break is missing, so the initial stays
    // behind. With three the break comes along and the target takes over the count of 2.
    target.Insert(0, &source, 0, 2);
    EXPECT_EQ(target.GetDropCapInfo()->GetCharsCount(), 0);
    target.Insert(0, &source, 0, 3);
    EXPECT_EQ(target.GetDropCapInfo()->GetCharsCount(), 2);
    // The target reads ab, break, abxy. The initial outlasts the loss of its two letters and goes
    // only with the break of its line.
    target.Delete(0, 2);
    EXPECT_EQ(target.GetDropCapInfo()->GetCharsCount(), 2);
    target.Delete(0, 1);
    EXPECT_EQ(target.GetDropCapInfo()->GetCharsCount(), 0);
    // A paragraph cannot be the source of its own insertion.
    EXPECT_INTERNAL_ERROR_IN(target.Insert(0, &target, 0, 1), unitName);
}

TEST(OldTextParagraph, ResolvesFontStyles)
{
    const Brv::CPtr<CFontFormattingStylesImpl> styles(new CFontFormattingStylesImpl);
    for (int id = 1; id <= 3; id++) {
        IFontFormattingStyle* const style = styles->AddNewStyle(id);
        style->SetFontSize(id == 3 ? 300 : 240);
        style->SetFont(L"Arial", {});
        style->SetSpacing(id);
        style->ChangeAttributes(0, id == 3 ? 0x20 : 0);
    }
    const auto text = MakeOldText(L"aabbcc/");
    CParagraph& paragraph = *text->Paragraphs()->Item(0);
    // Covers the six letters and the end of the paragraph. A mark left over from inserting the
    // text would keep the values of the styles out.
    paragraph.CleanModifiedByUser(0, 7, ~0ULL);
    CCharParams params;
    for (int i = 0; i < 3; i++) {
        params.SetFontStyleId(i + 1);
        paragraph.SetCharParams(2 * i, 2, &params, CP_FontStyleId, false);
    }
    // Without styles the stored sizes are all equal and the group reaches 6. With them the sizes
    // are 240, 240 and 300 for two letters each, so it ends at 4.
    EXPECT_EQ(paragraph.NextGroup(0, CP_FontSize, nullptr), 6);
    EXPECT_EQ(paragraph.NextGroup(0, CP_FontSize, styles), 4) << "two styles of one size are one group";
    EXPECT_EQ(paragraph.NextGroup(0, CP_FontStyleId, styles), 2);
    paragraph.GetCharParams(4, &params, styles);
    EXPECT_EQ(params.GetFontSize(), 300);
    EXPECT_EQ(params.GetAllAttributes() & 0x1, 1u);

    // What the user has set stays.
    params.SetFontSize(999);
    paragraph.SetCharParams(4, 1, &params, CP_FontSize, true);
    paragraph.CopyFormattingFromStyles(styles);
    // The last entry is the end of the paragraph, which is expected to follow the last letter.
    const int sizes[] = { 240, 240, 240, 240, 999, 300, 300 };
    for (int i = 0; i <= 6; i++) {
        paragraph.GetCharParams(i, &params, nullptr);
        EXPECT_EQ(params.GetFontSize(), sizes[i]) << i;
    }
    // An unknown style id can be set; it fails only when the formatting is resolved with the
    // styles.
    params.SetFontStyleId(99);
    paragraph.SetCharParams(0, 1, &params, CP_FontStyleId, false);
    EXPECT_INTERNAL_ERROR_IN(paragraph.GetCharParams(0, &params, styles), unitName);
}

TEST(OldTextParagraph, MergesItsUndoEvents)
{
    const auto text = MakeOldText(L"0123456789/");
    CParagraph& paragraph = *text->Paragraphs()->Item(0);
    const std::string before = Testing::StateOf(*text);
    const Brv::CPtr<Testing::CUndoStack> stack(new Testing::CUndoStack);
    text->AttachUndoStack(stack);
    stack->MergeEvents(1);
    CHyperlink link;
    link.SetTarget(L"a");
    paragraph.SetHyperlink(8, 2, &link);
    link.SetTarget(L"b");
    // This range, 5 to 7, ends where the first one, 8 to 9, begins, so both settings become one
    // event. The next, 6 to 8, cuts into both and needs its own.
    paragraph.SetHyperlink(5, 3, &link);
    EXPECT_EQ(stack->EventCount(), 1);
    paragraph.SetHyperlink(6, 3, &link);
    EXPECT_EQ(stack->EventCount(), 2) << "the ranges overlap";
    int start = 0;
    int count = 0;
    paragraph.GetHyperlinkRange(7, start, count);
    // The link b now covers 5 to 7 and 6 to 8 together, that is 4 positions from 5.
    EXPECT_EQ(start, 5);
    EXPECT_EQ(count, 4);
    // The end position takes formatting, as below, but no link.
    EXPECT_INTERNAL_ERROR_IN(paragraph.SetHyperlink(10, 0, &link), unitName);

    CCharParams params;
    params.SetFontSize(500);
    paragraph.SetCharParams(10, 1, &params, CP_FontSize, true);
    EXPECT_INTERNAL_ERROR_IN(paragraph.SetCharParams(10, 2, &params, CP_FontSize, true), unitName);
    const std::string after = Testing::StateOf(*text);
    stack->UndoAll();
    EXPECT_EQ(Testing::StateOf(*text), before);
    while (stack->CanRedo()) {
        stack->Redo();
    }
    EXPECT_EQ(Testing::StateOf(*text), after);
    // The text outlives the stack, and the events made by hand below are not meant for it.
    text->AttachUndoStack(nullptr);

    // Typed characters merge, by the text's own event.
    const Brv::CPtr<IUndoEvent> first(new CInsertParagraphUndoEvent(&paragraph, 0, 1));
    Brv::CPtr<IUndoEvent> merged;
    EXPECT_TRUE(first->MergeWithNext(Brv::CPtr<IUndoEvent>(new CInsertParagraphUndoEvent(&paragraph, 1, 1)), 0, merged));
    // The first merge has changed the event: it stands for two characters now, and another
    // insertion at 1 no longer follows it. Undoing the merged event therefore takes out 0 and 1.
    EXPECT_FALSE(first->MergeWithNext(Brv::CPtr<IUndoEvent>(new CInsertParagraphUndoEvent(&paragraph, 1, 1)), 0, merged));
    merged->Undo();
    EXPECT_EQ(Testing::ContentOf(*text), L"23456789/");
}

// What the user has formatted stays as it is when runs of equal values come to stand side by side.
TEST(OldTextParagraph, KeepsTheMarksOfItsCharacters)
{
    const auto text = MakeOldText(L"abc/");
    CParagraph& paragraph = *text->Paragraphs()->Item(0);
    CCharParams params;
    const auto setSize = [&](int pos, int size, bool byUser) {
        params.SetFontSize(size);
        paragraph.SetCharParams(pos, 1, &params, CP_FontSize, byUser);
    };
    paragraph.CleanModifiedByUser(0, 4, ~0ULL);
    setSize(0, 300, false);
    setSize(2, 300, true);
    // All three sizes are now 300, but only the last is marked as set by the user. Joining the
    // runs by value alone would lose that difference.
    setSize(1, 300, false);
    const Testing::CAttachedUndoStack stack(text);
    // Takes out b between its equal neighbours and puts it back, so the mark must survive both
    // joining and splitting.
    text->Delete({ 0, 1 }, { 0, 2 });
    stack->Undo();
    const int sizes[] = { 400, 400, 300 };
    for (int i = 0; i < 3; i++) {
        // A setting not made by the user passes over marked values: the first two turn to 400 and
        // the last keeps 300.
        setSize(i, 400, false);
        paragraph.GetCharParams(i, &params, nullptr);
        EXPECT_EQ(params.GetFontSize(), sizes[i]) << i;
    }
}
