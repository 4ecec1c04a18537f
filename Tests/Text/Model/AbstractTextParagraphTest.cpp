/*
 * Exercises a paragraph as part of its text: typing, breaks, deleting, joining, copying,
 * formatting, links, undo and storage. Many tests build a text from a string, change it through
 * the paragraph and compare its content with that of a CTextMirror, which follows the text by its
 * notifications; the mirror's log shows their order and their half-open ranges. Positions include
 * the paragraph's end, so "ab\n" has a length of 2 but three positions, while an open paragraph
 * has no end position. Refused calls must leave the log empty.
 */
#include "Text/Model/AbstractTextParagraph.h"

#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/Golden.h"
#include "Support/Texts.h"
#include "Support/UndoStack.h"
#include "Text/Formatting/GlobalStyleStorage.h"

#include <gmock/gmock.h>

namespace {

using Testing::ContentOf;
using Testing::MakeText;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr const wchar_t* unitName = L"Text/AbstractTextParagraph";

// For insertions where the formatting of the new character plays no role.
const CCharParams plain;

CHyperlink linkTo(const wchar_t* target)
{
    CHyperlink link;
    link.SetTarget(target);
    return link;
}

// The targets of the positions, '-' without link, as "aab-".
std::wstring linksOf(const IAbstractTextParagraph& paragraph)
{
    std::wstring links;
    // The end of a closed paragraph has a link of its own, so the result is one longer than the
    // visible characters: "ab\n" without links gives "---".
    for (int i = 0; i < FullLength(&paragraph); i++) {
        const Brv::CPtr<IHyperlink> link = paragraph.GetHyperlink(i);
        // Shows just the first letter of a target, so links in one test need targets that begin
        // differently.
        links += link != nullptr ? link->GetTarget()[0] : L'-';
    }
    return links;
}

// A text whose characters carry the base font of Body, with Heading as a second style to change
// to. The members are initialized in the order of their declaration: the styles and the text need
// Storage, so it has to stay first.
struct CStyledText {
    const Brv::CPtr<CGlobalStyleStorage> Storage{ new CGlobalStyleStorage };
    const Brv::CPtr<IParagraphStyle> Heading{ Storage->CreateParagraphStyle() };
    const Brv::CPtr<IParagraphStyle> Body{ Storage->CreateParagraphStyle() };
    const Brv::CPtr<CAbstractText> Text{ new CAbstractText(Storage) };
    CCharParams Params;

