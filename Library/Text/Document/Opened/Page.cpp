/*
 * Moves a page between its loaded and unloaded state and writes its structure back to the client's
 * data. Load prepares everything in local variables and fills the fields last; PrepareUnloading
 * and then Unload take it back, in that order. In between, Reload and SaveAllChanges both go
 * through writeBack. Locks and objects are counted only while the page is loaded.
 */
#include "Text/Document/Opened/Page.h"

#include "Text/Document/Opened/DocumentStructure.h"
#include "Text/Structure/PageStructure.h"

using namespace Brv;

constexpr const wchar_t* unitName = L"Text/Page";

CPage::CPage(const COwnerLink<const CPages>& pages, int index, IPageInfo* record, const IPageData* pageData, unsigned flags) :
    pages(pages),
    index(index),
    record(record),
    pageData(pageData),
    canBeLoaded(this->pageData->CanBeLoaded()),
    flags(flags)
{
}

void CPage::AddLock(bool isUnlocking) const
{
    Require(isLoaded && (!isUnlocking || lockCount > 0), unitName);
    // Locks are counted: after two locks and one unlocking the count is 1 and the page is still
    // locked.
    lockCount += isUnlocking ? -1 : 1;
}

const IPageStructure* CPage::GetStructure() const
{
    // A page that can't be loaded fetches its structure on first request and keeps it until
    // ReleasePageStructure. A loadable one answers with what Load left, or null if there is
    // nothing.
    if (structure == nullptr && !canBeLoaded) {
        structure = pageData->GetPageStructure();
    }
    return structure;
}

IPropertySet* CPage::GetExtendedDataRW()
{
    Require(isLoaded, unitName);
    if (extendedDataRW == nullptr) {
        extendedDataRW = pageDataRW->GetExtendedData();
        // The writable set replaces the one for reading, so GetExtendedData() shows what is
        // changed through it.
        extendedData = extendedDataRW;
    }
    return extendedDataRW;
}

const IPropertySet* CPage::GetExtendedData() const
{
    Require(isLoaded, unitName);
    if (extendedData == nullptr) {
        extendedData = pageData->GetExtendedData();
    }
    return extendedData;
}

void CPage::Load(const CDocumentStructure& document, const IPageData* newPageData, IPageData* newPageDataRW)
{
    Require(canBeLoaded && !isLoaded && lockCount == 0 && objectCount == 0, unitName);
    Require(newPageData != nullptr, unitName);
    const CPtr<ITextStorage> storageRW = newPageDataRW != nullptr ? newPageDataRW->GetTextStorage() : nullptr;
    const CPtr<const ITextStorage> storage = newPageDataRW != nullptr ? CPtr<const ITextStorage>(storageRW)
                                                                      : newPageData->GetTextStorage();
    const CPtr<IPageStructure> newStructureRW = newPageDataRW != nullptr ? newPageDataRW->GetPageStructureRW() : nullptr;
    const CPtr<const IPageStructure> newStructure = newPageDataRW != nullptr ? CPtr<const IPageStructure>(newStructureRW)
                                                                             : newPageData->GetPageStructure();
    Require(storage != nullptr && newStructure != nullptr && storage->GetPageId() == GetId(), unitName);

    storage->Init(GetId(), document.GlobalStyleStorage());
    storage->Init(newPageData);
    // A page that arrives while the document is being built starts with an empty structure, as
    // Reload arranges for those already loaded.
    if (document.GetLoadMode() == DSM_Building) {
        newStructureRW->Clean();
    }
    newStructure->Init(GetId());
    record->SetImageInfo(newPageData);
    // Whoever may only read a page binds it too.
    loadStructure(document, const_cast<ITextStorage*>(storage.Ptr()),
        const_cast<CPageStructure*>(CheckedCast<CPageStructure>(newStructure)));

    // Everything above that can fail is done before the first field is set, so after an exception
    // the page still counts as unloaded and keeps its earlier page data.
    pageData = newPageData;
    pageDataRW = newPageDataRW;
    textStorageRW = storageRW;
    textStorage = storage;
    structureRW = newStructureRW;
    structure = newStructure;
    isLoaded = true;
}

