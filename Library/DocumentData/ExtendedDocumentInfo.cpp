/*
 * Stores additional data for the pages of a document and for the document itself, and counts the
 * stores that follow a change. Setting a page's data marks the page, then notifies the collection,
 * which passes the notice on to the document to be marked as well. The collection finds pages
 * through `places`, which must agree with `items` after adding, removing and loading. Loading
 * therefore detaches the old pages first and registers the new ones afterwards.
 */
#include "DocumentData/ExtendedDocumentInfo.h"

#include "BrevoObjects/ClassRegistrar.h"

#include <climits>

namespace {

constexpr const wchar_t* unitName = L"DocumentData/ExtendedDocumentInfoImpl";

const Brv::CClassRegistrar<CExtendedDocumentInfoImpl> documentInfoRegistrar(L"Vandrel.ExtendedDocumentInfo");

} // namespace

void CStateId::Serialize(Brv::CArchive& archive, bool isArchived)
{
    // A new object has 1; changed and stored it has 2, and storing it again unchanged leaves 2.
    // Several changes between two stores count once. At INT_MAX the number stays, as it would
    // overflow.
    if (archive.IsStoring() && isChanged && id < INT_MAX) {
        id++;
    }
    // Loading clears the mark too: the object then equals its archive.
    isChanged = false;
    if (isArchived) {
        archive.SerializeSmallValue(id);
    } else {
        id = 1;
    }
}

void CExtendedPageDataImpl::SetSynthesisInfo(Brv::CPtr<const Brv::IObject> info)
{
    synthesisInfo = info;
    state.SetChanged();
    SendGenericAfterChangeNotify();
}

void CExtendedPageDataImpl::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    archive.Serialize(id);
    archive.Serialize(synthesisInfo);
    state.Serialize(archive, version >= 1);
}

void CExtendedPagesDataImpl::addPlace(int place)
{
    const unsigned id = items[place]->GetId();
    // Also catches an archive that has a page number twice, since loading doesn't pass the check
    // in AddPageData.
    Brv::Require(places.GetFirstPosition(id) == Brv::NotFound, unitName);
    places.Set(id, place);
    items[place]->GenericAdvise(this, 0);
}

void CExtendedPagesDataImpl::unadviseAll()
{
    for (const Brv::CPtr<CExtendedPageDataImpl>& page : items) {
        page->GenericUnadvise(this);
    }
}

IExtendedPageData* CExtendedPagesDataImpl::FindPageDataById(unsigned id) const
{
    int place = 0;
    return places.Lookup(id, place) ? items[place].Ptr() : nullptr;
}

IExtendedPageData* CExtendedPagesDataImpl::AddPageData(unsigned id)
{
    // Checked before the page is made, so that a duplicate number doesn't get into `items`.
    Brv::Require(FindPageDataById(id) == nullptr, unitName);
    CExtendedPageDataImpl* const page = add(new CExtendedPageDataImpl(id));
    addPlace(items.Size() - 1);
    SendGenericAfterChangeNotify();
    return page;
}

void CExtendedPagesDataImpl::RemovePageData(unsigned id)
{
    int place = 0;
    Brv::Require(places.Lookup(id, place), unitName);
    items[place]->GenericUnadvise(this);
    // Removing 10 from 10, 20, 30 gives 30 the place 0 and leaves 30, 20. If the page is itself
    // the last, this writes its own entry again, which is why the entry of `id` is deleted at the
    // end.
    places.Set(items.Last()->GetId(), place);
    items[place] = items.Last();
    items.DeleteAt(items.Size() - 1);
    places.Delete(id);
    SendGenericAfterChangeNotify();
}

void CExtendedPagesDataImpl::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    if (archive.IsStoring()) {
        SerializeObjectArray(items, archive);
        return;
    }
    // Must come before the items are replaced: a page that is still held elsewhere would go on
    // notifying this collection.
    unadviseAll();
    places.DeleteAll();
    SerializeObjectArray(items, archive);
    for (int i = 0; i < items.Size(); i++) {
        addPlace(i);
    }
}

CExtendedDocumentInfoImpl::CExtendedDocumentInfoImpl() :
    pagesData(new CExtendedPagesDataImpl)
{
    pagesData->GenericAdvise(this, 0);
}

void CExtendedDocumentInfoImpl::SetPagesIds(const Brv::CArray<unsigned>& ids)
{
    pagesIds = ids;
    // Marks a change even when the new numbers equal the old.
    state.SetChanged();
}

void CExtendedDocumentInfoImpl::SetPDFFontToFontNameMap(const CFontNames& names)
{
    names.CopyTo(fontNames);
    state.SetChanged();
}

void CExtendedDocumentInfoImpl::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(2);
    pagesData->Serialize(archive);
    if (version >= 1) {
        archive.Serialize(pagesIds);
    } else {
        // Otherwise the numbers from before the loading would stay.
        pagesIds.DeleteAll();
    }
    state.Serialize(archive, version >= 1);
    if (version >= 2) {
        archive.Serialize(fontNames);
    }
}
