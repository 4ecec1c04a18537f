// The partition of a paragraph's text into lines. It follows every edit of the text.
//
//   text    a b c ⏎ d e f g h ⏎        ⏎ is U+2028
//   lines   [0, 4)  [4, 6)  [6, 10)  [10, 10)
//
// The first line starts at 0, each other one where the line before it ends, and the last one
// ends with the text; there is always one. A ⏎ is the last character of its line and has a line
// behind it; a line can end without one, where the text was broken to fit.
//
// Most paragraphs have one line, and nobody asks for it: then there is no object for it either.
//
// The end position of a closed paragraph, one without overflowed tail, lies in no line. Where
// text comes to stand behind it, it becomes a ⏎.
#pragma once

#include "BrevoObjects/Array.h"
#include "Text/Model/TextLine.h"

class CTextLines : public ITextLines {
public:
    // One empty line of an open paragraph.
    CTextLines() = default;
    explicit CTextLines(const ITextLines* other) { CopyFrom(other); }
    CTextLines(const CTextLines&) = delete;
    CTextLines& operator=(const CTextLines&) = delete;
    void CopyFrom(const ITextLines* other);

    using ITextLines::Item;

    int Count() const override { return isSingle() ? 1 : lines.Size(); }
    ITextLine* Item(int index) override { return allLines()[index]; }
    // Of all lines together.
    int TextLength() const { return length; }
    bool HasOverflowedHead() const override { return hasOverflowedHead; }
    void SetOverflowedHead(bool hasHead) override { hasOverflowedHead = hasHead; }
    bool HasOverflowedTail() const override { return hasOverflowedTail; }
    void SetOverflowedTail(bool hasTail) override { hasOverflowedTail = hasTail; }

    // The border of two lines belongs to the later one, the end of the text to the last one. Count()
    // for a position beyond.
    int GetLineByPos(int position) const;

    // One character was inserted, a ⏎ or another. Only a ⏎ takes memory.
    void Insert(int position, bool isLineBreak);
    // Positions were deleted; with the end position among them, the paragraph is open now.
    void Delete(int position, int count);
    // A range of another paragraph was inserted. Its end position closes an open paragraph when it
    // comes to stand at its end, unless it was made a ⏎ there (endAsCharacter).
    void InsertLines(int position, const CTextLines& source, int from, int count, bool endAsCharacter);
    // All of another paragraph was inserted.
    void InsertLines(int position, const ITextLines* source);
    // All of another paragraph was appended.
    void MergeWith(const ITextLines* other) { InsertLines(fullLength(), other); }

    // Raises an internal error when the lines are not those of the text. Reads all of it: for the
    // checks of tests, not for every edit.
    void CheckValid(const Brv::CUnicodeString& text) const;

    void Serialize(Brv::CArchive& archive) override;

private:
    // Empty for a single line that nobody has asked for.
    mutable Brv::CObjectArray<CTextLine> lines;
    int length = 0;
    bool hasOverflowedHead = false;
    bool hasOverflowedTail = true;

    bool isSingle() const { return lines.IsEmpty(); }
    Brv::CObjectArray<CTextLine>& allLines() const;
    // The number of positions, the end position included.
    int fullLength() const { return length + (hasOverflowedTail ? 0 : 1); }
    void insertPositions(int position, int count, const Brv::CObjectArray<CTextLine>& newLines);
    void shiftLines(int index, int offset);
    void load(Brv::CArchive& archive, int version);
};
