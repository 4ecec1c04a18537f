// The numbers of barcode types that archives held while a type was one flag of a set.
#pragma once

#include "Interfaces/Barcodes/BarcodeParameters.h"

#include <array>

namespace BarcodesVersion12Support {

struct CConversion {
    unsigned Old;
    unsigned New;
};

// The types 0 to 24, each with its own bit, and 31 with the highest one.
inline constexpr std::array<CConversion, 26> barcodeTypeConversionTable = [] {
    std::array<CConversion, 26> table{};
    for (unsigned type = 0; type < 25; type++) {
        table[type] = { 1u << type, type };
    }
    table[25] = { 0x80000000, 31 };
    return table;
}();

inline constexpr std::array<CConversion, 3> barcodeSupplementConversionTable = { { { 1, 120 }, { 2, 121 }, { 4, 122 } } };

template<std::size_t Size>
Barcodes::TBarcodeType Convert(unsigned oldType, const std::array<CConversion, Size>& table)
{
    for (const CConversion& conversion : table) {
        if (conversion.Old == oldType) {
            return static_cast<Barcodes::TBarcodeType>(conversion.New);
        }
    }
    Brv::InternalError(L"Barcodes/Inc/BarcodesVersion12Support");
}

} // namespace BarcodesVersion12Support
