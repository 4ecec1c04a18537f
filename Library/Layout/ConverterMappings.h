// What the values of the engine's layout are in the analysis layout and the other way round. Some
// come back as others: a separator type 3 of the engine as -1, most roles as 0. A value that has no
// counterpart is an internal error.
#pragma once

#include "Interfaces/DocumentProcessing/Blocks.h"
#include "Interfaces/DocumentProcessing/TableBlock.h"
#include "Interfaces/IPropertySet.h"
#include "Layout/IDABlockKinds.h"
#include "Layout/IDALayout.h"
#include "Layout/IDATableBlock.h"

namespace ConverterMappings {

namespace DP = DocumentProcessing;

TDABlockRecognitionStatus ToDA(DP::TRecognizerTextRecognitionStatus status);

TTableSeparatorType ToDA(DP::TTableBlockSeparatorType type);
DP::TTableBlockSeparatorType ToDP(TTableSeparatorType type);

TRotationType ToDA(DP::TRotationType rotation);
DP::TRotationType ToDP(TRotationType rotation);

Barcodes::TBarcodeOrientation ToBarcodeOrientation(DP::TRotationType rotation);

TEnhancedImageColorVariety ToDA(DP::TImageColorVarietyType variety);
DP::TImageColorVarietyType ToDP(TEnhancedImageColorVariety variety);

TBlackSeparatorType ToDA(DP::TSeparatorBlockType type);
DP::TSeparatorBlockType ToDP(TBlackSeparatorType type);

TSkewCorrectionMode ToDA(DP::TSkewCorrectionMode mode);
DP::TSkewCorrectionMode ToDP(TSkewCorrectionMode mode);

TBlockInvertionType ToDA(DP::TInversionType type);
DP::TInversionType ToDP(TBlockInvertionType type);

TBlockRole ToDA(DP::TBlockRole role);
DP::TBlockRole ToDP(TBlockRole role);

DP::CColorRecord ColorRecord(unsigned color);
// A shade of gray, from 0 to 255.
DP::CColorRecord BrightnessRecord(int brightness);
inline int Brightness(const DP::CColorRecord& record)
{
    return 255 - record.InvertedBrightness;
}

// Both objects have properties; those of the second are replaced.
inline void CopyProperties(const Brv::IObject* from, Brv::IObject* to)
{
    Brv::CheckedCast<IPropertySet>(to)->CopyAllPropertiesFrom(Brv::CheckedCast<IPropertySet>(from));
}

} // namespace ConverterMappings
