#pragma once

#include "Interfaces/PropertySetExt.h"
#include "Text/Document/Archived/DocumentSerializableStructure.h"
#include "Text/Document/IDocumentGlobalData.h"
#include "Text/Formatting/GlobalStyleStorage.h"

// Clients may make one themselves, or derive from it.
class __attribute__((visibility("default"))) CDocumentGlobalData : public IDocumentGlobalData, public IRunningTitleSeriesOwner {
public:
    CDocumentGlobalData();
    ~CDocumentGlobalData() override;

    IGlobalStyleStorage* GetGlobalStyleStorage() override { return styles; }
    IRunningTitleSeriesArray* GetRunningTitles() override;
    IFootnoteSeriesArray* GetFootnotes() override;
    IPageInfo* GetPageInfo(unsigned pageId) const override;
    bool IsDocumentDataUptodate() const override { return isUptodate; }
    IPropertySet* GetSynthesisPrivateStorage() override { return clientProperties; }

    // Reads the versions from 4 on. What an older record lacks stays as it is, but that version 4 knows
    // no sections and no series: they go.
    void Serialize(Brv::CArchive& archive) override;

    // For the opened form.
    CDocumentSerializableStructure* GetDocumentSerializableStructure() { return structure; }
    const CDocumentSerializableStructure* GetDocumentSerializableStructure() const { return structure; }
    CPageInfoArray* PageInfos() const { return pages; }

    // For the series of headers and footers.
    IStyleStorage* GetStyleStorage() override { return styles; }
    const CPageInfoArray* GetPageInfos() const override { return pages; }

private:
    // The first member: the structure is made with it.
    COwnerAnchor<IRunningTitleSeriesOwner> anchor{ this };
    const Brv::CPtr<CPageInfoArray> pages;
    const Brv::CPtr<CGlobalStyleStorage> styles;
    const Brv::CPtr<CPropertySetExt> clientProperties;
    const Brv::CPtr<CDocumentSerializableStructure> structure;
    bool isUptodate = true;

    void finishLoadingStructure();
};
