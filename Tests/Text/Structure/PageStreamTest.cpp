/*
 * Checks how a page stream keeps its list of elements in step with the storage that owns their
 * blocks. An element stays in the list as a bare record when its block is deleted or the structure
 * is unbound, and is bound to the block again once that is back. Neighbouring texts are shown as
 * one logical text, which is worked out from the list and leaves the stored bytes as they are. A
 * sink draws the stream around each change, so the tests compare short strings rather than
 * objects.
 */
#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Support/FailingMemory.h"
#include "Support/PageTexts.h"
#include "Support/StructuredPage.h"
#include "Support/Styles.h"
#include "Support/UndoStack.h"

using Brv::CPtr;
using Testing::Drawing;
using Testing::Hex;

namespace {

constexpr const wchar_t* unitName = L"Text/PageStream";

class CStreamSink : public IPageStreamNotification {
public:
    // What the stream held before and after each change since the last call.
    std::string Take() { return std::exchange(log, {}); }

    // Together the two calls log one change as "before>after ", so "PT>pT " means that the picture
    // lost its block and the table kept its own.
    void NotifyBeforePageStreamChange(IPageStream* stream) override { write(stream, ">"); }
    void NotifyAfterPageStreamChange(IPageStream* stream) override { write(stream, " "); }

private:
    std::string log;

    // A capital letter is an element bound to its block, a small one an element of which just the
    // record is left. Parentheses enclose texts joined into one logical text.
    void write(IPageStream* stream, const char* end) { log += Drawing(dynamic_cast<CPageStream&>(*stream)) + end; }
};

class PageStream : public testing::Test {
protected:
    const Testing::CStructuredPage page;
    const CPtr<CPageStream> stream{ page.NewMainText() };
    CStreamSink sink;

    PageStream() { stream->Advise(&sink, 0); }
    // The body of the destructor runs before the members are destroyed, so the sink is still alive
    // when the stream lets go of it.
    ~PageStream() override { stream->Unadvise(&sink); }
};

} // namespace

TEST_F(PageStream, FollowsTheStorage)
{
    const CPtr<IPageElement> picture = page.NewPicture();
    const CPtr<IPageElement> table = Testing::CreateTable(*page.Storage, 1, 1);
    stream->Add(picture);
    stream->Add(table);
    // Adding elements isn't reported to the sink; what follows logs changes that come from the
    // storage or from binding.
    EXPECT_EQ(sink.Take(), "");
    // The stream of a bound page is loaded already, and loading it twice is an error.
    EXPECT_INTERNAL_ERROR_IN(stream->Load(), unitName);

    {
        const Testing::CAttachedUndoStack stack(page.Storage);
        page.Storage->DeleteBlock(picture->GetBlockId());
        EXPECT_EQ(sink.Take(), "PT>pT ");
        // The stream doesn't name this picture, so deleting its block changes nothing here.
        page.Storage->DeleteBlock(page.NewPicture()->GetBlockId());
        EXPECT_EQ(sink.Take(), "");
        stack->UndoAll();
        EXPECT_EQ(sink.Take(), "pT>PT ");
        // Undo gives back the very element that was added, not a new one for the same block.
        EXPECT_EQ(stream->Item(0), picture);
    }
    page.Structure->Unload();
    EXPECT_EQ(sink.Take(), "PT>pt ");
    // The table's block goes while the stream is unbound, so the binding below finds the picture
    // alone: "Pt".
    page.Storage->DeleteBlock(table->GetBlockId());
    page.Bind();
    EXPECT_EQ(sink.Take(), "pt>Pt ");
    Brv::CArray<CPageElementId> ids;
    // The identifiers come from the records, so the table is still listed although its block is
    // gone.
    stream->GetAllPageElementIds(ids);
    ASSERT_EQ(ids.Size(), 2);
    EXPECT_EQ(ids[0], picture->GetPageElementId());
    EXPECT_EQ(ids[1], table->GetPageElementId());
}

