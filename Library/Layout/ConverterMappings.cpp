/*
 * Translates single values between the engine's enumerations and those of the analysis layout, and
 * builds colour records. Where both sides count alike the number is checked and cast; elsewhere it
 * is the index into a short table of counterparts. The length of a table is also the range
 * accepted, so a new enumerator needs a new entry in its place.
 */
#include "Layout/ConverterMappings.h"

using Brv::Require;

namespace ConverterMappings {

namespace {

constexpr const wchar_t* unitName = L"Layout/ConverterMappings";

// The values from First on, each at the place of its counterpart.
template<int First, int Size>
int find(int value, const int (&counterparts)[Size])
{
    // First is subtracted to get the index. With First -1 and five entries, the values -1 to 3 are
    // accepted and -1 takes entry 0.
    Require(value >= First && value < First + Size, unitName);
    return counterparts[value - First];
}

// Both sides count alike, from 0.
template<class T>
T same(int value, int count)
{
    Require(value >= 0 && value < count, unitName);
    return static_cast<T>(value);
}

DP::CColorRecord record(unsigned color, int brightness)
{
    DP::CColorRecord result;
    // Red is in the lowest byte, then green, then blue.
    result.Red = static_cast<unsigned char>(color);
    result.Green = static_cast<unsigned char>(color >> 8);
    result.Blue = static_cast<unsigned char>(color >> 16);
    result.InvertedBrightness = static_cast<unsigned char>(255 - brightness);
    // 128 is still dark; 129 is the first light value.
    result.IsLight = brightness > 128 ? 1 : 0;
    result.Color = static_cast<int>(color);
    return result;
}

} // namespace

TDABlockRecognitionStatus ToDA(DP::TRecognizerTextRecognitionStatus status)
{
    return same<TDABlockRecognitionStatus>(status, 3);
}

TTableSeparatorType ToDA(DP::TTableBlockSeparatorType type)
{
    // From -1 on: -1 gives 1, 0 gives 0, 1 gives 3, 2 gives 2 and 3 gives 1 again.
    return static_cast<TTableSeparatorType>(find<-1>(type, { 1, 0, 3, 2, 1 }));
}

DP::TTableBlockSeparatorType ToDP(TTableSeparatorType type)
{
    return static_cast<DP::TTableBlockSeparatorType>(find<0>(type, { 0, -1, 2, 1 }));
}

TRotationType ToDA(DP::TRotationType rotation)
{
    return same<TRotationType>(rotation, 4);
}

DP::TRotationType ToDP(TRotationType rotation)
{
    return same<DP::TRotationType>(rotation, 4);
}

Barcodes::TBarcodeOrientation ToBarcodeOrientation(DP::TRotationType rotation)
{
    // Rotation -1 gives 0; rotations 0, 1, 2 and 3 give the single bits 1, 8, 2 and 4.
    return static_cast<Barcodes::TBarcodeOrientation>(find<-1>(rotation, { 0, 1, 8, 2, 4 }));
}

TEnhancedImageColorVariety ToDA(DP::TImageColorVarietyType variety)
{
    return static_cast<TEnhancedImageColorVariety>(find<-1>(variety, { 0, 1, 2 }));
}

DP::TImageColorVarietyType ToDP(TEnhancedImageColorVariety variety)
{
    return static_cast<DP::TImageColorVarietyType>(find<0>(variety, { -1, 0, 1 }));
}

TBlackSeparatorType ToDA(DP::TSeparatorBlockType type)
{
    return same<TBlackSeparatorType>(type, 2);
}

DP::TSeparatorBlockType ToDP(TBlackSeparatorType type)
{
    return same<DP::TSeparatorBlockType>(type, 2);
}

TSkewCorrectionMode ToDA(DP::TSkewCorrectionMode mode)
{
    return same<TSkewCorrectionMode>(mode, 3);
}

DP::TSkewCorrectionMode ToDP(TSkewCorrectionMode mode)
{
    return same<DP::TSkewCorrectionMode>(mode, 3);
}

TBlockInvertionType ToDA(DP::TInversionType type)
{
    return static_cast<TBlockInvertionType>(find<-1>(type, { BIT_Automatic, BIT_Normal, BIT_Inverted }));
}

DP::TInversionType ToDP(TBlockInvertionType type)
{
    return static_cast<DP::TInversionType>(find<0>(type, { DP::IT_Normal, DP::IT_Inverted, DP::IT_Automatic }));
}

TBlockRole ToDA(DP::TBlockRole role)
{
    // Roles 0, 2 and 3 all become 0. Role 1 becomes 5, and 4 becomes 2.
    return static_cast<TBlockRole>(find<0>(role, { 0, 5, 0, 0, 2, 8, 9 }));
}

DP::TBlockRole ToDP(TBlockRole role)
{
    constexpr int unknownRole = 7;
    // The table has an entry for 7 just to keep 8 and 9 in place, so 7 has to be refused before
    // the lookup.
    Require(role != unknownRole, unitName);
    // Only 8 and 9 survive a round trip, as 5 and 6. Role 1 of the engine goes to 5 and comes back
    // as 0.
    return static_cast<DP::TBlockRole>(find<0>(role, { 0, 0, 0, 0, 0, 0, 0, 0, 5, 6 }));
}

DP::CColorRecord ColorRecord(unsigned color)
{
    // Adding 1 << 14 below rounds to the nearest value. Pure red, 0x0000FF, gives (9798 * 255 +
    // 16384) >> 15 = 76, which is dark and has the inverted brightness 179.
    const unsigned red = color & 0xFF;
    const unsigned green = color >> 8 & 0xFF;
    const unsigned blue = color >> 16 & 0xFF;
    // The weights of the colours add up to 1 << 15.
    return record(color, static_cast<int>((9798 * red + 19235 * green + 3735 * blue + (1 << 14)) >> 15));
}

DP::CColorRecord BrightnessRecord(int brightness)
{
    Require(brightness >= 0 && brightness <= 255, unitName);
    // The factor repeats the byte in all three colours: 128 becomes 0x808080.
    return record(static_cast<unsigned>(brightness) * 0x010101, brightness);
}

} // namespace ConverterMappings