    explicit CStyledText(const std::wstring& content)
    {
        // Makes Heading differ from the size of 200 that the typed characters have. Without that,
        // a test could not tell a kept size from one taken over from the style.
        Heading->BaseFont()->Formatting()->SetFontSize(400, FMM_ALL);
        Params.SetFontStyle(Body->BaseFont());
        Testing::Type(*Text, content, &Params);
    }
};

TEST(AbstractTextParagraph, NewOneIsEmptyAndOpen)
{
    const Brv::CPtr<CAbstractText> text(new CAbstractText);
    // Made directly for the text without being inserted into it, which is enough for reading its
    // empty state.
    CAbstractTextParagraph paragraph(text);
    EXPECT_EQ(paragraph.Length(), 0);
    EXPECT_EQ(paragraph.End(), 0);
    EXPECT_EQ(paragraph.GetParagraphStyle(), nullptr);
    EXPECT_EQ(paragraph.GetOverriddenFields(), 0u);
    paragraph.Check();
    EXPECT_INTERNAL_ERROR_IN(CAbstractTextParagraph(nullptr), unitName);
}

TEST(AbstractTextParagraph, CharactersAreInserted)
{
    const Brv::CPtr<CAbstractText> text = MakeText(L"ac\n");
    Testing::CTextMirror mirror(*text);
    CAbstractTextParagraph* const paragraph = text->Paragraph(0);

    paragraph->Insert(1, L'b', &plain);
    EXPECT_EQ(ContentOf(*text), L"abc\n");
    // Both reports name the paragraph and a range. An insertion replaces the empty range [1, 1),
    // and the second report gives the new range followed by the old one.
    EXPECT_THAT(mirror.TakeLog(), ElementsAre("before replace 0 [1, 1)", "after replace 0 [1, 2) was [1, 1)"));
    // A tab needs a call of its own because it comes with a start position. Positions without one,
    // such as the end at 4, answer -1.
    paragraph->InsertTab(3, 70, &plain);
    EXPECT_EQ(ContentOf(*text), L"abc\t\n");
    EXPECT_EQ(paragraph->GetStartTabPosition(3), 70);
    EXPECT_EQ(paragraph->GetStartTabPosition(4), -1);
    // U+2028 is the line separator: it starts a new line within the same paragraph.
    paragraph->Insert(1, 0x2028, &plain);
    EXPECT_EQ(paragraph->Lines()->Count(), 2);
    text->Check();

    mirror.TakeLog();
    // A tab has to come through InsertTab and a paragraph break through InsertParagraphBreak. A
    // null character has no way in at all.
    for (const wchar_t refused : { L'\0', L'\t', L'\n' }) {
        EXPECT_INTERNAL_ERROR_IN(paragraph->Insert(0, refused, &plain), unitName);
    }
    // The paragraph has five characters by now, so 5 is the last position where something can be
    // inserted.
    EXPECT_INTERNAL_ERROR_IN(paragraph->Insert(6, L'x', &plain), unitName);
    EXPECT_INTERNAL_ERROR_IN(paragraph->Insert(-1, L'x', &plain), unitName);
    EXPECT_INTERNAL_ERROR_IN(paragraph->Insert(0, L'x', nullptr), unitName);
    EXPECT_INTERNAL_ERROR_IN(paragraph->InsertTab(0, 0, nullptr), unitName);
    EXPECT_INTERNAL_ERROR_IN(paragraph->InsertParagraphBreak(0, nullptr), unitName);
    EXPECT_THAT(mirror.TakeLog(), IsEmpty()) << "arguments are checked before anyone is told";
    EXPECT_EQ(ContentOf(*text), mirror.Content());
}

TEST(AbstractTextParagraph, TypedCharacterJoinsTheLinkAroundIt)
{
    struct CCase {
        const wchar_t* Content;
        int LinkedFrom;
        int LinkedCount;
        int Typed;
        const wchar_t* Links;
    };
    // The typed character takes the link only when both neighbours have it. Typed at 1 it lies
    // between "a" and "b" and joins; at 0 or behind the last character it has one neighbour and
    // stays without link.
    const CCase cases[] = {
        { L"ab", 0, 2, 0, L"-aa" },
        { L"ab", 0, 2, 1, L"aaa" },
        { L"ab", 0, 2, 2, L"aa-" },
        { L"ab\n", 0, 2, 2, L"aa--" },
        // The end position of a closed paragraph is a neighbour too.
        { L"ab\n", 0, 3, 2, L"aaaa" },
    };
    for (const CCase& c : cases) {
        SCOPED_TRACE(c.Links);
        const Brv::CPtr<CAbstractText> text = MakeText(c.Content);
        const CHyperlink link = linkTo(L"a");
        text->Item(0)->SetHyperlink(c.LinkedFrom, c.LinkedCount, &link);
        text->Item(0)->SetTextField(c.LinkedFrom, c.LinkedCount, TF_HYPERLINK, L"a");
        text->Item(0)->Insert(c.Typed, L'x', &plain);
        EXPECT_EQ(linksOf(*text->Item(0)), c.Links);
        // The text field was set on the same range as the link and follows the same rule, so the
        // expected letters serve for both.
        EXPECT_EQ(text->Item(0)->GetTextField(c.Typed), c.Links[c.Typed] == L'a' ? TF_HYPERLINK : TF_NONE);
        text->Check();
    }
}

TEST(AbstractTextParagraph, BreaksCloseOrSplitIt)
{
    struct CCase {
        const wchar_t* Content;
        int Position;
        const wchar_t* Result;
        int Count;
    };
    // At the end of an open paragraph a break merely closes it, and the count stays 1. Elsewhere
    // it splits: "ab" at 1 gives a closed "a" and an open "b". A closed paragraph is split even at
    // its end, which leaves an empty one behind it.
    const CCase cases[] = {
        { L"", 0, L"\n", 1 },
        { L"ab", 2, L"ab\n", 1 },
        { L"ab", 1, L"a\nb", 2 },
        { L"ab\n", 1, L"a\nb\n", 2 },
        { L"ab\n", 0, L"\nab\n", 2 },
        { L"ab\n", 2, L"ab\n\n", 2 },
    };
    for (const CCase& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.Result));
        const Brv::CPtr<CAbstractText> text = MakeText(c.Content);
        const Testing::CTextMirror mirror(*text);
        text->Item(0)->SetDropCapLength(1);
        // Returns the new paragraph behind the break, or null when the paragraph was only closed.
        const IAbstractTextParagraph* const next = text->Item(0)->InsertParagraphBreak(c.Position, &plain);
        EXPECT_EQ(ContentOf(*text), c.Result);
        EXPECT_EQ(ContentOf(*text), mirror.Content());
        ASSERT_EQ(text->Count(), c.Count);
        EXPECT_EQ(next, c.Count == 1 ? nullptr : text->Item(1));
        // The drop cap stays with the first paragraph as long as characters remain there. A split
        // at 0 leaves that paragraph empty and takes its drop cap away, and the new paragraph does
        // not get it either.
        EXPECT_EQ(text->Item(0)->GetDropCapLength(), c.Position == 0 && c.Count == 2 ? 0 : 1);
        EXPECT_EQ(text->Item(c.Count - 1)->GetDropCapLength(), c.Count == 2 ? 0 : 1);
        text->Check();
    }
}

TEST(AbstractTextParagraph, SplitTellsOfTheNewParagraphFirst)
{
    const Brv::CPtr<CAbstractText> text = MakeText(L"abc\n");
    Testing::CTextMirror mirror(*text);
    text->Item(0)->InsertParagraphBreak(1, &plain);
    // The rest "bc" arrives as paragraph 1 while paragraph 0 still has it. Then positions 1 to 3
    // of paragraph 0, "bc" and the end, are replaced by the end alone. For a moment a listener
    // sees the rest twice, but it never sees it missing.
    EXPECT_THAT(mirror.TakeLog(),
        ElementsAre("before insert 1", "after insert 1", "before replace 0 [1, 4)", "after replace 0 [1, 2) was [1, 4)"));
}

TEST(AbstractTextParagraph, ShortRestKeepsNoRoomForTheLongText)
{
    const Brv::CPtr<CAbstractText> text = MakeText(std::wstring(2000, L'a'));
    text->Item(0)->InsertParagraphBreak(10, &plain);
    // The header of a string lies directly in front of its characters, so one header's size is
    // subtracted from their address. This relies on the memory layout of CUnicodeStringBody.
    const auto* const body = reinterpret_cast<const Brv::CUnicodeStringBody*>(text->Item(0)->Text().Ptr()) - 1;
    EXPECT_EQ(body->Length, 10);
    // The string keeps 10 of 2000 characters. A small capacity shows that it doesn't hold on to
    // the room of the long one.
    EXPECT_LT(body->Capacity, 100);
}

