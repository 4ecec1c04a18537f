/*
 * Saves what an edit is about to alter and puts it back on Undo. The constructors read the old
 * state, so they have to run before the edit. Places are kept as plain indexes and positions, so
 * events must be undone in the reverse order of the edits, or they would hit other characters.
 * Deletions and changes of runs decide in takeIn whether they absorb the event that follows
 * instead of leaving it on its own.
 */
#include "Text/Model/TextUndoEvents.h"

namespace {

constexpr const wchar_t* unitName = L"Text/TextUndoEvents";

// Returns its argument, so that the check can stand in an initializer list. There it runs before
// the members initialized later, which already use the pointer.
template<class T>
T* checked(T* changed)
{
    Brv::Require(changed != nullptr, unitName);
    return changed;
}

// The end of the paragraph doesn't count as a character here: with a Length() of 5, positions 0 to
// 4 are accepted.
wchar_t characterAt(const CAbstractTextParagraph* paragraph, int position)
{
    Brv::Require(position >= 0 && position < paragraph->Length(), unitName);
    return paragraph->Text()[position];
}

} // namespace

CAbstractTextInsertParagraphUndoEvent::CAbstractTextInsertParagraphUndoEvent(CAbstractText* text, int index) :
    text(checked(text)),
    index(index)
{
}

void CAbstractTextInsertParagraphUndoEvent::Undo()
{
    const CAbstractText::CWholeEdit edit(*text);
    text->DeleteParagraph(index);
}

// The paragraph is fetched by its index, so it still has to be in the list. The check of the text
// comes first because that member is declared first.
CAbstractTextDeleteParagraphUndoEvent::CAbstractTextDeleteParagraphUndoEvent(CAbstractText* text, int index) :
    text(checked(text)),
    index(index),
    paragraph(text->Paragraph(index))
{
}

void CAbstractTextDeleteParagraphUndoEvent::Undo()
{
    const CAbstractText::CWholeEdit edit(*text);
    text->InsertParagraph(paragraph, index);
}

CAbstractParagraphInsertUndoEvent::CAbstractParagraphInsertUndoEvent(CAbstractTextParagraph* paragraph, int position,
    int length) :
    paragraph(checked(paragraph)),
    position(position),
    length(length)
{
    // Zero is accepted, unlike for a deletion.
    Brv::Require(length >= 0, unitName);
}

void CAbstractParagraphInsertUndoEvent::Undo()
{
    // The numbers are the start of the range, its end after the change and its end before it. For
    // 3 characters inserted at 4 they are 4, 4 and 7.
    paragraph->OwnerText().ReplaceRange(paragraph, position, position, position + length,
        [&] { paragraph->DeleteImpl(position, length); });
}

CAbstractParagraphDeleteUndoEvent::CAbstractParagraphDeleteUndoEvent(CAbstractTextParagraph* paragraph, int position,
    int length) :
    CMergingUndoEvent(checked(paragraph)),
    position(position),
    length(length),
    removed(paragraph->OwnerText().CopyForUndo(paragraph, position, length))
{
    // Undo and append read paragraph 0 of the copy alone, so the removed range must lie within one
    // paragraph.
    Brv::Require(length >= 1 && removed.Text->Count() == 1, unitName);
}

void CAbstractParagraphDeleteUndoEvent::Undo()
{
    object->InsertTextFromRealParagraph(position, removed.Text->Paragraph(0), removed.From, length);
}

// After a deletion the next character moves up to the same position, so deleting forwards at 5
// gives 5 again and merges. Deleting backwards gives 4 and stays an event of its own.
bool CAbstractParagraphDeleteUndoEvent::takeIn(const CAbstractParagraphDeleteUndoEvent& next, bool)
{
    if (next.length != 1 || next.position != position) {
        return false;
    }
    // Before the length grows: append compares with the old length to see whether the character
    // already stands behind the range.
    append(next.removed);
    length++;
    return true;
}

// One position comes behind the removed ones. When it doesn't stand there already, they move to a
// text of their own to take it in.
void CAbstractParagraphDeleteUndoEvent::append(const CTextRangeCopy& next)
{
    // With From 10 and length 2, a next copy from 12 of the same text needs no copying: the longer
    // length covers it.
    if (next.Text == removed.Text && next.From == removed.From + length) {
        return;
    }
    // Others use a shared text too, so it must not be changed. The new one holds just the removed
    // characters, from 0 on, and later calls append to it directly.
    if (removed.IsShared) {
        removed = { removed.Text->Paragraph(0)->GetRealRange(removed.From, length), 0, false };
    }
    CAbstractTextParagraph* const kept = removed.Text->Paragraph(0);
    // In a closed paragraph, Length() lies in front of its end, so the new character would come
    // before that end instead of behind it.
    Brv::Require(!kept->IsClosed(), unitName);
    kept->InsertTextFromRealParagraph(kept->Length(), next.Text->Paragraph(0), next.From, 1);
}

CAbstractParagraphReplaceUndoEvent::CAbstractParagraphReplaceUndoEvent(CAbstractTextParagraph* paragraph, int position) :
    paragraph(checked(paragraph)),
    position(position),
    oldCharacter(characterAt(paragraph, position))
{
}

