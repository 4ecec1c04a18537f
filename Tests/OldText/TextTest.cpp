/*
 * Runs edits on small texts written as strings, where "/" ends a paragraph and \x2028 a line, and
 * compares what is left, what listeners were told and what undoing brings back. ContentOf returns
 * the same notation; StateOf is compared before and after where more than the letters must be
 * equal. One listener logs notifications, the other edits from inside one, and both must be
 * unregistered before they go out of scope. Tests of undoing attach a stack before the edits it is
 * to record.
 */
#include "OldText/Text.h"

#include "OldText/OldTextState.h"
#include "Support/Expect.h"
#include "Support/UndoStack.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <vector>

using namespace OldText;
using Testing::ContentOf;
using Testing::MakeOldText;

namespace {

constexpr const wchar_t* unitName = L"OldText/OldTextImpl";

// What a text tells, as lines: "inserted 0:1 1:0".
class CSink : public ITextNotification {
public:
    std::vector<std::string> Log;

    void BeforeTextRangeDelete(IText*, CTextPos& from, CTextPos& to) override { add("deleting", from, to); }
    void AfterTextRangeDelete(IText*, CTextPos& from, CTextPos& to) override { add("deleted", from, to); }
    void BeforeTextRangeInsert(IText*) override { Log.emplace_back("inserting"); }
    void TextRangeInsert(IText*, CTextPos& from, CTextPos& to) override { add("inserted", from, to); }
    void TextRangeChange(IText*, CTextPos& from, CTextPos& to) override { add("changed", from, to); }
    void TextAttributesChanged(IText*) override { Log.emplace_back("attributes"); }

private:
    void add(const char* event, CTextPos& from, CTextPos& to)
    {
        std::ostringstream line;
        line << event << ' ' << from.Paragraph << ':' << from.Character << ' ' << to.Paragraph << ':' << to.Character;
        Log.push_back(line.str());
    }
};

// Edits the text once when something is inserted.
class CCorrector : public CSink {
public:
    std::function<void(IText&)> Correction;

    void TextRangeInsert(IText* text, CTextPos&, CTextPos&) override
    {
        // Correction is emptied before it runs: if it inserts something, that notifies again, and
        // it would otherwise call itself without end.
        if (const auto correct = std::exchange(Correction, nullptr)) {
            correct(*text);
        }
    }
};

struct CEditCase {
    const wchar_t* Text;
    CTextPos Pos;
    const wchar_t* Source;
    const wchar_t* Result;
    std::vector<std::string> Log;
};

// The first source paragraph joins what stands before the place, the last one what stands after
// it: "x/y/" at 0:1 of "abc/" gives "ax" and "ybc". The empty last paragraph of "x/y//" leaves "y"
// a paragraph of its own. At the end of the text, 1:0, that source adds two whole paragraphs and
// is told as 1:0 to 3:0. A source of one empty paragraph, or of none, changes nothing and is not
// told.
const CEditCase insertCases[] = {
    { L"abc/", { 0, 1 }, L"xy/", L"axybc/", { "inserting", "inserted 0:1 0:3" } },
    { L"abc/", { 0, 1 }, L"x/y/", L"ax/ybc/", { "inserting", "inserted 0:1 1:1" } },
    { L"abc/d/", { 0, 3 }, L"x/y//", L"abcx/y//d/", { "inserting", "inserted 0:3 2:0" } },
    { L"abc/", { 1, 0 }, L"x/y//", L"abc/x/y/", { "inserting", "inserted 1:0 3:0" } },
    { L"abc/", { 0, 1 }, L"/", L"abc/", {} },
    { L"abc/", { 0, 1 }, L"", L"abc/", {} },
};

void setRegion(CText& text, std::initializer_list<Brv::CRect> rects)
{
    Brv::CArray<Brv::CRect> region;
    for (const Brv::CRect& rect : rects) {
        region.Add(rect);
    }
    text.SetSynthesisRegion(region);
}

std::vector<Brv::CRect> regionOf(const IText& text)
{
    Brv::CArray<Brv::CRect> region;
    text.GetSynthesisRegion(region);
    return { region.begin(), region.end() };
}

} // namespace