TEST(AbstractTextParagraph, DeletingItsEndJoinsTheNextOne)
{
    struct CCase {
        const wchar_t* Content;
        int Position;
        int Count;
        const wchar_t* Result;
    };
    // The end counts as one position, so deleting position 3 of "abc\n" joins the next paragraph,
    // and the result is closed or open as that one was. Without a next paragraph it just becomes
    // open. Deleting 0 to 2 keeps an empty closed paragraph, while deleting 0 to 3 makes it
    // disappear into the next one.
    const CCase cases[] = {
        { L"abc\nde\n", 1, 0, L"abc\nde\n" },
        { L"abc\nde\n", 1, 1, L"ac\nde\n" },
        { L"abc\nde\n", 3, 1, L"abcde\n" },
        { L"abc\nde", 3, 1, L"abcde" },
        { L"abc\nde\n", 1, 3, L"ade\n" },
        { L"abc\nde\n", 0, 4, L"de\n" },
        { L"abc\nde\n", 0, 3, L"\nde\n" },
        { L"abc\n", 3, 1, L"abc" },
        { L"abc\n", 0, 4, L"" },
        { L"abc", 1, 2, L"a" },
        { L"abc", 0, 3, L"" },
    };
    for (const CCase& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.Result));
        const Brv::CPtr<CAbstractText> text = MakeText(c.Content);
        const Testing::CTextMirror mirror(*text);
        text->Item(0)->Delete(c.Position, c.Count);
        EXPECT_EQ(ContentOf(*text), c.Result);
        EXPECT_EQ(ContentOf(*text), mirror.Content());
        text->Check();
        // Starting at 1 with the full length reaches one position too far, whatever the deletion
        // before has left.
        EXPECT_INTERNAL_ERROR_IN(text->Item(0)->Delete(1, FullLength(text->Item(0))), unitName);
        EXPECT_INTERNAL_ERROR_IN(text->Item(0)->Delete(-1, 1), unitName);
    }
}

TEST(AbstractTextParagraph, JoinTellsOfTheJoinedEnd)
{
    const Brv::CPtr<CAbstractText> text = MakeText(L"abc\nde\n");
    Testing::CTextMirror mirror(*text);
    text->Item(0)->Delete(2, 2);
    // "c" and the end, [2, 4), give way to "de" and its end, [2, 5). Paragraph 1 is deleted only
    // after its content has arrived in paragraph 0.
    EXPECT_THAT(mirror.TakeLog(),
        ElementsAre("before replace 0 [2, 4)", "after replace 0 [2, 5) was [2, 4)", "before delete 1", "after delete 1"));
}

TEST(AbstractTextParagraph, SymbolsAreReplaced)
{
    const Brv::CPtr<CAbstractText> text = MakeText(L"abc\n");
    Testing::CTextMirror mirror(*text);
    IAbstractTextParagraph* const paragraph = text->Item(0);
    paragraph->ReplaceSymbol(1, 0x2028);
    // The line separator adds a line, and replacing it by the tab takes that line away again. The
    // lines have to follow the symbols in both directions.
    EXPECT_EQ(paragraph->Lines()->Count(), 2);
    paragraph->ReplaceSymbol(1, L'\t');
    EXPECT_EQ(paragraph->Lines()->Count(), 1);
    EXPECT_EQ(ContentOf(*text), L"a\tc\n");
    text->Check();
    mirror.TakeLog();
    // The tab is there already, so nothing is reported; the empty log below covers this call as
    // well as the refused ones.
    paragraph->ReplaceSymbol(1, L'\t');
    EXPECT_INTERNAL_ERROR_IN(paragraph->ReplaceSymbol(1, L'\n'), unitName);
    EXPECT_INTERNAL_ERROR_IN(paragraph->ReplaceSymbol(1, L'\0'), unitName);
    // Position 3 is the end of the paragraph, which this call can't replace.
    EXPECT_INTERNAL_ERROR_IN(paragraph->ReplaceSymbol(3, L'x'), unitName);
    EXPECT_THAT(mirror.TakeLog(), IsEmpty());
}

TEST(AbstractTextParagraph, TakesTextFromOthers)
{
    struct CCase {
        const wchar_t* Target;
        const wchar_t* Source;
        int Position;
        // Null where it is refused.
        const wchar_t* Result;
    };
    // The end of the source can come along only where the target is open and the insertion is at
    // its very end: "ab" takes "xy\n" at 2 and becomes closed. In the middle, or in a closed
    // target, it would leave an end in the wrong place.
    const CCase cases[] = {
        { L"ab\n", L"xy", 1, L"axyb\n" },
        { L"ab", L"xy\n", 2, L"abxy\n" },
        { L"ab", L"", 1, L"ab" },
        { L"ab", L"x\x2028y", 1, L"ax\x2028yb" },
        { L"ab", L"xy\n", 1, nullptr },
        { L"ab\n", L"xy\n", 2, nullptr },
    };
    for (const CCase& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.Source));
        const Brv::CPtr<CAbstractText> source = MakeText(c.Source);
        const CHyperlink link = linkTo(L"a");
        // An empty open source has no position that could take a link or a tab start.
        if (c.Source[0] != 0) {
            source->Item(0)->SetHyperlink(0, 1, &link);
            source->Item(0)->SetStartTabPosition(1, 70);
        }
        const CAbstractTextParagraph* const from = source->Paragraph(0);
        // Through the interface, and directly.
        for (const bool isReal : { false, true }) {
            const Brv::CPtr<CAbstractText> text = MakeText(c.Target);
            Testing::CTextMirror mirror(*text);
            CAbstractTextParagraph* const paragraph = text->Paragraph(0);
            const auto insert = [&] {
                if (isReal) {
                    // End() counts the paragraph's end too, so this passes the whole source, as
                    // the other call does without being given a range.
                    paragraph->InsertTextFromRealParagraph(c.Position, from, 0, from->End());
                } else {
                    paragraph->InsertTextFromAbstractParagraph(c.Position, from);
                }
            };
            if (c.Result == nullptr) {
                EXPECT_INTERNAL_ERROR_IN(insert(), unitName);
                EXPECT_THAT(mirror.TakeLog(), IsEmpty());
                continue;
            }
            insert();
            EXPECT_EQ(ContentOf(*text), c.Result);
            EXPECT_EQ(ContentOf(*text), mirror.Content());
            // The inserted part must show the links of the source, and neither lose them nor take
            // on others from its new neighbours.
            EXPECT_EQ(linksOf(*paragraph).substr(c.Position, from->End()), linksOf(*from));
            for (int i = 0; i < from->End(); i++) {
                EXPECT_EQ(paragraph->GetStartTabPosition(c.Position + i), from->GetStartTabPosition(i)) << i;
            }
            text->Check();
        }
    }
}

