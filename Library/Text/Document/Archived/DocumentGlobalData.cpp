/*
 * Holds what belongs to a document as a whole: page records, styles, client properties and the
 * structure with its running titles and footnotes. One method both stores and loads these parts,
 * and the version decides which are there and in what order. After loading, the structure is
 * matched against the page records.
 */
#include "Text/Document/Archived/DocumentGlobalData.h"

#include "BrevoObjects/ClassRegistrar.h"

using namespace Brv;

static const CClassRegistrar<CDocumentGlobalData> registrar(L"Text.DocumentGlobalData");

CDocumentGlobalData::CDocumentGlobalData() :
    pages(new CPageInfoArray),
    styles(new CGlobalStyleStorage),
    clientProperties(new CPropertySetExt),
    structure(new CDocumentSerializableStructure(anchor.Link()))
{
}

CDocumentGlobalData::~CDocumentGlobalData() = default;

IRunningTitleSeriesArray* CDocumentGlobalData::GetRunningTitles()
{
    return structure->RunningTitles();
}

IFootnoteSeriesArray* CDocumentGlobalData::GetFootnotes()
{
    return structure->Footnotes();
}

IPageInfo* CDocumentGlobalData::GetPageInfo(unsigned pageId) const
{
    return pages->ItemByPageId(pageId);
}

void CDocumentGlobalData::Serialize(CArchive& archive)
{
    const int version = archive.SerializeVersion(7);
    if (version < 4) {
        archive.RaiseBadVersion();
    }
    if (version == 4) {
        structure->DeleteAllSections();
        structure->RunningTitles()->DeleteAll();
        structure->Footnotes()->DeleteAll();
    }
    if (version == 5) {
        // Version 5 has the structure ahead of the pages and styles, later versions behind them.
        structure->Serialize(archive);
    }
    pages->Serialize(archive);
    styles->Serialize(archive);
    if (version >= 6) {
        structure->Serialize(archive);
    }
    if (archive.IsLoading() && version >= 5) {
        finishLoadingStructure();
    }
    if (version >= 7) {
        clientProperties->Serialize(archive);
    }
}

// Needs the page records, which an older archive has behind the structure.
void CDocumentGlobalData::finishLoadingStructure()
{
    // Goes before the repair, which then meets known pages only.
    structure->RunningTitles()->DropUnknownPages();
    if (structure->RepairRunningTitles()) {
        // After a repair the data differs from its archive.
        isUptodate = false;
    }
}
