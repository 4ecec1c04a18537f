// Paragraphs cut in two by a line on the page.

#include "OldText/Paragraph.h"
#include "OldText/Text.h"

namespace OldText {

namespace {

constexpr Brv::CErrorUnit unitName(L"OldText/OldTextParagraph", 3);

// An unknown rectangle has no place on the page.
bool isKnown(const Brv::CRect& rect)
{
    return rect != Brv::CRect();
}

// The parts of a rectangle that the line cuts. Another one stays as it is.
Brv::CRect leftPart(Brv::CRect rect, int x)
{
    rect.right = isKnown(rect) && rect.left <= x && x < rect.right ? x : rect.right;
    return rect;
}

Brv::CRect rightPart(Brv::CRect rect, int x)
{
    rect.left = isKnown(rect) && rect.left < x && x <= rect.right ? x : rect.left;
    return rect;
}

Brv::CRect upperPart(Brv::CRect rect, int y)
{
    rect.bottom = isKnown(rect) && rect.top <= y && y < rect.bottom ? y : rect.bottom;
    return rect;
}

Brv::CRect lowerPart(Brv::CRect rect, int y)
{
    rect.top = isKnown(rect) && rect.top < y && y <= rect.bottom ? y : rect.top;
    return rect;
}

} // namespace

// A new paragraph of whole lines; null without any. What breaks the last of them, a line break or
// a space, is left out before further lines.
Brv::CPtr<CParagraph> CParagraph::createParagraph(CText* newParent, int firstLine, int lineCount) const
{
    if (lineCount < 1) {
        return nullptr;
    }
    const int start = lines->Item(firstLine)->GetFirstCharIndex();
    int count = 0;
    for (int i = firstLine; i < firstLine + lineCount; i++) {
        count += lines->Item(i)->GetCharactersCount();
    }
    const bool isLast = firstLine + lineCount == lines->Count();
    Brv::Require(isLast || count >= 1, unitName);
    const bool endsWithBreak = !isLast && Brv::IsSpace(text[start + count - 1]);

    const Brv::CPtr<CParagraph> paragraph(new CParagraph(newParent));
    paragraph->params->CopyFrom(params);
    paragraph->SetId(id);
    paragraph->SetParagraphStyleId(paragraphStyleId);
    paragraph->SetRect(rect);
    paragraph->Insert(0, this, start, endsWithBreak ? count - 1 : count);
    if (!isLast && !endsWithBreak) {
        // The range ends where a line does, and so carries an empty line.
        paragraph->lines->DeleteEmptyLastLine();
    }
    Brv::Require(paragraph->lines->Count() == lineCount, unitName);
    for (int i = 0; i < lineCount; i++) {
        paragraph->lines->Item(i)->CopyDAParamsFrom(lines->Item(firstLine + i));
    }
    return paragraph;
}

bool CParagraph::SeparateHorz(int y, CText* upper, CText* lower) const
{
    int upperCount = 0;
    while (upperCount < lines->Count()) {
        const Brv::CRect lineRect = lines->Item(upperCount)->GetRect();
        if (isKnown(lineRect) && lineRect.top >= y) {
            break;
        }
        upperCount++;
    }
    const int lowerCount = lines->Count() - upperCount;
    const Brv::CPtr<CParagraph> upperParagraph = createParagraph(upper, 0, upperCount);
    const Brv::CPtr<CParagraph> lowerParagraph = createParagraph(lower, upperCount, lowerCount);
    if (upperParagraph != nullptr) {
        upperParagraph->SetRect(upperPart(rect, y));
        upper->AddParagraph(upperParagraph);
    }
    if (lowerParagraph != nullptr) {
        lowerParagraph->SetRect(lowerPart(rect, y));
        lower->AddParagraph(lowerParagraph);
    }
    if (upperParagraph != nullptr && lowerParagraph != nullptr) {
        // The longer part stays the paragraph that it was.
        CParagraph* const shorter = upperParagraph->Length() < lowerParagraph->Length() ? upperParagraph : lowerParagraph;
        shorter->SetId({});
    }
    return lowerCount > 0;
}

// Every line is cut where its first character stands on the right. But for the last line, both
// parts keep its last character, so that each still has the same lines.
void CParagraph::SeparateVert(int x, CText* left, CText* right) const
{
    const Brv::CPtr<CParagraph> leftParagraph(new CParagraph(left, this));
    const Brv::CPtr<CParagraph> rightParagraph(new CParagraph(right, this));
    int end = Length();
    for (int i = lines->Count() - 1; i >= 0; i--) {
        const int count = lines->Item(i)->GetCharactersCount();
        const int start = end - count;
        const Brv::CRect lineRect = lines->Item(i)->GetRect();
        leftParagraph->lines->Item(i)->SetRect(leftPart(lineRect, x));
        rightParagraph->lines->Item(i)->SetRect(rightPart(lineRect, x));

        int border = start;
        while (border < end) {
            const Brv::CRect characterRect = charParams.GetRect(border);
            if (isKnown(characterRect) && characterRect.left >= x) {
                break;
            }
            border++;
        }
        const int kept = i < lines->Count() - 1 ? 1 : 0;
        if (border > start) {
            rightParagraph->Delete(start, border - start - (border == end ? kept : 0));
        }
        if (border < end) {
            leftParagraph->Delete(border, end - border - kept);
        }
        end = start;
    }
    leftParagraph->SetRect(leftPart(rect, x));
    left->AddParagraph(leftParagraph);
    rightParagraph->SetRect(rightPart(rect, x));
    right->AddParagraph(rightParagraph);
}

} // namespace OldText
