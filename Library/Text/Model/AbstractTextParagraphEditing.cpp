// The characters of a paragraph: inserting, deleting, splitting and joining.
#include "Text/Model/AbstractTextParagraph.h"

#include "Text/Model/AbstractText.h"
#include "Text/Model/CharParams.h"
#include "Text/Model/TextUndoEvents.h"

#include <algorithm>

namespace {

constexpr Brv::CErrorUnit unitName(L"Text/AbstractTextParagraph", 1);

// As a default argument, the line number is that of the caller, so an error names the check that
// failed and not this function.
void require(bool condition, int line = __builtin_LINE())
{
    Brv::Require(condition, unitName, line);
}

// The same value as in the type of startTabs, whose runs are declared with -1.
constexpr int noStartTab = -1;

// What can stand in a text.
void requireSymbol(wchar_t character)
{
    require(character != 0 && character != SpecialSymbols::ParagraphBreak);
}

// A character typed inside a run joins it; at the border of two runs it belongs to neither.
template<class T>
void insertJoining(CSparseRuns<T>& runs, int position)
{
    // Stays at the position when there is nothing behind it, so text added at the very end joins
    // no run. With a run over [2, 5), an insertion at 3 finds start 2 and joins; at 2 or at 5 the
    // run found starts right there, and the new position gets an empty value.
    int start = position;
    int length = 0;
    if (position < runs.Size()) {
        runs.GetRange(position, start, length);
    }
    if (start < position) {
        runs.InsertAt(runs.GetAt(position), position, 1);
    } else {
        runs.InsertAt(T(), position, 1);
    }
}

// All runs that another paragraph tells of, one after the other.
template<class T, class TGetValue>
void insertRunsOf(const IAbstractTextParagraph& source, void (IAbstractTextParagraph::*getRange)(int, int&, int&) const,
    CSparseRuns<T>& runs, int position, TGetValue getValue)
{
    const int count = FullLength(&source);
    for (int i = 0; i < count;) {
        int start = 0;
        int length = 0;
        (source.*getRange)(i, start, length);
        // The source is of an unknown class. A range of length 0 would keep the loop from ending,
        // and one that starts elsewhere or is too long would put the runs out of step with the
        // text.
        require(start == i && length >= 1 && length <= count - i);
        runs.InsertAt(getValue(i), position + i, length);
        i += length;
    }
}

} // namespace

// An insertion on its way through the paragraph's arrays. It is recorded for undo first; when it
// fails, all that already has the new positions loses them again. The lines come last: they
// change as a whole or not at all.
class CAbstractTextParagraph::CInsertion {
public:
    CInsertion(CAbstractTextParagraph& paragraph, int position, int count) :
        paragraph(paragraph),
        position(position),
        oldLength(paragraph.Length()),
        oldEnd(paragraph.End())
    {
        // A new paragraph is undone with its insertion into the text, so it records nothing of its
        // own.
        if (IUndoStack* const stack = paragraph.isNew() ? nullptr : paragraph.OwnerText().GetUndoStack()) {
            event = new CAbstractParagraphInsertUndoEvent(&paragraph, position, count);
            stack->AddEvent(event);
        }
    }
    CInsertion(const CInsertion&) = delete;
    CInsertion& operator=(const CInsertion&) = delete;
    ~CInsertion()
    {
        if (isFinished) {
            return;
        }
        // The event is already on the undo stack and stays there. It must not remove positions
        // that are taken back here.
        if (event != nullptr) {
            event->SetNothingInserted();
        }
        // Each array is cut by what it has grown, so it doesn't matter which step failed. With 4
        // old positions and 3 to insert, an array that got them has 7 and loses 3 at the position;
        // one that was not reached has 4 and loses none. The text is measured by its old length,
        // as it has no character for the end.
        paragraph.text.Delete(position, paragraph.Length() - oldLength);
        paragraph.charParams.Delete(position, paragraph.charParams.Size() - oldEnd);
        shorten(paragraph.hyperlinks);
        shorten(paragraph.textFields);
        shorten(paragraph.startTabs);
    }
    void Finish()
    {
        // Set before the check: by now the lines have changed too, and taking back only the other
        // arrays would leave them out of step.
        isFinished = true;
        paragraph.checkEnd();
    }

private:
    CAbstractTextParagraph& paragraph;
    const int position;
    const int oldLength;
    const int oldEnd;
    Brv::CPtr<CAbstractParagraphInsertUndoEvent> event;
    bool isFinished = false;

