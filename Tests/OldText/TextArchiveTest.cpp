/*
 * Checks that texts stored by the earlier model can be read in all versions up to the current one.
 * A support writer produces the bytes of a given version, load reads them, and the check functions
 * compare the result with the same known content, where each condition on the version tells since
 * when a value has been stored and what stands in for it before. Further tests cover storing
 * again, undo while loading, a paragraph without lines, and damaged data.
 */
#include "OldText/CharParams.h"
#include "OldText/RecognitionVariants.h"
#include "OldText/Text.h"

#include "ObjectLibrary/ClassRegistry.h"
#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/Golden.h"
#include "Support/OldTexts.h"
#include "Support/UndoStack.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace OldText;

namespace {

// Written directly behind the text: a reader that takes too few or too many bytes finds another
// number here.
constexpr int guard = 0x12345678;
// The first paragraph has a line break at 2, a picture mark at 3 and a tab at 4, which the checks
// below rely on. The second is empty.
const std::vector<std::wstring> content = { L"ab\x2028\xFFFC\t", L"", L"c" };

Testing::CBytes oldText(int version)
{
    return Testing::StoreWith([&](Brv::CArchive& archive) {
        Testing::WriteOldText(archive, version, content);
        archive << guard;
    });
}

Brv::CPtr<CText> load(const Testing::CBytes& bytes)
{
    // Creates the text by its registered name, so this also tests the registration. The cast at
    // the end gives the class behind the interface.
    const Brv::CPtr<IText> text = Brv::CreateObject<IText>(L"Text");
    Testing::LoadWith(bytes, [&](Brv::CArchive& archive) {
        text->Serialize(archive);
        int next = 0;
        archive >> next;
        EXPECT_EQ(next, guard);
        EXPECT_EQ(archive.GetUnreadLength(), 0);
    });
    return Brv::CheckedCast<CText>(text.Ptr());
}

void checkParagraphParams(IParagraphParams& params, int version)
{
    // Version 0 has no attributes to read, but the other values are expected from it too.
    EXPECT_EQ(params.GetAllAttributes(), version >= 1 ? 2u : 0u);
    EXPECT_EQ(params.GetAlignment(), 1);
    EXPECT_EQ(params.GetLeftIndent(), 10);
    EXPECT_EQ(params.GetWidth(), 11);
    EXPECT_EQ(params.GetRightIndent(), 12);
    EXPECT_EQ(params.GetSpaceBefore(), 13);
    EXPECT_EQ(params.GetSpaceAfter(), 14);
    EXPECT_EQ(params.GetFirstLineIndent(), 15);
    EXPECT_EQ(params.GetLineSpacing(), 16);
    Brv::CArray<CParagraphTabInfo> tabs;
    params.GetParagraphTabInfo(tabs);
    ASSERT_EQ(tabs.Size(), 1);
    EXPECT_EQ(tabs[0], (CParagraphTabInfo{ 100, static_cast<TParagraphTabKind>(2), L' ' }));
}

void checkFirstCharacter(const CParagraph& paragraph, int version)
{
    CCharParams params;
    paragraph.GetCharParams(0, &params, nullptr);
    // Versions 17 to 19 do not give back attribute 0x400; both older and newer ones do.
    const bool losesAttribute = version >= 17 && version <= 19;
    EXPECT_EQ(params.GetAllAttributes(), losesAttribute ? 0x5u : 0x405u);
    // Version 20 marks only the font size as set by the user, later versions also 0x1, and earlier
    // ones mark nothing.
    EXPECT_EQ(params.WhatModifiedByUser(), (version >= 21 ? 0x1 : 0) | (version >= 20 ? TCharParamsMask(CP_FontSize) : 0));
    EXPECT_EQ(params.GetLanguageName(), L"Latin");
    // The name of the language is known in each version, its number only since 19.
    EXPECT_EQ(params.GetLanguage(), version >= 19 ? 0x409 : 0);
    EXPECT_EQ(params.GetFontName(), L"Arial");
    EXPECT_EQ(params.GetFontFamily(), 3);
    EXPECT_EQ(params.GetFontSize(), 240);
    EXPECT_EQ(params.GetHorizontalScale(), 900);
    EXPECT_EQ(params.GetBaseSpacing(), 5);
    EXPECT_EQ(params.GetDeltaSpacing(), version >= 20 ? 1 : 0);
    EXPECT_EQ(params.GetColor(), 0x654321u);
    EXPECT_EQ(params.GetCharacterHeight(), 22);
    EXPECT_EQ(params.GetBaseLine(), -7);
    EXPECT_EQ(params.GetRect(), Brv::CRect(0, 1, 9, 20));
    // -1 stands for no style, as it does for the page style below.
    EXPECT_EQ(params.GetFontStyleId(), version >= 17 ? 1 : -1);

    const CSynthesisCharParams& synthesis = params.GetSynthesisCharParams();
    EXPECT_EQ(synthesis.Value1, version >= 20 ? 5 : 0);
    EXPECT_EQ(synthesis.Value2, version >= 20 ? 6 : 0);
    // Versions before 15 give 0xFF here, not 0 as for the other values.
    EXPECT_EQ(synthesis.Value3, version >= 15 ? 3 : 0xFF);
    EXPECT_EQ(synthesis.Value4, version >= 23 ? 9 : 0);
    EXPECT_EQ(synthesis.PageStyleId, version >= 21 ? 2 : -1);
}

void checkVariants(const CParagraph& paragraph, int version)
{
    CCharParams params;
    paragraph.GetCharParams(0, &params, nullptr);
    // Older versions know no variants, and both pointers must then be null rather than lead to
    // empty lists.
    if (version < 15) {
        EXPECT_EQ(params.GetCharacterRecognitionVariants(), nullptr);
        EXPECT_EQ(params.GetWordRecognitionVariants(), nullptr);
        return;
    }
    const ITextCharacterVariants* const characters = params.GetCharacterRecognitionVariants();
    ASSERT_NE(characters, nullptr);
    EXPECT_EQ(characters->Count(), 2);
    // The index picks the second alternative, the letter b, which is looked at below.
    EXPECT_EQ(params.GetRecognitionVariantsIndex(), 1);
    const CCharacterRecognitionVariant& chosen = *characters->Item(1);
    EXPECT_EQ(chosen.Text, L"b");
    EXPECT_EQ(chosen.Number, 1);
    EXPECT_EQ(chosen.FirstByte, 2);
    EXPECT_EQ(chosen.Value, 4);

    const IWordRecognitionVariants* const words = params.GetWordRecognitionVariants();
    ASSERT_NE(words, nullptr);
    ASSERT_EQ(words->Count(), 1);
    const IWordRecognitionVariant& word = *words->Item(0);
    EXPECT_EQ(word.Text(), L"word");
    EXPECT_EQ(word.GetAllAttributes(), version >= 26 ? 1u : 0u);
    EXPECT_EQ(word.GetModelType(), 4);
    EXPECT_EQ(word.GetAdditionalQuality(), -7);
    EXPECT_EQ(word.GetMeanStrokeWidth(), 2.5);
    // Names in a word are the word's own; its last character is no paragraph's end.
    word.GetCharParams(3, &params);
    EXPECT_EQ(params.GetFontName(), L"");
    // The word has four letters, and their rectangles lie 10 apart: the one at 3 begins at 30.
    EXPECT_EQ(params.GetRect(), Brv::CRect(30, 1, 39, 20));
    EXPECT_EQ(params.GetWordRecognitionVariants(), words);
    word.GetCharParams(0, &params);
    EXPECT_EQ(params.GetFontName(), L"Courier");
}

void checkParagraph(CParagraph& paragraph, int version)
{
    paragraph.Check();
    checkParagraphParams(*paragraph.Params(), version);
    // Before version 14 there are no pictures, and a space stands in the place of the mark. The
    // length stays the same, so the positions below hold for all versions.
    EXPECT_EQ(Brv::CUnicodeString(paragraph.Text()), version >= 14 ? L"ab\x2028\xFFFC\t" : L"ab\x2028 \t");
    checkFirstCharacter(paragraph, version);
    checkVariants(paragraph, version);

    const CTabCharInfo tab = paragraph.TabCharInfo(0);
    // Since version 4 even the letter at 0 has the stored record. Before that a letter has the
    // default, while the tab at 4 gets a record of its own kind.
    EXPECT_EQ(tab, (version >= 4 ? CTabCharInfo{ 0, 0, L'.', 7 } : CTabCharInfo()));
    EXPECT_EQ(paragraph.TabCharInfo(4), (version >= 4 ? CTabCharInfo{ 0, 0, L'.', 7 } : CTabCharInfo{ 0, 0, L' ', 1 }));
    const auto link = paragraph.GetHyperlink(1);
    // Versions before 11 may give no link at all, which counts as an empty target.
    EXPECT_EQ(link != nullptr ? link->GetTarget() : Brv::CUnicodeString(), version >= 11 ? L"target" : L"");
    EXPECT_EQ(paragraph.GetBookmarkId(1), version >= 11 ? L"mark" : L"");
    EXPECT_EQ(paragraph.GetId(), version >= 19 ? L"id" : L"");
    EXPECT_EQ(paragraph.GetParagraphStyleId(), version >= 19 ? 8 : -1);

    ASSERT_EQ(paragraph.Lines()->Count(), 2);
    // The break at 2 still belongs to the first line.
    EXPECT_EQ(paragraph.Lines()->Item(1)->GetFirstCharIndex(), 3);
    EXPECT_EQ(paragraph.Lines()->Item(1)->GetBaseLine(), 50);
    EXPECT_EQ(paragraph.Lines()->Item(1)->GetSpaceToNextLine(), version >= 21 ? 6 : 0);
    EXPECT_EQ(paragraph.GetRect(), version >= 1 ? Brv::CRect(1, 2, 3, 4) : Brv::CRect());
    const IDropCapInfo* const dropCap = paragraph.GetDropCapInfo();
    // Stops the check if the count is wrong, since the formatting of the first initial character
    // is asked for next.
    ASSERT_EQ(dropCap->GetCharsCount(), version >= 6 ? 1 : 0);
    if (version >= 6) {
        EXPECT_EQ(dropCap->GetCharParams(0)->GetFontName(), L"Arial");
        EXPECT_EQ(dropCap->GetCharParams(0)->GetRect(), Brv::CRect(0, 1, 9, 20));
    }
    // Expected for all versions, also for those that store nothing of it.
    EXPECT_NE(paragraph.GetExtendedParagraphInfo(), nullptr);
}

void checkText(CText& text, int version)
{
    text.Check();
    EXPECT_EQ(text.GetAllAttributes(), version >= 2 ? 0x11u : 0u);
    EXPECT_EQ(text.GetBackgroundColor(), 0x123456u);
    EXPECT_EQ(text.GetTextOrientation(), version >= 2 ? 3 : 0);
    Brv::CArray<Brv::CRect> region;
    text.GetSynthesisRegion(region);
    ASSERT_EQ(region.Size(), version >= 7 ? 1 : 0);
    if (version >= 7) {
        EXPECT_EQ(region[0], Brv::CRect(-1, 2, 30, 40));
    }
    const unsigned session = text.GetRecognitionSessionId().Data1;
    // Texts from before version 20 are expected to have a session id with 1 in its first part.
    EXPECT_EQ(session, version >= 20 ? 5u : 1u);
    ASSERT_EQ(text.Paragraphs()->Count(), 3);
    checkParagraph(*text.Paragraphs()->Item(0), version);
    EXPECT_EQ(text.Paragraphs()->Item(1)->Length(), 0);
    EXPECT_EQ(Brv::CUnicodeString(text.Paragraphs()->Item(2)->Text()), L"c");
}

} // namespace