TEST(OldText, InsertsTexts)
{
    for (const CEditCase& test : insertCases) {
        SCOPED_TRACE(testing::PrintToString(std::wstring(test.Result)));
        const auto text = MakeOldText(test.Text);
        CSink sink;
        text->Advise(&sink, 0);
        text->Insert(test.Pos, MakeOldText(test.Source));
        EXPECT_EQ(ContentOf(*text), test.Result);
        EXPECT_EQ(sink.Log, test.Log);
        text->Check();
        text->Unadvise(&sink);
    }
    const auto text = MakeOldText(L"ab/c/");
    // 2:0 is the end of the text, which doesn't take this source; 0:3 lies one past the end of
    // "ab". The refusals must leave the text as it was, since the next result builds on it.
    EXPECT_INTERNAL_ERROR_IN(text->Insert({ 2, 0 }, MakeOldText(L"x/")), unitName);
    EXPECT_INTERNAL_ERROR_IN(text->Insert({ 0, 3 }, MakeOldText(L"x/")), unitName);
    // Source and target are one text, so the result must come from the source as it was: "a" +
    // "ab", "c" + "b", then the old "c".
    text->Insert({ 0, 1 }, text);
    EXPECT_EQ(ContentOf(*text), L"aab/cb/c/");
    text->Append(text);
    EXPECT_EQ(ContentOf(*text), L"aab/cb/c/aab/cb/c/");
    text->Check();
}

TEST(OldText, DeletesAndCopiesRanges)
{
    // A range that runs over a paragraph's end carries it along, so 1:0 to 4:0 reads "de//f//",
    // with an empty last paragraph for the end after "f". What remains on both sides joins: 0:1 to
    // 1:1 leaves "a" and "e" as "ae".
    const struct {
        CTextPos From;
        CTextPos To;
        const wchar_t* Range;
        const wchar_t* Rest;
    } cases[] = {
        { { 0, 1 }, { 0, 2 }, L"b/", L"ac/de//f/" },
        { { 0, 1 }, { 1, 1 }, L"bc/d/", L"ae//f/" },
        { { 0, 3 }, { 3, 0 }, L"/de///", L"abcf/" },
        { { 1, 0 }, { 4, 0 }, L"de//f//", L"abc/" },
        { { 1, 1 }, { 1, 1 }, L"", L"abc/de//f/" },
    };
    for (const auto& test : cases) {
        const auto text = MakeOldText(L"abc/de//f/");
        const std::string before = Testing::StateOf(*text);
        const auto range = text->GetRange(test.From, test.To);
        EXPECT_EQ(ContentOf(*range), test.Range);
        EXPECT_EQ(Testing::StateOf(*text), before);
        CSink sink;
        text->Advise(&sink, 0);
        text->Delete(test.From, test.To);
        EXPECT_EQ(ContentOf(*text), test.Rest);
        EXPECT_EQ(sink.Log.size(), test.From == test.To ? 0u : 2u);
        text->Check();
        text->Unadvise(&sink);
    }
    const auto text = MakeOldText(L"abc/de/");
    // Refused are an end before the start, a range to the end of the text that starts inside a
    // paragraph, and 1:3, as "de" has only places 0 to 2.
    EXPECT_INTERNAL_ERROR_IN(text->Delete({ 0, 2 }, { 0, 1 }), unitName);
    EXPECT_INTERNAL_ERROR_IN(text->Delete({ 0, 1 }, { 2, 0 }), unitName);
    EXPECT_INTERNAL_ERROR_IN(text->GetRange({ 0, 1 }, { 1, 3 }), unitName);
}

