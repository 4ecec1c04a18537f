/*
 * Registers the summary class by name and stores its six texts and creation date.
 */
#include "Text/Document/DocumentSummaryInfo.h"

#include "BrevoObjects/ClassRegistrar.h"

static const Brv::CClassRegistrar<CDocumentSummaryInfo> registrar(L"Vandrel.DocumentSummaryInfo");

void CDocumentSummaryInfo::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    // This order is the archive format, so it must stay.
    for (Brv::CUnicodeString* text : { &title, &author, &subject, &keywords, &producer, &creator }) {
        archive.Serialize(*text);
    }
    archive.Serialize(creationDate);
}