TEST_F(PageStream, JoinsTextsThatFollowOneAnother)
{
    const CPtr<CText> texts[] = { page.NewText(), page.NewText(), page.NewText(), page.NewText() };
    for (const CPtr<CText>& text : { texts[0], texts[1], texts[2] }) {
        stream->Add(text);
    }
    stream->Add(page.NewPicture());
    stream->Add(texts[3]);
    // Three texts in a row make one logical text. The picture parts them from the fourth, which
    // forms a logical text of its own.
    EXPECT_EQ(Drawing(*stream), "(XXX)P(X)");
    const auto bytes = Testing::StoredBytes(*stream);
    {
        const Testing::CAttachedUndoStack stack(page.Storage);
        page.Storage->DeleteBlock(texts[1]->GetBlockId());
        // The record left by the middle text stands between its neighbours, so one logical text
        // becomes two.
        EXPECT_EQ(sink.Take(), "(XXX)P(X)>(X)x(X)P(X) ");
        // The grouping isn't stored, so deleting and undoing leave the bytes alone.
        EXPECT_EQ(Testing::StoredBytes(*stream), bytes);
        stack->UndoAll();
        EXPECT_EQ(sink.Take(), "(X)x(X)P(X)>(XXX)P(X) ");
        stack->Clear();
    }
    page.Structure->Reload();
    // A reload unbinds and binds again, and each half is reported as a change: first to bare
    // records, then back to joined texts.
    EXPECT_EQ(sink.Take(), "(XXX)P(X)>xxxpx xxxpx>(XXX)P(X) ");
    EXPECT_EQ(Testing::StoredBytes(*stream), bytes);
}

// What it went on in was deleted, or never came. Behind other pages' texts it may still go on.
TEST_F(PageStream, ParagraphsEndWhereSomethingElseFollows)
{
    // Marks the first paragraph as one that comes from a text before it and goes on in a text
    // after it. Each test step then varies what really follows.
    const auto addText = [&](const wchar_t* letters) {
        CText& text = Testing::Recognize(*page.Storage, Testing::NewBlock(), letters);
        text.Item(0)->SetOverflowedHead(true);
        text.Item(0)->SetOverflowedTail(true);
        stream->Add(&text);
        return text.GetBlockId();
    };
    const auto contentOf = [&](int index) {
        // The cast to a reference throws std::bad_cast if the item isn't a logical text, so a
        // wrong index can't pass unnoticed.
        return Testing::ContentOf(static_cast<IAbstractText&>(dynamic_cast<COverflowedText&>(*stream->Item(index))));
    };
    const std::wstring goesOn(1, SpecialSymbols::LineBreak);
    addText(L"one\n");
    const auto deleted = addText(L"two\n");
    // A line break takes the place of the paragraph's end wherever it goes on. Nothing follows
    // "two" yet, so that one stays open as well.
    EXPECT_EQ(contentOf(0), L"one" + goesOn + L"two" + goesOn);
    page.Storage->DeleteBlock(deleted);
    // Just the record of the deleted text is behind "one", and that doesn't end the paragraph.
    EXPECT_EQ(contentOf(0), L"one" + goesOn);
    stream->Add(page.NewPicture());
    // A bound picture does follow now, so the paragraph gets its real end.
    EXPECT_EQ(contentOf(0), L"one\n");
    addText(L"three\n");
    // The stream holds the text, the deleted text's record, the picture and this text, hence index
    // 3.
    EXPECT_EQ(contentOf(3), L"three" + goesOn);
    // How paragraphs end is worked out again on binding, with the same outcome.
    page.Structure->Reload();
    EXPECT_EQ(contentOf(0), L"one\n");
    EXPECT_EQ(contentOf(3), L"three" + goesOn);

    // A text that begins a paragraph of its own, too.
    const auto between = addText(L"four\n");
    // Unlike the others, this text isn't marked as going on from the one before.
    stream->Add(&Testing::Recognize(*page.Storage, Testing::NewBlock(), L"five\n"));
    page.Storage->DeleteBlock(between);
    EXPECT_EQ(contentOf(3), L"three\n");
}

