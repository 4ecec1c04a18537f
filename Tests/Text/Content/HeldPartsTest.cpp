// Clients may hold any part of a page longer than the page has it. Each must then still answer, and
// may refuse its edits.
#include "Text/Content/TextStorage.h"

#include "Support/Bytes.h"
#include "Support/PageData.h"
#include "Support/PageTables.h"
#include "Support/PageTexts.h"
#include "Support/UndoStack.h"
#include "Text/Content/Pictures/TextBarcode.h"
#include "Text/Content/Pictures/TextPicture.h"
#include "Text/Formatting/GlobalStyleStorage.h"

#include <gtest/gtest.h>

#include <functional>

using Brv::CPtr;
using Testing::NewBlock;

namespace {

// One of every kind, each with its page.
struct CParts {
    CPtr<ITextsOfTextBlock> Texts;
    CPtr<CText> Text;
    CPtr<CTextParagraph> Paragraph;
    CPtr<ITextInlineElement> InlinePicture;
    CPtr<IRecognizedText> RecognizedText;
    CPtr<IRecognizedTextLine> Line;
    CPtr<CTextPicture> Picture;
    CPtr<ICaptions> Captions;
    CPtr<ICaption> Caption;
    CPtr<CTextBarcode> Barcode;
    CPtr<CTextTable> Table;
    CPtr<CTextTableCell> Cell;
    CPtr<IRunningTitleText> Header;
    CPtr<IRunningTitleTextElement> HeaderElement;
    CPtr<IStyleStorage> Styles;

    // Takes the parts from the page but keeps no pointer to the page itself, so the test can let
    // go of it while the parts are held.
    explicit CParts(CTextStorage& page);

    // Reads and edits all of them.
    void Use();
};

// Fields are set in the order of their declaration, so each one in this list can use those above
// it: Caption needs both Captions and Text, and Cell needs Table. Texts and InlinePicture are
// declared before the Text and the Picture they come from, so they are filled in the body,
// together with RecognizedText and Line.
CParts::CParts(CTextStorage& page) :
    Text(&Testing::Recognize(page, NewBlock(), L"one\ntwo\n")),
    Paragraph(Text->Item(0)),
    Picture(&dynamic_cast<CTextPicture&>(*page.CreatePicture(NewBlock()))),
    Captions(Picture->GetOrCreateCaptions()),
    Caption(Captions->Create(CP_UNKNOWN, Text)),
    Barcode(&dynamic_cast<CTextBarcode&>(*page.CreateBarcode(NewBlock()))),
    Table(Testing::CreateTable(page, 2, 2)),
    Cell(Table->Cell(0)),
    Header(page.CreateRunningTitle(true)),
    HeaderElement(Header->Create()),
    Styles(page.GetStyleStorage())
{
    Texts = page.GetTextsOfTextBlock(Text->GetBlockId());
    RecognizedText = Texts->GetRecognizedText();
    Line = RecognizedText->Line(0);
    const CCharParams params;
    InlinePicture = Paragraph->InsertInlineElement(1, TIE_PICTURE, &params);
    // The inline element refers to its picture by identifier, so the picture has to be looked up,
    // and GetPictureElement() gives null once the page is gone.
    InlinePicture->SetPicturePageElementId(Picture->GetPageElementId());
}

// Passes when each call either works or refuses with an internal error. Which of the two happens
// depends on the state of the page, so it isn't checked here.
void CParts::Use()
{
    const CCharParams params;
    const CPtr<CRecognizedCharParams> recognizedParams(new CRecognizedCharParams);
    // The calls run in this order on the same parts, and later ones meet what earlier ones did.
    // SplitText() is followed by MergeTexts(), and DeleteParagraph(0) takes away the empty
    // paragraph just inserted at 0, so that Paragraph stays in its text for the calls below.
    const std::function<void()> uses[] = {
        [&] { Texts->SplitText(0, 1); },
        [&] { Texts->MergeTexts(0); },
        [&] { Texts->Item(0)->GetPageId(); },
        [&] { Text->GetTextOrientation(); },
        [&] { Text->SetTextRole(TR_DEFAULT); },
        [&] { Text->SetModifiedByUser(true); },
        [&] { Text->InsertEmptyParagraph(0); },
        [&] { Text->DeleteParagraph(0); },
        [&] { Text->Check(); },
        [&] { Paragraph->Insert(0, L'a', &params); },
        [&] { Paragraph->InsertInlineElement(0, TIE_PICTURE, &params); },
        [&] { Paragraph->GetPageId(0); },
        [&] { Paragraph->GetRecognizedCharParams(1, recognizedParams); },
        [&] { Paragraph->MakeRedaction(1, 1); },
        [&] { Paragraph->Delete(0, 1); },
        [&] { InlinePicture->GetPictureElement(); },
        [&] { RecognizedText->AddLetter(L'a', recognizedParams); },
        [&] { RecognizedText->GetCharParams(0, recognizedParams); },
        [&] { Line->GetRect(); },
        [&] { Picture->SetColumnNum(Picture->GetColumnNum()); },
        [&] { Picture->GetOrCreateCaptions(); },
        [&] { Captions->Create(CP_UNKNOWN, Text); },
        [&] { Caption->GetElement()->GetPageId(); },
        [&] { Barcode->GetText()->InsertEmptyParagraph(0); },
        [&] { Table->InsertHSeparator(0, 5); },
        [&] { Table->DeleteHSeparator(1); },
        [&] { Table->MergeCells({ 0, 0, 2, 1 }, NewBlock()); },
        [&] { Table->Check(); },
        [&] { Cell->SetElement(nullptr); },
        [&] { Header->Create(); },
        [&] { HeaderElement->Text()->InsertEmptyParagraph(0); },
        [&] { Styles->GetGlobalStyleStorage(); },
    };
    for (const auto& use : uses) {
        // The try stands inside the loop, so one refusal doesn't keep the remaining calls from
        // being made. Other exceptions are not caught and fail the test.
        try {
            use();
        } catch (Brv::CInternalException* refusal) {
            // The exception is thrown as a pointer, so whoever catches it has to release it.
            refusal->Delete();
        }
    }
}

// Gives each test a page with styles and page data. The undo stack is made but not attached: a
// test that wants its steps recorded attaches it after filling the page.
class HeldParts : public testing::Test {
protected:
    const CPtr<CGlobalStyleStorage> document{ new CGlobalStyleStorage };
    const CPtr<Testing::CPageData> pageData{ new Testing::CPageData };
    const CPtr<Testing::CUndoStack> stack{ new Testing::CUndoStack };
    // Not const like the others, because a test drops the page by setting this to null. It is
    // declared last and so destroyed first, before the styles and the page data.
    CPtr<CTextStorage> page{ new CTextStorage };

