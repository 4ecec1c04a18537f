#include "DocumentData/DocumentGlobalData.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "DocumentData/ExtendedDocumentInfo.h"

namespace OldText {

namespace {

const Brv::CClassRegistrar<CDocumentGlobalDataImpl> globalDataRegistrar(L"Vandrel.DocumentGlobalData");

Brv::CPtr<Brv::IObject> createExtendedInfo()
{
    return Brv::CreateObject<Brv::IObject>(L"Vandrel.ExtendedDocumentInfo");
}

} // namespace

CDocumentGlobalDataImpl::CDocumentGlobalDataImpl() :
    fontStyles(new CFontFormattingStylesImpl),
    paragraphStyles(new CParagraphFormattingStylesImpl),
    textSections(new CDocumentTextSectionsImpl),
    runningTitles(new CDocumentRunningTitleTemplatesImpl),
    footNotes(new CDocumentFootNoteSeriesArrayImpl),
    extendedInfo(createExtendedInfo())
{
}

void CDocumentGlobalDataImpl::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(3);
    fontStyles->Serialize(archive);
    paragraphStyles->Serialize(archive);
    textSections->Serialize(archive);
    runningTitles->Serialize(archive);
    if (version >= 2) {
        footNotes->Serialize(archive);
    }
    if (version == 0) {
        // An object of any class, or none.
        archive >> extendedInfo;
        if (extendedInfo == nullptr) {
            extendedInfo = createExtendedInfo();
        }
        return;
    }
    // The record stands in place, without a class name: it must be that of the one class that is
    // read there.
    if (dynamic_cast<CExtendedDocumentInfoImpl*>(extendedInfo.Ptr()) == nullptr) {
        const Brv::CPtr<Brv::IObject> ownInfo = createExtendedInfo();
        ownInfo->Serialize(archive);
        extendedInfo = archive.IsLoading() ? ownInfo : extendedInfo;
        return;
    }
    extendedInfo->Serialize(archive);
}

} // namespace OldText
