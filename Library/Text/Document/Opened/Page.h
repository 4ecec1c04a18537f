// A page of an opened document. While it is loaded it holds the client's storages, bound to the
// document; afterwards only what the client gave for it, and its page structure, unbound.
#pragma once

#include "BrevoObjects/Map.h"
#include "Interfaces/OwnerLink.h"
#include "Text/Content/IPageData.h"
#include "Text/Document/IPages.h"
#include "Text/Structure/IPageStream.h"
#include "Text/Structure/PageRecords/IPageInfo.h"

class CDocumentStructure;
class CPageStructure;
class CPages;

// The page streams of a page, to look up many of them.
using TPageStreams = Brv::CMap<CPageStreamId, const IPageStream*>;

// How a page differs from the document's page records.
enum TPageFlag : unsigned {
    PF_NEW = 0x4,
    PF_PREV_CHANGED = 0x8,
    PF_NEXT_CHANGED = 0x10,
    // Never set.
    PF_STRUCTURE_UPDATED = 0x20
};

class CPage : public IPage {
public:
    CPage(const COwnerLink<const CPages>& pages, int index, IPageInfo* record, const IPageData* pageData, unsigned flags);

    unsigned GetId() const override { return record->GetId(); }
    int GetIndex() const override { return index; }
    IPage* Prev() override { return neighbour(-1); }
    IPage* Next() override { return neighbour(1); }
    bool CanBeLoaded() const override { return canBeLoaded; }
    bool IsLoaded() const override { return isLoaded; }
    bool IsLocked() const override { return lockCount > 0; }
    void AddLock(bool isUnlocking) const override;
    bool IsNewPage() const override { return (flags & PF_NEW) != 0; }
    bool IsPrevPageChanged() const override { return (flags & PF_PREV_CHANGED) != 0; }
    bool IsNextPageChanged() const override { return (flags & PF_NEXT_CHANGED) != 0; }
    bool IsPageStructureUpdated() const override { return (flags & PF_STRUCTURE_UPDATED) != 0; }
    void MarkAsProcessed() override { flags &= ~(PF_NEW | PF_STRUCTURE_UPDATED); }
    ITextStorage* GetTextStorageRW() override { return textStorageRW; }
    const ITextStorage* GetTextStorage() const override { return textStorage; }
    IPageStructure* GetStructureRW() override { return structureRW; }
    const IPageStructure* GetStructure() const override;
    IPageInfo* GetPageInfo() override { return record; }
    IPageData* GetPageDataRW() override { return pageDataRW; }
    const IPageData* GetPageData() const override { return pageData; }
    IPropertySet* GetExtendedDataRW() override;
    const IPropertySet* GetExtendedData() const override;

    // For the document. The writable page data is null for a page that can only be read.
    void Load(const CDocumentStructure& document, const IPageData* newPageData, IPageData* newPageDataRW);
    // Unbinds the page structure: all of unloading that can fail.
    void PrepareUnloading(const CDocumentStructure& document);
    void Unload();
    // Writes the page back and starts anew, as after a change of the document's load mode.
    void Reload(const CDocumentStructure& document);
    // Writes the page structure into the client's page data; the content is there already.
    void SaveAllChanges();
    void ReleasePageStructure();

    // For the objects of document streams: as long as one stands on the page, the page is in use.
    void RegisterObject() const;
    void UnregisterObject() const;
    bool HasObjects() const { return objectCount > 0; }
    void GetPageStreams(TPageStreams& found) const;

private:
    const COwnerLink<const CPages> pages;
    const int index;
    const Brv::CPtr<IPageInfo> record;
    Brv::CPtr<const IPageData> pageData;
    Brv::CPtr<IPageData> pageDataRW;
    const bool canBeLoaded;
    bool isLoaded = false;
    unsigned flags;
    Brv::CPtr<ITextStorage> textStorageRW;
    Brv::CPtr<const ITextStorage> textStorage;
    Brv::CPtr<IPageStructure> structureRW;
    mutable Brv::CPtr<const IPageStructure> structure;
    Brv::CPtr<IPropertySet> extendedDataRW;
    mutable Brv::CPtr<const IPropertySet> extendedData;
    mutable int lockCount = 0;
    mutable int objectCount = 0;
    // Otherwise somebody else did, and will unload it.
    bool isStructureLoadedHere = false;

    IPage* neighbour(int step) const;
    void loadStructure(const CDocumentStructure& document, ITextStorage* storage, CPageStructure* loaded);
    void writeBack(bool isEmptiedNext);
};