TEST(OldTextArchive, ReadsEveryVersionToItsLastByte)
{
    // The current version is included, so a new one needs its conditions in the checks above.
    for (int version = 0; version <= Testing::CurrentOldTextVersion; version++) {
        SCOPED_TRACE(version);
        checkText(*load(oldText(version)), version);
    }
}

TEST(OldTextArchive, StoresTheCurrentVersion)
{
    const Testing::CBytes current = oldText(Testing::CurrentOldTextVersion);
    const Brv::CPtr<CText> text = load(current);
    // Loading adds the default names to the tables: the first load is not the last word.
    const auto stored = [](CText& from) {
        // The number goes behind the text again, because load expects to find it there.
        return Testing::StoreWith([&](Brv::CArchive& archive) {
            from.Serialize(archive);
            archive << guard;
        });
    };
    const Testing::CBytes bytes = stored(*text);
    Testing::ExpectGolden("OldText", bytes);
    const Brv::CPtr<CText> reloaded = load(bytes);
    checkText(*reloaded, Testing::CurrentOldTextVersion);
    // From the second storing on the bytes must not change any more. They are compared with those
    // of the first storing and not with the input, which lacks the added names.
    EXPECT_EQ(stored(*reloaded), bytes);
}

// An undone load would leave nothing of the text.
TEST(OldTextArchive, LoadingIsNoEdit)
{
    const Brv::CPtr<CText> text(new CText);
    EXPECT_EQ(Testing::StoredBytes(*text), Testing::Hex("1A 00 00 00 00 00 00 00 00 00 00 00 00 00 FF FF FF 00 00 00 00 00 00 "
                                                        "00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 "));
    // Attached before loading, so that anything the loader reports as a change would be counted.
    const Brv::CPtr<Testing::CUndoStack> stack(new Testing::CUndoStack);
    text->AttachUndoStack(stack);
    Testing::LoadBytes(oldText(Testing::CurrentOldTextVersion), *text);
    EXPECT_EQ(stack->EventCount(), 0);
    text->Paragraphs()->Item(0)->Params()->SetWidth(5);
    EXPECT_EQ(stack->EventCount(), 1) << "loaded paragraphs have the stack of their text";
    // The text outlives the stack and must let go of it first. Loading an empty text then has to
    // replace the three paragraphs, not add to them.
    text->AttachUndoStack(nullptr);
    Testing::LoadBytes(Testing::StoredBytes(CText()), *text);
    EXPECT_EQ(text->Paragraphs()->Count(), 0);
}

