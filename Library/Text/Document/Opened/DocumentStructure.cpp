/*
 * Keeps the sections, loaded pages and streams of an opened document in step. LoadPage takes a
 * page from the supplier, starts listening to its text storage and, except in building mode, hands
 * it to the streams registered for it; unload takes all of this back. BuildStructure changes the
 * mode: it closes the sections, opens them again from the archived ones unless the document is
 * being built, and reloads the loaded pages. Much of this is const and works on mutable members,
 * because a document that can only be read goes the same way.
 */
#include "Text/Document/Opened/DocumentStructure.h"

#include "BrevoObjects/ClassRegistrar.h"

using namespace Brv;

constexpr const wchar_t* unitName = L"Text/DocumentStructure";

namespace {

// The library needs more of the document-wide data than its interface offers.
CDocumentGlobalData* takeGlobalData(IDocumentSupplier* supplier)
{
    Require(supplier != nullptr, unitName);
    // Writable data is asked for only when the supplier allows it. The cast below gives both cases
    // one type, so the type no longer tells whether the data may be changed: IsConstant() does.
    const IDocumentGlobalData* const data = supplier->IsConstant() ? supplier->GetDocumentGlobalData()
                                                                   : supplier->GetDocumentGlobalDataRW();
    return const_cast<CDocumentGlobalData*>(CheckedCast<CDocumentGlobalData>(data));
}

bool isUnused(const CPage& page)
{
    return !page.IsLocked() && !page.HasObjects();
}

// Where to hear of changes of the page, which is loaded.
const INotifySource<ITextStorageNotification>& sourceOf(const CPage& page)
{
    return *CheckedCast<const INotifySource<ITextStorageNotification>>(page.GetTextStorage());
}

class CDocumentStructureCreator : public IDocumentStructureCreator {
public:
    CPtr<IDocumentStructure> CreateStructureRW(IDocumentSupplier* supplier) override
    {
        // Both calls make the same class, and what it may do depends on the supplier alone. So a
        // constant supplier is refused here, before anything is opened.
        Require(supplier != nullptr && !supplier->IsConstant(), L"Text/DocumentStructureCreator");
        return CreateStructure(supplier);
    }
    CPtr<IDocumentStructure> CreateStructure(IDocumentSupplier* supplier) override { return new CDocumentStructure(supplier); }
};

const CClassRegistrar<CDocumentStructureCreator> registrar(L"Text.DocumentStructureCreator");

} // namespace

// The global data must be taken before the pages are made, since CPages reads its page records. No
// page is loaded and no section opened yet; BuildStructure opens the archived sections.
CDocumentStructure::CDocumentStructure(IDocumentSupplier* supplier) :
    supplier(supplier),
    globalData(takeGlobalData(supplier)),
    pages(new CPages(*globalData, supplier))
{
}

CDocumentStructure::~CDocumentStructure()
{
    // A storage that lives longer than this object would go on calling it, so each loaded page's
    // storage is told to stop.
    WarnOnError([this] {
        closeSections();
        for (const int index : loadedPages) {
            sourceOf(*pages->Page(index)).Unadvise(this);
        }
    });
}

// The next position is found from i after the action has run, so an action must not take the
// current entry out of the map.
template<class TAction>
void CDocumentStructure::forEachStreamOf(const CPage& page, TAction action) const
{
    for (int i = streams.GetFirstPosition(page.GetId()); i != NotFound; i = streams.GetNextPosition(page.GetId(), i)) {
        action(streams.GetValue(i));
    }
}

// There is no shortcut for an unchanged mode: the sections are closed and opened anew all the
// same. With three loaded pages, a change to DSM_Building leaves no section and three reloaded
// pages with emptied structures.
void CDocumentStructure::BuildStructure(TDocumentStructureMode newMode) const
{
    const TDocumentStructureMode oldMode = mode;
    closeSections();
    // Set before the pages are reloaded, because CPage::Reload asks GetLoadMode() whether to empty
    // the page structure.
    mode = newMode;
    try {
        if (mode != DSM_Building) {
            // The sections come before the pages: handToStreams reaches only the streams that are
            // registered by then.
            openSections();
            for (const CPtr<CPage>& page : getLoadedPages()) {
                handToStreams(page);
            }
        }
        for (const CPtr<CPage>& page : getLoadedPages()) {
            page->Reload(*this);
        }
    } catch (...) {
        // No stream is left without pages that are loaded. Whoever was building goes on with that.
        closeSections();
        mode = oldMode;
        throw;
    }
}