TEST(AbstractTextParagraph, TextBehindItsEndFollowsALineBreak)
{
    const Brv::CPtr<CAbstractText> text = MakeText(L"ab\n");
    const Brv::CPtr<CAbstractText> source = MakeText(L"xy\n");
    const Testing::CTextMirror mirror(*text);
    // Position 3 lies behind the end of "ab\n", unlike position 2, which lies before it. The old
    // end turns into a line separator, and the source follows it with an end of its own, so one
    // closed paragraph remains.
    text->Paragraph(0)->InsertTextFromRealParagraph(3, source->Paragraph(0), 0, 3);
    EXPECT_EQ(ContentOf(*text), L"ab\x2028xy\n");
    EXPECT_EQ(ContentOf(*text), mirror.Content());
    text->Check();
}

TEST(AbstractTextParagraph, EndTurnsIntoALineBreakAndBack)
{
    const Brv::CPtr<CAbstractText> text = MakeText(L"ab\n");
    CAbstractTextParagraph* const paragraph = text->Paragraph(0);
    const CHyperlink link = linkTo(L"a");
    // Links the end position alone, to show that the link stays with it when the end changes its
    // form.
    paragraph->SetHyperlink(2, 1, &link);
    const std::string state = Testing::StateOf(*paragraph);
    paragraph->ReplaceParagraphBreakToLineBreak();
    EXPECT_EQ(ContentOf(*text), L"ab\x2028");
    EXPECT_EQ(linksOf(*paragraph), L"--a");
    text->Check();
    // The paragraph is open now and has no end left to turn.
    EXPECT_INTERNAL_ERROR_IN(paragraph->ReplaceParagraphBreakToLineBreak(), unitName);
    paragraph->ReplaceLineBreakToParagraphBreak();
    // Compares the whole state and not just the content, so the way there and back may not lose
    // anything.
    EXPECT_EQ(Testing::StateOf(*paragraph), state);
    text->Check();
    EXPECT_INTERNAL_ERROR_IN(paragraph->ReplaceLineBreakToParagraphBreak(), unitName);
}

TEST(AbstractTextParagraph, RangeIsCopiedIntoATextOfItsOwn)
{
    const CStyledText styled(L"abcd\n");
    const CAbstractTextParagraph* const paragraph = styled.Text->Paragraph(0);
    // The arguments are a position and a count. Without the end the copy is an open paragraph; the
    // range from 3 below covers "d" and the end, so that copy is closed.
    EXPECT_EQ(ContentOf(*paragraph->GetRealRange(1, 2)), L"bc");
    const Brv::CPtr<CAbstractText> tail = paragraph->GetRealRange(3, 2);
    EXPECT_EQ(ContentOf(*tail), L"d\n");
    // The copy uses the same storage object, not a copy of it, so the styles of its characters can
    // still be found.
    EXPECT_EQ(tail->GetStyleStorage(), styled.Storage.Ptr());
    tail->Check();
}

TEST(AbstractTextParagraph, GroupsEndWhereTheSelectedDataChanges)
{
    struct CCase {
        const wchar_t* Content;
        int Position;
        unsigned Fields;
        int End;
    };
    // NextGroup returns the first position behind the given one where a selected property changes,
    // or the full length if none does. In "a\tb" from 0, that is 1 when tabs count and 3 when
    // nothing is selected. Neighbouring tabs form one group, but a tab and a space selected
    // together are two. Special characters of different kinds also part from each other.
    const CCase cases[] = {
        { L"a\tb", 0, 0, 3 },
        { L"a\tb", 0, CPF_TabChar, 1 },
        { L"a\tb", 1, CPF_TabChar, 2 },
        { L"a\tb", 0, CPF_SpaceChar, 3 },
        { L"\t\t", 0, CPF_TabChar, 2 },
        { L"\t ", 0, CPF_TabChar | CPF_SpaceChar, 1 },
        { L"ab\n", 0, CPF_ParagraphEndChar, 2 },
        { L"ab\n", 2, CPF_ParagraphEndChar, 3 },
        { L"ab\n", 0, CPF_LineBreakChar, 3 },
        { L"a\x2028\xFFFC\xAC b", 1, CPF_SpecialChars, 2 },
        { L"a\x2028\xFFFC\xAC b", 2, CPF_SpecialChars, 3 },
        { L"a\x2028\xFFFC\xAC b", 3, CPF_SpecialChars, 4 },
    };
    for (const CCase& c : cases) {
        const Brv::CPtr<CAbstractText> text(new CAbstractText);
        text->InsertEmptyParagraph(0);
        // Types the content one character at a time because tabs and breaks have calls of their
        // own. A break at the end of the open paragraph closes it, so the text keeps just this one
        // paragraph.
        for (const wchar_t character : std::wstring(c.Content)) {
            IAbstractTextParagraph* const paragraph = text->Item(0);
            if (character == L'\t') {
                paragraph->InsertTab(paragraph->Length(), 0, &plain);
            } else if (character == L'\n') {
                paragraph->InsertParagraphBreak(paragraph->Length(), &plain);
            } else {
                paragraph->Insert(paragraph->Length(), character, &plain);
            }
        }
        EXPECT_EQ(text->Item(0)->NextGroup(c.Position, c.Fields, 0), c.End)
            << testing::PrintToString(c.Content) << " from " << c.Position << " by " << c.Fields;
    }

    const Brv::CPtr<CAbstractText> text = MakeText(L"abcdef\n");
    IAbstractTextParagraph* const paragraph = text->Item(0);
    const CHyperlink link = linkTo(L"a");
    // Drop cap, link and text field end at 1, 2 and 3, so each result tells which of them set the
    // limit. Starting at 1 the drop cap is already over, and the field's end at 3 comes next.
    paragraph->SetDropCapLength(1);
    paragraph->SetHyperlink(0, 2, &link);
    paragraph->SetTextField(0, 3, TF_HYPERLINK, L"a");
    EXPECT_EQ(paragraph->NextGroup(0, CPF_DropCap | CPF_Hyperlink | CPF_TextField, 0), 1);
    EXPECT_EQ(paragraph->NextGroup(0, CPF_Hyperlink | CPF_TextField, 0), 2);
    EXPECT_EQ(paragraph->NextGroup(1, CPF_DropCap | CPF_TextField, 0), 3);
    // Position 7 is the full length of "abcdef\n", and no group can start there.
    EXPECT_INTERNAL_ERROR_IN(paragraph->NextGroup(7, 0, 0), unitName);
}