// The longer part of a divided paragraph stays the paragraph that it was.
TEST(OldText, KeepsIdentifiers)
{
    const auto text = MakeOldText(L"0123456789/");
    text->Paragraphs()->Item(0)->SetId(L"id");
    const auto ids = [&] {
        std::wstring result;
        for (int i = 0; i < text->Paragraphs()->Count(); i++) {
            result += std::wstring(text->Paragraphs()->Item(i)->GetId().Ptr()) + L"/";
        }
        return result;
    };
    // The parts have 7 and 3 letters, so the first keeps the identifier. At 5 they are equal, and
    // the second gets it.
    text->InsertParagraphBreak({ 0, 7 });
    EXPECT_EQ(ids(), L"id//");
    text->Delete({ 0, 7 }, { 1, 0 });
    text->InsertParagraphBreak({ 0, 5 });
    EXPECT_EQ(ids(), L"/id/");
    // The second half has the identifier and the first has none, yet the joined paragraph must
    // have it.
    text->Delete({ 0, 5 }, { 1, 0 });
    EXPECT_EQ(ids(), L"id/") << "an identifier does not go with its half";
}

TEST(OldText, SeparatesAndSplitsByLines)
{
    const auto makeLines = [] {
        auto text = MakeOldText(L"ab\x2028" L"cd ef/gh/");
        CParagraph& paragraph = *text->Paragraphs()->Item(0);
        paragraph.SetId(L"id");
        paragraph.SetRect({ 0, 0, 100, 30 });
        paragraph.Lines()->Item(0)->SetRect({ 0, 0, 100, 10 });
        paragraph.Lines()->Item(1)->SetRect({ 0, 20, 100, 30 });
        CCharParams params;
        for (int i = 0; i < 8; i++) {
            // The columns repeat every three characters: a, c and e lie at 0 to 20, b, d and f at
            // 20 to 40.
            params.SetRect({ 20 * (i % 3), 0, 20 * (i % 3) + 20, 10 });
            paragraph.SetCharParams(i, 1, &params, CP_Rect, true);
        }
        setRegion(*text, { { 0, 0, 100, 10 }, { 0, 20, 100, 60 }, { 0, 12, 100, 18 } });
        return text;
    };
    const auto text = makeLines();
    Brv::CPtr<IText> upper;
    Brv::CPtr<IText> lower;
    // 15 lies between the lines, of which one ends at 10 and the next begins at 20. The parts are
    // new texts and the source stays whole for the next separation. The break after "ab" goes, as
    // a paragraph ends there now. The rectangle from 12 to 18 is cut at 15, and the identifier
    // goes with "cd ef", the longer part.
    text->SeparateHorz(15, upper, lower);
    EXPECT_EQ(ContentOf(*upper), L"ab/");
    EXPECT_EQ(ContentOf(*lower), L"cd ef/gh/");
    EXPECT_EQ(upper->Paragraphs()->Item(0)->GetRect(), Brv::CRect(0, 0, 100, 15));
    EXPECT_EQ(upper->Paragraphs()->Item(0)->GetId(), L"");
    EXPECT_EQ(lower->Paragraphs()->Item(0)->GetId(), L"id");
    EXPECT_EQ(regionOf(*upper), (std::vector<Brv::CRect>{ { 0, 0, 100, 10 }, { 0, 12, 100, 15 } }));
    EXPECT_EQ(regionOf(*lower), (std::vector<Brv::CRect>{ { 0, 20, 100, 60 }, { 0, 15, 100, 18 } }));

    Brv::CPtr<IText> left;
    Brv::CPtr<IText> right;
    // Each line is cut once, at its first character to the right of 20: e lies left of it but
    // comes after d, so it goes right as well. "gh" stays left, and the right text gets an empty
    // paragraph in its place.
    text->SeparateVert(20, left, right);
    EXPECT_EQ(ContentOf(*left), L"a\x2028" L"c/gh/") << "both keep the end of the first line";
    EXPECT_EQ(ContentOf(*right), L"b\x2028" L"d ef//");
    Brv::CheckedCast<CText>(left.Ptr())->Check();
    Brv::CheckedCast<CText>(right.Ptr())->Check();

    const Brv::CPtr<CText> target(new CText);
    text->SetBackgroundColor(5);
    // Unlike the separations, this takes paragraphs out of the text: those from 1 on move to the
    // target, which gets the background colour too. Index 0 is refused, as it would leave nothing
    // behind.
    text->SplitBeforeParagraph(15, 1, target);
    EXPECT_EQ(ContentOf(*text), L"ab\x2028" L"cd ef/");
    EXPECT_EQ(ContentOf(*target), L"gh/");
    EXPECT_EQ(target->GetBackgroundColor(), 5u);
    EXPECT_INTERNAL_ERROR_IN(text->SplitBeforeParagraph(15, 0, target), unitName);

    // An empty last paragraph moves too.
    const auto second = MakeOldText(L"a//");
    const Brv::CPtr<CText> rest(new CText);
    second->SplitBeforeParagraph(0, 1, rest);
    EXPECT_EQ(ContentOf(*second), L"a/");
    EXPECT_EQ(ContentOf(*rest), L"/");
}

