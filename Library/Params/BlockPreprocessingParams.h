/*
 * Keeps the parameters of one block as plain fields behind their interface. The setters store what
 * they are given, without checking ranges or telling anyone. Serialize carries the fields to and
 * from an archive and hands records below version 3 to loadAsBV8. Mirroring has no field: it is
 * the attribute BPP_Mirrored and is stored with the attributes.
 */
#pragma once

#include "Interfaces/PropertySetImpl.h"
#include "Params/IBlockPreprocessingParams.h"

class CBlockPreprocessingParams : public IBlockPreprocessingParams, public CPropertySetImpl {
public:
    TRotationType GetRotation() const override { return rotation; }
    void SetRotation(TRotationType newRotation) override { rotation = newRotation; }
    TSkewCorrectionMode GetSkewCorrectionMode() const override { return skewCorrectionMode; }
    void SetSkewCorrectionMode(TSkewCorrectionMode mode) override { skewCorrectionMode = mode; }
    TBlockInvertionType GetBlockInversionType() const override { return inversionType; }
    void SetBlockInversionType(TBlockInvertionType type) override { inversionType = type; }
    void SetRemoveGarbage(int blackSize, int whiteSize) override;
    int GetRemoveBlackGarbageSize() const override { return blackGarbageSize; }
    int GetRemoveWhiteGarbageSize() const override { return whiteGarbageSize; }

    void Serialize(Brv::CArchive& archive) override;

private:
    TRotationType rotation = RT_NoRotation;
    int blackGarbageSize = 0;
    int whiteGarbageSize = 0;
    TSkewCorrectionMode skewCorrectionMode = {};
    TBlockInvertionType inversionType = BIT_Automatic;

    /* Expects the version to have been read from the archive already, and replaces the five fields
       and the mirrored bit. */
    void loadAsBV8(Brv::CArchive& archive, int version);
};
