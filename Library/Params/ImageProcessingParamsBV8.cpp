/*
 * Reads the old record in its stored order and passes over what has no field to go to. Version 1
 * added the garbage sizes, and version 2 all that follows them. Unwanted values must still be
 * read, or the archive would stand in the wrong place for whatever comes next.
 */
#include "Params/ImageProcessingParamsBV8.h"

#include "Interfaces/DocumentProcessing/TextureRegionDescription.h"
#include "Interfaces/Image/Region.h"
#include "Interfaces/PropertySetImpl.h"
#include "Interfaces/RecordHelpers.h"

static void skipRegion(Brv::CArchive& archive)
{
    // The flag tells of absence: after true no region record follows.
    bool isAbsent = false;
    archive >> isAbsent;
    if (!isAbsent) {
        SkipRecord(archive, L"Image.Region");
    }
}

void CImageProcessingParamsBV8::LoadFromArchive(Brv::CArchive& archive, int version)
{
    // The named values are read into a temporary and dropped with it.
    CPropertySetImpl().Serialize(archive);
    archive >> Attributes;
    archive.SerializeSmallValue(Rotation);
    if (version >= 1) {
        archive.SerializeSmallValue(BlackGarbageSize);
        archive.SerializeSmallValue(WhiteGarbageSize);
    }
    if (version < 2) {
        return;
    }
    SkipValue<Brv::CObjectArray<ITextureRegionDescription>>(archive);
    archive.SerializeSmallValue(SkewCorrectionMode);
    skipRegion(archive);
    skipRegion(archive);
    archive.ReadSmallValue();
}
