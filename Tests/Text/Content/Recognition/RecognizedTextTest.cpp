/*
 * Checks editing of a recognized text: adding, inserting and replacing letters and lines, and the
 * rectangles and base lines that lines derive from their letters. The fixture connects a text to
 * page data and calls its Check after each test, so broken inner rules show even where a test
 * compares little. One test repeats thousands of random edits on a plain string and a list of
 * numbers and compares the results. Another makes memory fail during edits and expects the text to
 * stay consistent.
 */
#include "Text/Content/Recognition/RecognizedText.h"

#include "Support/Expect.h"
#include "Support/FailingMemory.h"
#include "Support/PageData.h"
#include "Text/Content/Recognition/RecognizedCharParams.h"

#include <gtest/gtest.h>

#include <random>

using Brv::CPtr;
using Brv::CRect;
using Brv::CUnicodeString;

namespace {

constexpr const wchar_t* unitName = L"Text/RecognizedText";

class RecognizedText : public testing::Test {
protected:
    const CPtr<Testing::CPageData> pageData{ new Testing::CPageData };
    const CPtr<CRecognizedText> text{ new CRecognizedText(DocumentProcessing::CBlockId()) };
    const CPtr<CRecognizedCharParams> params{ new CRecognizedCharParams };

    RecognizedText() { text->Init(pageData); }
    // Runs before the members are destroyed, so the text is still connected to its page data.
    ~RecognizedText() override { text->Check(); }

    // Returns the one shared object, so its values stay set for later calls that pass params
    // directly. Without a second argument the rectangle becomes empty.
    const CRecognizedCharParams* paramsWith(int baseLine, const CRect& rect = {})
    {
        params->SetBaseLine(baseLine);
        params->SetRect(rect);
        return params;
    }
    // Letters are appended one by one, and "\n" has to go through CloseLine because AddLetter
    // refuses it.
    void add(const wchar_t* letters)
    {
        for (; *letters != 0; letters++) {
            if (*letters == L'\n') {
                text->CloseLine(params);
            } else {
                text->AddLetter(*letters, params);
            }
        }
    }
    void expectLine(int index, int first, int count, int baseLine, const CRect& rect)
    {
        const IRecognizedTextLine* const line = text->Line(index);
        EXPECT_EQ(line->GetFirstCharIndex(), first);
        EXPECT_EQ(line->GetCharactersCount(), count);
        EXPECT_EQ(line->GetBaseLine(), baseLine);
        EXPECT_EQ(line->GetRect(), rect);
    }
};

} // namespace

TEST_F(RecognizedText, GrowsByLettersAndLines)
{
    text->AddLetter(L'a', paramsWith(3, { 10, 0, 20, 12 }));
    text->AddLetter(L'b', paramsWith(4, { 20, 2, 30, 15 }));
    // While the line is open its base line is 0, but its rectangle already joins those of its
    // letters.
    expectLine(0, 0, 2, 0, { 10, 0, 30, 15 });
    text->CloseLine(paramsWith(100, { 0, 0, 500, 500 }));
    expectLine(0, 0, 3, 4, { 10, 0, 30, 15 });
    text->CloseLine(params);
    expectLine(1, 3, 1, 0, {});
    text->AddLetter(L'c', paramsWith(5));
    EXPECT_EQ(text->Text(), L"ab\n\nc");
    EXPECT_EQ(text->LineCount(), 3);

    // Before the "\n", whose own base line counts from now on.
    text->InsertLetter(L'd', paramsWith(7, { 30, 0, 40, 20 }), 2);
    // The sum is 114, and adding 2, half of the four characters, rounds 28.5 up to 29.
    expectLine(0, 0, 4, (3 + 4 + 7 + 100 + 2) / 4, { 10, 0, 40, 20 });
    // Position 4 is the start of the second line. Unlike an empty line from CloseLine, an inserted
    // one takes the base line of its "\n", here 8.
    text->InsertLine(paramsWith(8), 4);
    expectLine(1, 4, 1, 8, {});
    // The open line with "c" has moved from index 2 to 3, and its first character from 5 to 6.
    expectLine(3, 6, 1, 0, {});
    text->ReplaceLetter(L'e', paramsWith(9, { 0, 0, 1, 1 }), 0);
    expectLine(0, 0, 4, 29, { 10, 0, 40, 20 });
    EXPECT_EQ(text->Text(), L"ebd\n\n\nc");
    EXPECT_EQ(text->GetBaseLine(0), 9);
}

TEST_F(RecognizedText, RoundsBaseLinesAwayFromZero)
{
    const struct {
        std::vector<int> Letters;
        int Line;
    } cases[] = { { { 3, 4 }, 4 }, { { -3, -4 }, -4 }, { { 1, 1, 2 }, 1 }, { { 32767, 32767, 32767 }, 32767 } };
    // 3.5 becomes 4 and -3.5 becomes -4, while 4 / 3 falls to 1. The last case sums to 98301, more
    // than 16 bits hold, and must still give 32767.
    for (const auto& line : cases) {
        for (const int baseLine : line.Letters) {
            text->AddLetter(L'a', paramsWith(baseLine));
        }
        text->CloseLine(params);
        // The line just closed is the last one: closing doesn't start another line until something
        // is added.
        EXPECT_EQ(text->Line(text->LineCount() - 1)->GetBaseLine(), line.Line);
    }
}

