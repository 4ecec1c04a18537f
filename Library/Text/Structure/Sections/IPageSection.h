// A section of a page: a stripe of it with its main text, the texts set apart from it, and its footnotes.
#pragma once

#include "ObjectLibrary/Geometry.h"
#include "Text/Structure/IPageStream.h"

class IFootnotes;
class IIncutsGroups;
class IMainText;

class IPageSection : public virtual Brv::IObject {
public:
    // Null when there is none. There can be one at most.
    virtual IMainText* GetMainText() = 0;
    virtual IMainText* CreateMainText() = 0;
    // One that is made anew has a new identifier. The document has to be built anew then, else the page can't
    // be loaded again: see IDocumentStructure.h.
    virtual void RemoveMainText() = 0;
    virtual IIncutsGroups* IncutsGroups() = 0;
    virtual IFootnotes* Footnotes() = 0;
    // The main text's, the incuts' and the footnotes', in this order, in place of the array's content.
    virtual void GetAllStreams(Brv::CArray<IPageStream*>& streams) const = 0;
    virtual IPageStructure* GetStructure() = 0;
    // By it, the sections of a document know where they stand on each page.
    virtual CPageSectionId GetId() const = 0;
    virtual bool IsFirstOnPage() const = 0;
    virtual bool IsLastOnPage() const = 0;
    virtual bool IsLastInDocumentSection() const = 0;
    virtual void SetLastInDocumentSection(bool isLast) = 0;
    virtual const Brv::CRect& GetSectionRect() const = 0;
    virtual void SetSectionRect(const Brv::CRect& rect) = 0;
};
