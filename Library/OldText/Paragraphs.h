#pragma once

#include "OldText/IText.h"
#include "OldText/Paragraph.h"

namespace OldText {

// Paragraphs taken out of a text. They live at least as long as the list, so that listeners of
// the edit can still look at them, and lose the undo stack of the text with it.
class CRemovedParagraphs {
public:
    CRemovedParagraphs() = default;
    CRemovedParagraphs(const CRemovedParagraphs&) = delete;
    CRemovedParagraphs& operator=(const CRemovedParagraphs&) = delete;
    ~CRemovedParagraphs();

    void Add(CParagraph* paragraph) { paragraphs.Add(paragraph); }

private:
    Brv::CObjectArray<CParagraph> paragraphs;
};

// The paragraphs of one text. Without the text they can still be read, but none can be made.
class CParagraphs : public IParagraphs {
public:
    explicit CParagraphs(const COwnerLink<CText>& parent) : parent(parent) {}

    int Count() const override { return paragraphs.Size(); }
    CParagraph* Item(int index) override { return paragraphs[index]; }
    const CParagraph* Item(int index) const { return paragraphs[index]; }
    int Find(const IParagraph* paragraph) const override;

    // Inserts a copy; null gives an empty paragraph.
    void Insert(int index, const IParagraph* source);
    // Inserts a copy of `count` characters that begin at `from`.
    void Insert(int index, const IParagraph* source, int from, int count);
    // Takes the paragraph itself, which must have been made for the same text.
    void Add(CParagraph* paragraph) { paragraphs.Add(paragraph); }
    void Delete(int index, int count, CRemovedParagraphs& removed);

    void AttachUndoStack(IUndoStack* stack);

    void Serialize(Brv::CArchive& archive, int textVersion);
    using IParagraphs::Serialize;

private:
    Brv::CObjectArray<CParagraph> paragraphs;
    const COwnerLink<CText> parent;
};

} // namespace OldText
