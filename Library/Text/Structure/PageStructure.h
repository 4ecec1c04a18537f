// The structure of a page as it is kept. IPageStructure.h tells what it consists of.
//
//   storage          the text storage that the structure is bound to, or null
//   titleSeries,     of the document, as given when the structure was last loaded
//   footnoteSeries
//
// All that points back here does it through Link().
#pragma once

#include "BrevoObjects/Map.h"
#include "Interfaces/NotifySource.h"
#include "Interfaces/OwnerLink.h"
#include "Interfaces/PropertySetImpl.h"
#include "Text/Content/ITextStorage.h"
#include "Text/Structure/Decoration/Artefact.h"
#include "Text/Structure/Decoration/BackgroundLayer.h"
#include "Text/Structure/Decoration/PageBlackSeparator.h"
#include "Text/Structure/IPageStructure.h"
#include "Text/Structure/RunningTitles/RunningTitle.h"
#include "Text/Structure/Sections/FootnoteTargets.h"
#include "Text/Structure/Sections/PageSection.h"

class CPageStructure :
    public IPageStructure,
    public ITextStorageNotification,
    public CNotifySourceImpl<INotifySource<IPageStructureNotification>>,
    public CPropertySetImpl {
public:
    CPageStructure();
    ~CPageStructure() override;

    using IPageStructure::GetStreamById;
    using IPageStructure::Item;

    int Count() const override { return sections.Size(); }
    CPageSection* Item(int index) override { return CheckedItem(sections, index, L"Text/PageStructure"); }
    unsigned GetPageId() const override { return pageId; }
    CRunningTitle* GetHeader() override { return header; }
    CRunningTitle* GetFooter() override { return footer; }
    IPageStream* GetStreamById(CPageStreamId id) override;
    IPageSection* GetSectionById(CPageSectionId id) override;
    void RemoveFramesOnlySection(CPageSectionId id) override;
    void Clean() override;
    IPageSection* Add() override;
    IRunningTitle* CreateRunningTitle(bool isHeader) override;
    void DeleteRunningTitles() override;
    void SetPageOdd(bool isOdd) override;
    bool IsPageOdd() const override { return isPageOdd; }
    IArtefact* AddArtefact() override;
    int ArtefactsCount() const override { return artefacts.Size(); }
    CArtefact* GetArtefact(int index) override { return CheckedItem(artefacts, index, L"Text/PageStructure"); }
    IBackgroundLayer* AddBackgroundLayer() override;
    int BackgroundLayersCount() const override { return backgroundLayers.Size(); }
    CBackgroundLayer* GetBackgroundLayer(int index) override { return CheckedItem(backgroundLayers, index, L"Text/PageStructure"); }
    void RemoveBackgroundLayer(int index) override;
    IPageBlackSeparator* AddBlackSeparator() override;
    int BlackSeparatorsCount() const override { return blackSeparators.Size(); }
    CPageBlackSeparator* GetBlackSeparator(int index) override { return CheckedItem(blackSeparators, index, L"Text/PageStructure"); }
    void RemoveBlackSeparator(int index) override;
    Brv::CRect GetPageRect() const override { return pageRect; }
    void SetPageRect(const Brv::CRect& rect, const CPageSizeParams& params) override;
    CPageSizeParams GetPageSizeParams() const override { return pageSizeParams; }
    Brv::CRect GetMargins() const override { return margins; }
    void SetMargins(const Brv::CRect& newMargins) override { margins = newMargins; }
    unsigned GetPageBorderFlags() const override { return pageBorderFlags; }
    void SetPageBorderFlags(unsigned flags) override { pageBorderFlags = flags; }
    void Init(unsigned newPageId) const override;
    void Load(ITextStorage* newStorage, const IRunningTitleSeriesArray* newTitleSeries,
        const IFootnoteSeriesArray* newFootnoteSeries) override;
    void Unload() const override;
    bool IsLoaded() const override { return storage != nullptr; }
    bool FindPosition(CPageElementId element, const CTextPos& textPosition, CPageStructurePosition& found) const override;
    void FromLogicalPageToImage(Brv::CRect& rect, int resolution) const override;
    void FromLogicalPageToImage(Brv::CPtr<Image::IRegion> region, int resolution) const override;
    void FromImageToLogicalPage(Brv::CRect& rect, int resolution) const override;
    void FromImageToLogicalPage(Brv::CPtr<Image::IRegion> region, int resolution) const override;
    IFootnote* GetFootnoteByHyperlinkTarget(const Brv::CUnicodeString& target) override { return targets.Find(target); }
    void AddLinkFromTargetToFootnote(const Brv::CUnicodeString& target, IFootnote* footnote) override;
    bool DeleteLinkFromTargetToFootnote(const Brv::CUnicodeString& target) override { return targets.Unlink(target); }
    void GetAllFoontoneTargets(Brv::CArray<Brv::CUnicodeString>& found) const override { targets.GetAll(found); }

    // A loaded structure is loaded again afterwards, with the same storage and series.
    void Serialize(Brv::CArchive& archive) override;

    void NotifyBeforeDeleteBlock(ITextStorage* sender, DocumentProcessing::CBlockId block) override;
    void NotifyAfterCreateBlock(ITextStorage* sender, DocumentProcessing::CBlockId block) override;
    void NotifyBeforeDeleteAll(ITextStorage* sender) override;
    void NotifyAfterDeleteAll(ITextStorage* sender) override;
    void NotifyBeforeLoadFromArchive(ITextStorage* sender) override;
    void NotifyAfterLoadFromArchive(ITextStorage* sender) override;
    void NotifyBeforeDeleteStorage(ITextStorage* sender) override;

    bool IsStub() const { return !IsLoaded(); }
    // Binds everything anew, as after a change of the storage that the structure can't follow.
    void Reload();

    // For its parts.
    COwnerLink<CPageStructure> Link() const { return anchor.Link(); }
    // Null while the structure is not loaded.
    ITextStorage* GetTextStorage() const { return storage; }
    // Where to hear of its changes.
    const INotifySource<ITextStorageNotification>& StorageSource() const;
    const IRunningTitleSeriesArray* GetTitleSeries() const { return titleSeries; }
    // Those of the sections, then those of the artefacts.
    void GetAllStreams(Brv::CArray<IPageStream*>& streams) const;
    // Adds an artefact that an old record has in one of the sections.
    CArtefact* AddOldArtefact();

private:
    mutable unsigned pageId = NoPageId;
    mutable Brv::CPtr<ITextStorage> storage;
    Brv::CRect pageRect;
    CPageSizeParams pageSizeParams;
    Brv::CObjectArray<CPageSection> sections;
    Brv::CObjectArray<CArtefact> artefacts;
    Brv::CObjectArray<CBackgroundLayer> backgroundLayers;
    Brv::CObjectArray<CPageBlackSeparator> blackSeparators;
    Brv::CPtr<const IRunningTitleSeriesArray> titleSeries;
    CRunningTitleSeriesId titleSeriesId;
    Brv::CPtr<const IFootnoteSeriesArray> footnoteSeries;
    Brv::CRect margins;
    unsigned pageBorderFlags = 0;
    bool isPageOdd = false;
    CFootnoteTargets targets;
    Brv::CPtr<CRunningTitle> header;
    Brv::CPtr<CRunningTitle> footer;
    COwnerAnchor<CPageStructure> anchor{ this };

    // To the content of the storage, and back. In between, the structure hears the storage's changes.
    void bind();
    void unbind() const;
    void bindRunningTitle(Brv::CPtr<CRunningTitle>& title);
    void dropRunningTitle(Brv::CPtr<CRunningTitle>& title);
    template<class TAction>
    void forEachFootnote(TAction action) const;
    // Tells the elements of a block to the sections, by the Load or Unload given.
    void followBlock(const DocumentProcessing::CBlockId& block, void (CPageSection::*follow)(const CPageElementId&));

    // Its archive form.
    void serializeContent(Brv::CArchive& archive, int version);
    void serializeRunningTitle(Brv::CArchive& archive, Brv::CPtr<CRunningTitle>& title, bool isHeader);
};

template<class TAction>
void CPageStructure::forEachFootnote(TAction action) const
{
    for (const Brv::CPtr<CPageSection>& section : sections) {
        CPageFootnotes* const footnotes = section->Footnotes();
        for (int i = 0; i < footnotes->Count(); i++) {
            action(footnotes->Item(i));
        }
    }
}