// Lines that no break and no space ends are wrapped words: no letter may get lost.
TEST(OldText, SeparatesInsideWords)
{
    const auto text = MakeOldText(L"abcd\x2028" L"ef/");
    CParagraph& paragraph = *text->Paragraphs()->Item(0);
    // Overwrites the break, but the two lines stay. The first now ends in a character of the word
    // itself, which the upper part must keep, where a break would be dropped.
    paragraph.ChangeLetterCode(4, L'-');
    paragraph.Lines()->Item(1)->SetRect({ 0, 20, 100, 30 });
    Brv::CPtr<IText> upper;
    Brv::CPtr<IText> lower;
    text->SeparateHorz(15, upper, lower);
    EXPECT_EQ(ContentOf(*upper), L"abcd-/");
    EXPECT_EQ(ContentOf(*lower), L"ef/");
    Brv::CheckedCast<CText>(upper.Ptr())->Check();
    EXPECT_EQ(upper->Paragraphs()->Item(0)->Lines()->Count(), 1);
}

TEST(OldText, DiscardsKindsOfData)
{
    const auto text = MakeOldText(L"ab/");
    CParagraph& paragraph = *text->Paragraphs()->Item(0);
    paragraph.SetParagraphStyleId(5);
    CCharParams params;
    params.SetRect({ 1, 2, 3, 4 });
    params.SetFontStyleId(3);
    CSynthesisCharParams synthesis;
    synthesis.Value1 = 7;
    synthesis.PageStyleId = 8;
    params.SetSynthesisCharParams(synthesis);
    paragraph.SetCharParams(0, 3, &params, ~0ULL, true);
    setRegion(*text, { { 0, 0, 1, 1 } });

    // Each call must clear its own kind and leave the rest for the next: first rectangles, Value1
    // and the region, then PageStyleId. The font style goes only when true is passed.
    text->DiscardRectangles();
    paragraph.GetCharParams(0, &params, nullptr);
    EXPECT_EQ(params.GetRect(), Brv::CRect());
    EXPECT_EQ(params.GetSynthesisCharParams().Value1, 0);
    EXPECT_TRUE(regionOf(*text).empty());
    text->DiscardSynthesisStyles(false);
    paragraph.GetCharParams(0, &params, nullptr);
    EXPECT_EQ(params.GetSynthesisCharParams().PageStyleId, -1);
    EXPECT_EQ(params.GetFontStyleId(), 3);
    text->DiscardSynthesisStyles(true);
    paragraph.GetCharParams(0, &params, nullptr);
    EXPECT_EQ(params.GetFontStyleId(), -1);
    EXPECT_EQ(paragraph.GetParagraphStyleId(), -1);

    params.SetFont(L"Arial", static_cast<TFontFamily>(2));
    params.ChangeAttributes(0, 0x3);
    paragraph.SetCharParams(0, 3, &params, ~0ULL, true);
    text->DiscardAllFormatting();
    paragraph.GetCharParams(0, &params, nullptr);
    EXPECT_EQ(params.GetFontName(), L"Times New Roman") << "the first name of the text";
    EXPECT_EQ(params.GetAllAttributes(), 0x2u);
    EXPECT_EQ(params.WhatModifiedByUser(), 0u);
    text->Check();
}