TEST(AbstractTextParagraph, CharactersHaveTheFormattingOfTheDropCap)
{
    const CStyledText styled(L"ab\n");
    IAbstractTextParagraph* const paragraph = styled.Text->Item(0);
    paragraph->SetDropCapLength(1);
    paragraph->ParagraphParams()->DropCap()->Formatting()->SetItalic(true);
    CCharParams params;
    paragraph->GetCharParams(0, &params);
    EXPECT_TRUE(params.FontFormatting()->IsItalic());
    paragraph->GetCharParams(1, &params);
    EXPECT_FALSE(params.FontFormatting()->IsItalic());
    // What is typed at 0 does not take over the formatting of the drop cap, although the character
    // that stands there shows it.
    paragraph->GetCharParamsForInsert(0, &params);
    EXPECT_FALSE(params.FontFormatting()->IsItalic());
}

TEST(AbstractTextParagraph, TypingTakesTheParametersBeforeIt)
{
    CStyledText styled(L"ab\n");
    IAbstractTextParagraph* const paragraph = styled.Text->Item(0);
    CCharParams params;
    params.SetLanguage(7);
    paragraph->SetCharParams(0, 1, &params, CPF_Language, 0, false);
    // A typed character takes the language of the one before it, so position 2 gets the 255 of
    // "b", which was never set. Position 0 has nothing before it and uses the 7 of the first
    // character.
    for (const auto& [position, language] : { std::pair(0, 7), std::pair(1, 7), std::pair(2, 255) }) {
        paragraph->GetCharParamsForInsert(position, &params);
        EXPECT_EQ(params.GetLanguage(), language) << position;
    }
    EXPECT_INTERNAL_ERROR_IN(paragraph->GetCharParamsForInsert(3, &params), unitName);

    // An empty paragraph has no character to take parameters from, so they come from its style:
    // none at first, then the base font of Heading.
    IAbstractTextParagraph* const empty = styled.Text->InsertEmptyParagraph(1);
    empty->GetCharParamsForInsert(0, &params);
    EXPECT_EQ(params.GetFontStyle(), nullptr);
    empty->SetParagraphStyle(styled.Heading);
    empty->GetCharParamsForInsert(0, &params);
    EXPECT_EQ(params.GetFontStyle(), styled.Heading->BaseFont());
}

TEST(AbstractTextParagraph, CharParamsAreCheckedBeforeAnyoneIsTold)
{
    const Brv::CPtr<CAbstractText> text = MakeText(L"ab\n");
    // Attached after the text was made, so any undo step would come from the refused calls.
    const Testing::CAttachedUndoStack stack(text);
    Testing::CTextMirror mirror(*text);
    // Position 1 and a count of 3 reach one past the three positions of "ab\n".
    EXPECT_INTERNAL_ERROR_IN(text->Item(0)->SetCharParams(1, 3, &plain, CPF_Language, 0, false), unitName);
    EXPECT_INTERNAL_ERROR_IN(text->Item(0)->SetCharParams(0, 1, nullptr, CPF_Language, 0, false), unitName);
    EXPECT_THAT(mirror.TakeLog(), IsEmpty());
    EXPECT_FALSE(stack->CanUndo());
}

TEST(AbstractTextParagraph, NewStyleTakesTheFormattingOfItsCharactersAlong)
{
    CStyledText styled(L"ab\n");
    IAbstractTextParagraph* const paragraph = styled.Text->Item(0);
    paragraph->SetParagraphStyle(styled.Body);
    CCharParams bold;
    bold.FontFormatting()->SetBold(true, FMM_ALL);
    // Bold goes to the first character alone, by its formatting flag and with no other parameter
    // selected.
    paragraph->SetCharParams(0, 1, &bold, 0, FF_BOLD, false);

    Testing::CTextMirror mirror(*styled.Text);
    paragraph->SetParagraphStyle(styled.Heading);
    // The characters are changed and reported first, with the end included, and the parameters of
    // the paragraph follow as a separate pair of reports.
    EXPECT_THAT(mirror.TakeLog(),
        ElementsAre("before change 0 [0, 3)", "after change 0 [0, 3)", "before params 0", "after params 0"));
    EXPECT_EQ(paragraph->GetParagraphStyle(), styled.Heading.Ptr());
    for (const int i : { 0, 1 }) {
        CCharParams params;
        paragraph->GetCharParams(i, &params);
        EXPECT_EQ(params.GetFontStyle()->ParagraphStyle(), styled.Heading.Ptr());
        EXPECT_EQ(params.FontFormatting()->IsBold(FMM_EDITABLE), i == 0);
        // Heading has a size of 400, yet the characters stay at 200. The style they now belong to
        // is new, and the difference has to be kept as formatting of their own.
        EXPECT_EQ(params.FontFormatting()->GetFontSize(FMM_EDITABLE), 200) << "what it looked like stays";
    }
    mirror.TakeLog();
    // Setting the style that the paragraph already has is not reported.
    paragraph->SetParagraphStyle(styled.Heading);
    EXPECT_THAT(mirror.TakeLog(), IsEmpty());
    paragraph->SetParagraphStyle(nullptr);
    EXPECT_EQ(paragraph->GetParagraphStyle(), nullptr);
    styled.Text->Check();
}

