// How the image of one block is prepared before its recognition. Class name
// "BlockPreprocessingParams". Whoever owns such an object lets clients change it in place.
#pragma once

#include "Interfaces/IBinaryAttributes.h"

// The same turns as in the engine's layout; undefined is none of them.
enum TRotationType : int {
    RT_NoRotation = 0,
    RT_Counterclockwise = 1,
    RT_Clockwise = 2,
    RT_UpsideDown = 3
};

// The engine gives the values, 0 to 2, their meaning.
enum TSkewCorrectionMode : int {};

enum TBlockInvertionType : int {
    BIT_Normal = 0,
    BIT_Inverted = 1,
    BIT_Automatic = 2
};

// Attributes of block preprocessing parameters.
enum : unsigned {
    // The block is turned and then mirrored.
    BPP_Mirrored = 0x1
};

class IBlockPreprocessingParams : public IBinaryAttributes {
public:
    virtual TRotationType GetRotation() const = 0;
    virtual void SetRotation(TRotationType rotation) = 0;
    virtual TSkewCorrectionMode GetSkewCorrectionMode() const = 0;
    virtual void SetSkewCorrectionMode(TSkewCorrectionMode mode) = 0;
    virtual TBlockInvertionType GetBlockInversionType() const = 0;
    virtual void SetBlockInversionType(TBlockInvertionType type) = 0;
    // Black and white spots up to these sizes are removed.
    virtual void SetRemoveGarbage(int blackSize, int whiteSize) = 0;
    virtual int GetRemoveBlackGarbageSize() const = 0;
    virtual int GetRemoveWhiteGarbageSize() const = 0;
};