// Paragraphs, events and sinks may all live longer than the text.
TEST(OldText, LetsItsParagraphsGo)
{
    Brv::CPtr<IParagraph> removed;
    Brv::CPtr<IParagraph> left;
    {
        const auto text = MakeOldText(L"a/b/");
        removed = text->Paragraphs()->Item(0);
        left = text->Paragraphs()->Item(1);
        text->Delete({ 0, 0 }, { 1, 0 });
        text->Delete({ 0, 0 }, { 1, 0 });
    }
    EXPECT_EQ(Brv::CUnicodeString(removed->Text()), L"a");
    // The letters can still be read, but asking for the text that is gone must be refused and not
    // give a dead pointer.
    EXPECT_INTERNAL_ERROR_IN(removed->ParentText(), L"OldText/OldTextParagraph");
    EXPECT_INTERNAL_ERROR_IN(left->ParentText(), L"OldText/OldTextParagraph");
}

TEST(OldText, MergesDeletedCharacters)
{
    const auto text = MakeOldText(L"0123\x2028\x2028" L"6789/");
    for (int i = 0; i < 3; i++) {
        text->Paragraphs()->Item(0)->Lines()->Item(i)->SetBaseLine(i);
    }
    const std::string before = Testing::StateOf(*text);
    const Brv::CPtr<Testing::CUndoStack> stack(new Testing::CUndoStack);
    text->AttachUndoStack(stack);
    // The first deletion takes "3" and a break, the second the other break, both at place 3, so
    // they merge. The third starts at 2, before them, and doesn't.
    text->Delete({ 0, 3 }, { 0, 5 });
    text->Delete({ 0, 3 }, { 0, 4 });
    text->Delete({ 0, 2 }, { 0, 3 });
    const auto eventAt = [&](int step) { return stack->UndoSteps()[step].front(); };
    Brv::CPtr<IUndoEvent> merged;
    EXPECT_FALSE(eventAt(1)->MergeWithNext(eventAt(2), 0, merged));
    EXPECT_TRUE(eventAt(0)->MergeWithNext(eventAt(1), 0, merged));
    // With the stack detached, the events are undone by hand. The newest goes first, because the
    // merged one expects the text as the second deletion left it.
    text->AttachUndoStack(nullptr);
    eventAt(2)->Undo();
    merged->Undo();
    EXPECT_EQ(Testing::StateOf(*text), before);
}

// The first line that goes takes the large initial along; what goes after it finds none.
TEST(OldText, MergedDeletionsGiveTheDropCapBack)
{
    const auto text = MakeOldText(L"\x2028\x2028" L"a/");
    text->Paragraphs()->Item(0)->GetDropCapInfo()->SetCharsCount(1);
    const std::string before = Testing::StateOf(*text);
    const Testing::CAttachedUndoStack stack(text);
    text->Delete({ 0, 0 }, { 0, 1 });
    text->Delete({ 0, 0 }, { 0, 1 });
    Brv::CPtr<IUndoEvent> merged;
    ASSERT_TRUE(stack->UndoSteps()[0].front()->MergeWithNext(stack->UndoSteps()[1].front(), 0, merged));
    merged->Undo();
    EXPECT_EQ(Testing::StateOf(*text), before);
}

