// The form that block preprocessing parameters had before their version 3. It is only read, to be
// converted.
#pragma once

#include "ObjectLibrary/Archive.h"
#include "Params/IBlockPreprocessingParams.h"

struct CImageProcessingParamsBV8 {
    enum TAttribute : unsigned {
        Mirrored = 0x1,
        Inverted = 0x2,
        RemoveGarbage = 0x4,
        DetectInversion = 0x20
    };

    unsigned Attributes = 0;
    TRotationType Rotation = RT_NoRotation;
    int BlackGarbageSize = -1;
    int WhiteGarbageSize = -1;
    TSkewCorrectionMode SkewCorrectionMode = {};

    bool Has(TAttribute attribute) const { return (Attributes & attribute) != 0; }
    // The record has no version of its own: it follows that of the parameters.
    void LoadFromArchive(Brv::CArchive& archive, int version);
};
