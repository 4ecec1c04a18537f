// The earlier text model, from which old layout archives are read:
//
//   IText
//     IParagraphs
//       IParagraph                characters with what each one carries
//         IParagraphParams        layout
//         IParagraphLines         the lines on the page
//         IDropCapInfo            the large initial
//
// Class name "Text". A new text is complete: it can be edited, watched, undone and stored.
#pragma once

#include "OldText/IParagraph.h"

#include "ObjectLibrary/Guid.h"

namespace OldText {

// Before a character of a paragraph, or at its end. After the last paragraph stands one position
// more, the end position (count, 0).
struct CTextPos {
    int Paragraph = 0;
    int Character = 0;

    auto operator<=>(const CTextPos&) const = default;
};

// The engine gives the values their meaning.
enum TTextOrientation : int {};

class IParagraphs : public IArray<IParagraph> {
public:
    // -1 when the paragraph isn't there.
    virtual int Find(const IParagraph* paragraph) const = 0;
};

// A text that stands for a range has a paragraph for each one that the range touches, with the
// characters covered. When the range reaches the end position, an empty paragraph follows.
class IText : public IBinaryAttributes {
public:
    virtual IParagraphs* Paragraphs() = 0;
    virtual unsigned GetBackgroundColor() const = 0;
    virtual void SetBackgroundColor(unsigned color) = 0;

    // Inserts the range that `source` stands for.
    virtual void Insert(const CTextPos& pos, const IText* source) = 0;
    // Adds all paragraphs of the source, an empty last one too, and its region.
    virtual void Append(const IText* source) = 0;
    virtual void InsertParagraphBreak(const CTextPos& pos) = 0;
    virtual void Delete(const CTextPos& from, const CTextPos& to) = 0;
    // New texts of the parts above and below a line, or on its left and right.
    virtual void SeparateHorz(int y, Brv::CPtr<IText>& upper, Brv::CPtr<IText>& lower) const = 0;
    virtual void SeparateVert(int x, Brv::CPtr<IText>& left, Brv::CPtr<IText>& right) const = 0;
    // Moves the paragraphs from one on, and the region below the line, into an empty text.
    virtual void SplitBeforeParagraph(int y, int paragraphIndex, IText* target) = 0;
    virtual Brv::CPtr<IText> GetRange(const CTextPos& from, const CTextPos& to) const = 0;

    // These forget kinds of data without a word to anyone, and cannot be undone.
    virtual void DiscardRectangles() = 0;
    virtual void DiscardExtendedRecAttributes() = 0;
    virtual void DiscardRecVariantsAttributes() = 0;
    virtual void DiscardWordVariantsAttributes() = 0;
    virtual void DiscardSynthesisStyles(bool withFontStyles) = 0;
    virtual void DiscardAllFormatting() = 0;
    // Gives the characters the formatting of their font styles.
    virtual void CopyFormattingFromStyles(const IFontFormattingStyles* styles) = 0;

    virtual TTextOrientation GetTextOrientation() const = 0;
    virtual void SetTextOrientation(TTextOrientation orientation) = 0;
    // Where the text stands on its page.
    virtual void SetSynthesisRegion(const Brv::CArray<Brv::CRect>& region) = 0;
    virtual void GetSynthesisRegion(Brv::CArray<Brv::CRect>& region) const = 0;
    virtual const GUID& GetRecognitionSessionId() const = 0;
    virtual void SetRecognitionSessionId(const GUID& id) = 0;
};

// The positions are copies: sinks may change them.
class ITextNotification {
    // The first operation, which no text calls.
    virtual void unusedOperation() {}

public:
    virtual void BeforeTextRangeDelete(IText* text, CTextPos& from, CTextPos& to) = 0;
    virtual void AfterTextRangeDelete(IText* text, CTextPos& from, CTextPos& to) = 0;
    virtual void BeforeTextRangeInsert(IText* text) = 0;
    // The new content lies between the two positions.
    virtual void TextRangeInsert(IText* text, CTextPos& from, CTextPos& to) = 0;
    virtual void TextRangeChange(IText* text, CTextPos& from, CTextPos& to) = 0;
    // The background colour or the orientation.
    virtual void TextAttributesChanged(IText* text) = 0;

protected:
    ~ITextNotification() = default;
};

} // namespace OldText
