// Text blocks of a page as recognition leaves them.
//
//   CText& text = Testing::Recognize(*storage, block, L"one\ntwo\n");
//
// Each line becomes a line of the recognized text, of letters 10 wide and 20 high, and a paragraph that
// refers to it.
#pragma once

#include "Support/Texts.h"
#include "Text/Content/Recognition/RecognizedCharParams.h"
#include "Text/Content/TextStorage.h"

namespace Testing {

inline CText& Recognize(CTextStorage& storage, const DocumentProcessing::CBlockId& block, const std::wstring& lines)
{
    constexpr int width = 10;
    constexpr int height = 20;
    ITextsOfTextBlock* const texts = storage.CreateText(block);
    IRecognizedText* const recognized = texts->GetRecognizedText();
    CText& text = dynamic_cast<CText&>(*texts->Item(0));
    const Brv::CPtr<CRecognizedCharParams> recognizedParams(new CRecognizedCharParams);
    const CCharParams params;
    CTextParagraph* paragraph = nullptr;
    int lineStart = 0;
    for (int i = 0; i < static_cast<int>(lines.size()); i++) {
        const int position = i - lineStart;
        if (position == 0) {
            paragraph = text.InsertEmptyParagraph(text.Count());
        }
        if (lines[i] == L'\n') {
            recognized->CloseLine(recognizedParams);
            paragraph->InsertParagraphBreak(position, &params);
            lineStart = i + 1;
        } else {
            const int top = height * (text.Count() - 1);
            recognizedParams->SetRect({ width * position, top, width * (position + 1), top + height });
            recognized->AddLetter(lines[i], recognizedParams);
            paragraph->Insert(position, lines[i], &params);
        }
        paragraph->SetRecognizedTextPos(position, i);
    }
    const Brv::CRect place(0, 0, width * static_cast<int>(lines.size()), height * text.Count());
    text.GetRegion()->SetRect(place);
    text.GetExactRegion()->SetRect(place);
    return text;
}

// What the paragraph has besides what any has; bookmarks are left out.
inline std::string StateOf(const CTextParagraph& paragraph)
{
    std::ostringstream state;
    state << StateOf(static_cast<const CAbstractTextParagraph&>(paragraph)) << paragraph.HasOverflowedHead()
          << paragraph.HasOverflowedTail();
    for (int position = 0; position < paragraph.End(); position++) {
        state << ' ' << paragraph.GetRecognizedTextPos(position) << ' '
              << paragraph.GetRecognizedTextId(position).GetGuid().Data1 << ' ' << paragraph.GetInlineElement(position);
    }
    return state.str();
}

} // namespace Testing