TEST(AbstractTextParagraph, DirectChangesOfItsParametersAreItsOwn)
{
    const Brv::CPtr<CAbstractText> text = MakeText(L"ab\n");
    const Testing::CAttachedUndoStack stack(text);
    Testing::CTextMirror mirror(*text);
    IAbstractTextParagraph* const paragraph = text->Item(0);
    const std::string state = Testing::StateOf(*text);
    // The order matters: the last two changes need the tab stop that the fourth one adds at index
    // 0.
    const std::vector<std::function<void()>> changes = {
        [&] { paragraph->ParagraphParams()->SetLeftIndent(5); },
        [&] { paragraph->ParagraphParams()->DropCap()->SetIndent(5); },
        [&] { paragraph->ListParams()->SetLevelIndex(2); },
        [&] { paragraph->TabPositions()->Add({ 0, 0, 50 }); },
        [&] { paragraph->TabPositions()->Set({ 0, 0, 70 }, 0); },
        [&] { paragraph->TabPositions()->DeleteAt(0); },
    };
    for (const auto& change : changes) {
        // The events are counted before each change, as the stack keeps those of the earlier ones.
        // Each change must add exactly one, even those made through a nested object such as the
        // drop cap.
        const int events = stack->EventCount();
        change();
        EXPECT_THAT(mirror.TakeLog(), ElementsAre("before params 0", "after params 0"));
        EXPECT_EQ(stack->EventCount(), events + 1);
    }
    // Only the left indent and the drop cap belong to these fields. The changes of list and tab
    // stops leave no flag here.
    EXPECT_EQ(paragraph->GetOverriddenFields(), PPF_LEFT_INDENT | PPF_DROP_CAP);
    stack->UndoAll();
    EXPECT_EQ(Testing::StateOf(*text), state);
    // The paragraph itself takes the reports of its tab stops, and refuses one that names no list.
    EXPECT_INTERNAL_ERROR_IN(text->Paragraph(0)->NotifyBeforeAdd(nullptr, 0), unitName);
}

TEST(AbstractTextParagraph, DropCapLengthChangesTheCharactersOfBothLengths)
{
    const Brv::CPtr<CAbstractText> text = MakeText(L"abcd\n");
    text->Item(0)->SetDropCapLength(3);
    Testing::CTextMirror mirror(*text);
    text->Item(0)->SetDropCapLength(1);
    // The range covers the longer of both lengths, here the old 3, since characters that leave the
    // drop cap change as well. The reports about the characters lie inside those about the
    // parameters.
    EXPECT_THAT(mirror.TakeLog(),
        ElementsAre("before params 0", "before change 0 [0, 3)", "after change 0 [0, 3)", "after params 0"));
    // The same length again is silent, and a negative one is refused before any report.
    text->Item(0)->SetDropCapLength(1);
    EXPECT_INTERNAL_ERROR_IN(text->Item(0)->SetDropCapLength(-1), unitName);
    EXPECT_THAT(mirror.TakeLog(), IsEmpty());
    // As many as there are.
    text->Item(0)->SetDropCapLength(9);
    // The text has four characters and an end, so the range stops at 5 and not at 9.
    EXPECT_THAT(mirror.TakeLog(),
        ElementsAre("before params 0", "before change 0 [0, 5)", "after change 0 [0, 5)", "after params 0"));
}

TEST(AbstractTextParagraph, DirectionStaysAsItIs)
{
    const Brv::CPtr<CAbstractText> text = MakeText(L"ab\n");
    // Asking for the direction that the paragraph already has passes, while the other one is
    // refused. The test of the visual order sets it through ParagraphParams instead.
    text->Item(0)->ChangeRTL(false);
    EXPECT_INTERNAL_ERROR_IN(text->Item(0)->ChangeRTL(true), unitName);
}

TEST(AbstractTextParagraph, LinksSplitAndMerge)
{
    const Brv::CPtr<CAbstractText> text = MakeText(L"abcd\n");
    IAbstractTextParagraph* const paragraph = text->Item(0);
    const CHyperlink a = linkTo(L"a");
    const CHyperlink b = linkTo(L"b");
    paragraph->SetHyperlink(0, 4, &a);
    // Cuts the link in two: "a" remains on positions 0 and 3 around the new one.
    paragraph->SetHyperlink(1, 2, &b);
    EXPECT_EQ(linksOf(*paragraph), L"abba-");
    int start = 0;
    int length = 0;
    paragraph->GetHyperlinkRange(2, start, length);
    EXPECT_EQ(std::pair(start, length), std::pair(1, 2));
    paragraph->SetHyperlink(1, 2, nullptr);
    EXPECT_EQ(linksOf(*paragraph), L"a--a-");
    // Setting an equal link in the gap merges the three pieces, so the range asked for at 2 starts
    // at 0 and has a length of 4.
    paragraph->SetHyperlink(1, 2, &a);
    paragraph->GetHyperlinkRange(2, start, length);
    EXPECT_EQ(std::pair(start, length), std::pair(0, 4));
    text->Check();
    EXPECT_INTERNAL_ERROR_IN(paragraph->GetHyperlink(5), unitName);
    EXPECT_INTERNAL_ERROR_IN(paragraph->SetHyperlink(3, 3, &a), unitName);

    Testing::CTextMirror mirror(*text);
    // A count of 0 does nothing and tells no one. A string without a field type, as in the next
    // call, is an error.
    paragraph->SetTextField(1, 0, TF_HYPERLINK, L"x");
    EXPECT_INTERNAL_ERROR_IN(paragraph->SetTextField(1, 1, TF_NONE, L"x"), unitName);
    EXPECT_THAT(mirror.TakeLog(), IsEmpty());
    paragraph->SetTextField(1, 2, TF_HYPERLINK, L"x");
    paragraph->GetTextFieldRange(2, start, length);
    EXPECT_EQ(std::pair(start, length), std::pair(1, 2));
    EXPECT_EQ(paragraph->GetTextFieldString(1), L"x");
}

