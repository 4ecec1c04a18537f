// The structure of one page: what of its content is main text, footnote, header..., and in which
// order it is read.
//
//   page structure   = section*, header?, footer?, artefact*, background layer*, black separator*
//   section          = main text?, incut group*, footnote*      a stripe of the page; usually one
//   incut group      = incut*                                   texts set apart from the main text
//   main text, incut, footnote, artefact
//                    = parameters, page stream
//   page stream      = { logical text | table | picture | barcode }*
//   logical text     = page text+                               blocks that are read as one text
//   header, footer   = page text*
//
// The structure owns no content: its streams name the elements of the page's text storage. Bound to
// the storage (Load), it holds the elements themselves and follows their coming and going; unbound,
// a stub stands for each. It is stored the same way in both states.
//
// A paragraph that the end of a column or of the page cuts is two paragraphs of two page texts; in
// the logical text it is one again. LogicalText/OverflowedText.h tells how.
//
// Sections, streams and series have identifiers: by them, the logical structure of the document
// joins the pages.
//
// Class name "Text::PageStructure". The structure is also an INotifySource<IPageStructureNotification>
// and, for the client's own values, an IPropertySet. Pointers that it gives hold until its next
// change; to keep an object, count it.
#pragma once

#include "Interfaces/Image/Region.h"
#include "Text/Content/PageElementIdentifiers.h"
#include "Text/Model/IAbstractText.h"
#include "Text/Structure/StructureIdentifiers.h"

class IArtefact;
class IBackgroundLayer;
class IFootnote;
class IFootnoteSeriesArray;
class IPageBlackSeparator;
class IPageSection;
class IPageStream;
class IRunningTitle;
class IRunningTitleSeriesArray;
class ITextStorage;

// How the client came to the size of a page. Kept and archived with it; only the client knows more.
struct CPageSizeParams {
    int First = 5;
    int Second = 0;

    bool operator==(const CPageSizeParams&) const = default;
};

// Where a page element, and a position of its text, stands in the structure. Indexes are -1 where
// they say nothing: either it is in the header or the footer, or in an artefact, or in the main text,
// an incut or a footnote of a section.
struct CPageStructurePosition {
    int SectionIndex = -1;
    bool IsInMainText = false;
    int IncutsGroupIndex = -1;
    int IncutIndex = -1;
    int FootnoteIndex = -1;
    int ArtefactIndex = -1;
    // In the page stream.
    int ElementIndex = -1;
    int CellIndex = -1;
    int CaptionIndex = -1;
    bool IsInHeader = false;
    bool IsInFooter = false;
    int RunningTitleElementIndex = -1;
    // In the logical text, where the element is part of one.
    CTextPos TextPosition = { -1, -1 };

    bool operator==(const CPageStructurePosition&) const = default;
};

// A blank page has no section. Each wrong index is an internal error.
class IPageStructure : public IArray<IPageSection> {
public:
    // NoPageId until Init.
    virtual unsigned GetPageId() const = 0;
    // Null when the page has none.
    virtual IRunningTitle* GetHeader() = 0;
    virtual IRunningTitle* GetFooter() = 0;
    // Of a section or an artefact; null when there is none with the identifier.
    virtual IPageStream* GetStreamById(CPageStreamId id) = 0;
    virtual IPageSection* GetSectionById(CPageSectionId id) = 0;
    // Only a section without main text can be removed.
    virtual void RemoveFramesOnlySection(CPageSectionId id) = 0;
    // Leaves the page size parameters and the background layers, and the structure bound.
    virtual void Clean() = 0;
    // Appends an empty section.
    virtual IPageSection* Add() = 0;

    // These change the page too, or what is drawn on it: the structure has to be loaded.
    virtual IRunningTitle* CreateRunningTitle(bool isHeader) = 0;
    virtual void DeleteRunningTitles() = 0;
    virtual void SetPageOdd(bool isOdd) = 0;
    virtual bool IsPageOdd() const = 0;
    virtual IArtefact* AddArtefact() = 0;
    virtual int ArtefactsCount() const = 0;
    virtual IArtefact* GetArtefact(int index) = 0;
    virtual IBackgroundLayer* AddBackgroundLayer() = 0;
    virtual int BackgroundLayersCount() const = 0;
    virtual IBackgroundLayer* GetBackgroundLayer(int index) = 0;
    virtual void RemoveBackgroundLayer(int index) = 0;
    virtual IPageBlackSeparator* AddBlackSeparator() = 0;
    virtual int BlackSeparatorsCount() const = 0;
    virtual IPageBlackSeparator* GetBlackSeparator(int index) = 0;
    virtual void RemoveBlackSeparator(int index) = 0;

    // Where the page lies in its image, in 1/7200 inch. The coordinates of the structure are counted
    // from its corner, in the same unit.
    virtual Brv::CRect GetPageRect() const = 0;
    virtual void SetPageRect(const Brv::CRect& rect, const CPageSizeParams& params) = 0;
    virtual CPageSizeParams GetPageSizeParams() const = 0;
    virtual Brv::CRect GetMargins() const = 0;
    virtual void SetMargins(const Brv::CRect& margins) = 0;
    virtual unsigned GetPageBorderFlags() const = 0;
    virtual void SetPageBorderFlags(unsigned flags) = 0;

    // These are const, since whoever may only read a page loads it too.
    virtual void Init(unsigned pageId) const = 0;
    // The storage of the same page, and the series of the document. Loading again with the same ones
    // does nothing, with others it is an internal error.
    virtual void Load(ITextStorage* storage, const IRunningTitleSeriesArray* titleSeries,
        const IFootnoteSeriesArray* footnoteSeries) = 0;
    virtual void Unload() const = 0;
    virtual bool IsLoaded() const = 0;

    // With a position of -1, the element alone is looked for. False when there is none such.
    virtual bool FindPosition(CPageElementId element, const CTextPos& textPosition, CPageStructurePosition& found) const = 0;

    // Between the structure's coordinates and the pixels of an image with this resolution.
    virtual void FromLogicalPageToImage(Brv::CRect& rect, int resolution) const = 0;
    virtual void FromLogicalPageToImage(Brv::CPtr<Image::IRegion> region, int resolution) const = 0;
    virtual void FromImageToLogicalPage(Brv::CRect& rect, int resolution) const = 0;
    virtual void FromImageToLogicalPage(Brv::CPtr<Image::IRegion> region, int resolution) const = 0;

    // A hyperlink target leads to one footnote. Linking it again takes it from the one before.
    virtual IFootnote* GetFootnoteByHyperlinkTarget(const Brv::CUnicodeString& target) = 0;
    virtual void AddLinkFromTargetToFootnote(const Brv::CUnicodeString& target, IFootnote* footnote) = 0;
    // False when it was not linked.
    virtual bool DeleteLinkFromTargetToFootnote(const Brv::CUnicodeString& target) = 0;
    // In place of the array's content.
    virtual void GetAllFoontoneTargets(Brv::CArray<Brv::CUnicodeString>& targets) const = 0;

    const IPageStream* GetStreamById(CPageStreamId id) const { return const_cast<IPageStructure*>(this)->GetStreamById(id); }
};

// Loading and reading an archive, and changes of the storage that the structure follows. Its own
// setters are silent.
class IPageStructureNotification {
public:
    virtual void NotifyBeforePageStructureChange(IPageStructure*) {}
    virtual void NotifyAfterPageStructureChange(IPageStructure*) {}

protected:
    ~IPageStructureNotification() = default;
};