// Whoever cuts a text makes the streams that name it anew.
TEST_F(PageStream, ParagraphsStillGoOnWhenTheirBlockWasCut)
{
    const auto block = Testing::NewBlock();
    CText& first = Testing::Recognize(*page.Storage, block, L"one\ntwo\nthr");
    CText& next = Testing::Recognize(*page.Storage, Testing::NewBlock(), L"ee\n");
    first.Item(2)->SetOverflowedTail(true);
    next.Item(0)->SetOverflowedHead(true);
    stream->Add(&first);
    stream->Add(&next);
    const auto readAnew = [&] {
        // A stream made before the cut wouldn't list the new pieces, so one is built from what the
        // block holds now, followed by the next text.
        CPageStream* const made = page.NewMainText();
        ITextsOfTextBlock* const texts = page.Storage->GetTextsOfTextBlock(block);
        for (int i = 0; i < texts->Count(); i++) {
            made->Add(texts->Item(i));
        }
        made->Add(&next);
        return Testing::ContentOf(static_cast<IAbstractText&>(dynamic_cast<COverflowedText&>(*made->Item(0))));
    };
    const std::wstring content = L"one\ntwo\nthree\n";

    const Testing::CAttachedUndoStack stack(page.Storage);
    stack->BeginGroup();
    // Cuts the block's text before its second paragraph. "thr" moves to the new piece and must
    // stay linked to "ee" in the other block.
    page.Storage->GetTextsOfTextBlock(block)->SplitText(0, 1);
    stack->EndGroup();
    stack->Undo();
    // Undoing the cut must leave both halves of the link in place, or the redo below would give
    // "thr" and "ee" as two paragraphs.
    EXPECT_TRUE(first.Item(2)->HasOverflowedTail() && next.Item(0)->HasOverflowedHead());
    stack->Redo();
    EXPECT_EQ(readAnew(), content);
    page.Storage->GetTextsOfTextBlock(block)->MergeTexts(0);
    EXPECT_EQ(readAnew(), content);
    stack->Clear();
}

TEST_F(PageStream, WhatIsLeftOfAParagraphLooksAsBefore)
{
    const IParagraphStyle* const style = page.Document->CreateParagraphStyle();
    std::vector<CPtr<CText>> texts;
    for (int i = 0; i < 2; i++) {
        texts.push_back(page.NewText());
        texts[i]->Item(0)->SetParagraphStyle(style);
        // The indents differ, 10 and 11, to show which paragraph the remaining one takes its looks
        // from.
        texts[i]->Item(0)->ParagraphParams()->SetLeftIndent(10 + i);
    }
    texts[0]->Item(0)->SetGoesOnIn(texts[1]->Item(0), true);
    stream->Add(texts[0]);
    stream->Add(texts[1]);
    const Testing::CAttachedUndoStack stack(page.Storage);
    page.Storage->DeleteBlock(texts[0]->GetBlockId());
    // The head of the paragraph was deleted, so the rest takes over its indent of 10; undo brings
    // back 11.
    EXPECT_EQ(texts[1]->Item(0)->ParagraphParams()->GetLeftIndent(), 10);
    stack->UndoAll();
    EXPECT_EQ(texts[1]->Item(0)->ParagraphParams()->GetLeftIndent(), 11);
}

TEST_F(PageStream, KeepsItsElementsWhenBindingFails)
{
    const CPtr<IPageElement> picture = page.NewPicture();
    stream->Add(picture);
    const auto bytes = Testing::StoredBytes(*stream);
    page.Structure->Unload();
    EXPECT_EQ(Testing::StoredBytes(*stream), bytes);

    // The last byte is the type: the record takes the picture for a barcode.
    auto damaged = bytes;
    damaged.back() = PET_BARCODE;
    Testing::LoadBytes(damaged, *stream);
    EXPECT_INTERNAL_ERROR_IN(page.Bind(), unitName);
    // The failed binding leaves the element in the list as a bare record, with the type that was
    // read.
    EXPECT_EQ(Drawing(*stream), "b");
    page.Structure->Unload();
    Testing::LoadBytes(bytes, *stream);
    // After an unload the same stream accepts a good record and binds, so the failure left nothing
    // behind that blocks it.
    page.Bind();
    EXPECT_EQ(Drawing(*stream), "P");
}