TEST(OldText, UndoesAppendedRegions)
{
    const auto text = MakeOldText(L"a/");
    const auto source = MakeOldText(L"b/");
    setRegion(*source, { { 0, 0, 1, 1 } });
    const Brv::CPtr<Testing::CUndoStack> stack(new Testing::CUndoStack);
    text->AttachUndoStack(stack);
    text->Append(source);
    EXPECT_EQ(regionOf(*text).size(), 1u);
    stack->Undo();
    EXPECT_EQ(regionOf(*text).size(), 0u);
    stack->Redo();
    EXPECT_EQ(regionOf(*text).size(), 1u);
    stack->Undo();
    text->SetBackgroundColor(1);
    text->SetBackgroundColor(1);
    text->SetTextOrientation(static_cast<TTextOrientation>(2));
    // Setting the same colour again makes no event, so there is one for the colour and one for the
    // orientation.
    EXPECT_EQ(stack->EventCount(), 2);
    stack->UndoAll();
    EXPECT_EQ(text->GetBackgroundColor(), 0xFFFFFFu);
    EXPECT_EQ(text->GetTextOrientation(), 0);
    text->AttachUndoStack(nullptr);
}

TEST(OldText, UndoingALetterKeepsWhatWasSetSince)
{
    const auto text = MakeOldText(L"abc/");
    const Testing::CAttachedUndoStack stack(text);
    text->Delete({ 0, 1 }, { 0, 2 });
    CParagraph& paragraph = *text->Paragraphs()->Item(0);
    // None of these settings makes a step of its own, so the one Undo below takes back the
    // deletion.
    paragraph.SetId(L"id");
    paragraph.SetParagraphStyleId(5);
    paragraph.SetRect({ 1, 2, 3, 4 });
    paragraph.Lines()->Item(0)->SetRect({ 1, 2, 3, 4 });
    paragraph.GetDropCapInfo()->SetCharsCount(1);
    stack->Undo();
    EXPECT_EQ(ContentOf(*text), L"abc/");
    EXPECT_EQ(paragraph.GetId(), L"id");
    EXPECT_EQ(paragraph.GetParagraphStyleId(), 5);
    EXPECT_EQ(paragraph.GetRect(), Brv::CRect(1, 2, 3, 4));
    EXPECT_EQ(paragraph.Lines()->Item(0)->GetRect(), Brv::CRect(1, 2, 3, 4));
    EXPECT_EQ(paragraph.GetDropCapInfo()->GetCharsCount(), 1);
}

// The lines that come back must fit the characters that are there.
TEST(OldText, StaysSoundWhenItsUndoneEditsMeetOthers)
{
    const CCharParams params;
    const auto text = MakeOldText(L"abcdef/gh/ij/");
    CCorrector corrector;
    text->Advise(&corrector, 0);
    {
        const Testing::CAttachedUndoStack stack(text);
        text->Delete({ 0, 1 }, { 0, 2 });
        // Runs inside Undo, when "b" has just come back, so what remains of the undoing meets a
        // paragraph one letter longer.
        corrector.Correction = [&](IText& undone) { undone.Paragraphs()->Item(0)->Insert(0, L'!', &params, nullptr); };
        stack->Undo();
        EXPECT_EQ(ContentOf(*text), L"!abcdef/gh/ij/");
        text->Check();
        text->Delete({ 0, 1 }, { 2, 1 });
        // Removes the last two paragraphs from within the undoing that has just brought them back;
        // 3:0 is the end of the text.
        corrector.Correction = [](IText& undone) { undone.Delete({ 1, 0 }, { 3, 0 }); };
        stack->Undo();
        EXPECT_EQ(ContentOf(*text), L"!abcdef/");
        text->Check();
    }
    text->Unadvise(&corrector);

    const Brv::CPtr<Testing::CUndoStack> stack(new Testing::CUndoStack);
    text->AttachUndoStack(stack);
    text->Delete({ 0, 0 }, { 0, 2 });
    // The "?" goes in unseen by the stack: "bcdef" becomes "bcde?f", so the event must put "!a"
    // back before a line longer than the one it knew.
    text->AttachUndoStack(nullptr);
    text->Paragraphs()->Item(0)->Insert(4, L'?', &params, nullptr);
    text->AttachUndoStack(stack);
    stack->Undo();
    EXPECT_EQ(ContentOf(*text), L"!abcde?f/");
    text->Check();
    text->AttachUndoStack(nullptr);
    stack->Clear();
}