TEST(AbstractTextParagraph, RedactionLeavesDotsAndMarks)
{
    // The literal is split because "b" is a hexadecimal digit and would otherwise become part of
    // the escape before it.
    const Brv::CPtr<CAbstractText> text = MakeText(L"a\x2028" L"b\n");
    const Testing::CAttachedUndoStack stack(text);
    CAbstractTextParagraph* const paragraph = text->Paragraph(0);
    const std::string state = Testing::StateOf(*text);
    // Covers the end as well. The three characters become dots, the line separator among them, so
    // the two lines become one; the end stays an end and merely gets the mark.
    paragraph->MakeRedactionImpl(0, 4);
    EXPECT_EQ(ContentOf(*text), L"...\n");
    EXPECT_EQ(paragraph->Lines()->Count(), 1);
    CCharParams params;
    for (int i = 0; i < 4; i++) {
        paragraph->GetCharParams(i, &params);
        // The comparison is exact: the mark is there and no other attribute is.
        EXPECT_EQ(params.GetAllAttributes(), unsigned{ CPF_Redacted });
    }
    // Position 2 and a count of 3 would reach 5, but there are four positions.
    EXPECT_INTERNAL_ERROR_IN(paragraph->MakeRedactionImpl(2, 3), unitName);
    stack->UndoAll();
    EXPECT_EQ(Testing::StateOf(*text), state);
}

TEST(AbstractTextParagraph, VisualOrderFollowsItsDirection)
{
    const Brv::CPtr<CAbstractText> text = MakeText(L"ab(\n");
    Brv::CUnicodeString visual;
    Brv::CArray<int> order;
    text->Item(0)->GetVisualOrder(visual, order);
    EXPECT_EQ(visual, L"ab(");
    EXPECT_THAT(std::vector(order.begin(), order.end()), ElementsAre(0, 1, 2));
    text->Item(0)->ParagraphParams()->SetRTL(true);
    text->Item(0)->GetVisualOrder(visual, order);
    // The string keeps its logical order, with the bracket mirrored as right-to-left text demands.
    // The array gives the place of each character from the left: the bracket moves to 0, and "a"
    // and "b" follow at 1 and 2. The paragraph's end is not part of either.
    EXPECT_EQ(visual, L"ab)");
    EXPECT_THAT(std::vector(order.begin(), order.end()), ElementsAre(1, 2, 0));
}

TEST(AbstractTextParagraph, OutlivesItsTextWithoutReachingIt)
{
    Brv::CPtr<CAbstractText> text = MakeText(L"ab\ncd\n");
    // Two ways to lose the text: the first paragraph is still in it when the text is released, the
    // second was deleted from it before.
    const Brv::CPtr<CAbstractTextParagraph> listed(text->Paragraph(0));
    const Brv::CPtr<CAbstractTextParagraph> deleted(text->Paragraph(1));
    const Brv::CPtr<IListParams> list(listed->ListParams());
    text->DeleteParagraph(1);
    text = nullptr;
    for (CAbstractTextParagraph* const paragraph : { listed.Ptr(), deleted.Ptr() }) {
        // What the paragraph holds itself can still be read. Inserting and looking up the style
        // need the text, and have to fail with an internal error instead of reaching for it.
        EXPECT_EQ(paragraph->Length(), 2);
        EXPECT_EQ(paragraph->ParagraphParams()->GetLeftIndent(), 0);
        EXPECT_INTERNAL_ERROR_IN(paragraph->Insert(0, L'x', &plain), unitName);
        EXPECT_INTERNAL_ERROR_IN(paragraph->GetParagraphStyle(), unitName);
    }
}

// One paragraph with everything, whose identifiers are the same on every run.
Brv::CPtr<CAbstractText> makeRichText()
{
    const Brv::CPtr<CAbstractText> text(new CAbstractText(nullptr));
    Testing::Type(*text, L"a\x2028" L"bc\n", &plain);
    CAbstractTextParagraph* const paragraph = text->Paragraph(0);
    // Moves the line separator to 2 and "bc" to 3 and 4. The ranges below overlap in part, link on
    // 0 and 1, parameters on 2 and 3, field on 3 and 4, so their runs end at different places.
    paragraph->InsertTab(1, 120, &plain);
    const CHyperlink link = linkTo(L"http://a.b");
    paragraph->SetHyperlink(0, 2, &link);
    paragraph->SetTextField(3, 2, static_cast<TTextField>(2), L"f");
    paragraph->SetDropCapLength(1);
    paragraph->TabPositions()->Add({ 1, 2, 300 });
    paragraph->ParagraphParams()->SetLeftIndent(40);
    CCharParams params;
    params.SetLanguage(3);
    params.SetLanguageName(L"x");
    params.ChangeAttributes(0, 5);
    paragraph->SetCharParams(2, 2, &params, CPF_Attributes | CPF_Language | CPF_LanguageName, 0, false);
    return text;
}

// Serves for storing and for loading; the archive decides the direction.
void store(CAbstractText& text, Brv::CArchive& archive)
{
    text.SerializeParagraphs(archive);
}

