/*
 * Keeps the borders of a paragraph's lines in step with edits of its text, without seeing the text
 * except in CheckValid. While the array is empty, length alone describes the single line; once
 * allLines has made an object, lines and length must change together. Insertions of characters and
 * of other paragraphs both end in insertPositions, which gets new lines with only their starts
 * filled in and works out the counts. The overflow flags tell whether the paragraph is open at its
 * ends, and an open tail means that there is no end position to count.
 */
#include "Text/Model/TextLines.h"

#include "Text/Model/IAbstractText.h"

#include <algorithm>
#include <climits>
#include <utility>

namespace {

constexpr const wchar_t* unitName = L"Text/TextLines";

// These bits are written to archives, so their values must stay.
constexpr unsigned overflowedHeadFlag = 0x1;
constexpr unsigned overflowedTailFlag = 0x2;

} // namespace

// Turns the short form into a real line object. It relies on length being that of the text before
// the running edit, so callers change length afterwards.
Brv::CObjectArray<CTextLine>& CTextLines::allLines() const
{
    if (isSingle()) {
        // Most paragraphs have few lines: the array starts without spare places.
        lines.SetBufferSize(1);
        lines.Add(new CTextLine(0, length));
    }
    return lines;
}

void CTextLines::CopyFrom(const ITextLines* other)
{
    Brv::Require(other != nullptr && other->Count() > 0, unitName);
    Brv::CObjectArray<CTextLine> copies;
    copies.SetBufferSize(other->Count());
    for (int i = 0; i < other->Count(); i++) {
        const ITextLine* const line = other->Item(i);
        copies.Add(new CTextLine(line->GetFirstCharIndex(), line->GetCharactersCount()));
    }
    // The copies are complete before anything is replaced, so a failure up to here leaves the old
    // lines in place.
    lines = std::move(copies);
    length = lines.Last()->End();
    hasOverflowedHead = other->HasOverflowedHead();
    hasOverflowedTail = other->HasOverflowedTail();
}

int CTextLines::GetLineByPos(int position) const
{
    Brv::Require(position >= 0, unitName);
    if (position == length) {
        return Count() - 1;
    }
    if (isSingle()) {
        return position < length ? 0 : 1;
    }
    // The line found is the first one not before the position. With lines [0, 4) and [4, 6),
    // position 4 gives the second. The test of First stops at an empty line that starts at the
    // position instead of passing it. Beyond the text every line is before the position, which
    // gives Count().
    const auto isBefore = [position](const CTextLine* line) { return line->First < position && line->End() <= position; };
    return static_cast<int>(std::ranges::partition_point(lines, isBefore) - lines.begin());
}

void CTextLines::shiftLines(int index, int offset)
{
    for (; index < Count(); index++) {
        lines[index]->First += offset;
    }
}

// The line at the position takes the new ones in: they say where they start, and what stood
// behind the position ends the last of them.
void CTextLines::insertPositions(int position, int count, const Brv::CObjectArray<CTextLine>& newLines)
{
    const int first = GetLineByPos(position);
    Brv::Require(first < Count(), unitName);
    // Plain characters in a single line need no object, only a greater length.
    if (isSingle() && newLines.IsEmpty()) {
        length += count;
        return;
    }
    int end = allLines()[first]->End() + count;
    lines.InsertAt(newLines, first + 1);
    const int last = first + newLines.Size();
    shiftLines(last + 1, count);
    // Goes backwards, as each line ends where the next one starts. A ⏎ put at 4 into [0, 10)
    // brings a line starting at 5; the end is 11, so that line gets 6 characters and the first one
    // 5.
    for (int i = last; i >= first; i--) {
        lines[i]->Count = end - lines[i]->First;
        end = lines[i]->First;
    }
    length += count;
}

void CTextLines::Insert(int position, bool isLineBreak)
{
    Brv::CObjectArray<CTextLine> newLines;
    if (isLineBreak) {
        newLines.Add(new CTextLine(position + 1, 0));
    }
    insertPositions(position, 1, newLines);
}

void CTextLines::Delete(int position, int count)
{
    if (count < 1) {
        return;
    }
    Brv::Require(position >= 0 && count <= fullLength() - position, unitName);
    int end = position + count;
    // The range takes in the end position, which is no character: the paragraph opens, and only
    // real characters are subtracted from the length.
    if (end > length) {
        hasOverflowedTail = true;
        end = length;
    }
    if (isSingle()) {
        length -= end - position;
        return;
    }
    const int first = GetLineByPos(position);
    int last = GetLineByPos(end);
    // When nothing is left of the lines, the next one takes their place.
    if (lines[last]->End() == end && last + 1 < Count()) {
        last++;
    }
    // The first line absorbs what remains of the last one. Deleting 3 positions at 2 from [0, 4)
    // [4, 6) [6, 10) has end 5 and leaves 6 - 3 - 0 = 3 characters, so the lines become [0, 3) [3,
    // 7).
    lines[first]->Count = lines[last]->End() - (end - position) - lines[first]->First;
    lines.DeleteAt(first + 1, last - first);
    shiftLines(first + 1, position - end);
    length -= end - position;
}

