// An opened section: a view over the archived one, which keeps all that clients set. What the section
// has of its own are the opened members and the set of its pages.
#pragma once

#include "Text/Document/Archived/DocumentSerializableSection.h"
#include "Text/Document/IDocumentSection.h"
#include "Text/Document/Opened/DocumentSectionMembers.h"
#include "Text/Document/Opened/Pages.h"

#include <set>

class CDocumentStructure;

class CDocumentSection : public IDocumentSection {
public:
    CDocumentSection(const CDocumentStructure& document, CDocumentSerializableSection* archived);

    IMainText* GetMainText() override { return mainText; }
    IMainText* CreateMainText() override;
    IIncutsGroups* IncutsGroups() override { return incutsGroups; }
    IFootnotes* Footnotes() override { return footnotes; }
    void GetAllStreams(Brv::CArray<IDocumentStream*>& streams) const override;
    const Brv::CSize& GetPageSize() const override { return archived->Geometry.PageSize; }
    void SetPageSize(const Brv::CSize& size, const CPageSizeParams& params) override;
    const CPageSizeParams& GetPageSizeParams() const override { return archived->Geometry.PageSizeParams; }
    const Brv::CRect& GetMargins() const override { return archived->Geometry.Margins; }
    bool AreMarginsMirroredOnEvenPages() const override { return archived->Geometry.AreMarginsMirroredOnEvenPages; }
    void SetMargins(const Brv::CRect& margins, bool areMirroredOnEvenPages) override;
    unsigned GetPageBorderFlags() const override { return archived->Geometry.PageBorderFlags; }
    void SetPageBorderFlags(unsigned flags) override { archived->Geometry.PageBorderFlags = flags; }
    const IPage* GetFirstPage() const override { return pageIndexes.empty() ? nullptr : pages->Page(*pageIndexes.begin()); }
    const IPage* GetLastPage() const override { return pageIndexes.empty() ? nullptr : pages->Page(*pageIndexes.rbegin()); }
    bool CanBeLoaded() const override;

    // For the members and their streams.
    COwnerLink<CDocumentSection> Link() const { return anchor.Link(); }
    CDocumentSerializableSection* Archived() const { return archived; }
    // The document, which must still have this section.
    const CDocumentStructure& Document() const { return *document.Get({ L"Text/DocumentSection", 2 }); }
    // The page, and of it the page section, belongs to this section from now on.
    void AddPageAndSection(const IPage* page, const CPageSectionId& pageSection);

    // For the document, which lets the section go: its streams become empty.
    void Close();
    void Check() const;

private:
    COwnerLink<const CDocumentStructure> document;
    const Brv::CPtr<const CPages> pages;
    const Brv::CPtr<CDocumentSerializableSection> archived;
    std::set<int> pageIndexes;
    // The same as the archived section has, to be found fast.
    Brv::CHashTable<CPageSectionId> pageSections;
    Brv::CPtr<CDocumentMainText> mainText;
    Brv::CPtr<CDocumentIncutsGroups> incutsGroups;
    Brv::CPtr<CDocumentFootnotes> footnotes;
    COwnerAnchor<CDocumentSection> anchor{ this };

    template<class TAction>
    void forEachStream(TAction action) const;
};