void CAbstractParagraphReplaceUndoEvent::Undo()
{
    paragraph->ReplaceSymbol(position, oldCharacter);
}

CAbstractParagraphChangeEndUndoEvent::CAbstractParagraphChangeEndUndoEvent(CAbstractTextParagraph* paragraph) :
    paragraph(checked(paragraph)),
    wasClosed(paragraph->IsClosed())
{
}

void CAbstractParagraphChangeEndUndoEvent::Undo()
{
    if (paragraph->IsClosed() == wasClosed) {
        return;
    }
    // A line break and a paragraph end both take one position, so the range keeps its length: with
    // an End() of 8 it is 7 to 8 before and after.
    const int end = paragraph->End();
    paragraph->OwnerText().ReplaceRange(paragraph, end - 1, end, end, [&] {
        if (wasClosed) {
            paragraph->ReplaceLineBreakToParagraphBreak();
        } else {
            paragraph->ReplaceParagraphBreakToLineBreak();
        }
    });
}

CAbstractParagraphChangeParamsUndoEvent::CAbstractParagraphChangeParamsUndoEvent(CAbstractTextParagraph* paragraph) :
    CMergingUndoEvent(checked(paragraph)),
    snapshot(paragraph->OwnerText().SnapshotForUndo(paragraph))
{
}

void CAbstractParagraphChangeParamsUndoEvent::Undo()
{
    const CAbstractText::CWholeEdit edit(object->OwnerText());
    object->CopyParamsFrom(snapshot);
}

CAbstractParagraphChangeCharParamsUndoEvent::CAbstractParagraphChangeCharParamsUndoEvent(CAbstractTextParagraph* paragraph,
    int position, int length) :
    paragraph(checked(paragraph)),
    position(position),
    savedParams(paragraph->OwnerText().GetStyleStorage())
{
    Brv::Require(length >= 1, unitName);
    // Saved from 0 on, whatever the position: for 4 characters at 10, entries 0 to 3 are filled,
    // and Undo puts them back at 10. The size of the array stands for the length.
    savedParams.Insert(0, paragraph->CharParams(), position, length);
}

void CAbstractParagraphChangeCharParamsUndoEvent::Undo()
{
    paragraph->UpdateCharParamsArray(savedParams, position);
}

// The getter is passed in, so that one template serves both text fields and hyperlinks.
template<class T>
CAbstractParagraphChangeRunsUndoEvent<T>::CAbstractParagraphChangeRunsUndoEvent(CAbstractTextParagraph* paragraph, int position,
    int length, const CRuns& (CAbstractTextParagraph::*runs)() const) :
    CMergingUndoEvent<CAbstractParagraphChangeRunsUndoEvent, CAbstractTextParagraph>(checked(paragraph)),
    position(position)
{
    Brv::Require(length >= 1, unitName);
    savedRuns.InsertAt((paragraph->*runs)(), 0, position, length);
}

template<class T>
void CAbstractParagraphChangeRunsUndoEvent<T>::Undo()
{
    // Runs carry a count but no position, so the place is added up: runs of 3 and 2 saved at 10
    // are restored at 10 and 13.
    int runStart = position;
    savedRuns.ForEachRun(0, savedRuns.Size(), [&](const T& value, int count) {
        restore(*this->object, runStart, count, value);
        runStart += count;
    });
}

template<class T>
bool CAbstractParagraphChangeRunsUndoEvent<T>::takeIn(const CAbstractParagraphChangeRunsUndoEvent& next, bool isAllowed)
{
    // With 5 positions saved from 10 on, just an event at 15 fits. Its runs are appended, so the
    // saved ones stay without a gap.
    if (!isAllowed || next.position != position + savedRuns.Size()) {
        return false;
    }
    savedRuns.InsertAt(next.savedRuns, savedRuns.Size(), 0, next.savedRuns.Size());
    return true;
}

CAbstractParagraphChangeTextFieldsUndoEvent::CAbstractParagraphChangeTextFieldsUndoEvent(CAbstractTextParagraph* paragraph,
    int position, int length) :
    CAbstractParagraphChangeRunsUndoEvent(paragraph, position, length, &CAbstractTextParagraph::TextFields)
{
}

void CAbstractParagraphChangeTextFieldsUndoEvent::restore(CAbstractTextParagraph& paragraph, int position, int count,
    const CTextFieldAndString& field) const
{
    paragraph.SetTextField(position, count, field.Field, field.String);
}

CAbstractParagraphChangeHyperlinkUndoEvent::CAbstractParagraphChangeHyperlinkUndoEvent(CAbstractTextParagraph* paragraph,
    int position, int length) :
    CAbstractParagraphChangeRunsUndoEvent(paragraph, position, length, &CAbstractTextParagraph::Hyperlinks)
{
}

void CAbstractParagraphChangeHyperlinkUndoEvent::restore(CAbstractTextParagraph& paragraph, int position, int count,
    const CHyperlink& link) const
{
    paragraph.SetHyperlink(position, count, &link);
}
