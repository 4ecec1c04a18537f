#include "Text/Structure/Sections/PageSection.h"
#include "Text/Structure/Sections/SerializeMembers.h"

using Brv::CPtr;

CPageFootnote::CPageFootnote(CPageSection& section) :
    stream(new CPageStream(&section, ST_FOOTNOTE))
{
}

void CPageFootnote::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    stream->Serialize(archive);
    params->Serialize(archive);
}

CPageFootnotes::CPageFootnotes(CPageSection& section) :
    section(section.Link())
{
}

CPageFootnote* CPageFootnotes::AddFootnote()
{
    footnotes.Add(new CPageFootnote(*section.Get(L"Text/PageFootnotes")));
    return footnotes.Last();
}

void CPageFootnotes::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    SerializeMembers(archive, footnotes, [this] {
        return CPtr<CPageFootnote>(new CPageFootnote(*section.Get(L"Text/PageFootnotes")));
    });
}
