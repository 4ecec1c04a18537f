/*
 * Reads and writes the members of a section, each as a stream of text with its parameters. The
 * order of the two is part of the format and differs between kinds. Incuts share the parameters of
 * their group, which therefore come first and are handed to each incut made.
 */
#include "Text/Document/Archived/DocumentSerializableMembers.h"

#include "Text/Structure/Sections/SerializeMembers.h"

using namespace Brv;

void CDocumentSerializableMainText::Serialize(CArchive& archive)
{
    archive.SerializeVersion(0);
    Stream->Serialize(archive);
    Params->Serialize(archive);
}

void CDocumentSerializableFootnote::Serialize(CArchive& archive)
{
    const int version = archive.SerializeVersion(2);
    Stream->Serialize(archive);
    Params->Serialize(archive);
    // For a while the targets were stored beside the parameters.
    if (version == 1) {
        // Storing has version 2 and doesn't come here.
        Params->GetTargets().Serialize(archive);
    }
}

void CDocumentSerializableIncut::Serialize(CArchive& archive)
{
    archive.SerializeVersion(0);
    Params->Serialize(archive);
    Stream->Serialize(archive);
}

CDocumentSerializableIncutsGroup::CDocumentSerializableIncutsGroup(const COwnerLink<const IIncutsSection>& section) :
    params(new CDocumentSerializableIncutsGroupParams(section))
{
}

void CDocumentSerializableIncutsGroup::Serialize(CArchive& archive)
{
    const int version = archive.SerializeVersion(2);
    if (version < 2) {
        loadOldIncut(archive, version);
        return;
    }
    params->Serialize(archive);
    SerializeMembers(archive, incuts, [this] { return makeIncut(); });
}

std::unique_ptr<CDocumentSerializableIncut> CDocumentSerializableIncutsGroup::makeIncut() const
{
    return std::make_unique<CDocumentSerializableIncut>(params);
}

void CDocumentSerializableIncutsGroup::loadOldIncut(CArchive& archive, int version)
{
    if (version == 0) {
        // Version 0 has a small value ahead of the stream, read to get past it.
        archive.ReadSmallValue();
    }
    std::unique_ptr<CDocumentSerializableIncut> incut = makeIncut();
    // Here the stream precedes the parameters, the reverse of a present incut.
    incut->Stream->Serialize(archive);
    incut->Params->SerializeOldParams(archive);
    incuts.Add(std::move(incut));
}
