/*
 * Keeps a text as a string, one parameter entry for each of its characters, and a list of lines
 * that cover the string without gaps. AddLetter and CloseLine work at the end, InsertLetter and
 * InsertLine at an index; they change the parameters and the string together and then bring the
 * lines into step. What can fail is done before the first change where possible. Loading rejects
 * parameters that don't match the string in number, but builds the lines anew if they don't fit
 * it.
 */
#include "Text/Content/Recognition/RecognizedText.h"

#include "BrevoObjects/ObjectArray.h"
#include "Interfaces/RecordHelpers.h"
#include "Text/Content/Recognition/RecognizedCharParams.h"

#include <algorithm>

namespace {

constexpr const wchar_t* unitName = L"Text/RecognizedText";
constexpr wchar_t lineBreak = L'\n';

using DocumentProcessing::ITextOrientation;

Brv::CPtr<ITextOrientation> createOrientation()
{
    return Brv::CreateObject<ITextOrientation>(L"DocumentProcessing.TextOrientation");
}

Brv::CPtr<ITextOrientation> createDefaultOrientation()
{
    const Brv::CPtr<ITextOrientation> orientation = createOrientation();
    orientation->SetKind(0);
    orientation->GetOrientation()->SetRotationType(DocumentProcessing::RT_NoRotation);
    return orientation;
}

const CRecognizedCharParams* checkedParams(const IRecognizedCharParams* params)
{
    return Brv::CheckedCast<CRecognizedCharParams>(params);
}

// A break may come in through CloseLine and InsertLine alone, because they also keep the lines in
// step with it.
void requireLetter(wchar_t letter)
{
    Brv::Require(letter != 0 && letter != lineBreak, unitName);
}

} // namespace

void CRecognizedTextLine::Add(const Brv::CRect& characterRect)
{
    charactersCount++;
    rect = Brv::CRect::UnionRect(rect, characterRect);
}

// Loading and storing share this order, so a change to it makes existing archives unreadable.
void CRecognizedTextLine::Serialize(Brv::CArchive& archive)
{
    archive.Serialize(rect);
    archive.Serialize(baseLine);
    archive.Serialize(firstCharIndex);
    archive.SerializeSmallValue(charactersCount);
}

CRecognizedText::CRecognizedText() :
    orientation(createDefaultOrientation())
{
}

CRecognizedText::CRecognizedText(const DocumentProcessing::CBlockId& block) :
    CRecognizedText()
{
    id.CreateAsGuid();
    blockId = block;
}

void CRecognizedText::SetTextOrientation(const ITextOrientation* newOrientation)
{
    Brv::Require(newOrientation != nullptr && newOrientation->IsDefined(), unitName);
    // The object is shared, not copied, so a later change made to it by another holder shows here
    // too.
    orientation = newOrientation;
}

CRecognizedTextLine* CRecognizedText::Line(int index)
{
    Brv::Require(index >= 0 && index < LineCount(), unitName);
    return lines[index];
}

void CRecognizedText::GetCharParams(int index, IRecognizedCharParams* params) const
{
    charParams.Get(index, Brv::CheckedCast<CRecognizedCharParams>(params));
}

void CRecognizedText::SetCharParams(int index, const IRecognizedCharParams* params)
{
    charParams.Set(index, checkedParams(params));
}

bool CRecognizedText::IsLigature(int index) const
{
    const Brv::CRect rect = GetRect(index);
    // Without this, neighbours that have no rectangle would count as a ligature.
    if (rect.IsEmpty()) {
        return false;
    }
    // Two letters read from one shape have the same rectangle, so both of them give true. The
    // bounds are tested first because GetRect raises an error outside the text.
    return (index + 1 < Length() && GetRect(index + 1) == rect) || (index >= 1 && GetRect(index - 1) == rect);
}

void CRecognizedText::AddLetter(wchar_t letter, const IRecognizedCharParams* params)
{
    requireLetter(letter);
    // appendCharacter leaves the letter uncounted; Add counts it and widens the line's rectangle.
    appendCharacter(letter, checkedParams(params)).Add(params->GetRect());
}

void CRecognizedText::CloseLine(const IRecognizedCharParams* params)
{
    CRecognizedTextLine& line = appendCharacter(lineBreak, checkedParams(params));
    // Of its letters alone.
    calcBaseLine(line);
    // The break is counted only now, since calcBaseLine goes up to End() and would take it into
    // the mean. It must be counted, or the next line wouldn't begin where this one ends.
    line.Add({});
}

