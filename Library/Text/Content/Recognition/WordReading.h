// One reading of a word as both text models keep and archive it, without what is known of its
// characters.
#pragma once

#include "ObjectLibrary/UnicodeString.h"

class IRecognizerTextWordVariant;

struct CWordReading {
    Brv::CUnicodeString Text;
    int ModelType = 17;
    int PathQuality = 0;
    int ModelQuality = 0;
    int AdditionalQuality = 0;
    double MeanStrokeWidth = 0;

    CWordReading() = default;
    explicit CWordReading(const IRecognizerTextWordVariant& source);
    void Serialize(Brv::CArchive& archive);
};
