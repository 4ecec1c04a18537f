/*
 * Reads and writes the orientation and page streams of a document stream, and still loads archives
 * of versions 0 and 1.
 */
#include "Text/Document/Archived/DocumentSerializableStream.h"

#include "ObjectLibrary/ClassRegistry.h"

void CDocumentSerializableStream::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(2);
    if (version >= 2) {
        orientation->Serialize(archive);
    } else {
        // Versions 0 and 1 store no orientation, so a fresh one replaces whatever the object had.
        orientation = makeOrientation();
    }
    // Only version 0 has text identifiers.
    SerializePageParts(archive, pageStreams, version < 1);
}

Brv::CPtr<DocumentProcessing::ITextOrientation> CDocumentSerializableStream::makeOrientation()
{
    return Brv::CreateObject<DocumentProcessing::ITextOrientation>(L"DocumentProcessing.TextOrientation");
}
