// What undoes the edits of a text, through the text's own operations: each leaves the event that
// redoes the edit.
//
// Characters are cut out and put back. What belongs to the paragraphs as a whole would be lost by
// that, and is kept aside in frames.
#pragma once

#include "Interfaces/MergingUndoEvent.h"
#include "OldText/Text.h"

#include <vector>

namespace OldText {

// The frames of consecutive paragraphs.
class CParagraphFrames {
public:
    CParagraphFrames() = default;
    // An end behind the last paragraph is cut.
    CParagraphFrames(const CText& text, int first, int last);
    void Restore(CText& text) const;

private:
    int first = 0;
    std::vector<CParagraphFrame> frames;
};

class CInsertTextUndoEvent : public IUndoEvent {
public:
    // `frames` are of the paragraph before it took the insertion. The region is given when the
    // edit has changed it.
    CInsertTextUndoEvent(CText* text, const CTextPos& from, const CTextPos& to, CParagraphFrames frames,
        const Brv::CArray<Brv::CRect>* oldRegion);

    void Undo() override;

private:
    const Brv::CPtr<CText> text;
    const CTextPos from;
    const CTextPos to;
    const CParagraphFrames frames;
    const bool changesRegion;
    Brv::CArray<Brv::CRect> region;
};

// Made before the range is deleted. Characters that were deleted one after the other at one
// position become one event.
class CDeleteTextUndoEvent : public CMergingUndoEvent<CDeleteTextUndoEvent, CText> {
public:
    CDeleteTextUndoEvent(CText* text, const CTextPos& from, const CTextPos& to);

    void Undo() override;

private:
    const CTextPos from;
    CTextPos to;
    const CParagraphFrames frames;
    const Brv::CPtr<IText> deletedText;

    bool takeIn(const CDeleteTextUndoEvent& next, bool isAllowed) override;
    bool isOneParagraph() const { return from.Paragraph == to.Paragraph; }
    bool isOneSymbol() const { return isOneParagraph() && from.Character == to.Character - 1; }
    void append(const IText* other);
};

class CTextColorUndoEvent : public IUndoEvent {
public:
    explicit CTextColorUndoEvent(IText* text) : text(text), color(text->GetBackgroundColor()) {}
    void Undo() override { text->SetBackgroundColor(color); }

private:
    const Brv::CPtr<IText> text;
    const unsigned color;
};

class CTextOrientationUndoEvent : public IUndoEvent {
public:
    explicit CTextOrientationUndoEvent(IText* text) : text(text), orientation(text->GetTextOrientation()) {}
    void Undo() override { text->SetTextOrientation(orientation); }

private:
    const Brv::CPtr<IText> text;
    const TTextOrientation orientation;
};

} // namespace OldText
