#include "Text/Structure/Sections/PageSection.h"

#include "Interfaces/RecordHelpers.h"
#include "Text/Structure/PageStructure.h"

using Brv::CPtr;

namespace {

constexpr const wchar_t* unitName = L"Text/PageSection";

} // namespace

CPageSection::CPageSection(CPageStructure* structure) :
    structure(LinkTo(structure, unitName))
{
    id.CreateAsGuid();
    // Not before the anchor is there.
    incutsGroups = new CPageIncutsGroups(*this);
    footnotes = new CPageFootnotes(*this);
}

IMainText* CPageSection::CreateMainText()
{
    Brv::Require(mainText == nullptr, unitName);
    mainText = new CPageMainText(*this);
    return mainText;
}

void CPageSection::RemoveMainText()
{
    Brv::Require(mainText != nullptr, unitName);
    mainText = nullptr;
}

template<class TAction>
void CPageSection::forEachStream(TAction action) const
{
    if (mainText != nullptr) {
        action(mainText->PageStream());
    }
    for (int i = 0; i < incutsGroups->Count(); i++) {
        CPageIncutsGroup* const group = incutsGroups->Item(i);
        for (int k = 0; k < group->Count(); k++) {
            action(group->Item(k)->PageStream());
        }
    }
    for (int i = 0; i < footnotes->Count(); i++) {
        action(footnotes->Item(i)->PageStream());
    }
}

void CPageSection::GetAllStreams(Brv::CArray<IPageStream*>& streams) const
{
    streams.DeleteAll();
    forEachStream([&](CPageStream* stream) { streams.Add(stream); });
}

IPageStructure* CPageSection::GetStructure()
{
    return structure.Find();
}

bool CPageSection::IsFirstOnPage() const
{
    CPageStructure* const page = structure.Find();
    return page != nullptr && page->Count() > 0 && page->Item(0) == this;
}

bool CPageSection::IsLastOnPage() const
{
    CPageStructure* const page = structure.Find();
    return page != nullptr && page->Count() > 0 && page->Item(page->Count() - 1) == this;
}

void CPageSection::SetLastInDocumentSection(bool isLast)
{
    flags = isLast ? flags | lastInDocumentSection : flags & ~lastInDocumentSection;
}

void CPageSection::Load()
{
    forEachStream([](CPageStream* stream) { stream->Load(); });
}

void CPageSection::Unload()
{
    forEachStream([](CPageStream* stream) { stream->Unload(); });
}

void CPageSection::Load(const CPageElementId& element)
{
    forEachStream([&](CPageStream* stream) { stream->Load(element); });
}

void CPageSection::Unload(const CPageElementId& element)
{
    forEachStream([&](CPageStream* stream) { stream->Unload(element); });
}

void CPageSection::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(5);
    if (version > 0) {
        SerializeIdentifier(archive, id, version, 1, 2);
    } else {
        id.CreateAsGuid();
        SkipValue<Brv::CRect>(archive);
        SkipValue<bool>(archive);
        SkipValue<bool>(archive);
    }
    if (version >= 3) {
        archive.Serialize(flags);
    } else {
        flags = 0;
    }
    if (version >= 4) {
        bool hasMainText = mainText != nullptr;
        archive.Serialize(hasMainText);
        if (hasMainText) {
            if (archive.IsLoading()) {
                mainText = new CPageMainText(*this);
            }
            mainText->Serialize(archive);
        }
        incutsGroups->Serialize(archive);
        footnotes->Serialize(archive);
    } else {
        loadOldContent(archive);
    }
    if (version >= 5) {
        archive.Serialize(rect);
    } else {
        rect = {};
    }
}

void CPageSection::loadOldContent(Brv::CArchive& archive)
{
    enum TOldContent : int {
        MainText = 0,
        IncutsGroup = 1,
        Footnote = 2,
        Artefact = 3
    };
    int count = 0;
    archive >> count;
    for (int i = 0; i < count; i++) {
        switch (archive.ReadSmallValue()) {
            case MainText:
                mainText = new CPageMainText(*this);
                mainText->Serialize(archive);
                break;
            case IncutsGroup:
                incutsGroups->AddGroup()->Serialize(archive);
                break;
            case Footnote:
                footnotes->AddFootnote()->Serialize(archive);
                break;
            case Artefact:
                structure.Get(unitName)->AddOldArtefact()->Serialize(archive);
                break;
            default:
                archive.RaiseBadArchive();
        }
    }
}
