/*
 * Keeps the list of page texts that make up a header or footer, and swaps its entries between real
 * texts and stubs as the storage comes and goes. An entry keeps its index and identifier through
 * each swap, and the identifier is what finds the text again. Load binds the entries and
 * subscribes to the storage; from then on the notifications swap the entries of single blocks or
 * of the whole page, until Unload ends the subscription and leaves stubs.
 */
#include "Text/Structure/RunningTitles/RunningTitle.h"

#include "BrevoObjects/ObjectArray.h"
#include "Interfaces/RecordHelpers.h"
#include "Text/Content/Elements/PageElement.h"
#include "Text/Content/IRunningTitleText.h"
#include "Text/Content/PageTexts/ITextsOfTextBlock.h"
#include "Text/Structure/PageStructure.h"
#include "Text/Structure/RunningTitles/IRunningTitleSeries.h"
#include "Text/Structure/RunningTitles/OldRunningTitleText.h"

using Brv::CPtr;

namespace {

constexpr const wchar_t* unitName = L"Text/RunningTitle";

} // namespace

CRunningTitle::CRunningTitle(CPageStructure* structure, bool isHeader) :
    structure(LinkTo(structure, unitName)),
    series(structure->GetTitleSeries()),
    flags(isHeader ? header : 0)
{
}

CRunningTitle::~CRunningTitle()
{
    if (findStorage() != nullptr) {
        // An exception that left a destructor would end the program, hence the wrapper around the
        // call.
        Brv::WarnOnError([this] { structure.Get(unitName)->StorageSource().Unadvise(this); });
    }
}

ITextStorage* CRunningTitle::findStorage() const
{
    // Null both when the link finds no structure and when the structure has no storage; callers
    // take either as a page that isn't loaded.
    const CPageStructure* const page = structure.Find();
    return page != nullptr ? page->GetTextStorage() : nullptr;
}

int CRunningTitle::find(const CPageElementId& id) const
{
    // Without a match the index runs down to -1, which is also the answer for an empty list.
    int index = elements.Size() - 1;
    while (index >= 0 && elements[index]->GetPageElementId() != id) {
        index--;
    }
    return index;
}

IRunningTitleText* CRunningTitle::GetText()
{
    ITextStorage* const storage = findStorage();
    return storage != nullptr ? storage->GetRunningTitle(IsHeader()) : nullptr;
}

void CRunningTitle::AddElement(IPageElement* element)
{
    Brv::Require(element != nullptr && !element->IsStub() && element->GetPageElementType() == PET_TEXT, unitName);
    const int index = find(element->GetPageElementId());
    if (index == -1) {
        elements.Add(element);
    } else {
        // Adding the same object again changes nothing. A different object with the same
        // identifier is an error, and so is a text whose entry is still a stub.
        Brv::Require(elements[index] == element, unitName);
    }
}

bool CRunningTitle::IsComplexRunningTitle() const
{
    const IRunningTitleText* const text = GetText();
    return text != nullptr && text->Count() > 1;
}

unsigned CRunningTitle::GetPageId() const
{
    const ITextStorage* const storage = findStorage();
    return storage != nullptr ? storage->GetPageId() : NoPageId;
}

IRunningTitleSeries* CRunningTitle::GetSeries() const
{
    const unsigned pageId = GetPageId();
    if (series == nullptr || pageId == NoPageId) {
        return nullptr;
    }
    // The cast picks the overload that gives a series open to change.
    IRunningTitleSeries* const found = const_cast<IRunningTitleSeriesArray*>(series.Ptr())->ItemByPageId(pageId);
    Brv::Require(found != nullptr, unitName);
    return found;
}

void CRunningTitle::Load(const IRunningTitleSeriesArray* newSeries)
{
    ITextStorage* const storage = findStorage();
    Brv::Require(newSeries != nullptr && storage != nullptr, unitName);
    series = newSeries;
    // Entries that the storage doesn't know stay stubs, which is the state that
    // NotifyAfterCreateBlock requires of them later.
    bindTo(storage);
    structure.Get(unitName)->StorageSource().Advise(this, 0);
}