IDocumentSection* CDocumentStructure::FindFirstSectionOnPage(const IPage* page)
{
    // Relies on the sections standing in page order. With last pages at 2, 5 and 9, the page at 3
    // gives the second section. A section without a last page is passed over.
    for (const CPtr<CDocumentSection>& section : sections) {
        const IPage* const last = section->GetLastPage();
        if (last != nullptr && last->GetIndex() >= page->GetIndex()) {
            return section;
        }
    }
    return nullptr;
}

void CDocumentStructure::AddLinkFromTargetToFootnote(const CUnicodeString& target, IFootnote* footnote)
{
    Require(footnote != nullptr, unitName);
    targets.Link(target, footnote);
}

// False means only that the page can never be loaded; a failure while loading is thrown. Loading a
// page twice does no harm, as the second call returns at once.
bool CDocumentStructure::LoadPage(const IPage* page) const
{
    CPage* const own = ownPage(page);
    if (!own->CanBeLoaded()) {
        return false;
    }
    if (own->IsLoaded()) {
        return true;
    }
    loadFromSupplier(own);
    try {
        sourceOf(*own).Advise(const_cast<CDocumentStructure*>(this), 0);
        if (mode != DSM_Building) {
            handToStreams(own);
        }
    } catch (...) {
        // No stream is left with half a page.
        unload(own);
        throw;
    }
    return true;
}

// Objects of document streams hold a page here, but a lock does not; UnloadUnusedPages respects
// both.
bool CDocumentStructure::UnloadPage(const IPage* page) const
{
    CPage* const own = ownPage(page);
    if (!own->IsLoaded()) {
        return true;
    }
    if (own->HasObjects()) {
        return false;
    }
    unload(own);
    return true;
}

void CDocumentStructure::GetLoadedUnusedPages(CArray<unsigned>& pageIds) const
{
    pageIds.DeleteAll();
    for (const int index : loadedPages) {
        if (isUnused(*pages->Page(index))) {
            pageIds.Add(pages->Page(index)->GetId());
        }
    }
}

void CDocumentStructure::UnloadUnusedPages() const
{
    // Goes over a copy, since unload erases the page from loadedPages and a loop over the set
    // itself would stand on an erased element.
    for (const CPtr<CPage>& page : getLoadedPages()) {
        if (isUnused(*page)) {
            unload(page);
        }
    }
}

// Neither locks nor objects hold a page here, and CPage::Unload sets both counts to 0.
void CDocumentStructure::UnloadAllPages() const
{
    for (const CPtr<CPage>& page : getLoadedPages()) {
        unload(page);
    }
}

void CDocumentStructure::DeleteAllSections()
{
    Require(mode == DSM_Building, unitName);
    // The opened sections stand over the archived ones, so they are closed before those are
    // deleted.
    closeSections();
    globalData->GetDocumentSerializableStructure()->DeleteAllSections();
}

IDocumentSection* CDocumentStructure::AddNewSection()
{
    Require(mode == DSM_Building, unitName);
    // The archived section is made first and the opened one laid over it, so both lists grow
    // together. The pointer returned is held by sections until they are next closed.
    sections.Add(new CDocumentSection(*this, globalData->GetDocumentSerializableStructure()->AddNewSection()));
    return sections.Last();
}

void CDocumentStructure::SaveAllChanges()
{
    Require(!IsConstant() && mode != DSM_AutoLoading, unitName);
    // The supplier must still give the global data taken at opening. Otherwise the styles below
    // would go into an object that it no longer hands out.
    Require(globalData == takeGlobalData(supplier), unitName);
    const CObjectArray<CPage> loaded = getLoadedPages();
    // Works in two passes. First the local style changes of all loaded pages go into the global
    // storage, then the supplier hears once that the global data changed, and only then are the
    // pages saved. Three pages thus give one global notification and three for pages.
    for (const CPtr<CPage>& page : loaded) {
        ITextStorage* const storage = page->GetTextStorageRW();
        if (storage != nullptr && storage->FindLocalStylesChanges()) {
            storage->SaveLocalStylesChangesToGlobalStorage(GlobalStyleStorageRW());
        }
    }
    supplier->NotifyAfterGlobalDataChange();
    for (const CPtr<CPage>& page : loaded) {
        save(page);
    }
}

// A page that isn't loaded is passed over without an error. Unlike SaveAllChanges, this leaves the
// global styles alone.
void CDocumentStructure::SavePage(const IPage* page)
{
    CPage* const own = ownPage(page);
    if (own->IsLoaded()) {
        save(own);
    }
}

bool CDocumentStructure::ReleasePageStructure(const IPage* page) const
{
    CPage* const own = ownPage(page);
    if (own->IsLoaded()) {
        return false;
    }
    own->ReleasePageStructure();
    return true;
}

