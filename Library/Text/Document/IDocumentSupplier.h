// The client's side of a document: where the document structure gets pages and document-wide data
// from, and whom it tells when to write them. All results are the client's own; the structure
// counts what it keeps.
#pragma once

#include "BrevoObjects/Array.h"

class IDocumentGlobalData;
class IPageData;

class IDocumentSupplier {
public:
    // A constant document can be read, not changed. Asked again whenever it matters.
    virtual bool IsConstant() = 0;
    // The same object of the class "Text.DocumentGlobalData" at each call. The second is for constant
    // documents.
    virtual IDocumentGlobalData* GetDocumentGlobalDataRW() = 0;
    virtual const IDocumentGlobalData* GetDocumentGlobalData() = 0;
    // Adds the identifiers of all pages in their order, all different and none NoPageId. The identifier of a
    // deleted page is never given to another: the document still knows it, since the page may come back.
    virtual void GetPageIds(Brv::CArray<unsigned>& pageIds) const = 0;
    // For the client's own use: never called.
    virtual void Reserved() {}

    virtual void NotifyBeforePageLoad(unsigned pageId) = 0;
    // Null for a page that can only be read. What is given for a load has a text storage and, of the
    // class "Text::PageStructure", a page structure.
    virtual IPageData* GetPageDataRW(unsigned pageId) = 0;
    // Never null. When the document is opened, it is asked for all pages: let it load nothing then.
    virtual const IPageData* GetPageData(unsigned pageId) = 0;
    // The page data is up to date: time to write it.
    virtual void NotifyAfterPageSave(unsigned pageId) = 0;
    // The same of the document-wide data.
    virtual void NotifyAfterGlobalDataChange() = 0;
    // The page's edits can be undone only in the text storage in which they were made, so lock the page as long as
    // the undo history has any (IPage::AddLock). Otherwise the same storage must come back at the next load.
    virtual void NotifyAfterPageUnload(unsigned pageId) = 0;

protected:
    ~IDocumentSupplier() = default;
};
