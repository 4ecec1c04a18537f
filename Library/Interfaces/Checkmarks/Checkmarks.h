// What the engine's checkmark recognition shares with the document model.
#pragma once

#include "BrevoObjects/Object.h"

enum TCheckmarkType : int {
    // The type of a new checkmark.
    CMT_Default = 2
};

enum TCheckMarkCheckState : int {};

// The thresholds by which a checkmark was found. Stored with the class name.
class IAutoCheckmarkSerializableData : public virtual Brv::IObject {
public:
    // Only advanced properties have thresholds.
    virtual bool IsAdvanced() const = 0;
    virtual int GetBlackThreshold() const = 0;
    virtual void SetBlackThreshold(int threshold) = 0;
    virtual int GetSuspiciousDistance() const = 0;
    virtual void SetSuspiciousDistance(int distance) = 0;
};
