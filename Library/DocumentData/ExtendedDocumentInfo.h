// A change of a page is told to the collection, and by that to the document, which only needs to
// know that something changed.
#pragma once

#include "DocumentData/IExtendedDocumentInfo.h"
#include "DocumentData/ItemCollection.h"
#include "Interfaces/GenericNotifySource.h"

// Counts how often something was stored after a change.
class CStateId {
public:
    // A change that isn't stored yet doesn't show here.
    int Get() const { return id; }
    void SetChanged() { isChanged = true; }
    // Archives without the number give a new one.
    void Serialize(Brv::CArchive& archive, bool isArchived);

private:
    int id = 1;
    // Pending until the next Serialize, in either direction.
    bool isChanged = false;
};

class CExtendedPageDataImpl : public IExtendedPageData, public CGenericNotifySourceImpl {
public:
    explicit CExtendedPageDataImpl(unsigned id = 0) : id(id) {}

    unsigned GetId() const override { return id; }
    const Brv::IObject* GetSynthesisInfo() const override { return synthesisInfo; }
    void SetSynthesisInfo(Brv::CPtr<const Brv::IObject> info) override;
    int GetStateId() const override { return state.Get(); }

    void Serialize(Brv::CArchive& archive) override;

private:
    // Has no setter, as the collection's `places` relies on it. It comes from the constructor or
    // the archive.
    unsigned id;
    Brv::CPtr<const Brv::IObject> synthesisInfo;
    CStateId state;
};

// Sink for its pages and source for the document, so one subscription to it covers the pages that
// come and go.
class CExtendedPagesDataImpl : public OldText::CItemCollection<IExtendedPagesData, CExtendedPageDataImpl>,
    public CGenericNotifySourceImpl, public IGenericNotifySink {
public:
    // A page held elsewhere can outlive the collection and must not notify it then.
    ~CExtendedPagesDataImpl() override { unadviseAll(); }

    // Looks in the map instead of walking the pages. Keep the number of a page rather than its
    // index, which RemovePageData can change.
    IExtendedPageData* FindPageDataById(unsigned id) const override;
    IExtendedPageData* AddPageData(unsigned id) override;
    void RemovePageData(unsigned id) override;

    void NotifyAfterChange(Brv::IObject*) override { SendGenericAfterChangeNotify(); }

    void Serialize(Brv::CArchive& archive) override;

private:
    // The place of each page by its number.
    Brv::CMap<unsigned, int> places;

    // The page must already be in `items` at that place, with a number that `places` doesn't have
    // yet. Also subscribes to the page.
    void addPlace(int place);
    void unadviseAll();
};

// The end of the chain of notices: it passes none on, and a change shows in its state number after
// the next store.
class CExtendedDocumentInfoImpl : public IExtendedDocumentInfo, public IGenericNotifySink {
public:
    CExtendedDocumentInfoImpl();
    ~CExtendedDocumentInfoImpl() override { pagesData->GenericUnadvise(this); }

    // Stays the same object for the life of the document, since loading refills it in place.
    IExtendedPagesData* GetExtendedPagesData() override { return pagesData; }
    // Gives a copy; changes to it count only through SetPagesIds.
    void GetPagesIds(Brv::CArray<unsigned>& ids) const override { ids = pagesIds; }
    void SetPagesIds(const Brv::CArray<unsigned>& ids) override;
    int GetStateId() const override { return state.Get(); }
    void GetPDFFontToFontNameMap(CFontNames& names) const override { fontNames.CopyTo(names); }
    void SetPDFFontToFontNameMap(const CFontNames& names) override;

    // Marks the document without asking which page has changed, so adding and removing pages count
    // as well.
    void NotifyAfterChange(Brv::IObject*) override { state.SetChanged(); }

    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CPtr<CExtendedPagesDataImpl> pagesData;
    Brv::CArray<unsigned> pagesIds;
    CStateId state;
    CFontNames fontNames;
};
