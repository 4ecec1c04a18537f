#include "Text/Model/TextUndoEvents.h"

namespace {

constexpr const wchar_t* unitName = L"Text/TextUndoEvents";

template<class T>
T* checked(T* changed)
{
    Brv::Require(changed != nullptr, unitName, __LINE__);
    return changed;
}

wchar_t characterAt(const CAbstractTextParagraph* paragraph, int position)
{
    Brv::Require(position >= 0 && position < paragraph->Length(), unitName, __LINE__);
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
    text->DeleteParagraph(index);
}

CAbstractTextDeleteParagraphUndoEvent::CAbstractTextDeleteParagraphUndoEvent(CAbstractText* text, int index) :
    text(checked(text)),
    index(index),
    paragraph(text->Paragraph(index))
{
}

void CAbstractTextDeleteParagraphUndoEvent::Undo()
{
    text->InsertParagraph(paragraph, index);
}

CAbstractParagraphInsertUndoEvent::CAbstractParagraphInsertUndoEvent(CAbstractTextParagraph* paragraph, int position,
    int length) :
    paragraph(checked(paragraph)),
    position(position),
    length(length)
{
    Brv::Require(length >= 0, unitName, __LINE__);
}

void CAbstractParagraphInsertUndoEvent::Undo()
{
    paragraph->OwnerText().ReplaceRange(paragraph, position, position, position + length,
        [&] { paragraph->DeleteImpl(position, length); });
}

CAbstractParagraphDeleteUndoEvent::CAbstractParagraphDeleteUndoEvent(CAbstractTextParagraph* paragraph, int position,
    int length) :
    paragraph(checked(paragraph)),
    position(position),
    length(length),
    removed(paragraph->OwnerText().CopyForUndo(paragraph, position, length))
{
    Brv::Require(length >= 1 && removed.Text->Count() == 1, unitName, __LINE__);
}

void CAbstractParagraphDeleteUndoEvent::Undo()
{
    paragraph->InsertTextFromRealParagraph(position, removed.Text->Paragraph(0), removed.From, length);
}

bool CAbstractParagraphDeleteUndoEvent::MergeWithNext(IUndoEvent* next, int, Brv::CPtr<IUndoEvent>& merged)
{
    const auto* const deletion = dynamic_cast<CAbstractParagraphDeleteUndoEvent*>(next);
    if (deletion == nullptr || deletion->paragraph != paragraph || deletion->length != 1 || deletion->position != position) {
        return false;
    }
    append(deletion->removed);
    length++;
    merged = this;
    return true;
}

// One position comes behind the removed ones. When it doesn't stand there already, they move to a
// text of their own to take it in.
void CAbstractParagraphDeleteUndoEvent::append(const CTextRangeCopy& next)
{
    if (next.Text == removed.Text && next.From == removed.From + length) {
        return;
    }
    if (removed.IsShared) {
        removed = { removed.Text->Paragraph(0)->GetRealRange(removed.From, length), 0, false };
    }
    CAbstractTextParagraph* const kept = removed.Text->Paragraph(0);
    Brv::Require(!kept->IsClosed(), unitName, __LINE__);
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
    paragraph(checked(paragraph)),
    snapshot(paragraph->OwnerText().SnapshotsForUndo()->CreateParagraph())
{
    snapshot->CopyParamsFromImpl(paragraph, true);
    if (const IParagraphStyle* const style = paragraph->GetParagraphStyle()) {
        // An earlier event may have kept the style as it was then.
        const_cast<IParagraphStyle*>(snapshot->GetParagraphStyle())->CopyFrom(style);
    }
}

void CAbstractParagraphChangeParamsUndoEvent::Undo()
{
    paragraph->CopyParamsFrom(snapshot);
}

bool CAbstractParagraphChangeParamsUndoEvent::MergeWithNext(IUndoEvent* next, int isAllowed, Brv::CPtr<IUndoEvent>& merged)
{
    const auto* const change = dynamic_cast<CAbstractParagraphChangeParamsUndoEvent*>(next);
    if (isAllowed == 0 || change == nullptr || change->paragraph != paragraph) {
        return false;
    }
    merged = this;
    return true;
}

CAbstractParagraphChangeCharParamsUndoEvent::CAbstractParagraphChangeCharParamsUndoEvent(CAbstractTextParagraph* paragraph,
    int position, int length) :
    paragraph(checked(paragraph)),
    position(position),
    savedParams(paragraph->OwnerText().GetStyleStorage())
{
    Brv::Require(length >= 1, unitName, __LINE__);
    savedParams.Insert(0, paragraph->CharParams(), position, length);
}

void CAbstractParagraphChangeCharParamsUndoEvent::Undo()
{
    paragraph->UpdateCharParamsArray(savedParams, position);
}

template<class T>
CAbstractParagraphChangeRunsUndoEvent<T>::CAbstractParagraphChangeRunsUndoEvent(CAbstractTextParagraph* paragraph, int position,
    int length, const CRuns& (CAbstractTextParagraph::*runs)() const) :
    paragraph(checked(paragraph)),
    position(position)
{
    Brv::Require(length >= 1, unitName, __LINE__);
    savedRuns.Add((paragraph->*runs)(), position, length);
}

template<class T>
void CAbstractParagraphChangeRunsUndoEvent<T>::Undo()
{
    int runStart = position;
    for (const typename CRuns::CGroup& run : savedRuns.Groups()) {
        restore(*paragraph, runStart, run.RunLength, run.Value);
        runStart += run.RunLength;
    }
}

template<class T>
bool CAbstractParagraphChangeRunsUndoEvent<T>::MergeWithNext(IUndoEvent* next, int isAllowed, Brv::CPtr<IUndoEvent>& merged)
{
    const auto* const change = dynamic_cast<CAbstractParagraphChangeRunsUndoEvent*>(next);
    if (isAllowed == 0 || change == nullptr || change->paragraph != paragraph
        || change->position != position + savedRuns.Size()) {
        return false;
    }
    savedRuns.Add(change->savedRuns, 0, change->savedRuns.Size());
    merged = this;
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