TEST(PageStreamWithoutMemory, KeepsItsElements)
{
    Testing::ExpectSurvivesFailingMemory([](const auto& attempt) {
        const Testing::CStructuredPage page;
        CPageStream* const stream = page.NewMainText();
        for (int i = 0; i < 3; i++) {
            stream->Add(page.NewPicture());
        }
        // Just the reload runs inside the attempt. Whether or not it succeeds, the three records
        // must be there, and unloading and binding again must restore the pictures.
        attempt([&] { page.Structure->Reload(); });
        EXPECT_EQ(stream->Count(), 3);
        page.Structure->Unload();
        page.Bind();
        EXPECT_EQ(Drawing(*stream), "PPP");
    });
}

TEST_F(PageStream, ArchiveForm)
{
    const std::string id = "00 01 02 03 04 05 06 07 08 09 0A 0B 0C 0D 0E 0F 10 ";
    const std::string elementId = "00 11 02 03 04 05 06 07 08 09 0A 0B 0C 0D 0E 0F 10 ";
    const CPtr<DocumentProcessing::ITextOrientation> orientation =
        Brv::CreateObject<DocumentProcessing::ITextOrientation>(L"DocumentProcessing.TextOrientation");
    // Reads the orientation at the time of the call: the call before the changes below gives the
    // bytes of a new one, the call after them those of a turned one.
    const auto bytesWith = [&] {
        auto bytes = Hex("03 " + id);
        const auto middle = Testing::StoredBytes(*orientation);
        const auto end = Hex("01 00 00 00 01 " + elementId + "02");
        bytes.insert(bytes.end(), middle.begin(), middle.end());
        bytes.insert(bytes.end(), end.begin(), end.end());
        return bytes;
    };
    const auto bytesOfNew = bytesWith();
    orientation->SetKind(1);
    orientation->GetOrientation()->SetRotationType(DocumentProcessing::RT_Clockwise);
    Testing::LoadBytes(bytesWith(), *stream);
    EXPECT_TRUE(stream->GetTextOrientation()->IsEqual(orientation));
    const auto make = [&] { return CPtr<CPageStream>(page.NewMainText()); };
    Testing::ExpectArchiveForm("PageStream", *stream, make);

    // Without an orientation, a new one is stored.
    stream->SetTextOrientation(nullptr);
    EXPECT_EQ(Testing::StoredBytes(*stream), bytesOfNew);

    // Older records have their identifiers as texts, the oldest three, and all two values of no use.
    for (int version = 0; version <= 2; version++) {
        const auto bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.SerializeVersion(version);
            if (version < 2) {
                // As a GUID this text is the same identifier as the bytes 01 to 10 above: its
                // first three fields are stored low byte first, so 04030201 becomes 01 02 03 04.
                archive << Brv::CUnicodeString(L"{04030201-0605-0807-090A-0B0C0D0E0F10}");
            } else {
                archive << stream->GetId();
            }
            if (version == 0) {
                archive << Brv::CUnicodeString(L"first") << Brv::CUnicodeString(L"second");
            }
            archive.WriteSmallValue(300);
            archive << true << 1 << CPageElementStub(stream->Item(0));
        });
        const auto loaded = make();
        Testing::LoadBytes(bytes, *loaded);
        EXPECT_EQ(loaded->GetId(), stream->GetId());
        // The storage has no block for this identifier, so the element stays a bare record.
        EXPECT_EQ(Drawing(*loaded), "p");
        // Records up to version 2 hold no orientation, and the stream gets a default one.
        EXPECT_EQ(loaded->GetTextOrientation()->GetKind(), 0);
        EXPECT_EQ(loaded->GetTextOrientation()->GetOrientation()->GetRotationType(), DocumentProcessing::RT_NoRotation);
    }
}