// An empty paragraph may have been stored without a line: it gets one, or nothing could be typed.
TEST(OldTextArchive, GivesEveryParagraphALine)
{
    Testing::CBytes bytes = Testing::StoreWith([](Brv::CArchive& archive) { Testing::WriteOldText(archive, 5, { L"" }); });
    // The stored form of the one line that the writer gives the paragraph. It has to match the
    // writer byte for byte, or the search finds nothing and the test stops before it writes
    // anywhere.
    const Testing::CBytes line = Testing::Hex("01 01 00 00 00 02 00 00 00 03 00 00 00 04 00 00 00 32 00 00 00 00 00 00 00 ");
    const auto place = std::search(bytes.begin(), bytes.end(), line.begin(), line.end());
    ASSERT_NE(place, bytes.end());
    *place = 0;
    // Keeps the first byte, now 0, and takes out the rest of the line, so the paragraph is stored
    // with no lines.
    bytes.erase(place + 1, place + static_cast<std::ptrdiff_t>(line.size()));

    const Brv::CPtr<CText> text(new CText);
    Testing::LoadBytes(bytes, *text);
    const CCharParams params;
    // Typing needs a line to put the character in, which only the loader can have added.
    text->Paragraphs()->Item(0)->Insert(0, L'x', &params, nullptr);
    text->Check();
    // The bytes are complete before loading starts, so the text can be read back into itself.
    Testing::LoadBytes(Testing::StoredBytes(*text), *text);
    EXPECT_EQ(Brv::CUnicodeString(text->Paragraphs()->Item(0)->Text()), L"x");
}

TEST(OldTextArchive, SurvivesDamage)
{
    // Versions 2, 7, 15, 19 and 26 brought values that are checked above, while 13, 16 and 22 are
    // the last ones before such a change.
    for (const int version : { 2, 7, 13, 15, 16, 19, 22, 26 }) {
        SCOPED_TRACE(version);
        Testing::ExpectSurvivesDamage(oldText(version), [](Brv::CArchive& archive) {
            // A new text for each attempt, so that nothing left by one damaged load can affect the
            // next.
            const Brv::CPtr<CText> text(new CText);
            Testing::LoadChecked(archive, *text);
        });
    }
}
