#pragma once

#include "BrevoObjects/Map.h"
#include "DocumentData/IDocumentRunningTitles.h"
#include "DocumentData/ItemCollection.h"

namespace OldText {

class CDocumentRunningTitleTemplateImpl : public IDocumentRunningTitleTemplate {
public:
    TRunningTitleTemplateLocation GetLocation() const override { return location; }
    void SetLocation(TRunningTitleTemplateLocation newLocation) override { location = newLocation; }
    int GetRunningTitleIdsCount() const override { return runningTitleIds.Size(); }
    unsigned GetRunningTitleId(int index) const override { return runningTitleIds[index]; }
    void AddRunningTitleId(unsigned id) override { runningTitleIds.Add(id); }
    int GetPageNumberById(unsigned id) const override;
    void AddPageNumber(unsigned id, int pageNumber) override;
    TRunningTitlePageNumberFormat GetPageNumberFormat() const override { return pageNumberFormat; }
    void SetPageNumberFormat(TRunningTitlePageNumberFormat format) override { pageNumberFormat = format; }

    void Serialize(Brv::CArchive& archive) override;

private:
    TRunningTitleTemplateLocation location = {};
    Brv::CArray<unsigned> runningTitleIds;
    TRunningTitlePageNumberFormat pageNumberFormat = {};
    Brv::CMap<unsigned, int> pageNumbers;
};

class CDocumentRunningTitleTemplatesImpl
    : public CItemCollection<IDocumentRunningTitleTemplates, CDocumentRunningTitleTemplateImpl> {
public:
    IDocumentRunningTitleTemplate* AddItem() override { return add(new CDocumentRunningTitleTemplateImpl); }
    void DeleteAll() override { items.DeleteAll(); }

    void Serialize(Brv::CArchive& archive) override;
};

} // namespace OldText
