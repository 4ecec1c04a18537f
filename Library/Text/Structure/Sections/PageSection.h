#pragma once

#include "Text/Structure/Sections/IPageSection.h"
#include "Text/Structure/Sections/PageFootnotes.h"
#include "Text/Structure/Sections/PageIncuts.h"
#include "Text/Structure/Sections/PageMainText.h"

class CPageSection : public IPageSection {
public:
    // With a new identifier.
    explicit CPageSection(CPageStructure* structure);

    CPageMainText* GetMainText() override { return mainText; }
    IMainText* CreateMainText() override;
    void RemoveMainText() override;
    CPageIncutsGroups* IncutsGroups() override { return incutsGroups; }
    CPageFootnotes* Footnotes() override { return footnotes; }
    void GetAllStreams(Brv::CArray<IPageStream*>& streams) const override;
    IPageStructure* GetStructure() override;
    CPageSectionId GetId() const override { return id; }
    bool IsFirstOnPage() const override;
    bool IsLastOnPage() const override;
    bool IsLastInDocumentSection() const override { return (flags & lastInDocumentSection) != 0; }
    void SetLastInDocumentSection(bool isLast) override;
    const Brv::CRect& GetSectionRect() const override { return rect; }
    void SetSectionRect(const Brv::CRect& newRect) override { rect = newRect; }

    // Old records hold the artefacts of the page, which are added to the structure.
    void Serialize(Brv::CArchive& archive) override;

    // For its parts.
    COwnerLink<CPageSection> Link() const { return anchor.Link(); }
    // Null when the structure is gone.
    CPageStructure* FindStructure() const { return structure.Find(); }

    // For the structure, which binds its streams to the storage and follows it.
    void Load();
    void Unload();
    void Load(const CPageElementId& element);
    void Unload(const CPageElementId& element);

private:
    static constexpr unsigned lastInDocumentSection = 0x1;

    const COwnerLink<CPageStructure> structure;
    CPageSectionId id;
    Brv::CPtr<CPageMainText> mainText;
    // Both made by the constructor.
    Brv::CPtr<CPageIncutsGroups> incutsGroups;
    Brv::CPtr<CPageFootnotes> footnotes;
    // Archives may hold further flags, which are kept.
    unsigned flags = 0;
    Brv::CRect rect;
    COwnerAnchor<CPageSection> anchor{ this };

    template<class TAction>
    void forEachStream(TAction action) const;
    void loadOldContent(Brv::CArchive& archive);
};