// Takes out one entry and returns at once, because the position is no longer valid after DeleteAt.
// A pair that isn't there is no error, which matters when sections close after closeSections has
// emptied the map.
void CDocumentStructure::UnregisterStream(unsigned pageId, CDocumentStream* stream) const
{
    for (int i = streams.GetFirstPosition(pageId); i != NotFound; i = streams.GetNextPosition(pageId, i)) {
        if (streams.GetValue(i) == stream) {
            streams.DeleteAt(i);
            return;
        }
    }
}

void CDocumentStructure::Check() const
{
    for (int i = 0; i < pages->Count(); i++) {
        Require(pages->Page(i)->GetIndex() == i && pages->Page(i)->IsLoaded() == loadedPages.contains(i), unitName);
    }
    for (const CPtr<CDocumentSection>& section : sections) {
        section->Check();
    }
}

void CDocumentStructure::followStorage(const ITextStorage* storage, const CPageElementId& changed) const
{
    // CPage::Load has checked that the storage carries the identifier of its page, so the
    // identifier leads back to the page that the notification is about.
    const CPage* const page = pages->PageById(storage->GetPageId());
    forEachStreamOf(*page, [&](CDocumentStream* stream) { stream->FollowStorage(page, changed); });
}

// Only the index of the given page is used, and the answer is this document's page at that place.
// With five pages, index 4 passes and 5 raises an error.
CPage* CDocumentStructure::ownPage(const IPage* page) const
{
    Require(page != nullptr && page->GetIndex() < pages->Count(), unitName);
    return pages->Page(page->GetIndex());
}

CObjectArray<CPage> CDocumentStructure::getLoadedPages() const
{
    CObjectArray<CPage> loaded;
    for (const int index : loadedPages) {
        loaded.Add(pages->Page(index));
    }
    return loaded;
}

// Afterwards no stream is registered, so pages that come and go and changes in storages reach none
// until new sections are opened.
void CDocumentStructure::closeSections() const
{
    targets.DeleteAll();
    // The sections take their streams out one by one otherwise.
    streams.DeleteAll();
    for (const CPtr<CDocumentSection>& section : sections) {
        section->Close();
    }
    sections.DeleteAll();
}

// Keeps the archived order, so that the section at index i stands over the archived one at i.
void CDocumentStructure::openSections() const
{
    const CDocumentSerializableStructure& archived = *globalData->GetDocumentSerializableStructure();
    for (int i = 0; i < archived.Count(); i++) {
        sections.Add(new CDocumentSection(*this, archived.Item(i)));
        targets.Add(sections.Last()->Footnotes());
    }
}

void CDocumentStructure::loadFromSupplier(CPage* page) const
{
    const unsigned pageId = page->GetId();
    supplier->NotifyBeforePageLoad(pageId);
    const CPtr<IPageData> dataRW(IsConstant() ? nullptr : supplier->GetPageDataRW(pageId));
    // The writable data serves for reading too. If the document is constant or the supplier gives
    // no writable data, the page is loaded for reading only.
    const CPtr<const IPageData> data(dataRW != nullptr ? dataRW.Ptr() : supplier->GetPageData(pageId));
    // Entered before Load and taken out again on failure. As a last step, a failing insertion
    // would leave a loaded page that the set doesn't know.
    loadedPages.insert(page->GetIndex());
    try {
        page->Load(*this, data, dataRW);
    } catch (...) {
        loadedPages.erase(page->GetIndex());
        // The supplier may have read the page already.
        supplier->NotifyAfterPageUnload(pageId);
        throw;
    }
}

void CDocumentStructure::handToStreams(CPage* page) const
{
    // The map is built once for the page, so that its streams needn't each search the page
    // structure.
    TPageStreams pageStreams;
    page->GetPageStreams(pageStreams);
    forEachStreamOf(*page, [&](CDocumentStream* stream) { stream->LoadPage(page, pageStreams); });
}

// The order matters. PrepareUnloading can fail, so it runs while nothing else has been undone.
// Unadvise needs the text storage, which Unload lets go, and the streams are told while the page
// still has its content. The supplier hears last, when the page has dropped its storages.
void CDocumentStructure::unload(CPage* page) const
{
    page->PrepareUnloading(*this);
    sourceOf(*page).Unadvise(const_cast<CDocumentStructure*>(this));
    forEachStreamOf(*page, [&](CDocumentStream* stream) { stream->UnloadPage(page); });
    page->Unload();
    loadedPages.erase(page->GetIndex());
    supplier->NotifyAfterPageUnload(page->GetId());
}

void CDocumentStructure::save(CPage* page)
{
    page->SaveAllChanges();
    supplier->NotifyAfterPageSave(page->GetId());
}