    template<class TRuns>
    void shorten(TRuns& runs)
    {
        runs.DeleteAt(position, runs.Size() - oldEnd);
    }
};

void CAbstractTextParagraph::requireInsertionPoint(int position) const
{
    require(position >= 0 && position <= Length());
}

// After this the characters can change within the length without taking memory, also when the
// text was shared.
void CAbstractTextParagraph::makeTextPrivate(int length)
{
    const int oldLength = Length();
    text.GetBuffer(length);
    text.ReleaseBuffer(oldLength);
}

void CAbstractTextParagraph::Insert(int position, wchar_t character, const ICharParams* params)
{
    requireSymbol(character);
    // A tab needs a start position, which only InsertTab takes.
    require(character != SpecialSymbols::Tab);
    insertCharacter(position, character, params, noStartTab);
}

void CAbstractTextParagraph::InsertTab(int position, int startTab, const ICharParams* params)
{
    insertCharacter(position, SpecialSymbols::Tab, params, startTab);
}

void CAbstractTextParagraph::insertCharacter(int position, wchar_t character, const ICharParams* params, int startTab)
{
    requireInsertionPoint(position);
    require(params != nullptr);
    // An insertion replaces the empty range at the position, so the old end is the position
    // itself.
    OwnerText().ReplaceRange(this, position, position + 1, position, [&] { InsertImpl(position, character, params, startTab); });
}

void CAbstractTextParagraph::InsertImpl(int position, wchar_t character, const ICharParams* params, int startTab)
{
    const bool closes = character == SpecialSymbols::ParagraphBreak;
    requireInsertionPoint(position);
    // The insertion point is at most Length(), and a closed paragraph has End() one behind that.
    // So a break is accepted only at the end of an open paragraph, and none can be closed twice.
    require(params != nullptr && (!closes || position == End()));
    CInsertion insertion(*this, position, 1);
    charParams.Insert(position, params, 1);
    startTabs.InsertAt(startTab, position, 1);
    insertJoining(hyperlinks, position);
    insertJoining(textFields, position);
    if (closes) {
        // The break gets an entry in each array but no character. An open "abc" with 3 positions
        // still has 3 characters afterwards, and End() becomes 4 because the paragraph is now
        // closed.
        lines->SetOverflowedTail(false);
    } else {
        text.Insert(position, character);
        lines->Insert(position, character == SpecialSymbols::LineBreak);
    }
    insertion.Finish();
}

IAbstractTextParagraph* CAbstractTextParagraph::InsertParagraphBreak(int position, const ICharParams* params)
{
    requireInsertionPoint(position);
    require(params != nullptr);
    // Only an open paragraph gets here. There is nothing behind the position to move, so it is
    // closed in place and no new paragraph comes about.
    if (position == End()) {
        insertCharacter(position, SpecialSymbols::ParagraphBreak, params, noStartTab);
        SetOverflowedTail(false);
        return nullptr;
    }
    charParams.Prepare(params);
    CAbstractText& ownerText = OwnerText();
    // The tail takes its content from this paragraph, so it has to be made before the characters
    // are deleted below.
    CAbstractTextParagraph* const tail = ownerText.insertTailOf(this, position, placeInOwnerText() + 1);
    if (position == 0) {
        // Nothing is left here that a drop cap could cover. The tail is already made, so this
        // comes too late to affect it.
        SetDropCapLength(0);
    }
    const int oldEnd = End();
    // Deleting up to the old end opens the paragraph, which InsertImpl needs to close it again. A
    // closed "abcd" split at 1 has 5 positions: 4 go, "a" is left open with End() 1, and the break
    // at 1 makes it 2. An open one loses only 3 and ends the same way.
    ownerText.ReplaceRange(this, position, position + 1, oldEnd, [&] {
        DeleteImpl(position, oldEnd - position);
        InsertImpl(position, SpecialSymbols::ParagraphBreak, params, noStartTab);
    });
    require(End() == position + 1);
    return tail;
}