TEST(AbstractTextParagraph, IsStoredAsEver)
{
    const Brv::CPtr<CAbstractText> text = makeRichText();
    const Testing::CBytes bytes = Testing::StoreWith([&](Brv::CArchive& archive) { store(*text, archive); });
    // Compares with bytes kept from before, so a change of the stored form shows up here even if
    // storing and loading still agree with each other.
    Testing::ExpectGolden("TextParagraph", bytes);
    const Brv::CPtr<CAbstractText> loaded(new CAbstractText(nullptr));
    Testing::LoadWith(bytes, [&](Brv::CArchive& archive) { store(*loaded, archive); });
    EXPECT_EQ(Testing::StateOf(*loaded), Testing::StateOf(*text));
    loaded->Check();
    // Each damaged record is loaded into a text of its own, so nothing carries over to the next.
    // One that loads in spite of the damage must still give a text that passes Check.
    Testing::ExpectSurvivesDamage(bytes, [](Brv::CArchive& archive) {
        const Brv::CPtr<CAbstractText> damaged(new CAbstractText(nullptr));
        store(*damaged, archive);
        damaged->Check();
    });
}

// Older records, made field by field: a paragraph "ab" with a link on "a".
Testing::CBytes oldRecord(int version, bool isForged = false)
{
    const Brv::CPtr<CAbstractText> text = MakeText(L"ab\n", nullptr);
    return Testing::StoreWith([&](Brv::CArchive& archive) {
        archive.SerializeVersion(version);
        // Records before version 2 have a string where later ones have the identifier of the
        // paragraph style. The fields have to be written in exactly the order in which Serialize
        // reads them.
        if (version < 2) {
            archive << Brv::CUnicodeString();
        } else {
            archive << CParagraphStyleId();
        }
        archive << *text->Paragraph(0)->ParagraphParams() << 0u;
        archive << *text->Paragraph(0)->Lines() << text->Paragraph(0)->CharParams();
        Brv::CRleArray<CHyperlink> links;
        links.Add(linkTo(L"t"), 1);
        // The runs have to cover the three positions of "ab" and its end: 1 + 2. The forged record
        // has 1 + 1 and leaves one position without an entry.
        links.Add(CHyperlink(), isForged ? 1 : 2);
        Brv::CRleArray<int> startTabs;
        startTabs.Add(-1, 3);
        archive << links << startTabs << *text->Paragraph(0)->TabPositions() << 0 << Brv::CUnicodeString(L"ab");
        if (version < 2) {
            archive << 12345;
        }
        // Versions 1 and 2 list the field types as runs: one position without field, then two with
        // TF_HYPERLINK, and no strings. Version 0 has no fields, and version 3 stores them
        // together with their strings.
        if (version == 1 || version == 2) {
            archive << 0 << 2 << 1 << TF_NONE << 2 << TF_HYPERLINK;
        } else if (version == 3) {
            archive << text->Paragraph(0)->TextFields();
        }
    });
}

TEST(AbstractTextParagraph, OldRecordsAreRead)
{
    for (const int version : { 0, 1, 2, 3 }) {
        SCOPED_TRACE(version);
        const Brv::CPtr<CAbstractText> text(new CAbstractText);
        CAbstractTextParagraph* const paragraph = static_cast<CAbstractTextParagraph*>(text->InsertEmptyParagraph(0));
        // A leftover that loading has to reset: the level is expected to be -1 afterwards.
        paragraph->ListParams()->SetLevelIndex(1);
        const auto load = [&](const Testing::CBytes& record) {
            Testing::LoadWith(record, [&](Brv::CArchive& archive) { paragraph->Serialize(archive); });
        };
        load(oldRecord(version));
        EXPECT_EQ(ContentOf(*text), L"ab\n");
        EXPECT_EQ(linksOf(*paragraph), L"t--");
        EXPECT_EQ(paragraph->ListParams()->GetLevelIndex(), -1);
        const bool hasOldField = version == 1 || version == 2;
        EXPECT_EQ(paragraph->GetTextField(0), TF_NONE);
        EXPECT_EQ(paragraph->GetTextField(1), hasOldField ? TF_HYPERLINK : TF_NONE);
        // That of the link at position 0, whatever the run's own is.
        EXPECT_EQ(paragraph->GetTextFieldString(1), hasOldField ? L"t" : L"");
        text->Check();
        // The link runs are too short in this record, which has to be noticed in each version.
        const Testing::CBytes forged = oldRecord(version, true);
        EXPECT_CHECK(load(forged), Brv::ERR_BAD_ARCHIVE);
    }
}

TEST(AbstractTextParagraph, RefusesCharactersThatNoTextHas)
{
    // 0x7F is a value that can be found again in the stored bytes, so the test can damage the
    // character without knowing where the record keeps it.
    const Brv::CPtr<CAbstractText> text = MakeText(L"a\x7F\n");
    Testing::CBytes bytes = Testing::StoredBytes(*text->Paragraph(0));
    const auto character = std::ranges::find(bytes, 0x7F);
    ASSERT_NE(character, bytes.end());
    // The null character and the line feed, both of which Insert refuses as well. From an archive
    // they are reported as a bad archive and not as an internal error.
    for (const unsigned char damage : { 0, 10 }) {
        *character = damage;
        EXPECT_CHECK(Testing::LoadBytes(bytes, *MakeText(L"")->InsertEmptyParagraph(0)), Brv::ERR_BAD_ARCHIVE);
    }
}

TEST(AbstractTextParagraph, RefusesATextWithoutField)
{
    // The same pair that SetTextField refuses, a string without a field type, must not get in by
    // way of an archive either.
    const auto bytes = Testing::StoreWith([](Brv::CArchive& archive) { archive << TF_NONE << Brv::CUnicodeString(L"a"); });
    CTextFieldAndString field;
    EXPECT_CHECK(Testing::LoadWith(bytes, [&](Brv::CArchive& archive) { field.Serialize(archive); }), Brv::ERR_BAD_ARCHIVE);
}

} // namespace
