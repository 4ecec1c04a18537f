#pragma once

#include "OldText/IText.h"
#include "OldText/Paragraph.h"

namespace OldText {

// The paragraphs of one text. Without the text they can still be read, but none can be made.
class CParagraphs : public IParagraphs {
public:
    explicit CParagraphs(const COwnerLink<CText>& parent) : parent(parent) {}

    int Count() const override { return paragraphs.Size(); }
    CParagraph* Item(int index) override { return paragraphs[index]; }
    const CParagraph* Item(int index) const { return paragraphs[index]; }
    int Find(const IParagraph* paragraph) const override;
    bool HasParams(const IParagraphParams* params) const;

    // Inserts a copy; null gives an empty paragraph.
    void Insert(int index, const IParagraph* source);
    // Inserts a copy of `count` characters that begin at `from`.
    void Insert(int index, const IParagraph* source, int from, int count);
    // Takes the paragraph itself, which must have been made for the same text.
    void Add(CParagraph* paragraph) { paragraphs.Add(paragraph); }
    // The same for one that was removed, or is new.
    void PutBack(int index, CParagraph* paragraph);
    // What is removed is added to the list, without the undo stack of the text.
    void Delete(int index, int count, Brv::CObjectArray<CParagraph>& removed);

    void AttachUndoStack(IUndoStack* stack);

    void Serialize(Brv::CArchive& archive, int textVersion);
    using IParagraphs::Serialize;

private:
    Brv::CObjectArray<CParagraph> paragraphs;
    const COwnerLink<CText> parent;
};

} // namespace OldText