void CRecognizedText::InsertLetter(wchar_t letter, const IRecognizedCharParams* params, int index)
{
    requireLetter(letter);
    // The end of the text is left to AddLetter, which can open a new line.
    Brv::Require(index >= 0 && index < Length(), unitName);
    insertCharacter(letter, checkedParams(params), index);
    const int lineIndex = getLineIndex(index);
    CRecognizedTextLine& line = *lines[lineIndex];
    line.Add(params->GetRect());
    moveLinesFrom(lineIndex + 1);
    calcBaseLine(line);
}

void CRecognizedText::ReplaceLetter(wchar_t letter, const IRecognizedCharParams* params, int index)
{
    requireLetter(letter);
    // A break can't be replaced, as its line would no longer end there.
    Brv::Require(index >= 0 && index < Length() && text[index] != lineBreak, unitName);
    const CRecognizedCharParams* const checked = checkedParams(params);
    // A text that others hold too takes memory to change.
    text.GetBuffer(Length());
    // Comes before the string changes, so that a failure leaves the old letter with its old
    // parameters.
    charParams.Set(index, checked);
    text.SetAt(index, letter);
}

void CRecognizedText::InsertLine(const IRecognizedCharParams* params, int index)
{
    Brv::Require(index >= 0 && index <= Length(), unitName);
    const int lineIndex = getLineIndex(index);
    // A line can't be inserted inside another. In "ab\ncde\nf" the indexes 0, 3 and 7 are
    // accepted; 4 is within a line, and 8 is behind a line that is still open.
    Brv::Require(lineIndex < LineCount() ? lines[lineIndex]->GetFirstCharIndex() == index : !isLineOpen(), unitName);
    const CRecognizedCharParams* const checked = checkedParams(params);
    const Brv::CPtr<CRecognizedTextLine> line(new CRecognizedTextLine(index));
    // The line and its place in the list are ready before the character goes in, so the list can
    // follow without needing memory.
    lines.Reserve(1);
    insertCharacter(lineBreak, checked, index);
    // Counted before the mean is taken, so the line gets the base line of the break, its one
    // character.
    line->Add({});
    calcBaseLine(*line);
    lines.InsertAt(line, lineIndex);
    // The new line already has its right beginning, so the move starts with the one behind it.
    moveLinesFrom(lineIndex + 1);
}

// All or nothing: the lines can follow without failing.
void CRecognizedText::insertCharacter(wchar_t character, const CRecognizedCharParams* params, int index)
{
    const int length = Length();
    // Grows the buffer ahead of time, and ReleaseBuffer puts the old length back. A failure in
    // charParams.Insert then leaves the text unchanged, and the last insertion finds its room.
    text.GetBuffer(length + 1);
    text.ReleaseBuffer(length);
    charParams.Insert(params, index);
    text.Insert(index, character);
}

CRecognizedTextLine& CRecognizedText::appendCharacter(wchar_t character, const CRecognizedCharParams* params)
{
    // Must be asked before the insertion, because it looks at the last character of the text.
    if (isLineOpen()) {
        insertCharacter(character, params, Length());
        return *lines.Last();
    }
    const Brv::CPtr<CRecognizedTextLine> line(new CRecognizedTextLine(Length()));
    lines.Reserve(1);
    insertCharacter(character, params, Length());
    lines.Add(line);
    // The list holds the line too, so the reference outlives the local pointer.
    return *line;
}

// They begin one character later.
void CRecognizedText::moveLinesFrom(int lineIndex)
{
    for (int i = lineIndex; i < LineCount(); i++) {
        lines[i]->SetFirstCharIndex(lines[i]->GetFirstCharIndex() + 1);
    }
}

int CRecognizedText::getLineIndex(int position) const
{
    if (position == Length()) {
        return LineCount();
    }
    const auto startsBehind = [](int index, const CRecognizedTextLine* line) { return index < line->GetFirstCharIndex(); };
    return static_cast<int>(std::upper_bound(lines.begin(), lines.end(), position, startsBehind) - lines.begin()) - 1;
}

// The mean of its characters, halves rounded away from 0.
void CRecognizedText::calcBaseLine(CRecognizedTextLine& line) const
{
    const int count = line.GetCharactersCount();
    long long sum = 0;
    for (int i = line.GetFirstCharIndex(); i < line.End(); i++) {
        sum += GetBaseLine(i);
    }
    // Division cuts towards 0, so the half needs the sign of the sum: 10 and 11 give (21 + 1) / 2
    // = 11, and -10 and -11 give (-21 - 1) / 2 = -11.
    const int half = sum > 0 ? count / 2 : -(count / 2);
    line.SetBaseLine(count > 0 ? static_cast<int>((sum + half) / count) : 0);
}

CSynthesisCharParams CRecognizedText::GetSynthesisCharParams(int index) const
{
    // Starts from defaults, which remain in the fields that the storage doesn't keep.
    CSynthesisCharParams params;
    characters().FillSynthesisParams(index, params);
    return params;
}

