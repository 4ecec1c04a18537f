/*
 * Adds to the common block the state of one checkmark and the settings for recognizing it. Most
 * values are plain fields of the block. The thresholds are not: they are read from and written to
 * the automatic properties, which are set from outside and may be shared. A caller should
 * therefore ask IsAdvancedAutoCheckmark before touching a threshold.
 */
#pragma once

#include "Layout/Block.h"
#include "Layout/IDABlockKinds.h"

class CCheckmarkBlock : public CBlock, public IDACheckmarkBlock {
public:
    CCheckmarkBlock();

    // Keeps the object itself and makes no copy.
    void SetAutoCheckMarkProperties(Brv::CPtr<const Brv::IObject> properties) override { autoProperties = properties; }
    const Brv::IObject* AutoCheckmarkProperties() override { return autoProperties; }
    void SetSuspicious(bool newIsSuspicious) override { isSuspicious = newIsSuspicious; }
    bool GetSuspicious() const override { return isSuspicious; }
    void SetCheckState(TCheckMarkCheckState state) override { checkState = state; }
    TCheckMarkCheckState GetCheckState() const override { return checkState; }
    void SetRect(const Brv::CRect& newRect) override { rect = newRect; }
    Brv::CRect GetRect() const override { return rect; }
    TCheckmarkType GetCheckmarkType() const override { return type; }
    void SetCheckmarkType(TCheckmarkType newType) override { type = newType; }
    bool IsCorrectionEnabled() const override { return isCorrectionEnabled; }
    void SetCorrectionEnabled(bool isEnabled) override { isCorrectionEnabled = isEnabled; }
    IBlockPreprocessingParams* BlockPreprocessingParams() override { return blockPreprocessingParams; }
    // Allows the status to be something other than BRS_Recognized, with which CBlock would
    // otherwise insist.
    bool IsBlockCompleteAlways() const override { return false; }

    virtual bool IsAdvancedAutoCheckmark() const;
    // The thresholds are those of the properties, which must be advanced: a change is seen by
    // everyone who shares them.
    virtual int GetBlackThreshold() const { return advancedProperties()->GetBlackThreshold(); }
    virtual void SetBlackThreshold(int threshold) { advancedProperties()->SetBlackThreshold(threshold); }
    virtual int GetSuspiciousDistance() const { return advancedProperties()->GetSuspiciousDistance(); }
    virtual void SetSuspiciousDistance(int distance) { advancedProperties()->SetSuspiciousDistance(distance); }
    // Unlike the thresholds, this belongs to the block and needs no automatic properties.
    virtual int GetAmountOfBlack() const { return amountOfBlack; }
    virtual void SetAmountOfBlack(int amount) { amountOfBlack = amount; }

    void Serialize(Brv::CArchive& archive) override;

private:
    TCheckmarkType type = CMT_Default;
    bool isCorrectionEnabled = false;
    const Brv::CPtr<IBlockPreprocessingParams> blockPreprocessingParams;
    bool isSuspicious = false;
    TCheckMarkCheckState checkState = {};
    // Stored apart from the region; the converter fills it with the region's bounding rectangle.
    Brv::CRect rect;
    int amountOfBlack = 0;
    // Null until set or loaded, and then IsAdvancedAutoCheckmark is false.
    Brv::CPtr<const Brv::IObject> autoProperties;

    // Fails if the properties are not advanced. It is const for the getters' sake but returns an
    // object that can be changed.
    IAutoCheckmarkSerializableData* advancedProperties() const;
};
