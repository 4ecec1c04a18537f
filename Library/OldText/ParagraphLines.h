// The lines of one paragraph, which follow every edit of its text: the paragraph tells them
// before it changes the text itself.
//
//   text     a  b  U+2028  c  d  |        | is the paragraph's end, a position without character
//   lines    [   3   ]    [  2 + 1  ]
//
// The counts add up to the text. The end belongs to the last line, whose span is one more than its
// count. A line break is the last character of its line.
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/OwnerLink.h"
#include "OldText/IParagraphLines.h"

namespace OldText {

class CParagraph;

class CParagraphLine : public IParagraphLine {
public:
    static constexpr int NoBaseLine = 0x7FFFFFFF;

    explicit CParagraphLine(const COwnerLink<CParagraph>& parent) : parent(parent) {}

    Brv::CRect GetRect() const override { return rect; }
    void SetRect(const Brv::CRect& newRect) override { rect = newRect; }
    int GetBaseLine() const override { return baseLine; }
    void SetBaseLine(int newBaseLine) override { baseLine = newBaseLine; }
    int GetFirstCharIndex() const override;
    int GetCharactersCount() const override { return charactersCount; }

    void SetCharactersCount(int count) { charactersCount = count; }
    int GetSpaceToNextLine() const { return spaceToNextLine; }
    void SetSpaceToNextLine(int space) { spaceToNextLine = space; }

    void CopyFrom(const CParagraphLine* source);
    // All but the count.
    void CopyDAParamsFrom(const CParagraphLine* source);

    void Serialize(Brv::CArchive& archive, int textVersion);
    using IParagraphLine::Serialize;

private:
    Brv::CRect rect;
    int baseLine = NoBaseLine;
    int charactersCount = 0;
    int spaceToNextLine = 0;
    const COwnerLink<CParagraph> parent;
};

class CParagraphLines : public IParagraphLines {
public:
    // One empty line.
    explicit CParagraphLines(const COwnerLink<CParagraph>& parent);
    CParagraphLines(const COwnerLink<CParagraph>& parent, const CParagraphLines* source);
    // The lines of `count` characters of the source's paragraph that begin at `from`.
    CParagraphLines(const COwnerLink<CParagraph>& parent, const CParagraphLines* source, int from, int count);

    int Count() const override { return lines.Size(); }
    CParagraphLine* Item(int index) override { return lines[index]; }
    const CParagraphLine* Item(int index) const { return lines[index]; }

    void Insert(int pos, bool isLineBreak);
    void Insert(int pos, const CParagraphLines* source, int from, int count);
    void Append(const CParagraphLines* source, bool atStart);
    void Delete(int pos, int count);
    // Removes the lines before a position, or those from there on.
    void Remove(int pos, bool beforePos);
    // Takes away the line break behind the last text.
    void DeleteEmptyLastLine();

    // A line apart from its paragraph, or the part of it that lies in a range.
    struct CLine {
        Brv::CRect Rect;
        int BaseLine;
        int SpaceToNextLine;
        int CharactersCount;
    };
    // A range that ends with a line break ends with an empty line, which carries the break along.
    Brv::CArray<CLine> GetRange(int from, int count) const;
    // The line with the position.
    CParagraphLine* FindLine(int pos) const;
    // Puts back a deleted range: the line that its lines were joined to is divided again.
    void PutBack(int pos, const Brv::CArray<CLine>& deleted);
    // The lines of another paragraph from a position on take the place of those here. The line
    // that the two share stays what it is, whatever its length.
    void ReplaceTail(int pos, const CParagraphLines* source, int from);

    void Serialize(Brv::CArchive& archive, int textVersion);
    using IParagraphLines::Serialize;

    // Raises an internal error when the data is not as described above.
    void Check() const;

private:
    Brv::CObjectArray<CParagraphLine> lines;
    const COwnerLink<CParagraph> parent;

    int textLength() const;
    int findLine(int pos, int& start) const;
    int getSpan(int index) const;
    void setSpan(int index, int span);
    Brv::CObjectArray<CParagraphLine> copyFrom(const CParagraphLines* source, int first) const;
    void insert(int index, const Brv::CArray<CLine>& newLines);
    int divide(int pos);
    void glue(int index);
};

} // namespace OldText