int CAbstractTextParagraph::placeInOwnerText() const
{
    const int index = OwnerText().findParagraph(this);
    // A paragraph that was deleted or not yet inserted has no neighbours, so it can be neither
    // split nor joined.
    require(index != -1);
    return index;
}

void CAbstractTextParagraph::InsertText(int position, const IAbstractText* source)
{
    OwnerText().InsertText(placeInOwnerText(), position, source);
}

void CAbstractTextParagraph::Delete(int position, int count)
{
    requireRange(position, count);
    if (count == 0) {
        return;
    }
    CAbstractText& ownerText = OwnerText();
    const int rangeEnd = position + count;
    // The end is not touched, so the neighbours stay out of it.
    if (rangeEnd < End()) {
        ownerText.ReplaceRange(this, position, position, rangeEnd, [&] { DeleteImpl(position, count); });
        return;
    }
    const int index = placeInOwnerText();
    if (position == 0) {
        ownerText.DeleteParagraph(index);
        return;
    }
    // Without its end the paragraph goes on with the next one.
    const Brv::CPtr<CAbstractTextParagraph> next(index + 1 < ownerText.Count() ? ownerText.Paragraph(index + 1) : nullptr);
    const int joined = next != nullptr ? next->End() : 0;
    // Listeners hear of the deletion and the joining as one replacement. Deleting 2 positions at 2
    // from a closed "abc" before a closed "de" takes "c" and the end, then brings 3 positions: the
    // range [2, 4) becomes [2, 5), and the text is "abde", closed by the end of the next
    // paragraph.
    ownerText.ReplaceRange(this, position, position + joined, rangeEnd, [&] {
        DeleteImpl(position, count);
        // Without a next paragraph the source is null and the count 0; the operation returns
        // before it looks at the source.
        InsertTextFromRealParagraphImpl(position, next, 0, joined);
    });
    if (next != nullptr) {
        SetOverflowedTail(next->HasOverflowedTail());
        // Only now, since the text was copied from there. The index still holds: nothing above has
        // changed the list.
        ownerText.DeleteParagraph(index + 1);
    }
}

void CAbstractTextParagraph::DeleteImpl(int position, int count)
{
    requireRange(position, count);
    if (count == 0) {
        return;
    }
    // The end counts as a position but has no character: 3 positions from 1 of a closed "abc" are
    // 2 characters. Of 1500 characters, deleting 1000 makes a new text below, deleting 900 cuts
    // the old one, and deleting all of them always makes a new one.
    const int characters = std::min(count, Length() - position);
    // After recording nothing takes memory: what is recorded happens.
    if (isMostOf(characters, Length())) {
        // What is left of a long text must not keep the memory of all of it.
        Brv::CUnicodeString rest = text.Mid(0, position) + text.Mid(position + characters, Length());
        record<CAbstractParagraphDeleteUndoEvent>(position, count);
        text.Swap(rest);
    } else {
        // When only the end goes, the text doesn't change and may stay shared.
        if (characters > 0) {
            makeTextPrivate(Length());
        }
        record<CAbstractParagraphDeleteUndoEvent>(position, count);
        text.Delete(position, characters);
    }
    charParams.Delete(position, count);
    startTabs.DeleteAt(position, count);
    hyperlinks.DeleteAt(position, count);
    textFields.DeleteAt(position, count);
    // The count includes the end if that is deleted. The lines must then open the paragraph, or
    // checkEnd would find End() one too large.
    lines->Delete(position, count);
    checkEnd();
}

void CAbstractTextParagraph::ReplaceSymbol(int position, wchar_t character)
{
    require(position >= 0 && position < Length());
    requireSymbol(character);
    // The same character again is no change: no notification and no step to undo.
    if (text[position] == character) {
        return;
    }
    OwnerText().ReplaceRange(this, position, position + 1, position + 1, [&] { ReplaceSymbolImpl(position, character); });
}

void CAbstractTextParagraph::ReplaceSymbolImpl(int position, wchar_t character)
{
    require(position >= 0 && position < Length());
    requireSymbol(character);
    record<CAbstractParagraphReplaceUndoEvent>(position);
    makeTextPrivate(Length());
    const bool isLineBreak = character == SpecialSymbols::LineBreak;
    // The lines care only whether a character is a line break. Replacing "a" by "b" leaves them
    // alone.
    if (isLineBreak != (text[position] == SpecialSymbols::LineBreak)) {
        // The insertion first: it can fail.
        lines->Insert(position, isLineBreak);
        // The old character has moved one place on by the insertion.
        lines->Delete(position + 1, 1);
    }
    text.SetAt(position, character);
    checkEnd();
}

