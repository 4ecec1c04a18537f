/*
 * Builds the opened members of a section over their archived records. The constructors of the
 * lists wrap the records that are already there, and the Add methods first append a record to the
 * archive and then wrap it, so that an index means the same member on both sides. Adding needs a
 * section that its document still has.
 */
#include "Text/Document/Opened/DocumentSectionMembers.h"

#include "Text/Document/Opened/DocumentStructure.h"

using namespace Brv;

constexpr Brv::CErrorUnit unitName(L"Text/DocumentSection", 1);

// The section, which the document must still have.
static CDocumentSection& openedSection(const COwnerLink<CDocumentSection>& link)
{
    CDocumentSection& section = *link.Get(unitName);
    // Called for its check alone: a closed section can still be held by a client, but its link to
    // the document is empty.
    section.Document();
    return section;
}

CDocumentMainText::CDocumentMainText(const CDocumentSection& section, const CDocumentSerializableMainText& archived) :
    params(archived.Params),
    stream(new CDocumentStream(section, archived.Stream, ST_MAIN_TEXT))
{
}

CDocumentFootnote::CDocumentFootnote(const CDocumentSection& section, const CDocumentSerializableFootnote& archived) :
    params(archived.Params),
    stream(new CDocumentStream(section, archived.Stream, ST_FOOTNOTE))
{
}

CDocumentFootnotes::CDocumentFootnotes(const CDocumentSection& section) :
    section(section.Link())
{
    const CSerializableMembers<CDocumentSerializableFootnote>& archived = section.Archived()->Footnotes();
    for (int i = 0; i < archived.Size(); i++) {
        CFootnoteParams* const params = archived[i].Params;
        // The document may have other series than when the section was last opened.
        params->Unload();
        // The parameters belong to the archived record, so the binding to the current series is
        // seen there too.
        params->Load(section.Document().FootnoteSeries());
        footnotes.Add(new CDocumentFootnote(section, archived[i]));
    }
}

IFootnote* CDocumentFootnotes::AddFootnote()
{
    CDocumentSection& owner = openedSection(section);
    footnotes.Add(new CDocumentFootnote(owner, owner.Archived()->AddFootnote()));
    return footnotes.Last();
}

CDocumentIncut::CDocumentIncut(const CDocumentSection& section, const CDocumentIncutsGroup* group,
    const CDocumentSerializableIncut& archived) :
    group(group->Link()),
    params(archived.Params),
    stream(new CDocumentStream(section, archived.Stream, ST_INCUT))
{
}

IIncutsGroup* CDocumentIncut::Group()
{
    // Find gives null where Get would fail, so an incut that outlives its group has no group.
    return group.Find();
}

CDocumentIncutsGroup::CDocumentIncutsGroup(const CDocumentSection& section, CDocumentSerializableIncutsGroup& archived) :
    section(section.Link()),
    archivedSection(section.Archived()),
    archived(archived)
{
    for (int i = 0; i < archived.Incuts().Size(); i++) {
        // The group isn't finished yet, but the incut takes just its link, and the anchor is
        // initialised before this body runs.
        incuts.Add(new CDocumentIncut(section, this, archived.Incuts()[i]));
    }
}

IIncut* CDocumentIncutsGroup::AddIncut()
{
    CDocumentSection& owner = openedSection(section);
    // The argument is evaluated first: the record exists before the opened incut refers to it.
    incuts.Add(new CDocumentIncut(owner, this, archived.AddIncut()));
    return incuts.Last();
}

CDocumentIncutsGroups::CDocumentIncutsGroups(const CDocumentSection& section) :
    section(section.Link())
{
    const CSerializableMembers<CDocumentSerializableIncutsGroup>& archived = section.Archived()->IncutsGroups();
    for (int i = 0; i < archived.Size(); i++) {
        groups.Add(new CDocumentIncutsGroup(section, archived[i]));
    }
}

IIncutsGroup* CDocumentIncutsGroups::AddGroup()
{
    CDocumentSection& owner = openedSection(section);
    // The new group keeps a reference to the record that the archive returns, not a copy.
    groups.Add(new CDocumentIncutsGroup(owner, owner.Archived()->AddIncutsGroup()));
    return groups.Last();
}
