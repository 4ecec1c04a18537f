/*
 * Stores and loads a section of a document: its pages and their geometry first, then its main
 * text, incut groups and footnotes. The same calls serve both directions, so their order is the
 * format. From version 5 on each kind of member has its own place; before that they stood in one
 * mixed list, which can only be loaded.
 */
#include "Text/Document/Archived/DocumentSerializableSection.h"

#include "Text/Structure/IPageStream.h"
#include "Text/Structure/Sections/SerializeMembers.h"

#include <algorithm>
#include <memory>

using namespace Brv;

bool CDocumentSerializableSection::HasPageSection(const CPageSectionId& id) const
{
    return std::any_of(pageSections.begin(), pageSections.end(), [&](const CPageAndPageSection& page) { return page.Id == id; });
}

CDocumentSerializableMainText& CDocumentSerializableSection::CreateMainText()
{
    mainText = std::make_unique<CDocumentSerializableMainText>();
    return *mainText;
}

void CDocumentSerializableSection::Serialize(CArchive& archive)
{
    const int version = archive.SerializeVersion(6);
    serializePages(archive, version);
    if (version >= 5) {
        serializeMembers(archive);
    } else {
        loadOldMembers(archive);
    }
}

std::unique_ptr<CDocumentSerializableIncutsGroup> CDocumentSerializableSection::makeGroup() const
{
    return std::make_unique<CDocumentSerializableIncutsGroup>(anchor.Link());
}

std::unique_ptr<CDocumentSerializableFootnote> CDocumentSerializableSection::makeFootnote()
{
    return std::make_unique<CDocumentSerializableFootnote>();
}

void CDocumentSerializableSection::serializePages(CArchive& archive, int version)
{
    if (archive.IsLoading()) {
        // Fields that an older archive lacks then have their defaults and not the values of an
        // earlier load.
        Geometry = {};
    }
    if (version >= 2) {
        archive.Serialize(Geometry.PageBorderFlags);
    }
    SerializePageParts(archive, pageSections, version < 1);
    if (version >= 6) {
        archive.SerializeSmallValue(Geometry.PageSizeParams.First);
        archive.SerializeSmallValue(Geometry.PageSizeParams.Second);
    }
    archive.Serialize(Geometry.PageSize);
    archive.Serialize(Geometry.Margins);
    archive.Serialize(Geometry.AreMarginsMirroredOnEvenPages);
    if (version >= 3) {
        // Holds a place in the format: written empty, and dropped when read.
        CRect reserved;
        archive.Serialize(reserved);
    }
}

void CDocumentSerializableSection::serializeMembers(CArchive& archive)
{
    // Says on storing whether there is a main text; on loading the archive's answer overwrites it.
    bool hasMainText = mainText != nullptr;
    archive.Serialize(hasMainText);
    if (hasMainText) {
        (archive.IsLoading() ? CreateMainText() : *mainText).Serialize(archive);
    }
    // The incut groups and the footnotes each have a version number of their own ahead of the
    // list.
    archive.SerializeVersion(0);
    SerializeMembers(archive, incutsGroups, [this] { return makeGroup(); });
    archive.SerializeVersion(0);
    SerializeMembers(archive, footnotes, makeFootnote);
}

void CDocumentSerializableSection::loadOldMembers(CArchive& archive)
{
    int count = 0;
    archive >> count;
    for (int i = 0; i < count; i++) {
        // The kind stands ahead of each member and tells which record reads what follows. An
        // artefact consists of its kind alone, so nothing more is read for it.
        switch (archive.ReadSmallValue()) {
            case ST_MAIN_TEXT:
                CreateMainText().Serialize(archive);
                break;
            case ST_INCUT:
                AddIncutsGroup().Serialize(archive);
                break;
            case ST_FOOTNOTE:
                AddFootnote().Serialize(archive);
                break;
            case ST_ARTEFACT:
                break;
            default:
                InternalError(L"Text/DocumentSerializableStructure");
        }
    }
}
