/*
 * Serializes the identifiers in their own binary form, and still reads archives of version 0,
 * which hold them as strings.
 */
#include "Text/Content/TextIdentifiers.h"

#include "BrevoObjects/ClassRegistrar.h"

namespace {

const Brv::CClassRegistrar<CTextIdentifiers> registrar(L"Text::TextIdentifiers");

} // namespace

void CTextIdentifiers::Serialize(Brv::CArchive& archive)
{
    if (archive.SerializeVersion(1) >= 1) {
        recognizedTextId.Serialize(archive);
        elementIds.Serialize(archive);
        return;
    }
    // The first version holds the identifiers as texts.
    recognizedTextId.ReadFromArchiveAsString(archive);
    const int count = archive.ReadCount(sizeof(CPageElementId));
    // What is read replaces what the object had: with 3 old identifiers and 2 in the archive, 2
    // remain.
    elementIds.DeleteAll();
    for (int i = 0; i < count; i++) {
        elementIds.Add(CPageElementId());
        elementIds.Last().ReadFromArchiveAsString(archive);
    }
}