void CRunningTitle::Unload()
{
    series = nullptr;
    // The subscription is reached through the structure, so this must run while the structure
    // still has its storage.
    structure.Get(unitName)->StorageSource().Unadvise(this);
    unbind();
}

void CRunningTitle::bindTo(ITextStorage* storage)
{
    for (CPtr<IPageElement>& element : elements) {
        if (IPageElement* const found = storage->GetPageElement(element->GetPageElementId())) {
            element = found;
        }
    }
}

void CRunningTitle::unbind()
{
    for (CPtr<IPageElement>& element : elements) {
        element = StubOf(element);
    }
}

// Calls `action` with each element that is a text of the block, and with that text.
template<class TAction>
void CRunningTitle::forEachTextOf(const DocumentProcessing::CBlockId& block, ITextStorage* storage, TAction action)
{
    ITextsOfTextBlock* const texts = storage->GetTextsOfTextBlock(block);
    for (int i = 0; texts != nullptr && i < texts->Count(); i++) {
        IPageElement* const text = texts->Item(i);
        const int index = find(text->GetPageElementId());
        // The action gets the entry by reference, so it can replace it in place. Texts of the
        // block that belong elsewhere are passed over.
        if (index != -1) {
            action(elements[index], text);
        }
    }
}

void CRunningTitle::NotifyBeforeDeleteBlock(ITextStorage* sender, DocumentProcessing::CBlockId block)
{
    forEachTextOf(block, sender, [](CPtr<IPageElement>& element, IPageElement* text) {
        Brv::Require(element == text, unitName);
        // The stub takes the entry over before the text goes, so the title keeps its place and
        // identifier without holding on to the deleted text.
        element = StubOf(text);
    });
}

void CRunningTitle::NotifyAfterCreateBlock(ITextStorage* sender, DocumentProcessing::CBlockId block)
{
    forEachTextOf(block, sender, [](CPtr<IPageElement>& element, IPageElement* text) {
        Brv::Require(element->IsStub(), unitName);
        element = text;
    });
}

void CRunningTitle::NotifyBeforeDeleteAll(ITextStorage*)
{
    // Unload can come after this and meet entries that are stubs already.
    unbind();
}

void CRunningTitle::NotifyAfterLoadFromArchive(ITextStorage* sender)
{
    Brv::Require(sender == findStorage() && sender != nullptr, unitName);
    bindTo(sender);
}

// The structure unloads its titles then.
void CRunningTitle::NotifyBeforeDeleteStorage(ITextStorage* sender)
{
    Brv::Require(sender == findStorage(), unitName);
}

void CRunningTitle::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(3);
    if (version == 1) {
        archive.RaiseBadVersion();
    }
    // Version 0 has a flag and an old title record where later versions have just the rectangle.
    // Both branches leave the archive at the list of elements.
    if (version == 0) {
        SkipValue<bool>(archive);
        COldRunningTitleText oldText(this);
        oldText.Serialize(archive);
        rect = oldText.GetTitleRect();
    } else {
        archive.Serialize(rect);
    }
    if (archive.IsLoading()) {
        SerializeObjects(archive, elements, [] { return new CPageElementStub; });
        if (ITextStorage* const storage = findStorage()) {
            bindTo(storage);
        }
    } else {
        // Stubs are written from a separate list, so saving leaves the title bound to its texts,
        // and loading finds the same kind of object in each case.
        Brv::CObjectArray<IPageElement> stubs;
        for (const CPtr<IPageElement>& element : elements) {
            stubs.Add(StubOf(element));
        }
        SerializeObjects(archive, stubs, [] { return new CPageElementStub; });
    }
    if (version >= 3) {
        const bool wasHeader = IsHeader();
        archive.Serialize(flags);
        // The kind is fixed by the constructor. A footer's record with flags of 0, read into a
        // header, turns IsHeader from true to false and is refused.
        if (IsHeader() != wasHeader) {
            archive.RaiseBadArchive();
        }
    }
}
