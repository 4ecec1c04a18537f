// The archived form of a document stream: the page streams through which it flows, in reading order.
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/DocumentProcessing/Orientation.h"
#include "Text/Content/Elements/IPageElement.h"
#include "Text/Structure/StructureIdentifiers.h"

// What the document takes from a page: a page stream or a page section.
template<class TId>
struct CPageAndPart {
    unsigned PageId = NoPageId;
    TId Id;

    void Serialize(Brv::CArchive& archive)
    {
        archive.SerializeVersion(0);
        archive.Serialize(PageId);
        Id.Serialize(archive);
    }
};

using CPageAndPageStream = CPageAndPart<CPageStreamId>;
using CPageAndPageSection = CPageAndPart<CPageSectionId>;

// Older archives have the identifiers as texts.
template<class TId>
void SerializePageParts(Brv::CArchive& archive, Brv::CArray<CPageAndPart<TId>>& parts, bool areIdsTexts)
{
    if (!areIdsTexts) {
        parts.Serialize(archive);
        return;
    }
    parts.DeleteAll();
    const int count = archive.ReadCount(sizeof(CPageAndPart<TId>));
    for (int i = 0; i < count; i++) {
        CPageAndPart<TId> part;
        archive >> part.PageId;
        part.Id.ReadFromArchiveAsString(archive);
        parts.Add(part);
    }
}

class CDocumentSerializableStream : public virtual Brv::IObject {
public:
    // Undefined until the first page stream has one.
    DocumentProcessing::ITextOrientation* TextOrientation() const { return orientation; }
    const Brv::CArray<CPageAndPageStream>& PageStreams() const { return pageStreams; }
    void AddPageStream(unsigned pageId, const CPageStreamId& id) { pageStreams.Add({ pageId, id }); }

    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CPtr<DocumentProcessing::ITextOrientation> orientation{ makeOrientation() };
    Brv::CArray<CPageAndPageStream> pageStreams;

    static Brv::CPtr<DocumentProcessing::ITextOrientation> makeOrientation();
};