TEST_F(RecognizedText, RefusesBeforeAnyChange)
{
    // Four characters in two lines, "ab\n" and an open "c". The refused calls below are measured
    // against this state at the end.
    add(L"ab\nc");
    const IRecognizedCharParams* const none = nullptr;
    EXPECT_INTERNAL_ERROR_IN(text->AddLetter(0, params), unitName);
    EXPECT_INTERNAL_ERROR_IN(text->AddLetter(L'\n', params), unitName);
    EXPECT_INTERNAL_ERROR_IN(text->AddLetter(L'a', none), L"BrevoObjects/Inc/Errors");
    EXPECT_INTERNAL_ERROR_IN(text->CloseLine(none), L"BrevoObjects/Inc/Errors");
    EXPECT_INTERNAL_ERROR_IN(text->InsertLetter(L'\n', params, 0), unitName);
    // A letter can only be inserted before an existing character, so the end at 4 is refused.
    // Appending is the work of AddLetter.
    EXPECT_INTERNAL_ERROR_IN(text->InsertLetter(L'a', params, 4), unitName);
    EXPECT_INTERNAL_ERROR_IN(text->InsertLetter(L'a', params, -1), unitName);
    // Index 2 holds the "\n", which can't be replaced, since that would join two lines.
    EXPECT_INTERNAL_ERROR_IN(text->ReplaceLetter(L'a', params, 2), unitName);
    // A line can only be inserted at the start of a line, and position 1 lies inside "ab".
    EXPECT_INTERNAL_ERROR_IN(text->InsertLine(params, 1), unitName);
    // The last line is open: its end is no place for another one.
    EXPECT_INTERNAL_ERROR_IN(text->InsertLine(params, 4), unitName);
    EXPECT_INTERNAL_ERROR_IN(text->Line(2), unitName);
    EXPECT_INTERNAL_ERROR_IN(text->SetRedaction(4, true), L"Text/RecognizedCharParamsStorage");
    EXPECT_INTERNAL_ERROR_IN(text->GetColor(-1), L"Text/RecognizedCharParamsStorage");
    EXPECT_INTERNAL_ERROR_IN(text->SetTextOrientation(nullptr), unitName);
    // A newly created orientation has no kind yet, and the text refuses it just as it refuses
    // null.
    const auto undefined = Brv::CreateObject<DocumentProcessing::ITextOrientation>(L"DocumentProcessing.TextOrientation");
    EXPECT_INTERNAL_ERROR_IN(text->SetTextOrientation(undefined), unitName);
    EXPECT_EQ(text->Text(), L"ab\nc");
    EXPECT_EQ(text->LineCount(), 2);
}

TEST_F(RecognizedText, TellsLigaturesByTheirCommonRectangle)
{
    const CRect shared{ 0, 0, 10, 10 };
    text->AddLetter(L'f', paramsWith(0, shared));
    text->AddLetter(L'i', paramsWith(0, shared));
    text->AddLetter(L'n', paramsWith(0, { 10, 0, 20, 10 }));
    text->AddLetter(L'a', paramsWith(0));
    text->AddLetter(L'b', paramsWith(0));
    // Neighbours with an equal rectangle form a ligature, but the last two letters share only an
    // empty one, which doesn't count.
    const bool expected[] = { true, true, false, false, false };
    for (int i = 0; i < text->Length(); i++) {
        EXPECT_EQ(text->IsLigature(i), expected[i]);
    }
    Brv::CArray<CRect> rects;
    text->GetAllSymbolRects(rects);
    EXPECT_EQ(rects.Size(), 3);
}

TEST_F(RecognizedText, ChangesSingleValues)
{
    params->ChangeAttributes(0, 5);
    add(L"abc");
    text->SetRedaction(1, true);
    EXPECT_TRUE(text->GetRedaction(1));
    // Only the redaction flag is added to the 5 and taken away again. The other attributes stay.
    EXPECT_EQ(text->GetAttributes(1), 5 | RecognizedRedactedAttribute);
    text->SetRedaction(1, false);
    EXPECT_EQ(text->GetAttributes(1), 5u);

    text->SetPageStyleId(1, 7);
    text->SetDocumentStyleId(1, 8);
    text->SetPagePdfStyleId(1, 9);
    const CSynthesisCharParams synthesis = text->GetSynthesisCharParams(1);
    EXPECT_EQ(synthesis.PageStyleId, 7);
    EXPECT_EQ(synthesis.DocumentStyleId, 8);
    EXPECT_EQ(synthesis.PagePdfStyleId, 9);
    // The three letters began with equal values, so changing the middle one must leave both
    // neighbours at the defaults.
    EXPECT_EQ(text->GetSynthesisCharParams(0), CSynthesisCharParams());
    EXPECT_EQ(text->GetSynthesisCharParams(2), CSynthesisCharParams());
}

