/*
 * Tests how the texts of one block are split and merged, and how their record names them. The
 * fixture builds one text of four paragraphs in a storage, which is checked after each test. Only
 * tests that call recognize have recognized lines, and then a cut follows the lines; otherwise it
 * goes through the middle of the region. Results are compared by notifications, contents, regions
 * and the stored bytes of the whole storage.
 */
#include "Text/Content/PageTexts/TextsOfTextBlock.h"

#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Support/PageSink.h"
#include "Support/Texts.h"
#include "Support/UndoStack.h"
#include "Text/Content/Recognition/RecognizedCharParams.h"
#include "Text/Content/TextStorage.h"

#include <gtest/gtest.h>

using Brv::CPtr;
using Brv::CRect;

namespace {

constexpr const wchar_t* unitName = L"Text/TextsOfTextBlock";
constexpr CRect blockRect{ 100, 100, 300, 200 };

// A block of four recognized lines, each a paragraph, 10 high and 20 apart.
class TextsOfTextBlock : public testing::Test {
protected:
    const CPtr<CTextStorage> storage{ new CTextStorage };
    DocumentProcessing::CBlockId block;
    // A plain pointer that owns nothing: the block's texts belong to the storage.
    CTextsOfTextBlock* texts = nullptr;

    TextsOfTextBlock()
    {
        block.CreateAsGuid();
        storage->Init(1, nullptr);
        storage->SetPageRect({ 0, 0, 1000, 2000 });
        texts = dynamic_cast<CTextsOfTextBlock*>(storage->CreateText(block));
        texts->Item(0)->GetRegion()->SetRect(blockRect);
        texts->Item(0)->GetExactRegion()->SetRect(blockRect);
        const CCharParams params;
        Testing::Type(*texts->Item(0), L"a\nb\nc\nd\n", &params);
    }
    ~TextsOfTextBlock() override { storage->Check(); }

    void recognize()
    {
        const CPtr<CRecognizedCharParams> params(new CRecognizedCharParams);
        for (int i = 0; i < 4; i++) {
            const int top = 110 + 20 * i;
            params->SetRect({ 100, top, 110, top + 10 });
            texts->GetRecognizedText()->AddLetter(static_cast<wchar_t>(L'a' + i), params);
            texts->GetRecognizedText()->CloseLine(params);
            // Closing a line takes a position in the recognized text too, so letter i is at 2 * i:
            // 0, 2, 4 and 6.
            texts->Item(0)->Item(i)->SetRecognizedTextPos(0, 2 * i);
        }
    }
    std::wstring contents() const
    {
        std::wstring content;
        for (int i = 0; i < texts->Count(); i++) {
            content += Testing::ContentOf(*texts->Item(i)->GetAsAbstract()) + L"|";
        }
        return content;
    }
    CRect rectOf(int index) const { return texts->Item(index)->GetRegion()->GetBoundingRect(); }
};

} // namespace

TEST_F(TextsOfTextBlock, AreCutBetweenTheirLinesAndJoined)
{
    recognize();
    // The last paragraph goes on in the next block.
    texts->Item(0)->Item(3)->SetOverflowedTail(true);
    texts->Item(0)->Item(1)->SetBookmark(L"name", 0, 1);
    const CPtr<Testing::CUndoStack> stack(new Testing::CUndoStack);
    storage->AttachUndoStack(stack);
    const auto whole = Testing::StoredBytes(*storage);
    Testing::CPageSink sink;
    storage->Advise(&sink, 0);

    stack->BeginGroup();
    texts->SplitText(0, 1);
    stack->EndGroup();
    EXPECT_EQ(sink.Take(), "+element element+ split0 ");
    EXPECT_EQ(contents(), L"a\n|b\nc\nd\n|");
    EXPECT_EQ(rectOf(0), CRect(100, 100, 300, 120));
    EXPECT_EQ(rectOf(1), CRect(100, 130, 300, 200));
    EXPECT_EQ(texts->Item(1)->GetExactRegion()->GetBoundingRect(), rectOf(1));
    EXPECT_EQ(storage->GetPageElementByBlock(block), nullptr) << "there are two";
    EXPECT_TRUE(texts->Item(1)->Item(2)->HasOverflowedTail());
    EXPECT_EQ(texts->Item(0)->Item(0)->GetBookmarkCount(), 0);
    EXPECT_EQ(texts->Item(1)->FindParagraphWithBookmark(L"name"), 0);
    const auto cut = Testing::StoredBytes(*storage);

    stack->BeginGroup();
    texts->MergeTexts(0);
    stack->EndGroup();
    EXPECT_EQ(sink.Take(), "-element element- merge0 ");
    EXPECT_EQ(contents(), L"a\nb\nc\nd\n|");
    EXPECT_EQ(rectOf(0), blockRect);
    EXPECT_TRUE(texts->Item(0)->Item(3)->HasOverflowedTail());
    // Only the region is joined; the exact one stays as the split left it. So the record differs
    // from whole until the split is undone as well, and the last redo compares contents instead.
    EXPECT_EQ(texts->Item(0)->GetExactRegion()->GetBoundingRect(), CRect(100, 100, 300, 120));

    stack->Undo();
    EXPECT_EQ(sink.Take(), "+element element+ split0 ");
    EXPECT_EQ(Testing::StoredBytes(*storage), cut);
    stack->Undo();
    EXPECT_EQ(sink.Take(), "-element element- merge0 ");
    EXPECT_EQ(Testing::StoredBytes(*storage), whole);
    stack->Redo();
    EXPECT_EQ(Testing::StoredBytes(*storage), cut);
    stack->Redo();
    EXPECT_EQ(contents(), L"a\nb\nc\nd\n|");
    EXPECT_TRUE(texts->Item(0)->Item(3)->HasOverflowedTail());
    storage->Unadvise(&sink);
    storage->AttachUndoStack(nullptr);
    stack->Clear();
}