void CTextLines::InsertLines(int position, const CTextLines& source, int from, int count, bool endAsCharacter)
{
    Brv::Require(&source != this, unitName);
    Brv::Require(from >= 0 && count >= 0 && count <= source.fullLength() - from, unitName);
    const bool isBehindEnd = !hasOverflowedTail && position == fullLength();
    const bool isAppended = isBehindEnd || (hasOverflowedTail && position == length);
    int end = from + count;
    const bool hasEnd = end > source.length;
    // Only here does the end position of the source stay an end position; it then leaves the range
    // and is not counted as a character.
    const bool isClosing = hasEnd && isAppended && !endAsCharacter;
    if (isClosing) {
        end--;
    }
    Brv::CObjectArray<CTextLine> newLines;
    if (isBehindEnd) {
        newLines.Add(new CTextLine(position, 0));
    }
    // A new line starts behind each line of the source that ends in the range; the last one ends
    // with the end position.
    for (int i = source.isSingle() ? 0 : source.GetLineByPos(from); i + 1 < source.Count(); i++) {
        const int lineEnd = source.lines[i]->End();
        if (lineEnd > end) {
            break;
        }
        if (lineEnd > from) {
            newLines.Add(new CTextLine(position + lineEnd - from, 0));
        }
    }
    if (hasEnd && !isClosing) {
        newLines.Add(new CTextLine(position + end - from, 0));
    }
    // The end position that the text stands behind is now a character too.
    const int ownEnd = isBehindEnd ? 1 : 0;
    // Appending a closed "cd" to a closed "ab" comes in at 3. The own end at 2 becomes a ⏎, so 3
    // positions go in at 2 and a line starts at 3: [0, 3) [3, 5), still closed.
    insertPositions(position - ownEnd, end - from + ownEnd, newLines);
    if (isAppended) {
        hasOverflowedTail = !isClosing;
    }
}

void CTextLines::InsertLines(int position, const ITextLines* source)
{
    if (const auto* const own = dynamic_cast<const CTextLines*>(source)) {
        InsertLines(position, *own, 0, own->fullLength(), false);
    } else {
        // Lines of another class are copied first, since the insertion reads the private array and
        // length of its source.
        const CTextLines copy(source);
        InsertLines(position, copy, 0, copy.fullLength(), false);
    }
}

void CTextLines::CheckValid(const Brv::CUnicodeString& text) const
{
    int position = 0;
    for (int i = 0; i < Count(); i++) {
        const CTextLine& line = *allLines()[i];
        const bool isLast = i + 1 == Count();
        Brv::Require(line.First == position && line.Count >= 0 && line.Count <= text.Length() - position, unitName);
        for (; position < line.End(); position++) {
            // A ⏎ may stand only at the end of a line that has another behind it, so a text ending
            // in ⏎ needs an empty last line.
            const bool canBreak = position + 1 == line.End() && !isLast;
            Brv::Require(canBreak || text[position] != SpecialSymbols::LineBreak, unitName);
        }
    }
    Brv::Require(Count() > 0 && position == length && length == text.Length(), unitName);
}

void CTextLines::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    if (archive.IsLoading()) {
        load(archive, version);
        return;
    }
    archive << ((hasOverflowedHead ? overflowedHeadFlag : 0) | (hasOverflowedTail ? overflowedTailFlag : 0));
    archive << Count();
    // The length stands for the count of the only line, and the loop below then has nothing to
    // write. Both forms of a single line look the same in the archive.
    if (isSingle()) {
        archive << length;
    }
    for (const Brv::CPtr<CTextLine>& line : lines) {
        archive << line->Count;
    }
}

void CTextLines::load(Brv::CArchive& archive, int version)
{
    unsigned flags = 0;
    if (version >= 1) {
        archive >> flags;
    }
    const int lineCount = archive.ReadCount(sizeof(lines[0]));
    if (lineCount < 1) {
        archive.RaiseBadArchive();
    }
    Brv::CObjectArray<CTextLine> loaded;
    loaded.SetBufferSize(lineCount > 1 ? lineCount : 0);
    int position = 0;
    for (int i = 0; i < lineCount; i++) {
        int count = 0;
        archive >> count;
        // There must be a number for the end position too.
        if (count < 0 || count > INT_MAX - 1 - position) {
            archive.RaiseBadArchive();
        }
        // A single line stays without an object; its count ends up in length.
        if (lineCount > 1) {
            loaded.Add(new CTextLine(position, count));
        }
        position += count;
        if (version < 1) {
            // Each line has a flag, but only the last one's says something.
            bool isOpen = false;
            archive >> isOpen;
            flags = isOpen ? overflowedTailFlag : 0;
        }
    }
    // The members change only after the whole archive was read, so bad data found above leaves the
    // old lines untouched.
    lines = std::move(loaded);
    length = position;
    hasOverflowedHead = (flags & overflowedHeadFlag) != 0;
    hasOverflowedTail = (flags & overflowedTailFlag) != 0;
}
