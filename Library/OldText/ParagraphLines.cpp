/*
 * Keeps a paragraph's lines in step with its text by cutting and joining them. An edit looks up
 * its position with findLine, cuts there with divide, adds or drops whole lines, and closes the
 * seams with glue. Insert, Delete and Remove check positions against the present text length, so
 * they must run before the text changes, while Serialize and Check need the text to be in place.
 * Lines from another paragraph are made anew here, so that they link to this paragraph.
 */
#include "OldText/ParagraphLines.h"

#include "OldText/Paragraph.h"

namespace OldText {

namespace {

constexpr const wchar_t* unitName = L"OldText/OldTextParagraphLines";

} // namespace

int CParagraphLine::GetFirstCharIndex() const
{
    return parent.Get(L"OldText/OldTextParagraphLine")->GetFirstCharIndex(this);
}

void CParagraphLine::CopyFrom(const CParagraphLine* source)
{
    CopyDAParamsFrom(source);
    charactersCount = source->charactersCount;
}

void CParagraphLine::CopyDAParamsFrom(const CParagraphLine* source)
{
    rect = source->rect;
    baseLine = source->baseLine;
    spaceToNextLine = source->spaceToNextLine;
}

void CParagraphLine::Serialize(Brv::CArchive& archive, int textVersion)
{
    archive.Serialize(rect);
    archive.Serialize(baseLine);
    archive.Serialize(charactersCount);
    // Records before version 21 lack this value, and a line loaded from one keeps the space it
    // has, zero when newly made.
    if (textVersion >= 21) {
        archive.Serialize(spaceToNextLine);
    }
}

CParagraphLines::CParagraphLines(const COwnerLink<CParagraph>& parent) :
    parent(parent)
{
    lines.Add(new CParagraphLine(parent));
}

CParagraphLines::CParagraphLines(const COwnerLink<CParagraph>& parent, const CParagraphLines* source) :
    parent(parent)
{
    lines = copyFrom(source, 0);
}

CParagraphLines::CParagraphLines(const COwnerLink<CParagraph>& parent, const CParagraphLines* source, int from, int count) :
    parent(parent)
{
    insert(0, source->GetRange(from, count));
}

// All lines of the source from one on, for this paragraph.
Brv::CObjectArray<CParagraphLine> CParagraphLines::copyFrom(const CParagraphLines* source, int first) const
{
    Brv::CObjectArray<CParagraphLine> copies;
    copies.SetBufferSize(source->Count() - first);
    for (int i = first; i < source->Count(); i++) {
        copies.Add(new CParagraphLine(parent));
        copies.Last()->CopyFrom(source->Item(i));
    }
    return copies;
}

int CParagraphLines::textLength() const
{
    return parent.Get(unitName)->Length();
}

// The line that holds the position, and the position at which it begins.
int CParagraphLines::findLine(int pos, int& start) const
{
    start = 0;
    for (int i = 0; i < lines.Size(); i++) {
        const int span = getSpan(i);
        if (pos - start < span) {
            return i;
        }
        start += span;
    }
    // Reached when the position lies behind the paragraph's end or when there is no line.
    Brv::InternalError(unitName);
}

int CParagraphLines::getSpan(int index) const
{
    const int count = lines[index]->GetCharactersCount();
    return index == lines.Size() - 1 ? count + 1 : count;
}

void CParagraphLines::setSpan(int index, int span)
{
    // Which line is last decides the count, so the array must have its final size before this is
    // called.
    Brv::Require(span >= 1, unitName);
    lines[index]->SetCharactersCount(index == lines.Size() - 1 ? span - 1 : span);
}

// Cuts the line at a position and gives the index of its first part, which may be empty.
int CParagraphLines::divide(int pos)
{
    int start = 0;
    const int index = findLine(pos, start);
    const int span = getSpan(index);
    const Brv::CPtr<CParagraphLine> rest(new CParagraphLine(parent));
    rest->CopyDAParamsFrom(lines[index]);
    lines.InsertAt(rest, index + 1);
    // This part is not the last line now, so it gets a plain count, and setSpan allows for the end
    // in the rest. With counts 3 and 2, a cut at 4 gives 3, 1 and 1, and a cut at 3 gives 3, 0 and
    // 2.
    lines[index]->SetCharactersCount(pos - start);
    setSpan(index + 1, span - (pos - start));
    return index;
}

// Joins a line with the next. The first line stands for itself; another gives way to the values
// of the next.
void CParagraphLines::glue(int index)
{
    // Both spans are read before the deletion, which can make the line at index the last one.
    const int span = getSpan(index) + getSpan(index + 1);
    if (index > 0) {
        lines[index]->CopyDAParamsFrom(lines[index + 1]);
    }
    lines.DeleteAt(index + 1);
    setSpan(index, span);
}

void CParagraphLines::Insert(int pos, bool isLineBreak)
{
    Brv::Require(pos >= 0 && pos <= textLength(), unitName);
    int start = 0;
    // A line break must end its line, so the line is cut and the break joins the first part.
    // Another character at a border goes to the line that begins there.
    const int index = isLineBreak ? divide(pos) : findLine(pos, start);
    lines[index]->SetCharactersCount(lines[index]->GetCharactersCount() + 1);
}

void CParagraphLines::Delete(int pos, int count)
{
    Brv::Require(pos >= 0 && count >= 0 && pos <= textLength() - count, unitName);
    if (count < 1) {
        return;
    }
    const int first = divide(pos);
    const int last = divide(pos + count);
    Brv::Require(first < last, unitName);
    // What lies between the two cuts goes. With counts 3 and 2, deleting 3 characters at 1 makes
    // 1, 2, 1 and 1 with last at 2; then 1 and 1 remain and are joined to 2.
    lines.DeleteAt(first + 1, last - first);
    glue(first);
}

void CParagraphLines::Remove(int pos, bool beforePos)
{
    Brv::Require(pos >= 0 && pos <= textLength(), unitName);
    const int index = divide(pos) + 1;
    if (beforePos) {
        lines.DeleteAt(0, index);
    } else {
        // The first part of the cut stays as the last line, empty when the position was the start
        // of a line.
        lines.DeleteAt(index, lines.Size() - index);
    }
}

void CParagraphLines::DeleteEmptyLastLine()
{
    // A line with characters may not go, or the counts would fall short of the text.
    Brv::Require(lines.Size() > 1 && lines.Last()->GetCharactersCount() == 0, unitName);
    lines.DeleteAt(lines.Size() - 1);
}

Brv::CArray<CParagraphLines::CLine> CParagraphLines::GetRange(int from, int count) const
{
    Brv::CArray<CLine> result;
    if (count < 1) {
        return result;
    }
    int firstStart = 0;
    int lastStart = 0;
    const int first = findLine(from, firstStart);
    const int last = findLine(from + count, lastStart);
    for (int i = first; i <= last; i++) {
        result.Add({ lines[i]->GetRect(), lines[i]->GetBaseLine(), lines[i]->GetSpaceToNextLine(), getSpan(i) });
    }
    result[0].CharactersCount -= from - firstStart;
    // This replaces the one span that can include the paragraph's end. The larger start covers a
    // range within one line, where the last entry is also the first. With counts 3 and 2, two
    // characters from 1 give 2 and 0, and one from 4 gives 1.
    result.Last().CharactersCount = from + count - std::max(lastStart, from);
    return result;
}

// Only the paragraph that the lines came from has use for the space between them.
void CParagraphLines::insert(int index, const Brv::CArray<CLine>& newLines)
{
    Brv::CObjectArray<CParagraphLine> made;
    made.SetBufferSize(newLines.Size());
    for (const CLine& line : newLines) {
        made.Add(new CParagraphLine(parent));
        made.Last()->SetRect(line.Rect);
        made.Last()->SetBaseLine(line.BaseLine);
        made.Last()->SetCharactersCount(line.CharactersCount);
    }
    lines.InsertAt(made, index);
}

void CParagraphLines::Insert(int pos, const CParagraphLines* source, int from, int count)
{
    Brv::Require(pos >= 0 && pos <= textLength(), unitName);
    Brv::Require(from >= 0 && count >= 0 && from <= source->textLength() - count, unitName);
    if (count < 1) {
        return;
    }
    // Taken before the cut, so that a source that is this very object is read unchanged.
    const Brv::CArray<CLine> newLines = source->GetRange(from, count);
    const int index = divide(pos);
    insert(index + 1, newLines);
    // The rear seam comes first, because joining the front one shifts the indexes behind it. With
    // counts 3 and 2, lines of 2 and 0 put in at 4 make 3, 1, 2, 0 and 1, then 3, 1, 2 and 1, then
    // 3, 3 and 1.
    glue(index + newLines.Size());
    glue(index);
}

void CParagraphLines::Append(const CParagraphLines* source, bool atStart)
{
    if (source->lines.IsEmpty()) {
        return;
    }
    const Brv::CArray<CLine> newLines = source->GetRange(0, source->textLength());
    if (newLines.IsEmpty()) {
        return;
    }
    const int oldCount = Count();
    insert(atStart ? 0 : oldCount, newLines);
    if (atStart) {
        glue(newLines.Size() - 1);
    } else if (oldCount > 0) {
        glue(oldCount - 1);
    }
}

CParagraphLine* CParagraphLines::FindLine(int pos) const
{
    int start = 0;
    return lines[findLine(pos, start)];
}

void CParagraphLines::PutBack(int pos, const Brv::CArray<CLine>& deleted)
{
    int start = 0;
    const int first = findLine(pos, start);
    const int oldCount = lines[first]->GetCharactersCount();
    if (deleted.Size() == 1) {
        // A single entry means that the range lay within one line, so only the count grows.
        lines[first]->SetCharactersCount(oldCount + deleted[0].CharactersCount);
        return;
    }
    insert(first + 1, deleted);
    lines.DeleteAt(first);
    for (int i = 0; i < deleted.Size(); i++) {
        lines[first + i]->SetSpaceToNextLine(deleted[i].SpaceToNextLine);
    }
    CParagraphLine* const last = lines[first + deleted.Size() - 1];
    // The characters before the position stay in the first line, and those behind it move to the
    // last. A line of 2 that gets back entries of 2 and 1 at position 1 becomes lines of 3 and 2.
    lines[first]->SetCharactersCount(deleted[0].CharactersCount + pos - start);
    last->SetCharactersCount(deleted.Last().CharactersCount + oldCount - (pos - start));
}

void CParagraphLines::ReplaceTail(int pos, const CParagraphLines* source, int from)
{
    int start = 0;
    int sourceStart = 0;
    const int index = findLine(pos, start);
    const int sourceIndex = source->findLine(from, sourceStart);
    const int taken = source->lines[sourceIndex]->GetCharactersCount() - (from - sourceStart);
    // Copied before a line is deleted, so that a failed copy leaves the lines as they were.
    const Brv::CObjectArray<CParagraphLine> tail = copyFrom(source, sourceIndex + 1);
    lines.Reserve(tail.Size());
    lines.DeleteAt(index + 1, lines.Size() - index - 1);
    lines.InsertAt(tail, index + 1);
    lines[index]->SetCharactersCount(pos - start + taken);
}

void CParagraphLines::Serialize(Brv::CArchive& archive, int textVersion)
{
    // An older layout has no place for the space between lines, so it can be read but not written.
    Brv::Require(archive.IsLoading() || textVersion >= 21, unitName);
    int count = lines.Size();
    archive.SerializeSmallValue(count);
    if (archive.IsLoading()) {
        lines.DeleteAll();
        archive.CheckCount(std::max(count, 0));
        for (int i = 0; i < count; i++) {
            lines.Add(new CParagraphLine(parent));
            lines.Last()->Serialize(archive, textVersion);
        }
        if (lines.IsEmpty()) {
            // Without a line there would be no place for the first character.
            lines.Add(new CParagraphLine(parent));
        }
    } else {
        for (const Brv::CPtr<CParagraphLine>& line : lines) {
            line->Serialize(archive, textVersion);
        }
    }
    Check();
}

void CParagraphLines::Check() const
{
    // Counts can come from an archive, and their sum could overflow an int.
    long long sum = 0;
    for (const Brv::CPtr<CParagraphLine>& line : lines) {
        Brv::Require(line->GetCharactersCount() >= 0, unitName);
        sum += line->GetCharactersCount();
    }
    Brv::Require(sum == textLength(), unitName);
}

} // namespace OldText