    HeldParts()
    {
        page->Init(7, document);
        page->Init(pageData);
    }
    ~HeldParts() override
    {
        // The page may be gone by now. If it is there, it must still be sound after the test, and
        // it lets go of the stack before the stack is cleared.
        if (page != nullptr) {
            page->Check();
            page->AttachUndoStack(nullptr);
        }
        stack->Clear();
    }
};

} // namespace

TEST_F(HeldParts, OutliveTheirStorage)
{
    CParts parts(*page);
    // Drops the fixture's pointer to the page; from here on only the parts are held.
    page = nullptr;
    const IPageElement* const elements[] = { parts.Text, parts.Picture, parts.Barcode, parts.Table };
    for (const IPageElement* const element : elements) {
        EXPECT_EQ(element->GetPageId(), NoPageId);
    }
    EXPECT_EQ(parts.InlinePicture->GetPictureElement(), nullptr);
    parts.Use();
}

TEST_F(HeldParts, OutliveTheContentAndReturnWithIt)
{
    // Taken while the page is still empty, so loading these bytes later removes whatever the page
    // holds by then.
    const auto other = Testing::StoredBytes(*page);
    const std::function<void()> removals[] = {
        [&] { page->DeleteAll(); },
        [&] { Testing::LoadBytes(other, *page); },
    };
    for (const auto& remove : removals) {
        // The parts are made before the stack is attached, so the removal is the first step on it
        // and a single Undo() must bring back the full page.
        CParts parts(*page);
        const auto before = Testing::StoredBytes(*page);
        page->AttachUndoStack(stack);
        remove();
        EXPECT_EQ(page->GetAllPageElementsCount(), 0);
        stack->Undo();
        EXPECT_EQ(Testing::StoredBytes(*page), before);
        // The parts held since before the removal must belong to the page again. The stack is
        // attached, so their edits are recorded as well.
        parts.Use();
        page->Check();

        // This removal isn't undone. The parts are used first while the stack still has the steps
        // that could bring them back, and again after Clear(), when those steps are gone.
        remove();
        parts.Use();
        page->Check();
        page->AttachUndoStack(nullptr);
        stack->Clear();
        parts.Use();
        page->Check();
    }
}
