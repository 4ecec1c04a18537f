// The archived form of a section of a document.
#pragma once

#include "Text/Document/Archived/DocumentSerializableMembers.h"
#include "Text/Structure/IPageStructure.h"

#include <memory>

// What the pages of a section have in common.
struct CSectionGeometry {
    Brv::CSize PageSize;
    CPageSizeParams PageSizeParams;
    Brv::CRect Margins;
    bool AreMarginsMirroredOnEvenPages = false;
    unsigned PageBorderFlags = 0;
};

class CDocumentSerializableSection : public virtual Brv::IObject, public IIncutsSection {
public:
    CSectionGeometry Geometry;

    // The page sections that the section consists of, in the order in which they were added.
    const Brv::CArray<CPageAndPageSection>& PageSections() const { return pageSections; }
    void AddPageSection(unsigned pageId, const CPageSectionId& id) { pageSections.Add({ pageId, id }); }
    bool HasPageSection(const CPageSectionId& id) const;

    // Null when there is none.
    CDocumentSerializableMainText* MainText() const { return mainText.get(); }
    // In place of the one before.
    CDocumentSerializableMainText& CreateMainText();
    const CSerializableMembers<CDocumentSerializableIncutsGroup>& IncutsGroups() const { return incutsGroups; }
    CDocumentSerializableIncutsGroup& AddIncutsGroup() { return incutsGroups.Add(makeGroup()); }
    const CSerializableMembers<CDocumentSerializableFootnote>& Footnotes() const { return footnotes; }
    CDocumentSerializableFootnote& AddFootnote() { return footnotes.Add(makeFootnote()); }

    void Serialize(Brv::CArchive& archive) override;

    // For the parameters of incut groups.
    Brv::CRect GetMargins() const override { return Geometry.Margins; }
    const IMainTextParams* FindMainTextParams() const override { return mainText != nullptr ? mainText->Params : nullptr; }

private:
    Brv::CArray<CPageAndPageSection> pageSections;
    std::unique_ptr<CDocumentSerializableMainText> mainText;
    CSerializableMembers<CDocumentSerializableIncutsGroup> incutsGroups;
    CSerializableMembers<CDocumentSerializableFootnote> footnotes;
    COwnerAnchor<const IIncutsSection> anchor{ this };

    std::unique_ptr<CDocumentSerializableIncutsGroup> makeGroup() const;
    static std::unique_ptr<CDocumentSerializableFootnote> makeFootnote();
    void serializePages(Brv::CArchive& archive, int version);
    void serializeMembers(Brv::CArchive& archive);
    // Older archives have the members in one list.
    void loadOldMembers(Brv::CArchive& archive);
};
