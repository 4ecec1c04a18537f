/*
 * Builds a page's text twice over: as recognized letters with places on the image, and as
 * paragraphs to edit. What links the two is a running letter index, so both passes must go through
 * the lines in the same order and count alike. The finished text is then added to a new main text
 * stream, which is returned.
 */
#include "Recognition.h"

#include "ObjectLibrary/ClassRegistry.h"
#include "Text/Content/ITextStorage.h"
#include "Text/Content/PageTexts/IText.h"
#include "Text/Content/PageTexts/ITextsOfTextBlock.h"
#include "Text/Content/Recognition/IRecognizedCharParams.h"
#include "Text/Content/Recognition/IRecognizedText.h"
#include "Text/Structure/IPageStream.h"
#include "Text/Structure/IPageStructure.h"
#include "Text/Structure/Sections/IMainText.h"
#include "Text/Structure/Sections/IPageSection.h"

using namespace Brv;

// In pixels of the image.
static constexpr int margin = 200;
static constexpr int lineHeight = 60;
static constexpr int letterWidth = 25;

static CRect placeOf(int line, int letter)
{
    const int left = margin + letter * letterWidth;
    const int top = margin + line * lineHeight;
    return { left, top, left + letterWidth, top + lineHeight };
}

IPageStream* AddRecognizedText(IPage* page, const std::vector<const wchar_t*>& lines)
{
    DocumentProcessing::CBlockId block;
    block.CreateAsGuid();
    ITextsOfTextBlock* const texts = page->GetTextStorageRW()->CreateText(block);

    // 1. The letters as they stand on the image.
    IRecognizedText* const recognized = texts->GetRecognizedText();
    const CPtr<IRecognizedCharParams> letterParams = CreateObject<IRecognizedCharParams>(L"Text.RecognizedCharParams");
    for (int i = 0; i < static_cast<int>(lines.size()); i++) {
        for (int k = 0; lines[i][k] != 0; k++) {
            letterParams->SetRect(placeOf(i, k));
            recognized->AddLetter(lines[i][k], letterParams);
        }
        // The line end gets the place of the line's last letter, or what the parameters held
        // before if the line is empty.
        recognized->CloseLine(letterParams);
    }

    // 2. The text to be read and edited. Each of its characters knows its letter.
    IText* const text = CheckedCast<IText>(texts->Item(0));
    const CPtr<ICharParams> params = CreateObject<ICharParams>(L"Text::CharParams");
    // Runs on across lines and is not reset: for "ab" and "c", the letters are 0 and 1, the first
    // line end 2, and "c" is 3.
    int letter = 0;
    for (const wchar_t* const line : lines) {
        ITextParagraph* const paragraph = text->InsertEmptyParagraph(text->Count());
        for (int k = 0; line[k] != 0; k++) {
            paragraph->Insert(k, line[k], params);
            // The character has to be inserted first, since the position is set on the one at k.
            paragraph->SetRecognizedTextPos(k, letter);
            letter++;
        }
        paragraph->InsertParagraphBreak(paragraph->Length(), params);
        // Counts the line end that CloseLine added; without this, each later line would point one
        // letter further back than the line before.
        letter++;
    }

    // 3. What it is on the page: all of it is main text.
    IPageStream* const mainText = page->GetStructureRW()->Add()->CreateMainText()->PageStream();
    mainText->Add(texts->Item(0));
    return mainText;
}