// A closed source brings an end, which can only stand at the end of an open paragraph.
void CAbstractTextParagraph::requireSource(int position, const IAbstractTextParagraph* source) const
{
    requireInsertionPoint(position);
    require(source != nullptr && source != this);
    require(source->Lines()->HasOverflowedTail() || position == End());
}

void CAbstractTextParagraph::InsertTextFromAbstractParagraph(int position, const IAbstractTextParagraph* source)
{
    requireSource(position, source);
    const int count = FullLength(source);
    if (count == 0) {
        return;
    }
    if (dynamic_cast<const CAbstractTextParagraph*>(source) == nullptr) {
        // A paragraph of another kind can show this one: it would change while it is copied.
        const Brv::CPtr<CAbstractText> copy(new CAbstractText(OwnerText().GetStyleStorage()));
        copy->insertCopyOf(source, 0);
        // The copy is a paragraph of this class, so the second call goes straight to the change.
        // Listeners hear nothing until the copy is complete.
        InsertTextFromAbstractParagraph(position, copy->Paragraph(0));
        return;
    }
    OwnerText().ReplaceRange(this, position, position + count, position,
        [&] { InsertTextFromAbstractParagraphImpl(position, source); });
}

void CAbstractTextParagraph::InsertTextFromAbstractParagraphImpl(int position, const IAbstractTextParagraph* source)
{
    requireSource(position, source);
    const int count = FullLength(source);
    if (count == 0) {
        return;
    }
    // A paragraph of this class gives its arrays directly; others are read through their interface
    // below.
    if (const auto* const real = dynamic_cast<const CAbstractTextParagraph*>(source)) {
        insertRange(position, *real, 0, count);
        return;
    }
    CInsertion insertion(*this, position, count);
    text.Insert(position, source->Text());
    insertRunsOf(*source, &IAbstractTextParagraph::GetHyperlinkRange, hyperlinks, position,
        [&](int i) { return CHyperlink(source->GetHyperlink(i)); });
    insertRunsOf(*source, &IAbstractTextParagraph::GetTextFieldRange, textFields, position,
        [&](int i) { return CTextFieldAndString(source->GetTextField(i), source->GetTextFieldString(i)); });
    CCharParams params;
    // All positions get the same parameters first, so that the array has its full length; then the
    // loop overwrites them group by group.
    charParams.Insert(position, &params, count);
    for (int i = 0; i < count;) {
        source->GetCharParams(i, &params);
        const int next = source->NextGroup(i, CPF_CharParams, 0);
        // Without progress the loop would not end, and a group beyond the count would change
        // characters behind the inserted ones.
        require(next > i && next <= count);
        charParams.Set(position + i, next - i, &params, CPF_CharParams, 0);
        i = next;
    }
    for (int i = 0; i < count; i++) {
        startTabs.InsertAt(source->GetStartTabPosition(i), position + i, 1);
    }
    // These bring the end of a closed source as well: its text has no character for it, and Finish
    // would fail if the paragraph stayed open.
    lines->InsertLines(position, source->Lines());
    insertion.Finish();
}

// The position behind the end of a closed paragraph is one too: the text follows a line break there.
void CAbstractTextParagraph::requireSourceRange(int position, const CAbstractTextParagraph* source, int from, int count) const
{
    require(source != nullptr && source != this);
    source->requireRange(from, count);
    require(position >= 0 && position <= End());
    const bool bringsEnd = count > 0 && source->isEndInCopies(from + count - 1);
    // An end can't stand in the middle: the positions behind it would belong to no paragraph.
    require(!bringsEnd || position == End());
}

void CAbstractTextParagraph::InsertTextFromRealParagraph(int position, const CAbstractTextParagraph* source, int from, int count)
{
    if (count <= 0) {
        return;
    }
    requireSourceRange(position, source, from, count);
    // With the end that turns into a line break, if the text comes behind it.
    const int start = std::min(position, Length());
    // Behind a closed "ab" the position is 3 and the start 2: listeners hear that [2, 3), the
    // former end, became [2, 3 + count).
    OwnerText().ReplaceRange(this, start, position + count, position,
        [&] { InsertTextFromRealParagraphImpl(position, source, from, count); });
}

