#include "OldText/Paragraphs.h"

namespace OldText {

namespace {

constexpr const wchar_t* unitName = L"OldText/OldTextParagraphs";

} // namespace

CRemovedParagraphs::~CRemovedParagraphs()
{
    for (const Brv::CPtr<CParagraph>& paragraph : paragraphs) {
        paragraph->AttachUndoStack(nullptr);
        paragraph->DetachFromParent();
    }
}

int CParagraphs::Find(const IParagraph* paragraph) const
{
    for (int i = 0; i < paragraphs.Size(); i++) {
        if (paragraphs[i].Ptr() == paragraph) {
            return i;
        }
    }
    return -1;
}

void CParagraphs::requirePlace(int index) const
{
    Brv::Require(index >= 0 && index <= Count(), unitName);
    Brv::Require(parent != nullptr, unitName);
}

void CParagraphs::Insert(int index, const IParagraph* source)
{
    requirePlace(index);
    paragraphs.InsertAt(source == nullptr ? new CParagraph(parent) : new CParagraph(parent, Brv::CheckedCast<CParagraph>(source)),
        index);
}

void CParagraphs::Insert(int index, const IParagraph* source, int from, int count)
{
    requirePlace(index);
    paragraphs.InsertAt(new CParagraph(parent, Brv::CheckedCast<CParagraph>(source), from, count), index);
}

void CParagraphs::Delete(int index, int count, CRemovedParagraphs& removed)
{
    Brv::Require(index >= 0 && count >= 0 && index <= Count() - count, unitName);
    for (int i = index; i < index + count; i++) {
        removed.Add(paragraphs[i]);
    }
    paragraphs.DeleteAt(index, count);
}

void CParagraphs::AttachUndoStack(IUndoStack* stack)
{
    for (const Brv::CPtr<CParagraph>& paragraph : paragraphs) {
        paragraph->AttachUndoStack(stack);
    }
}

void CParagraphs::DetachFromParent()
{
    parent = nullptr;
    for (const Brv::CPtr<CParagraph>& paragraph : paragraphs) {
        paragraph->DetachFromParent();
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
    Brv::Require(parent != nullptr, unitName);
    CRemovedParagraphs removed;
    Delete(0, Count(), removed);
    archive.CheckCount(std::max(count, 0));
    for (int i = 0; i < count; i++) {
        paragraphs.Add(new CParagraph(parent));
        paragraphs.Last()->Serialize(archive, textVersion);
    }
}

} // namespace OldText
