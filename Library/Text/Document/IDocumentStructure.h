// A document of many pages, worked on as one.
//
//   document        = section*, page*, document-wide data          IDocumentGlobalData.h
//   section         = main text?, incut group*, footnote*          pages of one size and one set of margins
//   incut group     = incut*                                       texts set apart from the main text
//   main text, incut, footnote
//                   = parameters, document stream
//   document stream = { paragraph | table | picture | barcode | page that isn't loaded }*
//   page            = text storage, page structure                 IPages.h: there only while it is loaded
//
// A document stream passes through the page streams that page structures have for it, from page to
// page; a paragraph that a page break cuts is one paragraph in it. Pages come from the client and go
// back to it (IDocumentSupplier.h): a document is walked through with few of them in memory.
//
// The logical structure exists in two forms. The archived one (Archived/) is stored with the
// document-wide data and names pages, page streams and page sections by identifier alone. The opened
// one (Opened/) is built over it by BuildStructure. What is changed in the opened form is changed in
// the archived form at once: building the structure anew loses nothing.
//
// Pages name styles, lists and series of the document-wide data: save that first. SaveAllChanges does so, but
// not in DSM_AutoLoading. Before SavePage, in each load mode, the client writes its IDocumentGlobalData itself:
// changes are there at once. A page opens without it too, but has lost its lists and what only its styles knew.
//
// To insert or move pages, or after the main text of a page was made anew, lead the streams through all
// pages again. Incuts, footnotes and the parameters of sections are made anew in the same way. A new page is
// loaded, filled, saved and unloaded first.
//
//   document->SaveAllChanges();
//   document->UnloadAllPages();                      pages that are loaded would lose their structure
//   document->BuildStructure(DSM_Building);
//   document->DeleteAllSections();
//   IDocumentStream* const text = document->AddNewSection()->CreateMainText()->DocumentStream();
//   for (const unsigned pageId : pageIds) {          in their order
//       IPageStructure* const page = supplier->GetPageDataRW(pageId)->GetPageStructureRW();
//       if (page->Count() > 0) {                     a blank page has no section
//           IPageSection* const section = page->Item(0);
//           IPageStream* const stream = section->GetMainText()->PageStream();
//           text->AddPageStream(pageId, stream->GetId(), stream->GetTextOrientation(), section->GetId());
//       }
//       supplier->NotifyAfterPageUnload(pageId);     the page is no longer needed in memory
//   }
//   document->SaveAllChanges();
//   document->BuildStructure(DSM_Ordinary);
//
// Pointers that are given out hold until the structure is built anew; to keep an object, count it. The elements
// of a stream are an exception: IDocumentStreamObject::GetElement.
// Counted sections and streams of an earlier structure are empty shells. A document is used by one
// thread at a time.
#pragma once

#include "Interfaces/IArray.h"
#include "Text/Document/IDocumentSection.h"
#include "Text/Document/IPages.h"

class IDocumentSupplier;
class IFootnoteSeriesArray;
class IGlobalStyleStorage;
class IRunningTitleSeriesArray;

enum TDocumentStructureMode : int {
    // To make the logical structure anew. The stored sections are not shown, but stay before the new ones until
    // DeleteAllSections. Pages that are loaded begin with an empty page structure. Streams get their page
    // streams now, and can't be walked.
    DSM_Building = 0,
    // Pages are loaded when the client asks; a stream has a mark for each page that isn't.
    DSM_Ordinary = 1,
    // Walking a stream loads the pages that it reaches. Changes can't be saved all at once.
    DSM_AutoLoading = 2
};

class IDocumentStructure : public IArray<IDocumentSection> {
public:
    // Builds the sections. Until then there are none, nor after a failure, which leaves the mode as it was.
    virtual void BuildStructure(TDocumentStructureMode mode) const = 0;
    // DSM_Ordinary at first.
    virtual TDocumentStructureMode GetLoadMode() const = 0;
    virtual IPages* Pages() = 0;
    virtual IGlobalStyleStorage* GlobalStyleStorageRW() = 0;
    virtual const IGlobalStyleStorage* GlobalStyleStorage() const = 0;
    virtual IRunningTitleSeriesArray* GetRunningTitlesSeriesArrayRW() = 0;
    virtual IFootnoteSeriesArray* GetFootnoteSeriesArrayRW() = 0;
    // The first section that ends on this page or behind it; null when there is none.
    virtual IDocumentSection* FindFirstSectionOnPage(const IPage* page) = 0;

    // A hyperlink target leads to one footnote. Linking it again takes it from the one before.
    virtual IFootnote* GetFootnoteByHyperlinkTarget(const Brv::CUnicodeString& target) = 0;
    virtual void AddLinkFromTargetToFootnote(const Brv::CUnicodeString& target, IFootnote* footnote) = 0;
    // False when it was not linked.
    virtual bool DeleteLinkFromTargetToFootnote(const Brv::CUnicodeString& target) = 0;

    // False for a page that can't be loaded.
    virtual bool LoadPage(const IPage* page) const = 0;
    // False when a client holds an object of a stream that stands on the page. Locks don't matter.
    virtual bool UnloadPage(const IPage* page) const = 0;
    // Unused pages are neither locked nor held by an object of a stream.
    virtual void GetLoadedUnusedPages(Brv::CArray<unsigned>& pageIds) const = 0;
    virtual void UnloadUnusedPages() const = 0;
    // Whoever uses them.
    virtual void UnloadAllPages() const = 0;

    // These two only while building.
    virtual void DeleteAllSections() = 0;
    virtual IDocumentSection* AddNewSection() = 0;

    // Gives the client all loaded pages, and the document-wide data with their new styles.
    virtual void SaveAllChanges() = 0;
    // One page, without the document-wide data. Nothing happens when it isn't loaded.
    virtual void SavePage(const IPage* page) = 0;
    // An unloaded page still keeps its page structure. False when the page is in use.
    virtual bool ReleasePageStructure(const IPage* page) const = 0;
    // In place of the array's content.
    virtual void GetAllFootnoneTargets(Brv::CArray<Brv::CUnicodeString>& targets) const = 0;
};

// Class name "Text.DocumentStructureCreator".
class IDocumentStructureCreator : public virtual Brv::IObject {
public:
    // The supplier must outlive the structure, and that of the first must not be constant.
    virtual Brv::CPtr<IDocumentStructure> CreateStructureRW(IDocumentSupplier* supplier) = 0;
    virtual Brv::CPtr<IDocumentStructure> CreateStructure(IDocumentSupplier* supplier) = 0;
};