void CAbstractTextParagraph::InsertTextFromRealParagraphImpl(int position, const CAbstractTextParagraph* source, int from,
    int count)
{
    if (count <= 0) {
        return;
    }
    requireSourceRange(position, source, from, count);
    if (position > Length()) {
        // The position stays valid, because the line break takes the place of the end and End()
        // doesn't change.
        ReplaceParagraphBreakToLineBreak();
    }
    insertRange(position, *source, from, count);
}

void CAbstractTextParagraph::insertRange(int position, const CAbstractTextParagraph& source, int from, int count)
{
    // Only the last position is looked at, so a range must not run across an end that
    // KeepEndAsCharacter left in the middle.
    const bool bringsEnd = source.isEndInCopies(from + count - 1);
    // The end is copied in the arrays but not as a character, also where the source keeps it as
    // one. Three positions of "ab" with a kept end give 2 characters and a closed paragraph with
    // End() 3.
    const int characters = bringsEnd ? count - 1 : count;
    CInsertion insertion(*this, position, count);
    text.Insert(position, source.text, from, characters);
    hyperlinks.InsertAt(source.hyperlinks, position, from, count);
    textFields.InsertAt(source.textFields, position, from, count);
    charParams.Insert(position, source.charParams, from, count);
    startTabs.InsertAt(source.startTabs, position, from, count);
    lines->InsertLines(position, *source.lines, from, characters, false);
    if (bringsEnd) {
        lines->SetOverflowedTail(false);
    }
    insertion.Finish();
}

Brv::CPtr<CAbstractText> CAbstractTextParagraph::GetRealRange(int from, int count) const
{
    const Brv::CPtr<CAbstractText> range(new CAbstractText(OwnerText().GetStyleStorage()));
    range->InsertEmptyParagraph(0);
    // The new paragraph is empty and open, so position 0 is also its end, and a range that brings
    // an end fits.
    range->Paragraph(0)->InsertTextFromRealParagraphImpl(0, this, from, count);
    return range;
}

void CAbstractTextParagraph::CopyAbstractParagraph(const IAbstractTextParagraph* source)
{
    require(source != nullptr && End() == 0);
    CopyParamsFromImpl(source, true);
    InsertTextFromAbstractParagraphImpl(0, source);
}

void CAbstractTextParagraph::ReplaceParagraphBreakToLineBreak()
{
    require(IsClosed());
    const int position = Length();
    // Takes the memory for the additional character before the event is recorded.
    makeTextPrivate(position + 1);
    record<CAbstractParagraphChangeEndUndoEvent>();
    lines->Insert(position, true);
    lines->SetOverflowedTail(true);
    // The arrays per position need no change: a closed "ab" has 3 positions, and so has the open
    // text of "ab" and a line break.
    text += SpecialSymbols::LineBreak;
    checkEnd();
}

void CAbstractTextParagraph::ReplaceLineBreakToParagraphBreak()
{
    // The last character. In an empty paragraph this is -1, which the next check refuses before
    // the text is read.
    const int position = Length() - 1;
    require(!IsClosed() && position >= 0 && text[position] == SpecialSymbols::LineBreak);
    makeTextPrivate(Length());
    record<CAbstractParagraphChangeEndUndoEvent>();
    lines->Delete(position, 1);
    lines->SetOverflowedTail(false);
    text.Delete(position, 1);
    checkEnd();
}

void CAbstractTextParagraph::KeepEndAsCharacter()
{
    if (IsClosed()) {
        // Loading refuses a text with this character, so a paragraph that went through here can't
        // be stored and read back. An open one has no end to keep and stays as it is.
        text += SpecialSymbols::ParagraphBreak;
        lines->Insert(Length() - 1, false);
        lines->SetOverflowedTail(true);
    }
}

bool CAbstractTextParagraph::isEndInCopies(int position) const
{
    // The end is the position without a character, or one that was kept as a character. The length
    // is compared first, since the text must not be read behind its last character.
    return position >= Length() || text[position] == SpecialSymbols::ParagraphBreak;
}
