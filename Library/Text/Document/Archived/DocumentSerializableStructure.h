// The archived form of a document's logical structure, with the series that its pages share.
#pragma once

#include "Text/Document/Archived/DocumentSerializableSection.h"
#include "Text/Document/Archived/FootnoteSeries.h"
#include "Text/Structure/RunningTitles/RunningTitleSeries.h"

class CDocumentSerializableStructure : public virtual Brv::IObject {
public:
    explicit CDocumentSerializableStructure(const COwnerLink<IRunningTitleSeriesOwner>& document);

    int Count() const { return sections.Size(); }
    CDocumentSerializableSection* Item(int index) const { return sections[index]; }
    // Appends an empty section.
    CDocumentSerializableSection* AddNewSection();
    void DeleteAllSections() { sections.DeleteAll(); }

    CRunningTitleSeriesArray* RunningTitles() const { return runningTitles; }
    CFootnoteSeriesArray* Footnotes() const { return footnotes; }

    void Serialize(Brv::CArchive& archive) override;

    // Gives each header and footer without rectangle the place that it would have on the smallest page
    // of its series. False when there was nothing to do.
    bool RepairRunningTitles();

private:
    using TSizesOfPages = Brv::CMap<unsigned, Brv::CSize>;

    const COwnerLink<IRunningTitleSeriesOwner> document;
    Brv::CObjectArray<CDocumentSerializableSection> sections;
    Brv::CPtr<CRunningTitleSeriesArray> runningTitles;
    Brv::CPtr<CFootnoteSeriesArray> footnotes;

    void createSeries();
    TSizesOfPages collectPageSizes() const;
};
