/*
 * Keeps the ordered list of a text's paragraphs and makes new ones with that text as parent.
 * Paragraphs that leave through Delete are released from the undo stack and handed to the caller,
 * and PutBack can return such a paragraph to the list. Parameters may be shared between
 * paragraphs, so PutBack settles who owns them before it inserts.
 */
#include "OldText/Paragraphs.h"

#include "OldText/Text.h"

#include <algorithm>

namespace OldText {

namespace {

constexpr const wchar_t* unitName = L"OldText/OldTextParagraphs";

} // namespace

int CParagraphs::Find(const IParagraph* paragraph) const
{
    for (int i = 0; i < paragraphs.Size(); i++) {
        // Compares identity, not content; an equal copy is not found.
        if (paragraphs[i].Ptr() == paragraph) {
            return i;
        }
    }
    return -1;
}

bool CParagraphs::HasParams(const IParagraphParams* params) const
{
    return std::any_of(paragraphs.begin(), paragraphs.end(),
        [params](const Brv::CPtr<CParagraph>& paragraph) { return paragraph->Params() == params; });
}

void CParagraphs::Insert(int index, const IParagraph* source)
{
    Brv::Require(index >= 0 && index <= Count(), unitName);
    CText* const text = parent.Get(unitName);
    // Without a source the new paragraph starts out empty, otherwise it is a copy.
    const Brv::CPtr<CParagraph> paragraph(source == nullptr ? new CParagraph(text)
                                                            : new CParagraph(text, Brv::CheckedCast<CParagraph>(source)));
    paragraphs.InsertAt(paragraph, index);
}

void CParagraphs::Insert(int index, const IParagraph* source, int from, int count)
{
    Brv::Require(index >= 0 && index <= Count(), unitName);
    paragraphs.InsertAt(new CParagraph(parent.Get(unitName), Brv::CheckedCast<CParagraph>(source), from, count), index);
}

void CParagraphs::PutBack(int index, CParagraph* paragraph)
{
    Brv::Require(index >= 0 && index <= Count() && Find(paragraph) == -1, unitName);
    // Asked before the insertion, since afterwards the paragraph itself would be found as a user
    // of its parameters.
    if (HasParams(paragraph->Params())) {
        // Its paragraph was joined with others, which have kept them.
        paragraph->MakeOwnParams();
    } else {
        paragraph->ReleaseUndoStack();
        paragraph->AttachUndoStack(parent.Get(unitName)->GetUndoStack());
    }
    paragraphs.InsertAt(paragraph, index);
}

void CParagraphs::Delete(int index, int count, Brv::CObjectArray<CParagraph>& removed)
{
    // The subtraction cannot overflow, as index + count could with a huge count.
    Brv::Require(index >= 0 && count >= 0 && index <= Count() - count, unitName);
    for (int i = index; i < index + count; i++) {
        // The caller's array takes hold of the paragraph before the list lets go of it.
        removed.Add(paragraphs[i]);
        paragraphs[i]->ReleaseUndoStack();
    }
    paragraphs.DeleteAt(index, count);
}

void CParagraphs::AttachUndoStack(IUndoStack* stack)
{
    for (const Brv::CPtr<CParagraph>& paragraph : paragraphs) {
        paragraph->AttachUndoStack(stack);
    }
}

void CParagraphs::Serialize(Brv::CArchive& archive, int textVersion)
{
    int count = Count();
    archive.SerializeSmallValue(count);
    if (archive.IsStoring()) {
        for (const Brv::CPtr<CParagraph>& paragraph : paragraphs) {
            paragraph->Serialize(archive, textVersion);
        }
        return;
    }
    CText* const text = parent.Get(unitName);
    Brv::CObjectArray<CParagraph> removed;
    // Loading replaces the whole list. The old paragraphs are released from the undo stack, and
    // the local array holds them until loading ends.
    Delete(0, Count(), removed);
    archive.CheckCount(std::max(count, 0));
    for (int i = 0; i < count; i++) {
        const Brv::CPtr<CParagraph> paragraph(new CParagraph(text));
        paragraph->Serialize(archive, textVersion);
        // Added only once it is read, so a paragraph whose reading fails never enters the list.
        paragraphs.Add(paragraph);
    }
}

} // namespace OldText
