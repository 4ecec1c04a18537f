// The pages of an opened document.
//
// Opening compares the client's pages with the page records of the document-wide data, as they were
// when the document was last opened for writing: what is new, and whose neighbours are others. Then
// the records are brought up to date, unless the document is constant.
#pragma once

#include "BrevoObjects/Map.h"
#include "Text/Document/Opened/Page.h"

class CDocumentGlobalData;
class IDocumentSupplier;

class CPages : public IPages {
public:
    CPages(const CDocumentGlobalData& document, IDocumentSupplier* supplier);

    int Count() const override { return pages.Size(); }
    CPage* Page(int index) override { return pages[index]; }
    CPage* PageById(unsigned pageId) override { return std::as_const(*this).PageById(pageId); }

    // Whoever may only look at the list can still work with the pages.
    CPage* Page(int index) const { return pages[index]; }
    CPage* PageById(unsigned pageId) const;

private:
    Brv::CObjectArray<CPage> pages;
    Brv::CMap<unsigned, CPage*> pagesById;
    COwnerAnchor<const CPages> anchor{ this };
};