// Every character carries its number in its colour, its style and its slant, so that all three must
// move with it through thousands of chance edits.
TEST_F(RecognizedText, KeepsItsDataWithItsLetters)
{
    // A fixed seed with this generator gives the same sequence on each run, so a failure can be
    // repeated.
    std::mt19937 random(20261225);
    std::wstring expected;
    std::vector<int> numbers;
    const CPtr<CRecognizedCharParams> read(new CRecognizedCharParams);
    for (int number = 0; number < 3000; number++) {
        // May be equal to the length, which means the end and makes isInside false.
        const int position = static_cast<int>(random() % (expected.size() + 1));
        const bool isInside = position < static_cast<int>(expected.size());
        const bool isLineStart = isInside ? position == 0 || expected[position - 1] == L'\n'
                                          : expected.empty() || expected.back() == L'\n';
        params->Clean();
        params->SetColor(number);
        // Four numbers in a row share a value, for example 8 to 11 give 2, so equal neighbours
        // occur as well as different ones.
        params->SetPreFontSize(number / 4);
        // Some come without rarely needed data.
        const bool hasAux = number % 3 != 0;
        if (hasAux) {
            params->SetItalicParams({ { number, 1 }, {}, 0, false });
        }
        // Keeps the string and the list of numbers parallel. Each insertion into the text must be
        // repeated here at the same place.
        const auto enter = [&](int place, wchar_t character) {
            expected.insert(expected.begin() + place, character);
            numbers.insert(numbers.begin() + place, number);
        };
        // The conditions below keep to what the text accepts. An action that doesn't fit falls
        // through: inside the text 1 to 4 can end as InsertLetter, and the rest become AddLetter.
        const unsigned action = random() % 8;
        if (action == 0) {
            text->CloseLine(params);
            enter(static_cast<int>(expected.size()), L'\n');
        } else if (action == 1 && isLineStart) {
            text->InsertLine(params, position);
            enter(position, L'\n');
        } else if (action == 2 && isInside && expected[position] != L'\n' && hasAux) {
            text->ReplaceLetter(L'r', params, position);
            expected[position] = L'r';
            numbers[position] = number;
        } else if (action < 5 && isInside) {
            text->InsertLetter(L'i', params, position);
            enter(position, L'i');
        } else {
            text->AddLetter(L'a', params);
            enter(static_cast<int>(expected.size()), L'a');
        }
        // The full comparison runs after each hundredth edit, the last one included, since doing
        // it each time would cost far more.
        if (number % 100 != 99) {
            continue;
        }
        text->Check();
        // Stops the test on a difference, because the loop below uses the text's length to index
        // numbers.
        ASSERT_EQ(text->Text(), expected.c_str());
        for (int i = 0; i < text->Length(); i++) {
            text->GetCharParams(i, read);
            ASSERT_EQ(static_cast<int>(read->GetColor()), numbers[i]);
            ASSERT_EQ(read->GetPreFontSize(), numbers[i] / 4);
            // Numbers divisible by 3 came without italic parameters and must read as 0, not as the
            // value of a neighbour.
            ASSERT_EQ(read->GetItalicParams().Ratio.numerator, numbers[i] % 3 != 0 ? numbers[i] : 0);
        }
    }
}

TEST_F(RecognizedText, SurvivesFailingMemory)
{
    Testing::ExpectSurvivesFailingMemory([](const auto& attempt) {
        const CPtr<Testing::CPageData> page(new Testing::CPageData);
        const CPtr<CRecognizedText> tested(new CRecognizedText(DocumentProcessing::CBlockId()));
        const CPtr<CRecognizedCharParams> letter(new CRecognizedCharParams);
        letter->SetLanguageName(L"English");
        tested->Init(page);
        // The check follows each attempt whether the edit went through or not, so a half finished
        // edit is found at once.
        const auto tryEdit = [&](const std::function<void()>& edit) {
            attempt(edit);
            tested->Check();
        };
        for (int i = 0; i < 20; i++) {
            letter->SetPreFontSize(i);
            // The italic parameters appear only halfway, so data that the earlier letters don't
            // have must be added to a text that is already filled.
            if (i == 10) {
                letter->SetItalicParams({ { i, 1 }, {}, 0, true });
            }
            tryEdit([&] { tested->AddLetter(L'a', letter); });
            tryEdit([&] { tested->CloseLine(letter); });
            // Earlier edits may have failed and left the text empty, and then there is no position
            // 0 to insert at.
            if (tested->Length() > 0) {
                tryEdit([&] { tested->InsertLetter(L'b', letter, 0); });
                tryEdit([&] { tested->InsertLine(letter, 0); });
            }
            const CUnicodeString held = tested->Text();
            // What stands at index 1 depends on which edits succeeded, so it must be checked that
            // it exists and is a letter before it is replaced.
            if (held.Length() > 1 && held[1] != L'\n') {
                tryEdit([&] { tested->ReplaceLetter(L'c', letter, 1); });
            }
        }
    });
}