void CRecognizedText::SetPageStyleId(int index, int styleId)
{
    // Both identifiers share one entry, so the other one is read and written back with it.
    characters().SetStyleIds(index, { styleId, GetDocumentStyleId(index) });
}

void CRecognizedText::SetDocumentStyleId(int index, int styleId)
{
    // The page's identifier is written back unchanged, as in SetPageStyleId.
    characters().SetStyleIds(index, { GetPageStyleId(index), styleId });
}

void CRecognizedText::SetPagePdfStyleId(int index, int styleId)
{
    characters().SetPagePdfStyleId(index, styleId);
}

void CRecognizedText::SetRedaction(int index, bool isRedacted)
{
    unsigned& attributes = characters().Record(index).Attributes;
    attributes = isRedacted ? attributes | RecognizedRedactedAttribute : attributes & ~RecognizedRedactedAttribute;
}

void CRecognizedText::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(6);
    if (version >= 4) {
        CPropertySetImpl::Serialize(archive);
    }
    if (!archive.IsLoading()) {
        archive << *orientation;
    } else if (version >= 3) {
        // Loaded into a new object, since the present one is const and may be shared with others.
        const Brv::CPtr<ITextOrientation> loaded = createOrientation();
        archive >> *loaded;
        orientation = loaded;
    } else {
        // Older archives have a single value here. It is read to get past it, and the default
        // takes its place.
        archive.ReadSmallValue();
        orientation = createDefaultOrientation();
    }
    if (version >= 1) {
        archive.Serialize(flags);
    } else {
        flags = 0;
    }
    if (archive.IsLoading()) {
        archive.Read(&sessionId, sizeof(sessionId));
    } else {
        archive.Write(&sessionId, sizeof(sessionId));
    }
    if (version >= 5) {
        archive.SerializeSmallValue(textType);
    } else {
        textType = TT_DEFAULT;
    }
    if (version >= 6) {
        archive.Serialize(trashProbability);
    }
    SerializeIdentifier(archive, id, version, 0, 2);
    SerializeIdentifier(archive, blockId, version, 0, 2);
    // Holds for storing as well as loading: a text needs its block.
    Brv::Require(!blockId.IsNull(), unitName);

    if (!archive.IsLoading()) {
        archive << text;
        SerializeObjects(archive, lines, [] { return new CRecognizedTextLine; });
        archive << charParams;
        return;
    }
    try {
        loadCharacters(archive);
    } catch (...) {
        // A load that stops midway can leave the three with different lengths, so they are emptied
        // together. What was read before them stays.
        text = {};
        lines.DeleteAll();
        charParams.DeleteAll();
        throw;
    }
}

void CRecognizedText::loadCharacters(Brv::CArchive& archive)
{
    archive >> text;
    SerializeObjects(archive, lines, [] { return new CRecognizedTextLine; });
    archive >> charParams;
    // One index serves both, so a difference in number can't be repaired, unlike lines that don't
    // fit.
    if (charParams.Size() != Length()) {
        archive.RaiseBadArchive();
    }
    // Comes after the parameters are loaded, because makeLines reads rectangles and base lines
    // from them.
    if (!hasLinesOfText()) {
        makeLines();
    }
}

bool CRecognizedText::hasLinesOfText() const
{
    int begin = 0;
    for (const CRecognizedTextLine* const line : lines) {
        const int lastIndex = text.Find(lineBreak, begin);
        const int end = lastIndex >= 0 ? lastIndex + 1 : Length();
        // An empty stretch means that there are more lines than the text has. For "ab\ncd" the
        // lines must be [0, 3) and [3, 5), the last one without a break.
        if (begin == end || line->GetFirstCharIndex() != begin || line->GetCharactersCount() != end - begin) {
            return false;
        }
        begin = end;
    }
    // Fails if text is left behind the last line; an empty text without lines passes.
    return begin == Length();
}

// As they would have been recognized.
void CRecognizedText::makeLines()
{
    lines.DeleteAll();
    for (int i = 0; i < Length(); i++) {
        if (i == 0 || text[i - 1] == lineBreak) {
            lines.Add(new CRecognizedTextLine(i));
        }
        CRecognizedTextLine& line = *lines.Last();
        if (text[i] == lineBreak) {
            calcBaseLine(line);
            line.Add({});
        } else {
            line.Add(GetRect(i));
        }
    }
}

void CRecognizedText::Check() const
{
    charParams.Check();
    Brv::Require(charParams.Size() == Length(), unitName);
    // Compares beginnings and counts, not rectangles or base lines, which callers may set through
    // Line.
    Brv::Require(hasLinesOfText(), unitName);
}
