#include "Text/Structure/Sections/PageSection.h"
#include "Text/Structure/Sections/SerializeMembers.h"

using Brv::CPtr;

constexpr const wchar_t* unitName = L"Text/PageIncuts";

CPageIncut::CPageIncut(CPageSection& section, CPageIncutsGroup& group) :
    group(group.Link()),
    params(new CIncutParams(group.Params())),
    stream(new CPageStream(&section, ST_INCUT))
{
}

IIncutsGroup* CPageIncut::Group()
{
    return group.Find();
}

void CPageIncut::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    params->Serialize(archive);
    stream->Serialize(archive);
}

CPageIncutsGroup::CPageIncutsGroup(CPageSection& section) :
    section(section.Link()),
    params(new CPageIncutsGroupParams(section))
{
}

CPageIncut* CPageIncutsGroup::AddIncut()
{
    incuts.Add(makeIncut());
    return incuts.Last();
}

void CPageIncutsGroup::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(3);
    if (version >= 3) {
        params->Serialize(archive);
        SerializeMembers(archive, incuts, [this] { return makeIncut(); });
        return;
    }
    // Older groups have one incut each.
    if (version == 1) {
        archive.ReadSmallValue();
    }
    const CPtr<CPageIncut> incut = makeIncut();
    incut->PageStream()->Serialize(archive);
    incut->Params()->SerializeOldParams(archive);
    incuts.Add(incut);
}

CPtr<CPageIncut> CPageIncutsGroup::makeIncut()
{
    return new CPageIncut(*section.Get(unitName), *this);
}

CPageIncutsGroups::CPageIncutsGroups(CPageSection& section) :
    section(section.Link())
{
}

CPageIncutsGroup* CPageIncutsGroups::AddGroup()
{
    groups.Add(new CPageIncutsGroup(*section.Get(unitName)));
    return groups.Last();
}

void CPageIncutsGroups::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    SerializeMembers(archive, groups, [this] { return CPtr<CPageIncutsGroup>(new CPageIncutsGroup(*section.Get(unitName))); });
}
