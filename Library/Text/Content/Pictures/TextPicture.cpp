/*
 * Constructs and archives a picture: the common head, a word of flags and the optional captions.
 * Load is a second step after Serialize, since captions refer to other elements of the storage.
 */
#include "Text/Content/Pictures/TextPicture.h"

#include "Text/Content/TextStorage.h"

CTextPicture::CTextPicture(CTextStorage* storage) :
    CStreamElement(storage)
{
}

CTextPicture::CTextPicture(CTextStorage* storage, const DocumentProcessing::CBlockId& block) :
    CStreamElement(storage, block)
{
}

void CTextPicture::Load()
{
    captions.Load(Storage());
}

void CTextPicture::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(6);
    serializeHead(archive, version, { .Column = 1, .GuidIds = 3, .RegionAndParams = 4, .ExactRegion = 6 });
    if (version >= 5) {
        archive.Serialize(flags);
    } else {
        // Versions 2 to 4 hold one bool and earlier ones nothing, so the result is 0x1 or 0.
        bool isInline = false;
        if (version >= 2) {
            archive >> isInline;
        }
        flags = isInline ? inlinePicture : 0;
    }
    captions.Serialize(archive, Storage());
    requireIds();
}
