// What undoes the edits of a text: each event keeps what its edit took away or changed, and gives back
// just that, by an edit that leaves the event for redoing it.
#pragma once

#include "Interfaces/MergingUndoEvent.h"
#include "OldText/Text.h"

namespace OldText {

// Characters deleted inside one paragraph.
struct CDeletedCharacters {
    // A copy of them.
    Brv::CPtr<CParagraph> Characters;
    Brv::CArray<CParagraphLines::CLine> Lines;
    CParagraphFrame Old;
};

// Whole paragraphs, or all that the deleted range touched. They are the objects themselves, and come
// back with what earlier events hold of them.
struct CDeletedParagraphs {
    Brv::CObjectArray<CParagraph> Paragraphs;
    // Of the first one, when the first and the last were joined.
    CParagraphFrame Old;
};

class CInsertTextUndoEvent : public IUndoEvent {
public:
    // `old` is of the paragraph that took the insertion.
    CInsertTextUndoEvent(CText* text, const CTextPos& from, const CTextPos& to, CParagraphFrame old) :
        text(text),
        from(from),
        to(to),
        old(std::move(old))
    {
    }
    void Undo() override { text->UndoInsertion(from, to, old); }

private:
    const Brv::CPtr<CText> text;
    const CTextPos from;
    const CTextPos to;
    const CParagraphFrame old;
};

// Made before the characters are deleted. Those that were deleted one after the other at one position
// become one event.
class CDeleteTextUndoEvent : public CMergingUndoEvent<CDeleteTextUndoEvent, CText> {
public:
    CDeleteTextUndoEvent(CText* text, const CTextPos& from, int count, CParagraphFrame old);

    void Undo() override { object->PutBack(from, deleted); }

private:
    const CTextPos from;
    CDeletedCharacters deleted;

    bool takeIn(const CDeleteTextUndoEvent& next, bool isAllowed) override;
};

class CDeleteParagraphsUndoEvent : public IUndoEvent {
public:
    CDeleteParagraphsUndoEvent(CText* text, const CTextPos& from, const CTextPos& to, CDeletedParagraphs deleted) :
        text(text),
        from(from),
        to(to),
        deleted(std::move(deleted))
    {
    }
    void Undo() override { text->PutBack(from, to, deleted); }

private:
    const Brv::CPtr<CText> text;
    const CTextPos from;
    const CTextPos to;
    const CDeletedParagraphs deleted;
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

class CTextRegionUndoEvent : public IUndoEvent {
public:
    explicit CTextRegionUndoEvent(CText* text) : text(text) { text->GetSynthesisRegion(region); }
    void Undo() override;

private:
    const Brv::CPtr<CText> text;
    Brv::CArray<Brv::CRect> region;
};

} // namespace OldText
