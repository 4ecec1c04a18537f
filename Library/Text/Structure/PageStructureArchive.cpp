// The archive form of a page structure, the same whether it is bound to the storage or not.
//
//   version 10 | properties | page rectangle | page size parameters, two small values
//   identifier of the running title series | is odd
//   sections
//   { is there | running title } of the header and of the footer
//   artefacts | background layers | black separators
//   margins | uint32 border flags
//
// The lists are int32 count | the parts. Where targets lead is in the footnotes.
#include "Text/Structure/PageStructure.h"

#include "Text/Structure/RunningTitles/IRunningTitleSeries.h"

using Brv::CPtr;

namespace {

constexpr Brv::CErrorUnit unitName(L"Text/PageStructure", 1);

template<class T, class TMake>
void serializeParts(Brv::CArchive& archive, Brv::CObjectArray<T>& parts, TMake make)
{
    int count = parts.Size();
    archive.Serialize(count);
    Brv::Require(count >= 0, unitName);
    if (!archive.IsLoading()) {
        for (const CPtr<T>& part : parts) {
            part->Serialize(archive);
        }
        return;
    }
    parts.DeleteAll();
    for (int i = 0; i < count; i++) {
        const CPtr<T> part(make());
        part->Serialize(archive);
        parts.Add(part);
    }
}

} // namespace

void CPageStructure::Serialize(Brv::CArchive& archive)
{
    if (!archive.IsLoading()) {
        serializeContent(archive, archive.SerializeVersion(10));
        return;
    }
    notifySinks(&IPageStructureNotification::NotifyBeforePageStructureChange, this);
    Clean();
    const int version = archive.SerializeVersion(10);
    const CPtr<ITextStorage> sameStorage = storage;
    Unload();
    serializeContent(archive, version);
    if (sameStorage != nullptr) {
        Load(sameStorage, titleSeries, footnoteSeries);
    }
    notifySinks(&IPageStructureNotification::NotifyAfterPageStructureChange, this);
}

// What older records lack stays as Clean left it.
void CPageStructure::serializeContent(Brv::CArchive& archive, int version)
{
    if (version >= 1) {
        CPropertySetImpl::Serialize(archive);
    } else {
        DeleteAllProperties();
    }
    if (version >= 2) {
        archive.Serialize(pageRect);
    }
    if (version >= 10) {
        archive.SerializeSmallValue(pageSizeParams.First);
        archive.SerializeSmallValue(pageSizeParams.Second);
    }
    if (version >= 6) {
        archive.Serialize(titleSeriesId);
        archive.Serialize(isPageOdd);
    }
    serializeParts(archive, sections, [this] { return new CPageSection(this); });
    if (archive.IsLoading()) {
        for (const CPtr<CPageSection>& section : sections) {
            targets.Add(section->Footnotes());
        }
    }
    if (version != 8) {
        serializeRunningTitle(archive, header, true);
        serializeRunningTitle(archive, footer, false);
    }
    if (version >= 3) {
        serializeParts(archive, artefacts, [this] { return new CArtefact(*this); });
    }
    if (version >= 7) {
        serializeParts(archive, backgroundLayers, [] { return new CBackgroundLayer; });
        serializeParts(archive, blackSeparators, [] { return new CPageBlackSeparator; });
    }
    if (version >= 4) {
        archive.Serialize(margins);
    }
    if (version >= 5) {
        archive.Serialize(pageBorderFlags);
    }
}

void CPageStructure::serializeRunningTitle(Brv::CArchive& archive, CPtr<CRunningTitle>& title, bool isHeader)
{
    bool isThere = title != nullptr;
    archive.Serialize(isThere);
    if (!isThere) {
        return;
    }
    if (archive.IsLoading()) {
        title = new CRunningTitle(this, isHeader);
    }
    title->Serialize(archive);
}
