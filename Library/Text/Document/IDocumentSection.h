// A section of a document: consecutive pages of one size, with the texts that flow through them.
#pragma once

#include "ObjectLibrary/Geometry.h"
#include "Text/Document/IDocumentStream.h"
#include "Text/Structure/IPageStructure.h"
#include "Text/Structure/Sections/IFootnotes.h"
#include "Text/Structure/Sections/IIncuts.h"

class IDocumentSection : public virtual Brv::IObject {
public:
    // Null when there is none. There can be one at most.
    virtual IMainText* GetMainText() = 0;
    // A new one, with an empty stream, in place of the one before.
    virtual IMainText* CreateMainText() = 0;
    virtual IIncutsGroups* IncutsGroups() = 0;
    virtual IFootnotes* Footnotes() = 0;
    // The main text's, the incuts' and the footnotes', in this order, in place of the array's content.
    virtual void GetAllStreams(Brv::CArray<IDocumentStream*>& streams) const = 0;

    virtual const Brv::CSize& GetPageSize() const = 0;
    virtual void SetPageSize(const Brv::CSize& size, const CPageSizeParams& params) = 0;
    virtual const CPageSizeParams& GetPageSizeParams() const = 0;
    virtual const Brv::CRect& GetMargins() const = 0;
    virtual bool AreMarginsMirroredOnEvenPages() const = 0;
    virtual void SetMargins(const Brv::CRect& margins, bool areMirroredOnEvenPages) = 0;
    virtual unsigned GetPageBorderFlags() const = 0;
    virtual void SetPageBorderFlags(unsigned flags) = 0;

    // Null for a section that is on no page.
    virtual const IPage* GetFirstPage() const = 0;
    virtual const IPage* GetLastPage() const = 0;
    // Whether one of its pages can.
    virtual bool CanBeLoaded() const = 0;
};
