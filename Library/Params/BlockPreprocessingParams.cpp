/*
 * Reads and writes the block preprocessing parameters and registers their class by name. Records
 * of version 3 hold the fields directly; older ones are read into a CImageProcessingParamsBV8,
 * whose flags and sizes are then translated. The order of the calls is the layout of the record,
 * so changing it calls for a new version.
 */
#include "Params/BlockPreprocessingParams.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/RecordHelpers.h"
#include "Params/ImageProcessingParamsBV8.h"

void CBlockPreprocessingParams::SetRemoveGarbage(int blackSize, int whiteSize)
{
    blackGarbageSize = blackSize;
    whiteGarbageSize = whiteSize;
}

void CBlockPreprocessingParams::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(3);
    // Storing writes version 3, so only loading comes this way.
    if (version < 3) {
        loadAsBV8(archive, version);
        return;
    }
    CPropertySetImpl::Serialize(archive);
    SerializeAttributes(archive, *this);
    archive.SerializeSmallValue(rotation);
    archive.SerializeSmallValue(blackGarbageSize);
    archive.SerializeSmallValue(whiteGarbageSize);
    archive.SerializeSmallValue(skewCorrectionMode);
    archive.SerializeSmallValue(inversionType);
}

void CBlockPreprocessingParams::loadAsBV8(Brv::CArchive& archive, int version)
{
    CImageProcessingParamsBV8 old;
    old.LoadFromArchive(archive, version);
    skewCorrectionMode = old.SkewCorrectionMode;
    // Detection goes before inversion: a record with both 0x20 and 0x2 set gives BIT_Automatic.
    inversionType = old.Has(CImageProcessingParamsBV8::DetectInversion) ? BIT_Automatic
        : old.Has(CImageProcessingParamsBV8::Inverted)                  ? BIT_Inverted
                                                                        : BIT_Normal;
    const bool removesGarbage = old.Has(CImageProcessingParamsBV8::RemoveGarbage);
    // Sizes count only when the flag is set; otherwise both become 0, whatever the record holds.
    // Version 0 has no sizes, so there the flag gives the old default, -1.
    blackGarbageSize = removesGarbage ? old.BlackGarbageSize : 0;
    whiteGarbageSize = removesGarbage ? old.WhiteGarbageSize : 0;
    rotation = old.Rotation;
    // The bit is cleared and then set only if the old record has it, so a value from before the
    // loading does not survive.
    ChangeAttributes(BPP_Mirrored, old.Has(CImageProcessingParamsBV8::Mirrored) ? BPP_Mirrored : 0u);
}

static const Brv::CClassRegistrar<CBlockPreprocessingParams> registrar(L"BlockPreprocessingParams");