void CPage::PrepareUnloading(const CDocumentStructure& document)
{
    Require(isLoaded && (structureRW == nullptr || !document.IsConstant()), unitName);
    if (isStructureLoadedHere) {
        structure->Unload();
        // Cleared at once, so that a second call doesn't unload the structure again.
        isStructureLoadedHere = false;
    }
}

// The structure for reading stays, so GetStructure() still answers until ReleasePageStructure.
// Both counts go back to 0 because the next Load demands it.
void CPage::Unload()
{
    textStorageRW = nullptr;
    textStorage = nullptr;
    structureRW = nullptr;
    extendedDataRW = nullptr;
    extendedData = nullptr;
    lockCount = 0;
    objectCount = 0;
    isLoaded = false;
}

void CPage::Reload(const CDocumentStructure& document)
{
    Require(isLoaded, unitName);
    const bool isEmptied = document.GetLoadMode() == DSM_Building;
    if (pageDataRW != nullptr) {
        // Must come before Clean(): if the client's data holds a separate structure, this is the
        // last chance to copy the contents there.
        writeBack(isEmptied);
    }
    // Locks are dropped but objectCount stays: an object still standing on the page would
    // otherwise raise an error in UnregisterObject.
    lockCount = 0;
    if (isEmptied) {
        structureRW->Clean();
    }
}

void CPage::SaveAllChanges()
{
    Require(isLoaded && structureRW != nullptr, unitName);
    writeBack(false);
}

void CPage::ReleasePageStructure()
{
    Require(!isLoaded, unitName);
    structure = nullptr;
}

void CPage::RegisterObject() const
{
    Require(isLoaded, unitName);
    objectCount++;
}

void CPage::UnregisterObject() const
{
    Require(isLoaded && objectCount > 0, unitName);
    objectCount--;
}

void CPage::GetPageStreams(TPageStreams& found) const
{
    CArray<IPageStream*> pageStreams;
    CheckedCast<const CPageStructure>(structure)->GetAllStreams(pageStreams);
    found.DeleteAllAndReserve(pageStreams.Size());
    // The first one counts, as when they are looked up one by one.
    for (int i = pageStreams.Size() - 1; i >= 0; i--) {
        // Going backwards, entry 0 is set last and replaces, say, entry 3 with the same
        // identifier.
        found.Set(pageStreams[i]->GetId(), pageStreams[i]);
    }
}

IPage* CPage::neighbour(int step) const
{
    // A page can outlive its list, and the link then finds null. So does a step off either end:
    // from index 0, step -1 gives place -1 and no page.
    const CPages* const list = pages.Find();
    const int place = index + step;
    return list != nullptr && place >= 0 && place < list->Count() ? list->Page(place) : nullptr;
}

void CPage::loadStructure(const CDocumentStructure& document, ITextStorage* storage, CPageStructure* loaded)
{
    // Somebody else has bound this structure already. The flag stays false, so PrepareUnloading
    // leaves it bound.
    if (loaded->IsLoaded()) {
        return;
    }
    try {
        loaded->Load(storage, document.RunningTitles(), document.FootnoteSeries());
    } catch (...) {
        loaded->Unload();
        throw;
    }
    isStructureLoadedHere = true;
}

void CPage::writeBack(bool isEmptiedNext)
{
    const CPtr<IPageStructure> stored = pageDataRW->GetPageStructureRW();
    // The content isn't copied here, so it is in the client's data only if that still holds the
    // same text storage.
    Require(pageDataRW->GetTextStorage() == textStorageRW, unitName);
    // A separate stored structure receives a copy. If it is the same object, the data is in place
    // already and the structure is only bound anew, which would be pointless just before it is
    // emptied.
    if (stored != structureRW) {
        CopyObject(structureRW, stored);
    } else if (!isEmptiedNext) {
        // Streams that go aren't bound once more: where a block was cut, they would end the paragraph that goes on
        // behind it.
        CheckedCast<CPageStructure>(structureRW)->Reload();
    }
}
