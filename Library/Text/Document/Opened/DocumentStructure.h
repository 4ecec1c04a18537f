// An opened document. IDocumentStructure.h tells what it consists of; here is how it is kept.
//
//   pages          one object for each page, loaded or not
//   loadedPages    the places of those that are
//   sections       the opened sections, each over an archived one
//   streams        page -> the document streams that pass through it
//
// The structure listens to the storages of all loaded pages: streams follow what is deleted and returns.
//
// A page that comes or goes is handed to its streams alone, and whatever concerns all loaded pages goes
// through those alone: only opening a document takes longer the more pages it has.
#pragma once

#include "Text/Document/Archived/DocumentGlobalData.h"
#include "Text/Document/IDocumentStructure.h"
#include "Text/Document/IDocumentSupplier.h"
#include "Text/Document/Opened/DocumentSection.h"
#include "Text/Document/Opened/Pages.h"
#include "Text/Structure/Sections/FootnoteTargets.h"

#include <set>

class CDocumentStructure : public IDocumentStructure, public ITextStorageNotification {
public:
    explicit CDocumentStructure(IDocumentSupplier* supplier);
    ~CDocumentStructure() override;

    using IDocumentStructure::Item;

    int Count() const override { return sections.Size(); }
    IDocumentSection* Item(int index) override { return CheckedItem(sections, index, L"Text/DocumentStructure"); }
    void BuildStructure(TDocumentStructureMode newMode) const override;
    TDocumentStructureMode GetLoadMode() const override { return mode; }
    CPages* Pages() override { return pages; }
    IGlobalStyleStorage* GlobalStyleStorageRW() override { return globalData->GetGlobalStyleStorage(); }
    const IGlobalStyleStorage* GlobalStyleStorage() const override { return globalData->GetGlobalStyleStorage(); }
    IRunningTitleSeriesArray* GetRunningTitlesSeriesArrayRW() override { return globalData->GetRunningTitles(); }
    IFootnoteSeriesArray* GetFootnoteSeriesArrayRW() override { return globalData->GetFootnotes(); }
    IDocumentSection* FindFirstSectionOnPage(const IPage* page) override;
    IFootnote* GetFootnoteByHyperlinkTarget(const Brv::CUnicodeString& target) override { return targets.Find(target); }
    void AddLinkFromTargetToFootnote(const Brv::CUnicodeString& target, IFootnote* footnote) override;
    bool DeleteLinkFromTargetToFootnote(const Brv::CUnicodeString& target) override { return targets.Unlink(target); }
    bool LoadPage(const IPage* page) const override;
    bool UnloadPage(const IPage* page) const override;
    void GetLoadedUnusedPages(Brv::CArray<unsigned>& pageIds) const override;
    void UnloadUnusedPages() const override;
    void UnloadAllPages() const override;
    void DeleteAllSections() override;
    IDocumentSection* AddNewSection() override;
    void SaveAllChanges() override;
    void SavePage(const IPage* page) override;
    bool ReleasePageStructure(const IPage* page) const override;
    void GetAllFootnoneTargets(Brv::CArray<Brv::CUnicodeString>& found) const override { targets.GetAll(found); }

    void NotifyAfterDeletePageElement(ITextStorage* sender, CPageElementId element) override { followStorage(sender, element); }
    void NotifyAfterCreatePageElement(ITextStorage* sender, CPageElementId element) override { followStorage(sender, element); }
    void NotifyAfterDeleteAll(ITextStorage* sender) override { followStorage(sender, {}); }
    void NotifyAfterLoadFromArchive(ITextStorage* sender) override { followStorage(sender, {}); }

    // For its parts.
    COwnerLink<const CDocumentStructure> Link() const { return anchor.Link(); }
    bool IsConstant() const { return supplier->IsConstant(); }
    const CPages* Pages() const { return pages; }
    IGlobalStyleStorage* GlobalStyles() const { return globalData->GetGlobalStyleStorage(); }
    const IRunningTitleSeriesArray* RunningTitles() const { return globalData->GetRunningTitles(); }
    const IFootnoteSeriesArray* FootnoteSeries() const { return globalData->GetFootnotes(); }
    // The stream hears from now on of the page, when it is loaded and unloaded.
    void RegisterStream(unsigned pageId, CDocumentStream* stream) const { streams.Add(pageId, stream); }
    void UnregisterStream(unsigned pageId, CDocumentStream* stream) const;

    // Raises an internal error when the data is not as described above, or that of a part is not as
    // described there.
    void Check() const;

private:
    using TStreamsOfPages = Brv::CMap<unsigned, CDocumentStream*>;

    IDocumentSupplier* const supplier;
    const Brv::CPtr<CDocumentGlobalData> globalData;
    const Brv::CPtr<CPages> pages;
    // Whoever may only read a document opens it too, and loads its pages.
    mutable TDocumentStructureMode mode = DSM_Ordinary;
    mutable std::set<int> loadedPages;
    mutable TStreamsOfPages streams;
    mutable Brv::CObjectArray<CDocumentSection> sections;
    mutable CFootnoteTargets targets;
    COwnerAnchor<const CDocumentStructure> anchor{ this };

    // The document's own page for one that a client gives.
    CPage* ownPage(const IPage* page) const;
    // In their order, in an array that stays the same while pages come and go.
    Brv::CObjectArray<CPage> getLoadedPages() const;
    void openSections() const;
    void closeSections() const;
    void loadFromSupplier(CPage* page) const;
    void handToStreams(CPage* page) const;
    template<class TAction>
    void forEachStreamOf(const CPage& page, TAction action) const;
    void unload(CPage* page) const;
    // Tells the streams of the page what its storage told: which element changed, or that all may have.
    void followStorage(const ITextStorage* storage, const CPageElementId& changed) const;
    void save(CPage* page);
};