TEST_F(TextsOfTextBlock, JoinTheParagraphThatGoesOnFromOneToTheNext)
{
    texts->SplitText(0, 2);
    texts->Item(0)->Item(1)->SetOverflowedTail(true);
    texts->Item(1)->Item(0)->SetOverflowedHead(true);
    texts->MergeTexts(0);
    // A line separator replaces the end between b and c, since the flags say that they are one
    // paragraph.
    EXPECT_EQ(contents(), L"a\nb\x2028" L"c\nd\n|");
    EXPECT_FALSE(texts->Item(0)->Item(1)->HasOverflowedTail());
}

TEST_F(TextsOfTextBlock, AreCutInTheMiddleWithoutLines)
{
    // No paragraph stays in front. The middle of 100 and 200 is 150, where the second part begins,
    // and the first ends just before it at 149.
    texts->SplitText(0, 0);
    EXPECT_EQ(contents(), L"|a\nb\nc\nd\n|");
    EXPECT_EQ(rectOf(0), CRect(100, 100, 300, 149));
    EXPECT_EQ(rectOf(1), CRect(100, 150, 300, 200));
    texts->Item(1)->GetRegion()->SetRect({});
    texts->SplitText(1, 3);
    EXPECT_TRUE(texts->Item(2)->GetRegion()->IsEmpty());
}

// A damaged page can have such.
TEST_F(TextsOfTextBlock, AreCutAtTheEndsOfTheCoordinates)
{
    texts->Item(0)->GetRegion()->SetRect({ 0, INT_MAX - 11, 10, INT_MAX });
    texts->SplitText(0, 2);
    // From top to bottom it is 11, half of that is 5, so the second part begins at INT_MAX - 6.
    // Adding top and bottom first would overflow an int.
    EXPECT_EQ(rectOf(0), CRect(0, INT_MAX - 11, 10, INT_MAX - 7));
    EXPECT_EQ(rectOf(1), CRect(0, INT_MAX - 6, 10, INT_MAX));
}

TEST_F(TextsOfTextBlock, AreLeftAloneWhenTheyCantBeCut)
{
    recognize();
    // No letter of the recognized text.
    texts->Item(0)->Item(3)->SetRecognizedTextPos(0, 100);
    const auto whole = Testing::StoredBytes(*storage);
    // Each call fails for its own reason: the letter of paragraph 3 isn't there, there is no
    // paragraph 4, no text 1, and nothing behind text 0 to merge. The bytes show that nothing was
    // half done.
    EXPECT_INTERNAL_ERROR_IN(texts->SplitText(0, 3), unitName);
    EXPECT_INTERNAL_ERROR_IN(texts->SplitText(0, 4), unitName);
    EXPECT_INTERNAL_ERROR_IN(texts->SplitText(1, 0), unitName);
    EXPECT_INTERNAL_ERROR_IN(texts->MergeTexts(0), unitName);
    EXPECT_EQ(Testing::StoredBytes(*storage), whole);
}

TEST_F(TextsOfTextBlock, AreNamedInTheirRecord)
{
    texts->SplitText(0, 2);
    for (int version = 0; version <= 1; version++) {
        const auto bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.SerializeVersion(version);
            // The record holds ids alone: the number of texts, the id of each and that of the
            // recognized text. The texts themselves are found in the storage.
            archive << 2;
            const auto store = [&](const auto& id) {
                if (version == 0) {
                    // A GUID in braces is 38 characters, 39 with the null that ends it, so 40
                    // suffice.
                    wchar_t text[40];
                    StringFromGUID2(id.GetGuid(), text, 40);
                    archive << Brv::CUnicodeString(text);
                } else {
                    archive << id;
                }
            };
            store(texts->Item(0)->GetPageElementId());
            store(texts->Item(1)->GetPageElementId());
            store(texts->GetRecognizedText()->GetId());
        });
        const CPtr<CTextsOfTextBlock> loaded(new CTextsOfTextBlock(storage));
        EXPECT_TRUE(loaded->GetBlockId().IsNull());
        EXPECT_INTERNAL_ERROR_IN(Testing::StoredBytes(*loaded), unitName);
        Testing::LoadBytes(bytes, *loaded);
        EXPECT_EQ(loaded->GetBlockId(), block);
        EXPECT_EQ(loaded->Item(1), texts->Item(1));
        // Either version is written back in the current form.
        EXPECT_EQ(Testing::StoredBytes(*loaded), Testing::StoredBytes(*texts));
    }
}
